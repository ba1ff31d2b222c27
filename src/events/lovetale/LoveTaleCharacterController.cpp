/*
 * Moves the boy on the map and plays the couple's animations, driven by LoveTaleHandler's static
 * events. A reported destination sets his position, and onEventClear starts the closing scene.
 * Until then a finished clip of his picks the next idle one.
 */
#include "events/lovetale/LoveTaleCharacterController.h"

#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "events/lovetale/LoveTaleHandler.h"

COMPONENT(LoveTaleCharacterController, Component) { FIELDS(character, endPoint, boy, girl); }

void LoveTaleCharacterController::OnStarted() {
  LoveTaleHandler::onCharacterDestinationFound->AddOnce(this,
                                                        &LoveTaleCharacterController::OnCharacterDestinationFound);
  LoveTaleHandler::onEventClear->AddOnce(this, &LoveTaleCharacterController::OnLoveTaleClear);
  boy->Completed.AddOnce(this, &LoveTaleCharacterController::OnAnimationComplete);
}

void LoveTaleCharacterController::OnDisabled() {
  LoveTaleHandler::onCharacterDestinationFound->Remove(this, &LoveTaleCharacterController::OnCharacterDestinationFound);
  LoveTaleHandler::onEventClear->Remove(this, &LoveTaleCharacterController::OnLoveTaleClear);
}

void LoveTaleCharacterController::PlayBoyAnimation(const std::string& name, bool loop) { boy->Play(name, loop); }

void LoveTaleCharacterController::OnCharacterDestinationFound(Vector2 position) {
  const auto tale = LoveTaleHandler::Instance();
  // A cleared run wins over the reported position: he is put at endPoint whatever the argument
  // says.
  if (tale->IsEventCleared()) {
    character->SetPosition(endPoint->Position());
  } else if (tale->IsEventHasData()) {
    character->SetPosition({position.x, position.y, 0});
  }
}

// They take their time.
void LoveTaleCharacterController::OnLoveTaleClear() {
  // A time scale below 1 stretches a clip: at 0.15 one second takes about 6.7, at 0.4 it takes
  // 2.5.
  boy->timeScale = 0.15f;
  PlayBoyAnimation(PROPOSE_ANIMATION, false);
  girl->timeScale = 0.4f;
  girl->Play(WIN_ANIMATION, true);
}

// Idle clips don't loop, so they complete and lead here again. Once the event is cleared nothing
// follows the proposal.
void LoveTaleCharacterController::OnAnimationComplete(const std::string&) {
  if (!LoveTaleHandler::Instance()->IsEventCleared()) PlayBoyAnimation(QivRandom::pickRandom(IDLE_ANIMATIONS), false);
}
