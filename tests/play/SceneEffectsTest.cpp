/*
 * Checks small effects inside a running level: a boost panel that blocks shots while it unfolds
 * and folds, objects tied to a kind of game, and an effect that ends by itself. The objects are
 * built by hand in the level's scene, and the game then runs long enough for their animations to
 * end.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "engine/ui/Image.h"
#include "play/effects/SceneEffects.h"
#include "ui/panels/TweenSize.h"

namespace {

class SceneEffectsTest : public testing::Test {
 protected:
  PlayedLevel game{1};
  // Refers into the game above, which therefore must be declared and built first.
  GameplayController& level = game.Controller();
};

}  // namespace

TEST_F(SceneEffectsTest, NobodyShootsWhileTheBoostsAreUnfolded) {
  const Ref<GameObject> holder = GameObject::Create("Boost Panel", game.Find("Sides/Right").Get());
  // Stays off until the button has its fields, so that nothing in it wakes half set up.
  holder->SetActive(false);
  GameObject* panel = GameObject::Create("List", holder.Get());
  auto* size = panel->Add<TweenSize>();
  size->final = 300;
  size->time = 0.3f;
  GameObject* object = GameObject::Create("Button", holder.Get());
  auto* button = object->Add<VerticalBoostButton>();
  button->myTweener = size;
  button->icon = object->Add<Image>();
  button->closeButton = GameObject::Create("Close", holder.Get());
  holder->SetActive(true);
  EXPECT_TRUE(level.IsGameTouchActive());

  button->OnClick();
  EXPECT_FALSE(level.IsGameTouchActive());
  EXPECT_TRUE(button->closeButton->IsActive());
  game.Run(1);
  button->OnClick();
  // The second click only begins the folding. Touches come back once it has ended, well within the
  // second that follows.
  EXPECT_FALSE(level.IsGameTouchActive());
  game.Run(1);
  EXPECT_TRUE(level.IsGameTouchActive());
  EXPECT_FALSE(panel->IsActive());
}

TEST_F(SceneEffectsTest, ThingsOfOtherGamesDoNotShow) {
  for (const auto& [type, isShown] : {std::pair{GameType::Normal, true}, {GameType::CherryMonster, false}}) {
    GameObject* object = GameObject::Create("Thing");
    // The type must be set before the object becomes active, since that is when it decides whether
    // to show.
    object->SetActive(false);
    object->Add<GameTypeObject>()->gameType = type;
    object->SetActive(true);
    EXPECT_EQ(object->IsActive(), isShown);
  }
}

TEST_F(SceneEffectsTest, AnEffectEndsInAnother) {
  // Held by a Ref, so that the last check can ask whether the object is gone.
  const Ref<GameObject> flying = GameObject::Create("Flying");
  auto* effect = flying->Add<MushRoomEffect>();
  effect->endEffect = GameObject::Create("End");
  bool isDone = false;
  effect->SpawnEffect({1, 2, 0}, 0.5f, [&] { isDone = true; });
  game.Run(0.6);
  EXPECT_TRUE(isDone);
  EXPECT_FALSE(flying);
}
