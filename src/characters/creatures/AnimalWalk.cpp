/*
 * Sends an unlocked creature across the meadow again and again, with random pauses. Begin stops
 * old timers, hides the creatures and sets the first timer; ShowAnimal then starts a walk and sets
 * the timer for the next. The timers belong to gameObject, so one Cancel ends the whole chain,
 * including a pending resume from PauseAnim.
 */
#include "characters/creatures/AnimalWalk.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "engine/animation/Animator.h"
#include "engine/animation/PathFollower.h"
#include "engine/world/Tween.h"

COMPONENT(AnimalAnimator, Component) { FIELDS(me); }

void AnimalAnimator::OnCreated() { anim = gameObject->Get<Animator>(); }

void AnimalAnimator::SetVal(bool moving) {
  if (!anim || !gameObject->IsActiveInTree()) return;
  // The animator has to be ready before the flag is set on it.
  if (!anim->IsInitialized()) anim->Rebind();
  anim->SetBool("Show", moving);
}

COMPONENT(AnimalWalk, Component) {
  FIELDS(isTest);
  OPERATIONS(LeftCorner, RightCorner, PauseAnim);
}

void AnimalWalk::OnCreated() {
  animalMover = gameObject->GetBelow<PathFollower>(Search::InactiveToo);
  myAnimals = gameObject->GetAllBelow<AnimalAnimator>(Search::InactiveToo);
}

void AnimalWalk::OnDisabled() { Tween::Cancel(gameObject); }

void AnimalWalk::Begin() {
  Tween::Cancel(gameObject);
  isGameOver = false;
  unlockedAnims.clear();
  for (const auto& creature : myAnimals) {
    if (UnlockManager::Instance()->IsUnlocked(creature->me)) unlockedAnims.push_back(creature);
    creature->gameObject->SetActive(false);
  }
  const bool isWanted = !QivSetting::HasUserSetting() || QivSetting::Instance()->userSetting->animalOn;
  // Enabling the object again runs Begin through OnEnabled, which checks the setting and the
  // unlocks anew.
  if (!isWanted || unlockedAnims.empty()) return gameObject->SetActive(false);
  ChooseAnimal();
  Tween::Call(
      isTest ? 1 : Random::Range(7.0f, 12.0f), [this] { ShowAnimal(); }, gameObject);
}

// A level that brings a new creature shows it.
void AnimalWalk::ChooseAnimal() {
  const Animals newest = UnlockManager::Instance()->ToUnlockAnimal(GlobalData::Level, false);
  for (const auto& creature : unlockedAnims) {
    if (creature->me == newest) animal = creature;
  }
  // An earlier choice stays until a level brings a newer creature, so chance decides just once.
  if (!animal) animal = QivRandom::pickRandom(unlockedAnims);
}

void AnimalWalk::ShowAnimal() {
  // Returning before the next timer is set is what ends the chain.
  if (isGameOver) return;
  isStraight = QivRandom::getRandomBool();
  animalMover->gameObject->SetActive(true);
  for (const auto& creature : unlockedAnims) creature->gameObject->SetActive(creature == animal);
  animal->StartAnim();
  animalMover->reversed = !isStraight;
  animalMover->gameObject->SetLocalEuler({0, isStraight ? 180.0f : 0, 0});
  animalMover->StartMove();
  const float pause = isTest ? Random::Range(18.0f, 22.0f) : Random::Range(40.0f, 60.0f);
  // Counted from the start of this walk, not from its end.
  Tween::Call(
      pause, [this] { ShowAnimal(); }, gameObject);
}

// A straight walk stays visible at the left corner and is hidden at the right one; a reversed walk
// does the opposite.
void AnimalWalk::LeftCorner() { animalMover->gameObject->SetActive(isStraight); }
void AnimalWalk::RightCorner() { animalMover->gameObject->SetActive(!isStraight); }

// Path and legs stop together, and after the delay PauseAnimContinue starts both again.
void AnimalWalk::PauseAnim(float delay) {
  animalMover->Pause();
  animal->StopAnim();
  Tween::Call(delay, {this, &AnimalWalk::PauseAnimContinue}, gameObject);
}

void AnimalWalk::PauseAnimContinue() {
  animal->StartAnim();
  animalMover->Resume();
}
