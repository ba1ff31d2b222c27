#include "events/lovetale/LoveTalePreLevelFreeVideo.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTalePreLevelPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/GiftOverlay.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/TweenMe.h"
#include "ui/popups/PopupCanvas.h"

COMPONENT(LoveTalePreLevelFreeVideo, QivButtonInteractable) {
  members("boosterIcon", &LoveTalePreLevelFreeVideo::boosterIcon);
  members("preLevelPopUp", &LoveTalePreLevelFreeVideo::preLevelPopUp);
}

namespace {

BoostType DrawBoost() {
  List<BoostType> boosts = {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  return BoostManager::Instance()->GetRandomBoost(boosts);
}

bool CanShow() {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::PRE_BOOSTER_REWARDED_VIDEO() && VideoOffer::IsWelcome() &&
         AdvManager::Instance()->HasRewardedVideo();
}

}  // namespace

void LoveTalePreLevelFreeVideo::OnCreated() {
  QivButtonInteractable::OnCreated();
  RewardedVideoAds::OnAdLoaded->AddOnce(this, &LoveTalePreLevelFreeVideo::Refresh);
  Refresh();
}

void LoveTalePreLevelFreeVideo::OnDestroyed() {
  RewardedVideoAds::OnAdLoaded->Remove(this, &LoveTalePreLevelFreeVideo::Refresh);
}

void LoveTalePreLevelFreeVideo::Refresh() {
  const bool show = CanShow();
  gameObject->SetActive(show);
  SetInteractable(show);
  ShowIcon();
}

void LoveTalePreLevelFreeVideo::ShowIcon() {
  constexpr float secondsForEach = 3;
  Tween::Cancel(change);
  if (!boosterIcon) return;
  const BoostType boost = DrawBoost();
  if (boost == BoostType::None) {
    boosterIcon->sprite = GiftManager::Instance()->GetGiftIcon(GiftType::GEMS);
    return;
  }
  boosterIcon->sprite = SpriteLoader::Instance()->GetBoostIconSprite(boost);
  change = Tween::Call(secondsForEach, {this, &LoveTalePreLevelFreeVideo::ChangeIcon}, gameObject);
}

void LoveTalePreLevelFreeVideo::ChangeIcon() {
  const auto tween = boosterIcon ? boosterIcon->gameObject->Get<TweenMe>() : nullptr;
  if (!tween) return;
  tween->Close([this, tween] {
    ShowIcon();
    tween->Show();
  });
}

void LoveTalePreLevelFreeVideo::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  gameObject->SetActive(false);
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(EVENT_KEY), {this, &LoveTalePreLevelFreeVideo::GiveReward});
}

// What the video has paid is there when the level starts.
void LoveTalePreLevelFreeVideo::GiveReward() {
  const auto play = [popup = preLevelPopUp] {
    if (popup && popup->IsRunning()) popup->PlayGame();
  };
  const auto overlay = GiftOverlay::Instance();
  if (const BoostType boost = DrawBoost(); boost != BoostType::None) {
    return overlay->Show(SpriteLoader::Instance()->GetBoostIconSprite(boost), [boost, play] {
      BoostDialogUI::Instance()->AwardFreeBoost(boost, 1, ReasonLabel::ReawardedBoost, false);
      play();
    });
  }
  overlay->Show([overlay, play] {
    const int gems = QivRandom::pickRandom(AppConfig::GoldGiftRewardedVideo);
    GiftManager::Instance()->GiveGift(MakeShared<GiftReward>(GiftType::GEMS, gems, ReasonLabel::RewardedVideo),
                                      overlay->GiftPosition(), play);
  });
}
