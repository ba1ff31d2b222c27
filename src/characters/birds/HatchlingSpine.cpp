/*
 * Shows an egg that cracks as the rows left grow fewer, and the hatchling's way home at the end.
 * PlayFullEggAnim starts it and joins the reporter; a BubbleHit brings the present row count to
 * OnBubbleHit, which moves the bar and may crack the egg. MoveToBabyBird, FlyHome and Settle
 * follow one another, each started by the end of a tween. Reset puts everything back to the
 * placement stored in OnCreated.
 */
#include "characters/birds/HatchlingSpine.h"

#include "board/BubbleBoard.h"
#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/AstarAgent.h"
#include "characters/birds/MotherBirdSpine.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Slider.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

using HatchlingMove = AnimName::HatchlingAnimation;

// --- the bar

COMPONENT(LeadTheBirdProgressUI, Component) { FIELDS(progressBar); }

void LeadTheBirdProgressUI::UpdateProgressBar(int rowsLeft) {
  // The first count that isn't 0 becomes the full length: with 20 at the start and 15 left, the
  // bar shows 5 / 20, or 0.25. Until then a count of 0 is passed over, as it would be the divisor.
  if (initialRows == 0) initialRows = rowsLeft;
  if (initialRows == 0) return;
  progressBar->SetValue(static_cast<float>(initialRows - rowsLeft) / static_cast<float>(initialRows));
}

// --- the egg

COMPONENT(HatchlingSpine, Component) { FIELDS(hatchling, progressUI); }

void HatchlingSpine::OnCreated() {
  startParent = gameObject->Parent();
  startPosition = gameObject->LocalPosition();
  startScale = gameObject->LocalScale();
  inited = true;
}

void HatchlingSpine::PlayFullEggAnim() {
  gameObject->SetActive(true);
  GameplayAnimReporter::Instance()->Add(this);
  PlayAnim(HatchlingMove::FULL_EGG, true);
  crackCount = 0;
}

void HatchlingSpine::OnBubbleHit(int rows) {
  progressUI->UpdateProgressBar(rows);
  // The first count is just stored, as 0 means none is known yet. Counts of 12, 12 and 9 crack the
  // egg once, at the 9, however many rows went.
  if (currentBirdPosY > 0 && rows < currentBirdPosY) PlayEggCrackAnim();
  currentBirdPosY = rows;
}

void HatchlingSpine::PlayEggCrackAnim() {
  constexpr std::array cracks{HatchlingMove::CRACK[0], HatchlingMove::CRACK[1], HatchlingMove::EGG_BREAK};
  // The third crack breaks the egg; later ones play nothing.
  if (const int crack = crackCount++; crack < std::ssize(cracks)) PlayAnim(cracks[static_cast<size_t>(crack)], false);
}

void HatchlingSpine::OnCompleted(const std::string& animation) {
  if (animation == HatchlingMove::CRACK[0]) PlayAnim(HatchlingMove::IDLE_CRACK[0], true);
  if (animation == HatchlingMove::CRACK[1]) PlayAnim(HatchlingMove::IDLE_CRACK[1], true);
  if (animation != HatchlingMove::EGG_BREAK) return;
  PlayAnim(HatchlingMove::IDLE[0], true);
  isIdleAnimStarted = true;
}

void HatchlingSpine::Normal() {
  if (!isIdleAnimStarted || isGameEnded) return;
  const std::string idle = HatchlingMove::IDLE[QivRandom::getRandomWeightageBool(80) ? 0 : 1];
  // An idle loop that is already running isn't started afresh.
  if (GetCurrentAnimation() != idle) PlayAnim(idle, true);
}

void HatchlingSpine::Special(SpecialState specialState) {
  if (specialState != SpecialState::BubbleHit) return;
  OnBubbleHit(GameplayController::Instance()->BubbleBoard()->BabyBirdRowIndex());
}

// --- the way home

// Comes to the bird's right, or to its left where the screen ends.
void HatchlingSpine::MoveToBabyBird(Ref<AstarAgent> agent) {
  isGameEnded = true;
  PlayFlyAnim();
  const Vector3 beside{0.3f, 0, 0};
  const Vector3 bird = agent->gameObject->Position();
  Vector3 place = bird + beside;
  // Half the view's width is the right edge for a camera centred on x 0. With 2.8 there, a bird at
  // 2.6 would put the place at 2.9, so it becomes 2.3.
  if (place.x > Camera::Main()->ViewSize().x / 2) {
    agent->skeleton->scaleX = -agent->skeleton->scaleX;
    place = bird - beside;
  }
  agent->skeleton->order = 50;
  agent->gameObject->SetParent(nullptr);
  gameObject->SetParent(nullptr);  // what it sat on may be put away meanwhile
  Tween::Move(gameObject, {place.x, place.y, 0}, 0.8f).OnComplete([this, agent] { FlyHome(agent); });
}

void HatchlingSpine::FlyHome(const Ref<AstarAgent>& agent) {
  const auto mother = GameSceneController::Instance()->motherBirdSpine;
  const Vector3 top = mother->GetFlyPosRef()->Position(), nest = mother->gameObject->Position();
  // Copies the nest's position, since this runs after FlyHome has returned.
  const auto land = [this, nest] {
    Tween::Move(gameObject, {nest.x, nest.y + 0.6f, 0}, 0.5f).OnComplete({this, &HatchlingSpine::Settle});
  };
  Tween::Move(gameObject, {top.x + 0.2f, top.y + 0.55f, 0}, 1.5f).OnComplete(land);
  // The bird may be gone by now; the hatchling then flies home alone.
  if (!agent) return;
  const auto cheer = [agent] {
    agent->skeleton->order = 25;
    agent->PlayWinAnimation();
    agent->FlipBirdOnGameEnd();
  };
  Tween::Move(agent->gameObject, {top.x - 0.7f, top.y + 0.55f, 0}, 1.5f).OnComplete(cheer);
  Tween::Scale(agent->gameObject, agent->gameObject->LocalScale() * 1.1f, 1);
}

// Into the nest, which its mother leaves to it.
void HatchlingSpine::Settle() {
  hatchling->sortingLayer = "Default";
  hatchling->order = 6;
  PlayAnim(HatchlingMove::WIN, true);
  const auto mother = GameSceneController::Instance()->motherBirdSpine;
  mother->MoveUp();
  gameObject->SetParent(mother->GetNest().Get());
}

void HatchlingSpine::Reset() {
  // Without OnCreated there is no stored placement to go back to.
  if (!inited) return;
  // Cancelled first, or a flight still under way would carry on to Settle after the reset.
  Tween::Cancel(gameObject);
  if (gameObject->Parent() != startParent.Get()) {
    gameObject->SetParent(startParent.Get());
    gameObject->SetLocalPosition(startPosition);
    gameObject->SetLocalScale(startScale);
  }
  hatchling->sortingLayer = "UI";
  hatchling->order = 5;
  isGameEnded = isIdleAnimStarted = false;
  // With 0 here, the next level measures its bar and its first crack from its own rows.
  currentBirdPosY = progressUI->initialRows = 0;
  gameObject->SetActive(false);
}

// --- how it looks

void HatchlingSpine::UpdateTransParency(float alpha) {
  if (hatchling) hatchling->color.a = alpha;
}

std::string HatchlingSpine::GetCurrentAnimation() const { return hatchling->Current(); }

void HatchlingSpine::PlayAnim(const std::string& name, bool loop, float timeScale) {
  // Listens before the animation starts, so that the end of a crack leads on to its idle.
  hatchling->Completed.AddOnce(this, &HatchlingSpine::OnCompleted);
  AnimCtrl::Play(hatchling, name, loop, timeScale);
}

void HatchlingSpine::PlayFlyAnim() { PlayAnim(HatchlingMove::FLY, true); }
