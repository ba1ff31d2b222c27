/*
 * Plays levels through the user interface and checks the count of wins in a row: what raises it,
 * what resets it and which boosts it brings to the next level. The tests begin on the map, go into
 * a level with StartLevel and, for a plain win, come back with WinLevel, so these two have to take
 * turns. Other ways out, such as leaving, a restart or a killed app, are played by hand in the
 * tests.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/ui/Image.h"
#include "events/crownrush/CrownRushManager.h"
#include "play/gameplay/GameplayController.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

namespace {

class CrownRushTest : public testing::Test {
 protected:
  CrownRushTest() {
    game.LetGreet("crown rush");
    game.OpenMap(57);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
  }

  static CrownRushManager& Crowns() { return *CrownRushManager::Instance(); }
  void Tap(const std::string& path) { game.TapWhenShown(path); }
  void StartLevel() {
    // Nothing here opens the crown popup. It has to come up by itself on the map, both at the
    // first visit and after a win.
    Tap("CrownrushInfoPopup[off]/Panel/Play");
    Tap("Play Dialog/Popup/Panel/Play");
    // Some tests tap the settings next, so the level counts as begun once it can be paused.
    game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  }
  void WinLevel() {
    PlayedLevel::ReachGoal();
    Tap("WinMenu/Panel/Next");
    game.RunUntil([] { return Constants::Levels::IsMap(); });
  }

  PlayedMap game;
};

TEST_F(CrownRushTest, WinsInARowStartTheNextLevelWithBoostsUntilOneIsGivenUp) {
  StartLevel();
  WinLevel();
  EXPECT_EQ(Crowns().CrownRushCurrentStreak, 1);
  StartLevel();
  // One win brings the thunder bubble alone; the board bomb joins it after the second.
  EXPECT_TRUE(GameplayController::Instance()->IsPreLvlBoostActive(BoostType::ThunderBubble));
  EXPECT_FALSE(GameplayController::Instance()->IsPreLvlBoostActive(BoostType::Bomb_Board));
  WinLevel();
  StartLevel();
  EXPECT_TRUE(GameplayController::Instance()->IsPreLvlBoostActive(BoostType::Bomb_Board));
  Tap("HUD/Settings");
  Tap("Setting/Panel/Exit");
  // Leaving puts a streak of 2 at stake, so the crowns are shown before the tap that confirms it
  // and sets the count to 0.
  game.RunUntil([&] { return game.Find("Warnings/Safe/Crowns")->IsActive(); });
  Tap("QivExitDialogUI[Off]/Panel/Buttons/First");
  game.RunUntil([] { return Constants::Levels::IsMap(); });
  EXPECT_EQ(Crowns().CrownRushCurrentStreak, 0);
}

TEST_F(CrownRushTest, AWonLevelBringsItsCrownHoweverThePlayerGoes) {
  StartLevel();
  Tap("HUD/Settings");
  // The goal is reached while the settings are open, so Exit now leaves a won level and no warning
  // has to be answered.
  PlayedLevel::ReachGoal();
  Tap("Setting/Panel/Exit");
  game.RunUntil([] { return Constants::Levels::IsMap(); });
  EXPECT_EQ(Crowns().CrownRushCurrentStreak, 1);
  StartLevel();
  PlayedLevel::ReachGoal();
  // The app gets a single step between the goal and its end, so the crown has to be stored by
  // then, long before the win menu is closed.
  game.Step();
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_EQ(Crowns().CrownRushCurrentStreak, 2);
}

TEST_F(CrownRushTest, ARestartThatThereIsNoLifeForTakesNoCrown) {
  StartLevel();
  WinLevel();
  StartLevel();
  // Without a life there can be no restart, so the question that would cost the crown must not
  // appear and the streak stays at 1.
  ItemManager::Instance()->SpendLife(ItemManager::Instance()->GetLife());
  Tap("HUD/Settings");
  Tap("Setting/Panel/Buttons/Restart");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("QivExitDialogUI[Off]/Panel/Buttons/First"));
  EXPECT_EQ(Crowns().CrownRushCurrentStreak, 1);
}

TEST_F(CrownRushTest, WhoIsAboutToGiveUpSeesHisCrownAndItsBoosts) {
  StartLevel();
  WinLevel();
  StartLevel();
  WinLevel();
  StartLevel();
  const auto level = GameplayController::Instance();
  // With no bubbles in stock, the two shots below use up what is left and bring the offer to
  // continue.
  level->remainBubbleShoot = 0;
  for (int shot = 0; shot < 2; shot++) {
    game.RunUntil([&] { return level->IsGameTouchable() && level->HasLoadedBubble(); });
    game.Run(2);
    game.Tap(PlayedLevel::OnScreen({2.1f, 0.5f}));
  }
  game.RunUntil([&] { return game.CanTap("ContinueUI[Off]/Panel/Close"); });
  game.Run(1);
  Tap("ContinueUI[Off]/Panel/Close");
  game.Run(2);
  EXPECT_TRUE(game.Find("Warnings/Safe/Crowns/Boosts")->IsActiveInTree());
  EXPECT_EQ(game.Get<QivText>("Crowns/Boosts/Name")->Get(), "Prince Crown");
  // Two wins fill the bar to 2 / 3. The icon in slot 2 is drawn without a material, the one in
  // slot 3, which is not reached yet, with one.
  EXPECT_FLOAT_EQ(game.Get<ProgressBar_Controller>("Crowns/Boosts/Prizes/Bar")->CurValue(), 2 / 3.0f);
  EXPECT_FALSE(game.Get<Image>("Crowns/Boosts/Prizes/Slots/2/Icon")->material);
  EXPECT_TRUE(game.Get<Image>("Crowns/Boosts/Prizes/Slots/3/Icon")->material);
}

}  // namespace
