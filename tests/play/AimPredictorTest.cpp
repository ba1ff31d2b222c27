/*
 * Checks that what the player is shown while aiming is where the bubble ends up. The tests press
 * without releasing, read the predicted landing spot, then release and compare it with the place
 * where the shot stops. They cover straight and bouncing shots, bombs, and boards that move during
 * the aim. The prediction has to be read before the release, since it belongs to the aim and not
 * to the flight.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/AimPredictor.h"
#include "board/ArrowController.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/birds/FlyingBird.h"
#include "play/launcher/Angles.h"

namespace {

// Of those that are shown.
Ref<GameObject> LastDot(const List<Ref<GameObject>>& dots) {
  // Searches from the end and gives null when no dot is shown, which the caller takes as a line
  // without a bounce.
  const auto last = std::find_if(dots.rbegin(), dots.rend(), [](const auto& dot) { return dot->IsActiveInTree(); });
  return last == dots.rend() ? nullptr : *last;
}

}  // namespace

TEST(AimPredictorTest, ShotsLandWhereTheLineLeads) {
  for (const bool isHelped : {false, true}) {
    PlayedLevel game(300);
    GameplayController& level = game.Controller();
    (*FlyingBird::Instance)->gameObject->SetActive(false);
    level.IsUsingAimBooster = isHelped;
    int bounced = 0;
    // Goes from 34 to 139 degrees in steps of 3.5, which makes 31 shots; hence the refill to 20 at
    // each turn.
    for (float angle = 34; angle < 142; angle += 3.5f) {
      level.remainBubbleShoot = 20;
      game.WaitForShot();
      // A board still on the move would shift the landing spot between aim and impact.
      game.RunUntil([&] { return !level.BubbleBoard()->needUpdateMoving; });
      game.Press(Vector2(level.LoadedBubblePos()) + DirectionOf(angle) * 2);
      AimPredictor::Instance()->UpdatePrediction();
      const Vector2 landing(AimPredictor::Instance()->aimTargetHelper->Position());
      const Ref<GameObject> onward = LastDot(level._shootArrow->extenderParts);
      const Ref<GameObject> end = onward ? onward : LastDot(level._shootArrow->ArrowParts);
      // If the last permitted extender dot is in use, the line may have been cut off by its
      // length, so its end says nothing about the landing and isn't compared.
      const bool isWhole = end != level._shootArrow->extenderParts[level._shootArrow->lengthExtender - 1];
      const Vector2 lineEnd(end->Position());

      const Ref<Bubble> shot = level._loadedBubble;
      game.Release();
      game.RunUntil([&] { return !shot->isMoving; });
      const Vector2 landed(shot->gameObject->Position());
      EXPECT_LT((landed - landing).Length(), 0.01f) << angle;
      if (isWhole) EXPECT_LT((landed - lineEnd).Length(), BubbleBoard::columnPitch) << angle;
      if (onward) bounced++;
    }
    // Proves that the sweep has really tested bounces and not just direct shots.
    EXPECT_GT(bounced, 5);
  }
}

TEST(AimPredictorTest, TheLineKeepsUpWithAGlidingBoard) {
  PlayedLevel game(1);
  BubbleBoard& board = *game.Controller().BubbleBoard();
  ArrowController& line = *game.Controller()._shootArrow;
  board.gameObject->SetPosition(board.gameObject->Position() + Vector3(0, 0.5f, 0));
  board.needUpdateMoving = true;
  game.Press({0.5f, 1});
  for (int step = 0; step < 10; step++, game.Step()) {
    // Once the board stands still, the comparison below would hold trivially.
    ASSERT_TRUE(board.needUpdateMoving);
    // Takes the landing as the last frame left it and recalculates it at once; a difference would
    // mean that the line lags behind the board.
    const Vector3 drawn = line.way.landing.value();
    line.UpdateArrow();
    EXPECT_LT(Distance(drawn, line.way.landing.value()), 0.01f) << step;
  }
}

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
    EXPECT_LT(Distance(bomb->gameObject->Position(), shown), 0.01f) << at.x;
  }
}

TEST(AimPredictorTest, TheLandingSpotFollowsTheBoardUnderAFingerThatLiesStill) {
  PlayedLevel game(1595);  // a round board, which turns after each shot
  (*FlyingBird::Instance)->gameObject->SetActive(false);
  game.TapAt({-1, 1});
  // Short enough that the board is still turning from the first shot when the aim begins.
  game.Run(0.25);
  const Ref<Bubble> bomb = game.Controller()._loadedBubble;
  bomb->SetBubbleColor(BubbleIds::BOMB, false, true);
  game.Press({0.3f, 1});
  // The finger doesn't move in this time, so the spot has to be brought up to date by the board's
  // motion.
  game.Run(3);
  EXPECT_TRUE(AimPredictor::Instance()->predictionObj->IsActive());
  const Vector3 shown = AimPredictor::Instance()->aimTargetHelper->Position();
  game.Release();
  game.RunUntil([&] { return !bomb->isMoving; });
  EXPECT_LT(Distance(bomb->gameObject->Position(), shown), 0.01f);
}
