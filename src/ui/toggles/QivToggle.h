#pragma once

#include "engine/world/Component.h"

class Image;
class Sprite;
class Toggle;

// The looks of a toggle widget: two sprites of one image, or two objects.
class QivToggle : public Component {
 public:
  static void Describe(Members<QivToggle>& members);

  Ref<Sprite> on, off;
  Ref<Image> valueImage;
  Ref<::Toggle> myToggle;  // the one on the same object when none is named
  Ref<GameObject> onObj, offObj;

  virtual void SetToggle(bool value);
  void Toggle();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};
