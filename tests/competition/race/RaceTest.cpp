/*
 * Drives a simulated game through a multiplayer race over levels 61 to 74 and checks offer,
 * standings, map icons, reminders, win and loss. Most tests open the map at 61, tap the start
 * popup away, then set the rivals' timelines or the player's progress and move the date or
 * restart. The race manager is reached through its singleton, and its local data is the state that
 * helpers, tests and popups share. A null there means that no race is held. Rivals can be paced
 * only once that data exists, so this follows the start of the race.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "Player.h"
#include "backend/Qivas.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "competition/race/RaceMap.h"
#include "competition/race/RacePopups.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/ItemManager.h"
#include "engine/net/Reachability.h"
#include "engine/ui/Image.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorldManager.h"
#include "rewards/GiftUI.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/web/LocalWebServers.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"
#include "ui/scrolling/TouchScroller.h"
#include "ui/texts/QivText.h"

namespace {

using MultiplayerRace::PlayerType;

// Looks the manager up at each call, so no test keeps a reference across a restart.
MultiplayerRaceManager& Race() { return *MultiplayerRaceManager::Instance(); }

void BeginRace(Player& game) {
  game.TapWhenShown("RaceStartPopup[Off]/Panel/Okay");
  game.CloseGreetings();
  game.Run(1);
}

// So many rivals need a minute a level, the others a week.
void SetPace(int fastRivals) {
  // Entry i is the time in seconds, counted from the race's start, at which a rival finishes its
  // level i + 1. At 60 a level the last of the 14 entries is 840, so a fast rival is home after 14
  // minutes, while a slow one needs a week for its first level.
  for (const auto& rival : Race().localData->Bots) {
    rival->playerType = PlayerType::GoodBot;
    const float pace = fastRivals-- > 0 ? 60 : 7 * 86400;
    for (int i = 0; i < 14; i++) rival->LevelFinishTimeline[i] = pace * static_cast<float>(i + 1);
  }
  // Tests that restart the game after this rely on the new times having been stored.
  Race().SaveLocal();
}

// Plays the wins one by one: each is told as news before the next level is unlocked. From 61, a
// call with 74 tells of levels 61 to 73 and unlocks 62 to 74. If the level is already unlocked,
// nothing happens.
void WinUpTo(int level) {
  for (int next = UnlockManager::MaxLevelUnlocked() + 1; next <= level; next++) {
    LevelNews{LevelNews::NewestWon, next - 1}.Tell();
    LevelPlayerPrefs::SetUnlock(next);
  }
}

// The player's other device has come so far.
void Bring(int level) {
  // The unlock jumps straight to the level and no win is told, which is how the race can tell
  // these levels from ones won here.
  LevelPlayerPrefs::SetUnlock(level);
  Qivas::OnLevelsUnlocked->Raise();
}

class RaceTest : public testing::Test {
 protected:
  // The greeting is allowed before the title appears, and the map waits for network time, since
  // the race's clock depends on it.
  void Open(int level) {
    game.LetGreet("race");
    game.WaitForTitle();
    game.RunUntil(&QivUnbiasedTime::IsNetworkTimeUpdated);
    game.OpenMap(level);
  }
  std::string Text(const std::string& path) { return game.Get<QivText>(path)->Get(); }
  Player game;
};

TEST_F(RaceTest, ItIsOfferedEveryThirtyLevelsFromSixtyOne) {
  Open(31);
  // Pairs a level with the expected last level of its race, 0 meaning no offer. A race spans 14
  // levels, so one from 61 ends at 74 and one from 91 at 104.
  for (const auto& [level, end] : {std::pair(31, 0), {46, 0}, {61, 74}, {62, 0}, {76, 0}, {91, 104}}) {
    WinUpTo(level);
    // Drops the race of the previous turn, so that each level is judged by itself.
    Race().localData = nullptr;
    Race().CheckForNewRace();
    EXPECT_EQ(Race().localData ? Race().GetRaceEndLevel() : 0, end) << level;
  }
}

TEST_F(RaceTest, LevelsFromAnotherDeviceWinNoRace) {
  Open(61);
  BeginRace(game);
  Bring(73);
  EXPECT_TRUE(Race().IsRaceStarted());
  Bring(74);
  EXPECT_FALSE(Race().localData);
}

TEST_F(RaceTest, WhoWasThereBeforeKeepsHisPlaceWhenLevelsCome) {
  Open(61);
  BeginRace(game);
  Race().localData->Bots[2]->currentLevel = 74;
  // Index 13 is the last level's finish time; 0 puts this rival home before the player can be,
  // which makes the player second.
  Race().localData->Bots[2]->LevelFinishTimeline[13] = 0;
  WinUpTo(74);
  EXPECT_EQ(Race().GetMyPositionInRace(), 2);
  // 95 lies far beyond the end at 74, yet a place already earned must not change.
  Bring(95);
  EXPECT_TRUE(Race().IsRaceEnded());
  EXPECT_EQ(Race().GetMyPositionInRace(), 2);
  game.Restart();
  game.RunUntil(&Player::IsReady);
  ASSERT_TRUE(Race().IsRaceEnded());
  EXPECT_EQ(Race().GetMyPositionInRace(), 2);
}

TEST_F(RaceTest, ItsFirstPopupClosesAlsoWhenLevelsHaveEndedTheRaceBehindIt) {
  Open(61);
  game.RunUntil([&] { return game.CanTap("RaceStartPopup[Off]/Panel/Okay"); });
  Bring(95);
  ASSERT_FALSE(Race().localData);
  game.TapWhenShown("RaceStartPopup[Off]/Panel/Okay");
  game.RunUntil([&] { return game.IsMapFree(); });
  EXPECT_FALSE(Race().localData);
}

TEST_F(RaceTest, RivalsWaitWhileItsFirstPopupIsOpen) {
  Open(61);
  game.RunUntil([&] { return game.CanTap("RaceStartPopup[Off]/Panel/Okay"); });
  game.MoveDate(TimeSpan::FromHours(10));
  BeginRace(game);
  // The ten hours passed before the popup was tapped, so a small value shows that the clock starts
  // with that tap.
  EXPECT_LT(Race().SecondsSinceStart(), 60);
}

TEST_F(RaceTest, RivalsMoveWhileTheGameIsClosedAndTheFlagShowsThem) {
  Open(61);
  BeginRace(game);
  EXPECT_TRUE(game.Find("Race/1")->IsActiveInTree());
  EXPECT_EQ(Text("Right/Race/Time/Text"), "1");
  SetPace(1);
  game.MoveDate(TimeSpan::FromMinutes(6));
  game.Restart();
  game.ReturnToMap();
  game.CloseGreetings();
  game.Run(4);
  const int level = Race().GetLeaderboard()[0]->currentLevel;
  // Six minutes cover six timeline entries of 60 seconds, which takes the fast rival to 66 at
  // least.
  ASSERT_GE(level, 66);
  const Vector3 button = MapWorldManager::Instance()->GetLevelButton(level)->gameObject->Position();
  EXPECT_NEAR(game.Find("Race/1")->Position().y, button.y, 0.01);

  game.Tap("Right/Race");
  game.Run(1);
  EXPECT_EQ(Text("RaceLeaderboard[On]/Panel/Rank"), "2");
  EXPECT_EQ(Text("Row1/Level"), std::to_string(level));
  game.PressBack();
  game.Run(1);

  MapWorldManager::Instance()->GetLevelButton(74)->OnClick();
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Guides/Play"));
  game.RunUntil([&] { return game.CanTap("Race/Finish"); });
  EXPECT_TRUE(*TouchScroller::Enabled);
  EXPECT_FALSE(game.Find("Race Overlay")->IsActive());
  MapWorldManager::Instance()->GetLevelButton(74)->OnClick();
  game.Run(1);
  EXPECT_TRUE(game.Find("Race Overlay")->IsActive());
}

TEST_F(RaceTest, WhoHasTakenTheLeadDuringALevelWearsGold) {
  Open(61);
  BeginRace(game);
  SetPace(1);
  // 250 seconds pass the entries at 60, 120, 180 and 240, so the fast rival is well beyond 62
  // while the slow ones have not moved.
  game.Run(250);
  game.ComeBackFrom(61);
  game.CloseGreetings();
  game.Run(5);
  const auto map = game.Get<MR_MapIconCanvas>("Map Canvas/Race");
  for (int i = 0; i < 4; i++) {
    EXPECT_EQ(map->rivalIcons[i]->iconFrame->sprite == map->GoldenFrame, map->racePlayers[i]->currentLevel > 62) << i;
  }
}

TEST_F(RaceTest, AChaserIgnoresTheClockAndStepsAtEveryFourthLook) {
  Open(61);
  BeginRace(game);
  MultiplayerRace::BasePlayer chaser;
  chaser.CreateBot(PlayerType::ChaserBot);
  int steps = 0;
  for (int look = 0; look < 2000; look++) {
    // Put back before each look, so that the end of the race never stops a step and the steps can
    // be counted.
    chaser.currentLevel = 61;
    chaser.RefreshCurrentLevel();
    steps += chaser.currentLevel - 61;
  }
  // A chance of one in four gives 500 steps in 2000 looks with a spread of about 19, so a margin
  // of 100 hardly ever fails by luck.
  EXPECT_NEAR(steps, 500, 100);
  // About 125 steps would be due here, but 13 lead from 61 to 74, so this shows that the chaser
  // stops at the last level.
  for (int look = 0; look < 500; look++) chaser.RefreshCurrentLevel();
  EXPECT_EQ(chaser.currentLevel, 74);
}

TEST_F(RaceTest, TheReminderFollowsHowFarThePlayerHasCome) {
  Open(61);
  BeginRace(game);
  // Counts all posts so far that contain the words, so each stage is told apart by its own text.
  const auto posted = [](const std::string& words) {
    return std::ranges::count_if(Service<NotificationCenter>::As<LocalNotificationCenter>()->Calls("Post"),
                                 [&](const auto& call) { return call.ToText().find(words) != std::string::npos; });
  };
  game.RunUntil([&] { return posted("The Race is On!") > 0; }, 120);
  WinUpTo(66);
  game.RunUntil([&] { return posted("falling behind") > 0; }, 120);
  WinUpTo(71);
  game.Run(60);
  EXPECT_EQ(MultiplayerRaceManager::raceNotifyId, -1);
}

TEST_F(RaceTest, NobodyIsCalledToARaceWhosePrizesAreGone) {
  Open(61);
  BeginRace(game);
  game.Run(12);
  for (const int homeSoon : {2, 3}) {
    SetPace(homeSoon);  // they need 14 minutes, and the reminder comes in 30
    game.Pause();
    // With two rivals home one prize is left and a reminder is planned; with three there is none,
    // and the id stays at -1.
    EXPECT_EQ(MultiplayerRaceManager::raceNotifyId == -1, homeSoon == 3);
    game.Resume();
  }
}

TEST_F(RaceTest, TheRivalsComeBackAfterTheyWereHiddenAndTheStripNamesTheEnd) {
  Open(61);
  BeginRace(game);
  game.Find("Map Canvas/Race")->SetActive(false);
  game.Find("Map Canvas/Race")->SetActive(true);
  game.Run(1);
  EXPECT_TRUE(game.Find("Race/1")->IsActiveInTree());

  OpenPopup<MR_PlayPopUp>(PopUpAssetLoader::GetMultiplayerRacePopUp("Strip"), ShowAdPopup::Instance()->UIParent)
      ->Show();
  EXPECT_EQ(Text("General/Strip/Level"), "74");
}

TEST_F(RaceTest, HalfAnHourAfterThreeRivalsAreHomeItIsLost) {
  Open(61);
  BeginRace(game);
  SetPace(3);
  const int coins = Player::Holds({})["coins"];
  // The rivals are home at 14 minutes, but the race is still open at 45. The half hour runs from
  // the return to the map at 20, so it is over at 51.
  for (const int minutes : {20, 25, 6}) {
    ASSERT_FALSE(Race().IsRaceEnded());
    game.MoveDate(TimeSpan::FromMinutes(minutes));
    game.Restart();
    game.ReturnToMap();
  }
  game.RunUntil([&] { return game.CanTap("Lost/Okay"); });
  EXPECT_EQ(Text("Lost/Place"), "Fourth!");
  game.TapWhenShown("Lost/Okay");
  game.Run(2);
  EXPECT_FALSE(Race().localData);
  EXPECT_EQ(MultiplayerRaceManager::totalRaces, 1);
  EXPECT_EQ(Player::Holds({})["coins"], coins);
  EXPECT_FALSE(game.Find("Right/Race")->IsActive());
}

TEST_F(RaceTest, ALossIsToldAlsoWhenItComesInTheLastLevel) {
  Open(61);
  BeginRace(game);
  SetPace(3);
  WinUpTo(73);
  game.MoveDate(TimeSpan::FromMinutes(20));
  // This return lets the game see the three rivals at home and starts the half hour, which the
  // next 31 minutes use up before the last win.
  game.ComeBackFrom(72);
  game.MoveDate(TimeSpan::FromMinutes(31));
  WinUpTo(74);
  game.ComeBackFrom(73);
  game.RunUntil([&] { return game.CanTap("Lost/Okay"); });
}

TEST(RaceOfflineTest, WithoutTheTimeTheStandingsSaySoAndTheMapPlaysOn) {
  bool isOffline = false;
  // Captures the flag by reference: the first start has network time and can begin the race, and
  // the restart after the flag is set has none.
  Player game({.prepare = [&] {
    if (!isOffline) return;
    Reachability::Set(NetworkKind::None);
    Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(-1);
  }});
  game.LetGreet("race");
  game.WaitForTitle();
  game.RunUntil(&QivUnbiasedTime::IsNetworkTimeUpdated);
  game.OpenMap(61);
  BeginRace(game);
  isOffline = true;
  game.Restart();
  game.ReturnToMap();
  game.CloseGreetings();
  game.TapWhenShown("Right/Race");
  game.Run(1);
  EXPECT_TRUE(game.Find("RaceLeaderboard[On]/Panel/Offline")->IsActiveInTree());
  EXPECT_EQ(game.Get<QivText>("Row2/Level")->Get(), "...");
  EXPECT_TRUE(game.BackOut());
}

// One rival was at the end before the player.
INTERRUPT(Race, {.name = "SecondPlace",
                 .level = 61,
                 .prepare =
                     [](Player& game) {
                       game.LetGreet("race");
                       // Starts the race directly, without the popup being tapped. The rival must
                       // be home before the player's wins are told, or the player would come
                       // first.
                       Race().StartNewRace();
                       Race().SetBoolForNewRacePopUp();
                       Race().localData->Bots[2]->currentLevel = 74;
                       Race().localData->Bots[2]->LevelFinishTimeline[13] = 0;
                       WinUpTo(74);
                     },
                 .open = [](Player& game) { game.RunUntil([&] { return game.CanTap("Won/Collect"); }); },
                 .play =
                     [](Player& game) {
                       game.TapWhenShown("Won/Collect");
                       game.RunUntil([&] { return !game.Find("RaceCompletePopup[Off]"); });
                     },
                 .gain = "coins +300",
                 .record = [] { return std::to_string(MultiplayerRaceManager::totalRaces); }});

}  // namespace
