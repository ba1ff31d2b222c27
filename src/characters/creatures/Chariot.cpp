/*
 * Brings a chariot in, uncovers its parts and takes it out again, and steers the bees that do part
 * of the uncovering. Initilize shuffles the slot names, and timers then lead through DriveIn and
 * Park to ShowFreeParts. The shuffled order is shared: the first partsToReveal slots are left for
 * bees, the rest open by themselves. A bee gets its target from positions, which Park fills, so
 * flights can start once the chariot stands.
 */
#include "characters/creatures/Chariot.h"

#include "characters/AnimCtrl.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/creatures/ChariotController.h"
#include "core/helpers/QivExtensions.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"

COMPONENT(Chariot, Component) { FIELDS(chariotSkeleton, charioteer, chariotBee); }

const List<std::string>& Chariot::AllSlots() {
  static const List<std::string> all{"1a", "2a", "3a", "4a", "5a", "6a"};
  return all;
}

void Chariot::Initilize(Ref<GameObject> end, int parts) {
  endPoint = end;
  partsToReveal = parts;
  charioteer->Completed.AddOnce(this, &Chariot::OnCompleted);
  AnimCtrl::Play(charioteer, "Sit_Idle", true, 1);
  slotNames = AllSlots();
  // Shuffled on a copy, so which parts are left for the bees differs from one chariot to the next
  // and AllSlots keeps its order.
  QivExtensions::Shuffle(slotNames);
  positions.clear();
  // Counted from here, the drive starts after 1 second, the chariot parks at 3, rests at 6 and
  // shows its free parts at 7.
  Tween::Call(1, {this, &Chariot::DriveIn}, gameObject);
}

void Chariot::DriveIn() {
  AnimCtrl::Play(chariotSkeleton, "Entry", true, 1);
  Tween::Move(gameObject, endPoint->Position(), 2).OnComplete({this, &Chariot::Park});
}

void Chariot::Park() {
  for (const std::string& slot : slotNames) {
    // An entry here belongs to the slot name with the same index, which relies on the skeleton
    // having all six slots.
    if (chariotSkeleton->HasSlot(slot)) positions.push_back(chariotSkeleton->SlotPosition(slot));
  }
  AnimCtrl::Play(chariotSkeleton, "Blink", true, 1);
  const auto rest = [this] {
    AnimCtrl::Play(chariotSkeleton, "Idle", true, 1);
    Tween::Call(1, {this, &Chariot::ShowFreeParts}, gameObject);
  };
  Tween::Call(3, rest, gameObject);
}

// Those that no bee will come to.
void Chariot::ShowFreeParts() {
  // With partsToReveal at 4, indices 4 and 5 are uncovered here and 0 to 3 wait for bees. With 6,
  // none are.
  for (int i = partsToReveal; i < partCount; i++) Uncover(*chariotSkeleton, slotNames[static_cast<size_t>(i)]);
}

// Static, because the bees and the picture in the continue popup use it on skeletons handed to
// them.
void Chariot::Uncover(SkeletonView& chariot, const std::string& slot) {
  chariot.SetPiece(slot, "");
  chariot.SetSlotAlpha(slot, 0);
}

void Chariot::ActivatePart(int index, Vector3 beeSpawnPosition) {
  // The index counts from zero, so 6 and above have no part to go to.
  if (index >= partCount) return;
  GameObject* bee = GameObject::Copy(*chariotBee, gameObject);
  bee->SetPosition(beeSpawnPosition);
  if (index >= positions.Count()) return;
  const auto at = static_cast<size_t>(index);
  bee->Get<ChariotBee>()->StartBeeFlying(slotNames[at], positions[at], chariotSkeleton);
}

void Chariot::TakeOutChariot() {
  AnimCtrl::Play(chariotSkeleton, "Exit", true, 1);
  const auto controller = ChariotController::HasInstance() ? ChariotController::Instance() : nullptr;
  // Without a destination the exit clip still plays, but the chariot stays where it is.
  if (!controller || !controller->chariotDestinationPointAfterWon) return;
  Tween::Move(gameObject, controller->chariotDestinationPointAfterWon->Position(), 2);
}

// --- whoever drives it

void Chariot::PlayLossAnimation() { AnimCtrl::Play(charioteer, "Sit_Lose", true, 1); }
void Chariot::PlayWinAnimation() { AnimCtrl::Play(charioteer, "Sit_Win", true, 1); }
void Chariot::PlayContinueAnimation() { AnimCtrl::Play(charioteer, "Sit_Continue", true, 1); }
void Chariot::PlayRevealAnimation() { AnimCtrl::Play(charioteer, "Sit_Hit", false, 1); }

void Chariot::OnCompleted(const std::string& animation) {
  // The lose and win clips are left out, so the charioteer keeps that pose instead of going back
  // to idle.
  if (animation == "Sit_Hit" || animation == "Sit_Continue") AnimCtrl::Play(charioteer, "Sit_Idle", true, 1);
}

Ref<SkeletonData> Chariot::GetDataAsset() const { return chariotSkeleton->data; }

// --- the bee

COMPONENT(ChariotBee, Component) { FIELDS(flyCurve); }

void ChariotBee::StartBeeFlying(const std::string& slot, Vector3 target, const Ref<SkeletonView>& chariot) {
  onReveal = {ChariotController::Instance(), &ChariotController::ShowRevealEffect};
  // Slot and chariot are captured by value, as this runs long after StartBeeFlying has returned.
  const auto arrive = [this, slot, chariot] {
    onReveal(gameObject->Position());
    if (!chariot || !chariot->HasSlot(slot)) return;
    Chariot::Uncover(*chariot, slot);
    gameObject->Destroy();
    GameplayAnimReporter::Instance()->BirdLanded();
  };
  const Vector3 to{target.x, target.y, 0}, bend{0, -1, 0};
  // The bee waits 1.5 seconds and flies for 2, so it arrives about 3.5 seconds after the call. The
  // bend puts the first point of its way one unit below the target.
  Tween::MoveAlong(gameObject, to + bend, to, to, 2).Delay(1.5f).Overshoot(0.3f).Ease(flyCurve).OnComplete(arrive);
}
