/*
 * Polls the back key each frame and passes an accepted press to one handler. The newest handler is
 * the candidate; a popup in front can redirect the press to its own newest handler or drop it.
 * Blockers and moving panels are checked last, so a press they stop is already used up and starts
 * a new gap.
 */
#include "core/QivEscape.h"

#include "engine/input/Keys.h"
#include "engine/ui/MovingPanels.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "ui/panels/Blocker.h"
#include "ui/panels/DisableQivEscape.h"
#include "ui/panels/FrostOverlay.h"

namespace {

const GameObject* ObjectOf(const Ref<IEscape>& handler) {
  const auto* component = dynamic_cast<const Component*>(handler.Get());
  return component ? component->gameObject : nullptr;
}

// The newest one, unless that has appeared behind a popup: then the key is the popup's, or nobody's.
Ref<IEscape> FrontHandler(const List<Ref<IEscape>>& handlers) {
  // The list must not be empty; OnFrame checks that first.
  const Ref<IEscape> newest = handlers.back();
  const Ref<GameObject> front = FrostOverlay::FrontHolder();
  if (!front || dynamic_cast<const DisableQivEscape*>(newest.Get())) return newest;
  const auto isInFront = [&](const GameObject* object) { return object && object->IsBelow(*front); };
  if (!isInFront(Blocker::MetAt(ObjectOf(newest)).Get())) return newest;
  // Searches from the back, so the last added handler inside the popup wins.
  const auto own = std::find_if(handlers.rbegin(), handlers.rend(),
                                [&](const Ref<IEscape>& handler) { return isInFront(ObjectOf(handler)); });
  return own == handlers.rend() ? nullptr : *own;
}

}  // namespace

// The promise of at most 10 s holds in a dialog that has stopped the game's time, too.
void QivEscape::Disable() {
  isEnabled = false;
  // Cancels the earlier timer, which would otherwise enable the key too soon after a second
  // Disable.
  Tween::Cancel(enableCall);
  enableCall = Tween::Call(MAX_DISABLE_TIME, {this, &QivEscape::Enable}, gameObject).RealTime();
}

void QivEscape::Enable() {
  Tween::Cancel(enableCall);
  isEnabled = true;
  // Keeps a key still held from counting at once.
  RegisterEscape();
}

void QivEscape::RegisterEscape() { blockTillTime = static_cast<float>(Time::Real()) + minEscapeGap; }

bool QivEscape::IsEscape() {
  if (!Keys::IsHeld(Key::Back) || static_cast<float>(Time::Real()) <= blockTillTime) return false;
  RegisterEscape();
  return true;
}

void QivEscape::OnFrame() {
  if (!isEnabled || escapeList.empty()) return;
  if (!IsEscape()) return;
  const Ref<IEscape> handler = FrontHandler(escapeList);
  const GameObject* object = ObjectOf(handler);
  if (!handler || Blocker::Covers(object) || (object && MovingPanels::Hold(*object))) return;
  handler->Escaped();
}
