/*
 * Has the skeleton view replace keyMat with valueMat once, at the start.
 */
#include "ui/images/Tint.h"

#include "engine/animation/SkeletonView.h"

COMPONENT(Tint, Component) { FIELDS(keyMat, valueMat); }

void Tint::OnStarted() { gameObject->Get<SkeletonView>()->ReplaceMaterial(keyMat, valueMat); }
