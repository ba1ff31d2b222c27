#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "characters/birds/AstarAgent.h"
#include "characters/birds/HatchlingSpine.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

// In lead-the-bird levels a bird climbs through the gaps that the player opens. The level is won when it has reached
// the ceiling.

bool BubbleBoard::HasBird() const { return babyBird && _gameplayController()->levelType == LevelType::LeadTheBird; }

int BubbleBoard::BabyBirdRowIndex() const { return babyBird->TargetNode.y; }

bool BubbleBoard::IsBirdUnderway() const { return HasBird() && (babyBird->IsMoving || BabyBirdRowIndex() == 0); }

void BubbleBoard::TellBird(int x, int y) {
  if (HasBird()) babyBird->UpdateNodeStatus(x, y, static_cast<bool>(GetBubbleAtGrid(x, y)));
}

void BubbleBoard::MoveBird() {
  babyBird->UpdatePosition({this, &BubbleBoard::BirdArrived}, std::exchange(bubbleDieDelay, 0));
  if (const auto egg = GameSceneController::Instance()->hatchling) egg->OnBubbleHit(BabyBirdRowIndex());
  if (BabyBirdRowIndex() == 0) _gameplayController()->ReachGoal();  // the way is open
}

void BubbleBoard::BirdArrived() {
  UpdateBubbleWithLowerY();
  if (BabyBirdRowIndex() != 0) return UpdateWinLose();
  _gameplayController()->SetIsGameTouchActive(false);
  StartTask(GhostWinDealy());
}

// So that the board comes down and shows where the bird is going. The lowest rows pop first.
void BubbleBoard::UpdateBubbleWithLowerY() {
  if (!HasBird()) return;
  const int lowest = static_cast<int>(std::nearbyint(std::abs(lowestBubbleY)));
  const int surplus = lowest - BabyBirdRowIndex() - VisibleRows();
  if (surplus < 0) return;
  lowestBubbleY += static_cast<float>(surplus + 1);
  for (auto bubble = _bubbleList.rbegin(); bubble != _bubbleList.rend(); ++bubble) {
    if (static_cast<float>((*bubble)->positionY) >= lowestBubbleY) continue;
    (*bubble)->dieDelay = 0;
    (*bubble)->dieDelayCount = surplus + 1 + lowest + (*bubble)->positionY;
    _nextProcessList.push_back(*bubble);
  }
  if (!_nextProcessList.empty()) needUpdateBoard = needUpdateMoving = true;
}

Task<> BubbleBoard::GhostWinDealy() {
  co_await Until([this] { return babyBird->CurrentNode.y == 0; });
  babyBird->FlipBirdOnGameEnd();
  if (const auto egg = GameSceneController::Instance()->hatchling) egg->MoveToBabyBird(babyBird);
  while (needUpdateMoving) {
    UpdateMoving();
    co_await NextFrame();
  }
  co_await _DropEveryThing();
  co_await Until([this] { return !needUpdateBoard; });
  co_await Seconds(2);
  Win();
}
