/*
 * Offers a rewarded video before a level. Refresh shows the button only while a video can be
 * offered, and runs again whenever an ad has loaded. Meanwhile ShowIcon and ChangeIcon call each
 * other in turn to cycle the icon through possible boosts. A watched video claims a surprise,
 * shows it and then starts the level through the popup.
 */
#include "events/lovetale/LoveTalePreLevelFreeVideo.h"

#include "config/UnlockManager.h"
#include "economy/BoostManager.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTalePreLevelPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/FreePreLevelBoostButton.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/TweenMe.h"

COMPONENT(LoveTalePreLevelFreeVideo, QivButtonInteractable) { FIELDS(boosterIcon, preLevelPopUp); }

namespace {

const List<BoostType> surprises{BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake};

BoostType DrawBoost() {
  // A copy, so that the draw can't alter the shared list.
  List<BoostType> boosts = surprises;
  return BoostManager::Instance()->GetRandomBoost(boosts);
}

bool CanShow() {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::PRE_BOOSTER_REWARDED_VIDEO() && VideoOffer::IsWelcome() &&
         AdvManager::Instance()->HasRewardedVideo();
}

}  // namespace

void LoveTalePreLevelFreeVideo::OnCreated() {
  QivButtonInteractable::OnCreated();
  // Bound to the object's life and not to its being enabled: Refresh may switch the object off,
  // and a later ad must still be able to bring it back.
  RewardedVideoAds::OnAdLoaded->AddOnce(this, &LoveTalePreLevelFreeVideo::Refresh);
  Refresh();
}

// The dialog may have closed while a picture was on its way out.
void LoveTalePreLevelFreeVideo::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  ShowIcon();
}

void LoveTalePreLevelFreeVideo::OnDestroyed() {
  RewardedVideoAds::OnAdLoaded->Remove(this, &LoveTalePreLevelFreeVideo::Refresh);
}

void LoveTalePreLevelFreeVideo::Refresh() {
  const bool show = CanShow();
  gameObject->SetActive(show);
  SetInteractable(show);
}

void LoveTalePreLevelFreeVideo::ShowIcon() {
  constexpr float secondsForEach = 3;
  // Drops a change that is still pending, so that enabling again doesn't leave two cycles running
  // side by side.
  Tween::Cancel(change);
  if (!boosterIcon) return;
  const BoostType boost = DrawBoost();
  if (boost == BoostType::None) {
    // With no boost to draw, the gems icon stays and no further change is scheduled.
    boosterIcon->sprite = GiftManager::Instance()->GetGiftIcon(GiftType::GEMS);
    return;
  }
  boosterIcon->sprite = SpriteLoader::Instance()->GetBoostIconSprite(boost);
  change = Tween::Call(secondsForEach, {this, &LoveTalePreLevelFreeVideo::ChangeIcon}, gameObject);
}

void LoveTalePreLevelFreeVideo::ChangeIcon() {
  const auto tween = boosterIcon ? boosterIcon->gameObject->Get<TweenMe>() : nullptr;
  if (!tween) return;
  // The picture is swapped between closing and showing. ShowIcon also schedules the next change,
  // which keeps the cycle going.
  tween->Close([this, tween] {
    ShowIcon();
    tween->Show();
  });
}

void LoveTalePreLevelFreeVideo::OnClick() {
  QivButtonInteractable::OnClick();
  if (!VideoOffer::CanStart()) return;
  // Hidden before the video starts, which rules out a second tap; Refresh can show it again when
  // another ad has loaded.
  gameObject->SetActive(false);
  // The claim is given the whole list and not the boost on the icon, so the icon is no promise of
  // what comes.
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(EVENT_KEY),
                                            [] { return FreePreLevelBoostButton::ClaimSurprise(surprises); },
                                            {this, &LoveTalePreLevelFreeVideo::GiveReward});
}

// What the video has paid is there when the level starts.
void LoveTalePreLevelFreeVideo::GiveReward(const OwedGifts::Prize& gems) {
  // Holds the popup rather than this button, and starts the level only if the popup is still there
  // and running.
  FreePreLevelBoostButton::ShowSurprise(gems, [popup = preLevelPopUp] {
    if (popup && popup->IsRunning()) popup->PlayGame();
  });
}
