/*
 * Checks three services that steer the game's flow: work handed over from other threads, nested
 * pauses and the back key. Real time matters throughout, as the dispatcher and the back key have
 * to go on while the time scale is 0. The fixture therefore steps the app at 60 steps per second.
 */
#include <gtest/gtest.h>

#include <thread>

#include "core/QivEscape.h"
#include "core/QivMainThreadDispatcher.h"
#include "core/time/TimeScalor.h"
#include "engine/app/App.h"
#include "engine/input/Keys.h"
#include "engine/world/Time.h"

namespace {

class FlowTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({}); }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    // Adding 0.5 rounds to the nearest step, so a product just below 39 still gives 39 steps.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
};

TEST_F(FlowTest, WorkOfOtherThreadsComesOneByOne) {
  const auto dispatcher = QivMainThreadDispatcher::Instance();
  Run(0.2);
  std::vector<double> times;
  QivMainThreadDispatcher::Pending failing;
  std::thread([&] {
    for (int i = 0; i < 3; i++) dispatcher->Enqueue([&] { times.push_back(Time::Real()); });
    // After join() the whole queue is filled before the next step, so the gaps measured come from
    // the dispatcher alone.
    failing = dispatcher->EnqueueAsync([] { throw std::runtime_error("no"); });
  }).join();
  // An empty function must do no harm to the queue.
  dispatcher->Enqueue(std::function<void()>());
  Time::SetScale(0);
  Run(1);
  ASSERT_EQ(times.size(), 3u);
  EXPECT_GE(times[1] - times[0], 0.099);
  EXPECT_GE(times[2] - times[1], 0.099);
  EXPECT_TRUE(failing.IsDone());
  EXPECT_THROW(failing.Result(), std::runtime_error);
}

TEST_F(FlowTest, NestedPausesGiveBackWhatTheyFound) {
  const auto time = TimeScalor::Instance();
  time->SetAnimationSpeed(1.5f);
  EXPECT_EQ(Time::Scale(), 1);
  time->IstimeScalingEnable = true;
  // Set again because the first call, made while scaling was off, had no effect.
  time->SetAnimationSpeed(1.5f);
  time->StopTime();
  time->StopTime();
  // Pauses are counted: the first of two starts leaves time stopped, the second brings back 1.5.
  // One start too many gives the normal speed 1.
  time->StartTime();
  EXPECT_EQ(Time::Scale(), 0);
  time->StartTime();
  EXPECT_EQ(Time::Scale(), 1.5f);
  time->StartTime();
  EXPECT_EQ(time->CurrentTimeScale(), 1);
}

class Closer : public Component, public IEscape {
 public:
  int closed = 0;
  void Escaped() override { closed++; }
};

TEST_F(FlowTest, TheBackKeyReachesTheNewestHandler) {
  const auto escape = QivEscape::Instance();
  auto* below = GameObject::Create("below")->Add<Closer>();
  auto* above = GameObject::Create("above")->Add<Closer>();
  escape->Add(below);
  escape->Add(above);
  // Pressed once and not released, the key goes on reaching the newest handler, at intervals.
  Keys::Press(Key::Back);
  Run(0.5);
  EXPECT_EQ(above->closed, 0);  // the first 0.6 s after the start
  Run(0.2);
  EXPECT_EQ(above->closed, 1);
  escape->Remove(above);
  Run(0.65);
  EXPECT_EQ(below->closed, 1);
  Time::SetScale(0);  // as in a dialog
  // Disable() blocks the key for about ten seconds of real time: nothing after 9.9 s, one call by
  // 10.7 s.
  escape->Disable();
  Run(9.9);
  EXPECT_EQ(below->closed, 1);
  Run(0.8);
  EXPECT_EQ(below->closed, 2);
}

}  // namespace
