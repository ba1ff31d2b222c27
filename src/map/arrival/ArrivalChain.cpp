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
  int rank;
  // Shows what is due and says true. With false the next row is asked, whatever this one has begun.
  bool (*show)();
  AfterPopup after;
};

// One row a line. The lowest rank that has something to show is all that an arrival shows.
// clang-format off
const ArrivalPopup arrivalPopups[] = {
    {1, LoveTaleHooks::ShowIntro, PlayDialog},
    {2, LoveTaleHooks::ShowAdBeforePopup, PlayDialog},
    {3, LoveTaleHandler::IsLoveTaleEventInProgress, OnlyOffers},
    {4, MapHooks::ShowSpinWheel, PlayDialog},
    {5, PassHooks::ShowSubscriptionPopUp, PlayDialog},
    {6, CatchTheThiefController::Greet, NoPlayDialog},
    {7, ClanUIController::ShowTutorialIfDue, PlayDialog},
    {8, TourneyPage::ShowPrizeIfDue, NoPlayDialog},
    {9, ChallengeEventManager::ShowPopupIfDue, NoPlayDialog},
    {10, MapHooks::ExplainFirstPin, NoPlayDialog},
    {11, PiggyHooks::WaitForFreeBreak, NoPlayDialog},
    {12, PiggyHooks::ShowLastOffer, NoPlayDialog},
    {13, PiggyHooks::ShowVaultIntro, NoPlayDialog},
    {14, WorkshopHooks::StartEvent, NoPlayDialog},
    {15, WorkshopHooks::ShowPresents, PlayDialog},
    {16, HarvestHooks::StartEvent, NoPlayDialog},
    {17, HarvestHooks::WelcomeBack, NoPlayDialog},
    {18, HarvestHooks::ShowLoss, NoPlayDialog},
    {19, HarvestHooks::ShowWin, NoPlayDialog},
    {20, PassHooks::ShowAdventureSupplies, NoPlayDialog},
    {21, WorkshopHooks::GiveDailySnowballs, PlayDialog},
    {22, DailyLoginReward::ShowIfReady, PlayDialog},
    {23, CupidIslandUIManager::Greet, PlayDialog},
    {24, BonanzaHooks::StartEvent, NoPlayDialog},
    {25, PassHooks::StartSeason, NoPlayDialog},
    {26, TourneyPage::WelcomeIfDue, NoPlayDialog},
    {27, EndlessTreasureManager::Announce, PlayDialog},
    {28, WagerHooks::StartEvent, PlayDialog},
    {29, MapHooks::TeachFreeGift, NoPlayDialog},
    {30, PassHooks::ShowRoyalPack, PlayDialog},
    {31, PassHooks::ShowThreeInOnePopup, PlayDialog},
    {32, MapHooks::OfferWelcomePack, PlayDialog},
    {33, MapHooks::ShowAllLevelsDone, PlayDialog},
    {34, MapHooks::UnlockAnimal, PlayDialog},
    {35, MapHooks::UnlockBird, PlayDialog},
    {36, MapHooks::UnlockEnemy, PlayDialog},
    {37, MapHooks::OpenAchievementBox, PlayDialog},
    {38, MapHooks::OpenGate, PlayDialog},
    {39, MapHooks::AskForRating, PlayDialog},
    {40, CrownRushHooks::ShowInfo, NoPlayDialog},
    {41, PassHooks::FinishSeason, PlayDialog},
};
// clang-format on

}  // namespace

bool ShowAdPopup::ShowLevelSpecificPopups() {
  std::vector<ArrivalPopup> byRank(std::begin(arrivalPopups), std::end(arrivalPopups));
  std::ranges::stable_sort(byRank, {}, &ArrivalPopup::rank);
  for (const ArrivalPopup& popup : byRank) {
    if (!popup.show()) continue;
    if (popup.after == NoPlayDialog) MapFlow::NeedShowPlayDialog = false;
    return popup.after != OnlyOffers;
  }
  return false;
}
