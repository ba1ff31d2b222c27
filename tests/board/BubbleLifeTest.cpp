/*
 * Follows single bubbles through burst, fall, flight and thaw until they are back in the pool.
 * Each test gets a scene with an emptied board, puts bubbles on it with Make and lets time pass
 * with LevelScene::Run. Bubbles are reused, so several tests ask whether something begun in an
 * earlier life, such as a tween, a burst or the frost, still reaches the next one.
 */
#include <gtest/gtest.h>

#include "LevelScene.h"
#include "board/specials/SpiderBubble.h"
#include "engine/base/Log.h"
#include "engine/world/Tween.h"

namespace {

class BubbleLifeTest : public testing::Test {
 protected:
  LevelScene scene;
  // Taken from the scene, which must therefore be declared before it.
  BubbleBoard& board = scene.Empty();

  // The column is the number of bubbles so far, so bubbles made one after another on the empty
  // board are neighbours in the top row.
  Ref<Bubble> Make(int id) { return board.CreateBubbleAt(board._bubbleList.Count(), 0, id); }
  bool IsIdle(const Ref<Bubble>& bubble) const { return !bubble->gameObject->IsActive(); }
};

TEST_F(BubbleLifeTest, AClusterBurstsOutwards) {
  const auto root = Make(1), far = Make(1);
  // The delay keeps this one alive after 0.1 seconds, when the root has already gone; both are
  // gone by 0.6, for 10 points each.
  far->dieDelayCount = 10;
  scene.controller->AddBubbleToKillList(root);
  scene.controller->AddBubbleToKillList(far);
  LevelScene::Run(0.1);
  EXPECT_TRUE(IsIdle(root));
  EXPECT_FALSE(IsIdle(far));
  LevelScene::Run(0.5);
  EXPECT_TRUE(IsIdle(far));
  EXPECT_EQ(scene.controller->currentScore, 20);
}

TEST_F(BubbleLifeTest, ADroppedBubbleIsTossedUpFallsAndBursts) {
  const auto bubble = Make(1);
  const float height = bubble->gameObject->Position().y;
  scene.controller->AddBubbleToDropList(bubble);
  LevelScene::Run(0.1);
  EXPECT_GT(bubble->gameObject->Position().y, height);
  // After 1.8 seconds in all it has fallen below its start but still lives; it bursts before 2.2.
  LevelScene::Run(1.7);
  EXPECT_LT(bubble->gameObject->Position().y, height);
  EXPECT_FALSE(IsIdle(bubble));
  LevelScene::Run(0.4);
  EXPECT_TRUE(IsIdle(bubble));
  EXPECT_EQ(scene.controller->currentScore, 10);
}

// A level that is left in the middle of a burst takes nothing from the next one.
TEST_F(BubbleLifeTest, WhatAnOldLifeLeftBehindDoesNothing) {
  for (int round = 0; round < 200; round++) {
    // Takes the bubbles away from the board before they burst, so the next Load finds an empty
    // list and has to deal with them by other means.
    const List<Ref<Bubble>> bursting = std::exchange(scene.Load(1 + round % 10)._bubbleList, {});
    for (int i = 0; i < bursting.Count(); i++) {
      bursting[i]->dieDelayCount = i % 12;
      bursting[i]->DisconnectBubble(true);
      if (i % 3 == 0) {
        scene.controller->AddBubbleToDropList(bursting[i]);
      } else {
        scene.controller->AddBubbleToKillList(bursting[i]);
      }
    }
    // Between 0 and 0.4 seconds, so many bubbles are still waiting or falling when the next level
    // is loaded.
    LevelScene::Run(round % 5 * 0.1);
  }
  BubbleBoard& last = scene.Load(10);
  // Every bubble under the pool is either on the board or idle; a lost one or one returned twice
  // would upset the sum.
  EXPECT_EQ(scene.pool->gameObject->ChildCount(), last._bubbleList.Count() + scene.pool->IdleCount());
  // Longer than a burst or a fall takes, so anything left over from the old levels would have
  // struck by now.
  LevelScene::Run(4);
  // A bubble that was handed out twice would be in the list two times but in the set once.
  std::set<Bubble*> different;
  for (const auto& bubble : last._bubbleList) {
    EXPECT_TRUE(bubble->gameObject->IsActiveInTree());
    EXPECT_TRUE(bubble->ShowingPart && bubble->ShowingPart->IsActiveInTree());
    different.insert(bubble.Get());
  }
  EXPECT_EQ(different.size(), last._bubbleList.size());
}

TEST_F(BubbleLifeTest, AFlightEndsWithItsLife) {
  const auto bubble = Make(1);
  bool hasArrived = false;
  Tween::Move(bubble->gameObject, {5, 5, 0}, 0.5f).OnComplete([&] { hasArrived = true; });
  LevelScene::Run(0.1);
  bubble->DestroyBubble();
  // The test needs the same object to come back from the pool; with another one the old tween
  // could do no visible harm.
  ASSERT_EQ(Make(2), bubble);
  const Vector3 place = bubble->gameObject->Position();
  LevelScene::Run(1);
  EXPECT_EQ(bubble->gameObject->Position(), place);
  EXPECT_FALSE(hasArrived);
}

TEST_F(BubbleLifeTest, SpidersGoWithTheirLevel) {
  // This reference doesn't keep the spider alive: it turns false once the spider is gone.
  const Ref<SpiderBubble> spider = Make(5003)->spiderBubble;
  EXPECT_TRUE(spider);
  scene.Load(1);
  EXPECT_FALSE(spider);
}

TEST_F(BubbleLifeTest, ABubbleIsReturnedOnce) {
  const auto bubble = Make(504);
  bubble->DestroyBubble();
  const int idle = scene.pool->IdleCount();
  // Cleared so that the last line can only come from the second DestroyBubble.
  Log::Clear();
  bubble->DestroyBubble();
  EXPECT_EQ(scene.pool->IdleCount(), idle);
  EXPECT_EQ(Log::Lines().back().kind, LogKind::Error);

  const auto again = scene.pool->GetBubbleFromPool();
  EXPECT_EQ(again, bubble);
  // The bubble was a frozen one, so this shows that its old state was wiped.
  EXPECT_FALSE(again->isFreezed);
  EXPECT_EQ(again->ID, 0);
}

TEST_F(BubbleLifeTest, ShotsBounceOffTheSideWalls) {
  const auto shot = scene.pool->GetBubbleFromPool();
  shot->gameObject->SetParent(nullptr);
  shot->gameObject->SetPosition({1.9f, 0, 0});
  shot->velocity = {0.2f, 0.1f};
  shot->isMoving = true;
  // The step would end at x = 2.1, beyond the limit that is tested here. The bubble is set back to
  // that limit, while y still gets its full 0.1 and the sideways speed turns round.
  shot->motionDelegate = [](Vector3 at, Ref<Bubble>) {
    return at.x > GameplayController::RightWall - 0.2125f ? Bubble::RightWall : Bubble::NoWall;
  };
  shot->UpdateMove();
  EXPECT_FLOAT_EQ(shot->gameObject->Position().x, GameplayController::RightWall - 0.2125f);
  EXPECT_FLOAT_EQ(shot->gameObject->Position().y, 0.1f);
  EXPECT_EQ(shot->velocity, Vector2(-0.2f, 0.1f));
  EXPECT_EQ(shot->XDirection, Vector2(-1, 1));
}

TEST_F(BubbleLifeTest, AFrozenNeighbourThawsWhenABubbleBursts) {
  const auto frozen = Make(504), neighbour = Make(1);
  neighbour->DisconnectBubble(false);
  EXPECT_TRUE(frozen->isFreezed);
  // The first disconnect, which must not thaw anything, has cut the links; without new ones the
  // second would reach no neighbour.
  board.SetBubbleLinks(neighbour);
  neighbour->DisconnectBubble(true);
  EXPECT_FALSE(frozen->isFreezed);
  LevelScene::Run(0.5);
  EXPECT_FALSE(frozen->Frosty->IsActiveInTree()) << "it would show again when the fruit turns faint";
}

TEST_F(BubbleLifeTest, LauncherBubblesMoveInAnArc) {
  const auto bubble = scene.pool->GetBubbleFromPool();
  bubble->gameObject->SetPosition({0, -3, 0});
  bubble->moveTo(Vector3(1, -3, 0), 0.3f, {0, 1, 0});
  LevelScene::Run(0.15);
  EXPECT_TRUE(bubble->isMoving);
  // Start and end are equally high, so at half time the 0.15 above -3 comes from the arc alone.
  EXPECT_NEAR(bubble->gameObject->Position().y, -2.85f, 0.02f);
  LevelScene::Run(0.2);
  EXPECT_FALSE(bubble->isMoving);
  EXPECT_EQ(bubble->gameObject->Position(), Vector3(1, -3, 0));
}

}  // namespace
