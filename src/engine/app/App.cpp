/*
 * Starts the game, drives it step by step and ends it. Run keeps the steps in pace with the clock
 * and calls Step, which lets the parts of the engine work one after another and draws towards the
 * end. The functions share one `state`: Pause and Resume change bits that Step looks at first, and
 * a wish to quit is only noted until Run looks between two steps. Start comes before the first
 * Step, since it names the main thread and fills the options.
 */
#include "engine/app/App.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/Window.h"
#include "engine/assets/Template.h"
#include "engine/base/Random.h"
#include "engine/base/Threads.h"
#include "engine/culture/DeviceClock.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/input/Typing.h"
#include "engine/physics/Body.h"
#include "engine/picture/ScreenPicture.h"
#include "engine/sound/Mixer.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Cover.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TestersPanel.h"
#include "engine/ui/TouchDispatcher.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

using engine::TaskRunner;
using engine::World;

namespace {

struct State {
  AppOptions options;
  bool running = false;
  // One bit for each reason; the game goes on when none is left.
  int pausedBy = 0;
  bool wantsToQuit = false;
  bool wantsToRestart = false;
  double fixedTime = 0;  // game time that the fixed steps have reached
  std::unique_ptr<engine::Window> window;
  bool isAnimating = false;
  bool isLate = false;    // the next step is due already, so that both share one picture
  bool isSpared = false;  // the last picture
};

Static<State> state;

void RunFixedSteps() {
  // The tiny addition makes up for rounding, so that a step that is just due isn't put off. If a
  // step were 0.02, going from 0 to 0.05 would run two, and the third would wait for 0.06.
  while (state->fixedTime + Time::fixedStep <= Time::Game() + 1e-9) {
    state->fixedTime += Time::fixedStep;
    Body::RunStep();
    World::Get().RunHook(engine::FixedStepHook);
  }
}

// While all moves slowly and no finger waits for an answer, every second picture is enough and spares the battery.
bool IsPictureSpared() {
  // As the last picture's mark is asked first, no two in a row are spared.
  state->isSpared = !state->isSpared && Touches::All().empty() && engine::ScreenPicture::Get().IsCalm();
  return state->isSpared;
}

void DrawPicture() {
  // The order counts: a late step returns before IsPictureSpared and so doesn't disturb the turns
  // of spared and shown pictures.
  if (!state->window || state->isLate || IsPictureSpared()) return;
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  picture.Refresh(engine::ScreenPicture::Patience::Hurry);
  state->window->Show(picture.Shown(), picture.TakeUnseen());
}

}  // namespace

void App::Start(AppOptions options) {
  Threads::ThisIsMain();
  state->options = std::move(options);
  state->running = true;
  // A fixed seed and a clock that moves with the steps let a run be repeated.
  if (state->options.handDriven) {
    DeviceClock::DriveByHand();
    Random::Seed(1);
  }
  if (!state->options.dataFolder.empty()) Preferences::Open(state->options.dataFolder + "/preferences.db");
  if (state->options.window) {
    // When this gives no window the game still runs, and DrawPicture returns at once.
    state->window = engine::Window::Open(state->options.title, state->options.width, state->options.height);
    if (state->window) state->window->SetIcon(state->options.contentFolder + "/icon.svg");
  }
  if (!state->options.contentFolder.empty()) engine::UseContentScenes();
}

AppOptions App::WithContent(AppOptions options) {
  namespace fs = std::filesystem;
  const fs::path program = fs::read_symlink("/proc/self/exe");
  // Climbs from the program to the root: for /a/b/game it looks in /a/b, /a and /. A content
  // folder without scenes.json that is passed on the way becomes madeFolder, and a later one
  // replaces an earlier.
  for (fs::path folder = program; folder.has_relative_path();) {
    folder = folder.parent_path();
    const fs::path content = folder / "content";
    if (fs::exists(content / "scenes.json")) {
      options.contentFolder = content;
      return options;
    }
    if (fs::exists(content)) options.madeFolder = content;
  }
  throw std::runtime_error("The game's content is missing: no folder above " + program.string() +
                           " holds content/scenes.json.");
}

// The order is part of the rules: whatever happens in a game of the same seed happens in the same step.
void App::Step(double real) {
  if (IsPaused()) {
    Time::PassPaused(real);
    // Compares the whole value and not one bit: once another reason joins the cover, neither the
    // cover nor the picture moves.
    if (state->pausedBy != ACover) return;
    Cover::RunPausedStep(real);
    return DrawPicture();
  }
  Time::Advance(real);
  DeviceClock::Advance(real);
  engine::Mixer::Get().Step(real);
  Touches::Sample();
  Keys::Sample();
  Cover::TakeBackKey();
  if (state->options.handDriven) Threads::AwaitErrands();
  Threads::RunHandedOver();
  World::Get().FinishLoads();
  World::Get().RunStarted();
  RunFixedSteps();
  engine::TouchDispatcher::RunStep();
  Typing::Deliver();
  Cover::RunStep(real);
  World::Get().RunHook(engine::FrameHook);
  TaskRunner::RunDue();
  state->isAnimating = true;
  Tween::RunStep();
  Animator::RunStep();
  SkeletonView::RunStep();
  ParticleSystem::RunStep();
  state->isAnimating = false;
  // Comes after the animations, so that whoever asks for a bone here finds it where this step has
  // put it.
  World::Get().RunHook(engine::LateFrameHook);
  // Stands before layout and drawing, so that what is doomed isn't in the picture; the second call
  // takes what the tasks at the end of the frame have doomed.
  World::Get().DestroyDoomed();
  engine::TestersPanel::RunStep();
  Layout::Force();
  World::Get().RunHook(engine::RectResizedHook);
  DrawPicture();
  TaskRunner::RunEndOfFrame();
  World::Get().DestroyDoomed();
  World::Get().FreeMemory();
  Preferences::EndStep();
}

void App::Run(double atMostSeconds) {
  using Clock = std::chrono::steady_clock;
  using Seconds = std::chrono::duration<double>;
  auto due = Clock::now();
  while (!WantsToQuit() && (atMostSeconds <= 0 || Time::Real() < atMostSeconds)) {
    const double late = Seconds(Clock::now() - due).count();
    if (late < 0) {
      std::this_thread::sleep_until(due);
      continue;
    }
    const bool hasStalled = late > 0.1;  // the steps that were missed are dropped
    state->isLate = !hasStalled && late >= Time::step;
    if (state->window) state->window->ReportEvents();
    // A small delay is made up by steps of the usual length without sleep between them. After more
    // than 0.1 seconds, say 0.3, a single step of 0.3 takes it all and the count begins anew.
    Step(hasStalled ? late : Time::step);
    if (hasStalled) due = Clock::now();
    due += std::chrono::duration_cast<Clock::duration>(Seconds(Time::step));
  }
}

bool App::HasWindow() { return state->window != nullptr; }

void App::Pause(PausedBy by) {
  const bool isFirst = !IsPaused();
  state->pausedBy |= by;
  // World, sound and input are stopped for the first reason; a further one just adds its bit.
  if (!isFirst) return;
  World::Get().Pause(true);
  Preferences::Save();
  engine::Mixer::Get().Pause(true);
  Touches::Cancel();
  Keys::ReleaseAll();
}

void App::Resume(PausedBy by) {
  if (!IsPaused()) return;
  state->pausedBy &= ~by;
  // With two reasons set, taking back one ends here, and taking back the other wakes sound and
  // world.
  if (IsPaused()) return;
  engine::Mixer::Get().Pause(false);
  World::Get().Pause(false);
}

bool App::IsPaused() { return state->pausedBy != 0; }
void App::LowMemory() { LowMemoryWarned->Raise(); }
void App::AskToQuit() { state->wantsToQuit = true; }
bool App::WantsToQuit() { return state->wantsToQuit; }
// Sets both, since Run ends for the wish to quit and doesn't look at the other.
void App::AskToRestart() { state->wantsToQuit = state->wantsToRestart = true; }
bool App::WantsToRestart() { return state->wantsToRestart; }

void App::Quit() {
  World::Get().Quit();
  Threads::Finish();
  // Saved after the world and the threads have ended, so that what they still set on the way is
  // kept too.
  Preferences::Save();
  engine::ProcessState::Reset();
  Asset::DeleteAll();
}

bool App::IsAnimating() { return state->isAnimating; }
const AppOptions& App::Options() { return state->options; }
bool App::IsRunning() { return state->running; }
