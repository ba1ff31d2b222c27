/*
 * Brings a visiting bird into a level and handles its being hit. Enabling the object runs
 * InitializeBird, which either switches it off again or picks an unlocked animal and starts its
 * mover. Rest halts the mover until ResumeAnim sets it going. A hit is tested by IsHitByBubble and
 * carried out by ShowBirdBrust, and isAlive, shared by both, closes the bird to further hits.
 * OnDisabled clears the choice for the next time.
 */
#include "characters/birds/FlyingBird.h"

#include "characters/GameSceneLoader.h"
#include "characters/themes/Scenery.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/PathFollower.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"

COMPONENT(FlyingBird, Component) {
  FIELDS(birdHitPFX);
  OPERATIONS(ScreenPoint, OffScreenPoint);
}

void FlyingBird::OnCreated() {
  if (!*Instance) Instance = Ref<FlyingBird>(this);
  isTest = AppConfig::TEST;
  myAnimals = gameObject->GetAllBelow<AnimalItem>(Search::InactiveToo);
}

// It comes to every fourth level, unless it was hit there before.
void FlyingBird::InitializeBird() {
  const bool isWanted = !QivSetting::HasUserSetting() || QivSetting::Instance()->userSetting->animalOn;
  List<Ref<AnimalItem>> unlocked;
  for (const auto& animal : myAnimals) {
    animal->gameObject->SetActive(false);
    if (UnlockManager::Instance()->IsUnlocked(animal->me)) unlocked.push_back(animal);
  }
  if (!isWanted || unlocked.empty() || GameSceneLoader::Instance()->IsBirdHit(GlobalData::Level) ||
      !QivRandom::getRandomWeightageBool(AppConfig::BIRD_SHOW_PERCENTAGE)) {
    return gameObject->SetActive(false);
  }
  isPause = false;
  isAlive = true;
  bird = QivRandom::pickRandom(unlocked);
  skeleton = bird->gameObject->GetBelow<SkeletonView>(Search::InactiveToo);
  birdMover = bird->gameObject->GetAbove<PathFollower>();

  const float speed = AppConfig::GetBirdSpeed(GlobalData::Level);
  // The animation gains a fifth of what the flight gains: speed 1 gives 1, and speed 2 gives 1.2.
  if (skeleton) skeleton->timeScale = (speed - 1) * 0.2f + 1;
  birdMover->speed = speed;
  birdMover->StartMove();
  Play("Flying");
  bird->gameObject->SetActive(true);
}

void FlyingBird::OnDisabled() {
  if (bird) bird->gameObject->SetActive(false);
  bird = nullptr;
  isAlive = false;
}

void FlyingBird::Play(const std::string& animation) {
  if (skeleton && skeleton->HasState()) skeleton->Play(animation, true);
}

// --- hits

bool FlyingBird::IsHitByBubble(Vector3 position) const {
  return isAlive && birdMover && Distance(position, birdMover->gameObject->Position()) < HIT_RADIUS;
}

void FlyingBird::ShowBirdBrust() {
  // Reads and clears the flag in one step, so a second hit in the 0.8 seconds before the object is
  // switched off isn't reported again.
  if (!std::exchange(isAlive, false)) return;
  GameSceneLoader::Instance()->BirdHit(GlobalData::Level);
  GameplayController::Instance()->BirdIsDead(birdMover->gameObject->Position());
  birdMover->Stop();
  ShowBirdHitPFX();
  bird->gameObject->SetActive(false);
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::plusOneBubbleSound, 0.8f);
  StartTask(DelayCall(0.8f, [this] { gameObject->SetActive(false); }));
}

// Feathers of the bird's own colour: each has a quarter of the sheet.
void FlyingBird::ShowBirdHitPFX() {
  const auto feathers = birdHitPFX->Get<ParticleSystem>();
  // The range is a share of the sheet: from 0.75 it runs to 1, the last quarter.
  const auto show = [&](float from) { feathers->frames = {from, from + 0.25f}; };
  if (bird->me == Animals::Bg_Creature_1) show(0);
  if (bird->me == Animals::Bg_Creature_2) show(0.75f);
  if (bird->me == Animals::Bg_Creature_3) show(0.25f);
  if (bird->me == Animals::Bg_Creature_4) show(0.5f);
  birdHitPFX->SetPosition(bird->gameObject->Position());
  birdHitPFX->SetActive(true);
}

// --- rests

void FlyingBird::OnGamePause(bool pause) {
  isPause = pause;
  if (!birdMover || !isAlive) return;
  if (pause) {
    birdMover->Pause();
  } else {
    birdMover->Resume();
  }
}

void FlyingBird::Rest() {
  PauseAnim(isTest ? 5 : Random::Range(15.0f, 25.0f));
  // Takes away the tilt the bird may have from its way, so it sits upright.
  birdMover->gameObject->SetLocalRotation({});
}

void FlyingBird::PauseAnim(float delay) {
  birdMover->Pause();
  Play("Idle");
  // An inactive object gets no timer, so the bird then stays at rest until something else resumes
  // it.
  if (gameObject->IsActiveInTree()) StartTask(DelayCall(delay, {this, &FlyingBird::ResumeAnim}));
}

void FlyingBird::ResumeAnim() {
  Play("Flying");
  // If the game is paused when the rest ends, the mover stays still and OnGamePause sets it going
  // later.
  if (!isPause) birdMover->Resume();
}

Task<> FlyingBird::DelayCall(float delay, Action<> action) {
  co_await Seconds(delay);
  action();
}
