/*
 * Runs a dialog that sells three packs singly or together. Show reads the offer's asset and keeps
 * its product ids in packIds, whose positions tie together the price labels and the number OnBuy
 * receives. While the dialog is enabled it listens to the store: an awarded product of its own
 * closes it, a failed purchase frees the close button. QivUpdate renews the countdown and closes
 * the dialog when the offer is over.
 */
#include "passes/offers/WelcomePackPopup.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/offers/WelcomePackHandler.h"
#include "passes/offers/WelcomepackDataSO.h"
#include "rewards/QivGiftExtensions.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

void WelcomePackUIObject::Describe(Members<WelcomePackUIObject>& members) {
  members("rewardSprite", &WelcomePackUIObject::rewardSprite);
  members("rewardQuantity", &WelcomePackUIObject::rewardQuantity);
}

COMPONENT(WelcomePackPopup, QivUpdater) {
  FIELDS(myTweener, buttonClose, firstPackObject, secondPackObject, thirdPackObject, priceText, timerText);
  OPERATIONS(OnBuy, OnClose);
}

void WelcomePackPopup::OnEnabled() {
  QivUpdater::OnEnabled();
  BillingManager::ProductAwarded->AddOnce(this, &WelcomePackPopup::OnProductAwarded);
  BillingManager::OnPurchasedFailed->AddOnce(this, &WelcomePackPopup::AllowClosing);
}

void WelcomePackPopup::OnDisabled() {
  QivUpdater::OnDisabled();
  BillingManager::ProductAwarded->Remove(this, &WelcomePackPopup::OnProductAwarded);
  BillingManager::OnPurchasedFailed->Remove(this, &WelcomePackPopup::AllowClosing);
}

void WelcomePackPopup::Show() {
  const auto currentData = WelcomepackDataSO::Load();
  packIds = currentData->ProductIds();
  // Needs a label for each id: with three packs, places 0 to 2 are theirs and 3 is the
  // combination.
  for (size_t i = 0; i < packIds.size(); i++) {
    priceText[i]->Set(BillingManager::IsBillingConnected() ? BillingManager::GetPrice(packIds[i])
                                                           : TextStrings::Get(Localization::ID_BUY));
  }
  Fill(firstPackObject, currentData->welcomePackDataList[0]);
  Fill(secondPackObject, currentData->welcomePackDataList[1]);
  Fill(thirdPackObject, currentData->welcomePackDataList[2]);
  AllowClosing();
  myTweener->Show();
  // Run by hand, so that the countdown is filled without waiting for the next update.
  QivUpdate();
}

// Slots beyond the pack's entries are hidden whole: two entries in three slots switch off the
// parent of slot 2. Entries beyond the slots aren't shown.
void WelcomePackPopup::Fill(const List<WelcomePackUIObject>& slots, const WelcomePackDataList& pack) {
  for (size_t i = 0; i < slots.size(); i++) {
    const bool isUsed = i < pack.welcomePackDatas.size();
    slots[i].rewardSprite->gameObject->Parent()->SetActive(isUsed);
    if (!isUsed) continue;
    const auto& entry = pack.welcomePackDatas[i];
    // One timed kind is enough to have the value shown as minutes, since all kinds of an entry
    // share one number.
    const bool isTimed = std::ranges::any_of(entry.giftTypes, QivGiftExtensions::IsInfiniteTypeGift);
    slots[i].rewardSprite->sprite = entry.rewardSprite;
    slots[i].rewardQuantity->Set(isTimed ? TextStrings::GetFmt(Localization::ID_MINUTES, entry.giftValue)
                                         : std::to_string(entry.giftValue));
  }
}

void WelcomePackPopup::QivUpdate() {
  if (!WelcomePackHandler::IsOfferRunning()) return OnClose();
  Countdown::Show(timerText, WelcomePackHandler::Instance()->GetRemainingTimeFor3In1Offer());
  if (!BillingManager::Instance()->IsProcessing) AllowClosing();  // a store that never answers locks nobody in
}

void WelcomePackPopup::OnBuy(int id) {
  if (BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  // Comes before Purchase, so that a failure reported during that call can still undo it.
  buttonClose->interactable = false;
  const std::string& product = packIds[static_cast<size_t>(id)];
  BillingManager::Instance()->Purchase(product, "NewWelcomePack " + product);
}

void WelcomePackPopup::OnProductAwarded(const std::string& productId) {
  // The event also tells of products sold elsewhere, which mustn't close this dialog.
  if (packIds.Contains(productId)) OnClose();
}

void WelcomePackPopup::AllowClosing() { buttonClose->interactable = true; }

void WelcomePackPopup::OnClose() {
  // QivUpdate calls this again at each update after the offer's end, so a closed dialog has to be
  // left alone.
  if (myTweener->IsShow()) myTweener->Close();
}
