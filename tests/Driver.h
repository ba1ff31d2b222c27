#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <source_location>
#include <string>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/base/Object.h"
#include "engine/culture/DateTime.h"
#include "engine/world/GameObject.h"

// Plays from outside, as a person with a phone does, with clocks that only the test moves:
//   Driver game;
//   game.RunUntil([&] { return game.CanTap("Play"); });
//   game.Tap("Play");
//   game.Run(2);
//   game.Restart();
// Objects are named by their path or by its last parts: "Panel/Close" is the button of the popup that is open. What
// cannot be done throws an error that says why, and so fails the test.
class Driver {
 public:
  struct Setup {
    // The whole game, unless another folder of the project is named, such as "tests/engine/data".
    std::string content = {};
    // What the device keeps. None is a fresh folder that goes with the driver.
    std::string data = {};
    // What the servers keep. None is a folder in the data of the first device.
    std::string shared = {};
    int width = 720, height = 1280;
    int firstScene = 0;
    // Runs before the first step: settings of the platform and of outside services.
    std::function<void()> prepare = {};
  };

  Driver();
  explicit Driver(Setup setup);
  ~Driver();
  Driver(const Driver&) = delete;

  void Step(int steps = 1);
  void Run(double seconds);
  // Steps until the condition holds; it is tested at once, then after each step.
  void RunUntil(const std::function<bool()>& condition, double atMostSeconds = 30,
                std::source_location from = std::source_location::current());

  // A finger reaches what is active, wide enough, not covered, at rest and, when it is a button, interactable.
  bool CanTap(const std::string& path) const;
  bool CanTap(GameObject& object) const;
  // These wait for a panel that still moves.
  void Tap(const std::string& path);
  void Tap(GameObject& object);
  void Hold(const std::string& path, double seconds);
  // The pixel where a finger reaches it.
  Vector2 PlaceOf(GameObject& object);
  // To the middle of another object, whatever covers that.
  void Drag(const std::string& path, const std::string& to, double seconds = 0.3);
  // The same at places of the screen, in pixels from its lower left corner.
  void Tap(Vector2 at);
  void Drag(Vector2 from, Vector2 to, double seconds = 0.3);
  void PressBack();

  void Pause();
  void Resume();
  void Quit();
  // Quits and starts again on what the device keeps.
  void Restart();
  // The same without what the game stores only when it quits.
  void KillAndRestart();
  // Quits and starts on another device, at the same date and with the same servers. Device 0 is the first one; any
  // other is new until it was played on.
  void SwitchDevice(int device);

  // Becomes a player who has seen all that would greet him on the map by itself; Greetings.cpp has a row for each. The
  // test of such a feature lets it greet before that.
  void SeeGreetings();
  void LetGreet(const std::string& name);

  void SetDate(DateTime utc);
  void MoveDate(TimeSpan by);
  void SetZone(TimeSpan aheadOfUtc);

  // The first of that path, active or not; missing when there is none.
  Ref<GameObject> Find(const std::string& path) const;
  template <class T>
  Ref<T> Get(const std::string& path) const {
    const Ref<GameObject> found = Find(path);
    return found ? found->Get<T>() : nullptr;
  }

  // For whoever watches the game or breaks in.
  std::function<void()> afterEachStep;
  Ref<GameObject> tapped;          // the last one
  void Touch(GameObject& object);  // in the next step

  // The lines since the last call, of all kinds.
  std::string ReadLog();
  // For people to look at.
  void SavePicture(const std::string& file);

 private:
  void Start();
  void Restart(const std::function<void()>& whenQuit);

  Setup setup;
  std::string firstData;
  std::map<int, TestFolder> ownData;  // by device
  std::set<std::string> welcome;
};
