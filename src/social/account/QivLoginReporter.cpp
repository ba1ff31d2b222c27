/*
 * Stored flags keep each network's login from being counted twice and the gift for connecting from
 * being paid twice. Except for Game Center, the public reports pass through ReportAndReward, which
 * turns to the gift only when ReportLogin finds the network new. Init counts "Default" without a
 * gift, then has the account's logins looked over once the backend connects.
 */
#include "social/account/QivLoginReporter.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "backend/Qivas.h"
#include "config/AppConfig.h"
#include "core/storage/QivPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "social/account/QivFireAuthManager.h"

int QivLoginReporter::RewardCoins() { return AppConfig::GoldGiftFbLogin * 20; }
bool QivLoginReporter::HasRewarded() { return QivPlayerPrefs::GetBool(REWARD_KEY, false); }

void QivLoginReporter::Init() {
  QivSingleton::Init();
  ReportLogin("Default");
  Qivas::OnConnected->AddOnce(this, &QivLoginReporter::ReportLoginsOfAccount);
}

// The connect screen may be gone before a login is through: closed, left for a conflict, or ended with the game.
void QivLoginReporter::ReportLoginsOfAccount() {
  const auto account = QivFireAuthManager::Instance();
  if (account->IsPlayGamesLoggedIn() && !account->IsLastLoginFacebook()) ReportGoogleLogin();
  if (account->IsEmailLoggedIn() && !account->IsLastLoginFacebook()) ReportMailLogin();
}

void QivLoginReporter::ReportNativeLogin() {
  if (Platform::IsIos()) {
    // Game Center is counted but skips ReportAndReward, so it brings no gift.
    ReportLogin("GameCenter");
  } else {
    ReportGoogleLogin();
  }
}

void QivLoginReporter::ReportAndReward(const std::string& network) {
  if (ReportLogin(network)) GiveConnectionReward();
}

bool QivLoginReporter::ReportLogin(const std::string& network) {
  const std::string key = PP_KEY_LOGIN_PRE + network;
  if (QivPlayerPrefs::GetBool(key, false)) return false;
  // The flag is set before the hits go out, so a repeated call ends at the check above.
  QivPlayerPrefs::SetBool(key, true);
  QivGoogleAnalytics::Instance()->SendEventHit("Login", network, "", -1);
  if (network != "Default") QivFirebaseAnalytics::SendLoginHit(network);
  return true;
}

void QivLoginReporter::GiveConnectionReward() {
  // Google first and Mail later make two login hits but one gift, because this flag is shared by
  // the networks.
  if (HasRewarded()) return;
  QivPlayerPrefs::SetBool(REWARD_KEY, true);
  const auto wallet = ItemManager::Instance();
  wallet->IncrementCapOfLife(1, true);
  wallet->AddGems(RewardCoins(), ReasonLabel::FBConnect);
  wallet->FullLife();
  QivFirebaseAnalytics::LogConnectRewardRecieved();
}
