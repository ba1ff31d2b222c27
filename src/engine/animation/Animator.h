#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/world/Component.h"

namespace engine {
class ClipRun;
}

// Goes from state to state as code sets triggers and values; each state plays its clip on the object and what is below.
// Switching the component off holds the picture, switching the object off and on begins anew. What is set while the
// object is inactive counts from its activation on. Names that the clips don't know do nothing.
class Animator : public Component {
 public:
  static void Describe(Members<Animator>& members);
  Animator();
  ~Animator() override;

  Ref<ClipSet> clips;
  float speed = 1;

  void SetTrigger(const std::string& trigger);
  void ResetTrigger(const std::string& trigger);
  void SetBool(const std::string& name, bool value);
  void SetInteger(const std::string& name, int value);
  bool GetBool(const std::string& name) const;
  int GetInteger(const std::string& name) const;

  void Play(const std::string& state);  // from its beginning
  bool HasState(const std::string& state) const { return clips && clips->clips.Contains(state); }
  const std::string& State() const;
  // Nothing moves until something is played; values stay.
  void Stop();
  // Looks for the animated objects anew and begins at the first state.
  void Rebind();
  bool IsInitialized() const;
};

// Plays clips by name, one at a time and without states. Stopping leaves the last values.
class ClipPlayer : public Component {
 public:
  static void Describe(Members<ClipPlayer>& members);
  ClipPlayer();
  ~ClipPlayer() override;

  Ref<ClipSet> clips;
  bool playOnEnable = false;  // the first clip

  void Play();
  void Play(const std::string& clip);
  void Stop();
  bool IsPlaying() const;
  const std::string& Playing() const;
  float Length(const std::string& clip) const;  // 0 when there is none
};
