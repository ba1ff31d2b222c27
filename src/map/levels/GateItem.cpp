/*
 * Puts up the wall of a closed gate and takes it away when its region unlocks. SetMyIndex decides
 * whether this gate gets a wall at all, and if its region is just unlocking, hands BeginOpening to
 * the ad popup. From there an animation event leads to OpenGate, and two seconds later
 * OpenGateContinue ends the show and calls onUnlock. GateOpening is separate and runs a fixed
 * sequence of light, sound and animation.
 */
#include "map/levels/GateItem.h"

#include "config/UnlockManager.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/themes/ThemeButtons.h"
#include "map/world/MapSpriteLoader.h"
#include "text/TextStrings.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/effects/ParticleAttractorLinear.h"
#include "ui/objects/EventRelays.h"
#include "ui/objects/PrefabSpawner.h"
#include "ui/scrolling/TouchScroller.h"
#include "ui/texts/QivText.h"

COMPONENT(GateItem, Component) {}

void GateItem::SetMyIndex(int index) {
  myIndex = index;
  SetClosedGateWall();
}

void GateItem::SetClosedGateWall() {
  const auto unlocks = UnlockManager::Instance();
  // Only the first locked gate and the one being unlocked have a wall. For any other gate wall
  // stays unset.
  if (myIndex != unlocks->GetFirstLockedGateRegion() && myIndex != unlocks->GetUnlockingGateRegion()) return;
  wall = GameObject::Copy(*MapSpriteLoader::Instance()->effects.gateWall, gameObject);
  wall->SetActive(true);
  const bool isLast = myIndex == LAST_GATE;
  if (const auto text = wall->GetBelow<WorldText>()) {
    // The last level before the gate: index 0 gives WORLD_SIZE, index 2 three times as much.
    const int levelBefore = UnlockManager::WORLD_SIZE * (myIndex + 1);
    text->gameObject->Get<QivText>()->Set(isLast ? TextStrings::Get(Localization::ID_COMING_SOON)
                                                 : TextStrings::GetFmt(Localization::ID_WORLD_UNLOCK, levelBefore));
  }
  wall->Child(0)->Child(2)->SetActive(isLast);
  if (!unlocks->AmUnlocking(myIndex)) return;
  // The popup gives back the action that has to be called when the gate is open; OpenGateContinue
  // does that.
  onUnlock = ShowAdPopup::Instance()->SetUnlockingFunction({this, &GateItem::BeginOpening});
}

void GateItem::BeginOpening() {
  // Hooked up before the animation is triggered, so its event can't be missed.
  wall->GetBelow<AnimationEventListener>()->onAnimationEvent.AddOnce(this, &GateItem::OpenGate);
  StartTask(OpenWall());
}

Task<> GateItem::OpenWall() {
  co_await Seconds(1);
  const auto animators = wall->GetAllBelow<Animator>();
  // The order below the wall matters: the first animator takes the trigger, the second just has to
  // be switched on.
  animators[0]->SetTrigger("openGate");
  animators[1]->SetEnabled(true);
}

void GateItem::OpenGate(int animIndex) {
  // Other events of the same animation pass through here as well; only number 1 starts the stars.
  if (animIndex != 1) return;
  newRegionStars = wall->GetBelow<ParticleAttractorLinear>(Search::InactiveToo);
  if (const auto goal = Scenes::FindFirst<StarThemeButton>()) newRegionStars->StartParticleAttractor(goal->gameObject);
  Tween::Call(2, {this, &GateItem::OpenGateContinue}, gameObject);
}

void GateItem::OpenGateContinue() {
  if (newRegionStars) newRegionStars->gameObject->SetActive(false);
  gameObject->SetActive(false);
  onUnlock();
}

void GateItem::OnDisabled() {
  StopTasks();
  // Scrolling is given back however the gate is disabled, even in the middle of its opening.
  TouchScroller::Enabled = true;
}

COMPONENT(GateOpening, Component) { FIELDS(lightSpawner, childSpawner, unlock, anim); }

Task<> GateOpening::Open() {
  // Held still until the light has fallen: light comes after 2 seconds, movement and sound after
  // 3.2, the children after 5.2.
  anim->SetEnabled(false);
  co_await Seconds(OPEN_TIME);
  lightSpawner->Spawn();
  co_await Seconds(LIGHT_MAGIC_TIME);
  anim->SetEnabled(true);
  unlock->Play();
  co_await Seconds(2);
  childSpawner->Spawn();
}
