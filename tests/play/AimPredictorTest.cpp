#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/AimPredictor.h"
#include "board/bubbles/BubbleIds.h"

TEST(AimPredictorTest, ABombLandsWhereItsRingsWere) {
  PlayedLevel game(1);
  const auto target = AimPredictor::Instance()->aimTargetHelper, blast = AimPredictor::Instance()->predictionObj;
  game.Press({0.5f, 1});
  EXPECT_FALSE(blast->IsActive());  // not for ordinary shots
  game.Release();
  for (const Vector2 at : {Vector2{0.1f, 1}, {-0.8f, 1}, {1.9f, 0}}) {
    game.WaitForShot();
    const Ref<Bubble> bomb = game.Controller()._loadedBubble;
    bomb->SetBubbleColor(BubbleIds::BOMB, false, true);
    game.Press(at);
    EXPECT_TRUE(blast->IsActive());
    const Vector3 shown = target->Position();
    game.Release();
    EXPECT_FALSE(blast->IsActive());
    game.RunUntil([&] { return !bomb->isMoving; });
    EXPECT_LT(Distance(bomb->gameObject->Position(), shown), BubbleBoard::columnPitch + 0.01f) << at.x;
  }
}
