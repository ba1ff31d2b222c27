#pragma once

#include "engine/base/Lists.h"
#include "engine/world/Component.h"

class Selectable;
class Sprite;

// Gives a button its pressed picture and hides objects while it is held.
class PressedEffectController : public Component {
 public:
  static void Describe(Members<PressedEffectController>& members);

  List<Ref<GameObject>> disableObjects;
  Ref<Sprite> normalSprite, pressedSprite;
  Ref<Selectable> selectable;

 private:
  void OnStarted() override;
  void Hide() { Show(false); }
  void ShowAgain() { Show(true); }
  void Show(bool shown);
};
