#pragma once

#include "core/QivSingleton.h"

// Reports the first login with each network, and gives the reward for the very first one.
class QivLoginReporter : public QivSingleton<QivLoginReporter> {
 public:
  static constexpr const char* PP_KEY_LOGIN_PRE = "QivLoginReporter.Login";
  static constexpr const char* REWARD_KEY = "QivLoginReporter.REWARD_KEY";

  static int RewardCoins();
  static bool HasRewarded();

  void Init() override;
  void ReportFbLogin() { ReportAndReward("Facebook"); }
  void ReportGoogleLogin() { ReportAndReward("Google"); }
  void ReportAppleLogin() { ReportAndReward("Apple"); }
  void ReportMailLogin() { ReportAndReward("Mail"); }
  void ReportNativeLogin();

 private:
  void ReportLoginsOfAccount();
  void ReportAndReward(const std::string& network);
  // Tells whether it was the first.
  bool ReportLogin(const std::string& network);
  void GiveConnectionReward();
};
