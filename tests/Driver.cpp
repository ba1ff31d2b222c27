/*
 * Runs the app by hand, step by step, and turns what a test asks for into touches, keys and clock
 * changes. A path is looked up in the live object tree, ReachOf probes points of the screen until
 * one hits the object, and AwaitPlace steps the game until that place is at rest, or throws.
 * App::Step is called in Driver::Step alone, which also calls afterEachStep and carries out a
 * restart that the app asks for. The setup and the data folders belong to the driver and outlive
 * each run of the app, so a restart finds what was stored.
 */
#include "Driver.h"

#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/culture/DeviceClock.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Graphic.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/MovingPanels.h"
#include "engine/ui/Pointer.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"

namespace {

// Tests read English texts, whatever this machine speaks.
[[maybe_unused]] const int english = setenv("LANG", "C", 1);

// Eats the path from its end while climbing the parents: "Panel/Close" needs an object named Close
// whose parent is named Panel.
bool EndsWith(const GameObject& object, std::string_view path) {
  const GameObject* at = &object;
  while (at && path.ends_with(at->Name())) {
    path.remove_suffix(at->Name().size());
    if (path.empty()) return true;
    // Names must match whole: an object named Close leaves "My" of "MyClose", which ends in no
    // slash, and so is no match.
    if (path.back() != '/') return false;
    path.remove_suffix(1);
    at = at->Parent();
  }
  return false;
}

// The objects whose path ends with these names, in the order of the tree.
void Collect(GameObject& object, const std::string& path, std::vector<GameObject*>& found) {
  if (EndsWith(object, path)) found.push_back(&object);
  for (GameObject* child : object.Children()) Collect(*child, path, found);
}

std::vector<GameObject*> FindAll(const std::string& path) {
  std::vector<GameObject*> found;
  for (GameObject* root : Scenes::Roots()) Collect(*root, path, found);
  return found;
}

Rect BoundsOf(const GameObject& object) {
  if (object.IsRect()) return object.OwnRect();
  const Ref<Graphic> graphic = object.Get<Graphic>();
  return graphic ? graphic->Bounds() : Rect();
}

Camera* CameraOf(const GameObject& object) {
  const Ref<Canvas> canvas = Canvas::Of(object);
  return canvas ? canvas->ShownBy() : Camera::Main().Get();
}

// The share counts from the lower bound of each side: with x = -100 and a width of 200, a share of
// 0.2 gives -60.
Vector2 ScreenPoint(const GameObject& object, Vector2 share) {
  const Rect bounds = BoundsOf(object);
  const Vector2 local{bounds.x + bounds.width * share.x, bounds.y + bounds.height * share.y};
  return Vector2(CameraOf(object)->WorldToScreen(object.WorldPoint(local)));
}

// The middle first, then places towards the edges: a widget may be covered in part.
constexpr Vector2 tries[] = {{0.5f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}, {0.2f, 0.5f}, {0.8f, 0.5f},
                             {0.1f, 0.1f}, {0.9f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}};

struct Reach {
  Vector2 at;
  std::string problem;  // empty when a finger gets there
  bool isMoving = false;
  Ref<GameObject> object = {};
};

Reach ReachOf(GameObject& object) {
  const std::string name = object.Path();
  if (!object.IsActiveInTree()) return {{}, name + " is not active"};
  if (const Ref<Selectable> widget = object.Get<Selectable>(); widget && !widget->IsInteractable()) {
    return {{}, name + " is not interactable"};
  }
  // ScreenPoint dereferences the camera, so this is settled before the first place is tried.
  if (!CameraOf(object)) return {{}, name + " is shown by no camera"};
  const Rect screen{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  // Remains the answer only if no place lies on the screen. Otherwise each miss overwrites it, and
  // the last one tells the problem.
  std::string problem = name + " is off the screen";
  for (const Vector2 share : tries) {
    const Vector2 at = ScreenPoint(object, share);
    if (!screen.Contains(at)) continue;
    const Ref<GameObject> hit = Pointer::ObjectAt(at);
    // A hit on something inside the object counts as well, so a button's own label doesn't cover
    // it.
    if (hit && hit->IsBelow(object)) {
      // Marked apart from the other problems, because this one may pass by waiting, which
      // AwaitPlace does.
      if (MovingPanels::Hold(*hit)) return {at, name + " is still moving", true};
      return {at, {}, false, &object};
    }
    problem = name + (hit ? " is covered by " + hit->Path() : " takes no touches");
  }
  return {{}, problem};
}

// Most of the tree is switched off at any time, and nothing there can be tapped.
bool HoldsTappable(GameObject& object, const std::string& path) {
  if (!object.IsActive()) return false;
  if (EndsWith(object, path) && ReachOf(object).problem.empty()) return true;
  return std::ranges::any_of(object.Children(), [&](GameObject* child) { return HoldsTappable(*child, path); });
}

// Of several objects with the path the first that can be reached.
Reach ReachOf(const std::string& path) {
  Reach reach{{}, "there is no object \"" + path + "\""};
  for (GameObject* object : FindAll(path)) {
    const Reach next = ReachOf(*object);
    if (next.problem.empty()) return next;
    // A moving object is kept as the answer over other failures, since waiting may still help.
    // Otherwise the last object that is active in the tree wins, and an inactive one replaces just
    // the first text, so the error names the likeliest candidate.
    if (reach.isMoving) continue;
    if (object->IsActiveInTree() || reach.problem.starts_with("there is no")) reach = next;
  }
  return reach;
}

Reach ReachOf(const Ref<GameObject>& object) { return object ? ReachOf(*object) : Reach{{}, "the object is gone"}; }

// A calm player lets a panel come to rest.
template <class Wanted>
Reach AwaitPlace(const Wanted& wanted, Driver& game) {
  Reach reach = ReachOf(wanted);
  // Gives up after 60 steps with the problem last seen. The search is repeated after each step, as
  // a path may lead to another object by then.
  for (int steps = 0; reach.isMoving && steps < 60; steps++) {
    game.Step();
    reach = ReachOf(wanted);
  }
  if (!reach.problem.empty()) throw std::runtime_error(reach.problem);
  return reach;
}

}  // namespace

Driver::Driver() : Driver(Setup()) {}

Driver::Driver(Setup wanted) : setup(std::move(wanted)) {
  if (setup.data.empty()) setup.data = ownData[0].Path();
  firstData = setup.data;
  // Settled once from the first device's folder. SwitchDevice changes setup.data alone and so
  // stays with the same servers.
  if (setup.shared.empty()) setup.shared = firstData + "/shared";
  Log::EchoToConsole(false);
  Start();
}

Driver::~Driver() {
  if (App::IsRunning()) App::Quit();
}

void Driver::Start() {
  AppOptions options = App::WithContent();
  if (!setup.content.empty()) {
    options.contentFolder += "/../" + setup.content;
    options.madeFolder.clear();
  }
  options.width = setup.width;
  options.height = setup.height;
  options.dataFolder = setup.data;
  options.sharedFolder = setup.shared;
  options.handDriven = true;
  App::Start(options);
  // Comes after the app's start but before the scene is loaded, so a date set here already holds
  // while the scene loads.
  if (setup.prepare) setup.prepare();
  const SceneLoad load = Scenes::Load(setup.firstScene);
  RunUntil([&] { return load.IsDone(); });
  if (load.HasFailed()) throw std::runtime_error("the first scene can't be loaded: " + ReadLog());
}

void Driver::Quit() { App::Quit(); }

void Driver::Restart() {
  Restart([] {});
}

void Driver::KillAndRestart() {
  const TestFolder kept;
  // The copy is taken before the app quits. What quitting writes is then wiped and the copy put
  // back, so the next run finds the data as it was at this moment.
  kept.Keep(setup.data);
  Restart([&] {
    for (const auto& entry : std::filesystem::directory_iterator(setup.data)) std::filesystem::remove_all(entry);
    std::filesystem::copy(kept.Path(), setup.data, std::filesystem::copy_options::recursive);
  });
}

void Driver::SwitchDevice(int device) {
  // Set after the quit, so the old run ends on its own folder. The map makes a folder at the first
  // visit and finds it again later: going 0, 1, 0, 1 meets the data of device 1 again.
  Restart([&] { setup.data = device == 0 ? firstData : ownData[device].Path(); });
}

void Driver::Restart(const std::function<void()>& whenQuit) {
  const DateTime now = DeviceClock::UtcNow();
  const TimeSpan zone = DeviceClock::ZoneOffset(now);
  if (App::IsRunning()) App::Quit();
  whenQuit();
  // The old date and zone are set first, so a prepare of the test that sets a date has the last
  // word.
  const auto prepare = [&, first = setup.prepare] {
    DeviceClock::Set(now);
    DeviceClock::SetZone(zone);
    if (first) first();
  };
  // The wrapper refers to locals of this call, so it serves for this one start and the test's own
  // prepare is put back afterwards. Left in place, it would be wrapped again by the next restart.
  const auto kept = std::exchange(setup.prepare, prepare);
  Start();
  setup.prepare = kept;
}

void Driver::Step(int steps) {
  for (int i = 0; i < steps; i++) {
    App::Step();
    if (afterEachStep) afterEachStep();
    // Starting again runs steps of its own until the first scene is there. They come on top of the
    // steps asked for.
    if (App::WantsToRestart()) Restart();
  }
}

// Rounds up to whole steps: if a step took 0.02 s, 0.51 s would make 25.5 and so 26 steps. The
// tiny tolerance keeps a rounding error just above a whole number from adding another.
void Driver::Run(double seconds) { Step(static_cast<int>(std::ceil(seconds / Time::step - 1e-6))); }

void Driver::RunUntil(const std::function<bool()>& condition, double atMostSeconds, std::source_location from) {
  // The condition is tested before the time left, so it may still come true with the last step.
  // With 0 seconds it is tested once and no step is run.
  for (double left = atMostSeconds; !condition(); left -= Time::step) {
    if (left <= 0) {
      throw std::runtime_error(std::string(from.file_name()) + ":" + std::to_string(from.line()) +
                               ": what is waited for there did not happen. The log: " + ReadLog());
    }
    Step();
  }
}

bool Driver::CanTap(const std::string& path) const {
  return std::ranges::any_of(Scenes::Roots(), [&](GameObject* root) { return HoldsTappable(*root, path); });
}

bool Driver::CanTap(GameObject& object) const { return ReachOf(object).problem.empty(); }

void Driver::Tap(const std::string& path) {
  const Reach reach = AwaitPlace(path, *this);
  // Set before the tap takes its steps, so that afterEachStep already finds it.
  tapped = reach.object;
  Tap(reach.at);
}

void Driver::Tap(GameObject& object) {
  tapped = &object;
  Tap(PlaceOf(object));
}

// Takes no step, so it can be called from within afterEachStep without nesting steps. Unlike Tap
// it neither waits nor throws.
void Driver::Touch(GameObject& object) {
  Touches::Press(ReachOf(object).at);
  Touches::Release();
}

Vector2 Driver::PlaceOf(GameObject& object) { return AwaitPlace(Ref<GameObject>(&object), *this).at; }

void Driver::Tap(Vector2 at) {
  Touches::Press(at);
  Touches::Release();
  Step(2);
}

void Driver::Hold(const std::string& path, double seconds) {
  Touches::Press(AwaitPlace(path, *this).at);
  Run(seconds);
  Touches::Release();
  Step();
}

void Driver::Drag(const std::string& path, const std::string& to, double seconds) {
  const Vector2 from = AwaitPlace(path, *this).at;
  // Looked up after the wait, whose steps may have moved or replaced the target.
  const Ref<GameObject> target = Find(to);
  Drag(from, ScreenPoint(*target, {0.5f, 0.5f}), seconds);
}

void Driver::Drag(Vector2 from, Vector2 to, double seconds) {
  Touches::Press(from);
  Step();
  // At least one move, so that even a drag shorter than a step arrives. The last share is exactly
  // 1: four steps go to 0.25, 0.5, 0.75 and 1 of the way.
  const int steps = std::max(1, static_cast<int>(seconds / Time::step));
  for (int i = 1; i <= steps; i++) {
    Touches::Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    Step();
  }
  Touches::Release();
  Step();
}

void Driver::PressBack() {
  Keys::Press(Key::Back);
  Keys::Release(Key::Back);
  Step(2);
}

void Driver::Pause() { App::Pause(); }
void Driver::Resume() { App::Resume(); }

void Driver::SetDate(DateTime utc) { DeviceClock::Set(utc); }
void Driver::MoveDate(TimeSpan by) { DeviceClock::Move(by); }
void Driver::SetZone(TimeSpan aheadOfUtc) { DeviceClock::SetZone(aheadOfUtc); }

Ref<GameObject> Driver::Find(const std::string& path) const {
  const auto found = FindAll(path);
  return found.empty() ? nullptr : found.front();
}

std::string Driver::ReadLog() {
  std::string text;
  for (const Log::Line& line : Log::Lines()) text += line.text + "\n";
  Log::Clear();
  return text;
}

void Driver::SavePicture(const std::string& file) { Screen::SavePng(file); }
