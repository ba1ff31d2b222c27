/*
 * Trades a rewarded video for a random free boost, or for gems when no boost can be drawn. A click
 * leads to RewardedBoost, directly or through the pre-roll, and the video then runs ClaimSurprise
 * for the prize and GiveReward to present it. An empty prize means that a boost was won, which is
 * then read from BoostManager::freePreLevelBooster; gems travel in the prize itself. After a
 * boost, isRewardRecieved keeps the button hidden until Show clears it.
 */
#include "monetization/videos/FreePreLevelBoostButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "economy/BoostManager.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/GiftOverlay.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "monetization/videos/VideoOffer.h"
#include "play/menus/PreLevelPopUp.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/TweenMe.h"

COMPONENT(FreePreLevelBoostButton, QivButtonInteractable) {
  FIELDS(videoButtonType, contentTweenMe, preRollParent, PreLevelPopUp, boosterIcon, position);
}

namespace {

using enum BoostType;
using Kind = RewardedVideoGiftType;

constexpr int firstLevel = 12;
constexpr float iconTime = 3;

const List<BoostType> PreLevelBoostList{Bomb, Magic, Fireball, Snake};
const List<BoostType> DavaduzavBoostList{Sheild, DoubleCollectiable, Freeze, Parachute, SuperBomb};

// Takes the list by value, so whatever GetRandomBoost does to it leaves the constant lists as they
// are. None means that there is no boost to give.
BoostType Draw(List<BoostType> boosts) { return BoostManager::Instance()->GetRandomBoost(boosts); }

}  // namespace

// ---- When it shows ----

void FreePreLevelBoostButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &FreePreLevelBoostButton::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &FreePreLevelBoostButton::OnRewardedVideoAdClosed});
  if (gameObject->IsRect()) gameObject->SetAnchoredPosition(position);
}

void FreePreLevelBoostButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  RewardedVideoAds::OnAdLoaded->Remove(this, &FreePreLevelBoostButton::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &FreePreLevelBoostButton::OnRewardedVideoAdClosed);
}

bool FreePreLevelBoostButton::CanShowFreeButton() const {
  // The level counts from 12 on: a player whose highest level is 11 sees no button, one at 12 may.
  return !isRewardRecieved && UnlockManager::MaxLevelUnlocked() >= firstLevel && VideoOffer::IsWelcome() &&
         AdvManager::Instance()->HasRewardedVideo();
}

bool FreePreLevelBoostButton::IsRewardPending() const {
  const List<BoostType> waiting = videoButtonType == Kind::Davaduzav_Boost  ? DavaduzavBoostList
                                  : videoButtonType == Kind::PreLevel_Boost ? List<BoostType>{Arrow, Splash, PlusBalls}
                                                                            : List<BoostType>{};
  // Other kinds have an empty list, for which this is false, so Show clears their flag every time.
  return std::ranges::any_of(waiting, [](BoostType boost) { return BoostManager::Instance()->IsFreeBoost(boost); });
}

void FreePreLevelBoostButton::Show(const Action<BoostType>& whenWon) {
  // While a free boost is still waiting the flag stays as it is, so one that was won before goes
  // on hiding the button.
  if (!IsRewardPending()) isRewardRecieved = false;
  CheckVisibility();
  // GiveReward calls this when a boost is won, so the latest Show decides who hears of it.
  callback = whenWon;
}

void FreePreLevelBoostButton::CheckVisibility() {
  if (CanShowFreeButton()) {
    EnableButton();
  } else {
    Hide();
  }
}

void FreePreLevelBoostButton::Hide() {
  SetInteractable(false);
  // Switches the content off directly, where DisableButton closes it through its tween.
  contentTweenMe->gameObject->SetActive(false);
}

void FreePreLevelBoostButton::EnableButton() {
  SetInteractable(true);
  contentTweenMe->Show();
  RefreshFreeBoostIcon();
}

void FreePreLevelBoostButton::DisableButton() {
  SetInteractable(false);
  contentTweenMe->CloseDisable();
}

// ---- What can be won ----

Ref<Sprite> FreePreLevelBoostButton::GetValidRewardIcon() const {
  return SpriteLoader::Instance()->GetBoostIconSprite(Draw(PreLevelBoostList));
}

void FreePreLevelBoostButton::RefreshFreeBoostIcon() {
  if (!boosterIcon) return;
  // CheckVisibility can come here repeatedly, so the calls of an earlier refresh are dropped
  // before new ones are set up.
  CancelCalls({this, &FreePreLevelBoostButton::PlayBoostIconAnimation});
  // This draw only asks whether there is a boost at all. The icon is drawn anew, and so is the
  // prize in ClaimSurprise, so the icon shown needn't be the boost that is won.
  if (Draw(PreLevelBoostList) == None) {
    boosterIcon->sprite = GiftManager::Instance()->GetGiftIcon(GiftType::GEMS);
  } else {
    boosterIcon->sprite = GetValidRewardIcon();
    CallLater(this, &FreePreLevelBoostButton::PlayBoostIconAnimation, iconTime, iconTime);
  }
}

void FreePreLevelBoostButton::PlayBoostIconAnimation() {
  const Ref<TweenMe> icon = boosterIcon->gameObject->Get<TweenMe>();
  // The sprite changes in the callback of the closing, between Close and Show, so that the swap
  // isn't seen. The button may be gone by then, hence the check of self.
  icon->Close([self = Ref<FreePreLevelBoostButton>(this), icon] {
    if (!self) return;
    self->boosterIcon->sprite = self->GetValidRewardIcon();
    icon->Show();
  });
}

// ---- The video ----

std::string FreePreLevelBoostButton::GetEventLevel() const {
  switch (videoButtonType) {
    case Kind::PreLevel_Boost:
      return "PreLevel_Boost";
    case Kind::Davaduzav_Boost:
      return "Davaduzav_Boost";
    case Kind::Ingame_Boost:
      return "InGame_Boost";
    default:
      return "Default";
  }
}

bool FreePreLevelBoostButton::PreRollEnabled() const {
  const auto& setting = *QivSetting::Instance()->userSetting;
  if (videoButtonType == Kind::PreLevel_Boost) return setting.rewardedPreRoll_preLevelBoost;
  // Kinds other than these two have no pre-roll here and go straight to the video.
  return videoButtonType == Kind::Davaduzav_Boost && setting.rewardedPreRoll_davaduzavBoost;
}

void FreePreLevelBoostButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  const bool hasPreRoll = PreRollEnabled();
  QivLog::Info(std::string("PreRollEnabled : ") + (hasPreRoll ? "True" : "False"));
  if (!hasPreRoll) return RewardedBoost();
  // Prepare fills preRoll through the reference, so it must come before the first use.
  RewardedVideoPreRoll::Prepare(preRoll, preRollParent);
  preRoll->Show({this, &FreePreLevelBoostButton::RewardedBoost}, videoButtonType);
}

void FreePreLevelBoostButton::RewardedBoost() {
  // This comes before the button is disabled and the popup covered, so a refused start leaves both
  // as they were.
  if (!VideoOffer::CanStart()) return;
  DisableButton();
  SetLayover(true);
  if (PreLevelPopUp) QivFirebaseAnalytics::SetPreLevelFreeBoostClickHit(EnumName(PreLevelPopUp->activeUIType));
  // Takes the cover off the popup again when there is no reward, unless the button has gone
  // meanwhile.
  const auto onFailure = [self = Ref<FreePreLevelBoostButton>(this)] {
    if (self) self->SetLayover(false);
  };
  // The claim holds its own copy of the list and not the button, so it can run even if the button
  // no longer exists.
  const auto claim = [boosts = videoButtonType == Kind::PreLevel_Boost ? PreLevelBoostList : DavaduzavBoostList] {
    return ClaimSurprise(boosts);
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(GetEventLevel()), claim,
                                            {this, &FreePreLevelBoostButton::GiveReward}, onFailure);
}

void FreePreLevelBoostButton::SetLayover(bool isRequired) {
  if (PreLevelPopUp) PreLevelPopUp->PlayPopupLayover(isRequired);
}

OwedGifts::Prize FreePreLevelBoostButton::ClaimSurprise(const List<BoostType>& boosts) {
  if (const BoostType boost = Draw(boosts); boost != None) {
    // The boost is handed over right here, in the claim. The empty prize tells GiveReward and
    // ShowSurprise so.
    BoostManager::Instance()->AddFreeAwardedBoost(boost);
    return {};
  }
  const int gems = QivRandom::pickRandom(AppConfig::GoldGiftRewardedVideo);
  return {MakeShared<GiftReward>(GiftType::GEMS, gems, ReasonLabel::RewardedVideo)};
}

void FreePreLevelBoostButton::ShowSurprise(const OwedGifts::Prize& gems, const Action<>& then) {
  const auto overlay = GiftOverlay::Instance();
  if (gems.empty()) {
    return overlay->Show(SpriteLoader::Instance()->GetBoostIconSprite(BoostManager::freePreLevelBooster), then);
  }
  // The box opens later, so the gems and the follow-up are captured by value. The follow-up goes
  // on to GiveGift here, while for a boost the overlay itself runs it.
  overlay->Show([=] { GiftManager::Instance()->GiveGift(gems[0], overlay->GiftPosition(), then); });
}

void FreePreLevelBoostButton::GiveReward(const OwedGifts::Prize& gems) {
  // Gems leave isRewardRecieved unset and don't reach the callback, since no boost has been won.
  if (!gems.empty()) return ShowSurprise(gems, {this, &FreePreLevelBoostButton::StartLevel});
  isRewardRecieved = true;
  Hide();
  // The boost is copied now, so a later change of the static value can't alter what the callback
  // is told. The callback comes before StartLevel, so its owner knows the boost before play
  // begins.
  ShowSurprise(gems, [self = Ref(this), boost = BoostType(BoostManager::freePreLevelBooster)] {
    if (!self) return;
    self->callback(boost);
    self->StartLevel();
  });
}

void FreePreLevelBoostButton::StartLevel() {
  // Only the pre-level kind goes on to play; for the others the reward ends here.
  if (videoButtonType == Kind::PreLevel_Boost && PreLevelPopUp) PreLevelPopUp->PlayGame();
}
