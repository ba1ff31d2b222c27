/*
 * Plays the thief and his chest as chains of animations, in which the end of one starts the next.
 * The theft goes from a single idle through picking up the chest, the run and the drop to sleep,
 * and then opens the start popup. The catch goes from waking to caught to the chest, whose last
 * animation asks the controller for the reward. During the theft the map is locked, and locksMap
 * and blocksTouches record this so that OnDisabled can undo it.
 */
#include "events/thief/MinionAnimation.h"

#include "characters/AnimName.h"
#include "competition/race/RaceMap.h"
#include "engine/animation/SkeletonView.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Slider.h"
#include "engine/world/Tween.h"
#include "events/thief/CatchTheMinionPopupUI.h"
#include "events/thief/CatchTheThiefController.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"
#include "ui/scrolling/TouchScroller.h"

namespace {

using Raccoon = AnimName::MinionOtterAnimation;

// Of the player and of the rivals in a race.
void ShowMarkers(bool shown) {
  const auto map = LevelSelectController::Instance();
  map->squirrelIcon->SetActive(shown);
  // The canvas for a race may be absent.
  if (map->raceMapIconCanvas) map->raceMapIconCanvas->gameObject->SetActive(shown);
}

}  // namespace

COMPONENT(CatchTheThiefTreasureBox, Component) { FIELDS(skeleton); }

void CatchTheThiefTreasureBox::Show() {
  gameObject->SetActive(true);
  PlayAnim("Idle", true, 1);
  // The chest stands closed for a moment before it opens.
  CallLater(this, &CatchTheThiefTreasureBox::OpenBox, 1);
}

void CatchTheThiefTreasureBox::PlayAnim(const std::string& name, bool loop, float timeScale) {
  if (!SetAnimationState()) return QivLog::Error("The animation state of the thief's chest is missing");
  skeleton->timeScale = timeScale;
  skeleton->Play(name, loop);
}

bool CatchTheThiefTreasureBox::SetAnimationState() {
  if (!skeleton || !skeleton->HasState()) return false;
  // The listener must be in place before Play, or the end of Claimed would go unheard and the
  // reward would not fly.
  skeleton->Completed.AddOnce(this, &CatchTheThiefTreasureBox::OnAnimationCompleted);
  return true;
}

void CatchTheThiefTreasureBox::OnAnimationCompleted(const std::string& name) {
  // Other animations of the chest end here without effect.
  if (name == "Claimed") CatchTheThiefController::Instance()->GiveReward(gameObject);
}

COMPONENT(MinionAnimation, QivUpdater) {
  FIELDS(skeleton, treasureBox, ProgressionBarCanvas, ProgressionSlider, greenBarColor, redBarColor, effect);
}

void MinionAnimation::OnDisabled() {
  QivUpdater::OnDisabled();
  StopTasks();
  Tween::Cancel(gameObject);
  // A figure switched off in mid-theft would leave the map frozen, as the tasks that unlock it
  // have just been stopped. Both flags need their own check, because LockMap(false) doesn't lift
  // the touch block.
  if (locksMap) LockMap(false);
  if (blocksTouches) BlockTouches(false);
}

// Puts the figure back to its plain look at a new place, whatever an earlier scene left behind;
// the caller then starts the animation.
void MinionAnimation::ShowAt(const Ref<GameObject>& place) {
  gameObject->SetPosition(place->Position());
  gameObject->SetActive(true);
  skeleton->gameObject->SetActive(true);
  effect->SetActive(false);
  HideTreasureBox();
}

void MinionAnimation::ShowEffect() {
  effect->SetActive(true);
  Tween::Call(
      2, [shown = effect] { shown->SetActive(false); }, effect.Get());
}

void MinionAnimation::QivUpdate() {
  const auto thief = CatchTheThiefController::Instance();
  if (!thief->IsEventLive() || !thief->EventData->IsIntroShown) return;
  // The share of the basic three hours: 54 minutes left are 0.3 and colour the bar red, 90 minutes
  // are 0.5 and keep it green. Below 18 minutes the bar stays at 0.1, so that something of it can
  // still be seen.
  const auto left = static_cast<float>(thief->GetRemainingTime().TotalSeconds() / thief->GetTotalTimeInSec());
  ProgressionSlider->SetValue(std::max(left, 0.1f));
  ProgressionSlider->fill->color = left < 0.35f ? redBarColor : greenBarColor;
}

// --- animations

bool MinionAnimation::SetAnimationState() {
  if (!skeleton || !skeleton->HasState()) return false;
  skeleton->Completed.AddOnce(this, &MinionAnimation::OnAnimationCompleted);
  return true;
}

void MinionAnimation::PlayAnim(const std::string& name, bool loop, float timeScale) {
  if (!SetAnimationState()) return;
  lastPlayedAnimation = name;
  skeleton->timeScale = timeScale;
  skeleton->Play(name, loop);
}

void MinionAnimation::OnAnimationCompleted(const std::string& name) {
  // Without stayInIdle, a thief who merely waits at his level would begin the theft after his
  // first idle.
  if (name == Raccoon::Idle && !stayInIdle) return PlayChestPickAnim();
  if (name == Raccoon::StealPick) return PlayJumpAnim();
  if (name == Raccoon::StealDrop) return PlaySleepAnim();
  if (name == Raccoon::WakeUp) return PlayMinionCaughtAnim();
  if (name != Raccoon::Caught) return;
  // The chest takes the figure's place, so the skeleton is hidden but the object that carries both
  // stays active.
  skeleton->gameObject->SetActive(false);
  treasureBox->Show();
}

void MinionAnimation::PlayIdleAnim(bool stay) {
  stayInIdle = stay;
  PlayAnim(Raccoon::Idle, stay, 1);
  // Only the idle before a theft locks the map; a waiting thief leaves it free.
  if (!stay) LockMap(true);
  ProgressionBarCanvas->SetActive(false);
}

void MinionAnimation::PlayChestPickAnim() { PlayAnim(Raccoon::StealPick, false, 1); }
void MinionAnimation::PlayChestDropAnim() { PlayAnim(Raccoon::StealDrop, false, 1); }
// Plays the waking animation, whose end leads to PlayMinionCaughtAnim.
void MinionAnimation::PlayMinionRunAnimation() { PlayAnim(Raccoon::WakeUp, false, 1); }

void MinionAnimation::PlaySleepAnimationOnTarget() {
  PlayAnim(Raccoon::Sleep, true, 1);
  const auto& chase = CatchTheThiefController::Instance()->EventData;
  ProgressionBarCanvas->SetActive(chase && chase->IsIntroShown);
  // Fills the bar at once instead of leaving an old value until the next update.
  QivUpdate();
}

void MinionAnimation::PlayMinionCaughtAnim() {
  PlayAnim(Raccoon::Caught, false, 1);
  ProgressionBarCanvas->SetActive(false);
}

// --- the theft

void MinionAnimation::MoveMinionToTarget() { PlayIdleAnim(false); }

// Locking also blocks touches, but unlocking returns only scrolling, map touch and markers. The
// touch block stays up until EnableMapTouch, so nothing can be opened between the run and the
// start popup.
void MinionAnimation::LockMap(bool locked) {
  locksMap = locked;
  TouchScroller::Enabled = !locked;
  // The flag and the scroller are set before this check, so scrolling comes back even if the map
  // is gone.
  if (!LevelSelectController::HasInstance()) return;
  LevelSelectController::Instance()->DisableMapTouch(locked);
  locked ? BlockTouches(true) : ShowMarkers(true);
}

// Until his story is told, which would else come on top of whatever the player has opened meanwhile.
void MinionAnimation::BlockTouches(bool blocked) {
  blocksTouches = blocked;
  if (ShowAdPopup::HasInstance()) ShowAdPopup::Instance()->rayCastBlocker->SetActive(blocked);
}

Task<> MinionAnimation::RunToHidingSpot() {
  constexpr float secondsPerLevel = 0.15f;
  const auto thief = CatchTheThiefController::Instance();
  const auto map = LevelSelectController::Instance();
  ShowMarkers(false);
  co_await Until([thief] { return static_cast<bool>(thief->FindHidingSpot()); });
  const Vector3 spot = thief->FindHidingSpot()->Position();
  // The run takes longer the more levels it covers: from 24 to 30 it is 6 * 0.15 = 0.9 seconds.
  const float seconds = static_cast<float>(thief->GetTargetLevel() - thief->GetStartingLevel()) * secondsPerLevel;
  co_await Seconds(0.1);
  // Read before the pan, so the camera can return to where the player was.
  const float home = map->mapScrollCamera->gameObject->Position().y;
  LockMap(true);
  // Figure and camera move for the same time, so he stays in view. His arrival starts the drop,
  // while this task goes on to bring the camera home.
  Tween::Move(gameObject, {spot.x, spot.y, 0}, seconds).OnComplete({this, &MinionAnimation::PlayChestDropAnim});
  co_await PanCamera(spot.y, seconds);
  co_await Seconds(0.5);
  co_await PanCamera(home, 1.5f);
  LockMap(false);
}

Task<> MinionAnimation::PanCamera(float height, float seconds) {
  const auto map = LevelSelectController::Instance();
  const auto move = [map](float y) {
    map->UpdateCamPosition(map->GetClampedPosition(y));
    map->MoveCam(y);
  };
  const int pan = Tween::Value(map->mapScrollCamera->gameObject->Position().y, height, seconds, move, gameObject);
  // Waits until the tween no longer runs, so the pans in RunToHidingSpot follow one another.
  co_await Until([pan] { return !Tween::IsRunning(pan); });
}

void MinionAnimation::PlaySleepAnim() {
  PlaySleepAnimationOnTarget();
  StartTask(TellStorySoon());
}

Task<> MinionAnimation::TellStorySoon() {
  // Leaves the player a look at the sleeping thief before the popup covers the map.
  co_await Seconds(2);
  EnableMapTouch();
}

// The time runs from here.
void MinionAnimation::EnableMapTouch() {
  const auto thief = CatchTheThiefController::Instance();
  if (thief->EventData) {
    // Set before the clock is restarted, whose Save stores both. The popup and the map button
    // below also depend on it.
    thief->EventData->IsIntroShown = true;
    thief->UpdateCatchTheThiefTime();
  }
  BlockTouches(false);
  const auto popup = CatchTheThiefController::MakeEventPopUp();
  popup->ShowEventStartPopUp();
  // The delay keeps a hasty press of the escape key from closing the story unread.
  popup->CallLater(popup.Get(), &CatchTheMinionPopupUI::AddEscape, 1);
  ProgressionBarCanvas->SetActive(true);
  // Raised last, when the chase already counts as on, so that the map button finds it live.
  CatchTheThiefController::EventStarted->Raise();
}
