/*
 * Runs three small, independent effects on the board. A spider rises, then flies off sideways and
 * destroys itself when the second move ends; its figure is optional. A scroller's remains destroy
 * themselves after two seconds, and a row of lights swaps its lit half at a fixed interval.
 */
#include "play/effects/BoardEffects.h"

#include "board/IBubbleBoard.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(SpiderDeath, Component) {}

void SpiderDeath::OnCreated() {
  figure = gameObject->Get<SkeletonView>();
  if (figure) figure->Play("Fly", true);
  Tween::Move(gameObject, gameObject->Position() + Vector3::Up(), 1).OnComplete({this, &SpiderDeath::FlyAway});
}

void SpiderDeath::FlyAway() {
  const auto side = static_cast<float>(QivRandom::getRandomSign());
  if (figure) {
    // A side of 1 mirrors the figure and sends it to x 3; a side of -1 keeps its facing and sends
    // it to x -3.
    figure->scaleX *= -side;
    figure->Play("Fly", true);
  }
  const Vector3 place = gameObject->Position();
  Tween::Move(gameObject, {3 * side, place.y, place.z}, 1.5f).OnComplete([object = Ref<GameObject>(gameObject)] {
    object->Destroy();
  });
}

// Behind the launcher's row, before everything else.
void SpiderDeath::OnFrame() {
  if (!figure || !GameplayController::HasInstance()) return;
  const Ref<IBubbleBoard> board = GameplayController::Instance()->_bubbleBoard;
  if (board) figure->order = gameObject->Position().y < std::abs(board->GetLowestY()) - 1 ? -5 : 25;
}

COMPONENT(HorizontalScrollerDeath, Component) {}

void HorizontalScrollerDeath::OnCreated() {
  cacheHorizontalScrollerDeath = Tween::Call(2, {this, &HorizontalScrollerDeath::StartContinue}).Id();
}

void HorizontalScrollerDeath::OnDestroyed() {
  if (cacheHorizontalScrollerDeath) Tween::Cancel(*cacheHorizontalScrollerDeath);
}

void HorizontalScrollerDeath::StartContinue() {
  // The call has run by now, so its id is dropped before Destroy; otherwise OnDestroyed would
  // cancel a finished call.
  cacheHorizontalScrollerDeath.reset();
  gameObject->Destroy();
}

COMPONENT(Dromi_LightEffect, Component) { FIELDS(delay); }

void Dromi_LightEffect::OnFrame() {
  timer += Time::Delta();
  if (timer >= delay) BlinkLights();
}

void Dromi_LightEffect::BlinkLights() {
  timer = 0;
  // With alter true, children 0, 2 and 4 are lit and 1 and 3 dark; the next blink reverses that.
  for (int i = 0; i < gameObject->ChildCount(); i++) gameObject->Child(i)->SetActive((i % 2 == 1) != alter);
  alter = !alter;
}
