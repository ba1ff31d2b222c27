#pragma once

#include "engine/world/Component.h"

class Image;
class RichText;

// Counts whole seconds down, in game time unless told otherwise; its fill sweeps once in each. At zero it hides and
// calls back.
class CountdownTimer : public Component {
 public:
  static void Describe(Members<CountdownTimer>& members);

  Ref<Image> fillImage;
  Ref<RichText> timeText;
  bool isCountdownActive = false;
  bool timeIndependent = false;  // goes on in dialogs that have stopped the game's time

  void StartTimer(float totalTime, Action<> onComplete);
  // Stays as it is, and calls nobody.
  void Stop() { isCountdownActive = false; }

 private:
  void OnFrame() override;
  double Now() const;

  float total = 0;
  double timeStart = 0;
  Action<> whenDone;
};
