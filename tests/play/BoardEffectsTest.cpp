/*
 * Checks board movement and short-lived effects by calling the parts directly and letting game
 * time run. It covers the rotator of a circular board, bubbles carried over the edge, dead
 * creatures that remove themselves, and particles that follow a path. Each test starts its own
 * level, so nothing carries over between them.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/assets/Resources.h"
#include "engine/world/Tween.h"
#include "play/launcher/Dromi_PathToVGraph.h"
#include "play/launcher/Shooter.h"

namespace {

constexpr int circularLevel = 11;

// Finds the middle bubble by its ID and throws if it is missing, so a wrong level fails loudly.
Vector3 CentreOf(GameplayController& level) {
  for (const auto& bubble : level.BubbleBoard()->_bubbleList) {
    if (bubble->ID == 29) return bubble->gameObject->Position();
  }
  throw std::runtime_error("the board has no centre");
}

}  // namespace

TEST(BoardEffectsTest, ACircularBoardTurnsAboutItsCentreByOneStepAShot) {
  PlayedLevel game(circularLevel);
  GameplayController& level = game.Controller();
  const auto shooter = game.Get<Shooter>("Rotator");
  const Vector3 centre = CentreOf(level);
  EXPECT_LT(Distance(centre, {0, shooter->gameObject->Position().y, centre.z}), 0.02f);

  shooter->OnLeftShoot();
  game.Run(1);
  EXPECT_FALSE(shooter->rotationTriggered);
  // A left turn is negative, and Euler angles read from 0 to 360, so one step shows as 360 less
  // the unit.
  EXPECT_NEAR(shooter->gameObject->Euler().z, 360 - shooter->rotationUnit, 0.2f);
  EXPECT_LT(Distance(centre, CentreOf(level)), 0.03f);
  shooter->OnRightShoot();
  game.Run(1);
  // Back at the start the angle may read 0.1 or 359.9; the remainder makes that 0.1 or -0.1, both
  // near 0.
  EXPECT_NEAR(std::remainder(shooter->gameObject->Euler().z, 360.0f), 0, 0.3f);
}

TEST(BoardEffectsTest, WhatTheTurnCarriesOffTheBoardFalls) {
  PlayedLevel game(circularLevel);
  BubbleBoard& board = *game.Controller().BubbleBoard();
  const int before = board._bubbleList.Count();
  const Ref<Bubble> outside = board._bubbleList.back();
  outside->gameObject->SetPosition({2.13f, 1, 0});
  game.Get<Shooter>("Rotator")->CheckBubbleBounds();
  EXPECT_EQ(board._bubbleList.Count(), before - 1);
  EXPECT_TRUE(outside->linkedBubbles.empty());
  EXPECT_TRUE(outside->isAboutToLeave);
}

TEST(BoardEffectsTest, DeadSpidersAndScrollersGoByThemselves) {
  PlayedLevel game(1);
  const Ref<GameObject> spider = GameObject::Copy(*Resources::Get<GameObject>("SpiderDeadPrefab"));
  const Ref<GameObject> scroller = GameObject::Copy(*Resources::Get<GameObject>("horizontalScrollerDeadPrefab"));
  game.Run(1.1);
  EXPECT_NEAR(spider->Position().y, 1, 0.01f);
  EXPECT_NE(spider->Position().x, 0);
  game.Run(0.8);
  // After 1.9 in all the scroller must still exist; after 2.9 both references are empty.
  EXPECT_TRUE(scroller);
  game.Run(1);
  EXPECT_FALSE(scroller);
  EXPECT_FALSE(spider);

  // Destroying the object early must take its tweens along, so the count may not grow.
  const int waiting = Tween::Count();
  GameObject::Copy(*Resources::Get<GameObject>("horizontalScrollerDeadPrefab"))->DestroyNow();
  game.Step();
  EXPECT_LE(Tween::Count(), waiting);
}

TEST(BoardEffectsTest, ParticlesFlyAlongEachPartOfAPath) {
  PlayedLevel game(1);
  GameObject* object = GameObject::Create("Path");
  GameObject* shown = GameObject::Create("Shown", object);
  auto* path = object->Add<Dromi_PathToVGraph>();
  auto* particles = shown->Add<ParticleSystem>();
  path->particleSys = {particles};
  path->travelSpeed = 2;
  // The legs measure 3, 0 and 1, together 4, which at speed 2 takes 2. The first leg fills three
  // quarters of that, so 0.5 lies on it and 0.9 on the last; the doubled point adds nothing. The
  // velocities expected are plain directions of length 1.
  path->StartFollowingPath({{0, 0, 0}, {3, 0, 0}, {3, 0, 0}, {3, 1, 0}}, object, 0.2f);
  EXPECT_FLOAT_EQ(path->timeTaken, 2);
  EXPECT_FLOAT_EQ(particles->startLifetime.from, 2);
  EXPECT_FLOAT_EQ(particles->velocityX.At(0.5f), 1);
  EXPECT_FLOAT_EQ(particles->velocityY.At(0.5f), 0);
  EXPECT_FLOAT_EQ(particles->velocityX.At(0.9f), 0);
  EXPECT_FLOAT_EQ(particles->velocityY.At(0.9f), 1);
  EXPECT_TRUE(shown->IsActive());
  game.Run(0.3);
  EXPECT_FALSE(shown->IsActive());
}
