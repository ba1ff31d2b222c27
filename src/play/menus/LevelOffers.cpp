/*
 * Takes down the offers that are open when a level is won, each by its own way of closing. They
 * are looked up at the time of the call and skipped if absent, so Close works with none or several
 * of them open.
 */
#include "play/menus/LevelOffers.h"

#include "economy/boosts/AddBubbles.h"
#include "economy/boosts/AddTenBubblesPopUp.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/shop/ShopUI.h"
#include "engine/world/Scenes.h"
#include "monetization/offers/QivPackDialogUI.h"
#include "monetization/store/QivBuyDialogUI.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "ui/panels/PlaneTweener.h"

void LevelOffers::Close() {
  // More than one of these may be found, so each is hidden; of the other kinds the first found is
  // closed.
  for (const auto& button : Scenes::FindAll<ExtraShotsButton>()) button->Hide();
  if (const auto offer = Scenes::FindFirst<AddTenBubblesPopUp>()) offer->Close();
  if (const auto offer = Scenes::FindFirst<AddThreeBubblesPopUp>()) offer->Close();
  if (const auto offer = Scenes::FindFirst<RewardedVideoPreRoll>()) offer->gameObject->Get<PlaneTweener>()->Close();
  if (const auto dialog = Scenes::FindFirst<QivBuyDialogUI>()) dialog->ClosePressed();
  if (const auto dialog = Scenes::FindFirst<QivPackDialogUI>()) dialog->ClosePressed();
  if (const auto shop = Scenes::FindFirst<ShopUI>()) shop->Close();
  if (BoostDialogUI::HasInstance()) BoostDialogUI::Instance()->EndWithLevel();
}
