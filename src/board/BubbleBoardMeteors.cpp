/*
 * Lets the launcher inside a meteor or rocket bubble hit up to three bubbles in the lowest rows.
 * Launch marks the root, has GetPriorityBubbles choose the targets, marks these too and hands them
 * to the launcher together with its callbacks. What arrives goes to Strike, which queues it
 * through TakeForNextPop and then calls UpdateProcessList. markedToKill ties the steps together:
 * it must be set on the root before the choice and on the targets after it.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/MeteorBomb.h"
#include "board/specials/RocketBomb.h"
#include "play/gameplay/GameplayController.h"
#include "ui/effects/ShakeEffect.h"

// Meteor and rocket bubbles strike three bubbles far from where they were hit.

namespace {

constexpr int targetCount = 3;
constexpr int rowsInReach = 8;  // the lowest ones

// What players like to get first.
int PriorityOf(int id) {
  // The place in the list is the rank, lowest first: COIN gives 0, and an id that is not listed
  // gives 5, the length of the list, and sorts last.
  constexpr int kinds[] = {BubbleSpecialIds::COIN, BubbleIds::FRUIT_BURGER, BubbleIds::CHANGING, 5, 2};
  return static_cast<int>(std::find(std::begin(kinds), std::end(kinds), id) - std::begin(kinds));
}

}  // namespace

void BubbleBoard::ActiveMeteorEffect(Ref<Bubble> root) {
  Launch<MeteorBomb>(root, [self = Ref<BubbleBoard>(this)](Ref<Bubble> target) {
    if (!self || !target) return;
    if (const auto shake = self->_gameplayController()->shakeEffect) shake->Shake();
    self->Strike(target);
  });
}

void BubbleBoard::ActiveRocketEffect(Ref<Bubble> root) {
  Launch<RocketBomb>(root, [self = Ref<BubbleBoard>(this)](Ref<Bubble> target) {
    // A target that is null or already on fire becomes nullptr, so Strike skips the hit but still
    // calls UpdateProcessList.
    if (self) self->Strike(target && !target->isMarkedOnFire ? target : nullptr);
  });
}

// Nobody shoots until the last one has arrived.
template <class Launcher>
void BubbleBoard::Launch(const Ref<Bubble>& root, Action<Ref<Bubble>> onArrival) {
  const auto launcher = root->ShowingPart ? root->ShowingPart->template GetBelow<Launcher>() : nullptr;
  // The flag is set while it is tested, so a second hit on the same launcher returns here before
  // it picks targets again.
  if (!launcher || std::exchange(launcher->started, true)) return;
  const auto level = _gameplayController();
  level->MeteorRunning = true;
  root->markedToKill = true;  // goes itself, so it is no target
  const auto leave = [self = Ref<BubbleBoard>(this), root] { self->TakeForNextPop(root); };
  const auto targets = GetPriorityBubbles(targetCount);
  // Another launcher started before these are hit then passes over them, as GetPriorityBubbles
  // skips whatever is marked.
  for (const auto& target : targets) target->markedToKill = true;
  launcher->StartEffect(targets, onArrival, leave, [level] { level->MeteorRunning = false; });
}

void BubbleBoard::Strike(const Ref<Bubble>& target) {
  if (target) {
    target->SpawnMeteorParticleEffect();
    TakeForNextPop(target);
  }
  UpdateProcessList();
}

// What has fallen off the board meanwhile falls on.
void BubbleBoard::TakeForNextPop(const Ref<Bubble>& bubble) {
  if (!_bubbleList.Contains(bubble)) return;
  bubble->dieDelayCount = 1;
  bubble->DisconnectBubble(false);
  if (!_nextProcessList.Contains(bubble)) _nextProcessList.push_back(bubble);
}

// Of the lowest rows, without what the shot pops anyway.
List<Ref<Bubble>> BubbleBoard::GetPriorityBubbles(int count) {
  Ref<Bubble> shot = _lastFlyingBubble;
  if (!shot && !_gameplayController()->_flyingBubbles.empty()) shot = _gameplayController()->_flyingBubbles[0];
  List<Ref<Bubble>> excluded;
  if (shot && shot->ID >= 1 && shot->ID <= 10) {
    excluded.push_back(shot);
    GetConnectedBubble(shot, excluded);
  }
  if (shot) excluded.insert(excluded.end(), shot->TouchedBubbles.begin(), shot->TouchedBubbles.end());

  // Rows count upwards: with lowestBubbleY at 5 the limit is 12, so rows 5 to 12 are in reach.
  const int highest = static_cast<int>(lowestBubbleY) + rowsInReach - 1;
  List<PriorityBubble> candidates;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || bubble->positionY > highest || bubble->markedToKill || excluded.Contains(bubble)) continue;
    candidates.push_back({PriorityOf(bubble->ID), bubble});
  }
  // The sort is stable, so bubbles of equal rank stay in the order of _bubbleList.
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const PriorityBubble& a, const PriorityBubble& b) { return a.Priority < b.Priority; });
  List<Ref<Bubble>> targets;
  for (const PriorityBubble& candidate : candidates) {
    if (targets.Count() == count) break;
    targets.push_back(candidate.GetBubble);
  }
  return targets;
}
