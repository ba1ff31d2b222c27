/*
 * Checks the life of components, tasks and tweens against an App that is moved on step by step.
 * Witness writes its hooks into one shared string, so the order of calls across several objects
 * can be compared as text. Told hands the string over and empties it, so a check sees what
 * happened since the last one. Make builds objects that are switched off, and the tests activate
 * them when they are ready to listen.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/world/Scenes.h"
#include "engine/world/Tween.h"

namespace {

// TearDown clears this before App quits, so hooks that run during the shutdown write nothing.
std::string* worldStory;

// Writes down what happens to it and does in each hook what the test has asked for.
class Witness : public Component {
 public:
  static void Describe(Members<Witness>& members);
  std::string mark = "w";
  Ref<GameObject> friendObject;
  int runtime = 0;
  std::function<void(const std::string&)> react;

  // Writes first and reacts afterwards, so whatever a reaction sets off stands in the story behind
  // the hook that caused it.
  void Say(const std::string& what) {
    if (worldStory) *worldStory += mark + ":" + what + " ";
    if (react) react(what);
  }

 private:
  void OnCreated() override { Say("created"); }
  void OnEnabled() override { Say("enabled"); }
  void OnStarted() override { Say("started"); }
  void OnFrame() override { Say("frame"); }
  void OnDisabled() override { Say("disabled"); }
  void OnDestroyed() override { Say("destroyed"); }
  void OnPaused(bool paused) override { Say(paused ? "paused" : "resumed"); }
  void OnQuitting() override { Say("quitting"); }
};

// runtime is not named here, and the copy test relies on that: a copy gets mark and friendObject
// but starts with runtime 0.
COMPONENT(Witness, Component) { FIELDS(mark, friendObject); }

class WorldTest : public testing::Test {
 protected:
  void SetUp() override {
    worldStory = &told;
    App::Start({});
  }
  void TearDown() override {
    worldStory = nullptr;
    App::Quit();
  }
  std::string Told() { return std::exchange(told, ""); }
  Witness* Make(const std::string& mark, GameObject* parent = nullptr) {
    auto* object = GameObject::Create(mark, parent);
    // Off before Add, so that no hook speaks before mark is set.
    object->SetActive(false);
    auto* witness = object->Add<Witness>();
    witness->mark = mark;
    return witness;
  }
  std::string told;
};

TEST_F(WorldTest, HooksFollowActivation) {
  Witness* a = Make("a");
  Witness* b = Make("b", a->gameObject);
  // The child's own switch is on now, but its parent is still off, so no hook may run yet.
  b->gameObject->SetActive(true);
  EXPECT_EQ(Told(), "");
  a->gameObject->SetActive(true);
  EXPECT_EQ(Told(), "a:created a:enabled b:created b:enabled ");
  a->gameObject->SetActive(true);
  EXPECT_EQ(Told(), "");
  // Started waits for the first step, and both objects are started before either gets its frame.
  App::Step();
  EXPECT_EQ(Told(), "a:started b:started a:frame b:frame ");
  a->gameObject->SetActive(false);
  App::Step();
  EXPECT_EQ(Told(), "a:disabled b:disabled ");
  // Both are disabled already, so their end brings no second disabled.
  a->gameObject->Destroy();
  App::Step();
  EXPECT_EQ(Told(), "a:destroyed b:destroyed ");
}

TEST_F(WorldTest, AHookMaySwitchItsOwnObjectOff) {
  Witness* a = Make("a");
  Witness* second = a->gameObject->Add<Witness>();
  second->mark = "s";
  a->react = [a](const std::string& what) {
    if (what == "created") a->gameObject->SetActive(false);
  };
  a->gameObject->SetActive(true);
  EXPECT_EQ(Told(), "a:created ");
  // The first try stopped inside a's created, before s was created and before either was enabled.
  // This one makes up for what is missing and does not repeat a's created.
  a->gameObject->SetActive(true);
  EXPECT_EQ(Told(), "s:created a:enabled s:enabled ");
}

TEST_F(WorldTest, DestroyedObjectsReadAsMissingAtOnce) {
  Witness* a = Make("a");
  a->gameObject->SetActive(true);
  const Ref<Witness> held = a;
  bool wentOn = false;
  a->react = [&](const std::string& what) {
    if (what != "frame") return;
    // The running lambda is stored in the component that is destroyed here and still has to reach
    // wentOn. The memory must therefore outlast the hook, although references read as empty at
    // once.
    a->gameObject->DestroyNow();
    EXPECT_FALSE(held);
    EXPECT_THROW(held->Say("x"), MissingReference);
    wentOn = true;
  };
  App::Step();
  EXPECT_TRUE(wentOn);
  EXPECT_EQ(Told(), "a:created a:enabled a:started a:frame a:disabled a:destroyed ");
}

TEST_F(WorldTest, CopiesPointIntoThemselvesAndStartFresh) {
  Witness* a = Make("a");
  Witness* child = Make("c", a->gameObject);
  Witness* outside = Make("o");
  a->friendObject = child->gameObject;
  child->friendObject = outside->gameObject;
  a->runtime = 5;
  GameObject* copy = GameObject::Copy(*a->gameObject);
  const auto copied = copy->Get<Witness>();
  EXPECT_EQ(copied->mark, "a");
  EXPECT_EQ(copied->runtime, 0);
  // A reference to an object inside the copied tree is turned to its counterpart in the copy,
  // while one that leads outside, like the child's, stays as it is.
  EXPECT_EQ(copied->friendObject, copy->Child(0));
  EXPECT_EQ(copy->Child(0)->Get<Witness>()->friendObject, outside->gameObject);
  EXPECT_EQ(Told(), "");
}

TEST_F(WorldTest, AnErrorEndsOnlyItsHook) {
  Witness* a = Make("a");
  Witness* b = Make("b");
  a->react = [](const std::string& what) {
    // The empty reference throws MissingReference out of a's frame hook. The step must log it and
    // still reach b.
    if (what == "frame") Ref<Witness>()->Say("x");
  };
  a->gameObject->SetActive(true);
  b->gameObject->SetActive(true);
  Told();
  App::Step();
  EXPECT_EQ(Told(), "a:started b:started a:frame b:frame ");
  EXPECT_NE(Log::Lines().back().text.find("MissingReference"), std::string::npos);
}

Task<int> Child(std::string* told) {
  *told += "child ";
  co_await NextFrame();
  *told += "child2 ";
  co_return 7;
}

Task<> Parent(std::string* told) {
  *told += "begin ";
  *told += std::to_string(co_await Child(told)) + " ";
  co_await Seconds(0);
  *told += "0s ";
  co_await Until([] { return true; });
  *told += "until ";
  co_await EndOfFrame();
  *told += "eof ";
}

TEST_F(WorldTest, TasksRunAtOnceToTheirFirstWait) {
  Witness* a = Make("a");
  EXPECT_FALSE(a->StartTask(Parent(&told)).IsRunning());
  EXPECT_EQ(Log::Lines().back().text, "Task not started because the object is inactive: a");
  a->gameObject->SetActive(true);
  Told();
  a->react = nullptr;
  // Silences the hooks, so that started and frame do not mix with the words of the tasks.
  worldStory = nullptr;
  TaskHandle task = a->StartTask(Parent(&told));
  EXPECT_EQ(Told(), "begin child ");
  // Child wakes from NextFrame and hands its 7 to Parent within the same step. Seconds(0) then
  // still waits for the next one, whereas Until with a true condition goes on without a step and
  // EndOfFrame comes at the end of the same step.
  App::Step();
  EXPECT_EQ(Told(), "child2 7 ");
  App::Step();
  EXPECT_EQ(Told(), "0s until eof ");
  EXPECT_FALSE(task.IsRunning());
  task = a->StartTask(Parent(&told));
  a->gameObject->SetActive(false);
  EXPECT_FALSE(task.IsRunning());
}

TEST_F(WorldTest, TweensEndExactlyAndVanishWithTheirObject) {
  auto* object = GameObject::Create("o");
  int completed = 0;
  // OutBack shoots past its target on the way, so the exact position at the end is worth a check.
  // The 0.1 seconds take six steps: the one that also runs Call, four in the loop and a last one.
  Tween::Move(object, {1, 2, 3}, 0.1f).Ease(Easing::OutBack).OnComplete([&] { completed++; });
  Tween::Call(0, [&] { told += "now "; });
  EXPECT_EQ(Told(), "");
  App::Step();
  EXPECT_EQ(Told(), "now ");
  for (int i = 0; i < 4; i++) App::Step();
  EXPECT_EQ(completed, 0);
  App::Step();
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(object->Position(), (Vector3{1, 2, 3}));
  Tween::Move(object, {}, 0.1f).OnComplete([&] { completed++; });
  // Ten steps would be enough to finish the second tween, so completed would become 2 if it
  // outlived its object.
  object->DestroyNow();
  for (int i = 0; i < 10; i++) App::Step();
  EXPECT_EQ(completed, 1);
}

}  // namespace
