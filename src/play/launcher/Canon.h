#pragma once

#include "engine/world/Component.h"

// The launcher's barrel. It follows the aim and, told to rest, swings back to point straight up.
class Canon : public Component {
 public:
  static void Describe(Members<Canon>& members);

  static constexpr Vector3 ResetAngle{0, 0, 0};

  bool isResting = false;
  bool inDelay = false;
  float startTime = 0;
  float delayDuration = 0;

  // To an aim in degrees, of which 90 is straight up.
  void RotateCanon(float angle);
  void RotateCanon(Vector3 point, bool ifDownTouch);
  // Rests after so many seconds of game time.
  void ResetCanon(float delay);

 private:
  void OnFrame() override;
};
