#pragma once

#include "engine/base/Math.h"
#include "engine/world/Component.h"
#include "monetization/offers/PackType.h"

class Image;
class Material;
class RichText;
class Sprite;

// Parts of a dialog that look different for each offer pack.

class PackThemeItem : public Component {
 public:
  static void Describe(Members<PackThemeItem>& members);

  Ref<Sprite> welcome, premium, christmas, independence;  // none is the image's own
  bool isColor = false;
  Color welcomeCol, premiumCol, christmasCol, independenceCol;
  bool positionAdjustment = false, sizeAdjust = false;
  bool isActive = false;     // there for its theme alone
  bool isNotActive = false;  // there for all but its theme
  PackType uiTheme{};
  bool disableImage = false;
  PackType toDisableForTheme{};
  Vector2 welcomePackPosition, premiumPackPosition, christmasPackPosition;
  Vector2 welcomePackSize, premiumPackSize, christmasPackSize;

  void SetTheme(PackType theme);
  Color GetColor(PackType theme) const;
  Ref<Sprite> GetSprite(PackType theme) const;
};

class PackThemeUIController : public Component {
 public:
  static void Describe(Members<PackThemeUIController>& members);

  bool position = false, setActive = false, setFont = false, setFontColor = false;
  PackType uiTheme{};
  Vector2 pos_welcome, pos_premimum, pos_christmas;
  Ref<RichText> textElement;
  Ref<Material> welcomeFont, premiumFont, christmasFont;
  Color welcomeTextColor, premiumTextColor, christmasTextColor;

  void SetTheme(PackType theme);
};
