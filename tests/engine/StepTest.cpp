/*
 * Drives the app step by step and compares what it does with a story told by the components
 * themselves. Teller adds a word to the running test's string in each of its callbacks, and tasks,
 * tweens and event handlers write into the same string, so one comparison checks both what
 * happened and in which order. Told hands the story over and empties it, which is why it is also
 * called just to drop the words of a preparation. The tests cover pauses, scene loads, events,
 * tasks, delays, destruction and calls from other threads.
 */
#include <gtest/gtest.h>

#include <thread>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"

// What the game may rely on in each step, seen from outside.
namespace {

// Points to the story of the running test. While it is null, tellers stay silent.
std::string* stepStory;

// Tells of everything that the step does to it.
class Teller : public Component {
 public:
  static void Describe(Members<Teller>& members);
  void Say(const std::string& what) {
    if (stepStory) *stepStory += what + " ";
  }
  void Tick() { Say("tick"); }

 private:
  void OnCreated() override { Say("created"); }
  void OnEnabled() override { Say("enabled"); }
  void OnStarted() override { Say("started"); }
  void OnFixedStep() override { Say("fixed"); }
  void OnFrame() override { Say("frame"); }
  void OnLateFrame() override { Say("late"); }
  void OnRectResized() override { Say("resized"); }
  void OnPaused(bool paused) override { Say(paused ? "paused" : "resumed"); }
  void OnDestroyed() override { Say("destroyed"); }
};
COMPONENT(Teller, Component) {}

class StepTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    stepStory = &told;
  }
  void TearDown() override {
    // Comes before Quit, so that whatever Quit still calls on a teller adds nothing.
    stepStory = nullptr;
    if (App::IsRunning()) App::Quit();
  }
  std::string Told() { return std::exchange(told, ""); }
  static void Run(double seconds) {
    // The 0.5 rounds to the nearest step, since a product such as 0.35 * 60 may come out just
    // below 21 and would be cut to 20.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
  std::string told;
};

// Runs up to the first co_await when it is started and goes on within later parts of the step. It
// destroys its own object last, so "destroyed" has to follow "end" in the same step.
Task<> TellTwice(Teller* teller) {
  co_await NextFrame();
  teller->Say("task");
  co_await EndOfFrame();
  teller->Say("end");
  teller->gameObject->Destroy();
}

TEST_F(StepTest, GoesThroughItsPartsInAFixedOrder) {
  auto* camera = GameObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->Add<Camera>();
  auto* canvas = GameObject::Create("Canvas");
  canvas->Add<Canvas>();
  auto* widget = GameObject::Create("Widget", canvas);
  widget->Add<Image>();
  widget->SetSize({400, 400});
  auto* teller = widget->Add<Teller>();
  widget->Add<EventTrigger>()->onPointerDown.Add([&] { teller->Say("touch"); });
  App::Step();
  EXPECT_EQ(Told(), "created enabled started frame late resized ");
  App::Step();
  Told();
  widget->SetSize({300, 300});
  // Even a delay of 0 waits for the step; otherwise "tween" would be dropped by the Told below.
  Tween::Call(0, [&] { teller->Say("tween"); });
  teller->StartTask(TellTwice(teller));
  // Destroyed before its first step, and yet it lives through that step up to the late frame.
  auto* doomed = GameObject::Create("Doomed")->Add<Teller>();
  doomed->gameObject->Destroy();
  Told();
  Touches::Press({360, 640});
  App::Step();
  // "started" and the first "destroyed" belong to the doomed teller, which doubles "fixed",
  // "frame" and "late". The new size is told only after those, and the task's end closes the step.
  EXPECT_EQ(Told(), "started fixed fixed touch frame frame task tween late late destroyed resized end destroyed ");
}

TEST_F(StepTest, AfterAStallGameTimeGoesOnWhereItWas) {
  const double game = Time::Game(), real = Time::Real();
  // The 0.7 seconds of the stall count for real time, while game time goes on by a single step.
  App::Step(0.7);
  EXPECT_NEAR(Time::Game() - game, Time::step, 1e-9);
  EXPECT_NEAR(Time::Real() - real, 0.7, 1e-9);
}

TEST_F(StepTest, NothingMovesDuringAPauseButRealTime) {
  auto* first = GameObject::Create("First")->Add<Teller>();
  GameObject::Create("Hidden")->Add<Teller>()->gameObject->SetActive(false);
  int ticks = 0;
  Tween::Call(0.1f, [&] { ticks++; });
  Run(0.05);
  Told();
  const double game = Time::Game();
  App::Pause();
  // Pauses aren't counted: the second one is not told, and one Resume ends both.
  App::Pause();
  for (int i = 0; i < 60; i++) App::Step();
  EXPECT_EQ(Time::Game(), game);
  EXPECT_EQ(ticks, 0);
  App::Resume();
  // One word each, because the hidden teller hears nothing of the pause and no frame came in
  // between.
  EXPECT_EQ(Told(), "paused resumed ");
  EXPECT_TRUE(first->IsRunning());
  // The call is due after 6 steps. 3 went by before the pause and 6 follow it, so it must have run
  // exactly once.
  Run(0.1);
  EXPECT_EQ(ticks, 1);
}

TEST_F(StepTest, AnotherSceneTakesThePlaceOfTheOldOne) {
  TestFolder content;
  content.Write("scenes.json", R"(["Map", "Level"])");
  content.Write("scenes/Level.json", R"({"Board": {"Teller": {}}})");
  content.Write("scenes/More.json", R"({"More": {}})");
  // The app from SetUp knows nothing of the content folder, so it makes way for one that does.
  App::Quit();
  App::Start({.contentFolder = content.Path(), .handDriven = true});
  GameObject::Create("Old")->Add<Teller>();
  GameObject::Create("Kept")->SurviveSceneLoads();
  Told();
  Scenes::Loaded->Add([&](const Scenes::LoadNotice& notice) {
    told += notice.name + " ";
    // An exception in this handler must neither fail the load nor keep ActiveChanged from being
    // raised after it.
    if (!notice.additive) throw std::runtime_error("a handler that fails");
  });
  Scenes::ActiveChanged->Add([&](const Scene& scene) { told += "now " + scene.name + " "; });
  // Only asks for the load. The old scene stays whole until the next step.
  const SceneLoad load = Scenes::Load(1);
  EXPECT_FALSE(load.IsDone());
  EXPECT_TRUE(Scenes::FindObject("Old"));
  App::Step();
  EXPECT_TRUE(load.IsDone());
  EXPECT_FALSE(load.HasFailed());
  EXPECT_EQ(Told(), "destroyed created enabled Level now Level started frame late resized ");
  // Scene 0 is "Map", which has no file. Its load fails without removing the objects that are
  // there, and the load behind it still takes place.
  const SceneLoad broken = Scenes::Load(0), more = Scenes::LoadMore("More");
  App::Step();
  EXPECT_TRUE(broken.HasFailed());
  EXPECT_FALSE(more.HasFailed());
  for (const char* name : {"Kept", "Board", "More"}) EXPECT_TRUE(Scenes::FindObject(name)) << name;
  EXPECT_EQ(Scenes::Active().name, "Level");
}

TEST_F(StepTest, EventsKnowTheirHandlersAndCallASnapshot) {
  auto* object = GameObject::Create("Object");
  auto* teller = object->Add<Teller>();
  Told();
  Event<> event;
  event.Add(teller, &Teller::Tick);
  event.Add([&] {
    told += "once ";
    event.Clear();
    event.Add([&] { told += "new "; });
  });
  event.Add(teller, &Teller::Tick);
  // The order shows which one went: without the first handler the story would be "once tick last".
  event.Remove(teller, &Teller::Tick);  // the last equal one
  event.Remove([] {});                  // an unknown one
  event.Add([&] { told += "last "; });
  // Goes through the handlers as they were at the start, so "last" is still called after Clear,
  // and "new" has to wait for the next Raise.
  event.Raise();
  EXPECT_EQ(Told(), "tick once last ");
  event.Raise();
  EXPECT_EQ(Told(), "new ");

  event.Add(teller, &Teller::Tick);
  object->SetActive(false);
  event.Raise();
  EXPECT_EQ(Told(), "new tick ");  // hidden objects still hear
  object->DestroyNow();
  Told();
  event.Add([] { throw std::runtime_error("no"); });
  event.Add([&] { told += "skipped "; });
  EXPECT_THROW(event.Raise(), std::runtime_error);
  // "tick" is missing because the destroyed teller's handler is no longer called. The exception
  // leaves Raise at once, and the handlers behind it are left out.
  EXPECT_EQ(Told(), "new ");
}

// Takes the text by value, because the task keeps its own copy over the wait. A reference would
// point to the caller's temporary, which is gone by then.
Task<> TellLater(std::string* told, std::string what) {
  co_await Seconds(0.1);
  *told += what + " ";
}

TEST_F(StepTest, TasksLastAsLongAsTheirKindSays) {
  // Silences the tellers, so that only the tasks write into the story.
  stepStory = nullptr;
  auto* object = GameObject::Create("Object");
  auto* owner = object->Add<Teller>();
  const auto start = [&] {
    owner->StartTask(TellLater(&told, "component's"));
    owner->StartOwnedTask(TellLater(&told, "owned"));
    StartFreeTask(TellLater(&told, "free"));
  };
  start();
  // Ends the component's task, while the owned one goes on with a hidden object. Destroy below
  // ends the owned one as well.
  object->SetActive(false);
  Run(0.2);
  EXPECT_EQ(Told(), "owned free ");
  object->SetActive(true);
  start();
  object->Destroy();
  Run(0.2);
  EXPECT_EQ(Told(), "free ");
}

TEST_F(StepTest, DelaysAreTheirOwnersAndKnowNothingOfEachOther) {
  auto* object = GameObject::Create("Object");
  auto* teller = object->Add<Teller>();
  object->SetActive(false);
  Told();
  teller->CallLater(teller, &Teller::Tick, 0.1f, 0.1f);
  Tween::Call(
      0.1f, [&] { told += "tween "; }, object);
  Tween::Call(0.1f, [&] { told += "real "; }).RealTime();
  // Takes away the one call that was given this object as its owner. The teller's own repeated
  // call stays, although it is on the same object.
  Tween::Cancel(object);
  Time::SetScale(0);
  // Game time stands still at scale 0, so only the call in real time comes due.
  Run(0.35);
  EXPECT_EQ(Told(), "real ");
  Time::SetScale(1);
  Run(0.35);
  // Due at 0.1, 0.2 and 0.3 seconds, even though the object is inactive.
  EXPECT_EQ(Told(), "tick tick tick ");
  teller->CancelCalls({teller, &Teller::Tick});
  Run(0.35);
  EXPECT_EQ(Told(), "");
}

TEST_F(StepTest, ObjectsGoAtTheirTimeAndSearchesSkipThemBefore) {
  auto* root = GameObject::Create("Root");
  auto* later = GameObject::Create("Later", root);
  later->Add<Teller>();
  later->Destroy(0.1f);
  EXPECT_TRUE(root->GetBelow<Teller>());
  // From here on searches pass over the object, but it stays a child until the step. A second
  // Destroy changes nothing.
  later->Destroy();
  later->Destroy();
  EXPECT_FALSE(root->GetBelow<Teller>());
  EXPECT_EQ(root->ChildCount(), 1);
  App::Step();
  EXPECT_EQ(root->ChildCount(), 0);
  const Ref<GameObject> timed = GameObject::Create("Timed");
  timed->Destroy(0.1f);
  Run(0.05);
  EXPECT_TRUE(timed);
  Run(0.1);
  EXPECT_FALSE(timed);
}

// Twenty workers at once, each with what any thread may do.
TEST_F(StepTest, OtherThreadsLogRaiseEventsTestRefsAndHandOver) {
  const Ref<GameObject> object = GameObject::Create("Object");
  Event<int> event;
  std::atomic<int> raised = 0, seen = 0;
  // One shared handler, so that each worker's Remove finds an equal to what some worker added, and
  // the event ends up empty.
  const Event<int>::Handler count([&](int by) { raised += by; });
  // Plain ints will do here: they aren't touched by the workers, only by what runs on the main
  // thread.
  int onMain = 0, linesTold = 0;
  const Action<const Log::Line&> listen([&](const Log::Line&) { linesTold++; });
  Log::Written().Add(listen);
  std::vector<std::thread> workers;
  for (int i = 0; i < 20; i++) {
    workers.emplace_back([&] {
      event.Add(count);
      event.Raise(0);
      event.Remove(count);
      seen += object ? 1 : 0;
      Log::Message("from a worker");
      Preferences::SetInt("worker", 1);
      Threads::OnMain([&] { onMain += Threads::IsMain() ? 1 : 0; });
    });
  }
  for (std::thread& worker : workers) worker.join();
  EXPECT_TRUE(event.IsEmpty());
  EXPECT_EQ(seen, 20);
  // Handed over functions wait for the step, even when their thread has already ended.
  EXPECT_EQ(onMain, 0);
  App::Step();
  EXPECT_EQ(onMain, 20);
  // Lines from workers are kept in the log but not told to the listeners.
  EXPECT_EQ(linesTold, 0);
  EXPECT_EQ(Log::Lines().back().text, "from a worker");
  // The listener refers to a local variable and would outlive it if it stayed in the log's event.
  Log::Written().Remove(listen);
}

}  // namespace
