#pragma once

#include "engine/picture/Graphic.h"

// A sprite on a canvas.
class Image : public Graphic {
 public:
  static void Describe(Members<Image>& members);

  enum class Type { Simple, Sliced, Tiled, Filled };
  enum class Fill { Horizontal, Vertical, Radial90, Radial180, Radial360 };
  enum class Origin { Bottom, Left, Top, Right };  // of a quarter the corner that follows clockwise

  Ref<Sprite> sprite;          // none shows the plain colour
  Ref<Sprite> overrideSprite;  // shown instead as long as it is there
  Type type = Type::Simple;
  bool preserveAspect = false;
  Fill fillMethod = Fill::Radial360;
  Origin fillOrigin = Origin::Bottom;
  bool fillClockwise = true;
  float fillAmount = 1;

  Sprite* ShownSprite() const { return overrideSprite ? overrideSprite.Get() : sprite.Get(); }
  void SetSprite(Ref<Sprite> changed) { sprite = changed; }
  void SetNativeSize();
  // The rectangle that the picture fills, which preserving its aspect may make smaller than the own one.
  Rect ShownRect() const;

  void Draw(Painter& painter) override;
};

// A whole texture on a canvas, such as a downloaded photo.
class RawImage : public Graphic {
 public:
  static void Describe(Members<RawImage>& members);

  Ref<Texture> texture;
  Rect textureArea{0, 0, 1, 1};  // in shares of the texture

  void Draw(Painter& painter) override;
};
