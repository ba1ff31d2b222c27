#pragma once

#include <optional>

#include "engine/picture/Camera.h"

// The point of a rectangle's plane that a camera shows at a place of the screen; none when it sees the plane from its
// edge.
std::optional<Vector2> LocalPointAt(const Affine& place, Vector2 screen, const Camera& camera);
std::optional<Vector2> LocalPointAt(const Transform& rect, Vector2 screen, const Camera& camera);
std::optional<Vector3> WorldPointAt(const Transform& rect, Vector2 screen, const Camera& camera);
