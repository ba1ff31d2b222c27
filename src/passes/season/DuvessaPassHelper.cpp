/*
 * Opens the season's popups by name and keeps a reference to each, so that the Hide methods can
 * reach it later. Other code can ask for three of them through static events, which the helper
 * hears only while it is enabled. Gifts from a purchase also pass through here, to start from the
 * offer if it is running.
 */
#include "passes/season/DuvessaPassHelper.h"

#include "map/arrival/ShowAdPopup.h"
#include "passes/season/TP_PopUps.h"
#include "passes/season/TP_TiersPopUp.h"
#include "rewards/GiftManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(DuvessaPassHelper, Component) {}

namespace {

template <class T>
Ref<T> OpenSeasonPopup(Ref<T>& kept, const char* name) {
  // A kept popup that is switched off moves behind its siblings in the list, so that it comes
  // after those added since.
  if (kept && !kept->gameObject->IsActive()) kept->gameObject->SetLastSibling();
  return OpenPopup(kept, PopUpAssetLoader::GetDuvessaPassPopUp(name), ShowAdPopup::Instance()->UIParent);
}

}  // namespace

void DuvessaPassHelper::OnEnabled() {
  onShowBuyPopup->AddOnce(this, &DuvessaPassHelper::ShowBuy);
  onShowInfoPopup->AddOnce(this, &DuvessaPassHelper::ShowInfo);
  onShowEndPopup->AddOnce(this, &DuvessaPassHelper::ShowEndPopUp);
}

// The events are static and outlive this object, so each handler added in OnEnabled has to be
// taken off here.
void DuvessaPassHelper::OnDisabled() {
  onShowBuyPopup->Remove(this, &DuvessaPassHelper::ShowBuy);
  onShowInfoPopup->Remove(this, &DuvessaPassHelper::ShowInfo);
  onShowEndPopup->Remove(this, &DuvessaPassHelper::ShowEndPopUp);
}

void DuvessaPassHelper::GivePurchaseGifts(const List<Shared<GiftReward>>& gifts) {
  // Works without an instance too: the gifts then go straight to GiftManager.
  const Ref<TP_PurchasePopUp> offer = HasInstance() ? Instance()->buyPopup : nullptr;
  if (offer && offer->IsRunning()) return offer->GiveGifts(gifts);
  GiftManager::Instance()->GiveGifts(gifts);
}

void DuvessaPassHelper::ShowStartPopup() { OpenSeasonPopup(startPopup, START_POPUP_NAME)->Show(); }
void DuvessaPassHelper::ShowInfo() { OpenSeasonPopup(infoPopup, INFO_POPUP_NAME)->Show(); }
void DuvessaPassHelper::ShowBuy() { OpenSeasonPopup(buyPopup, BUY_POPUP_NAME)->Show(); }
void DuvessaPassHelper::ShowComingSoon() { OpenSeasonPopup(comingSoonPopup, COMINGSOON_POPUP_NAME)->Show(); }
void DuvessaPassHelper::ShowTierPopup() { OpenSeasonPopup(tiersPopup, MAIN_POPUP_NAME)->Show(); }

void DuvessaPassHelper::ShowEndPopUp() {
  // Sets the banner only. The popup appears with the Show below, which relies on endPopup having
  // been filled here.
  OpenSeasonPopup(endPopup, END_POPUP_NAME)->ShowEventEndPopUp();
  endPopup->Show();
}

void DuvessaPassHelper::HideEnd() {
  if (endPopup) endPopup->ClosePopUp();
}

void DuvessaPassHelper::HideInfo() {
  if (infoPopup) infoPopup->ClosePopUp();
}

void DuvessaPassHelper::HideBuy() {
  // Takes the same way as the close button, so hiding the offer also opens the list of tiers.
  if (buyPopup) buyPopup->OnCloseBtnClick();
}

void DuvessaPassHelper::HideStartPopUp() {
  if (startPopup) startPopup->ClosePopUp();
}

void DuvessaPassHelper::HideComingSoon() {
  if (comingSoonPopup) comingSoonPopup->CloseDisable();
}
