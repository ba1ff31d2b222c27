#pragma once

#include <string>

#include "core/QivSingleton.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/culture/DateTime.h"

// What this device knows of the player's whole life in the game: days, sessions, play time, levels and revenue. It
// counts days and sessions itself; levels and revenue are written by those who see them.
class LocalAnalytics : public QivSingleton<LocalAnalytics> {
 public:
  struct Data {
    int64_t NumUniqueDays = 0;  // days of UTC on which the game was started
    int64_t SessionCount = 0;
    double TotalPlayTimeMin = 0;
    int64_t TierValue = 0;  // price tiers of all products awarded on this device
    DateTime InstallationDate;
    int64_t MaxLevelPlayed = 0;
    int64_t NumTimesLevelPlayed = 0;
    int LevelsConfigVersion = 0;
    int64_t NumCustomEvents = 0;
    DateTime LastPurchasedDate;
    double IapRevenue = 0;
    double IapRevenueWithoutSubscription = 0;
    double AdRevenue = 0;

    Data();
    static void Describe(Members<Data>& members);
    std::string ToJson(QivJsonConvert::Formatting format = QivJsonConvert::Compact) const;
  };

  static constexpr int CONTINUED_SESSION_SEC = 200;

  static bool HasData() { return HasInstance() && Instance()->data; }
  Shared<Data> LocalData();

  // This session goes on with the one before a short pause.
  bool IsContinuedSession = false;

  void ReportLevelPlay(int level);
  // Levels that the game doesn't have count as 0.
  static int64_t ValidateLevel(int64_t level);

  static void SetRewardedVideoSeen(bool seen);

  bool IsFirstSession() { return LocalData()->SessionCount == 0; }
  bool IsNewFreshUser(float maxTime);  // in seconds since the first session
  TimeSpan GetTimeSinceLastSession() const;
  static DateTime GetFirstSessionTime();
  static DateTime GetLastSessionEnd();  // as stored
  int64_t GetAppSessionCount() { return LocalData()->SessionCount; }
  double GetTotalDaysPlayed() { return static_cast<double>(LocalData()->NumUniqueDays); }
  double GetTotalTimePlayed() { return LocalData()->TotalPlayTimeMin; }
  int64_t GetDollarsInAppPurchase() { return LocalData()->TierValue; }
  bool hasPurchased() { return LocalData()->TierValue > 0; }
  double GetTotalDollarsValue() { return LocalData()->IapRevenue + LocalData()->AdRevenue; }
  bool IsPaidUser() { return LocalData()->TierValue >= 1 || LocalData()->IapRevenue >= 2; }
  bool IsPaidUserWithoutSubscription() { return LocalData()->IapRevenueWithoutSubscription >= 2; }
  float GetSessionPlayTimeFromLastResumeInSeconds() const;
  float GetSessionPlayTimeInSeconds() const;
  float GetSessionPlayTimeInRealtimeSeconds() const;  // without the time in the background

  void ClearLocalInAppPurchase() { LocalData()->TierValue = 0; }
  void ResetFreshUser();
  // Adds up the record of an older installation with this one, once. Later another device may have paid more.
  void RetrievedFromCloud(const Shared<Data>& cloud);
  bool HasPaidMoreThan(const Shared<Data>& cloud) { return LocalData()->TierValue > (cloud ? cloud->TierValue : 0); }

  void Init() override;
  void Save() override;

  // Nothing in the game calls these yet.
  static bool IsRewardedVideoSeen();
  DateTime GetLastSessionCloseTime() const { return lastSessionTimeClose; }
  int64_t GetNumTimesLevelPlayed() { return LocalData()->NumTimesLevelPlayed; }
  int64_t GetNumCustomEvents() { return LocalData()->NumCustomEvents; }

 private:
  void OnPaused(bool paused) override;
  void CorrectInstallation();

  Shared<Data> data;
  float startTime = 0;  // game time at the start or the last resume
  float origStartTime = 0;
  float origStartTimeExcludingBgTime = 0;  // in real time
  DateTime lastSessionTimeStart;
  DateTime lastSessionTimeClose;
  float exitTime = 0;      // real time when the app last went to the background
  float countedUntil = 0;  // game time that is in the record's play time already
  bool isSessionCounted = false;
};
