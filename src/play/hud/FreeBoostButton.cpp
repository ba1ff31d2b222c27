/*
 * Runs the in-level offer of a video for a boost, from showing the button to loading the won
 * bubble. Show opens the offer and notes the shots left, and OnFrame closes it once enough are
 * spent. A click leads, with or without a pre-roll, to WacthAd, which passes ClaimBoost to draw
 * the prize and GiveReward to hand it over. isFreeButtonActive tells whether the offer still
 * stands; it outlasts the video, so that CheckVisibility can bring the button back when no reward
 * came.
 */
#include "play/hud/FreeBoostButton.h"

#include "clans/chat/ClanGift.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "economy/Amounts.h"
#include "economy/BoostManager.h"
#include "engine/world/Tween.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/wager/WagerEventManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/GiftOverlay.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "monetization/videos/VideoOffer.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(FreeBoostButton, QivButtonInteractable) { FIELDS(animCtrl, contentTweenMe, preRollParent); }

namespace {

constexpr int shotsOfOffer = 5;

bool IsInLevel() {
  return GameplayController::HasInstance() && GameplayController::Instance()->gameObject->IsActiveInTree();
}

bool TakesBoost(const GameplayController& level) {
  return level.IsGameActive() && level.canPause && level.HasLoadedBubble() && level.CanLoadBoostBubble();
}

// The boost is for this level, also when the player begins it anew. Who has left it finds the boost on the map.
Task<> LoadWhenReady(Shared<GiftReward> gift, BoostType boost) {
  co_await NextFrame();  // the animation that showed it is no moment to book anything
  co_await Until([] { return !IsInLevel() || TakesBoost(*GameplayController::Instance()); });
  // The order matters: outside a level Remove isn't reached and the gift stays owed. Inside, the
  // bubble is loaded only if Remove took the gift off, so it can't be given twice.
  if (IsInLevel() && OwedGifts::Remove(*gift)) GameplayController::Instance()->LoadOwnBoostBubble(boost, 1.1f);
}

OwedGifts::Prize ClaimBoost() {
  // Bomb and Magic stand twice, so an even pick takes each of them twice as often as Fireball or
  // Snake.
  List<BoostType> boosts{BoostType::Bomb,  BoostType::Bomb,     BoostType::Magic,
                         BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  const GiftType won = ClanRewardGameSceneManager::GetGiftType(BoostManager::Instance()->GetRandomBoost(boosts));
  // A boost without a gift type of its own is replaced by gems.
  if (won != GiftType::UNKNOWN) return {MakeShared<GiftReward>(won, 1, ReasonLabel::RewardedVideo)};
  const int gems = QivRandom::pickRandom(AppConfig::GoldGiftRewardedVideo) * gemsPerCoin;
  return {MakeShared<GiftReward>(GiftType::GEMS, gems, ReasonLabel::RewardedVideo)};
}

}  // namespace

// --- when it shows

void FreeBoostButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &FreeBoostButton::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &FreeBoostButton::OnVideoClosed});
}

// Takes back what OnEnabled added, so a hidden button doesn't react to videos; only Show brings it
// back.
void FreeBoostButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  RewardedVideoAds::OnAdLoaded->Remove(this, &FreeBoostButton::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &FreeBoostButton::OnVideoClosed);
}

bool FreeBoostButton::CanShowFreeButton() const {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::IN_GAME_BOOST_REWARDED_VIDEO() &&
         VideoOffer::IsWelcome() && !LiveEventManager::Instance()->CanShowEventrushUI() &&
         AdvManager::Instance()->HasRewardedVideo();
}

// With 30 shots at the start the offer still stands at 25 left and ends at 24, after the sixth
// shot.
bool FreeBoostButton::BubbleThresholdMeet() const {
  return GameplayController::Instance()->remainBubbleShoot < origBubble - shotsOfOffer;
}

void FreeBoostButton::Show() {
  const bool canShow = CanShowFreeButton();
  if (canShow && WagerEventManager::IsWagerLevel) return;
  isFreeButtonActive = canShow;
  if (!canShow) return;
  ShowContinue();  // and again once the shots that boosts bring have arrived
  gameObject->SetActive(true);
  EnableButton();
  Tween::Call(1, {this, &FreeBoostButton::ShowContinue}, gameObject);
}

// Resets the count of the offer. If 3 shots arrive within the second after Show, the start moves
// from 30 to 33, and the offer ends below 28 instead of below 25.
void FreeBoostButton::ShowContinue() {
  if (GlobalData::IsValidLevel() && GameplayController::HasInstance()) {
    origBubble = GameplayController::Instance()->remainBubbleShoot;
  }
}

void FreeBoostButton::Hide() {
  isFreeButtonActive = false;
  gameObject->SetActive(false);
}

void FreeBoostButton::OnFrame() {
  if (!isFreeButtonActive || !BubbleThresholdMeet()) return;
  // Cleared before the closing starts: the threshold stays met, and each further frame would start
  // the closing again until Hide runs.
  isFreeButtonActive = false;
  DisableButton({this, &FreeBoostButton::Hide});
}

// Runs when a video has loaded or closed. After a video without a reward the flag is still set, so
// the button returns if another video is ready and the shots allow it.
void FreeBoostButton::CheckVisibility() {
  if (isFreeButtonActive && CanShowFreeButton() && !BubbleThresholdMeet()) {
    EnableButton();
  } else {
    Hide();
  }
}

void FreeBoostButton::EnableButton() {
  animCtrl->SetEnabled(true);
  SetInteractable(true);
  contentTweenMe->Show();
}

// Leaves isFreeButtonActive alone. OnFrame passes Hide to end the offer for good, while WacthAd
// passes an empty action because the offer may come back.
void FreeBoostButton::DisableButton(const Action<>& whenClosed) {
  animCtrl->SetEnabled(false);
  SetInteractable(false);
  contentTweenMe->Close(whenClosed);
}

// --- what it gives

void FreeBoostButton::OnClick() {
  QivButtonInteractable::OnClick();
  // Without the pre-roll setting the click goes straight to the video.
  if (!QivSetting::Instance()->userSetting->rewardedPreRoll_ingameBooost) return WacthAd();
  ShowPreRoll();
}

void FreeBoostButton::ShowPreRoll() {
  // Has to come first, as preRoll is null until something is put into it and the next lines use
  // it.
  RewardedVideoPreRoll::Prepare(preRoll, preRollParent);
  preRoll->gameObject->Get<PlaneTweener>()->ReportToFrostOverlay = false;
  preRoll->Show({this, &FreeBoostButton::WacthAd}, RewardedVideoGiftType::Ingame_Boost);
}

void FreeBoostButton::WacthAd() {
  // If no video can start, the button stays usable.
  if (!VideoOffer::CanStart()) return;
  DisableButton({});
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("InGame_Boost"), &ClaimBoost,
                                            {this, &FreeBoostButton::GiveReward});
}

void FreeBoostButton::GiveReward(const OwedGifts::Prize& prize) {
  // Ends the offer and clears the flag, so a later closing event can't show the button again.
  Hide();
  // ClaimBoost returns exactly one gift, so the first is the whole prize.
  const Shared<GiftReward>& gift = prize[0];
  const BoostType boost = BoostManager::ConvertGiftTypeToBoostType(gift->type);
  // Gems can't be loaded as a bubble, and without a level there is nothing to load into; both go
  // the usual way of gifts.
  if (boost == BoostType::None || !IsInLevel()) return GiftManager::Instance()->GiveGift(gift);
  // The lambda holds copies of the gift and the boost and nothing of the button, which is hidden
  // by now. The gift stays owed until LoadWhenReady takes it off.
  GiftOverlay::Instance()->Show(SpriteLoader::Instance()->GetBoostIconSprite(boost),
                                [gift, boost] { StartFreeTask(LoadWhenReady(gift, boost)); });
}
