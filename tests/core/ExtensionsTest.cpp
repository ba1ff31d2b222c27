/*
 * Checks the helpers that give boosts, themes and skins their names, sort boosts into groups and
 * tell whether one is unlocked or active. Names come from the game's texts, so the fixture starts
 * the app with its content and creates TextStrings first. The unlock helpers read the progress
 * stored in LevelPlayerPrefs, which their test sets before asking.
 */
#include "core/helpers/Extensions.h"

#include <gtest/gtest.h>

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/records/EnumNames.h"
#include "map/MapFlow.h"
#include "text/TextStrings.h"

namespace {

class ExtensionsTest : public testing::Test {
 protected:
  ExtensionsTest() {
    App::Start(App::WithContent({.handDriven = true}));
    TextStrings::Instance();
    Log::Clear();
  }
  ~ExtensionsTest() override { App::Quit(); }
};

TEST_F(ExtensionsTest, KindsHaveNamesInThePlayersLanguage) {
  EXPECT_EQ(Extensions::GetName(BoostType::PlusBalls), "5 Fruits");
  EXPECT_NE(Extensions::GetDescription(BoostType::Freeze).find("10"), std::string::npos);
  EXPECT_EQ(Extensions::GetSkinName(CharacterSkin::Skin15), "Dress-15");
  for (const auto& [value, name] : EnumEntries<BoostType>()) {
    const auto boost = static_cast<BoostType>(value);
    // This depends on the order of BoostType: specific boosts before BigBomb_Board have a name and
    // a description, the others have neither. A value added to the enum must go on the side that
    // fits.
    const bool isNamed = Extensions::IsSpecific(boost) && boost < BoostType::BigBomb_Board;
    EXPECT_EQ(!Extensions::GetName(boost).empty(), isNamed) << name;
    EXPECT_EQ(!Extensions::GetDescription(boost).empty(), isNamed) << name;
  }
  // The loop also asked for boosts without a name, which leaves lines in the log. They have to go
  // before lines are counted.
  Log::Clear();
  // None is an ordinary value and gives an empty name silently, while a boost without a name is
  // logged.
  EXPECT_EQ(Extensions::GetName(EnemyTheme::None), "");
  EXPECT_EQ(Log::Lines().size(), 0u);
  EXPECT_EQ(Extensions::GetName(BoostType::ThreeBomber), "");
  EXPECT_EQ(Log::Lines().back().text, "Unknown Boost Get Name: ThreeBomber");
}

TEST_F(ExtensionsTest, BoostsBelongToGroups) {
  // Groups may overlap or leave a boost out: Freeze is in two of them, ThreeBomber in none.
  const struct {
    BoostType boost;
    bool before, during, bonus, rush;
  } cases[] = {{BoostType::ThunderBubble, true, false, false, true},  {BoostType::Bomb, false, true, false, false},
               {BoostType::ThreeBomber, false, false, false, false},  {BoostType::Freeze, true, false, true, false},
               {BoostType::Bomb_Board, true, false, false, true},     {BoostType::None, false, false, false, false},
               {BoostType::inifiniteLife, false, false, false, false}};
  for (const auto& [boost, before, during, bonus, rush] : cases) {
    EXPECT_EQ(Extensions::IsPreLevelBoost(boost), before) << EnumName(boost);
    EXPECT_EQ(Extensions::IsGameplayBoost(boost), during) << EnumName(boost);
    EXPECT_EQ(Extensions::IsDavaduzavBoost(boost), bonus) << EnumName(boost);
    EXPECT_EQ(Extensions::IsCrownRushBoost(boost), rush) << EnumName(boost);
  }
}

TEST_F(ExtensionsTest, ABoostComesWithItsLevelAndIsActiveAfterIt) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(7);
  // Bomb comes with level 7, so an answer taken from this 3 instead of the progress would fail
  // below.
  GlobalData::Level = 3;  // the one played last
  MapFlow::QueuedLevel = 7;
  EXPECT_TRUE(Extensions::IsUnlocked(BoostType::Bomb, true));
  EXPECT_FALSE(Extensions::IsUnlockAndActive(BoostType::Bomb));
  // Nothing but the highest level changes, from 7 to 8. That ends the moment of unlocking, which
  // true asks about, and makes the boost active.
  LevelPlayerPrefs::SetMaxUnlockedLevel(8);
  EXPECT_TRUE(Extensions::IsUnlocked(BoostType::Bomb, false));
  EXPECT_FALSE(Extensions::IsUnlocked(BoostType::Bomb, true));
  EXPECT_TRUE(Extensions::IsUnlockAndActive(BoostType::Bomb));
  EXPECT_FALSE(Extensions::IsUnlockAndActive(BoostType::ThreeBomber));
}

}  // namespace
