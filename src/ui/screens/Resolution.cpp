/*
 * Adapts objects to the shape of the screen through several independent components.
 * MultiResolution acts at its start and the others whenever they are enabled, so a screen that
 * changes in between is not followed. Positions, spacings and texture settings are blended by
 * Between, while the rest compare the screen's shape or take offsets from QivUILib.
 */
#include "ui/screens/Resolution.h"

#include "core/helpers/QivUILib.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace {

// The tablet value belongs to share 0 and the phone value to share 1, so callers must keep this
// order.
Vector2 Between(Vector2 tablet, Vector2 phone) {
  return Vector2(Lerp(tablet, phone, QivUILib::GetMyLerpResolution(false)));
}

float WidthByHeight() { return static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()); }

}  // namespace

COMPONENT(MultiResolution, Component) {}

void MultiResolution::OnStarted() {
  // A screen of 600 by 800 gives 0.75 * 800 / 480 = 1.25, and one of 480 by 800 gives 1.
  const float percentScale = WidthByHeight() * BASE_HEIGHT / BASE_WIDTH;
  Vector3 scale = gameObject->LocalScale();
  // Multiplies the scale that is there, so a second run would stretch the object again.
  scale.x *= percentScale;
  gameObject->SetLocalScale(scale);
}

COMPONENT(ResolutionPositioner, Component) { FIELDS(iphonePos, ipadPos, element); }

void ResolutionPositioner::OnCreated() {
  if (!element) element = gameObject;
}

void ResolutionPositioner::OnEnabled() { element->SetAnchoredPosition(Between(ipadPos, iphonePos)); }

COMPONENT(ResolutionLayout, Component) {
  FIELDS(isGridLayout, minPosition, maxPosition, minSpacing, maxSpacing, layoutGroup);
}

void ResolutionLayout::OnEnabled() {
  const Vector2 spacing = Between(minSpacing, maxSpacing);
  // The flag must match the real type of layoutGroup, since the result of either cast is used at
  // once.
  if (isGridLayout) {
    RefCast<GridLayout>(layoutGroup)->spacing = spacing;
  } else {
    RefCast<LineLayout>(layoutGroup)->spacing = spacing.x;
  }
  layoutGroup->gameObject->SetAnchoredPosition(Between(Vector2(minPosition), Vector2(maxPosition)));
}

COMPONENT(IconHighlightController, Component) {
  FIELDS(minTiling, maxTiling, minOffset, maxOffset, minOverlayAnchor, maxOverlayAnchor);
}

void IconHighlightController::OnEnabled() {
  const Ref<Image> overlay = gameObject->Get<Image>();
  if (!overlay) return;
  // The maxima come first because they are the tablet values here, unlike in ResolutionLayout.
  gameObject->SetAnchoredPosition(Between(maxOverlayAnchor, minOverlayAnchor));
  overlay->material->SetTextureTiling("_BlendTex", Between(maxTiling, minTiling));
  overlay->material->SetTextureOffset("_BlendTex", Between(maxOffset, minOffset));
}

COMPONENT(ResolutionItem, Component) { FIELDS(threshold, minObj, maxObj); }

void ResolutionItem::OnEnabled() {
  // With the default threshold a 3:4 screen counts as wide at 0.75, and a 9:16 one as narrow at
  // 0.5625.
  const bool isWide = WidthByHeight() >= threshold;
  minObj->SetActive(!isWide);
  maxObj->SetActive(isWide);
}

COMPONENT(iPhoneXContainer, Component) { FIELDS(reverse); }

void iPhoneXContainer::OnEnabled() {
  // With its signs turned, a stretched child cancels the inset of a parent that has the same
  // offsets.
  gameObject->SetOffsetMin(reverse ? -QivUILib::MinUIOffset() : QivUILib::MinUIOffset());
  gameObject->SetOffsetMax(reverse ? -QivUILib::MaxUIOffset() : QivUILib::MaxUIOffset());
}
