/*
 * Turns reports about fingers into touches whose phases each stand for a step. Press, Move,
 * Release and Cancel only queue what happened. Sample removes the touches that are over, sets the
 * others to Stationary and applies the queue. A report that Apply refuses stays for a later step,
 * and so do that finger's later ones, while other fingers go on.
 */
#include "engine/input/Touches.h"

#include <deque>
#include <optional>

#include "engine/base/ProcessState.h"

namespace {

struct TouchReport {
  enum Kind : int { Press, Move, Release, Cancel } kind;
  int finger;
  Vector2 position;
};

struct State {
  std::deque<TouchReport> reports;
  List<Touch> touches;
  bool multiTouch = true;
  Vector2 pointer;
};

Static<State> state;

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

Touch* Find(int finger) {
  for (Touch& touch : state->touches) {
    if (touch.index == finger) return &touch;
  }
  return nullptr;
}

// Applies a report unless its finger has already got a phase in this step that has to be seen first.
bool Apply(const TouchReport& report, std::vector<int>& settled) {
  Touch* touch = Find(report.finger);
  const bool isSettled = std::find(settled.begin(), settled.end(), report.finger) != settled.end();
  switch (report.kind) {
    case TouchReport::Press:
      if (touch && !IsOver(*touch) && !isSettled) {  // its release never came
        touch->phase = TouchPhase::Cancelled;
        settled.push_back(report.finger);
      }
      // The old touch is over but still listed in this step; the next Sample removes it, and then
      // this press begins a new one.
      if (touch) return false;
      // While the first finger is down, another's press is dropped for good; if the first has just
      // ended, the press waits for the list to empty.
      if (!state->multiTouch && !state->touches.empty()) return !IsOver(state->touches[0]);
      state->touches.push_back({report.finger, report.position, {}, TouchPhase::Began, false});
      settled.push_back(report.finger);
      return true;
    case TouchReport::Move:
      if (!touch) return true;
      if (isSettled) return false;
      // Several moves in one step add up, so movement spans the whole way since the step before.
      touch->movement += report.position - touch->position;
      touch->position = report.position;
      touch->phase = TouchPhase::Moved;
      return true;
    default:
      if (!touch) return true;
      // A press, a move and a release reported together take three steps: Began, Moved, Ended.
      if (isSettled || touch->phase == TouchPhase::Moved) return false;
      touch->phase = report.kind == TouchReport::Release ? TouchPhase::Ended : TouchPhase::Cancelled;
      settled.push_back(report.finger);
      return true;
  }
}

}  // namespace

const List<Touch>& Touches::All() { return state->touches; }
void Touches::SetMultiTouch(bool on) { state->multiTouch = on; }

bool Touches::WasPressed() { return IsAny() && state->touches[0].phase == TouchPhase::Began; }
bool Touches::WasReleased() { return IsAny() && IsOver(state->touches[0]); }
Vector2 Touches::Pointer() { return state->pointer; }

void Touches::Press(Vector2 position, int finger) { state->reports.push_back({TouchReport::Press, finger, position}); }
void Touches::Move(Vector2 position, int finger) { state->reports.push_back({TouchReport::Move, finger, position}); }
void Touches::Release(int finger) { state->reports.push_back({TouchReport::Release, finger, {}}); }

void Touches::Cancel() {
  // Presses still in the queue are forgotten and never become touches.
  state->reports.clear();
  for (const Touch& touch : state->touches) state->reports.push_back({TouchReport::Cancel, touch.index, {}});
}

void Touches::Sample() {
  State& now = *state;
  // Touches that are over have been seen for one step by now, and removing them frees their
  // fingers for a new press.
  std::erase_if(now.touches, IsOver);
  for (Touch& touch : now.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.movement = {};
  }
  std::vector<int> settled;
  std::vector<int> waiting;  // a finger's later reports stay behind its earlier ones
  std::erase_if(now.reports, [&](const TouchReport& report) {
    if (std::find(waiting.begin(), waiting.end(), report.finger) != waiting.end()) return false;
    if (Apply(report, settled)) return true;
    waiting.push_back(report.finger);
    return false;
  });
  // Without a touch the pointer keeps its last place.
  if (!now.touches.empty()) now.pointer = now.touches[0].position;
}

Touch& Touches::Change(int place) { return state->touches.at(static_cast<size_t>(place)); }
