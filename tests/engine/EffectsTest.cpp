/*
 * Checks physics, path following and particles by advancing the app a known number of steps and
 * comparing positions with values worked out by hand. One App::Step lasts a sixtieth of a second,
 * and the expected numbers rest on that. The fixtures build on each other: the base one starts and
 * quits the app around each test, the others add a path with its follower or a particle system.
 */
#include <gtest/gtest.h>

#include "engine/animation/ParticleSystem.h"
#include "engine/animation/PathFollower.h"
#include "engine/app/App.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/world/Time.h"

namespace {

class EffectsTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({}); }
  void TearDown() override { App::Quit(); }
  void Steps(int count) {
    for (int i = 0; i < count; i++) App::Step();
  }
};

TEST_F(EffectsTest, BodiesFallAndArePushedInFixedSteps) {
  auto* body = GameObject::Create("bubble")->Add<Body>();
  body->SetKinematic(true);
  body->AddForce({50, 200});
  Steps(30);
  // The force given to a kinematic body is dropped, not saved: otherwise the next one would add to
  // it and the speed below would be 2.
  EXPECT_EQ(body->gameObject->Position(), Vector3());
  body->SetKinematic(false);
  body->AddForce({50, 200});
  // Six steps are 0.1 s, hence 0.02 s for a fixed step. A force of 50 over one of them gives a
  // speed of 1, and 200 gives 4 before gravity takes its part.
  Steps(6);  // five fixed steps
  EXPECT_NEAR(body->Velocity().x, 1, 1e-4f) << "a force lasts one fixed step";
  EXPECT_NEAR(body->Velocity().y, 4 - 9.81f * 0.1f, 1e-4f);
  // Speed is updated before position, so all five fixed steps move the body: 5 * 0.02 * 1.
  EXPECT_NEAR(body->gameObject->Position().x, 0.1f, 1e-4f);
  body->Sleep();
  const Vector3 at = body->gameObject->Position();
  Steps(30);
  EXPECT_EQ(body->gameObject->Position(), at);
  Time::SetScale(0);
  body->AddForce({0, 100});
  Steps(30);
  EXPECT_EQ(body->gameObject->Position(), at);
}

TEST_F(EffectsTest, PointsFindTheAreaThatIsThereNow) {
  auto* area = GameObject::Create("area")->Add<BoxCollider>();
  area->size = {4, 2};
  area->gameObject->SetPosition({0, 1, 0});
  auto* swap = GameObject::Create("swap")->Add<CircleCollider>();
  swap->gameObject->SetPosition({1, 1, -1});
  swap->gameObject->SetActive(false);
  auto* bubble = GameObject::Create("bubble")->Add<CircleCollider>();
  bubble->gameObject->Add<Body>();
  bubble->gameObject->SetPosition({1, 1, -2});
  // The bubble is nearest to the viewer, but it has a Body and is passed over.
  EXPECT_EQ(Collider::At({1, 1}).Get(), area) << "what falls past is not found";
  swap->gameObject->SetActive(true);
  EXPECT_EQ(Collider::At({1, 1}).Get(), swap);
  // The circle ends before 1.6, while the area reaches from -2 to 2.
  EXPECT_EQ(Collider::At({1.6f, 1}).Get(), area);
  area->gameObject->SetLocalScale(0.5f);
  // At half its scale the area ends at x = 1.
  EXPECT_FALSE(Collider::At({1.6f, 1}));
  swap->SetEnabled(false);
  EXPECT_FALSE(Collider::At({1.2f, 1}));
}

class PathTest : public EffectsTest {
 protected:
  void SetUp() override {
    EffectsTest::SetUp();
    auto* path = GameObject::Create("path");
    // The legs are 3 and 6 units long, and a speed of 6 makes 0.1 units per step.
    for (const Vector3 at : {Vector3{0, 0, 0}, Vector3{3, 0, 0}, Vector3{3, 6, 0}}) {
      GameObject::Create("point", path)->SetPosition(at);
    }
    follower = GameObject::Create("bird")->Add<PathFollower>();
    follower->path = path;
    follower->speed = 6;
  }
  Vector3 At() { return follower->gameObject->Position(); }
  PathFollower* follower = nullptr;
};

TEST_F(PathTest, FollowsItsPointsAtAnEvenSpeed) {
  follower->StartMove();
  Steps(20);
  EXPECT_LT(Distance(At(), {2, 0, 0}), 0.001f);
  Steps(20);
  EXPECT_LT(Distance(At(), {3, 1, 0}), 0.001f);
  follower->Pause();
  Steps(20);
  EXPECT_LT(Distance(At(), {3, 1, 0}), 0.001f);
  follower->Resume();
  // That is enough for 10 units where 5 are left, so the follower has to stop exactly on the last
  // point.
  Steps(100);
  EXPECT_EQ(At(), (Vector3{3, 6, 0}));
  EXPECT_FALSE(follower->IsMoving());
  follower->reversed = true;
  follower->loop = true;
  follower->StartMove();
  // Eight units from the far end: 6 down the second leg, then 2 of the 3 along the first.
  Steps(80);
  EXPECT_LT(Distance(At(), {1, 0, 0}), 0.001f);
  Steps(20);
  EXPECT_GT(At().y, 0.5f) << "from the last point on to the first";
}

TEST_F(PathTest, PointsCallWhatTheyAreBoundTo) {
  Waypoint* corner = follower->path->Child(1)->Add<Waypoint>();
  corner->reached.Add([this] { follower->PauseFor(0.5f); });
  follower->StartMove();
  // The corner is reached in step 30 and the pause takes the next 30, so step 59 still finds the
  // bird there.
  Steps(59);
  EXPECT_EQ(At(), (Vector3{3, 0, 0}));
  // Of these twelve steps one belongs to the pause and eleven move: 1.1 units.
  Steps(12);
  EXPECT_LT(Distance(At(), {3, 1.1f, 0}), 0.001f);
}

class ParticleTest : public EffectsTest {
 protected:
  void SetUp() override {
    EffectsTest::SetUp();
    system = GameObject::Create("effect")->Add<ParticleSystem>();
    system->startLifetime = 0.5f;
    system->bursts = {{0, 20}};
  }
  ParticleSystem* system = nullptr;
};

TEST_F(ParticleTest, ABurstFliesEndsAndStartsAgain) {
  system->maxParticles = 15;
  system->duration = 0.1f;
  system->ending = ParticleSystem::Ending::Deactivate;
  Steps(1);
  EXPECT_EQ(system->Particles().size(), 15u);
  Steps(15);
  // Particles appear in the first step and move from the second on: 15 steps at speed 1.
  EXPECT_NEAR(system->Particles()[0].position.Length(), 0.25f, 0.001f);
  // The system ends only when its last particle has, 30 steps after the burst, though its duration
  // was over long before.
  Steps(16);
  EXPECT_FALSE(system->gameObject->IsActive());
  system->gameObject->SetActive(true);
  Steps(1);
  EXPECT_EQ(system->Particles().size(), 15u);
}

TEST_F(ParticleTest, StreamsFollowCurvesAndStandStillWithTheGame) {
  system->bursts.clear();
  system->rate = 60;
  system->loop = true;
  system->startSpeed = 0;
  system->velocityX = Curve::Line(0, 1, 1, 1);
  system->velocityFactor = 4;
  Steps(16);
  // Fifteen moving steps are 0.25 s, at a speed of 1 from the curve times the factor 4.
  EXPECT_NEAR(system->Particles()[0].position.x, 1, 0.001f);
  Time::SetScale(0);
  Steps(30);
  EXPECT_NEAR(system->Particles()[0].position.x, 1, 0.001f);
  // Advance works even while the game's time stands still: 0.1 s at speed 4 adds 0.4.
  system->Advance(0.1f);
  EXPECT_NEAR(system->Particles()[0].position.x, 1.4f, 0.001f);
  Time::SetScale(1);
  Steps(200);
  EXPECT_NEAR(static_cast<double>(system->Particles().size()), 30, 1) << "as many as half a second brings";
}

TEST_F(ParticleTest, CanBePulledToATarget) {
  system->startLifetime = 10;
  Steps(1);
  for (auto& particle : system->Particles()) {
    particle.position = {3, 4, 0};
    particle.velocity = {};
  }
  Steps(10);
  EXPECT_EQ(system->Particles()[5].position, (Vector3{3, 4, 0}));
  system->gameObject->SetPosition({2, 2, 0});
  const Rect bounds = system->Bounds();
  // The bounds count from the object: particles at (3, 4) lie at (1, 2) as seen from (2, 2).
  EXPECT_TRUE(bounds.Contains({1, 2})) << "drawn where they are, whereever the object goes";
}

}  // namespace
