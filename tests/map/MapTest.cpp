#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/world/Scenes.h"
#include "map/LevelSelectController.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/MapWorld.h"
#include "map/MapWorldManager.h"
#include "map/QivLoading.h"
#include "map/SelectLevel.h"
#include "play/GameplayController.h"

namespace {

using Levels = Constants::Levels;

class MapTest : public testing::Test {
 protected:
  void WaitForTitle() {
    game.RunUntil([this] { return game.CanTap("Play") && !Scenes::FindObject("Loader"); });
  }
  void WaitForCurtain() {
    game.RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); });
    game.RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  }
  // From the title to the map, as a player of some days who has come so far.
  void OpenMap(int reached) {
    WaitForTitle();
    game.MoveDate(TimeSpan::FromHours(50));
    LevelPlayerPrefs::SetMaxUnlockedLevel(reached);
    game.Tap("Play");
    WaitForCurtain();
  }
  static MapWorld& World() { return *MapWorldManager::Instance()->CurrentWorld(); }
  static std::string ButtonOf(int level) {
    return "World_" + std::to_string(World().WorldId) + "/Content/Levels/" + std::to_string((level - 1) % 15 + 1);
  }
  float DistanceToIndicator(int level) {
    return (game.Find("Player/Indicator")->Position() - game.Find(ButtonOf(level))->Position()).Length();
  }

  Driver game;
};

TEST_F(MapTest, LeadsFromTheTitleToALevelAndBack) {
  OpenMap(8);
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_LT(DistanceToIndicator(8), 0.01f);
  game.Tap(ButtonOf(7));
  WaitForCurtain();
  EXPECT_TRUE(Levels::IsGame());
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 7);
  game.RunUntil([] { return GameplayController::Instance()->gameStarted; });
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  WaitForCurtain();
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_TRUE(game.CanTap(ButtonOf(8)));
}

TEST_F(MapTest, NewPlayersBeginInTheFirstLevel) {
  WaitForTitle();
  game.Tap("Play");
  WaitForCurtain();
  EXPECT_TRUE(Levels::IsGame());
  game.Run(1);
  EXPECT_TRUE(GameplayController::Instance()->BubbleBoard());
}

}  // namespace
