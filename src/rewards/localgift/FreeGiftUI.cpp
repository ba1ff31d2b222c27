/*
 * Runs one round of choosing a box. Show resets the screen and SpawnBoxes fills the boxes from
 * LocalGiftUI's list, matched by index; OnSelectReward books the chosen gift, GiveReward sends it
 * flying, and IClose reveals the others before leaving. The waits are tasks, which Close and
 * OnDisabled stop.
 */
#include "rewards/localgift/FreeGiftUI.h"

#include "monetization/ads/AdvLocationManager.h"
#include "monetization/ads/AdvManager.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftBox.h"
#include "rewards/GiftManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/localgift/LocalGiftUI.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(FreeGiftUI, Component) {
  FIELDS(localGiftUI, tween, giftBoxes, closeButton, headerText, tundrelPassObj, doubleUp);
  OPERATIONS(Leave, PurchaseTundrelPass);
}

void FreeGiftUI::Show(float time) {
  CleanState();
  gameObject->SetActive(true);
  TundrelPassManager::OnPassPurchased->AddOnce(this, &FreeGiftUI::OnPassPurchased);
  tundrelPassObj->SetActive(TundrelPassManager::CanOfferPass());
  tween->showTime = time;
  isSecondChoice = PlayGiftManager::HasSecondChoice;
  // With the count at 1, CanDoubleUp refuses, so a second choice can't earn a third.
  if (isSecondChoice) doubleUpCount = 1;  // also when the game has ended since
  headerText->Set(TextStrings::Get(isSecondChoice ? Localization::ID_DOUBLEUP_INFO : Localization::ID_FREE_GIFT_TITLE));
  // The opening may end after this object is gone, so the reference is tested first.
  tween->Show([self = Ref<FreeGiftUI>(this)] {
    if (self) self->StartTask(self->SpawnBoxes());
  });
}

void FreeGiftUI::CleanState() {
  for (const auto& box : giftBoxes) {
    box->Reset();
    box->SetInteractable(false);
    box->gameObject->SetActive(false);
  }
  closeButton->SetInteractable(true);
  doubleUp->SetActive(false);
}

Task<> FreeGiftUI::SpawnBoxes() {
  co_await Seconds(0.05);
  // Usually AwardGift has filled the list already. It needs at least one reward for each box.
  if (localGiftUI->Rewards().empty()) localGiftUI->SetRewards();
  for (int i = 0; i < giftBoxes.Count(); i++) {
    const auto at = static_cast<size_t>(i);
    giftBoxes[at]->gameObject->SetActive(true);
    giftBoxes[at]->SetInteractable(false);
    giftBoxes[at]->SetReward(i, *localGiftUI->Rewards()[at]);
    co_await Seconds(0.2);
  }
  // The boxes can be opened only now, when the last one has its reward.
  SetBoxesInteractable(true);
}

void FreeGiftUI::SetBoxesInteractable(bool interactable) {
  for (const auto& box : giftBoxes) box->SetInteractable(interactable);
}

void FreeGiftUI::OnSelectReward(int index) {
  isCollecting = true;
  // Booked before anything is animated, so the gift doesn't depend on the screen staying open.
  prize = OwedGifts::Book([this, index] { return localGiftUI->TakeSelectedGift(index); });
  SetBoxesInteractable(false);
  closeButton->SetInteractable(false);
}

void FreeGiftUI::GiveReward(Vector3 position) {
  for (const auto& gift : prize) {
    GiftManager::Instance()->GiveGift(gift, position, {this, &FreeGiftUI::MyGiftAwarded});
  }
}

void FreeGiftUI::MyGiftAwarded() {
  // The gift may land after the screen was closed, and then there is nothing left to reveal.
  if (gameObject->IsActiveInTree()) StartTask(IClose());
}

bool FreeGiftUI::CanDoubleUp() const { return doubleUpCount < 1 && AdvManager::Instance()->HasRewardedVideo(); }

Task<> FreeGiftUI::IClose() {
  for (const auto& box : giftBoxes) box->ShowUncollectedReward();
  co_await Seconds(3);
  if (CanDoubleUp()) {
    closeButton->SetInteractable(true);
    doubleUp->SetActive(true);
    // The offer stands for two seconds, then the screen leaves by itself. Taking it closes the
    // screen and ends this task.
    co_await Seconds(2);
  }
  Leave();
}

// An ad may follow the gift unless a video has doubled it. It may need the same video, so it comes only now, and before
// the player can open anything else.
void FreeGiftUI::Leave() {
  constexpr float time = 0.3f;
  Close(time);
  // Leaving without opening a box shows no ad, because isCollecting is still false.
  if (isCollecting && !isSecondChoice) AdvLocationManager::Instance()->ShowAd(AdLocation::LOCAL_GIFT, time);
}

void FreeGiftUI::Close(float time) {
  // Otherwise a waiting IClose could call Leave a second time.
  StopTasks();
  tween->closeTime = time;
  tween->Close();
  doubleUp->SetActive(false);
}

void FreeGiftUI::OnPassPurchased() { tundrelPassObj->SetActive(false); }

void FreeGiftUI::PurchaseTundrelPass() {
  Close(0);
  TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp();
}
