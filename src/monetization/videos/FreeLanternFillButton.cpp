#include "monetization/videos/FreeLanternFillButton.h"

#include "economy/boosts/BoostDialogUI.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/VideoOffer.h"
#include "play/hud/LanternHandler.h"

COMPONENT(FreeLanternFillButton, QivButtonInteractable) {}

void FreeLanternFillButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &FreeLanternFillButton::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &FreeLanternFillButton::OnRewardedVideoAdClosed});
}

void FreeLanternFillButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  RewardedVideoAds::OnAdLoaded->Remove(this, &FreeLanternFillButton::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &FreeLanternFillButton::OnRewardedVideoAdClosed);
}

bool FreeLanternFillButton::CanShowFreeButton() const {
  return VideoOffer::IsWelcome() && AdvManager::Instance()->HasRewardedVideo();
}

void FreeLanternFillButton::CheckVisibility() {
  if (CanShowFreeButton()) {
    SetInteractable(true);
  } else {
    gameObject->SetActive(false);
  }
}

void FreeLanternFillButton::OnClick() {
  QivButtonInteractable::OnClick();
  WacthAd();
}

void FreeLanternFillButton::WacthAd() {
  if (!VideoOffer::CanStart()) return;
  SetInteractable(false);
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("Lantern"), {}, {this, &FreeLanternFillButton::FillLantern},
                                            {this, &FreeLanternFillButton::HidePopup});
}

void FreeLanternFillButton::FillLantern(const OwedGifts::Prize&) {
  HidePopup();
  LanternHandler::Instance()->FillPower();
  gameObject->SetActive(false);
}

void FreeLanternFillButton::HidePopup() { BoostDialogUI::Instance()->ClosePressed(); }
