/*
 * Finds what lies under a point by asking the enabled colliders in turn. The point is brought into
 * the object's own space, so that the shapes need not know of its position, rotation or scale.
 */
#include "engine/physics/Collider.h"

#include <vector>

#include "engine/physics/Body.h"

namespace {

Static<std::vector<Collider*>> colliders;  // those that are on

}  // namespace

void Collider::Describe(Members<Collider>& members) {
  members.Inherit<Component>();
  FIELDS(offset);
}

COMPONENT(CircleCollider, Collider) { FIELDS(radius); }
COMPONENT(BoxCollider, Collider) { FIELDS(size); }

void Collider::OnEnabled() { colliders->push_back(this); }
void Collider::OnDisabled() { std::erase(*colliders, this); }

bool Collider::Covers(Vector2 worldPoint) const {
  const Affine place = gameObject->ToWorld();
  // An object scaled to nothing along one of these axes has no inverse.
  if (place.right == Vector3() || place.up == Vector3()) return false;
  const Vector3 point{worldPoint.x, worldPoint.y, place.origin.z};
  return Contains(Vector2(place.Inverse().Point(point)) - offset);
}

Ref<Collider> Collider::At(Vector2 worldPoint) {
  Collider* front = nullptr;
  for (Collider* collider : *colliders) {
    if (!collider->Covers(worldPoint) || collider->gameObject->Get<Body>()) continue;
    // The lowest z is in front; at the same z the one enabled last wins.
    if (!front || collider->gameObject->Position().z <= front->gameObject->Position().z) front = collider;
  }
  return front;
}
