#pragma once

#include "engine/animation/ParticleSystem.h"

class Image;
class QivAudioSource;

// Brings a sound's volume from one value to another in real time. Nothing in the game uses it yet.
class TweenVolume : public Component {
 public:
  static void Describe(Members<TweenVolume>& members);

  Ref<QivAudioSource> audioSource;  // the one on the same object when none is named

  void StartTween(float from, float to, float seconds);

 private:
  void OnFrame() override;

  float first = 0, last = 0, duration = 0;
  double startTime = 0;
  bool isTweening = false;
};

// Draws the living particles together at its target; after a second they lie on it.
class TweenParticle : public Component {
 public:
  static void Describe(Members<TweenParticle>& members);

  Ref<GameObject> target;
  float duration = 5;
  Ref<ParticleSystem> ps;  // the one on the same object when none is named

  void Tween();
  void Tween(float seconds, Ref<GameObject> towards, Action<> whenDone);

 private:
  void OnEnabled() override { Tween(); }
  void OnFrame() override;

  double startTime = 0;
  bool isTweening = false;
  Action<> onComplete;
};

// Begins black whenever it is enabled, and clears within three seconds.
class TweenImageAlpha : public Component {
 public:
  static void Describe(Members<TweenImageAlpha>& members);

  Ref<Image> img;

 private:
  void OnCreated() override;
  void OnEnabled() override;
};
