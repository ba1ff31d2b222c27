#include "core/QivEscape.h"

#include "engine/input/Keys.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "ui/panels/Blocker.h"

// The promise of at most 10 s holds in a dialog that has stopped the game's time, too.
void QivEscape::Disable() {
  isEnabled = false;
  Tween::Cancel(enableCall);
  enableCall = Tween::Call(MAX_DISABLE_TIME, {this, &QivEscape::Enable}, gameObject).RealTime();
}

void QivEscape::Enable() {
  Tween::Cancel(enableCall);
  isEnabled = true;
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
  const Ref<IEscape> handler = escapeList.back();
  const auto* component = dynamic_cast<const Component*>(handler.Get());
  if (!Blocker::Covers(component ? component->gameObject : nullptr)) handler->Escaped();
}
