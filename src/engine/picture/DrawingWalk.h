#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/picture/Picture.h"

class Camera;
class Component;
class GameObject;
class Graphic;

namespace engine {

// Something that covers what is below it in the tree wherever it is not itself.
struct Mask {
  int around = -1;                // the mask that holds besides, by its place in the list
  Affine place;                   // from the masking object's space to the world
  Rect area;                      // in the object's own space
  const Sprite* shape = nullptr;  // only its opaque pixels let through; none is the whole area
};

// A graphic that can be seen, with all that its place in the tree does to it.
struct Shown {
  Graphic* graphic;
  Affine place;    // to the world
  Color tint;      // its own, faded by the groups around it
  int mask;        // by its place in the list; -1 is none
  Camera* camera;  // the only one that draws it; none is every camera
};

// Walks over the tree and lists what can be seen, the lowest first. Each running component is asked once through
// Appear: graphics add themselves; canvases, groups and masks say what holds for their object and all below it.
class DrawingWalk {
 public:
  // For Appear.
  void Add(Graphic& graphic);
  // The branch has one place in the world's order; inside it the tree alone decides. Only the camera draws it.
  void StartCanvas(const std::string& sortingLayer, int order, Camera* camera);
  void Hide() { branch.hidden = true; }  // nothing of the branch is seen
  void Fade(float alpha) { branch.alpha *= alpha; }
  // Holds for what is below the object, not for the object's own graphics.
  void MaskBelow(const Rect& area, const Sprite* shape = nullptr);

  // For pictures and touches.
  void Run();
  const std::vector<Shown>& InOrder() const { return shown; }
  const std::vector<Mask>& Masks() const { return masks; }
  // Whether the masks around let through what lies at this point of the world.
  bool IsOpen(int mask, Vector3 point) const;

 private:
  struct Branch {
    float alpha = 1;
    int mask = -1;
    int maskBelow = -1;
    int canvas = -1;  // by its place in the list
    Camera* camera = nullptr;
    bool hidden = false;
  };
  // Where something stands in the world's order. A canvas has one for all that it holds.
  struct Place {
    int layer;
    int order;
    float depth;
    int turn;  // in the walk
    bool operator<(const Place& other) const;
  };
  void Visit(GameObject& object, const Affine& above, const Branch& branch);
  Place PlaceOf(const Graphic& graphic) const;

  Branch branch;  // of the object whose components are being asked
  Affine place;
  std::vector<Graphic*> added;
  std::vector<Place> canvases;
  std::vector<std::pair<Place, Shown>> found;
  std::vector<Shown> shown;
  std::vector<Mask> masks;
};

}  // namespace engine
