#pragma once

#include "engine/picture/Graphic.h"

// Shows a sprite in the world at its own size.
class SpriteRenderer : public Renderer {
 public:
  static void Describe(Members<SpriteRenderer>& members);

  Ref<Sprite> sprite;
  bool flipX = false;
  bool flipY = false;

  Rect Bounds() const override;
  void Draw(Painter& painter) override;
};
