/*
 * Links the map's arrival and the level news to the managers of passes and offers. The functions
 * for an arrival ask a manager whether something is due, show it and return true, or return false
 * so that the caller can go on to something else. The two level hooks only pass news on, some of
 * which later decides what an arrival shows.
 */
#include "passes/PassHooks.h"

#include "devtools/EnhancedDebugTool.h"
#include "events/timed/LevelNews.h"
#include "monetization/offers/IAPProductAdButton.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"

static bool ShowSubscriptionPopUpV1() { return Subscriptions::SubscriptionManager::Instance()->ShowWhatIsDue(); }
static bool ShowSubscriptionPopUpV2() { return RoyaltyPassManager::Instance()->ShowWhatIsDue(); }

bool PassHooks::ShowSubscriptionPopUp() {
  const std::string only =
      EnhancedDebugTool::HasInstance() ? EnhancedDebugTool::Instance()->ShowSubscriptionPopupForTester : "";
  // "v1" or "v2" limits the choice to that one; with any other value the second is tried only if
  // the first showed nothing.
  return (only != "v2" && ShowSubscriptionPopUpV1()) || (only != "v1" && ShowSubscriptionPopUpV2());
}

bool PassHooks::ShowAdventureSupplies() {
  const auto supplies = AdventureSuppliesManager::Instance();
  // More than a question: it may start the offer and save it, so ask only when the popup can
  // follow at once.
  if (!supplies->CanShow()) return false;
  supplies->ShowPopup();
  return true;
}

bool PassHooks::StartSeason() {
  const auto pass = TundrelPassManager::Instance();
  if (!pass->CanShowEventStartPopUp()) return false;
  DuvessaPassHelper::Instance()->ShowStartPopup();
  pass->StartEvent();
  return true;
}

bool PassHooks::ShowRoyalPack() { return RoyalPackManager::Instance()->TryTrigger(); }

bool PassHooks::ShowThreeInOnePopup() {
  if (!WelcomePackHandler::HasInstance()) return false;
  const auto offers = WelcomePackHandler::Instance();
  // Comes first so that the two questions below are answered after an expired offer has been
  // ended.
  if (offers->IsOfferOver()) WelcomePackHandler::EndThreeInOneOffer();  // while the game went on
  if (offers->CanStart3In1Event()) {
    // A new offer goes before an old one that may return; both are then shown in the same way.
    offers->Start3In1OfferEvent();
  } else if (!offers->CanResurface3In1Offer()) {
    return false;
  }
  offers->Show3In1Offer();
  offers->IAPProductAdButton->Show(false);
  return true;
}

bool PassHooks::FinishSeason() {
  const auto pass = TundrelPassManager::Instance();
  if (!pass->CanShowEventEndPopUp()) return false;
  pass->ShowTundrelPassEndPopUp();
  pass->FinishEvent();
  return true;
}

void PassHooks::OnLevelCleared(const LevelNews&) { RoyalPackManager::Instance()->OnLevelCompleted(); }

void PassHooks::OnNewestLevelWon(const LevelNews& news) {
  TundrelPassManager::Instance()->AddGoldPin(news.level, news.isFirstTry);
  // This lets a returning player's offer begin: it needs a level finished in the session.
  AdventureSuppliesManager::Instance()->OnLevelComplete();
  if (WelcomePackHandler::HasInstance()) WelcomePackHandler::Instance()->OnLevelCleared(news.stars);
}
