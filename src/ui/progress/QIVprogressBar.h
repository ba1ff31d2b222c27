#pragma once

#include "engine/world/Component.h"

// A bar whose fill grows in width, from a least width on when it has one. Nothing in the game calls SetProgressTill
// yet.
class QIVprogressBar : public Component {
 public:
  static void Describe(Members<QIVprogressBar>& members);

  float maxRange = 1;
  Ref<GameObject> progressBarFill;
  float maxWidth = 0;  // at value 1
  float minWidth = 0;  // at value 0
  bool hidefillIfZero = false;

  float CurValue() const { return curValue; }
  void SetCurValue(float value);
  // A moment later the fill ends below the target.
  void SetProgressTill(Ref<GameObject> target);

 private:
  float curValue = 25;
};
