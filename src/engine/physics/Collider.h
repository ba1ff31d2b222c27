#pragma once

#include "engine/records/Members.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"

// An area of the world that points are tested against, as it stands at that moment.
class Collider : public Component {
 public:
  static void Describe(Members<Collider>& members);

  Vector2 offset;
  bool Covers(Vector2 worldPoint) const;

  // The enabled collider on an active object that lies at a point of the world; of several the one in front. Those of
  // bodies are left out, so that nothing that falls past gets in the way of a touch.
  static Ref<Collider> At(Vector2 worldPoint);

 private:
  virtual bool Contains(Vector2 point) const = 0;
  void OnEnabled() override;
  void OnDisabled() override;
};

class CircleCollider : public Collider {
 public:
  static void Describe(Members<CircleCollider>& members);
  float radius = 0.5f;

 private:
  bool Contains(Vector2 point) const override { return point.SquaredLength() <= radius * radius; }
};

class BoxCollider : public Collider {
 public:
  static void Describe(Members<BoxCollider>& members);
  Vector2 size{1, 1};

 private:
  bool Contains(Vector2 point) const override {
    return std::abs(point.x) <= size.x / 2 && std::abs(point.y) <= size.y / 2;
  }
};
