#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/base/Random.h"
#include "map/MapFlow.h"
#include "map/ShowAdPopup.h"
#include "services/LocalAds.h"

namespace {

class ArrivalTest : public testing::Test {
 protected:
  static ShowAdPopup& Map() { return *ShowAdPopup::Instance(); }
  static bool IsOver() { return Map().popupShowed; }
  static size_t AdsShown() { return Service<Ads>::As<LocalAds>()->Calls("Show").size(); }

  PlayedMap game;
};

TEST_F(ArrivalTest, TheFirstGoldPinIsExplainedOnce) {
  game.OpenMap(3);
  LevelPlayerPrefs::SetFirstPinStatus(3, true);
  game.ComeBackFrom(3);
  MapFlow::NeedShowPlayDialog = true;
  game.RunUntil([&] { return game.CanTap("FirstPinMessagePopup/Panel/Okay"); });
  EXPECT_FALSE(MapFlow::NeedShowPlayDialog);
  EXPECT_FALSE(*MapFlow::FinishedMoveSquirrelIcon);  // the map stands still behind it
  game.Run(0.5);
  game.Tap("FirstPinMessagePopup/Panel/Okay");
  game.RunUntil([] { return *MapFlow::FinishedMoveSquirrelIcon; });
  game.ComeBackFrom(3);
  game.RunUntil(IsOver);
  EXPECT_FALSE(game.Find("FirstPinMessagePopup"));
}

TEST_F(ArrivalTest, AnAdEndsAnArrivalNowAndThen) {
  game.OpenMap(12);
  game.RunUntil(IsOver);
  EXPECT_EQ(AdsShown(), 0);  // right after the start
  game.Run(120);
  Random::Seed(4);
  game.ComeBackFrom(5);
  game.RunUntil(IsOver);
  game.Run(1);
  EXPECT_EQ(AdsShown(), 1);
  EXPECT_EQ(ShowAdPopup::AdViewCount, 1);
  game.ComeBackFrom(5);
  game.RunUntil(IsOver);
  game.Run(1);
  EXPECT_EQ(AdsShown(), 1);
}

}  // namespace
