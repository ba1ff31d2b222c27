#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "characters/birds/AstarAgent.h"
#include "engine/base/Random.h"
#include "play/gameplay/GameplayController.h"

void BubbleBoard::UpdateWinLose() {
  if (HasBird() && babyBird->IsMoving) return;  // its arrival ends the turn
  winLossCheck.Stop();
  winLossCheck = StartTask(UpdateWinLossDelayCor());
}

// Once the board has come to rest, an empty one is won, and one that is left without a shot is lost.
Task<> BubbleBoard::UpdateWinLossDelayCor() {
  co_await Seconds(additionalWait);
  co_await Until([this] { return !OnDelay; });
  const auto level = _gameplayController();
  if (IsBirdUnderway()) co_return;
  while (!_bubbleList.empty()) {
    // A shot that was still in the air when the goal was reached has landed on the cleared board.
    if (level->isGameAboutToWin) co_return DropEveryThing();
    if (level->HasAnyChance()) co_return;
    // Nothing else would end the turn after the last shot, so this waits until nothing is in the way.
    const bool isUndecided = level->gamePaused || level->needUpdateHUD || level->IsShotAtWork();
    if (!isUndecided) {
      level->AnnounceDefeated();
      co_return;
    }
    co_await NextFrame();
    if (IsBirdUnderway()) co_return;
  }
  Win();
}

void BubbleBoard::Win() {
  if (!std::exchange(hasAnnouncedVictory, true)) _gameplayController()->AnnounceVictory();
}

void BubbleBoard::DropEveryThing() {
  for (const auto& bubble : std::exchange(_bubbleList, {})) {
    if (!bubble) continue;
    bubble->DisconnectBubble(false);
    _gameplayController()->AddBubbleToDropList(bubble);
  }
  needUpdateBoard = true;
}

// The same once the last shot is processed; the bubbles burst one after another.
Task<> BubbleBoard::_DropEveryThing() {
  co_await Until([this] { return !needUpdateBoard; });
  for (const auto& bubble : _bubbleList) {
    if (bubble) bubble->delayDieDrop = Random::Range(1.0f, 1.2f);
  }
  DropEveryThing();
}
