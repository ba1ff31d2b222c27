#include "clans/ui/ClanUIController.h"
#include "competition/tourney/TourneyPage.h"
#include "economy/piggy/PiggyHooks.h"
#include "events/bonanza/BonanzaHooks.h"
#include "events/crownrush/CrownRushHooks.h"
#include "events/harvest/HarvestHooks.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleHooks.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerHooks.h"
#include "events/workshop/WorkshopHooks.h"
#include "map/MapFlow.h"
#include "map/arrival/MapHooks.h"
#include "map/arrival/ShowAdPopup.h"
#include "passes/PassHooks.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/challenge/ChallengeEventManager.h"

namespace {

// What follows when a row has acted.
enum AfterPopup {
  PlayDialog,    // of the next level, which opens by itself
  NoPlayDialog,  // nothing
  OnlyOffers,    // no later row, but a gift, an offer or an ad may
};

struct ArrivalPopup {
  // Shows what is due and says true. With false the next row is asked, whatever this one has begun.
  bool (*show)();
  AfterPopup after;
};

// The first row that has something to show is all that an arrival shows.
// clang-format off
const ArrivalPopup arrivalPopups[] = {
    {LoveTaleHooks::ShowIntro, PlayDialog},
    {LoveTaleHooks::ShowAdBeforePopup, PlayDialog},
    {LoveTaleHandler::IsLoveTaleEventInProgress, OnlyOffers},
    {MapHooks::ShowSpinWheel, PlayDialog},
    {PassHooks::ShowSubscriptionPopUp, PlayDialog},
    {CatchTheThiefController::Greet, NoPlayDialog},
    {ClanUIController::ShowTutorialIfDue, PlayDialog},
    {TourneyPage::ShowPrizeIfDue, NoPlayDialog},
    {ChallengeEventManager::ShowPopupIfDue, NoPlayDialog},
    {MapHooks::ExplainFirstPin, NoPlayDialog},
    {PiggyHooks::WaitForFreeBreak, NoPlayDialog},
    {PiggyHooks::ShowLastOffer, NoPlayDialog},
    {PiggyHooks::ShowVaultIntro, NoPlayDialog},
    {WorkshopHooks::StartEvent, NoPlayDialog},
    {WorkshopHooks::ShowPresents, PlayDialog},
    {HarvestHooks::StartEvent, NoPlayDialog},
    {HarvestHooks::WelcomeBack, NoPlayDialog},
    {HarvestHooks::ShowLoss, NoPlayDialog},
    {HarvestHooks::ShowWin, NoPlayDialog},
    {PassHooks::ShowAdventureSupplies, NoPlayDialog},
    {WorkshopHooks::GiveDailySnowballs, PlayDialog},
    {DailyLoginReward::ShowIfReady, PlayDialog},
    {CupidIslandUIManager::Greet, PlayDialog},
    {BonanzaHooks::StartEvent, NoPlayDialog},
    {PassHooks::StartSeason, NoPlayDialog},
    {TourneyPage::WelcomeIfDue, NoPlayDialog},
    {EndlessTreasureManager::Announce, PlayDialog},
    {WagerHooks::StartEvent, PlayDialog},
    {MapHooks::TeachFreeGift, NoPlayDialog},
    {PassHooks::ShowRoyalPack, PlayDialog},
    {PassHooks::ShowThreeInOnePopup, PlayDialog},
    {MapHooks::OfferWelcomePack, PlayDialog},
    {MapHooks::ShowAllLevelsDone, PlayDialog},
    {MapHooks::UnlockAnimal, PlayDialog},
    {MapHooks::UnlockBird, PlayDialog},
    {MapHooks::UnlockEnemy, PlayDialog},
    {MapHooks::OpenAchievementBox, PlayDialog},
    {MapHooks::OpenGate, PlayDialog},
    {MapHooks::AskForRating, PlayDialog},
    {CrownRushHooks::ShowInfo, NoPlayDialog},
    {PassHooks::FinishSeason, PlayDialog},
};
// clang-format on

}  // namespace

bool ShowAdPopup::ShowLevelSpecificPopups() {
  for (const ArrivalPopup& popup : arrivalPopups) {
    if (!popup.show()) continue;
    if (popup.after == NoPlayDialog) MapFlow::NeedShowPlayDialog = false;
    return popup.after != OnlyOffers;
  }
  return false;
}
