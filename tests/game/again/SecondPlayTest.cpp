/*
 * Checks what must still hold when a level, a dialog or a screen comes after another one, as with
 * a retry, the next level or a drag behind a popup. The first tests drive a level through
 * PlayedLevel, the later ones start on the map through the fixture's PlayedMap. Taps and drags go
 * in, Run and RunUntil move the game on, and results are read from the game's singletons and from
 * objects found by path. A value to compare with is read before the step that may change it.
 */
#include <gtest/gtest.h>

#include <set>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/world/LevelSelectController.h"
#include "play/GameSceneController.h"
#include "play/menus/ContinueUI.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/texts/QivText.h"

namespace {

bool IsShown(Driver& game, const std::string& path) {
  const auto object = game.Find(path);
  return object && object->IsActiveInTree();
}

// All pictures and texts of the panels around the board.
std::set<std::string> Panels() {
  std::set<std::string> shown;
  for (const auto& part : GameSceneController::Instance()->hudCanvas->gameObject->GetAllBelow<Graphic>()) {
    // Paths are kept instead of objects, so snapshots from two tries can be compared; parts with
    // the same path count once.
    shown.insert(part->gameObject->Path());
  }
  return shown;
}

// The louder of the two sources decides, so in the middle of a change this can still be the old
// tune. At equal volume s2 is taken.
Ref<AudioClip> Music() {
  const auto music = BgMusicManager::Instance();
  return (music->s1->Volume() > music->s2->Volume() ? music->s1 : music->s2)->Clip();
}

void Retry(PlayedLevel& game) {
  game.Lose();
  game.GiveUp();
  game.Tap("LoseMenu[Off]/Panel/Retry");
  // Both conditions are needed: the menu has to be gone and the new try has to accept a shot.
  game.RunUntil([&] { return !IsShown(game, "LoseMenu[Off]") && game.CanShoot(); }, 60);
}

TEST(SecondPlayTest, ARetryLooksLikeTheFirstTry) {
  PlayedLevel game(3);  // teaches nothing
  game.Run(3);
  const auto first = Panels();
  Retry(game);
  // The same wait as before the first snapshot, so both are taken equally long after their start.
  game.Run(3);
  EXPECT_EQ(Panels(), first);
  EXPECT_TRUE(GameSceneController::Instance()->scoreObj->IsActiveInTree());
  EXPECT_EQ(GameSceneController::Instance()->topHeaderCG->alpha, 1);
}

TEST(SecondPlayTest, TheNextLevelHasItsMusicAndItsPanels) {
  PlayedLevel game(1);
  game.Run(6);
  const auto music = Music();
  game.Lose();
  // Pays for the continue that is bought next, so the level is won after it had already been lost
  // once.
  ItemManager::Instance()->AddGems(5000, ReasonLabel::Testing);
  game.Tap("ContinueUI[Off]/Panel/Buy");
  game.WaitForShot();
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  game.Run(6);
  // Without a change of tune here, the check on winClips below would prove nothing.
  ASSERT_NE(Music(), music);
  game.Tap("WinMenu/Panel/Next");
  game.RunUntil([&] { return !IsShown(game, "WinMenu") && game.CanShoot(); });
  game.Run(6);
  EXPECT_FALSE(BgMusicManager::Instance()->winClips.Contains(Music()));
  EXPECT_TRUE(GameSceneController::Instance()->scoreObj->IsActiveInTree());
}

TEST(SecondPlayTest, TheSettingsStayShutWhileTheSecondAttackOpens) {
  PlayedLevel game(90);
  GameplayController& level = game.Controller();
  MapFlow::IsSecondWitchAttack = true;
  level.RestartBabyWitchSecondAttack();
  // Loading is done before pausing is allowed. The test looks at the gap between the two, then
  // waits for it to end.
  game.RunUntil([&] { return level.allLoadingDone; });
  EXPECT_FALSE(level.canPause);
  EXPECT_NO_THROW(game.RunUntil([&] { return level.canPause; }));
}

TEST(SecondPlayTest, OfflineThePackOfTheOfferIsCoveredAndOnlineAgainItIsNot) {
  PlayedLevel game(22);
  const auto isCovered = [] {
    return GameSceneController::Instance()->ContinueUI->noInternetBtnComboPack->gameObject->IsActive();
  };
  // The steps of Retry are written out because the cover has to be looked at between losing and
  // giving up.
  game.Lose();
  EXPECT_FALSE(isCovered());
  game.GiveUp();
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.RunUntil([&] { return !IsShown(game, "LoseMenu[Off]") && game.CanShoot(); }, 60);
  // Set only after the retry has begun, so the second loss is the first one to meet the offline
  // state.
  QivReachability::Instance()->pingStatus = QivReachability::InternetStatus::Offline;
  game.Lose();
  EXPECT_TRUE(isCovered());
}

class MapAndLevelTest : public testing::Test {
 protected:
  // Needs an open map. The extra Run(1) comes after the play button is shown and before the caller
  // goes on.
  void OpenDialog(int level) {
    LevelSelectController::ShowPlayDialog(level);
    game.RunUntil([this] { return IsShown(game, "Panel/Play"); });
    game.Run(1);
  }
  static int Arrows() { return BoostManager::Instance()->GetBoostCount(BoostType::Arrow); }

  PlayedMap game;
};

TEST_F(MapAndLevelTest, ALessonGivesItsBoostForFreeWhichCanBeChosenInTheNextLevel) {
  game.OpenMap(20);
  // Copied as a plain int, so it keeps the old amount while the lesson hands out its arrows.
  const int gems = ItemManager::Gems;
  OpenDialog(20);
  game.TapWhenShown("TutorialOverlay/Normal/Duplicate");
  game.TapWhenShown("TutorialOverlay/Large/Duplicate");
  game.RunUntil([] { return Arrows() == 2; });
  EXPECT_EQ(*ItemManager::Gems, gems);
  game.Run(3);
  game.TapWhenShown("Panel/Play");
  game.WaitForCurtain();
  game.RunUntil([] { return GameplayController::Instance()->IsGameTouchable(); }, 60);
  // Level 20 is left without being won, so level 21 has to be unlocked by hand before its dialog
  // is opened.
  LevelPlayerPrefs::SetMaxUnlockedLevel(21);
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.WaitForCurtain();

  OpenDialog(21);
  game.TapWhenShown("Boosts/Arrow");
  game.Run(1);
  EXPECT_TRUE(BoostManager::Instance()->IsPreLevelBoostActivated(BoostType::Arrow));
}

TEST_F(MapAndLevelTest, ATimedBoostShowsItsTimeAndSparesThoseThatAreOwned) {
  game.OpenMap(30);
  BoostManager::Instance()->AddBoost(BoostType::Arrow, 1, false, ReasonLabel::Testing, false, 0);
  BoostManager::Instance()->AddBoost(BoostType::Infinite_Arrow, 10, false, ReasonLabel::Testing, false, 0);
  OpenDialog(30);
  // Matches 09:50 to 09:59, so the time left may have run down a little from 10 minutes while the
  // dialog opened.
  EXPECT_TRUE(game.Get<QivText>("Arrow/Endless/Time/Text")->Get().starts_with("09:5"));
  game.Tap("Boosts/Arrow");
  game.TapWhenShown("Panel/Play");
  game.WaitForCurtain();
  game.RunUntil([] { return GameplayController::Instance()->IsUsingAimBooster; }, 60);
  // The aim booster is in use, yet the one owned arrow is still there, so the timed boost was
  // spent.
  EXPECT_EQ(Arrows(), 1);
}

TEST_F(MapAndLevelTest, TheMapStandsStillBehindADialog) {
  game.OpenMap(30);
  const auto height = [] { return Camera::Main()->gameObject->Position().y; };
  const auto isMovedByDrag = [&] {
    // Lets earlier movement of the camera die down, so that the difference in height comes from
    // the drag alone.
    game.Run(3);
    const float before = height();
    game.Drag(Vector2{360, 900}, Vector2{360, 700});
    game.Run(1);
    return std::abs(height() - before) > 0.1f;
  };
  OpenDialog(30);
  EXPECT_FALSE(isMovedByDrag());
  game.PressBack();
  // The same drag moves the map once the dialog is closed, which shows that the result before was
  // due to the dialog.
  EXPECT_TRUE(isMovedByDrag());
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP);
  EXPECT_FALSE(isMovedByDrag());
}

TEST_F(MapAndLevelTest, TheChosenColoursHoldInALevel) {
  game.WaitForTitle();
  QivSetting::Instance()->userSetting->colorBlindMode = 2;
  game.OpenMap(8);
  OpenDialog(3);
  game.TapWhenShown("Panel/Play");
  game.WaitForCurtain();
  // Read only after the curtain, so that Main() gives the level's camera and not the map's.
  const auto filter = Camera::Main()->gameObject->Get<ColorFilter>();
  EXPECT_TRUE(filter && filter->IsEnabled());
}

TEST_F(MapAndLevelTest, ThePinIsPromisedOnlyWhileItCanBeWon) {
  game.OpenMap(30);
  OpenDialog(30);
  EXPECT_TRUE(IsShown(game, "Result/Pin/Message"));
  game.PressBack();
  game.Run(1);
  OpenDialog(29);
  EXPECT_FALSE(IsShown(game, "Result/Pin/Message"));
}

}  // namespace
