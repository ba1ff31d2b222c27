/*
 * Checks the jumps and arcs that move an object over time, by reading its local position partway
 * and after the end. The game runs on the title screen, and the moves follow one another on one
 * object, each starting where the last one ended.
 */
#include "map/world/MovingQueue.h"

#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/world/GameObject.h"
#include "engine/world/Scenes.h"

TEST(MovingQueueTest, JumpsEndWhereTheyBeganAndArcsAtTheirGoal) {
  Driver game;
  game.RunUntil([&] { return game.CanTap("Play") && !Scenes::FindObject("Loader"); });
  auto* queue = GameObject::Create("Star")->Add<MovingQueue>();
  const auto place = [queue] { return queue->gameObject->LocalPosition(); };
  queue->gameObject->SetLocalPosition({2, 1, 0});
  // The height is added to the start: 1 + 3 gives the 4 expected near the top, and the object
  // lands where it began.
  queue->DoubleJump(1, 3);
  game.Run(0.3);
  EXPECT_NEAR(place().y, 4, 0.2f);
  game.Run(1);
  EXPECT_EQ(place(), (Vector3{2, 1, 0}));

  queue->JumpTo(1, 5, {6, 1, 0});
  game.Run(0.7);
  // x is midway between 2 and 6, while y is at the peak, 1 + 5 = 6.
  EXPECT_NEAR(place().x, 4, 0.2f);
  EXPECT_NEAR(place().y, 6, 0.2f);
  game.Run(0.5);
  EXPECT_EQ(place(), (Vector3{6, 1, 0}));

  int arrived = 0;
  queue->moveToLocal({0, 1, 0}, 1, {0, 2, 0}, [&] { arrived++; });
  game.Run(0.5);
  // Halfway through, the arc passes the point given third; the callback must run exactly once.
  EXPECT_NEAR(place().y, 2, 0.1f);
  game.Run(0.7);
  EXPECT_EQ(place(), (Vector3{0, 1, 0}));
  EXPECT_EQ(arrived, 1);
}
