/*
 * Keeps a list of the object's recent places, renewed in each late frame, and draws a strip of
 * triangles through them.
 */
#include "engine/picture/Trail.h"

#include "engine/world/Time.h"

COMPONENT(Trail, Renderer) {
  FIELDS(time, startWidth, endWidth);
  OPERATIONS(Clear);
}

void Trail::OnLateFrame() {
  while (!places.empty() && places.back().since + time < Time::Game()) places.pop_back();
  const Vector3 here = gameObject->Position();
  // A resting object renews its newest place instead of adding equal ones, so the list doesn't
  // grow while it stands still.
  if (!places.empty() && places.front().point == here) {
    places.front().since = Time::Game();
  } else {
    places.push_front({here, Time::Game()});
  }
}

void Trail::Draw(Painter& painter) {
  if (places.size() < 2) return;
  const Affine toOwn = gameObject->ToWorld().Inverse();
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  for (size_t i = 0; i < places.size(); i++) {
    // From the older neighbour to the newer one; at both ends the place itself stands in for the
    // one that is lacking.
    const Vector2 along = Vector2(places[i == 0 ? 0 : i - 1].point - places[std::min(i + 1, places.size() - 1)].point);
    const Vector2 forward = along.Normalized();
    const float age = Clamp01(static_cast<float>(Time::Game() - places[i].since) / std::max(time, 0.001f));
    const Vector3 side = Vector2(-forward.y, forward.x) * (Lerp(startWidth, endWidth, age) / 2);
    const Color faded = color.WithAlpha(color.a * (1 - age));
    vertices.push_back({toOwn.Point(places[i].point + side), {age, 1}, faded});
    vertices.push_back({toOwn.Point(places[i].point - side), {age, 0}, faded});
    if (i == 0) continue;
    // With i = 1, last is 2, and the triangles 0, 1, 3 and 0, 3, 2 fill the stretch between the
    // first two places.
    const int last = static_cast<int>(2 * i);
    indices.insert(indices.end(), {last - 2, last - 1, last + 1, last - 2, last + 1, last});
  }
  painter.Triangles(nullptr, material.Get(), vertices, indices);
}
