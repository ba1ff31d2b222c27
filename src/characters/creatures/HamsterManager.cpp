/*
 * Moves the hamster through its two acts, carrying a boost and bringing in the crown's powerups.
 * Show and SlideInForCrownRush place it and start an animation; the rest is driven by that
 * animation. Its events let go of what is carried, through DropBoost or ThrowPowerups, and its
 * completion sends the hamster back to rest and gives control back to the player.
 */
#include "characters/creatures/HamsterManager.h"

#include "board/bubbles/Bubble.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Random.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(HamsterManager, Component) {
  FIELDS(hamsterGameObject, bone, BoostTransform, CrownRushTransfrom, Powerups, flyCurve, manipulateVec);
}

namespace {

constexpr const char* useBoost = "PowerUp Use";
constexpr const char* useCrown = "CrownRush Powerup";
constexpr int behindScenery = -12;

}  // namespace

void HamsterManager::OnEnabled() { Rest(); }

void HamsterManager::OnStarted() {
  hamsterGameObject->Completed.AddOnce(this, &HamsterManager::OnCompleted);
  hamsterGameObject->Happened.AddOnce(this, &HamsterManager::OnEvent);
}

void HamsterManager::Rest() {
  hamsterGameObject->ClearTrack();
  hamsterGameObject->sortingLayer = "Default";
  hamsterGameObject->order = behindScenery;
}

// Layer, order and speed are set before Play, so the animation starts in front of the scenery and
// at the right pace.
void HamsterManager::Perform(const char* animation, const char* sortingLayer, int order, float timeScale) {
  hamsterGameObject->sortingLayer = sortingLayer;
  hamsterGameObject->order = order;
  animSpeed = hamsterGameObject->timeScale = timeScale;
  hamsterGameObject->Play(animation, false);
}

void HamsterManager::Show(BoostType boost, const Ref<Bubble>& loadedBubble, float timeScale) {
  boster = boost;
  gameObject->SetPosition(BoostTransform->Position());
  // Without a bubble or a bone the hamster still performs, and DropBoost decides later whether
  // there is something to let go.
  if (loadedBubble && bone) {
    loadedBubble->gameObject->SetLocalScale(Bubble::DEFAULT_SCALE);  // it may have waited, and be small
    loadedBubble->gameObject->SetParent(bone.Get());
    loadedBubble->gameObject->SetLocalPosition({});
  }
  BoostDialogUI::Instance()->ChangeToBoostBubble(boost);
  Perform(useBoost, "Default", -1, timeScale);
}

void HamsterManager::SlideInForCrownRush(int crLevel, float timeScale) {
  // A crLevel above the list's length shows the whole list: with 3 powerups, level 5 lights 3 and
  // level 2 the first 2.
  for (int i = 0; i < std::min(crLevel, Powerups.Count()); i++) {
    if (const auto& powerup = Powerups[static_cast<size_t>(i)]) powerup->SetActive(true);
  }
  gameObject->SetPosition(CrownRushTransfrom->Position());
  Perform(useCrown, "UI", 15, timeScale);
}

void HamsterManager::OnEvent(const std::string& event) {
  if (event == "Pw_Drop") DropBoost();
  if (event == "Cr_Drop") ThrowPowerups();
}

// The boost bounces once where it lands.
void HamsterManager::DropBoost() {
  const auto level = GameplayController::Instance();
  const Ref<Bubble> bubble = level->_loadedBubble;
  // A bubble without a parent isn't being carried, so a repeated drop event does nothing.
  if (!bubble || !bubble->gameObject->Parent()) return;
  bubble->gameObject->SetParent(nullptr);
  const Vector3 slot = level->LoadedBubblePos();
  // Aims 0.1 below the slot; 0.1 seconds later land sends it up to the slot itself and marks the
  // boost as loaded.
  Tween::Move(bubble->gameObject, slot - Vector3{0, 0.1f, 0}, 0.125f);
  const auto land = [bubble, slot, level] {
    Tween::Move(bubble->gameObject, slot, 0.125f);
    level->SetBoostLoadedState();
  };
  Tween::Call(0.1f, land, bubble->gameObject);
}

void HamsterManager::OnCompleted(const std::string& animation) {
  const auto level = GameplayController::Instance();
  if (animation == useBoost) {
    BoostManager::Instance()->isAwardingFreeReward = false;
    // Rest comes before the check for an awaited boost, so the hamster is hidden even when the
    // player's controls stay locked.
    Rest();
  }
  if (level->IsBoostAwaited()) return;  // the hamster comes back with it
  if (animation == useBoost) level->BoostBubbleLoaded();
  if (!MapFlow::UsingLevelUp) {
    GameSceneController::Instance()->EnableBottomPanel(true);
    // Touch stays off while the player is peeking at the board.
    level->SetIsGameTouchActive(!level->isPeeking);
  }
  level->isBoosterLoaded = false;
}

// The boosts of the crown may be given now.
void HamsterManager::ThrowPowerups() {
  GameplayController::Instance()->CrownRushBoostersAwarded = true;
  for (const auto& powerup : Powerups) {
    if (!powerup || !powerup->IsActive()) continue;
    // A copy flies and is destroyed, so the original keeps its place and can be shown again.
    const Ref<GameObject> thrown = GameObject::Copy(*powerup, powerup->Parent());
    powerup->SetActive(false);  // until the next level
    ThrowPowerup(thrown, GetPowerupEndPosition());
  }
}

void HamsterManager::ThrowPowerup(const Ref<GameObject>& powerup, Vector2 destination) const {
  const Vector3 to{destination.x, destination.y, powerup->Position().z};
  // Only the first control point is shifted by manipulateVec, which bends the start of the path
  // while its end stays on the target.
  Tween::MoveAlong(powerup.Get(), to + Vector3{manipulateVec.x, manipulateVec.y, 0}, to, to, 0.5f)
      .Ease(flyCurve)
      .OnComplete([powerup] { powerup->Destroy(); });
}

Vector2 HamsterManager::GetPowerupEndPosition() const {
  if (Powerups.empty() || !Powerups[0]) return {};
  const Vector3 first = Powerups[0]->Position();
  // Ends far above the first powerup, up to 1 to either side: from (2, -5) it is x between 1 and
  // 3, y 28.
  return {Random::Range(first.x - 1, first.x + 1), first.y + 33};
}
