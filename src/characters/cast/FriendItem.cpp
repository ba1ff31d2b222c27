/*
 * Plays the friend's clips as the level goes on, and moves the friend into and out of place. Calls
 * from the game choose a clip; when one ends, OnCompleted decides whether the friend idles, wins
 * or leaves. Delayed steps are tied to gameObject, so cancelling its tweens drops them together.
 * The spawner at the end copies the friend from its asset and holds that copy until Free.
 */
#include "characters/cast/FriendItem.h"

#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "config/GlobalData.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(FriendItem, Component) { FIELDS(skeleton, initialPosRef, defaultPosRef, bakerTray, topBun); }

void FriendItem::OnCreated() { gameObject->SetActive(false); }

void FriendItem::OnStarted() {
  skeleton->Completed.AddOnce(this, &FriendItem::OnCompleted);
  skeleton->gameObject->SetLocalPosition(initialPosRef->LocalPosition());
}

// The delayed calls capture this, so they must not outlive the friend.
void FriendItem::OnDestroyed() { Tween::Cancel(gameObject); }

// Looked up anew at each use, which lets both friends share the rest of the code. Levels other
// than the hamster's get the baker's names.
const AnimName::FriendAnimation& FriendItem::Names() const {
  return GlobalData::IsFeedTheHamsterLevel() ? AnimName::HamsterAnimation : AnimName::BakerAnimation;
}

void FriendItem::Play(const std::string& animation, bool loop, float timeScale) {
  AnimCtrl::Play(skeleton, animation, loop, timeScale);
}

void FriendItem::GameStarting() {
  const auto enter = [this] {
    skeleton->gameObject->SetLocalPosition(defaultPosRef->LocalPosition());
    Play(Names().Entry, false, 1);
  };
  Tween::Call(0.3f, enter, gameObject);
}

void FriendItem::Normal() {
  // Skipped while idle is already current, so repeated calls don't start the clip over.
  if (skeleton->Current() != Names().Idle) Play(Names().Idle, true, 0.8f);
}

void FriendItem::Aim() { Play(Names().Aim, true, GlobalData::IsFeedTheHamsterLevel() ? 0.5f : 1); }

void FriendItem::Lose() { Play(Names().Lose, true, 1); }

// The burger is closed before the hamster cheers.
void FriendItem::Win() {
  // The baker's clip plays once, and its end leads through OnCompleted to Leave.
  if (!GlobalData::IsFeedTheHamsterLevel()) return Play(Names().Win, false, 1);
  topBun->SetActive(true);
  topBun->Get<Animator>()->SetTrigger("Show");
  Tween::Call(
      1, [this] { Play(Names().Win, true, 0.7f); }, gameObject);
}

void FriendItem::Special(SpecialState specialState) {
  if (specialState == SpecialState::BubbleMiss) {
    Play(Names().Miss, false, GlobalData::IsFeedTheHamsterLevel() ? 0.7f : 1);
  } else if (specialState == SpecialState::BubbleHit) {
    Play(Names().Hit, false, 0.8f);
  } else if (specialState == SpecialState::BirdRescued) {
    Tween::Call(
        1, [this] { Play(Names().Collect, false, 0.85f); }, gameObject);
  }
}

// The tray comes along, to where the friend waited before the level.
void FriendItem::Leave() {
  Play(Names().Exit, false, 1);
  // Moves the whole object, not just the skeleton as GameStarting does. The move lasts as long as
  // the exit clip, so both end together.
  Tween::MoveLocal(gameObject, initialPosRef->LocalPosition(), skeleton->Duration(Names().Exit)).Ease(Easing::InBack);
}

void FriendItem::OnCompleted(const std::string& animation) {
  const AnimName::FriendAnimation& names = Names();
  if (animation == names.Win) return Leave();
  if (animation == names.Exit) {
    if (GlobalData::IsFeedTheHamsterLevel()) skeleton->gameObject->SetActive(false);
    return;
  }
  // Aim, Lose and Idle are missing from this list on purpose of the flow: their end changes
  // nothing.
  const auto actions = {names.Entry, names.Miss, names.Hit, names.Idle_Action, names.Collect};
  if (std::find(actions.begin(), actions.end(), animation) == actions.end()) return;
  // Both must hold: the game has ended and the latest BirdLanded call was the final one. Otherwise
  // a finished clip leads back to idle.
  if (GameplayController::Instance()->gameEnded && isFinalTargetCollected) {
    Win();
  } else {
    Normal();
  }
}

COMPONENT(FriendItemSpawner, Component) { FIELDS(Me); }

std::string FriendItemSpawner::GetPath() const { return EnumName(Me); }

Ref<FriendItem> FriendItemSpawner::Spawn() {
  const auto original = QivAssetBundleManager::Instance()->GetCharacters(GetPath());
  // The search includes inactive objects because the friend switches itself off in OnCreated. The
  // new copy replaces item, so Free has to come before a second Spawn.
  item = GameObject::Copy(*original, gameObject)->GetBelow<FriendItem>(Search::InactiveToo);
  return item;
}

void FriendItemSpawner::Free() {
  if (item) item->gameObject->Destroy();
  item = nullptr;
}
