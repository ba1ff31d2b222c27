/*
 * Keeps one challenge that a push message has brought, from the offer to the reward. SetData
 * builds it from the stored message, ChallengeAccepted starts its clock, LevelWon counts wins
 * while it runs, and GiveNotificationChallengeRewards pays out, reports and clears it. They share
 * the pointer ChallengePopUpData, which is null when there is no challenge, and each of these
 * changes is saved at once.
 */
#include "rewards/challenge/ChallengeEventManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/RewardPopupData.h"
#include "rewards/challenge/ChallengeScreens.h"
#include "ui/popups/MakePopup.h"

void ChallengePopUpData::Describe(Members<ChallengePopUpData>& members) {
  members("Entered", &ChallengePopUpData::Entered);
  members("totalLevelToWin", &ChallengePopUpData::totalLevelToWin);
  members("levelWinCount", &ChallengePopUpData::levelWinCount);
  members("endTime", &ChallengePopUpData::endTime);
  members("durationInMinutes", &ChallengePopUpData::durationInMinutes);
  members("giftRewards", &ChallengePopUpData::giftRewards);
}

void ChallengePopUpData::StartChallenge() {
  // The clock starts on acceptance: 90 minutes accepted at 10:00 end at 11:30.
  endTime = QivUnbiasedTime::Now() + TimeSpan::FromMinutes(durationInMinutes);
  Entered = true;
}

bool ChallengeEventManager::IsLive() const {
  return ChallengePopUpData && ChallengePopUpData->Entered && ChallengePopUpData->endTime > QivUnbiasedTime::Now();
}

// Needs a challenge to exist, and turns negative once its time is over.
TimeSpan ChallengeEventManager::RemainingTime() const { return ChallengePopUpData->endTime - QivUnbiasedTime::Now(); }

void ChallengeEventManager::SetData() {
  const auto pushed = QivJsonConvert::DeserializeObject<RewardPopupData>(
      Preferences::GetText(QivFirePushNotification::NotificationInGameReward));
  // The leading colons name the type, which the member of the same name hides here. An earlier
  // challenge is replaced together with its count of wins.
  ChallengePopUpData = MakeShared<::ChallengePopUpData>();
  for (const auto& [type, count] : pushed.rewards) {
    // TIMER and LEVELS are terms of the challenge and must not end up among the gifts. TIMER 60,
    // LEVELS 5 and BOMB 2 make 60 minutes, five levels and one reward of two bombs.
    if (type == GiftType::TIMER) {
      QivLog::Info("Timer value on challenge: " + std::to_string(count));
      ChallengePopUpData->durationInMinutes = count;
    } else if (type == GiftType::LEVELS) {
      ChallengePopUpData->totalLevelToWin = count;
    } else {
      ChallengePopUpData->giftRewards.push_back(MakeShared<GiftReward>(type, count, ReasonLabel::Notification));
    }
  }
  Save();
}

bool ChallengeEventManager::CanShowAnyPopup() const {
  // A challenge shows its popup before it is accepted, after its time has run out or once it is
  // won. While it runs unwon, nothing shows.
  return ChallengePopUpData && (!IsLive() || ChallengePopUpData->IsWon());
}

bool ChallengeEventManager::ShowPopupIfDue() {
  if (!Instance()->CanShowAnyPopup()) return false;
  Instance()->ShowChallengePopUp();
  return true;
}

void ChallengeEventManager::ShowChallengePopUp() {
  const auto prefab = QivAssetBundleManager::Instance()->GetNonRegularPopup("ChallengeEventPopUp");
  OpenPopup(popup, prefab, ShowAdPopup::Instance()->UIParent)->Show();
}

void ChallengeEventManager::ChallengeAccepted() {
  ChallengePopUpData->StartChallenge();
  Save();
  if (NotificationChallengeEventBtn) NotificationChallengeEventBtn->ShowBtn();
  QivFirebaseAnalytics::SendPushRewardNotificationChallengeAccepted(true);
}

void ChallengeEventManager::LevelWon() {
  // Wins before acceptance, after the end or beyond the goal are not counted.
  if (!IsLive() || ChallengePopUpData->IsWon()) return;
  ChallengePopUpData->levelWinCount++;
  Save();
}

void ChallengeEventManager::GiveNotificationChallengeRewards() {
  if (!ChallengePopUpData) return;
  // The caller must know that the challenge is won, as IsWon is not asked here.
  GiftManager::Instance()->GiveGifts(ChallengePopUpData->giftRewards);
  ReportAndClear();
}

void ChallengeEventManager::ReportAndClear() {
  // The report reads both counts, so it has to come before Clear drops them.
  QivFirebaseAnalytics::SendPushRewardNotificationChallengeEvent(
      "PushNotificationChallenge", ChallengePopUpData->levelWinCount, ChallengePopUpData->totalLevelToWin);
  Clear();
}

void ChallengeEventManager::Clear() {
  ChallengePopUpData = nullptr;
  // The null is saved too, or the finished challenge would remain in storage.
  Save();
}
