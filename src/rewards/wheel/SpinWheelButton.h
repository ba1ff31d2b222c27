#pragma once

#include "core/QivUpdateManager.h"

class Button;
class Image;
class Material;
class QivText;
class Sprite;

// The way from the map to the wheel. It says whether a free spin waits, or what the next one costs.
class SpinWheelButton : public QivUpdater {
 public:
  static void Describe(Members<SpinWheelButton>& members);

  Ref<GameObject> parent;  // of the wheel
  Ref<QivText> _description, _price;
  Ref<GameObject> _freeButton, _paidButton;  // what marks the picture as the one wheel or the other
  Ref<GameObject> _freePriceGO;
  Ref<QivText> _freePriceText;
  Ref<Button> _button;
  Ref<Material> unlockMaterial, lockMaterial;

  void OnClick();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;

 private:
  void Check();
  void OnProductAwarded(const std::string& productId);
  static bool IsLocked();
};
