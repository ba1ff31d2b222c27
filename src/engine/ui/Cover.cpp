/*
 * Shows covers one at a time above the game and passes on the chosen button. Show puts them in a
 * queue whose first one is open; a button, the Back key or the end of the countdown leads to
 * Close, which removes it and opens the next or resumes the game. RunStep only counts time, while
 * RunPausedStep also reads touches and keys itself. With a script set, Show gets the answer from
 * it and opens no window.
 */
#include "engine/ui/Cover.h"

#include <deque>

#include "engine/app/App.h"
#include "engine/base/Threads.h"
#include "engine/input/Keys.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/TouchDispatcher.h"

using engine::Overlay;

namespace {

struct Asked {
  Cover cover;
  Cover::Answer answer;
};

struct State {
  std::deque<Asked> asked;  // the first one is open
  Ref<GameObject> window;
  Ref<Text> clock;
  double left = 0;  // of the countdown
  double rest = 0;  // until it takes an answer
  engine::TouchDispatcher touches;
  std::function<int(const Cover&)> script;
};

Static<State> state;

void Open();

// Needs an open cover, as it takes the first one without asking.
void Close(int button) {
  const Asked done = std::move(state->asked.front());
  state->asked.pop_front();
  if (state->window) state->window->DestroyNow();
  // The task holds its own copy of the answer, since `done` ends with this call.
  Threads::OnMain([answer = done.answer, button] {
    if (answer) answer(button);
  });
  // The pause isn't lifted between two covers; Open settles it for the next one.
  if (!state->asked.empty()) return Open();
  App::Resume(App::ACover);
}

void Choose(int button) {
  // Answers that come too early are dropped, so a tap already under way doesn't close a new cover.
  // The countdown calls Close directly and isn't held up.
  if (state->rest <= 0) Close(button);
}

void FillScreen(GameObject* window, const Cover& cover, float width, float height) {
  // The smaller share lets the picture fit both ways: 1080 by 1920 gives 60 and 64, so the unit is
  // 60 and the picture 840 wide.
  const float unit = std::min(width / 18, height / 30);
  const Rect picture{width / 2 - unit * 7, height / 2 - unit * 8, unit * 14, unit * 14};
  GameObject* card = Overlay::AddBox(window, picture, Overlay::accent)->gameObject;
  Overlay::AddText(card, {unit, unit, unit * 12, unit * 12}, cover.title, unit * 2.6f, Color::White());
  Overlay::AddText(window, {unit, height / 2 + unit * 7, width - unit * 2, unit * 3}, cover.message, unit,
                   Overlay::ink);
  state->clock = Overlay::AddText(window, {unit, unit, unit * 2, unit * 2}, "", unit * 1.4f, Overlay::ink);
  const Rect corner{width - unit * 3, unit, unit * 2, unit * 2};
  Overlay::AddButton(window, corner, "×", unit * 1.8f)->onClick.Add([] { Choose(0); });
}

void ShowPanel(GameObject* window, const Cover& cover, float width, float height) {
  const float unit = width / 18;
  const float rows = static_cast<float>(cover.buttons.size());
  // Two buttons give 12.8 units: the second row starts at 10 and ends at 12, which leaves 0.8
  // below it.
  const float panelHeight = unit * (8 + rows * 2.4f);
  const Rect place{unit * 2, (height - panelHeight) / 2, unit * 14, panelHeight};
  GameObject* panel = Overlay::AddBox(window, place, Overlay::paper)->gameObject;
  Overlay::AddText(panel, {unit, unit * 0.6f, unit * 12, unit * 1.8f}, cover.title, unit * 1.2f, Overlay::ink);
  Overlay::AddText(panel, {unit, unit * 2.6f, unit * 12, unit * 3.6f}, cover.message, unit * 0.8f, Overlay::ink);
  state->clock = Overlay::AddText(panel, {unit, unit * 6, unit * 12, unit * 1.4f}, "", unit, Overlay::accent);
  for (int i = 0; i < cover.buttons.Count(); i++) {
    const Rect row{unit * 2, unit * (7.6f + static_cast<float>(i) * 2.4f), unit * 10, unit * 2};
    // The index is copied into the handler, as the loop is over when the tap comes; it is also the
    // number that the answer receives.
    Overlay::AddButton(panel, row, cover.buttons[i], unit)->onClick.Add([i] { Choose(i); });
  }
}

void Open() {
  const Cover& cover = state->asked.front().cover;
  const auto width = static_cast<float>(Screen::Width());
  const auto height = static_cast<float>(Screen::Height());
  const Color behind = cover.fillsScreen ? Overlay::paper : Color{0, 0, 0, 0.6f};
  GameObject* window = Overlay::AddBox(Overlay::Root(), {0, 0, width, height}, behind, false)->gameObject;
  (cover.fillsScreen ? FillScreen : ShowPanel)(window, cover, width, height);
  state->window = window;
  state->left = cover.countdown;
  state->rest = 0.5;
  if (cover.pausesGame) {
    App::Pause(App::ACover);
  } else {
    // The cover before this one may have paused the game, and Close left that as it was.
    App::Resume(App::ACover);
  }
}

}  // namespace

void Cover::Show(Cover cover, Answer answer) {
  if (state->script) {
    const int button = state->script(cover);
    // Even a scripted answer goes through OnMain, like that of a real cover.
    Threads::OnMain([answer, button] {
      if (answer) answer(button);
    });
    return;
  }
  state->asked.push_back({std::move(cover), std::move(answer)});
  // Later covers wait until Close reaches them.
  if (state->asked.size() == 1) Open();
}

bool Cover::IsOpen() { return !state->asked.empty(); }
void Cover::AnswerBy(std::function<int(const Cover&)> script) { state->script = std::move(script); }

void Cover::RunStep(double real) {
  if (!IsOpen()) return;
  // Counted before the return below, because covers without a countdown need it too.
  state->rest -= real;
  if (state->asked.front().cover.countdown <= 0) return;
  state->left -= real;
  // Nothing may follow Close here: the queue may be empty or begin with another cover.
  if (state->left <= 0) return Close(timeUp);
  // Rounded up, so 2.3 seconds show as 3 and 0 is never shown.
  if (state->clock) state->clock->text = std::to_string(static_cast<int>(std::ceil(state->left)));
}

void Cover::TakeBackKey() {
  if (!IsOpen() || !Keys::WasPressed(Key::Back)) return;
  // Used up even when the cover must be answered by a button or is still too new, so the key
  // doesn't reach what lies behind.
  Keys::Use(Key::Back);
  const Cover& cover = state->asked.front().cover;
  if (cover.fillsScreen) return Choose(0);
  // Back counts as the last button.
  if (!cover.mustChoose && !cover.buttons.empty()) Choose(cover.buttons.Count() - 1);
}

void Cover::RunPausedStep(double real) {
  Touches::Sample();
  Keys::Sample();
  // Touches and keys come before the time, so an answer in the last step wins over the countdown.
  // Each of these calls may close the cover, which is why the next ones ask IsOpen again.
  state->touches.Run();
  TakeBackKey();
  RunStep(real);
}
