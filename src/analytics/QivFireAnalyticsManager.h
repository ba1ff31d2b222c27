#pragma once

#include <string>

#include "core/QivSingleton.h"

// Keeps the properties that describe the player up to date, sends the goals that are reached once in a lifetime, and
// lets others wait for the suite.
class QivFireAnalyticsManager : public QivSingleton<QivFireAnalyticsManager> {
 public:
  // The goals already sent. Whoever sends a goal in another way adds it here.
  List<std::string> alreadyAchieved;

  void Init() override;
  void AppIsQuiting() override;
  void Save() override;
  void RefreshPause() override;

  // Runs the action once, as soon as the suite is ready.
  void OnceFirebaseReady(const Action<>& action);

  void SendUniqueGoal(const std::string& goal);
  // Counts as sent even when the suite isn't ready.
  void SendUniqueGoal(const std::string& goal, double value);
  bool HasAlreadySent(const std::string& goal) const { return alreadyAchieved.Contains(goal); }

  // Devices that the server configuration names report nothing, unless the testers' tools say so.
  static bool IsTester();
  void SetTester();
  void SetFirebaseUserProperties();
  void OnFbLogin();

  // Nothing in the game calls these yet.
  bool IsUnique(const std::string& goal) const { return !HasAlreadySent(goal); }
  static bool NeedUpdate(const std::string& oldValue, const std::string& newValue);

 private:
  void Subscribe();
  void Unsubscribe();
  Task<> WaitForAdvertisingId();
  static Task<> RunOnceReady(Action<> action);

  static constexpr const char* PP_KEY = "AlreadyAchievedGoals";

  bool oneTimeSetProperty = false;
  bool isInited = false;
};
