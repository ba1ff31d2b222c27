#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "engine/culture/DateTime.h"

class WebRequest;

// The clock for every date that a rule of the game compares: events, sales, gifts, timers. It corrects the device's
// clock by what well-known web sites say, or a pool of time servers when these fail, so that moving the device's date
// gains nothing and destroys nothing. After a start or a return nobody knows whether that date was moved: until
// somebody answers, the clock goes on from where it was; with nobody in reach it shows that date of those that can be
// right which lies next to the last sure one. While the game is in front the phone's own clock tells when the date
// moves. Nothing in the game calls GotResponseFromQivasServer yet.
class QivUnbiasedTime : public QivSingletonUpdater<QivUnbiasedTime> {
 public:
  // No server that knows the time answers outside of these.
  static inline const DateTime MIN_DATE_TIME{2020, 1, 1, DateKind::Utc}, MAX_DATE_TIME{2200, 1, 1, DateKind::Utc};

  // A site has said the date for the first time since the start or the return.
  static inline Static<Event<>> DateConfirmed;
  static bool IsDateConfirmed();
  // How far the clock leapt then. What the player was given in the minutes before moves along.
  static TimeSpan LastLeap();
  // It leapt forward: whoever looks at it only at a start or a return looks again.
  static inline Static<Event<>> TimeCaughtUp;
  // A site has said the date, or none can be reached and the phone's own may be right: it has leapt, if it had to.
  static bool HasSettled();
  // It leaps no more until a site answers, or was right from the beginning, as after a short absence. Until then it may
  // lag by a night or by weeks, and what begins is over the moment it leaps. That takes twelve seconds where a network
  // swallows all packets.
  static bool HasCaughtUp();

  // None of these makes the clock when it is not there yet.
  static DateTime UtcNow();
  static DateTime Now();
  // The latest question for the date was answered.
  static bool IsNetworkTimeUpdated();
  // Seconds by which the device was ahead when a site answered last.
  static float GetNtpTimeOffset();
  static double DaysMyClockIsAhead();
  // The latest date that is certain, for what a later one would grant. The earliest of all before a site has ever
  // answered.
  static DateTime ConfirmedUtcNow();
  // The device's date less that offset, for servers and statistics: it may be wrong, but it never waits for an answer.
  static DateTime ReportedUtcNow();
  static std::string UtcIsoString();

  // Asks the next site, unless one is being asked. Force asks all the same, and forgets the failures before it.
  void PingTimeServerNow(bool force);
  // Somebody waits for the network, so that the pauses between two questions begin anew with the shortest. He may tap
  // again and again: a question that is on its way keeps its time.
  void PingForPlayer();
  // Any finished request will do: servers say the date with each answer.
  void GotResponseFromQivasServer(const WebRequest& request);

  void RefreshPause() override;
  void Save() override;

 protected:
  void OnStarted() override;
  void QivUpdate() override;

 private:
  void StartNewSession();
  Task<> AskForTime(std::string url);
  std::string GetTimeServer();
  bool TakeAnswer(const WebRequest& request, const std::string& url);
  void TakeDate(DateTime date);
  bool ValidateDateHeader(const std::string& header, const std::string& url);
  void ReportFailure(const std::string& error, const std::string& url);

  static constexpr int PING_TIMEOUT = 10;
  static constexpr int RETRY_TIME_SEC_SUCCESS = 200;
  static constexpr int RETRY_TIME_SEC_FAILED[] = {10, 20, 50, 100, 200};
  static constexpr int FAILURES_WITHOUT_NETWORK = 2;
  static constexpr float PATIENCE_SEC = 12;    // with a network that neither answers nor fails
  static constexpr float SAVE_EVERY_SEC = 60;  // the game may be killed

  int errCount = 0;
  float askedSince = 0;  // the start or the return
  size_t timeServerIndex = 0;
  float nextHit = 0;
  float nextSave = 0;
  std::optional<float> updateProgressStartTime;
  bool isNetworkTimeUpdated = false;
  TaskHandle measurement;
};
