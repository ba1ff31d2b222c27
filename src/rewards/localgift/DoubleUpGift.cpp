/*
 * Trades a rewarded video for a second choice: the click closes the boxes, the claim stores
 * HasSecondChoice, and the callback opens them again through AwardGift.
 */
#include "rewards/localgift/DoubleUpGift.h"

#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/localgift/FreeGiftUI.h"
#include "rewards/localgift/LocalGiftUI.h"

COMPONENT(DoubleUpGift, Component) {
  FIELDS(freeGiftUI);
  OPERATIONS(OnClick);
}

void DoubleUpGift::OnClick() {
  if (!VideoOffer::CanStart()) return;
  freeGiftUI->doubleUpCount++;
  // Closing also stops IClose, whose delayed Leave would otherwise still run.
  freeGiftUI->Close(0);
  const auto claim = []() -> OwedGifts::Prize {
    // FreeGiftUI::Show reads this flag; the empty prize means no gift comes from the video itself.
    PlayGiftManager::HasSecondChoice = true;
    return {};
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("LocalGiftDoubleUp"), claim,
                                            {this, &DoubleUpGift::GiveSecondChoice});
}

void DoubleUpGift::GiveSecondChoice(const OwedGifts::Prize&) { freeGiftUI->localGiftUI->AwardGift(0); }
