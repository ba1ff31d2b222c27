#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/base/ProcessState.h"

class Camera;
class Image;
class Sprite;
class Texture;
class Transform;

// What follows from the shape of the screen, and small helpers for widgets. Shapes are height through width: 1.33 is a
// tablet, 1.78 a phone, and more a tall phone.
class QivUILib {
 public:
  enum class ARRange { LOWER_IPAD = 0, IPAD_IPHONE = 1, MORE_IPHONE = 2 };

  // Where the screen lies between a 4:3 tablet (0) and a 16:9 phone (1). Measured once, at the start.
  static float GetMyLerpResolution(bool forceRefresh = false);
  static float LerpResolution(float ipadVal, float iphoneVal);
  static ARRange ScreenAspectRatio() { return screenAspectRatio; }

  // Components from 0 to 255.
  static Color newColor(int r, int g, int b);

  static Sprite* SpriteFromTexture2d(Texture* image);
  static Sprite* SpriteFromTexture2d(Texture* image, const Rect& rect);
  // The sprite that the image shows.
  static Sprite* GetImageSprite(const Image& img);

  // Left edge, top edge, width and height; inverted, the top edge is measured down from the top of the screen.
  static Rect GetWorldRect(const Transform& rt, bool invertY = false);
  // A turn towards the point about the z axis only.
  static Quaternion Get2DLookAt(const Transform& transform, Vector3 lookAt);

  static bool IsIphoneX() { return false; }
  // How far widgets at the lower and the upper edge move inwards on tall screens.
  static Vector2 MinUIOffset();
  static Vector2 MaxUIOffset() { return -MinUIOffset(); }
  static float BoardAdjustMentValue();

  // Nothing in the game calls these yet.

  // The same in pixels, through the main camera when none is given.
  static Rect GetScreenRect(const Transform& rt, bool invertY = false, const Camera* camera = nullptr);
  static float GAMEPLAY_ERRORY();

  // Nothing in the game reads this yet.
  static constexpr float MAP_OFFSET = 0.8f;

 private:
  static constexpr float MAX = 255;
  static constexpr float IPAD_RES = 1.333333f;
  static constexpr float IPHONE_RES = 1.777778f;
  static constexpr float EPSILION = 0.01f;

  static inline Static<std::optional<float>> myLerp;
  static inline Static<ARRange> screenAspectRatio;
};
