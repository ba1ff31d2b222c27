/*
 * Turns a clamped value into the width of a fill, which can be hidden at zero.
 */
#include "ui/progress/QIVprogressBar.h"

#include "engine/world/Tween.h"

COMPONENT(QIVprogressBar, Component) {
  FIELDS(maxRange, progressBarFill, maxWidth, minWidth, hidefillIfZero);
  OPERATIONS(SetCurValue);
}

void QIVprogressBar::SetCurValue(float value) {
  curValue = value < 0 ? 0 : std::min(value, maxRange);
  // With minWidth 20 and maxWidth 100 a value of 0.5 gives 60; without a minWidth it gives 50.
  const float width = minWidth > 0 ? minWidth + (maxWidth - minWidth) * curValue : curValue * maxWidth;
  progressBarFill->SetSize({width, progressBarFill->Height()});
  progressBarFill->SetActive(curValue != 0 || !hidefillIfZero);
}

void QIVprogressBar::SetProgressTill(Ref<GameObject> target) {
  // The target's position is read when the delay ends, so movements until then still count.
  const auto reach = [fill = progressBarFill, target] {
    fill->SetSize({fill->LocalPoint(target->Position()).x, fill->Height()});
  };
  Tween::Call(0.1f, reach, gameObject);
}
