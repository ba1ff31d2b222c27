#pragma once

#include "engine/world/Component.h"

class Image;
class SpriteRenderer;

// Shows on a canvas what animations do with the sprite renderer on the same object.
class LegacyImageToSprite : public Component {
 public:
  static void Describe(Members<LegacyImageToSprite>& members);

 private:
  void OnStarted() override;
  void OnFrame() override;

  Ref<Image> img;
  Ref<SpriteRenderer> sr;
};
