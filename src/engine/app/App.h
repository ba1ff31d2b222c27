#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/ProcessState.h"

struct AppOptions {
  bool window = false;  // without one nothing is drawn until a picture is asked for
  int width = 720;      // of the picture, in pixels; stays as it is until the end
  int height = 1280;
  std::string dataFolder = {};     // what the player's device keeps: preferences and caches
  std::string contentFolder = {};  // what was installed with the game
  std::string title = {};          // of the window
  std::string madeFolder = {};     // what the build has made of it, under the same names: sounds, level grids
  std::string sharedFolder = {};   // what the outside world knows, when several devices are to live in the same
  bool handDriven = false;         // clocks move only by steps and by a test's hand
};

// One run of the game, from its start to its end. A second one may follow in the same process.
class App {
 public:
  // Without a display there is no window either: the log says so, and the game runs all the same.
  static void Start(AppOptions options);
  static bool HasWindow();
  // Fills in the content folders that lie around this program.
  static AppOptions WithContent(AppOptions options = {});
  // One step of exactly 1/60 s; `real` is longer after a stall, and then only real time takes the whole of it.
  static void Step(double real = 1.0 / 60);
  // Steps until the game ends, in time with the clock of the machine. Seconds above 0 end it, paused or not.
  static void Run(double atMostSeconds = 0);

  // Between pause and resume no step runs. The window pauses the game while it is hidden, a cover while it is open; the
  // game hears of the first pause and of the last resume.
  enum PausedBy { TheWindow = 1, ACover = 2 };
  static void Pause(PausedBy by = TheWindow);
  static void Resume(PausedBy by = TheWindow);
  static bool IsPaused();
  static void LowMemory();
  // The game asks to end; it does before the next step.
  static void AskToQuit();
  static bool WantsToQuit();
  // The same, and whoever started the game starts it again.
  static void AskToRestart();
  static bool WantsToRestart();
  // Quitting hooks, then everything goes. What the preferences hold stays for the next start.
  static void Quit();

  // Whether what runs now was called by a tween, an animation or after a delay.
  static bool IsAnimating();
  static const AppOptions& Options();
  static bool IsRunning();

  static inline Static<Event<>> LowMemoryWarned;
};
