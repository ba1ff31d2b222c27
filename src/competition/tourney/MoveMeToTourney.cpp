/*
 * Starts when the component is enabled: CheckForUpdate has SetTrophy put hidden trophies at a
 * level button, MakeStars sends them off one by one, and Land ends a flight with sparks and the
 * callback. MapFlow::FinishedShowingTrophies is false while this runs. Both the end of MakeStars
 * and OnDisabled raise it, so an interrupted show does not leave it false.
 */
#include "competition/tourney/MoveMeToTourney.h"

#include "competition/tourney/QivasTournamentManager.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorldManager.h"
#include "ui/audio/BaseManager.h"

COMPONENT(MoveMeToTourney, Component) { FIELDS(Destination, ToSpawn, Vfx, Delay, CloseTime, Manipulate); }

Task<> MoveMeToTourney::CheckForUpdate() {
  MapFlow::FinishedShowingTrophies = !QivasTournamentManager::CanShowTourneyUI();
  if (MapFlow::FinishedShowingTrophies) co_return;
  co_await Seconds(1.5);
  trophies = SetTrophy(ToSpawn);
  co_await MakeStars();
}

List<Ref<GameObject>> MoveMeToTourney::SetTrophy(const Ref<GameObject>& pattern) {
  // Reading the count also zeroes it, so enabling the component again does not fly the same stars
  // twice.
  const int stars = std::exchange(*GlobalData::PreviousLevelNewStar, 0);
  GlobalData::PreviousLevelStarPosted = false;
  QivLog::Info("new stars ********* is " + std::to_string(stars));
  List<Ref<GameObject>> made;
  if (stars <= 0) return made;
  const auto button = MapWorldManager::Instance()->GetLevelButton(UnlockManager::MaxLevelUnlocked() - 1);
  for (int i = 0; button && i < stars; i++) {
    made.emplace_back(GameObject::Copy(*pattern, button->gameObject))->SetActive(false);
  }
  return made;
}

// With 2 trophies, counted from enabling, they leave at 1.5 + 1 + 0.5 = 3 s and at 3.5 s, and the
// flag rises at 5.5 s.
Task<> MoveMeToTourney::MakeStars() {
  co_await Seconds(1);
  for (int i = 0; i < trophies.Count(); i++) {
    co_await Seconds(0.5);
    if (!trophies[i]) continue;  // gone with its world
    Show(trophies[i], Destination->Position());
    BaseManager::Instance()->PlayOneShot(BaseManager::Instance()->sfxUI.open, 0.5f);
    AnimationFinish->Raise();
  }
  co_await Seconds(2);
  MapFlow::FinishedShowingTrophies = true;
}

void MoveMeToTourney::Show(const Ref<GameObject>& trophy, Vector3 destination, const Action<>& onReached) {
  trophy->SetActive(true);
  if (onReached) OnReachDestination = onReached;
  Tween::Scale(trophy.Get(), gameObject->LocalScale() * 5, TravelTime / 3);
  Tween::MoveAlong(trophy.Get(), destination + Manipulate, destination, destination, TravelTime)
      .Delay(Delay)
      .OnComplete([self = Ref(this), trophy] {
        // The component can go before the tween completes, hence the check on self.
        if (self) self->Land(trophy);
      });
}

void MoveMeToTourney::Land(const Ref<GameObject>& trophy) {
  GameObject* sparks = GameObject::Copy(*Vfx, Destination->Parent());
  sparks->SetPosition(Destination->Position());
  sparks->SetActive(true);
  sparks->Destroy(0.3f);
  trophy->Destroy(CloseTime);
  // Emptied as it is called, so the first trophy to land uses up the callback.
  std::exchange(OnReachDestination, {})();
}

void MoveMeToTourney::OnDisabled() {
  for (const auto& trophy : std::exchange(trophies, {})) {
    if (trophy) trophy->Destroy();
  }
  MapFlow::FinishedShowingTrophies = true;
  std::exchange(OnReachDestination, {})();
}
