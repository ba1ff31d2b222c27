#pragma once

#include "engine/world/Component.h"

class AudioClip;
class Bubble;
class QivAudioSource;

// A drop of paint that swings onto its bubble, splashes there and gives it the paint's colour. The first child is the
// drop, the second the splash.
class PaintPowerupDrop : public Component {
 public:
  static void Describe(Members<PaintPowerupDrop>& members);

  Ref<QivAudioSource> audioSource;
  List<Color> colors;  // of the six paints, then that of no paint
  float speed = 2, distSpeedFactor = 0.01f;
  float threshold = 0.01f;  // this near it has arrived
  float curveFactor = 1;    // how far it swings aside

  int ColorID() const { return colorID + 1; }
  void SetColorID(int color);
  void FlyTo(Ref<Bubble> bubble);
  void ApplyColor();

 private:
  void OnEnabled() override;
  void OnFrame() override;
  void Fly();
  void Arrive();
  bool IsTargetThere() const;
  void PlayAtTimes(const Ref<AudioClip>& clip);

  bool isAlive = false;  // in the air
  Ref<Bubble> target;
  int targetLife = 0;
  int colorID = 0;
  float offset = 0;  // to which side it swings
};
