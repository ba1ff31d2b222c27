#pragma once

#include <vector>

#include "engine/picture/Graphic.h"

// What makes up the land of a world. Each of these is one graphic for hundreds of pictures, so that the map scrolls
// smoothly; only what is on the screen is drawn.

// Trees, houses, flowers: the one in front comes last.
class Scenery : public Graphic {
 public:
  static void Describe(Members<Scenery>& members);
  Scenery() { catchesTouches = false; }

  struct Thing {
    static void Describe(Members<Thing>& members);
    Ref<Sprite> sprite;
    Vector2 at;  // the middle of its foot
    Vector2 scale{1, 1};
    Color color;
  };
  List<Thing> things;

  Rect Bounds() const override { return {}; }
  void Draw(Painter& painter) override;

 private:
  void Prepare(float pixelsPerUnit) const;

  bool isPrepared = false;
};

// A band along a smooth line, such as a road or a river. Its sprite runs across it.
class Ribbon : public Graphic {
 public:
  static void Describe(Members<Ribbon>& members);
  Ribbon() { catchesTouches = false; }

  Ref<Sprite> sprite;
  List<Vector2> points;
  float width = 60;

  Rect Bounds() const override { return {}; }
  void Draw(Painter& painter) override;

 private:
  Vector2 At(int segment, float share) const;
  void Build();

  std::vector<Vertex> edges;  // the left and the right end of each step
};
