/*
 * Shifts one object so that a point on it lands on a target point. When enabled it can look up the
 * target by name, then align once after a delay, or frame after frame for a set time. Align does
 * the shift and can be called on its own.
 */
#include "ui/placement/AlignAttachPoints.h"

#include "core/Constants.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"

COMPONENT(AlignAttachPoints, Component) {
  FIELDS(PointToAttachTo, FindPointToAttach, PointToAttachName, ObjectToMove, MoversAttachPoint, SkipXAxisMovement,
         SkipYAxisMovement, SkipZAxisMovement, AlignOnEnable, OnEnableDelayInSeconds, AttachContinousTime);
  OPERATIONS(Align);
}

void AlignAttachPoints::OnEnabled() {
  if (FindPointToAttach) FindPoint();
  OnEnableDelayInSeconds = std::max(OnEnableDelayInSeconds, 0.0f);
  if (AlignOnEnable) Tween::Call(OnEnableDelayInSeconds, Action<>(this, &AlignAttachPoints::Align));
  if (AttachContinousTime > 0) StartTask(UpdateAttachment());
}

void AlignAttachPoints::FindPoint() {
  // Climbs to the topmost object, so the name is searched through the whole tree.
  const GameObject* root = gameObject;
  while (root->Parent()) root = root->Parent();
  PointToAttachTo = root->Find(PointToAttachName);
  if (!PointToAttachTo && Constants::Levels::IsGame()) PointToAttachTo = CanvasRoot()->Find(PointToAttachName);
}

// In a level everything hangs below one object, which is hidden on the map.
const GameObject* AlignAttachPoints::CanvasRoot() const {
  const GameObject* at = gameObject;
  // Stops at the top or directly below the named object. The counter ends the climb after 101
  // steps and takes the object reached.
  for (int ups = 0; at->Parent() && at->Parent()->Name() != "--Game Scene Off--"; ups++) {
    if (ups > 100) {
      Log::Error("AlignAttachPoints: Infinite loop looking for canvas root. Please check the hierarchy.");
      break;
    }
    at = at->Parent();
  }
  return at;
}

Task<> AlignAttachPoints::UpdateAttachment() {
  // Aligns at least once, as the time is checked before it is added. With 0.05 seconds and frames
  // of 0.02 it aligns three times.
  for (float elapsed = 0; elapsed <= AttachContinousTime; co_await NextFrame()) {
    elapsed += Time::Delta();
    Align();
  }
}

void AlignAttachPoints::Align() {
  if (!PointToAttachTo || !ObjectToMove || !MoversAttachPoint) return;
  // The object moves by the gap between the points: target 5, own point 2 and object 1 give a new
  // position of 4. A skipped axis keeps its gap.
  Vector3 way = PointToAttachTo->Position() - MoversAttachPoint->Position();
  if (SkipXAxisMovement) way.x = 0;
  if (SkipYAxisMovement) way.y = 0;
  if (SkipZAxisMovement) way.z = 0;
  ObjectToMove->SetPosition(ObjectToMove->Position() + way);
}
