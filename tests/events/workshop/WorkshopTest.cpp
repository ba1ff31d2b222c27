/*
 * Plays a seasonal snowball event through the real screens: snowballs fill a row of presents, and
 * a reached present pays coins and gifts. Tests either arrive on a December date or put a fresh
 * progress object into the manager, then compare coins before and after. The manager is a
 * singleton, so what a test sets there is what the screens show. The last block offers the same
 * present to the interruption checks, with its gain and a record of its state.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/ui/Image.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "text/TextStrings.h"

namespace {

const std::string presents = "SantaWorkshopRewards/Panel/";

SantaWorkshopManager& Workshop() { return *SantaWorkshopManager::Instance(); }

// With today's snowballs taken.
void BeginWith(int snowballs) {
  // One time value serves for both the start and the last collection, and the event then has nine
  // days to run from it.
  const DateTime now = SantaWorkshopManager::Now();
  Workshop().playerProgress = MakeShared<SW_PlayerProgress>(now, now.AddDays(9));
  Workshop().playerProgress->lastRewardCollectTime = now;
  // Snowballs go in one by one through the manager's own method, so the total is built up as in
  // play.
  for (int i = 0; i < snowballs; i++) Workshop().CollectSnowBalls(1);
}

class WorkshopTest : public testing::Test {
 protected:
  void Arrive(DateTime date) {
    game.LetGreet("workshop");
    game.WaitForTitle();
    // The clock starts 50 hours before the wanted date, so 7 December 10:00 gives 5 December 08:00
    // when the map is opened.
    game.SetDate(date.AddHours(-50));
    game.OpenMap(13);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
  }
  void WaitForArrival() {
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed && !GiftUI::Instance()->IsAnythingFlying(); });
  }
  static std::vector<int> ReminderDays() {
    std::vector<int> days;
    for (const auto& one : Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications()) {
      if (one.title != TextStrings::Get(Localization::ID_TITLE_SANTA_WORKSHOP)) continue;
      days.push_back(one.fireTime.Day());
      // Checked for each matching reminder here, so callers compare only the days, in the order in
      // which they are listed.
      EXPECT_TRUE(one.text.starts_with("Event ending soon")) << one.text;
    }
    return days;
  }

  PlayedMap game;
};

TEST_F(WorkshopTest, SnowballsOfDaysAndNewLevelsOpenAPresent) {
  Arrive({2026, 12, 7, 10, 0, 0});
  game.TapWhenShown("SantaWorkshopInfoPopup[Off]/Panel/Go");
  game.TapWhenShown("SantaWorkshop_HowToPlay/Panel/Okay");
  game.TapWhenShown(presents + "Close");
  for (int arrival = 0; arrival < 2; arrival++) {
    ShowAdPopup::SetTime("AnyPopup");  // no offer greets the player
    game.ComeBackFrom(3);
    WaitForArrival();
    // The total is 10 after both arrivals, so the second one must add nothing.
    EXPECT_EQ(Workshop().TotalSnowBallsCollected(), 10);
  }
  // 10 + 38 = 48, two short of the 50 that open the first present. The win adds two for each star,
  // so even one star is enough.
  Workshop().CollectSnowBalls(38);
  game.TapWhenShown("Guides/Play");
  game.TapWhenShown("Play Dialog/Popup/Panel/Play");
  game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  PlayedLevel::ReachGoal();
  game.TapWhenShown("WinMenu/Panel/Next");
  EXPECT_EQ(Workshop().TotalSnowBallsCollected(), 48 + 2 * LevelPlayerPrefs::GetStar(13));
  // Read after the win and before the present is paid, so that the 20 coins below are the
  // present's alone.
  const int coins = ItemManager::Gems;
  game.RunUntil([&] { return game.CanTap(presents + "Close"); });
  game.RunUntil([&] { return game.Find(presents + "Green/Tick")->IsActive(); });
  EXPECT_EQ(*ItemManager::Gems, coins + 20);
  EXPECT_FALSE(Workshop().AnyRewardAvailable());
}

TEST_F(WorkshopTest, OpensOnItsDaysForPlayersAboveLevelTen) {
  game.WaitForTitle();
  // The rows surround both ends of the event by a minute: closed on 4 December 23:59, open from 5
  // December 00:01 to 18 December 23:59, closed again at 00:01. The first row lies within these
  // days and fails by its level alone.
  const struct {
    DateTime date;
    int level;
    bool opens;
  } cases[] = {{{2026, 12, 10}, 10, false},
               {{2026, 12, 4, 23, 59, 0}, 11, false},
               {{2026, 12, 5, 0, 1, 0}, 11, true},
               {{2026, 12, 18, 23, 59, 0}, 11, true},
               {{2026, 12, 19, 0, 1, 0}, 11, false}};
  for (const auto& row : cases) {
    game.SetDate(row.date);
    LevelPlayerPrefs::SetMaxUnlockedLevel(row.level);
    EXPECT_EQ(Workshop().CanStartEvent(), row.opens) << row.date.Day();
  }
}

TEST_F(WorkshopTest, ReopeningPaysNothingTwiceAndTheLastPresentEndsIt) {
  game.OpenMap(12);
  WaitForArrival();
  BeginWith(120);
  const int coins = ItemManager::Gems;
  game.TapWhenShown("Left/Workshop");
  EXPECT_FLOAT_EQ(game.Get<Image>(presents + "Yellow Part")->fillAmount, 0.7f);
  EXPECT_FLOAT_EQ(game.Get<Image>(presents + "Orange Part")->fillAmount, 0.02f);
  game.Run(1.3);
  // The panel has to be hidden while the gift is in the air, or the reopening would interrupt
  // nothing.
  ASSERT_TRUE(GiftUI::Instance()->IsAnythingFlying());
  game.Find("SantaWorkshopRewards")->SetActive(false);
  Workshop().ShowSantaWorkshopRewardsUI();
  game.Run(6);
  // Hiding and showing the panel must leave one payment of 20, not two.
  EXPECT_EQ(*ItemManager::Gems, coins + 20);
  game.Tap(presents + "Close");

  for (int i = 0; i < 44; i++) Workshop().CollectSnowBalls(4);
  Workshop().CollectSnowBalls(6);
  // 120 + 44 * 4 = 296, so of the last 6 only 4 count and the total stops at 300.
  EXPECT_EQ(Workshop().SnowBallCollectedInLastMatch, 4);
  game.TapWhenShown("Left/Workshop");
  game.Run(6);
  // Counted from before the first present: 20 for that one and 50 for those that followed.
  EXPECT_EQ(*ItemManager::Gems, coins + 70);
  EXPECT_FALSE(game.Find("Left/Workshop")->IsActive());
  EXPECT_FALSE(Workshop().CanStartEvent());
}

TEST_F(WorkshopTest, RemindsOnItsLastDaysAndIsGoneAfterwards) {
  Arrive({2026, 12, 16, 10, 0, 0});
  game.Run(60);
  EXPECT_EQ(ReminderDays(), (std::vector{17, 18}));
  game.Restart();
  game.Run(60);
  // The restart must neither drop the two reminders nor list them twice, as the vectors are
  // compared whole.
  EXPECT_EQ(ReminderDays(), (std::vector{17, 18}));
  game.GoToMap();
  game.MoveDate(TimeSpan::FromDays(3));
  game.Run(2);
  EXPECT_FALSE(game.Find("Left/Workshop")->IsActive());
  // The key stays in the preferences and holds the text of an empty object.
  EXPECT_EQ(Preferences::GetText(SantaWorkshopManager::SW_PLAYER_PROGRESS_KEY), "null");
}

TEST_F(WorkshopTest, APresentOfTheLastEveningComesTheNextMorning) {
  game.OpenMap(12);
  WaitForArrival();
  BeginWith(50);
  const int coins = ItemManager::Gems;
  game.Restart();
  // Ten days go beyond the nine that BeginWith grants, so the present is reached in time but the
  // event is over when the map opens.
  game.MoveDate(TimeSpan::FromDays(10));
  game.GoToMap();
  // The wait is the check: the coins must come without the workshop being opened.
  game.RunUntil([&] { return *ItemManager::Gems == coins + 20; });
}

INTERRUPT(Workshop, {.name = "Present",
                     .prepare = [](Player& game) { game.LetGreet("workshop"); },
                     .open =
                         [](Player& game) {
                           game.CloseGreetings();
                           // One snowball short, so that the present is reached only within the
                           // play step.
                           BeginWith(49);
                           game.Run(2);
                         },
                     .play =
                         [](Player& game) {
                           Workshop().CollectSnowBalls(1);
                           game.Tap("Left/Workshop");
                           // Nothing may be owed before the present is handed out either, so the
                           // flight is awaited first and the empty list after it.
                           game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); });
                           game.RunUntil([] { return OwedGifts::All().empty(); });
                         },
                     .gain = "Bomb +1, coins +20",
                     .record = [] { return Workshop().IsRewardCollectedAtTier(0) ? "collected" : "closed"; }});

}  // namespace
