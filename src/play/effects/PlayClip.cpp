/*
 * Plays the clip's scenes by starting states on the figures' animators, some of them after a
 * delay, and by fading whole groups of sprites. The public methods are the steps of the story and
 * keep no state between them; PlayLater and AlphaAll do the timed work.
 */
#include "play/effects/PlayClip.h"

#include "engine/animation/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Tween.h"

COMPONENT(PlayClip, Component) {
  FIELDS(morth, drago, mobby, genie, monkey, birdBlue, birdRed, trappedAnimals);
  OPERATIONS(AnimStart, DragonAppear, DragonReached, ActivateSmoke, BabyCaptured);
}

void PlayClip::OnCreated() {
  myAnim = gameObject->Get<Animator>();
  trappedAnimals->SetActive(false);
}

void PlayClip::AnimStart() {
  myAnim->Play("BabyBirdsHappy");
  mobby->Play("Happy");
  monkey->Play("Happy");
  genie->Play("Idle");
  birdBlue->Play("Fly_Down");
  birdRed->Play("Fly_Down");
}

void PlayClip::DragonAppear() {
  myAnim->Play("DragonAppear");
  morth->Play("Entry");
  drago->Play("Idle");
  // The friends stay as they are for half a second after the dragon shows up.
  for (const auto& friendly : {mobby, monkey, genie}) PlayLater(0.5f, friendly, "Idle");
}

void PlayClip::DragonReached() {
  myAnim->Play("DragonReached");
  morth->Play("Idle");
  monkey->Play("Sad");
  // The reactions are staggered: mobby turns sad after 0.5 seconds, genie after 1, and both
  // villains cheer after 1.5.
  PlayLater(0.5f, mobby, "Sad");
  PlayLater(1, genie, "Sad");
  PlayLater(1.5f, morth, "Happy");
  PlayLater(1.5f, drago, "Happy");
}

void PlayClip::ActivateSmoke() {
  for (const auto& hidden : {mobby, genie, monkey, birdBlue}) AlphaAll(*hidden->gameObject, 1, 0, 1);
  AlphaAll(*birdRed->gameObject, 1, 0.5f, 0.5f);
  // Starts as the fade above ends, so the red bird dips to half opacity and is back in full after
  // one second.
  AlphaAll(*birdRed->gameObject, 0.5f, 1, 0.5f, 0.5f);
  AlphaAll(*trappedAnimals, 0, 1, 0.5f, 0.95f);
}

void PlayClip::BabyCaptured() { myAnim->Play("BabyCaptured"); }

void PlayClip::PlayLater(float seconds, const Ref<Animator>& figure, const char* state) {
  // Keeps the bare pointer to the state's name until the call, so callers should pass literals.
  Tween::Call(
      seconds, [figure, state] { figure->Play(state); }, gameObject);
}

void PlayClip::AlphaAll(GameObject& parent, float from, float to, float seconds, float delay) {
  // The sprites are gathered once, at the call and not after the delay; any added later aren't
  // faded.
  const auto show = [pictures = parent.GetAllBelow<SpriteRenderer>(Search::InactiveToo)](float alpha) {
    for (const auto& picture : pictures) picture->color = {1, 1, 1, alpha};
  };
  Tween::Value(from, to, seconds, show, gameObject).Delay(delay);
}
