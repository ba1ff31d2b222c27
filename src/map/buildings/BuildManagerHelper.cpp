/*
 * Plays the effects of building on the map and passes the build button's press on to
 * BuildingManager. While an order runs, BuildingManager::Reveal calls ThrowAt part by part;
 * BuildingManager::FlyStars calls FlyStar for newly won stars. Each effect is a copy of a
 * template.
 */
#include "map/buildings/BuildManagerHelper.h"

#include "engine/picture/Camera.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "map/buildings/BuildingManager.h"
#include "map/world/LevelSelectController.h"
#include "ui/audio/BaseManager.h"
#include "ui/effects/ParticleAttractorLinear.h"

COMPONENT(BuildManagerHelper, Component) {
  FIELDS(buildButton, ConfettiPFX, throwObject, burstEffect, particleAttractorLiner);
  OPERATIONS(ShowConfettiPFX);
}

void BuildManagerHelper::OnStarted() {
  if (buildButton) buildButton->onClick.Add(this, &BuildManagerHelper::OnBuildPress);
}

void BuildManagerHelper::OnBuildPress() {
  BuildingManager::Instance()->BuildAtOnce();
  if (buildButton) buildButton->gameObject->SetActive(false);
}

void BuildManagerHelper::ShowConfettiPFX() {
  if (ConfettiPFX) ConfettiPFX->SetActive(true);
}

// From below the screen.
void BuildManagerHelper::ThrowAt(const Ref<GameObject>& part) {
  const Vector3 place = part->Position();
  // Half the view's height plus 2 units: at size 5, a part at height 10 gets its hammer from
  // height 3.
  const float below = LevelSelectController::Instance()->GetMapCamera()->orthographicSize + 2;
  const Ref<GameObject> hammer = GameObject::Copy(*throwObject, {0, place.y - below, 0}, {}, gameObject);
  Tween::Move(hammer.Get(), place, 1).OnComplete([this, hammer, part, place] {
    BaseManager::PlayClip(&BaseManager::SFXBuildTheMap::construtionProgress, 0.5f);
    hammer->Destroy();
    GameObject::Copy(*burstEffect, place, {}, gameObject)->Destroy(3);
    // The part may have gone during the second of flight; the sound and the burst don't need it.
    if (!part) return;
    // Must be read before the scale drops to 0, since the part grows back to it.
    const Vector3 scale = part->LocalScale();
    part->SetLocalScale(0);
    part->SetActive(true);
    Tween::Scale(part.Get(), scale, 1.5f).Ease(Easing::OutElastic);
  });
}

void BuildManagerHelper::FlyStar(Vector3 from, const Ref<GameObject>& destination) {
  GameObject* star = GameObject::Copy(*particleAttractorLiner, destination.Get());
  star->SetName("Star Effect");
  star->SetPosition(from);
  const auto attractor = star->Get<ParticleAttractorLinear>();
  attractor->speed = 20;
  attractor->StartParticleAttractor(destination);
}
