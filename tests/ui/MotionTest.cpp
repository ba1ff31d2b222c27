/*
 * Checks components that move, scale, turn or count over time. A test starts a movement, steps the
 * app frame by frame, and looks at the object on its way and after its end. Values on the way get
 * a tolerance, because a frame more or less shifts them, while many end values are compared
 * exactly, since a movement must land on its goal. Callbacks write to local variables, which shows
 * when and how often an end was reported.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/input/Tilt.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "ui/motion/AnimQueue.h"
#include "ui/motion/BezierFollow.h"
#include "ui/motion/MoveChase.h"
#include "ui/motion/PingPongScale.h"
#include "ui/motion/RotatePendulum.h"
#include "ui/motion/RotatingBackground.h"
#include "ui/motion/TiltInput.h"
#include "ui/motion/TweenNumber.h"
#include "ui/motion/TweenPosition.h"
#include "ui/motion/TweenScale.h"
#include "ui/motion/_TweenPosition.h"

namespace {

class MotionTest : public testing::Test {
 protected:
  void SetUp() override {
    content.Write("resources/fox.data.json", R"({
      "type": "SkeletonData", "bones": {"root": {}},
      "animations": {"Sit": {"length": 0.1}, "Jump": {"length": 0.2}, "Sleep": {"length": 0.3}}
    })");
    App::Start({.contentFolder = content.Path(), .handDriven = true});
    object = GameObject::Create("object");
  }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
  float Height() const { return object->Position().y; }

  TestFolder content;
  GameObject* object = nullptr;
};

TEST_F(MotionTest, AWayIsGoneLegByLegInBothDirections) {
  auto* mover = object->Add<_TweenPosition>();
  // The legs divide the total time by their durations: of 2 seconds the first gets 0.5 and the
  // second 1.5. On the second leg y has its own curve, which is complete at half the leg.
  mover->tweenCurves = {TweenCurve(), {.y = Curve::Line(0, 0, 0.5f, 1)}};
  mover->durations = {0.25f, 0.75f};
  mover->deactiveOnEnd = true;
  List<int> reached;
  int arrived = 0;
  mover->Tween(
      {{0, 0, 0}, {4, 4, 0}, {8, 8, 0}}, false, 2, [&](int next) { reached.push_back(next); }, [&] { arrived++; });
  EXPECT_EQ(object->Position(), Vector3());
  Run(0.25);
  EXPECT_NEAR(object->Position().x, 2, 0.1);
  // This leads to 1.3 seconds, 0.8 into the second leg, so x is at 4 + 4 * 0.8 / 1.5, about 6.1.
  Run(0.3 + 0.75);
  // The handler is called at the middle point with the index of the point that comes next: 2 on
  // the way out and 0 on the way back. The final arrival is not reported here.
  EXPECT_EQ(reached, (List<int>{2}));
  EXPECT_NEAR(object->Position().x, 6, 0.2);
  EXPECT_EQ(Height(), 8);  // its own curve is at the end
  EXPECT_EQ(arrived, 0);
  Run(0.75);
  EXPECT_EQ(arrived, 1);
  EXPECT_FALSE(object->IsActive());

  // Back again: the first handlers are still there.
  object->SetActive(true);
  mover->Tween(true, 2, [&] { arrived++; });
  EXPECT_EQ(object->Position(), (Vector3{8, 8, 0}));
  Run(2.1);
  EXPECT_EQ(object->Position(), Vector3());
  EXPECT_EQ(reached, (List<int>{2, 0}));
  // One arrival comes from the way out and two from the way back, where the earlier handler and
  // the new one both run.
  EXPECT_EQ(arrived, 3);
}

TEST_F(MotionTest, ScalesSwingBeyondTheirEnd) {
  auto* tween = object->Add<TweenScale>();
  // The curve leaves the range from 0 to 1, and the result must not be clamped: at half time the
  // scale is 1 + 1.5 * (2 - 1) = 2.5.
  tween->animCurve = Curve({{0, 0, 0, 0}, {0.5f, 1.5f, 0, 0}, {1, 1, 0, 0}});
  int done = 0;
  tween->StartTween({1, 1, 1}, {2, 2, 2}, 1, [&] { done++; });
  Run(0.5);
  EXPECT_NEAR(object->LocalScale().x, 2.5f, 0.01);
  Run(0.6);
  EXPECT_EQ(object->LocalScale().x, 2);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(tween->IsTweening());

  tween->DelayTween(0.5f, [&] { tween->ReverseTween([&] { done++; }); });
  Run(0.4);
  EXPECT_EQ(object->LocalScale().x, 2);
  Run(2.3);
  EXPECT_EQ(object->LocalScale().x, 1);
  EXPECT_EQ(done, 2);
}

TEST_F(MotionTest, FourPointsTakeOneAndAHalfDurations) {
  auto* tween = object->Add<TweenPosition>();
  bool done = false;
  // Three legs take 1.5 seconds, half the given duration each, so after 0.75 seconds the height is
  // half of 3.
  tween->Tween({{0, 0, 0}, {0, 1, 0}, {0, 2, 0}, {0, 3, 0}}, 1, [&] { done = true; });
  Run(0.75);
  EXPECT_NEAR(Height(), 1.5, 0.1);
  Run(0.65);
  EXPECT_FALSE(done);
  Run(0.2);
  EXPECT_TRUE(done);
  EXPECT_EQ(Height(), 3);
}

TEST_F(MotionTest, CoinsFlyAlongAllRoutes) {
  auto* coin = object->Add<BezierFollow>();
  for (const float height : {0.0f, 10.0f}) {
    auto* route = GameObject::Create("route");
    for (int i = 0; i < 4; i++) {
      // The gap between heights 3 and 10 tells which route the coin is on. The points have depth
      // 5, but the coin must stay at depth 0.
      GameObject::Create("point", route)->SetPosition({0, height + static_cast<float>(i), 5});
    }
    coin->routes.push_back(route);
  }
  int landed = 0;
  // The second flight starts with the coin at the end of the last route, and must still begin on
  // the first one.
  for (int flight = 1; flight <= 2; flight++) {
    coin->StartMove([&] { landed++; });
    Run(0.4);
    EXPECT_LT(Height(), 3.2);
    Run(0.4);
    EXPECT_GT(Height(), 10);
    Run(0.4);
    EXPECT_EQ(landed, flight);
    EXPECT_NEAR(Height(), 13, 0.2);
    EXPECT_EQ(object->Position().z, 0);
  }
}

TEST_F(MotionTest, NumbersCountUpForTwoToFourSeconds) {
  GameObject::Create("Canvas")->Add<Canvas>();
  struct Case {
    const char* text;
    double seconds;
    int atLeast, atMost;
  };
  // The bounds hold after the given seconds: 14000 takes 2 seconds and is near 7000 after 1, while
  // 70000 takes 4 and is near 35000 after 2. std::stoi reads just the leading number, so the final
  // comparison is what checks the words after it.
  for (const Case& c : {Case{"14000", 1, 6900, 7100}, {"70000", 2, 34000, 36000}, {"0", 1, 0, 0}, {"7 up", 1, 7, 7}}) {
    auto* label = GameObject::Create("label", Scenes::FindObject("Canvas").Get());
    label->SetActive(false);
    auto* text = label->Add<RichText>();
    text->text = c.text;
    label->Add<TweenNumber>();
    label->SetActive(true);
    Run(c.seconds);
    EXPECT_GE(std::stoi(text->text), c.atLeast);
    EXPECT_LE(std::stoi(text->text), c.atMost);
    // Shown again half-way it still knows where it goes.
    label->SetActive(false);
    label->SetActive(true);
    Run(4.1);
    EXPECT_EQ(text->text, c.text);
  }
}

TEST_F(MotionTest, APulseGoesOnWhileItIsHidden) {
  GameObject::Create("Canvas")->Add<Canvas>();
  auto* counter = GameObject::Create("counter", Scenes::FindObject("Canvas").Get());
  counter->MakeRect();
  counter->SetSize({10, 10});
  auto* pulse = counter->Add<PingPongScaling>();
  pulse->trail = object;
  Run(0.5);
  EXPECT_NEAR(counter->Width(), 95 * 0.7, 2);
  counter->SetActive(false);
  // The counter is hidden for this half second, yet its width must go on from 66.5 to 95.
  Run(0.5);
  EXPECT_NEAR(counter->Width(), 95, 2);
  EXPECT_TRUE(object->IsActive());
  Run(2.1);
  EXPECT_FALSE(object->IsActive());
}

TEST_F(MotionTest, PendulumsAndBackgroundsTurnInRealTime) {
  Time::SetScale(0);
  object->SetEuler({0, 0, 30});
  auto* pendulum = object->Add<RotatePendulum>();
  pendulum->rotationSpeed = 20;
  pendulum->lifeTime = 1.5f;
  // At 20 degrees a second the angle goes from 30 to 40 in half a second, then back for 0.95
  // seconds to 40 - 19 = 21. The time scale of 0 must not stop it.
  Run(0.5);
  EXPECT_NEAR(object->Euler().z, 40, 0.5);
  Run(0.95);
  EXPECT_NEAR(object->Euler().z, 21, 1);
  Run(1);
  EXPECT_FALSE(pendulum->IsEnabled());

  auto* rays = GameObject::Create("rays");
  QivUpdateManager::Instance();
  rays->SetEuler({0, 0, 45});
  rays->Add<RotatingBackground>()->flip = true;
  rays->Get<RotatingBackground>()->maxAngleTilt = 20;
  // At 10 degrees a second the angle is 55 after one second and 65 after two, where it wraps to
  // 45; half a second of turning back gives 40.
  Run(1);
  EXPECT_NEAR(rays->Euler().z, 55, 0.5);
  Run(1.5);  // after 2 seconds it has wrapped and turned back
  EXPECT_NEAR(rays->Euler().z, 40, 1);
}

TEST_F(MotionTest, AChaseArrivesInTimeAtAMovingTarget) {
  auto* target = GameObject::Create("target");
  target->SetPosition({10, 0, 3});
  bool arrived = false;
  object->Add<MoveChase>()->Chase(target, 1, [&] { arrived = true; });
  Run(0.5);
  EXPECT_NEAR(object->Position().x, 5, 0.3);
  // The target moves when half the time is gone. The arrival must still come after 1 second, at
  // the new place, and the object keeps its own depth of 0.
  target->SetPosition({10, 20, 3});
  Run(0.45);
  EXPECT_FALSE(arrived);
  Run(0.1);
  EXPECT_TRUE(arrived);
  EXPECT_EQ(object->Position(), (Vector3{10, 20, 0}));
}

TEST_F(MotionTest, AFigurePlaysItsAnimationsInTurn) {
  auto* fox = object->Add<SkeletonView>();
  fox->data = Resources::Get<SkeletonData>("fox");
  auto* queue = object->Add<AnimQueue>();
  queue->spineAnimation = fox;
  queue->animations = {"Sit", "Jump", "Sleep"};
  queue->useFixedLoopAnimationArray = true;
  std::string played;
  fox->Started.Add([&](const std::string& name) { played += name + " "; });
  queue->Initialized();
  Run(0.35);
  // This call comes at 0.35 seconds, during Sleep, and begins the row anew: Sit at 0.35, Jump at
  // 0.45, Sleep at 0.65 and Sit at 0.95. The next Jump would be due at 1.05, after the test ends.
  queue->Initialized();  // once more, and still one after another
  Run(0.65);
  EXPECT_EQ(played, "Sit Jump Sleep Sit Jump Sleep Sit ");
}

TEST_F(MotionTest, TiltIsSmoothedAndTurnsTheObject) {
  Tilt::Set({0, 0, -1});
  auto* tilt = object->Add<TiltInput>();
  object->Add<RotateOnPlayerMoment>();
  Run(0.1);
  EXPECT_EQ(tilt->GetVertical(), 0);
  EXPECT_EQ(tilt->GetHorizontal(), 0);
  Tilt::Set({1, 0, 0});
  App::Step();
  // One step covers half the way from 0 to 1, so a sudden tilt arrives gradually.
  EXPECT_NEAR(tilt->getAcceleration().x, 0.5, 0.01);
  Run(5);
  EXPECT_NEAR(tilt->GetHorizontal(), 2.2, 0.01);
  // The angle is 90 times the horizontal value: 2.2 * 90 = 198.
  EXPECT_NEAR(object->Euler().z, 198, 1);
}

}  // namespace
