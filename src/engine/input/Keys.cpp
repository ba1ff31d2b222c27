/*
 * Turns key reports, which come at any time, into a state that stays the same for a whole step.
 * Press and Release note what happened, and Sample makes held and fresh of it for IsHeld and
 * WasPressed.
 */
#include "engine/input/Keys.h"

#include <array>

#include "engine/base/ProcessState.h"

namespace {

struct KeyState {
  bool down = false;     // as last reported
  bool pressed = false;  // since the last step
  bool held = false;     // in this step
  bool fresh = false;
  // Outlasts the step: it hides a key that is still down until it is released or pressed anew.
  bool used = false;
};

Static<std::array<KeyState, 3>> keys;

KeyState& StateOf(Key key) { return keys->at(static_cast<size_t>(key)); }

}  // namespace

bool Keys::IsHeld(Key key) { return StateOf(key).held; }
bool Keys::WasPressed(Key key) { return StateOf(key).fresh; }

void Keys::Press(Key key) {
  KeyState& state = StateOf(key);
  if (!state.down) state.pressed = true;  // a held key repeats itself
  state.down = true;
}

void Keys::Use(Key key) {
  StateOf(key).used = true;
  StateOf(key).held = StateOf(key).fresh = false;
}

void Keys::Release(Key key) { StateOf(key).down = false; }

void Keys::ReleaseAll() {
  for (KeyState& state : *keys) state = {};
}

void Keys::Sample() {
  for (KeyState& state : *keys) {
    state.fresh = std::exchange(state.pressed, false);
    // Comes before held is worked out, so that a new press counts even if the one before it was
    // used.
    if (state.fresh || !state.down) state.used = false;
    state.held = state.fresh || (state.down && !state.used);
  }
}
