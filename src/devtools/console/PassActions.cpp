/*
 * Builds the console entries for the season pass, the subscriptions and the special packs. Some
 * entries only switch test flags, while the others call the pass managers and have a popup shown
 * or the map reloaded. Both subscription plans go through OfferPlan, which works on their common
 * SubscriptionPlan type.
 */
#include "devtools/console/ConsoleAction.h"
#include "engine/culture/Culture.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/ProductIds.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"

namespace {

// Shared by two keys, one with a level from its field and one with the level queued on the map.
// The map is reloaded after the pin is added, so that it is rebuilt with it.
void AddGoldPinDirect(int level) {
  TundrelPassManager::Instance()->AddGoldPin(level, true);
  MapGameSceneTransitioner::Instance()->ReloadMapSceneForTesting();
}

void PassFinishEvent(ConsoleInput&) {
  const auto pass = TundrelPassManager::Instance();
  // Both tests must pass, so a season that is not live, or has already ended, is not finished
  // again.
  if (TundrelPassManager::IsEventLive() && !pass->IsEventEnded()) pass->DebugFinishEvent();
}

// Shows today shifted by the console's day count: with localDay at 3, the date three days from
// now.
std::string SeasonDate() { return Culture::Device().ShortDate(DateTime::Now().AddDays(*EnhancedDebugTool::localDay)); }

// From then on the map asks this pass alone.
void OfferPlan(SubscriptionPlan& plan, const char* version) {
  // Stored before the test for the popup's host, so the choice of plan stands even when nothing
  // can be shown at the moment.
  EnhancedDebugTool::Instance()->ShowSubscriptionPopupForTester = version;
  if (!ShowAdPopup::HasInstance()) return;
  plan.ShowSubscriptionBuyPopUp();
  plan.BuyPopUpShown();
}

// The next pack is activated before the popup is asked for. The text of the field goes to the
// popup as it is, beginning with the product id of pack A.
void OfferRoyalPack(ConsoleInput& input) {
  RoyalPackManager::Instance()->ActivateNextPack();
  RoyalPackManager::Instance()->ShowPopupTesterTool(input.text);
}

// Without a manager the test counts as off, and the flag is not read.
std::string IsSuppliesTestOn() {
  return BoolText(AdventureSuppliesManager::HasInstance() && AdventureSuppliesManager::Instance()->IsTestActive);
}

}  // namespace

std::vector<ConsoleAction> PassActions() {
  return {
      ConsoleSwitch<EnhancedDebugTool::TestTundrelPass>("OnTestTundrelPassClicked", "TundrelPass : "),
      {"OnAddDayClicked", "", [](ConsoleInput&) { *EnhancedDebugTool::localDay += 1; }, SeasonDate},
      ConsoleSwitch<EnhancedDebugTool::AddDummyStars>("OnAddStarClicked", "AddDummyStars : "),
      OwnConsoleSwitch<&EnhancedDebugTool::PassGoldPinFill>("OnPassUnlimitedPins", "Pass unlimited pins: "),
      ConsoleSwitch<EnhancedDebugTool::DisablePremiumFactor>("OnDisablePremiumClicked", "DisablePremium : "),
      {"AddGoldPinDirect", "A gold pin for level", [](ConsoleInput& level) { AddGoldPinDirect(level.NumberOrZero()); },
       nullptr, "61"},
      {"OnClickDirectGoldPin", "A gold pin for the chosen level",
       [](ConsoleInput&) { AddGoldPinDirect(MapFlow::QueuedLevel); }},
      {"PassFinishEvent", "Finish the season", PassFinishEvent},
      {"ShowSubscriptionPopup", "Offer the weekly pass",
       [](ConsoleInput&) { OfferPlan(*Subscriptions::SubscriptionManager::Instance(), "v1"); }},
      {"ShowRoyalityPassPopup", "Offer the royalty pass",
       [](ConsoleInput&) { OfferPlan(*RoyaltyPassManager::Instance(), "v2"); }},
      {"OnClickAdventureSupplies", "Test Adventure Supplies = ",
       [](ConsoleInput&) { AdventureSuppliesManager::Instance()->IsTestActive ^= true; }, IsSuppliesTestOn},
      {"OnClickRoyalPack", "Royal pack", OfferRoyalPack, nullptr, ProductIds::ROYAL_PACK_A},
      OwnConsoleSwitch<&EnhancedDebugTool::TestThreeInOneOfferResurfaceLevel>("ThreeInOneOfferResurfaceForTester",
                                                                              "Test Resurface Level: "),
  };
}
