#pragma once

#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

class GameObject;

// What stays as it is when an object gets another parent.
enum class Keep { World, Local };

namespace engine {

class World;

// A canvas gives its own rectangle: size and place follow from its camera whenever they are read.
class RectDriver {
 public:
  virtual ~RectDriver() = default;
  virtual bool IsDriving() const = 0;  // else the rectangle's own numbers hold
  virtual Vector2 DrivenSize() const = 0;
  virtual Affine DrivenPlace() const = 0;  // to the world
};

}  // namespace engine

// An object's place in the tree and in the world. Rectangles of canvases are placed by their anchors, whose results are
// worked out whenever they are read.
class Transform : public Object {
 public:
  ~Transform() override;

  GameObject* Parent() const { return parent; }
  // None detaches to the root of the scene.
  void SetParent(GameObject* to, Keep keep = Keep::World);
  int ChildCount() const { return static_cast<int>(children.size()); }
  GameObject* Child(int index) const;  // an index outside throws
  const std::vector<GameObject*>& Children() const { return children; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetFirstSibling() { SetSiblingIndex(0); }
  void SetLastSibling();
  bool IsBelow(const Transform& other) const;  // also true for the object itself

  Vector3 LocalPosition() const;
  void SetLocalPosition(Vector3 position);
  Quaternion LocalRotation() const { return rotation; }
  void SetLocalRotation(Quaternion turned) { rotation = turned; }
  Vector3 LocalEuler() const { return rotation.Euler(); }
  void SetLocalEuler(Vector3 degrees) { rotation = Quaternion::FromEuler(degrees); }
  Vector3 LocalScale() const { return scale; }
  void SetLocalScale(Vector3 changed) { scale = changed; }
  void SetLocalScale(float uniform) { scale = {uniform, uniform, uniform}; }

  Vector3 Position() const { return ToWorld().origin; }
  void SetPosition(Vector3 position);
  Quaternion Rotation() const;
  void SetRotation(Quaternion turned);
  Vector3 Euler() const { return Rotation().Euler(); }
  void SetEuler(Vector3 degrees) { SetRotation(Quaternion::FromEuler(degrees)); }
  Vector3 Scale() const;  // in the world, as far as turned parents leave one

  Vector3 Up() const { return Rotation() * Vector3::Up(); }
  void SetUp(Vector3 direction);
  Vector3 Right() const { return Rotation() * Vector3::Right(); }

  Affine ToWorld() const;
  Affine ToWorld(const Affine& parentToWorld) const;  // for walks over the tree
  Affine ToParent() const;
  Vector3 WorldPoint(Vector3 local) const { return ToWorld().Point(local); }
  Vector3 LocalPoint(Vector3 world) const { return ToWorld().Inverse().Point(world); }

  // Rectangles. Asking a plain object for these gives a rectangle without size.
  bool IsRect() const { return rect != nullptr; }
  void MakeRect();
  Vector2 AnchorMin() const { return Read().anchorMin; }
  Vector2 AnchorMax() const { return Read().anchorMax; }
  void SetAnchors(Vector2 min, Vector2 max);
  Vector2 Pivot() const { return Read().pivot; }
  void SetPivot(Vector2 pivot) { Write().pivot = pivot; }
  // From the anchor rectangle's point at the pivot's fraction to the pivot.
  Vector2 AnchoredPosition() const { return Read().position; }
  void SetAnchoredPosition(Vector2 position) { Write().position = position; }
  Vector3 AnchoredPosition3D() const;
  void SetAnchoredPosition3D(Vector3 position);
  // What the rectangle measures beyond its anchor rectangle.
  Vector2 SizeDelta() const { return Read().sizeDelta; }
  void SetSizeDelta(Vector2 size) { Write().sizeDelta = size; }
  // From the anchors to the lower left and the upper right corner.
  Vector2 OffsetMin() const;
  Vector2 OffsetMax() const;
  void SetOffsetMin(Vector2 offset);
  void SetOffsetMax(Vector2 offset);
  Vector2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  // Gives the rectangle this size whatever its anchors.
  void SetSize(Vector2 size);
  void StretchToParent();
  // Around the pivot, in own units.
  Rect OwnRect() const;
  // Bottom left, top left, top right, bottom right.
  void WorldCorners(Vector3 corners[4]) const;

  void DriveBy(engine::RectDriver* by) { driver = by; }
  engine::RectDriver* DrivenBy() const { return driver; }

 protected:
  Transform() = default;
  virtual void ParentChanged(GameObject* before) = 0;
  void Detach();

 private:
  struct RectPart {
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 position;
    Vector2 sizeDelta{100, 100};
  };
  const engine::RectDriver* Driver() const { return driver && driver->IsDriving() ? driver : nullptr; }
  const RectPart& Read() const;
  RectPart& Write();
  Vector2 AnchorPoint() const;  // seen from the parent's pivot

  GameObject* parent = nullptr;
  std::vector<GameObject*> children;
  Vector3 position;  // of a rectangle only z counts
  Quaternion rotation;
  Vector3 scale = Vector3::One();
  std::unique_ptr<RectPart> rect;
  engine::RectDriver* driver = nullptr;

  friend class GameObject;
  friend class engine::World;
  friend class TemplateLoader;
};
