/*
 * Queues bubbles until OnFrame has them burst or dropped, and counts points and shots, marking the
 * HUD for an update.
 */
#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "play/GameplayController.h"

void GameplayController::AddBubbleToKillList(Ref<Bubble> bubble) {
  // Both lists are checked, so a bubble is queued once and the first list to take it wins.
  if (!KillList.Contains(bubble) && !DropList.Contains(bubble)) KillList.push_back(bubble);
}

void GameplayController::AddBubbleToDropList(Ref<Bubble> bubble) {
  if (!KillList.Contains(bubble) && !DropList.Contains(bubble)) DropList.push_back(bubble);
}

void GameplayController::AddBubbleToDropList(Ref<Bubble> bubble, bool isOutOfBound) {
  AddBubbleToDropList(bubble);
  if (!isOutOfBound) return;
  BubbleBoard()->needUpdateBoard = true;
  BubbleBoard()->_nextProcessList.push_back(bubble);
}

void GameplayController::ExecuteBubbleLists() {
  // The list is emptied before the loop, so bubbles added by KillMe can't disturb it.
  for (const auto& bubble : std::exchange(KillList, {})) {
    if (bubble) bubble->KillMe();
  }
  for (const auto& bubble : std::exchange(DropList, {})) {
    if (bubble) bubble->DropMe();
  }
}

void GameplayController::GiveBubblePoint(int p) {
  currentScore += p;
  needUpdateHUD = true;
}

void GameplayController::IncreaseShootTrigger() {
  remainBubbleShoot++;
  needUpdateHUD = true;
}
