#pragma once

#include "engine/records/Members.h"
#include "engine/world/Component.h"

// Lets its object fall and be pushed, in fixed steps of game time. Bodies pass through each other.
class Body : public Component {
 public:
  static void Describe(Members<Body>& members);

  float mass = 1;
  float gravityScale = 1;

  // A kinematic body stays where it is put.
  void SetKinematic(bool on);
  // Works during the next fixed step; wakes a sleeping body.
  void AddForce(Vector2 force);
  Vector2 Velocity() const { return velocity; }
  // Stands still until it is pushed.
  void Sleep();

  static constexpr float gravity = -9.81f;
  // A fixed step of all bodies.
  static void RunStep();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Advance();

  bool kinematic = false;
  bool asleep = false;
  Vector2 velocity;
  Vector2 force;
};
