#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "engine/culture/DateTime.h"
#include "rewards/GiftReward.h"

class ChallengeEventButton;
class ChallengePopupUI;
struct LevelNews;

struct ChallengePopUpData {
  static void Describe(Members<ChallengePopUpData>& members);

  bool Entered = false;
  int totalLevelToWin = 0;
  int levelWinCount = 0;
  DateTime endTime;  // local, on the trusted clock
  int durationInMinutes = 0;
  List<Shared<GiftReward>> giftRewards;

  void StartChallenge();
  bool IsWon() const { return Entered && levelWinCount >= totalLevelToWin; }
};

// A push message's dare: so many levels in so many minutes, for its gifts.
class ChallengeEventManager : public QivSingleton<ChallengeEventManager> {
 public:
  static constexpr const char* ChallengeDataKey = "ChallengeData";

  StoredRecord<::ChallengePopUpData> ChallengePopUpData{ChallengeDataKey};
  Ref<ChallengeEventButton> NotificationChallengeEventBtn;

  // For the tables of the arrival and of levels.
  static bool ShowPopupIfDue();
  static void UpdateNotificationChallengeData(const LevelNews&) { Instance()->LevelWon(); }

  void Init() override { ChallengePopUpData.Load(); }
  void Save() override { ChallengePopUpData.Save(); }

  bool IsLive() const;
  TimeSpan RemainingTime() const;
  // Offers what the stored push message holds.
  void SetData();
  bool CanShowAnyPopup() const;
  void ShowChallengePopUp();
  void ChallengeAccepted();
  void LevelWon();
  void GiveNotificationChallengeRewards();
  void ReportAndClear();
  void Clear();

 private:
  Ref<ChallengePopupUI> popup;
};
