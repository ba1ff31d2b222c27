/*
 * Starts or continues the game on damaged ground, such as files in place of folders, odd saved
 * values, a level without its data, a timer far off or a sudden kill. Each test does the damage at
 * a chosen moment, then plays on and checks that the player can proceed and keeps lives or stars.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/storage/Preferences.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

TEST(DamagedDeviceTest, TheFirstLevelIsWonWithOddValuesAndNoRoomForServices) {
  const TestFolder data;
  data.Write("services", "a file where a folder should be");
  data.Write("device-id/file", "and the other way round");
  // The second text is valid JSON whose list holds a null, so parsing succeeds and the entry
  // itself is the trouble.
  Player game({.data = data.Path(), .prepare = [] {
                 Preferences::SetInt("CharacterTheme", 99);
                 Preferences::SetText("AndroidNotificationManagerKey", R"({"pendingNotifications":[null]})");
               }});
  PlayedLevel::Enter(game, 1);
  game.RunUntil([] { return GameplayController::Instance()->canPause; });
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_EQ(game.ReadLog().find("is missing"), std::string::npos);
}

TEST(DamagedDeviceTest, ALevelThatCannotBeSetUpLeadsBackToTheMapWithItsLife) {
  const std::function<void()> damages[] = {
      [] { GlobalData::LevelConfigDataMap->Remove(GlobalData::GetCurrentLevelMapped(12, false)); },
      [] {
        MapGameSceneTransitioner::OnSceneSwitched->Add([](ActiveScene scene) {
          if (scene == ActiveScene::GAME) throw std::runtime_error("something is missing");
        });
      }};
  for (const auto& damage : damages) {
    // A new Player for each damage, and the damage is done only once the map is open, so the map
    // itself starts whole.
    Player game;
    game.OpenMap(12);
    game.CloseGreetings();
    damage();
    // Spent by hand before entering the level; IsLifeFull below holds only if the failed start
    // gives it back.
    ItemManager::Instance()->SpendLife(1);
    GlobalData::Level = 12;
    MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
    game.WaitForCurtain();
    EXPECT_TRUE(MapGameSceneTransitioner::Instance()->IsMapModeOn());
    EXPECT_TRUE(ItemManager::Instance()->IsLifeFull());
    game.RunUntil([&] { return game.CanTap("Tabs/Shop"); });
  }
}

TEST(DamagedDeviceTest, AWrongDateDoesNotStopTheLives) {
  Player game;
  game.OpenMap(12);
  ItemManager::Instance()->SpendLife(5);
  game.Run(2);
  // This is 31,536,000 seconds, a whole year. If it were waited out, moving the date by 17 minutes
  // would bring no life at all.
  QivEventManager::Instance()->ResetEvent(ItemManager::EVENT_LIFE_TIMER, 365 * 24 * 3600);
  game.RunUntil([] { return ItemManager::Instance()->CanRewardLives(); });
  game.Run(2);
  game.MoveDate(TimeSpan::FromMinutes(17));
  game.Run(2);
  EXPECT_EQ(*ItemManager::Lifes, 1);
}

TEST(DamagedDeviceTest, TheStarsOfALevelCountAfterAKillOnTheWinMenu) {
  Player game;
  game.WaitForTitle();
  // Only the score is written, not the stars, so the three stars after the restart have to be
  // worked out from it.
  LevelPlayerPrefs::SetScore(1, 1000000);
  game.Step();
  game.KillAndRestart();
  game.GoToMap();
  game.Run(1);
  EXPECT_EQ(LevelPlayerPrefs::GetTotalStars(), 3);
}

}  // namespace
