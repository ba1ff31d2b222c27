#pragma once

#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace engine {

// The layer's own widgets above the whole game, before a camera of their own. They are placed in pixels of the picture
// from its upper left corner.
class Overlay {
 public:
  static GameObject* Root();
  static Image* AddBox(GameObject* parent, const Rect& place, Color color, bool rounded = true);
  static Text* AddText(GameObject* parent, const Rect& place, const std::string& text, float size, Color color);
  static Button* AddButton(GameObject* parent, const Rect& place, const std::string& label, float size);
  static void Place(GameObject& widget, const Rect& place);

  static constexpr Color ink{0.29f, 0.17f, 0.2f, 1};
  static constexpr Color paper{1, 0.96f, 0.89f, 1};
  static constexpr Color accent{0.98f, 0.62f, 0.25f, 1};
};

}  // namespace engine
