/*
 * Tests the bird that crosses some levels and can be shot for a reward. Visit makes it appear
 * regardless of chance; the tests then park it in the line of fire or call the hit directly, and
 * look at gems, shots, the board and the record of hit levels. The highest unlocked level is
 * raised before a visit, and the player's setting must be in place by then too.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/GameSceneLoader.h"
#include "characters/birds/FlyingBird.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "economy/BoostType.h"
#include "economy/ItemManager.h"
#include "engine/animation/PathFollower.h"
#include "engine/base/Random.h"
#include "engine/picture/Camera.h"
#include "engine/records/EnumNames.h"
#include "rewards/MoveMe.h"

namespace {

// Chance lets the bird come to every level that it may come to.
void Visit(PlayedLevel& game, FlyingBird& bird) {
  bird.gameObject->SetActive(false);
  // Queued while the bird is inactive, because switching it on makes it decide anew whether to
  // come.
  Random::Next({0});
  bird.gameObject->SetActive(true);
  game.Step();
}

}  // namespace

TEST(FlyingBirdTest, AShotHitsItOnceInEachLevel) {
  PlayedLevel game(12);
  LevelPlayerPrefs::SetMaxUnlockedLevel(200);
  FlyingBird& bird = **FlyingBird::Instance;
  Visit(game, bird);
  ASSERT_TRUE(bird.isAlive);
  const Vector3 place = bird.birdMover->gameObject->Position();
  // The two probes enclose a hit distance of 0.3: 0.31 misses and 0.29 hits.
  EXPECT_FALSE(bird.IsHitByBubble(place + Vector3{0.31f, 0, 0}));
  EXPECT_TRUE(bird.IsHitByBubble(place + Vector3{0.29f, 0, 0}));

  // It waits in the way of the next shot.
  const int shots = game.Controller().RealRemaingBubble();
  const int gems = *ItemManager::Gems;
  // The mover has to stop first, or it would carry the bird away from the place set next.
  bird.birdMover->Stop();
  bird.birdMover->gameObject->SetPosition({0, -0.8f, 0});
  game.TapAt({0, 1});
  game.RunUntil([&] { return !bird.isAlive; }, 2);
  EXPECT_GT(*ItemManager::Gems, gems);
  game.Run(0.5);
  EXPECT_EQ(game.Controller().RealRemaingBubble(), shots);  // the shot comes back

  // Whoever aims meanwhile isn't disturbed by what it brings.
  game.Press({0.2f, 1});
  // Ten small moves with 0.4 of play after each keep the aim held for 4 in all, from x = 0.2 to
  // 0.38, while the reward plays out.
  for (int i = 0; i < 10; i++) {
    game.MoveTo({0.2f + 0.02f * static_cast<float>(i), 1});
    game.Run(0.4);
    EXPECT_TRUE(game.Find("Launcher/Arrow")->IsActive()) << i;
  }
  game.Release();
  // The shot that hit the bird was given back, so the one released now is the first to be missing.
  EXPECT_EQ(game.Controller().RealRemaingBubble(), shots - 1);
  EXPECT_FALSE(bird.gameObject->IsActive());
  EXPECT_TRUE(GameSceneLoader::Instance()->IsBirdHit(12));
  // Chance favours the bird again, so its absence is due to the recorded hit.
  Visit(game, bird);
  EXPECT_FALSE(bird.isAlive);

  game.Restart();
  game.RunUntil([] { return GameSceneLoader::HasInstance() && GameSceneLoader::Instance()->IsBirdHit(12); });
  // The record goes by level: 12 survives the restart and 13 is untouched.
  EXPECT_FALSE(GameSceneLoader::Instance()->IsBirdHit(13));
}

TEST(FlyingBirdTest, ABoostFliesOnThroughIt) {
  for (const BoostType boost : {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake}) {
    // A new level for each boost, since the bird comes once per level and the board must be whole.
    PlayedLevel game(12);
    LevelPlayerPrefs::SetMaxUnlockedLevel(200);
    FlyingBird& bird = **FlyingBird::Instance;
    Visit(game, bird);
    GameplayController& level = game.Controller();
    level.LoadBoostBubble(boost, 1);
    game.RunUntil([&] { return level.HasLoadedBoostBall() && game.CanShoot(); });
    // Counted after the boost is loaded and before it flies, so a smaller board shows that it went
    // on past the bird and burst something.
    const size_t fruits = level.BubbleBoard()->_bubbleList.size();
    bird.birdMover->Stop();
    bird.birdMover->gameObject->SetPosition({0, -0.8f, 0});
    game.TapAt({0, 1});
    game.Run(3);
    EXPECT_FALSE(bird.isAlive);
    EXPECT_LT(level.BubbleBoard()->_bubbleList.size(), fruits) << EnumName(boost);
  }
}

TEST(FlyingBirdTest, PlayersCanSwitchItOff) {
  PlayedLevel game(12);
  LevelPlayerPrefs::SetMaxUnlockedLevel(200);
  // Must be off before the visit, which is when the bird decides.
  QivSetting::Instance()->userSetting->animalOn = false;
  FlyingBird& bird = **FlyingBird::Instance;
  Visit(game, bird);
  EXPECT_FALSE(bird.isAlive);
  EXPECT_FALSE(bird.gameObject->IsActive());
}

TEST(FlyingBirdTest, WhatItBringsIsSeenBetweenTheBarsOfAWideScreen) {
  PlayedLevel game(12, 7, {.width = 1200, .height = 1100});
  game.Controller().BirdIsDead({1, 0, 0});
  game.Run(1.2);
  const auto coins = game.Find("Menus")->GetBelow<MoveMe>();
  ASSERT_TRUE(coins);
  // In viewport terms 1 is the right edge of the camera's picture, so anything below it isn't
  // hidden behind the right bar.
  EXPECT_LT(Camera::Main()->WorldToViewport(coins->gameObject->Position()).x, 1);
}
