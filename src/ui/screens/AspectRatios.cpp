/*
 * Passes the width by height of an image to an aspect ratio fitter. Requests only set a flag, and
 * OnFrame turns it into one Refresh, which asks the derived class for its Shape. Nothing here
 * watches the sprite itself, so whoever changes it has to call QueueRefresh.
 */
#include "ui/screens/AspectRatios.h"

#include "core/helpers/QivUILib.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "ui/placement/SetBorder.h"

void AspectRatioFollower::Describe(Members<AspectRatioFollower>& members) {
  members.Inherit<Component>();
  OPERATIONS(QueueRefresh);
}

void AspectRatioFollower::OnCreated() { myFitter = gameObject->Get<AspectRatioFitter>(); }

void AspectRatioFollower::OnFrame() {
  if (std::exchange(triggerRefresh, false)) Refresh();
}

void AspectRatioFollower::Refresh() {
  const Vector2 shape = Shape();
  // Leaves the last ratio in place when there is no height to divide by, and spares the fitter a
  // write when nothing has changed.
  if (shape.y <= 0 || shape.x / shape.y == existingRatio) return;
  existingRatio = shape.x / shape.y;
  myFitter->aspectRatio = existingRatio;
}

COMPONENT(SetAspectRatio, AspectRatioFollower) {}

void SetAspectRatio::OnCreated() {
  AspectRatioFollower::OnCreated();
  myImage = gameObject->Get<Image>();
}

Vector2 SetAspectRatio::Shape() const {
  const Sprite* sprite = QivUILib::GetImageSprite(*myImage);
  return sprite ? sprite->area.Size() : Vector2();
}

COMPONENT(SetTargetAspectRatio, AspectRatioFollower) { FIELDS(borderValueObj, targetImage); }

Vector2 SetTargetAspectRatio::Shape() const {
  if (!targetImage) return {};
  // The border lies on both sides: an image of 300 by 200 with a border of 100 gives 500 by 400, a
  // ratio of 1.25.
  const float borders = borderValueObj ? 2 * borderValueObj->border : 0;
  return targetImage->gameObject->Size() + Vector2{borders, borders};
}
