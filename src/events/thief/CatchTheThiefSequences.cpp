// What the thief does on the map, and his popups.
#include "analytics/QivFirebaseCrashlytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "engine/world/Tween.h"
#include "events/thief/CatchTheMinionPopupUI.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/thief/MinionAnimation.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorldManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/popups/MakePopup.h"

namespace {

// Null without a map or while the level has no button there, so callers wait with ButtonShows or
// test the result.
Ref<SelectLevel> ButtonOf(int level) {
  return MapWorldManager::HasInstance() ? MapWorldManager::Instance()->GetLevelButton(level) : nullptr;
}

engine::Waiting ButtonShows(int level) {
  return Until([level] { return static_cast<bool>(ButtonOf(level)); });
}

}  // namespace

bool CatchTheThiefController::IsUserInSameWorldWhereMaxLevelExist() {
  return static_cast<bool>(ButtonOf(UnlockManager::MaxLevelUnlocked()));
}

Ref<GameObject> CatchTheThiefController::FindHidingSpot() const {
  // Either button will do: the target's, or that of the highest level, which may already lie
  // beyond the target. A button found also proves that the world manager used below exists.
  if (!ButtonOf(GetTargetLevel()) && !IsUserInSameWorldWhereMaxLevelExist()) return nullptr;
  return MapWorldManager::Instance()->GetThiefSafePosition();
}

bool CatchTheThiefController::Greet() {
  const auto thief = Instance();
  // At the target level the thief is asked even with nothing announced, but SetThiefUI still
  // declines unless a state is set.
  if (!(thief->IsRewardAvailable() || thief->IsAnyPopupAboutToCome)) return false;
  return thief->SetThiefUI();
}

bool CatchTheThiefController::SetThiefUI() {
  switch (thiefState) {
    case ThiefState::ReadyToJump:
      ShowEventStartSequence();
      // The jump takes over the arrival only if the player is one level short of the start.
      // Otherwise the thief just stands at his level, and the arrival goes on as usual.
      return IsPlayerJustBehind();
    case ThiefState::Caught:
      ShowThiefCaughtSequence();
      return true;
    case ThiefState::RunAway:
      StartTask(ShowThiefMissSequence());
      return true;
    default:
      return false;
  }
}

// --- the figure

void CatchTheThiefController::SetMinionOnScreen() {
  // One figure serves the whole visit, so this may be called again before each scene.
  if (activeMinion) return;
  const auto map = ShowAdPopup::Instance();
  activeMinion = map->SpawnUI("Thief[off]", map->ThiefParent)->Get<MinionAnimation>();
}

void CatchTheThiefController::ShowEventStartSequence() { StartTask(PlayThiefJumpAnimation(IsPlayerJustBehind())); }

Task<> CatchTheThiefController::PlayThiefJumpAnimation(bool isPlayerJustBehindStartingLevel) {
  co_await NextFrame();
  // Cleared so that the play dialog doesn't open over the theft.
  MapFlow::NeedShowPlayDialog = false;
  // The figure is placed on this button, which may not have been built yet.
  co_await ButtonShows(GetStartingLevel());
  // A quick player has opened something by now, and would miss the theft beneath it.
  if (isPlayerJustBehindStartingLevel) co_await Until([] { return !FrostOverlay::IsAnyPopupOpen(); });
  SetMinionOnScreen();
  activeMinion->ShowAt(ButtonOf(GetStartingLevel())->gameObject);
  // The single idle of MoveMinionToTarget leads on into the theft. The looping one keeps him
  // waiting, and as the intro stays untold, the next arrival plays this sequence again.
  isPlayerJustBehindStartingLevel ? activeMinion->MoveMinionToTarget() : activeMinion->PlayIdleAnim(true);
  activeMinion->ShowEffect();
}

Task<> CatchTheThiefController::ThiefAtSafePosition() {
  // The player may be looking at another world; the thief is laid down once a fitting one is on
  // show.
  co_await Until([this] { return static_cast<bool>(FindHidingSpot()); });
  SpawnMinionAtIdlePosition(FindHidingSpot());
}

void CatchTheThiefController::SpawnMinionAtIdlePosition(const Ref<GameObject>& place) {
  // The wait before this may have outlasted the figure.
  if (!activeMinion) return;
  activeMinion->ShowAt(place);
  activeMinion->PlaySleepAnimationOnTarget();
}

Task<> CatchTheThiefController::PlayThiefWakeupAnimationOnTarget() {
  co_await ButtonShows(GetTargetLevel());
  SetMinionOnScreen();
  activeMinion->ShowAt(ButtonOf(GetTargetLevel())->gameObject);
  activeMinion->PlayIdleAnim(true);
  activeMinion->ShowEffect();
}

void CatchTheThiefController::FlyOutMinionOnEventFail() {
  constexpr float aboveTheMap = 50;
  if (!activeMinion) return;
  // Only the height changes, so he rises straight up from where he lies.
  const Vector3 from = activeMinion->gameObject->Position();
  Tween::Move(activeMinion->gameObject, {from.x, aboveTheMap, from.z}, 1.5f);
}

void CatchTheThiefController::OpenBox() {
  if (activeMinion) activeMinion->OpenTreasureBox();
}

// --- the end of a chase

void CatchTheThiefController::ShowThiefCaughtSequence() {
  // Set before the task starts, so the reward counts as pending during its waits too.
  isThiefCaughtRewardPending = true;
  StartTask(PlayThiefCaughtAnimation());
}

// Who has won the world's last level, too, still stands in the thief's world.
Task<> CatchTheThiefController::PlayThiefCaughtAnimation() {
  co_await NextFrame();
  MapFlow::NeedShowPlayDialog = false;
  co_await Until([this] { return static_cast<bool>(FindHidingSpot()); });
  co_await Seconds(2);
  co_await Until([] { return !FrostOverlay::IsAnyPopupOpen(); });
  // Asked again after the waits, in which the player may have left the map, turned to another tab
  // or been told already. Then the popup is left for a later arrival.
  isThiefCaughtRewardPending =
      Constants::Levels::IsMap() && PaginationTabController::Instance()->IsMapOpen() && CanShowEventEndPopUp();
  if (isThiefCaughtRewardPending) ShowThiefCaughtPopUp({this, &CatchTheThiefController::OnCaughtPopUpClosed});
}

void CatchTheThiefController::OnCaughtPopUpClosed() {
  // Starts the chain that pays: waking leads to the caught animation, that to the chest, and the
  // end of the chest's Claimed animation to GiveReward.
  if (activeMinion) activeMinion->PlayMinionRunAnimation();
  // With start 24 and target 30 this reports 6 levels.
  const int levels = GetTargetLevel() - GetStartingLevel();
  const auto minutes = static_cast<int>(EventData->TotalTimePassed().TotalMinutes()) % 60;
  QivGoogleAnalytics::Instance()->SendEventHit("CatchThief", "Time_" + std::to_string(minutes),
                                               "Level_" + std::to_string(GetStartingLevel()), levels);
  Preferences::SetInt(PP_LVLS_PLAYED_IN_LAST_RUSH_KEY, levels);
}

Task<> CatchTheThiefController::ShowThiefMissSequence() {
  // The failed popup must wait for the arrival's own popup step to be over.
  co_await Until([] { return ShowAdPopup::HasInstance() && ShowAdPopup::Instance()->popupShowed; });
  ShowEventFailPopUp();
  // The flag starts out true and stays true after any earlier popup; without this reset the wait
  // below would end at once.
  eventFailPopUpClosed = false;
  co_await Until([] { return *eventFailPopUpClosed; });
}

// --- popups

Ref<CatchTheMinionPopupUI> CatchTheThiefController::MakeEventPopUp() {
  return OpenPopup<CatchTheMinionPopupUI>(PopUpAssetLoader::GetEventPopUp(CatchTheFairyPopup),
                                          ShowAdPopup::Instance()->CatchTheThiefPopUpParent);
}

void CatchTheThiefController::ShowEventFailPopUp() {
  const auto popup = MakeEventPopUp();
  popup->ShowEventFailedPopUp();
  popup->AddEscape();
  // Noted on opening, not on closing, so a player who leaves with the popup open isn't told twice.
  EventData->IsEventEndNotified = true;
  Save();
}

void CatchTheThiefController::ShowThiefCaughtPopUp(const Action<>& callback) {
  // Declared outside the try block so that the report below can say how far the making got.
  Ref<CatchTheMinionPopupUI> popup;
  try {
    popup = MakeEventPopUp();
    popup->ShowThiefCaughtPopUp(callback);
    popup->AddEscape();
    // Comes last on purpose: if the popup fails, nothing is booked and the end isn't marked as
    // told, so IsCaught lets a later arrival try again.
    BookReward();
  } catch (const std::exception&) {
    QivFirebaseCrashlytics::SendErrorReport(
        "catchthethiefcontroller.showthiefcaughtpopup",
        "popup==null: " + QivExtensions::GetSafeValue([&] { return !popup->gameObject; }) +
            ", popupUI==null: " + QivExtensions::GetSafeValue([&] { return !popup; }) +
            ", EventData==null: " + QivExtensions::GetSafeValue([&] { return !EventData; }));
  }
}
