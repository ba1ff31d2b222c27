#include "rewards/localgift/DoubleUpGift.h"

#include "monetization/ads/AdvManager.h"
#include "rewards/localgift/FreeGiftUI.h"
#include "rewards/localgift/LocalGiftUI.h"
#include "ui/popups/PopupCanvas.h"

COMPONENT(DoubleUpGift, Component) {
  members("freeGiftUI", &DoubleUpGift::freeGiftUI);
  members.Operation("OnClick", &DoubleUpGift::OnClick);
}

void DoubleUpGift::OnClick() {
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  freeGiftUI->doubleUpCount++;
  freeGiftUI->Close(0);
  if (!AdvManager::Instance()->HasRewardedVideo()) return;
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("LocalGiftDoubleUp"), {this, &DoubleUpGift::GiveSecondChoice});
}

void DoubleUpGift::GiveSecondChoice() { freeGiftUI->localGiftUI->AwardGift(0); }
