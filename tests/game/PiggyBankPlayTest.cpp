#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/GameplayAnimReporter.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"

namespace {

class PiggyBankPlayTest : public testing::Test {
 protected:
  PiggyBankPlayTest() { LevelPlayerPrefs::SetMaxUnlockedLevel(12); }

  static Ref<GoldPiggyBankManager> Bank() { return GoldPiggyBankManager::Instance(); }
  void Win() {
    GameplayController& level = game.Controller();
    while (level.currentSquirrel < level.requiredSquirrel) {
      level.IncreaseSquirrel();
      GameplayAnimReporter::Instance()->BirdLanded();
    }
  }
  bool IsFilling() const { return PiggyBankCoinEffectUI::Instance()->IsEffectInProgress; }
  void GoToMap() {
    MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
    game.RunUntil([] { return MapGameSceneTransitioner::Instance()->IsMapModeOn(); });
    game.RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  }

  PlayedLevel game{12};
};

TEST_F(PiggyBankPlayTest, TheFirstBankFillsBeforeTheResultAndIsBrokenOnTheMap) {
  Win();
  game.RunUntil([&] { return IsFilling(); });
  EXPECT_FALSE(game.CanTap("WinMenu/Panel/Next"));
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_FALSE(IsFilling());
  EXPECT_TRUE(Bank()->IsPiggyBankFull());
  GoToMap();
  game.Run(3);
  const int gems = ItemManager::Gems;
  game.Tap("Events/Left/Piggy Bank");
  game.Run(1);
  game.Tap("PiggyBankPopup[Off]/Panel/Break/Unlocked");
  game.Run(3);
  EXPECT_EQ(*ItemManager::Gems, gems + 500);
  EXPECT_EQ(Bank()->MaxCoinToCollect(), 4000);
}

}  // namespace
