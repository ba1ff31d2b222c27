/*
 * Shows a reward that arrives as serialized text and hands it out when the player claims it. Init
 * parses the text and keeps the two callbacks, then SetupUI picks the buttons and words. A claim
 * takes one of two ways: an in-game reward gives one gift or starts a level with a free boost, and
 * other rewards are given as a whole list, directly or through a chest. Init has to come before a
 * claim, which calls the stored callbacks and reads the parsed data.
 */
#include "rewards/popups/GenericRewardPopup.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/storage/QivJsonConvert.h"
#include "economy/BoostManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/popups/GenericChestReward.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(GenericRewardPopup, Popup) {
  FIELDS(descriptionText, titleText, buttonsType, bannerImage);
  OPERATIONS(OnButtonPressed_Claim, OnNotNowPressed);
}

void GenericRewardPopup::Init(const std::string& payload, const Action<>& claimPressed, const Action<>& complete) {
  data = QivJsonConvert::Deserialize<Shared<RewardPopupData>>(payload);
  onClaimPressed = claimPressed;
  onComplete = complete;
  SetupUI();
}

// Without data the popup keeps the general gift text and leaves the buttons as they are. With data
// exactly one of the two buttons is active, and a challenge overwrites the general description set
// first. Both lists need at least two entries.
void GenericRewardPopup::SetupUI() {
  bannerImage[0]->SetActive(true);
  bannerImage[1]->SetActive(false);
  descriptionText->Set(TextStrings::Get(Localization::ID_CLAIM_FREE_GIFT));
  if (!data) return;
  buttonsType[0]->SetActive(!data->isChallengeTask);
  buttonsType[1]->SetActive(data->isChallengeTask);
  if (!data->isChallengeTask) return;
  descriptionText->Set(TextStrings::Get(Localization::ID_CHALLENGE_START_INFO));
  titleText->Set(TextStrings::Get(Localization::ID_CHALLENGE_AWAITS_TITLE));
}

void GenericRewardPopup::OnButtonPressed_Claim() {
  // Runs before the reward check, so the caller hears of the tap even when there turns out to be
  // nothing to give.
  onClaimPressed();
  if (!data || data->rewards.IsEmpty()) {
    QivLog::Error("No reward to give0");
    onComplete();
    // The qualified call goes straight to the base and passes over this class's own CloseDestroy,
    // so the flag in ShowAdPopup is not cleared from here.
    return Popup::CloseDestroy();
  }
  if (data->isInGameReward) {
    GiveInGameReward();
  } else {
    GiveAll();
  }
  QivFirebaseAnalytics::SendPushNotificationRewardCollected(data->rewards);
  Popup::CloseDestroy();
}

// Only the first of several.
void GenericRewardPopup::GiveInGameReward() {
  // Reading the first entry relies on the caller having ruled out an empty reward list.
  const auto [gift, quantity] = *data->rewards.begin();
  // Both conditions must hold before a level is started: the gift is listed among the boosters and
  // its boost counts as one for gameplay. Other gifts are simply given.
  const bool fitsLauncher = std::ranges::count(GiftManager::Instance()->giftBooster, gift) &&
                            Extensions::IsGameplayBoost(BoostManager::ConvertGiftTypeToBoostType(gift));
  if (fitsLauncher) {
    StartLevelWithBoost(gift);
  } else {
    const auto reward = MakeShared<GiftReward>(gift, quantity, ReasonLabel::Notification);
    GiftManager::Instance()->GiveGift(reward, {}, onComplete);
  }
  QivFirebaseAnalytics::SendPushNotificationRewardedHit("PushNotificationInGameReward");
}

void GenericRewardPopup::StartLevelWithBoost(GiftType gift) {
  // The boost is added and the level chosen before the scene changes. Without a QivLoading
  // instance both stay set, but no change of scene is asked for here.
  BoostManager::Instance()->AddFreeAwardedBoost(BoostManager::ConvertGiftTypeToBoostType(gift));
  GlobalData::Level = UnlockManager::MaxLevelUnlocked();
  ShowAdPopup::SetIsPopUpOpen(false);  // the arrival is over with it
  if (QivLoading::HasInstance()) MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
}

// Turns each pair of gift and quantity into a GiftReward, so two kinds of gift make a list of two.
// The list is entered in OwedGifts before either way of giving starts, and onComplete goes along
// with it instead of being called here.
void GenericRewardPopup::GiveAll() {
  List<Shared<GiftReward>> gifts;
  for (const auto& [gift, quantity] : data->rewards) {
    gifts.push_back(MakeShared<GiftReward>(gift, quantity, ReasonLabel::Notification));
  }
  OwedGifts::Add(gifts);
  if (!data->isChest) {
    GiftManager::Instance()->GiveGifts(gifts, onComplete);
    return QivFirebaseAnalytics::SendPushNotificationRewardedHit("PushNotificationInventoryReward");
  }
  GenericChestReward::Open(gifts, onComplete, TextStrings::Get(Localization::ID_YOU_WIN),
                           TextStrings::Get(Localization::ID_CONGRATULATIONS), false);
  QivFirebaseAnalytics::SendPushNotificationRewardedHit("PushNotificationInChestReward");
}

void GenericRewardPopup::OnNotNowPressed() { QivFirebaseAnalytics::SendPushRewardNotificationChallengeAccepted(false); }

// What was not claimed is offered again.
void GenericRewardPopup::CloseDestroy() {
  Popup::CloseDestroy();
  ShowAdPopup::SetIsPopUpOpen(false);
}
