/*
 * Checks the skins, the showcase of characters and the seasonal look of the map. The tests browse
 * the panels by tapping and compare labels, locks and visible figures, then restart or change the
 * date to see what lasts. A new skin goes with each world of 15 levels, which explains most of the
 * level numbers. Arrival on the map is over when popupShowed is true, and an announced skin holds
 * it back until then.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/themes/ThemeUI.h"
#include "ui/dialogs/QivDialogUI.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/QivText.h"

namespace {

class ThemesTest : public testing::Test {
 protected:
  // A missing object counts as not shown, so this can also ask for things that are made later or
  // already removed.
  bool Shows(const std::string& path) const {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  std::string Text(const std::string& path) const { return game.Get<QivText>(path)->Get(); }
  // Half a second passes after the last tap, so that panels have moved before the next check.
  void Tap(const std::string& path, int times = 1) {
    for (int i = 0; i < times; i++) game.TapWhenShown(path);
    game.Run(0.5);
  }

  PlayedMap game;
};

TEST_F(ThemesTest, TheSkinsOpenOnTheNewestUntilOneIsChosen) {
  // Level 17 lies in the second world, so skin 2 of 15 is the newest.
  game.OpenMap(17);
  Tap("Errands/Theme");
  EXPECT_EQ(Text("Skins/Panel/Number"), "2/15");
  Tap("Skins/Panel/Next");
  EXPECT_EQ(Text("Skins/Panel/Lock/Level"), "Level 30");
  EXPECT_FALSE(game.CanTap("Browse/Select"));
  // From the locked third skin this goes to 2, to 1 and round to 15; the next tap leads back to 1.
  Tap("Skins/Panel/Previous", 3);
  EXPECT_EQ(Text("Skins/Panel/Number"), "15/15");
  Tap("Skins/Panel/Next");
  EXPECT_TRUE(Shows("Browse/Selected"));
  // Changes the figure and not the skin, so the number stays at 1.
  Tap("Skins/Panel/Prince");
  EXPECT_EQ(Text("Skins/Panel/Number"), "1/15");
  Tap("Browse/Select");
  EXPECT_FALSE(Shows("ThemeUI/Skins"));

  Tap("Errands/Theme");  // the first skin is no choice
  EXPECT_EQ(Text("Skins/Panel/Number"), "2/15");
  EXPECT_TRUE(Shows("Skins/Panel/Figures/Prince"));
  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(Shows("ThemeUI/Skins"));
}

TEST_F(ThemesTest, ANewSkinIsAnnouncedOnce) {
  const auto isArrivalOver = [] { return ShowAdPopup::Instance()->popupShowed; };
  game.LetGreet("skin");
  game.OpenMap(16);
  // A skin is new just on the first level of a world: 16 = 15 + 1 gives skin 1 and 211 = 14 x 15 +
  // 1 gives skin 14, counted from 0. 226 would be the sixteenth, which does not exist.
  for (const auto [level, skin] : {std::pair{1, -1}, {15, -1}, {17, -1}, {211, 14}, {226, -1}, {16, 1}}) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(level);
    EXPECT_EQ(ThemeUI::NewThemeUnlocked(), skin) << level;
  }
  LevelPlayerPrefs::SetMaxUnlockedLevel(9);  // of another account
  EXPECT_EQ(ThemeUI::SkinToAnnounce(), -1);
  // At 17 NewThemeUnlocked no longer reports a skin, yet the one from level 16 must still be
  // announced after the kill.
  LevelPlayerPrefs::SetMaxUnlockedLevel(17);  // a quick player has won on
  game.Step();
  game.KillAndRestart();  // before he has seen it
  game.ReturnToMap();
  game.RunUntil([&] { return game.CanTap("Skins/Panel/Wear"); });
  // The announcement shows one skin without browsing, and the arrival goes on after it has been
  // worn.
  EXPECT_FALSE(Shows("Skins/Panel/Next"));
  EXPECT_FALSE(isArrivalOver());
  Tap("Skins/Panel/Wear");
  game.RunUntil(isArrivalOver);
  // Puts the player back on the very level that brought the skin; having been seen, it must not be
  // announced again.
  LevelPlayerPrefs::SetMaxUnlockedLevel(16);
  game.ComeBackFrom(5);
  game.RunUntil(isArrivalOver);
  EXPECT_FALSE(Shows("ThemeUI/Skins"));
  Tap("Errands/Theme");
  EXPECT_TRUE(Shows("Skins/Panel/New"));
}

TEST_F(ThemesTest, WhoIsChosenPlaysInTheLevelAfterARestart) {
  // Five worlds are 75 levels, so level 77 has opened the sixth skin, on which the panel starts.
  game.OpenMap(77);
  Tap("Errands/Theme");
  Tap("Browse/Showcase");
  Tap("Tabs/Enemies");
  EXPECT_TRUE(Shows("Showcase/Panel/Selected"));
  Tap("Showcase/Panel/Previous");
  EXPECT_EQ(Text("Showcase/Panel/Lock/Level"), "Level 90");
  EXPECT_FALSE(game.CanTap("Showcase/Panel/Select"));
  // The locked enemy cannot be selected, so three more steps back lead to one that can.
  Tap("Showcase/Panel/Previous", 3);
  Tap("Showcase/Panel/Select");
  Tap("Showcase/Panel/Close");
  Tap("Skins/Panel/Prince");
  Tap("Browse/Select");
  const Ref<Sprite> prince = SpriteLoader::Instance()->GetCharacterIcon(CharacterTheme::PlrCharacter_2);
  EXPECT_EQ(game.Get<Image>("Icon/Pin/Photo/Face")->sprite, prince);  // he stands on the map, too

  game.Restart();
  PlayedLevel::Enter(game, 75);  // left to chance, the second minion would come
  game.Run(1);
  const auto cast = LevelCharacterManager::Instance();
  EXPECT_EQ(cast->selectedCharacter->me, CharacterTheme::PlrCharacter_2);
  // Level 75 still belongs to the fifth world, so the sixth dress comes from the choice and not
  // from the level.
  EXPECT_EQ(cast->selectedCharacter->gameObject->GetBelow<SkeletonView>(Search::InactiveToo)->Skin(), "Dress-06");
  EXPECT_EQ(cast->selectedDragon->me, EnemyTheme::Minion_First);
}

TEST_F(ThemesTest, EveryEntryOfTheShowcaseHasItsFigure) {
  game.OpenMap(17);
  Tap("Errands/Theme");
  Tap("Browse/Showcase");
  const bool heroineFirst = Shows("Figures/PlrCharacter_1");
  game.Run(3);
  // If the heroine was first, the prince must show by now; if he was first, he must be gone again.
  // One comparison covers both.
  EXPECT_EQ(Shows("Figures/PlrCharacter_2"), heroineFirst);  // a random choice shows both in turn
  // Sets aside what was logged before, so that the check at the end speaks of the walk through the
  // tabs.
  game.ReadLog();
  for (const auto [tab, entries] : {std::pair{"Birds", 8}, {"Enemies", 5}, {"Animals", 8}, {"Characters", 3}}) {
    Tap(std::string("Tabs/") + tab);
    for (int i = 0; i < entries; i++) {
      Tap("Showcase/Panel/Next");
      EXPECT_TRUE(game.Find("Showcase/Panel/Figures")->GetBelow<Graphic>()) << tab << i;
    }
  }
  EXPECT_EQ(game.ReadLog().find("No char found"), std::string::npos);
}

TEST_F(ThemesTest, TheStarButtonCountsThreeForEachLevelReached) {
  game.WaitForTitle();
  // Three levels with three stars give 9, and the four levels reached allow 4 x 3 = 12.
  for (int level : {1, 2, 3}) LevelPlayerPrefs::SetScore(level, LevelPlayerPrefs::GetScoreForStar(level, 3));
  game.OpenMap(4);
  game.Run(2);
  Tap("Theme/Stars");
  EXPECT_NE(Scenes::FindFirst<QivDialogUI>()->descriptionTxt->Get().find(">9/12<"), std::string::npos);
}

TEST_F(ThemesTest, TheMapWearsItsSeason) {
  const struct {
    DateTime date;
    const char* ornament;
    const char* weather;
  } seasons[] = {{{2031, 10, 20, 12, 0, 0}, "ghost", "Seasons/Bats"},
                 {{2031, 12, 10, 12, 0, 0}, "presents", "Christmas/Snow"},
                 {{2032, 2, 10, 12, 0, 0}, "roses", "Seasons/Hearts"},
                 {{2032, 5, 10, 12, 0, 0}, nullptr, nullptr}};
  for (const auto& season : seasons) {
    game.SetDate(season.date);
    game.Restart();
    game.GoToMap();
    const auto ornament = game.Find("Content/Seasons/1")->GetBelow<Image>();
    EXPECT_TRUE(season.ornament ? ornament && ornament->sprite->name.ends_with(season.ornament) : !ornament);
    for (const auto& other : seasons) {
      // Compares addresses, so the weather of the current season must show and that of the others
      // must not. Both loops go by reference for this.
      if (other.weather) EXPECT_EQ(Shows(other.weather), &other == &season) << other.weather;
    }
  }
}

TEST_F(ThemesTest, OrnamentsAreMadeOnceAndGoWithTheirSeason) {
  game.SetDate({2031, 10, 20, 12, 0, 0});
  game.OpenMap(3);
  // A second arrival in the same season must not hang another ornament on the spot.
  game.ComeBackFrom(3);
  const auto spot = game.Find("Content/Seasons/1");
  EXPECT_EQ(spot->ChildCount(), 1);
  // The season ends while the game is in the background, so the map has to clear its ornaments
  // without being opened anew.
  game.Pause();
  game.SetDate({2031, 11, 15, 12, 0, 0});
  game.Resume();
  game.Run(2);
  SeasonalPackManager::onThemeChange->Raise();
  EXPECT_FALSE(spot->GetBelow<Image>());
  EXPECT_FALSE(Shows("Seasons/Bats"));
}

}  // namespace
