/*
 * Plays a harvest event that starts with 5000 coins, which shrink while the player is away, and
 * the faster the less water is left. Won levels add water, an absence is charged on the return,
 * and after the end an arrival at the map leads to the payout of the remaining coins or, if none
 * are left, to a losing popup. The fixture stops at the open start popup, and the tests go on by
 * moving the clock, changing saveData or restarting the game.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "events/harvest/FlowerHarvestMainPopup.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "text/TextStrings.h"

namespace {

const DateTime wednesday(2026, 10, 7, 10, 0, 0);
const std::string shop = "FlowerHarvestMainPopup/Panel/";

FlowerHarvestManager& Harvest() { return *FlowerHarvestManager::Instance(); }

class HarvestTest : public testing::Test {
 protected:
  HarvestTest() {
    game.LetGreet("harvest");
    game.WaitForTitle();
    // 50 hours before Wednesday 10:00 is Monday 8:00.
    game.SetDate(wednesday.AddHours(-50));
    game.OpenMap(72);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
    game.RunUntil([&] { return game.CanTap("FlowerHarvestStartPopup/Panel/Play"); });
  }

  void CloseStart() { game.TapWhenShown("FlowerHarvestStartPopup/Panel/Close"); }
  // The date moves between Pause and Resume, so the minutes count as an absence, while a bare
  // MoveDate passes as time in the game. With 0 the player just leaves and returns.
  void StayAway(double minutes) {
    game.Pause();
    game.MoveDate(TimeSpan::FromMinutes(minutes));
    game.Resume();
    game.Step();
  }

  PlayedMap game;
};

TEST_F(HarvestTest, TheLessonShowsOnceAndANewLevelWatersTheFlowers) {
  game.TapWhenShown("FlowerHarvestStartPopup/Panel/Play");
  for (int step = 0; step < 5; step++) {
    game.TapWhenShown("Lessons/Lesson " + std::to_string(step));
    EXPECT_EQ(game.Get<FlowerHarvestFlower>("Shop/Middle")->IsDead, step == 1);
  }
  const auto can = game.Get<Animator>("Shop/Watering");
  // Pouring waits for the last popup: after 3 seconds the can is still at rest, and the tap on
  // Okay sets it off.
  game.Run(3);
  EXPECT_EQ(can->State(), "Rest");
  game.Tap("FlowerHarvestInfoPopup/Panel/Okay");
  game.RunUntil([&] { return can->State() == "Pour"; });
  game.KillAndRestart();
  game.GoToMap();
  game.TapWhenShown("Left/Harvest");
  game.TapWhenShown(shop + "Close");

  StayAway(30);
  game.TapWhenShown("Guides/Play");
  game.TapWhenShown("Play Dialog/Popup/Panel/Play");
  game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  const float water = Harvest().WaterAvailable();
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_TRUE(game.Find("Earned/Water")->IsActiveInTree());
  EXPECT_EQ(game.Get<RichText>("Earned/Water/Count")->text, "10");
  EXPECT_NEAR(Harvest().WaterAvailable(), water + 10, 1);
}

TEST_F(HarvestTest, FlowersDryTheFasterTheLessWaterTheyHave) {
  // Water falls by 1.2 a minute: 60 minutes take 72 of 100, and 10 are used up after 8 minutes and
  // 20 seconds. The loss of coins speeds up meanwhile: 10 minutes cost 3.3, and six times as long
  // costs 32.08, nearly ten times as much. Neither value drops below 0, so 40 coins lose 40 at
  // most, and a clock that was set back costs nothing.
  const struct {
    float water, coins, minutes, waterLeft, lost;
  } cases[] = {{100, 5000, 60, 28, 32.08f},
               {100, 5000, 10, 88, 3.3f},
               {10, 5000, 100, 0, 127.5f},
               {0, 40, 100, 0, 40},
               {70, 5000, -5, 70, 0}};
  for (const auto& row : cases) {
    Harvest().saveData->WaterAvailable = row.water;
    Harvest().saveData->CoinsAvailable = row.coins;
    Harvest().ResolveCoins(TimeSpan::FromMinutes(row.minutes));
    EXPECT_NEAR(Harvest().WaterAvailable(), row.waterLeft, 0.01) << row.minutes;
    EXPECT_NEAR(Harvest().CoinsAvailable(), row.coins - row.lost, 0.01) << row.minutes;
  }
}

TEST_F(HarvestTest, EachAbsenceIsChargedOnce) {
  CloseStart();
  for (const double minutes : {60, 3000}) {  // the second one outlasts the event
    const float before = Harvest().CoinsAvailable();
    StayAway(minutes);
    const float after = Harvest().CoinsAvailable();
    EXPECT_LT(after, before - 30);
    // The absence is already charged, so neither the kill nor the restart may take it again. The
    // tolerance of 1 is far below the 30 coins that such an absence costs at least.
    game.KillAndRestart();
    game.WaitForTitle();
    StayAway(0);
    game.Restart();
    game.WaitForTitle();
    EXPECT_NEAR(Harvest().CoinsAvailable(), after, 1) << minutes;
  }
  const int won = Harvest().WholeCoins();
  StayAway(600);  // before an arrival has told of the end
  EXPECT_EQ(Harvest().WholeCoins(), won);
}

TEST_F(HarvestTest, TimeThatWasPlayedCostsNothingAfterAKill) {
  // Leaves and returns first, then lets the hour pass with the game open. If the kill turned that
  // hour into an absence, some of the 5000 coins would be gone.
  StayAway(0);
  game.MoveDate(TimeSpan::FromHours(1));
  game.Run(1);
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_EQ(Harvest().WholeCoins(), 5000);
}

TEST_F(HarvestTest, WhoeverLeavesIsCalledOnceWhenTheCanRunsDry) {
  const auto minutesToCalls = [] {
    std::vector<int> minutes;
    for (const auto& one : Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications()) {
      // Other notifications may be waiting too, so just those with the harvest's title count. The
      // cast below cuts off parts of a minute.
      if (one.title != TextStrings::Get(Localization::ID_FLOWER_HARVEST_TITLE)) continue;
      minutes.push_back(static_cast<int>((one.fireTime - DateTime::Now()).TotalMinutes()));
    }
    return minutes;
  };
  game.Run(20);
  Harvest().saveData->WaterAvailable = 49;
  game.Pause();
  // 49 / 1.2 = 40.8 minutes, cut to 40. The level completed below adds 10, and 59 / 1.2 = 49.2
  // gives 49. Comparing whole vectors also shows that no earlier call is left over.
  EXPECT_EQ(minutesToCalls(), std::vector{40});
  game.Resume();
  Harvest().OnLevelCompleted();
  game.Run(7);
  game.Restart();
  game.WaitForTitle();
  EXPECT_EQ(minutesToCalls(), std::vector{49});
}

TEST_F(HarvestTest, ItsShopClosesForWhoComesBackAfterItsEnd) {
  CloseStart();
  // Counts the lesson as seen, so that the button on the map leads to the shop.
  Harvest().TutorialShown();
  game.TapWhenShown("Left/Harvest");
  game.RunUntil([&] { return game.CanTap(shop + "Close"); });
  StayAway(3 * 24 * 60);
  game.Run(2);
  EXPECT_FALSE(game.Find("FlowerHarvestMainPopup")->IsActive());
}

TEST_F(HarvestTest, WhoWasLongAwayHearsOnceWhatHeHasLost) {
  CloseStart();
  Harvest().TutorialShown();
  StayAway(20 * 60);
  game.ComeBackFrom(3);
  game.RunUntil([&] { return game.CanTap("FlowerHarvestWelcomeBackPopup/Panel/Play"); });
  EXPECT_EQ(game.Get<RichText>("Panel/Lost/Count")->text, std::to_string(5000 - Harvest().WholeCoins()));
  game.TapWhenShown("FlowerHarvestWelcomeBackPopup/Panel/Play");
  game.RunUntil([&] { return game.CanTap(shop + "Close"); });
  EXPECT_EQ(game.Get<FlowerHarvestMainPopup>("FlowerHarvestMainPopup")->flowersAlive.Count(), 6);
  EXPECT_FALSE(Harvest().CanShowWelcomeBackPopup());

  // The event ends 3 seconds into the 5 that follow, while the shop is open, and both the shop and
  // its button have to go.
  game.SetDate(Harvest().saveData->EndTime.AddSeconds(-3));
  game.Run(5);
  EXPECT_FALSE(game.Find("FlowerHarvestMainPopup")->IsActive());
  EXPECT_FALSE(game.Find("Left/Harvest")->IsActive());
}

TEST_F(HarvestTest, DriedFlowersBringNothingAndTheNextHarvestWaitsTwoWeeks) {
  CloseStart();
  const int coins = ItemManager::Gems;
  StayAway(4 * 24 * 60);
  game.ComeBackFrom(3);
  game.TapWhenShown("FlowerHarvestLosePopup/Panel/Okay");
  game.Run(5);
  EXPECT_EQ(*ItemManager::Gems, coins);
  EXPECT_TRUE(OwedGifts::All().empty());
  EXPECT_FALSE(Harvest().CanShowFailPopup());
  // Counted from Wednesday the 7th, 20 days lead to Tuesday the 27th, still too early, and 21 to
  // Wednesday the 28th. The loop leaves the date at the 29th, on which StartEvent below begins a
  // new harvest.
  for (const auto& [days, starts] : {std::pair{14, false}, {20, false}, {21, true}, {22, true}}) {
    game.SetDate(wednesday.AddDays(days));
    EXPECT_EQ(Harvest().CanStartEvent(), starts) << days;
  }
  // Opens the popup before the new harvest starts, so the last check shows that dried flowers
  // already on display come back to life.
  Harvest().ShowMainPopup();
  Harvest().StartEvent();
  EXPECT_FALSE(Harvest().IsTutorialDue());
  game.TapWhenShown("FlowerHarvestStartPopup/Panel/Play");
  game.Run(1);
  EXPECT_FALSE(game.Get<FlowerHarvestMainPopup>("FlowerHarvestMainPopup")->flowers[0]->IsDead);
}

TEST_F(HarvestTest, TheNextOnePaysOnceWhatNoArrivalHasToldOf) {
  CloseStart();
  Harvest().saveData->CoinsAvailable = 1500;
  // The end passes with the game running and without a new arrival, so the 1500 coins stay unpaid
  // over the kill until the next harvest has begun.
  game.SetDate(Harvest().saveData->EndTime.AddMinutes(1));
  game.Run(11);
  const int coins = ItemManager::Gems;
  game.KillAndRestart();
  game.SetDate(wednesday.AddDays(21));
  game.ReturnToMap();
  CloseStart();
  for (int arrival = 0; arrival < 2; arrival++) {
    game.KillAndRestart();
    game.ReturnToMap();
    game.RunUntil([] { return OwedGifts::All().empty(); });
    EXPECT_EQ(*ItemManager::Gems, coins + 1500);
  }
}

INTERRUPT(Harvest, {.name = "Prize",
                    .level = 72,
                    .prepare =
                        [](Player& game) {
                          game.LetGreet("harvest");
                          Harvest().saveData = nullptr;
                          game.SetDate(wednesday);
                        },
                    .open =
                        [](Player& game) {
                          game.TapWhenShown("FlowerHarvestStartPopup/Panel/Close");
                          game.Run(1);
                        },
                    .play =
                        [](Player& game) {
                          // Half a coin is cut off, so 4966.5 pays 4966. The end is set to the
                          // moment at which this scenario began, so it has passed when the player
                          // comes back.
                          Harvest().saveData->CoinsAvailable = 4966.5f;
                          Harvest().saveData->EndTime = wednesday;
                          game.ComeBackFrom(3);
                          game.TapWhenShown("FlowerHarvestWinPopup/Panel/Collect");
                          game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); });
                          game.RunUntil([] { return OwedGifts::All().empty(); });
                        },
                    .gain = "coins +4966",
                    .record = [] { return Harvest().saveData->IseventEndNotified ? "told" : "untold"; }});

}  // namespace
