#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/picture/Painter.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"

// The layers in which the world is sorted. Names that are not there count as the first.
class SortingLayers {
 public:
  static void Use(std::vector<std::string> lowestFirst);  // "Default" and "UI" unless the game says otherwise
  static int PlaceOf(const std::string& name);
};

// Anything that can be seen. Drawing order: sorting layer, order, depth (smaller z in front), then the tree; inside a
// canvas the tree alone.
class Graphic : public Component {
 public:
  static void Describe(Members<Graphic>& members);

  Color color;
  Ref<Material> material;  // none is the plain look
  // Whether a touch stops here; only counts inside canvases.
  bool catchesTouches = true;

  // Lies over the colour, whatever that is, and fades by itself. A new fade takes the place of the one before.
  Color tint;
  void FadeTint(Color to, float seconds, bool realTime = false);
  void FadeAlpha(float to, float seconds, bool realTime = false);

  // A copy of the material that no other graphic shows.
  Material& OwnMaterial();

  // The room it takes, in own units, for touches and for leaving out what lies off the screen.
  virtual Rect Bounds() const { return gameObject->OwnRect(); }
  virtual void Draw(Painter& painter) = 0;

 protected:
  void OnCreated() override { gameObject->MakeRect(); }  // what canvases hold is rectangles

 private:
  void Appear(engine::DrawingWalk& walk) override;

  std::unique_ptr<Material> own;
  int fade = 0;
};

// A graphic of the world outside canvases, sorted by its own layer and order.
class Renderer : public Graphic {
 public:
  static void Describe(Members<Renderer>& members);

  std::string sortingLayer = "Default";
  int order = 0;

 protected:
  void OnCreated() override {}
};
