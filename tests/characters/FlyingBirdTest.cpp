#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/GameSceneLoader.h"
#include "characters/birds/FlyingBird.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "economy/ItemManager.h"
#include "engine/animation/PathFollower.h"
#include "engine/base/Random.h"

namespace {

// Chance lets the bird come to every level that it may come to.
void Visit(PlayedLevel& game, FlyingBird& bird) {
  bird.gameObject->SetActive(false);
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
  EXPECT_FALSE(bird.IsHitByBubble(place + Vector3{0.31f, 0, 0}));
  EXPECT_TRUE(bird.IsHitByBubble(place + Vector3{0.29f, 0, 0}));

  // It waits in the way of the next shot.
  const int shots = game.Controller().RealRemaingBubble();
  const int gems = *ItemManager::Gems;
  bird.birdMover->Stop();
  bird.birdMover->gameObject->SetPosition({0, -0.8f, 0});
  game.TapAt({0, 1});
  game.RunUntil([&] { return !bird.isAlive; }, 2);
  game.Run(6);
  EXPECT_GT(*ItemManager::Gems, gems);
  EXPECT_EQ(game.Controller().RealRemaingBubble(), shots);  // the shot comes back
  EXPECT_FALSE(bird.gameObject->IsActive());
  EXPECT_TRUE(GameSceneLoader::Instance()->IsBirdHit(12));
  Visit(game, bird);
  EXPECT_FALSE(bird.isAlive);

  game.Restart();
  game.RunUntil([] { return GameSceneLoader::HasInstance() && GameSceneLoader::Instance()->IsBirdHit(12); });
  EXPECT_FALSE(GameSceneLoader::Instance()->IsBirdHit(13));
}

TEST(FlyingBirdTest, PlayersCanSwitchItOff) {
  PlayedLevel game(12);
  LevelPlayerPrefs::SetMaxUnlockedLevel(200);
  QivSetting::Instance()->userSetting->animalOn = false;
  FlyingBird& bird = **FlyingBird::Instance;
  Visit(game, bird);
  EXPECT_FALSE(bird.isAlive);
  EXPECT_FALSE(bird.gameObject->IsActive());
}
