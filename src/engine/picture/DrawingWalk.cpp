/*
 * Lists the visible graphics in the order in which they are drawn. Run visits the tree from its
 * roots; Visit asks an object's components, which write what they change into the shared branch,
 * then records the object's graphics and hands the branch on to the children. A stable sort then
 * puts the list in the world's order. What the components call works on the object being visited,
 * so it belongs inside Appear.
 */
#include "engine/picture/DrawingWalk.h"

#include <tuple>

#include "engine/picture/Graphic.h"
#include "engine/world/Scenes.h"

namespace engine {

void DrawingWalk::Add(Graphic& graphic) { added.push_back(&graphic); }

void DrawingWalk::StartCanvas(const std::string& sortingLayer, int order, Camera* camera) {
  branch.canvas = static_cast<int>(canvases.size());
  branch.camera = camera;
  // The graphics of the canvas all get this same place, and the stable sort keeps them in the
  // order of the walk.
  canvases.push_back({SortingLayers::PlaceOf(sortingLayer), order, place.origin.z, static_cast<int>(found.size())});
}

void DrawingWalk::MaskBelow(const Rect& area, const Sprite* shape) {
  // A second mask on the same object lies inside the first, as maskBelow already names that one.
  masks.push_back({branch.maskBelow, place, area, shape});
  branch.maskBelow = static_cast<int>(masks.size()) - 1;
}

bool DrawingWalk::IsOpen(int mask, Vector3 point) const {
  for (; mask >= 0; mask = masks[mask].around) {
    if (!masks[mask].area.Contains(Vector2(masks[mask].place.Inverse().Point(point)))) return false;
  }
  return true;
}

bool DrawingWalk::Place::operator<(const Place& other) const {
  // Depth is negated so that the larger z comes first and is covered by what is nearer.
  return std::tuple(layer, order, -depth, turn) < std::tuple(other.layer, other.order, -other.depth, other.turn);
}

DrawingWalk::Place DrawingWalk::PlaceOf(const Graphic& graphic) const {
  if (branch.canvas >= 0) return canvases[branch.canvas];
  const int turn = static_cast<int>(found.size());
  const auto* renderer = dynamic_cast<const Renderer*>(&graphic);
  if (!renderer) return {0, 0, place.origin.z, turn};
  return {SortingLayers::PlaceOf(renderer->sortingLayer), renderer->order, place.origin.z, turn};
}

void DrawingWalk::Run() {
  found.clear();
  canvases.clear();
  masks.clear();
  for (GameObject* root : Scenes::Roots()) {
    if (root->IsActiveInTree()) Visit(*root, {}, {});
  }
  // What has the same place stays in the order of the tree.
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  shown.clear();
  for (const auto& [order, one] : found) shown.push_back(one);
}

void DrawingWalk::Visit(GameObject& object, const Affine& above, const Branch& around) {
  const Affine here = object.ToWorld(above);
  place = here;
  branch = around;
  branch.maskBelow = around.mask;
  added.clear();
  for (Component* component : object.Components()) {
    if (component->IsRunning()) component->Appear(*this);
  }
  if (branch.hidden) return;
  // Recorded only after all components were asked, so that a Fade or StartCanvas counts even when
  // its component comes after the graphic.
  for (Graphic* graphic : added) {
    const Color tint = graphic->tint.WithAlpha(graphic->tint.a * branch.alpha);
    found.push_back({PlaceOf(*graphic), {graphic, here, tint, branch.mask, branch.camera}});
  }
  // A copy, because the visits to the children overwrite the member.
  Branch below = branch;
  below.mask = branch.maskBelow;
  for (GameObject* child : object.Children()) {
    if (child->IsActiveInTree()) Visit(*child, here, below);
  }
}

}  // namespace engine
