/*
 * Taps whatever buttons are in reach around the moment a level ends, and checks that the level
 * still comes to its dialog of winning or losing. TapEachButton plays the level once per button:
 * prepare, shoot, tap, bring about the end, tap again, then let Reaches play on calmly. The last
 * test does the same for a first shot made under each mixture of starting boosts.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "economy/BoostManager.h"
#include "engine/ui/Button.h"
#include "engine/world/Scenes.h"
#include "events/crownrush/CrownRushManager.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

constexpr const char* next = "WinMenu/Panel/Next";
constexpr const char* offer = "ContinueUI[Off]/Panel/Buy";

// A calm player closes what he has opened, shoots when he can, and waits.
bool Reaches(Driver& game, const char* end) {
  const auto level = GameplayController::Instance();
  for (int second = 1; second <= 60 && !game.CanTap(end); second++) {
    // Back closes what a tap has opened. It is not pressed once the level has ended, when the
    // awaited dialog is due.
    if (second % 4 == 0 && !level->gameEnded) game.PressBack();
    if (level->IsGameTouchable()) game.Tap(PlayedLevel::OnScreen({0, 2}));
    game.Run(1);
  }
  return game.CanTap(end);
}

// Four of these levels teach a boost, whose dialog is a lesson.
class AnyButtonTest : public testing::TestWithParam<int> {
 protected:
  void Begin() {
    LevelPlayerPrefs::SetMaxUnlockedLevel(GetParam());
    game.GoOnTo(GetParam());
  }
  List<Ref<GameObject>> InReach() const {
    List<Ref<GameObject>> found;
    for (const auto& button : Scenes::FindAll<Button>()) {
      if (game.CanTap(*button->gameObject)) found.push_back(button->gameObject);
    }
    return found;
  }
  // The second tap may find the button gone or covered, and is then left out.
  void Tap(const Ref<GameObject>& button) {
    if (button && game.CanTap(*button)) game.Tap(*button);
  }
  // Each in a play of its own, while a shot flies and again when it has done what it does.
  void TapEachButton(const std::function<void()>& prepare, const std::function<void()>& end, const char* last) {
    // How many buttons there are is known only after the first shot, so the count starts at 1 and
    // is renewed in each round.
    int count = 1;
    for (int i = 0; i < count; i++) {
      Begin();
      prepare();
      game.TapAt({0, 2});
      game.Run(0.1);
      const List<Ref<GameObject>> buttons = InReach();
      count = buttons.Count();
      ASSERT_GE(count, 5);
      // Taken before the tap, which may destroy the button, as the name is needed for the message.
      const std::string name = buttons[i]->Path();
      Tap(buttons[i]);
      game.Run(0.1);
      end();
      Tap(buttons[i]);
      ASSERT_TRUE(Reaches(game, last)) << name;
      // Compares pointers, so callers must pass the constants next or offer themselves. A lost
      // level still has its offer open, which is given up before the next round begins.
      if (last != offer) continue;
      game.Run(0.5);
      game.GiveUp();
    }
  }

  PlayedLevel game{GetParam(), 7, {.prepare = [] {
                     LevelPlayerPrefs::SetMaxUnlockedLevel(GetParam());
                     UnlockManager::Instance()->SetLevelUpStatus(true);
                   }}};
};

TEST_P(AnyButtonTest, TappedAroundTheGoalLetsTheLevelBeWon) {
  const auto reachGoal = [&] {
    PlayedLevel::ReachGoal();
    game.Run(0.2);
  };
  TapEachButton([] {}, reachGoal, next);
}

TEST_P(AnyButtonTest, TappedAroundTheLastShotLetsTheLevelBeLost) {
  const auto leaveOneShot = [&] {
    GameplayController& level = game.Controller();
    // No shots in store and no waiting bubble leave just the loaded one, which TapEachButton then
    // shoots.
    level.remainBubbleShoot = 0;
    // The field is emptied before the bubble is destroyed, so the level never holds a destroyed
    // one.
    std::exchange(level._waitingBubble, nullptr)->DestroyBubble();
    game.Run(2);  // help is offered now
  };
  TapEachButton(
      leaveOneShot, [&] { game.Run(1); }, offer);
}

INSTANTIATE_TEST_SUITE_P(, AnyButtonTest, testing::Values(7, 10, 33, 40, 100), testing::PrintToStringParamName());

// He shoots in the first moment in which the level lets him, whatever it still has to give him, and that wins.
TEST(FirstShotTest, WinsWithAnyBoostsThatTheLevelBeginsWith) {
  constexpr int number = 95;
  Player game({.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(number); }});
  PlayedLevel::Enter(game, number);
  const auto boosts = BoostManager::Instance();
  const auto level = GameplayController::Instance();
  // Sets the stock to one first, so that there is a boost to choose.
  const auto choose = [&](BoostType boost) {
    boosts->boostPurchased.Set(boost, 1);
    boosts->TogglePreLevelBoost(boost);
  };
  // Each of the four bits is one gift: streak, free bomb, Splash, Arrow. Mixture 11 is 1 + 2 + 8,
  // so all but Splash.
  for (int mixture = 0; mixture < 16; mixture++) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(number);
    GlobalData::Level = MapFlow::QueuedLevel = number;
    CrownRushManager::Instance()->SetIntroShown(true);
    CrownRushManager::Instance()->CrownRushCurrentStreak = mixture & 1 ? 1 : 0;
    // Drops what the round before has chosen, since choosing toggles.
    boosts->ClearSelectedBooster();
    if (mixture & 2) boosts->AddFreeAwardedBoost(BoostType::Bomb);
    if (mixture & 4) choose(BoostType::Splash);
    if (mixture & 8) choose(BoostType::Arrow);
    MapGameSceneTransitioner::Instance()->ReloadGame();
    // Until the old play has stopped, the loop below could still look at its bubbles.
    game.RunUntil([&] { return !level->gameStarted; });

    const Ref<GameObject> tray = game.Find("Boosts/Paint Tray");
    // Shoots again and again until a bubble flies, for at most sixty seconds of real time. While
    // the tray is open it goes on with that instead.
    for (const double end = Time::Real() + 60; level->_flyingBubbles.empty() && Time::Real() < end;) {
      tray->IsActiveInTree() ? game.GoOn() : game.Tap(PlayedLevel::OnScreen({0, 2}));
      game.Step(5);
    }
    EXPECT_FALSE(level->_flyingBubbles.empty()) << mixture;
    for (int step = 0; step < 120 && !tray->IsActiveInTree(); step++) game.Step();  // the worst moment to hit
    PlayedLevel::ReachGoal();
    EXPECT_TRUE(Reaches(game, next)) << mixture;
    EXPECT_FALSE(tray->IsActiveInTree());
  }
}

}  // namespace
