/*
 * Moves the enabled bodies by one fixed step at a time. Between steps AddForce only gathers;
 * Advance turns the sum into velocity and then into a new position.
 */
#include "engine/physics/Body.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

namespace {

Static<engine::HookList> bodies;

}  // namespace

COMPONENT(Body, Component) { FIELDS(mass, gravityScale, kinematic); }

void Body::OnEnabled() { bodies->Add(this); }
void Body::OnDisabled() { bodies->Remove(this); }
void Body::RunStep() { bodies->Run("Advance", &Body::Advance); }

void Body::SetKinematic(bool on) {
  kinematic = on;
  asleep = false;
  velocity = force = {};
}

void Body::AddForce(Vector2 added) {
  if (kinematic) return;
  force += added;
  asleep = false;
}

void Body::Sleep() {
  velocity = force = {};
  asleep = true;
}

void Body::Advance() {
  if (kinematic || asleep) return;
  // The new velocity already moves the body in this step: from rest, with steps of 0.02 and no
  // force, it becomes -0.1962 and the body sinks by 0.003924.
  velocity += force * (Time::fixedStep / mass) + Vector2(0, gravity * gravityScale * Time::fixedStep);
  force = {};
  gameObject->SetPosition(gameObject->Position() + velocity * Time::fixedStep);
}
