/*
 * Works out places, turns and sizes in a tree of objects. Only values relative to the parent are
 * stored; world values are computed on each read by climbing the parents until the root or a
 * driven rectangle. Setters for world values go the other way and convert through the present
 * parent, so the parent link has to be right before they run. Rectangles store their distance from
 * an anchor point that follows the parent's size.
 */
#include "engine/world/Transform.h"

#include <algorithm>

#include "engine/world/GameObject.h"

namespace {

// An axis that the parent scales to 0 gets local scale 0 instead of infinity.
float SafeDivide(float value, float by) { return by != 0 ? value / by : 0; }

Quaternion TurnOf(const Affine& place) {
  // The first turn brings the x axis onto place.right, the second brings the y axis, as already
  // turned, onto place.up.
  const Quaternion right = Quaternion::FromTo(Vector3::Right(), place.right);
  return Quaternion::FromTo(right * Vector3::Up(), place.up) * right;
}

}  // namespace

Transform::~Transform() = default;

// A negative index becomes a huge size_t, so at() throws for it as well.
GameObject* Transform::Child(int index) const { return children.at(static_cast<size_t>(index)); }

void Transform::SetParent(GameObject* to, Keep keep) {
  auto* self = static_cast<GameObject*>(this);
  if (to == parent) return;
  // IsBelow counts the object itself, so this also refuses an object as its own parent. It throws
  // before anything has changed.
  if (to && to->IsBelow(*this)) throw std::logic_error("an object cannot be put below itself");
  // World values are computed through the parent, so they have to be read before Detach cuts the
  // link.
  const Vector3 worldPosition = Position();
  const Quaternion worldRotation = Rotation();
  const Vector3 worldScale = Scale();
  const Vector3 localPosition = rect ? Vector3{} : position;
  GameObject* before = parent;
  Detach();
  parent = to;
  if (to) to->children.push_back(self);
  if (keep == Keep::World) {
    // Both setters convert through the new parent, which is already linked here.
    SetPosition(worldPosition);
    SetRotation(worldRotation);
    const Vector3 above = to ? to->Scale() : Vector3::One();
    // World scale 2 below a parent of world scale 4 gives local scale 0.5.
    scale = {SafeDivide(worldScale.x, above.x), SafeDivide(worldScale.y, above.y), SafeDivide(worldScale.z, above.z)};
  } else if (!rect) {
    position = localPosition;
  }
  // Runs last, so the hook sees the new parent and the final place.
  ParentChanged(before);
}

void Transform::Detach() {
  if (parent) std::erase(parent->children, static_cast<GameObject*>(this));
  parent = nullptr;
}

int Transform::SiblingIndex() const {
  const auto& list = static_cast<const GameObject*>(this)->Siblings();
  // An object that is not in the list gets the list's size as its index.
  return static_cast<int>(std::find(list.begin(), list.end(), static_cast<const GameObject*>(this)) - list.begin());
}

void Transform::SetSiblingIndex(int index) {
  auto& list = static_cast<GameObject*>(this)->Siblings();
  const auto from = std::find(list.begin(), list.end(), static_cast<GameObject*>(this));
  if (from == list.end()) return;
  // Indexes outside the list are moved to its nearest end.
  const auto to = list.begin() + std::clamp<ptrdiff_t>(index, 0, std::ssize(list) - 1);
  // Rotating keeps the order of the others: in A B C D, moving B to index 3 gives A C D B, and
  // moving D to index 1 gives A D B C.
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
}

void Transform::SetLastSibling() {
  // The size is one past the last index; the clamp in SetSiblingIndex brings it back to the last
  // place.
  SetSiblingIndex(static_cast<int>(static_cast<GameObject*>(this)->Siblings().size()));
}

bool Transform::IsBelow(const Transform& other) const {
  for (const Transform* at = this; at; at = at->parent) {
    if (at == &other) return true;
  }
  return false;
}

Vector3 Transform::LocalPosition() const {
  if (!rect) return position;
  // Added up on each read, so the rectangle follows when its parent changes size.
  const Vector2 place = AnchorPoint() + rect->position;
  return {place.x, place.y, position.z};
}

void Transform::SetLocalPosition(Vector3 to) {
  position = to;
  // The inverse of LocalPosition: what is stored is the distance from the anchor point.
  if (rect) rect->position = Vector2(to) - AnchorPoint();
}

void Transform::SetPosition(Vector3 to) { SetLocalPosition(parent ? parent->LocalPoint(to) : to); }

Quaternion Transform::Rotation() const {
  Quaternion result;
  for (const Transform* at = this; at; at = at->parent) {
    // A driven place is already in the world, so it replaces everything above and the climb ends.
    if (const auto* by = at->Driver()) return TurnOf(by->DrivenPlace()) * result;
    result = at->rotation * result;
  }
  return result;
}

void Transform::SetRotation(Quaternion turned) { rotation = parent ? parent->Rotation().Inverse() * turned : turned; }

Vector3 Transform::Scale() const {
  const auto grow = [](Vector3 a, Vector3 b) { return Vector3{a.x * b.x, a.y * b.y, a.z * b.z}; };
  Vector3 result = Vector3::One();
  for (const Transform* at = this; at; at = at->parent) {
    if (const auto* by = at->Driver()) {
      const Affine place = by->DrivenPlace();
      // The lengths of a driven place's axes are its scale.
      return grow(result, {place.right.Length(), place.up.Length(), place.forward.Length()});
    }
    result = grow(result, at->scale);
  }
  return result;
}

void Transform::SetUp(Vector3 direction) { SetRotation(Quaternion::FromTo(Vector3::Up(), direction)); }

Affine Transform::ToParent() const { return Affine::Of(LocalPosition(), rotation, scale); }

Affine Transform::ToWorld() const {
  if (const auto* by = Driver()) return by->DrivenPlace();
  return parent ? parent->ToWorld() * ToParent() : ToParent();
}

Affine Transform::ToWorld(const Affine& parentToWorld) const {
  const auto* by = Driver();
  // Given the parent's own ToWorld, this equals ToWorld() without climbing to the root again for
  // each object. A driver still goes first.
  return by ? by->DrivenPlace() : parentToWorld * ToParent();
}

const Transform::RectPart& Transform::Read() const {
  // The last value is sizeDelta: zero here, unlike the 100 by 100 of a new RectPart, so a plain
  // object has no size.
  static const RectPart none{{}, {}, {0.5f, 0.5f}, {}, {}};
  return rect ? *rect : none;
}

Transform::RectPart& Transform::Write() {
  MakeRect();
  return *rect;
}

void Transform::MakeRect() {
  if (rect) return;
  const Vector3 place = position;
  rect = std::make_unique<RectPart>();
  // Turns the old local position into a distance from the new anchor point, so the object stays
  // where it was.
  SetLocalPosition(place);
}

Vector2 Transform::AnchorPoint() const {
  if (!parent || !parent->rect) return {};
  const Rect above = parent->OwnRect();
  // The point lies at the pivot's fraction between the anchors. With anchors 0 and 1, pivot 0.25
  // and a parent 200 wide around its middle, x is -100 + 200 * 0.25 = -50.
  const float x = rect->anchorMin.x + (rect->anchorMax.x - rect->anchorMin.x) * rect->pivot.x;
  const float y = rect->anchorMin.y + (rect->anchorMax.y - rect->anchorMin.y) * rect->pivot.y;
  return {above.x + above.width * x, above.y + above.height * y};
}

void Transform::SetAnchors(Vector2 min, Vector2 max) {
  // Write creates the rectangle if there is none, so it has to come before the direct use of rect.
  Write().anchorMin = min;
  rect->anchorMax = max;
}

Vector3 Transform::AnchoredPosition3D() const { return {Read().position.x, Read().position.y, position.z}; }

void Transform::SetAnchoredPosition3D(Vector3 to) {
  Write().position = Vector2(to);
  position.z = to.z;
}

Vector2 Transform::OffsetMin() const {
  const RectPart& r = Read();
  // Position 10, size 100 and pivot 0.5 put the left edge at -40 and, through OffsetMax, the right
  // edge at 60.
  return {r.position.x - r.sizeDelta.x * r.pivot.x, r.position.y - r.sizeDelta.y * r.pivot.y};
}

Vector2 Transform::OffsetMax() const { return OffsetMin() + Read().sizeDelta; }

void Transform::SetOffsetMin(Vector2 offset) {
  RectPart& r = Write();
  // Read before the size changes, because this corner has to stay. With edges at -40 and 60, a new
  // left offset of -20 gives size 80 and position 20.
  const Vector2 top = OffsetMax();
  r.sizeDelta = top - offset;
  r.position = {offset.x + r.sizeDelta.x * r.pivot.x, offset.y + r.sizeDelta.y * r.pivot.y};
}

void Transform::SetOffsetMax(Vector2 offset) {
  RectPart& r = Write();
  const Vector2 bottom = OffsetMin();
  r.sizeDelta = offset - bottom;
  r.position = {bottom.x + r.sizeDelta.x * r.pivot.x, bottom.y + r.sizeDelta.y * r.pivot.y};
}

Vector2 Transform::Size() const {
  if (const auto* by = Driver()) return by->DrivenSize();
  if (!rect) return {};
  Vector2 size = rect->sizeDelta;
  // Anchors that coincide add nothing, so the parent's size is not needed. Anchors 0 and 1 in a
  // parent 200 wide with a sizeDelta of -20 give 180.
  if (parent && parent->rect && !(rect->anchorMin == rect->anchorMax)) {
    const Vector2 above = parent->Size();
    size += {(rect->anchorMax.x - rect->anchorMin.x) * above.x, (rect->anchorMax.y - rect->anchorMin.y) * above.y};
  }
  return size;
}

void Transform::SetSize(Vector2 size) {
  RectPart& r = Write();
  const Vector2 above = parent ? parent->Size() : Vector2{};
  // Solves Size for sizeDelta: 180 wanted across a parent 200 wide with anchors 0 and 1 stores
  // -20.
  r.sizeDelta = {size.x - (r.anchorMax.x - r.anchorMin.x) * above.x,
                 size.y - (r.anchorMax.y - r.anchorMin.y) * above.y};
}

void Transform::StretchToParent() {
  // With the anchors in the parent's corners and no extra size, the rectangle covers the parent
  // whatever its pivot. Rotation stays as it was.
  SetAnchors({0, 0}, {1, 1});
  SetAnchoredPosition3D({});
  SetSizeDelta({});
  SetLocalScale(1);
}

Rect Transform::OwnRect() const {
  const Vector2 size = Size();
  const Vector2 pivot = Read().pivot;
  // The pivot is the origin: 100 wide with pivot 0.5 runs from -50 to 50.
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void Transform::WorldCorners(Vector3 corners[4]) const {
  const Rect own = OwnRect();
  const Affine world = ToWorld();
  corners[0] = world.Point({own.Left(), own.Bottom(), 0});
  corners[1] = world.Point({own.Left(), own.Top(), 0});
  corners[2] = world.Point({own.Right(), own.Top(), 0});
  corners[3] = world.Point({own.Right(), own.Bottom(), 0});
}
