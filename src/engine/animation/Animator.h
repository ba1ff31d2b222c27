#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/animation/ClipRun.h"
#include "engine/world/Component.h"

// Goes from state to state as code sets triggers and values; each state plays its clip on the object and what is below.
// What a clip has changed returns to what it was when a state follows that doesn't change it. Switching the component
// off holds the picture, switching the object off and on begins anew. What is set while the object is inactive counts
// from its activation on. Names that the clips don't know do nothing.
class Animator : public Component {
 public:
  static void Describe(Members<Animator>& members);

  Ref<ClipSet> clips;
  float speed = 1;

  void SetTrigger(const std::string& trigger);
  void SetBool(const std::string& name, bool value) { values[name] = value; }
  void SetInteger(const std::string& name, int value) { values[name] = value; }

  void Play(const std::string& next);  // from its beginning; an unknown name is logged
  bool HasState(const std::string& name) const { return clips && clips->clips.Contains(name); }
  const std::string& State() const { return state; }  // empty before the first step
  // Nothing moves until something is played; values stay.
  void Stop() { stopped = true; }
  // Looks for the animated objects anew and begins at the first state.
  void Rebind();
  bool IsInitialized() const { return run != nullptr; }

  // All animators that are running, then the clip players, by the time that has passed.
  static void RunStep();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Step();
  void Enter(const std::string& next);
  void Leave();
  const ClipSet::Exit* OpenExit() const;
  bool IsOpen(const ClipSet::Exit& exit) const;

  std::set<std::string> triggers;
  std::map<std::string, Json> values;
  Ref<ClipSet> bound;  // what the runs belong to
  std::map<std::string, std::shared_ptr<engine::ClipRun>> runs;
  std::shared_ptr<engine::ClipRun> run;  // of the present state
  engine::ClipRun::Before before;
  std::string state;
  std::string wanted;  // to be played in the next step
  bool stopped = false;
};

// Plays clips by name, one at a time and without states. Stopping leaves the last values.
class ClipPlayer : public Component {
 public:
  static void Describe(Members<ClipPlayer>& members);

  Ref<ClipSet> clips;
  bool playOnEnable = true;  // the first clip

  void Play();                         // the first clip
  void Play(const std::string& clip);  // from its beginning; an unknown name is logged
  void Stop() { run = nullptr; }
  bool IsPlaying() const { return run != nullptr; }
  float Length(const std::string& clip) const;  // 0 when there is none

 private:
  friend class Animator;
  void OnEnabled() override;
  void OnDisabled() override;
  void Step();

  std::shared_ptr<engine::ClipRun> run;
  Ref<ClipSet> bound;
  int64_t begun = 0;  // the step in which it began
};
