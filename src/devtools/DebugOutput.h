#pragma once

#include "engine/world/Component.h"

class AnyText;

// Writes into the log where its object stands, on which screen.
class PrintPosition : public Component {
 public:
  static void Describe(Members<PrintPosition>& members);

 private:
  void OnStarted() override;
};

// Beside a text: the frames a second.
class FPSDisplay : public Component {
 public:
  static void Describe(Members<FPSDisplay>& members);

 private:
  void OnStarted() override;
  void OnFrame() override;

  float updateInterval = 0.5f;
  float accum = 0;
  int frames = 0;
  float timeleft = 0;
  Ref<AnyText> uitext;
};
