#pragma once

#include <string_view>

#include "engine/records/Json.h"

class GameObject;

namespace engine {

// How files place an object, all words optional:
//   "position": [x, y] or [x, y, z]      "rotation": degrees or [x, y, z]      "scale": a number, [x, y] or [x, y, z]
// and for a rectangle
//   "anchor": words in any order such as "top", "bottom left", "stretch", "top stretch" (the whole width at the top),
//             or numbers [x, y] or [left, bottom, right, top]
//   "pivot":  the same words or [x, y]
//   "size": [width, height], "width", "height"; on a stretched side what it measures beyond its anchors
//   "margin": what a stretched side leaves free: a number or [left, bottom, right, top]
// An object below a rectangle is one too; so is every canvas.
bool IsPlacementWord(std::string_view word);
void ReadPlacement(GameObject& object, const Json& description);  // throws ReadError

}  // namespace engine
