#pragma once

#include "engine/world/Component.h"

class Animator;

// Directs the intro clip: how the villains came and caught the baby birds. The clip's own animation calls the scenes.
class PlayClip : public Component {
 public:
  static void Describe(Members<PlayClip>& members);

  Ref<Animator> morth, drago;          // the villains
  Ref<Animator> mobby, genie, monkey;  // the friends
  Ref<Animator> birdBlue, birdRed;
  Ref<Animator> myAnim;
  Ref<GameObject> trappedAnimals;

  void AnimStart();
  void DragonAppear();
  void DragonReached();
  void ActivateSmoke();
  void BabyCaptured();

 private:
  void OnCreated() override;
  void PlayLater(float seconds, const Ref<Animator>& figure, const char* state);
  // White pictures of that opacity.
  void AlphaAll(GameObject& parent, float from, float to, float seconds, float delay = 0);
};
