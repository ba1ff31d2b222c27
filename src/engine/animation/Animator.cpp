/*
 * Advances two kinds of players once per step: animators, which move between states, and simple
 * clip players. Setters and Play on an animator just record what is wanted; its Step then enters a
 * state or advances the present one, and afterwards looks for an open exit. Events raised while a
 * clip advances can call back into the same component, so the steps check again what is playing
 * after each advance.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

using engine::ClipRun;

namespace {

Static<engine::HookList> animators;
Static<engine::HookList> players;

}  // namespace

COMPONENT(Animator, Component) {
  FIELDS(clips, speed);
  OPERATIONS(SetTrigger, Play, Stop);
}

void Animator::RunStep() {
  animators->Run("Step", &Animator::Step);
  players->Run("Step", &ClipPlayer::Step);
}

void Animator::OnEnabled() { animators->Add(this); }

void Animator::OnDisabled() {
  animators->Remove(this);
  // With the object still active, just the component was switched off, and the picture is held.
  // Clearing here and not in OnEnabled lets triggers and values set during inactivity survive
  // until the activation.
  if (gameObject->IsActiveInTree()) return;
  Leave();
  triggers.clear();
  values.clear();
  wanted.clear();
}

void Animator::Leave() {
  run = nullptr;
  state.clear();
  stopped = false;
  ClipRun::PutBack(before);
}

void Animator::Rebind() {
  Leave();
  // The runs are tied to the objects found earlier. With none left, the next step makes them anew,
  // at the first state unless Play has asked for another.
  runs.clear();
}

void Animator::SetTrigger(const std::string& trigger) {
  const auto waitsForIt = [&](const ClipSet::Exit& exit) { return exit.on == trigger; };
  const auto knowsIt = [&](const auto& clip) { return std::ranges::any_of(clip.second.exits, waitsForIt); };
  if (!clips || trigger.empty()) return;
  // A trigger is kept if some exit in the set names it, even one of another state. It then waits
  // until such an exit is taken or the object is switched off.
  if (std::ranges::any_of(clips->exits, waitsForIt) || std::ranges::any_of(clips->clips, knowsIt))
    triggers.insert(trigger);
}

void Animator::Play(const std::string& next) {
  if (!HasState(next)) return Log::Warning(gameObject->Path() + " has no state \"" + next + "\"");
  wanted = next;
  stopped = false;
}

void Animator::Enter(const std::string& next) {
  auto& made = runs[next];
  // Each state's run is made at the first visit and used again later, with Begin starting it over.
  if (!made) made = std::make_shared<ClipRun>(clips->clips[next], *gameObject);
  state = next;
  run = made;
  run->TakeOver(before);
  run->Begin();
  made->Advance(0);
}

// One way at most is taken in a step. A state that begins in it shows its beginning.
void Animator::Step() {
  if (!clips || stopped) return;
  if (bound != clips) {
    bound = clips;
    Rebind();
  }
  if (!run && wanted.empty()) wanted = clips->start;
  if (!wanted.empty()) {
    // Emptied before entering, so that a Play called by an event at the clip's beginning is kept
    // for the next step.
    Enter(std::exchange(wanted, ""));
  } else {
    const auto playing = run;  // stays whole when an event plays something else
    playing->Advance(Time::Delta() * speed * clips->clips[state].speed);
  }
  // An event may have switched the object off or asked for another state; either goes before the
  // exits.
  if (!run || !wanted.empty()) return;
  if (const ClipSet::Exit* exit = OpenExit()) {
    // Just the trigger of the exit taken is used up; others go on waiting.
    triggers.erase(exit->on);
    Enter(exit->to);
  }
}

const ClipSet::Exit* Animator::OpenExit() const {
  for (const ClipSet::Exit& exit : clips->exits) {
    // An exit from every state back to the present one needs a trigger, or its values alone would
    // restart the clip step after step.
    if ((exit.to != state || !exit.on.empty()) && IsOpen(exit)) return &exit;
  }
  for (const ClipSet::Exit& exit : clips->clips[state].exits) {
    if (IsOpen(exit)) return &exit;
  }
  return nullptr;
}

bool Animator::IsOpen(const ClipSet::Exit& exit) const {
  if (!exit.on.empty() && !triggers.contains(exit.on)) return false;
  for (const auto& [name, wantedValue] : exit.when) {
    const auto found = values.find(name);
    // A value that was never set counts as false or 0: {"Show": false} is met from the start,
    // {"Tutorial_Index": 2} is not.
    const bool isUnset = wantedValue == Json(false) || wantedValue == Json(0);
    if (found == values.end() ? !isUnset : found->second != wantedValue) return false;
  }
  const bool waitsForEnd = exit.atEnd || (exit.on.empty() && exit.when.IsEmpty());
  return !waitsForEnd || run->HasPassedEnd();
}

// --- simple clips

COMPONENT(ClipPlayer, Component) {
  FIELDS(clips, playOnEnable);
  // Play has two overloads, and the cast picks the one that takes a name.
  members.Operation("Play", static_cast<void (ClipPlayer::*)(const std::string&)>(&ClipPlayer::Play));
  OPERATIONS(Stop);
}

void ClipPlayer::OnEnabled() {
  players->Add(this);
  // A clip asked for while the component was off is already in run and goes before the first clip.
  if (playOnEnable && !run) Play();
}

void ClipPlayer::OnDisabled() {
  players->Remove(this);
  Stop();
}

void ClipPlayer::Play() {
  if (clips) Play(clips->start);
}

void ClipPlayer::Play(const std::string& clip) {
  const auto* found = clips ? clips->clips.Find(clip) : nullptr;
  if (!found) return Log::Warning(gameObject->Path() + " has no clip \"" + clip + "\"");
  bound = clips;
  run = std::make_shared<ClipRun>(*found, *gameObject);
  begun = Time::Steps();
}

float ClipPlayer::Length(const std::string& clip) const {
  const auto* found = clips ? clips->clips.Find(clip) : nullptr;
  return found ? found->length : 0;
}

void ClipPlayer::Step() {
  if (!bound) run = nullptr;
  if (!run) return;
  const auto held = run;  // stays whole when an event plays something else
  // A clip begun in this very step advances by 0 and so shows its beginning; from the next step
  // on, time counts.
  held->Advance(begun < Time::Steps() ? Time::Delta() : 0);
  // The comparison keeps a clip that an event has just started from being dropped with the one
  // that ended.
  if (run == held && held->HasEnded()) run = nullptr;
}
