#pragma once

#include <deque>

#include "engine/picture/Graphic.h"

// A ribbon along the way that its object has come. It grows thinner and fades towards its end; the material gives its
// picture, the whole of which lies along it from the object to the end.
class Trail : public Renderer {
 public:
  static void Describe(Members<Trail>& members);

  float time = 0.3f;        // seconds of game time until a place is forgotten
  float startWidth = 0.4f;  // in units of the world, at the object
  float endWidth = 0;

  void Clear() { places.clear(); }

  Rect Bounds() const override { return {}; }  // it lies anywhere
  void Draw(Painter& painter) override;

 private:
  void OnEnabled() override { Clear(); }
  void OnLateFrame() override;

  struct Place {
    Vector3 point;
    double since;
  };
  std::deque<Place> places;  // the newest first
};
