#include "engine/ui/MovingPanels.h"

#include "engine/base/ProcessState.h"
#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"

namespace {

struct MovingPanel {
  Ref<GameObject> object;
  int movement;
};

Static<std::vector<MovingPanel>> moving;

}  // namespace

void MovingPanels::Add(GameObject* panel, int movement) {
  std::erase_if(*moving, [](const MovingPanel& each) { return !Tween::IsRunning(each.movement); });
  moving->push_back({panel, movement});
}

bool MovingPanels::Hold(const GameObject& object) {
  return std::ranges::any_of(*moving, [&](const MovingPanel& panel) {
    return panel.object && Tween::IsRunning(panel.movement) && object.IsBelow(*panel.object);
  });
}
