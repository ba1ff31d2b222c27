/*
 * Watches the way from the start of the program to the title and on into play: how many steps it
 * takes, what can be tapped meanwhile, what the loader shows, and whether odd saved values stop
 * it. The tests that look at single steps do so inside the condition of RunUntil, which is
 * evaluated again and again while the game runs.
 */
#include <gtest/gtest.h>

#include "Player.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Scenes.h"
#include "events/crownrush/CrownRushManager.h"
#include "play/gameplay/GameplayController.h"
#include "services/web/LocalWebServers.h"
#include "social/gameservices/ScoreManager.h"

namespace {

// Steps from the start to the title, with web servers that answer so.
int StepsToTitle(LocalReply reply) {
  // All three paths answer alike, and the servers are set up in prepare, so that the first request
  // of the start already meets them.
  Driver game({.prepare = [&] {
    const auto servers = Service<WebServers>::As<LocalWebServers>();
    for (const char* path : {"/", "/data/", "/location/"}) servers->server.Serve(path, reply);
  }});
  int steps = 0;
  game.RunUntil([&] {
    // The condition is asked anew as the game runs, so counting its calls measures the length of
    // the start without a clock.
    steps++;
    return Scenes::Active().index == Constants::Levels::MenuScene();
  });
  return steps;
}

// Demands equal numbers and not just similar ones: a start that waited for an answer even briefly
// would need more steps with a broken or delayed reply.
TEST(StartTest, TheGameStartsAsFastWithoutANetwork) {
  const int online = StepsToTitle({.body = "{}"});
  EXPECT_EQ(StepsToTitle({.breaksOff = true}), online);
  EXPECT_EQ(StepsToTitle({.delay = 1000}), online);
}

TEST(StartTest, NothingOfTheTitleIsTouchedBehindTheLoadingScreen) {
  Driver game;
  game.RunUntil([&] {
    const bool isLoading = static_cast<bool>(Scenes::FindObject("Loader"));
    for (const char* button : {"Menu/Settings", "Menu/Language"}) {
      // Early in the start the buttons do not exist yet, and there is nothing to check.
      if (!game.Find(button)) continue;
      // Two bools that differ: a button can be tapped exactly when the loader is gone.
      EXPECT_NE(game.CanTap(button), isLoading) << button;
    }
    return Constants::Levels::IsMenu() && !isLoading;
  });
}

TEST(StartTest, TheLoaderDoesNotComeBackBetweenWhiteAndTitle) {
  Driver game;
  const auto whiteness = [&] {
    const auto white = game.Get<SpriteRenderer>("Loader/White");
    // Counts a missing or inactive picture as 0, so the second wait below also ends when the
    // loader disappears altogether.
    return white && white->gameObject->IsActiveInTree() ? white->color.a : 0;
  };
  game.RunUntil([&] { return whiteness() == 1; });
  game.RunUntil([&] { return whiteness() < 1; });
  EXPECT_FALSE(game.Find("Loader"));
  EXPECT_TRUE(game.Find("Menu")->IsActiveInTree());
}

TEST(StartTest, AnOddValueInASoundSaveLocksNobodyOut) {
  Player game;
  game.OpenMap(61);
  const auto race = MakeShared<MultiplayerRace::MultiplayerRaceData>();
  race->StartMultiPlayerRaceEvent(61);
  race->NewRacePopUpShown = true;
  race->Bots[2] = nullptr;
  game.Restart();
  QivJsonConvert::SerializeObscuredPrefs(MultiplayerRaceManager::RACE_LOCAL_DATA, race);
  Preferences::SetInt(CrownRushManager::PP_KEY_CURRENT_STREAK, 99);
  Preferences::SetInt64(ScoreManager::HIGH_SCORE_PP, 3155378975999999999);
  // Valid JSON without a single field, so the size of the bank, which must be above 0 below,
  // cannot come from the save.
  Preferences::SetText(GoldPiggyBankManager::PIGGY_BANK_MODEL_KEY, "{}");
  // Written out before the kill, so that the odd values are what the next start reads.
  Preferences::Save();
  game.KillAndRestart();
  game.ReturnToMap();
  EXPECT_GT(GoldPiggyBankManager::Instance()->MaxCoinToCollect(), 0);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 61);
  game.PlayUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 120);
}

}  // namespace
