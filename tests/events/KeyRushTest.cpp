#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "analytics/LocalAnalytics.h"
#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "play/GameplayController.h"
#include "ui/texts/QivText.h"

namespace {

const std::string chest = "Play Dialog/Popup/Panel/Key Chest/";

// A player at level 116 on his tenth day.
class KeyRushTest : public testing::Test {
 protected:
  KeyRushTest() {
    game.WaitForTitle();
    game.SetDate({2026, 10, 5, 10, 0, 0});  // no weekend, no wager
    LevelPlayerPrefs::SetMaxUnlockedLevel(116);
    LocalAnalytics::Instance()->LocalData()->NumUniqueDays = 10;
    CrownRushManager::Instance()->SetIntroShown(true);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
    OpenMap();
  }

  static LiveEventManager& Events() { return *LiveEventManager::Instance(); }
  static std::string Running() { return LiveEventManager::GetLiveEventParameterNamesForAnalytics(); }

  void OpenMap() {
    game.WaitForTitle();
    game.Tap("Buttons/Play");
    game.WaitForCurtain();
  }
  void Tap(const std::string& path) {
    game.RunUntil([&] { return game.CanTap(path); });
    game.Run(0.6);
    game.Tap(path);
  }
  void OpenDialog() {
    Tap("Guides/Play");
    game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });
  }
  void StartLevel() {
    Tap("Play Dialog/Popup/Panel/Play");
    game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  }
  int PopKeys() {
    int keys = 0;
    for (const auto& bubble : GameplayController::Instance()->BubbleBoard()->_bubbleList) {
      if (!bubble || bubble->special != BubbleSpecialIds::KEY) continue;
      bubble->IncrementKeyRush();
      keys++;
    }
    return keys;
  }
  void WinLevel() {
    const auto level = GameplayController::Instance();
    while (level->currentSquirrel < level->requiredSquirrel) {
      level->IncreaseSquirrel();
      GameplayAnimReporter::Instance()->BirdLanded();
    }
    Tap("WinMenu/Panel/Next");
    game.RunUntil([] { return Constants::Levels::IsMap(); });
  }

  PlayedMap game;
};

TEST_F(KeyRushTest, KeysOfWonLevelsFillTheChestWhichGivesAPrize) {
  EXPECT_EQ(Running(), "");
  OpenDialog();
  EXPECT_EQ(Running(), "KeyRush");
  EXPECT_EQ(game.Get<QivText>(chest + "Keys/Bar/Label")->Get(), "0/3");
  StartLevel();
  const int first = PopKeys();
  EXPECT_TRUE(first == 2 || first == 3) << first;
  WinLevel();
  EXPECT_EQ(Events().GetKeysCollected(), first);

  game.Restart();
  OpenMap();
  EXPECT_TRUE(game.Find("Right/Live Event/Content")->IsActive());
  OpenDialog();
  if (first < 3) {
    StartLevel();
    EXPECT_EQ(PopKeys(), 1) << "no more than the chest lacks";
    WinLevel();
  }
  EXPECT_TRUE(Events().IsKeyChestFull());
}

}  // namespace
