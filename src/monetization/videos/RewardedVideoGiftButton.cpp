/*
 * Pays gems for a rewarded video, with an amount that is drawn beforehand so that the label can
 * show it. A click leads to ShowAd, on the map perhaps by way of the pre-roll, and RewardPlayer
 * then hands out the prize and draws the next amount. The listeners stay from creation to
 * destruction, which lets CheckVisibility bring back a button that it has hidden.
 */
#include "monetization/videos/RewardedVideoGiftButton.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "economy/Amounts.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "monetization/videos/VideoOffer.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

using Levels = Constants::Levels;

COMPONENT(RewardedVideoGiftButton, CancelAutoPlayButton) {
  FIELDS(preRollParent, coins, preRollEnabled, checkVisibility);
}

bool RewardedVideoGiftButton::IsForThisPlayer() {
  // The level must lie above its limit, while the money spent may still equal its own.
  return UnlockManager::MaxLevelUnlocked() > UnlockManager::REWARDED_VIDEO_BUTTON_LEVEL() &&
         LocalAnalytics::Instance()->GetDollarsInAppPurchase() <= AppConfig::REW_VIDEO_MAX_PURCHASE_AMOUNT;
}

int RewardedVideoGiftButton::DrawGems() {
  return QivRandom::pickRandom(AppConfig::GoldGiftRewardedVideo) * gemsPerCoin;
}

// A hidden button still hears when a video is ready.
void RewardedVideoGiftButton::OnCreated() {
  CancelAutoPlayButton::OnCreated();
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &RewardedVideoGiftButton::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &RewardedVideoGiftButton::OnRewardedVideoAdClosed});
  RandomizeGems();
  CheckVisibility();
}

void RewardedVideoGiftButton::OnDestroyed() {
  RewardedVideoAds::OnAdLoaded->Remove(this, &RewardedVideoGiftButton::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &RewardedVideoGiftButton::OnRewardedVideoAdClosed);
}

void RewardedVideoGiftButton::RandomizeGems() {
  gemsToAward = DrawGems();
  // With 60 gems the label reads "X60".
  coins->Set("X" + std::to_string(gemsToAward));
}

void RewardedVideoGiftButton::CheckVisibility() {
  // In these cases the button keeps whatever state it has; it is neither shown nor hidden.
  if (!checkVisibility || !Levels::IsGame()) return;
  gameObject->SetActive(IsForThisPlayer() && AdvManager::Instance()->HasRewardedVideo());
}

void RewardedVideoGiftButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  // In a level the video starts without the map's button hits and without a pre-roll.
  if (Levels::IsGame()) return ShowAd();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapRewardedVideo");
  QivFirebaseAnalytics::SendButtonHit("RewardedVideo", "MapButton");
  // The field and the stored setting must both allow the pre-roll. The pre-roll itself writes that
  // setting from its tick.
  if (!preRollEnabled || !QivSetting::Instance()->userSetting->rewardedPreRoll) return ShowAd();
  RewardedVideoPreRoll::Prepare(preRoll, preRollParent);
  preRoll->Show({this, &RewardedVideoGiftButton::ShowAd}, RewardedVideoGiftType::Coin);
}

void RewardedVideoGiftButton::ShowAd() {
  if (!VideoOffer::CanStart()) return;
  const bool isLevel = Levels::IsGame();
  // The gift is fixed before the video starts, so the player gets the amount that the label showed
  // even if another is drawn meanwhile.
  const auto gems = MakeShared<GiftReward>(GiftType::GEMS, gemsToAward,
                                           isLevel ? ReasonLabel::IngameWinRewardCoins : ReasonLabel::RewardedVideo);
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(isLevel ? "InGameRewardedVideo" : "MapRewardedVideo"),
                                            [gems] { return OwedGifts::Prize{gems}; },
                                            {this, &RewardedVideoGiftButton::RewardPlayer});
}

// It comes back when the next video is ready, or at once when that is so already.
void RewardedVideoGiftButton::Leave() {
  gameObject->SetActive(false);
  CheckVisibility();
}

void RewardedVideoGiftButton::RewardPlayer(const OwedGifts::Prize& prize) {
  // The pre-roll runs its callback before it closes itself, so it may still be open when the prize
  // arrives. It doesn't exist at all if no click has needed it.
  if (preRoll && preRoll->gameObject->IsActive()) preRoll->content->Close();
  if (Levels::IsGame() && GameplayController::HasInstance()) {
    // The position is read before the button closes, as the gems set out from there.
    GameplayController::Instance()->RewardCoinsAfterDeath(prize[0], gameObject->Position());
    gameObject->Get<TweenMe>()->Close({this, &RewardedVideoGiftButton::Leave});
  } else {
    GiftManager::Instance()->GiveGift(prize[0], {}, {}, BaseManager::Instance()->sfxReward.rewardSound);
  }
  // The prize carries its own amount, so drawing the next one here doesn't touch what was just
  // paid.
  RandomizeGems();
}
