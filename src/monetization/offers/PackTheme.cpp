/*
 * Applies the look of one offer pack to parts of a dialog, each part steered by its own flags and
 * values. PackThemeItem colors, swaps, hides, moves or sizes its object, while
 * PackThemeUIController moves it or restyles a text. Both take the theme through SetTheme and keep
 * no record of it, so a call must follow whenever the theme changes.
 */
#include "monetization/offers/PackTheme.h"

#include "core/QivLog.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

COMPONENT(PackThemeItem, Component) {
  FIELDS(welcome, premium, christmas, independence, isColor, welcomeCol, premiumCol, christmasCol, independenceCol,
         positionAdjustment, sizeAdjust, isActive, isNotActive, uiTheme, disableImage, toDisableForTheme,
         welcomePackPosition, premiumPackPosition, christmasPackPosition, welcomePackSize, premiumPackSize,
         christmasPackSize);
}

COMPONENT(PackThemeUIController, Component) {
  FIELDS(position, setActive, setFont, setFontColor, uiTheme, pos_welcome, pos_premimum, pos_christmas, textElement,
         welcomeFont, premiumFont, christmasFont, welcomeTextColor, premiumTextColor, christmasTextColor);
}

namespace {

// All other packs are laid out like the one for Christmas.
template <class T>
T Pick(PackType theme, const T& welcome, const T& premium, const T& christmas) {
  if (theme == PackType::WELCOME) return welcome;
  return theme == PackType::PREMIUM ? premium : christmas;
}

}  // namespace

void PackThemeItem::SetTheme(PackType theme) {
  // An object without an Image skips color, sprite and hiding, but still goes through the
  // visibility and layout steps below.
  if (const Ref<Image> image = gameObject->Get<Image>()) {
    image->color = isColor ? GetColor(theme) : Color();
    // Set on each call, even to null, so that a theme without a sprite also drops the one of the
    // theme before.
    image->overrideSprite = GetSprite(theme);
    const bool isHidden = disableImage && theme == toDisableForTheme;
    if (isHidden) QivLog::Dbg("Disabling image : " + gameObject->Name() + " for theme : " + EnumName(theme));
    image->SetEnabled(!isHidden);
  }
  // Switches both ways: with WELCOME as uiTheme, a call with PREMIUM turns the object off and one
  // with WELCOME turns it on again.
  if (isActive) gameObject->SetActive(theme == uiTheme);
  if (isNotActive && theme == uiTheme) gameObject->SetActive(false);
  if (positionAdjustment) {
    gameObject->SetAnchoredPosition(Pick(theme, welcomePackPosition, premiumPackPosition, christmasPackPosition));
  }
  if (sizeAdjust) gameObject->SetSizeDelta(Pick(theme, welcomePackSize, premiumPackSize, christmasPackSize));
}

// INDEPENDENCE has a color of its own here, whereas Pick gives it the Christmas values. NONE gets
// the default Color, the same as an item without isColor.
Color PackThemeItem::GetColor(PackType theme) const {
  switch (theme) {
    case PackType::WELCOME:
      return welcomeCol;
    case PackType::PREMIUM:
      return premiumCol;
    case PackType::INDEPENDENCE:
      return independenceCol;
    case PackType::CHRISTMAS:
      return christmasCol;
    default:
      return {};
  }
}

Ref<Sprite> PackThemeItem::GetSprite(PackType theme) const {
  switch (theme) {
    case PackType::WELCOME:
      return welcome;
    case PackType::PREMIUM:
      return premium;
    case PackType::INDEPENDENCE:
      return independence;
    case PackType::CHRISTMAS:
      return christmas;
    default:
      return nullptr;
  }
}

void PackThemeUIController::SetTheme(PackType theme) {
  if (setActive) gameObject->SetActive(theme == uiTheme);
  if (position) gameObject->SetAnchoredPosition(Pick(theme, pos_welcome, pos_premimum, pos_christmas));
  if (setFont) {
    textElement->material = Pick(theme, welcomeFont, premiumFont, christmasFont);
    textElement->LayOutNow();
  }
  if (setFontColor) textElement->color = Pick(theme, welcomeTextColor, premiumTextColor, christmasTextColor);
}
