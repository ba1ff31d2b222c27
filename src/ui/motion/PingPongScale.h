#pragma once

#include "engine/world/Component.h"

// Lets a widget shrink and grow three times when it first appears, whatever becomes of its own object meanwhile.
class PingPongScale : public Component {
 public:
  static void Describe(Members<PingPongScale>& members);

  Ref<GameObject> objectToScale;  // none is the own object
  float minScale = 0.7f;
  float maxScale = 1;

 protected:
  void OnStarted() override;
  void OnDisabled() override;
  virtual Vector2 BaseSize() const;
  virtual void OnEnded() {}
};

// The same for flying counters, which all have one size; what trails behind them goes at the end.
class PingPongScaling : public PingPongScale {
 public:
  static void Describe(Members<PingPongScaling>& members);

  Ref<GameObject> trail;

 private:
  Vector2 BaseSize() const override { return {95, 95}; }
  void OnEnded() override;
};
