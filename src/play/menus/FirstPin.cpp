/*
 * Plays the gold pin through entry, idle and exit, and shows the notice that a pin can still be
 * won. The entry and the exit are each followed by a timed call for the next step, tied to the
 * object, and HideFirstPinEffect cuts that chain to leave early.
 */
#include "play/menus/FirstPin.h"

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/GameObject.h"
#include "engine/world/Transform.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "ui/texts/QivText.h"

COMPONENT(FirstPinEffectUI, Component) { FIELDS(flyingAnimationSkeleton, firstPinGlow); }

COMPONENT(FirstTimePinUI, Component) {
  FIELDS(firstTimeGoldPinMessageContainer, isOnMap, needToShowCrownRushMessage, levelNumber);
}

void FirstPinEffectUI::OnEnabled() {
  PlayAnim("Entry", false);
  After("Entry", [this] { ShowFirstPinEffectContinue("Idle"); });
}

void FirstPinEffectUI::PlayAnim(const std::string& animName, bool loop) {
  if (!flyingAnimationSkeleton) return;
  flyingAnimationSkeleton->timeScale = 1.3f;
  flyingAnimationSkeleton->Play(animName, loop);
}

void FirstPinEffectUI::After(const std::string& animation, const Action<>& next) {
  // An entry of 1.3 s played at 1.3 times the speed is over after 1 s, and the next step follows
  // 0.3 s later.
  Tween::Call(flyingAnimationSkeleton->Duration(animation), next, gameObject);
}

// Without the cancel, a call still waiting from the entry would start the idle loop over the exit.
void FirstPinEffectUI::HideFirstPinEffect() {
  Tween::Cancel(gameObject);  // in a hurry the pin is still on its way in
  PlayAnim("Exit", false);
  firstPinGlow->SetTrigger("End");
  After("Exit", {this, &FirstPinEffectUI::HideFirstPinEffectContinue});
}

void FirstPinEffectUI::HideFirstPinEffectContinue() { gameObject->SetActive(false); }

void FirstPinEffectUI::HideFirstPinEffectContinue2(const Ref<GameObject>& rt) {
  if (rt) Tween::MoveAnchored(rt.Get(), rt->AnchoredPosition() + Vector2{0, 500}, 1);
}

bool FirstPinMessageHandler::CanShowFirstPinInfo(bool isOnMap) {
  return !LevelPlayerPrefs::IsLevelPreviouslyPlayed(isOnMap);
}

void FirstTimePinUI::OnEnabled() {
  const int level = isOnMap ? MapFlow::QueuedLevel : GlobalData::Level;
  // Only the newest unlocked level, not played before and not the menu, has a pin to win; an older
  // one shows no notice.
  const bool canBeWon = level == UnlockManager::MaxLevelUnlocked() && !Constants::Levels::IsMenu() &&
                        FirstPinMessageHandler::CanShowFirstPinInfo(isOnMap);
  if (firstTimeGoldPinMessageContainer) firstTimeGoldPinMessageContainer->SetActive(canBeWon);
  if (canBeWon) levelNumber->Set(std::to_string(level));
}
