#include "ui/images/Tint.h"

#include "engine/animation/SkeletonView.h"

COMPONENT(Tint, Component) {
  members("keyMat", &Tint::keyMat);
  members("valueMat", &Tint::valueMat);
}

void Tint::OnStarted() { gameObject->Get<SkeletonView>()->ReplaceMaterial(keyMat, valueMat); }
