#pragma once

#include "engine/picture/Graphic.h"
#include "engine/ui/Layout.h"

// A sprite on a canvas, where one pixel of it takes one unit.
class Image : public Graphic, public Measured {
 public:
  static void Describe(Members<Image>& members);

  enum class Type { Simple, Sliced, Filled };
  enum class Fill { Horizontal, Vertical, Radial90, Radial180, Radial360 };
  enum class Origin { Bottom, Left, Top, Right };  // of a quarter turn the corner that follows clockwise

  Ref<Sprite> sprite;          // none shows the plain colour
  Ref<Sprite> overrideSprite;  // shown instead for as long as it is there
  Type type = Type::Simple;
  bool preserveAspect = false;
  Fill fillMethod = Fill::Horizontal;
  Origin fillOrigin = Origin::Left;
  bool fillClockwise = true;
  float fillAmount = 1;

  Sprite* ShownSprite() const { return overrideSprite ? overrideSprite.Get() : sprite.Get(); }
  void SetSprite(Ref<Sprite> changed) { sprite = changed; }
  void SetOverrideSprite(Ref<Sprite> changed) { overrideSprite = changed; }
  void SetFillAmount(float share) { fillAmount = share; }
  // Makes the rectangle as large as the sprite.
  void SetNativeSize();
  // What the picture fills: less than the own rectangle when it preserves its aspect.
  Rect ShownRect() const;

  float PreferredWidth() override { return NativeSize().x; }
  float PreferredHeight() override { return NativeSize().y; }
  void Draw(Painter& painter) override;

 private:
  Vector2 NativeSize() const;
  void DrawSliced(Painter& painter, const Sprite& shown) const;
  void DrawFilled(Painter& painter, const Texture* texture, const Rect& part) const;
  void DrawTurn(Painter& painter, const Texture* texture, const Rect& part) const;
};

// A whole texture on a canvas, such as a downloaded photo.
class RawImage : public Graphic {
 public:
  static void Describe(Members<RawImage>& members);

  Ref<Texture> texture;
  Rect textureArea{0, 0, 1, 1};  // in shares of the texture

  void Draw(Painter& painter) override;
};
