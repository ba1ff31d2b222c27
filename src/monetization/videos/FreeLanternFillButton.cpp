/*
 * Lets the player watch a rewarded video to fill the lantern whose boost the dialog is selling.
 * While enabled, it listens for loaded and closed ads and checks whether it may still show. A
 * click starts the video with a claim for one boost, after which FillLantern turns that boost into
 * a fill or gives it as a gift.
 */
#include "monetization/videos/FreeLanternFillButton.h"

#include "clans/chat/ClanGift.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/VideoOffer.h"
#include "play/hud/LanternHandler.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/PlaneTweener.h"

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
  // The boost is read now and copied into the claim, so what the dialog shows later doesn't change
  // the prize.
  const GiftType boost = ClanRewardGameSceneManager::GetGiftType(BoostDialogUI::Instance()->myBoost);
  const auto claim = [boost] { return OwedGifts::Prize{MakeShared<GiftReward>(boost, 1, ReasonLabel::RewardedVideo)}; };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("Lantern"), claim, {this, &FreeLanternFillButton::FillLantern},
                                            {this, &FreeLanternFillButton::HidePopup});
}

// A full lantern is worth its boost. Who has no use for it any more gets the boost itself.
void FreeLanternFillButton::FillLantern(const OwedGifts::Prize& boost) {
  HidePopup();
  gameObject->SetActive(false);
  const auto lanterns = LanternHandler::HasInstance() ? LanternHandler::Instance() : nullptr;
  // The claim made in WacthAd holds exactly one gift, so the first element is there.
  const bool isWanted = lanterns && lanterns->IsFilling(BoostManager::ConvertGiftTypeToBoostType(boost[0]->type));
  if (!isWanted) return GiftManager::Instance()->GiveGifts(boost);
  // The lantern fills only when the owed boost could be removed, so that the player gets the fill
  // in place of the boost and not both.
  if (OwedGifts::Remove(*boost[0])) lanterns->FillPower();
}

void FreeLanternFillButton::HidePopup() {
  const auto dialog = BoostDialogUI::Instance();
  // Both the reward and the failure of a video lead here, so a dialog that is already closed is
  // left alone.
  if (dialog->content->gameObject->IsActive()) dialog->ClosePressed();
}
