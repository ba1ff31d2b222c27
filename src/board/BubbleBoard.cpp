/*
 * Steps the board through a running level and answers small questions about its bubbles. Flags
 * carry the work from one stage to the next: needUpdateBoard asks for a processing pass, which may
 * then ask for movement through needUpdateMoving, and a flying shot is advanced last. Loading goes
 * on outside this sequence until it is finished.
 */
#include "board/BubbleBoard.h"

#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/birds/AstarAgent.h"
#include "config/QivFireConfig.h"
#include "play/gameplay/GameplayController.h"

const List<int> BubbleBoard::validBallIds{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 13, 14, 15, 17, 19, 20, 21, 22, 23, 24};

COMPONENT(BubbleBoard, IBubbleBoard) {
  FIELDS(babyBird, additionalWait, CireculaBoardCentreBubble, thunderStrike, effectPFX, thunderEffect,
         thunderEffectLife);
}

void BubbleBoard::OnStarted() {
  needUpdateBoard = needUpdateMoving = true;
  isGratificationshown = false;
  _addedBubbleList.clear();
  delayWaitTween.reset();
  OnDelay = false;
}

// The bird has left the board by then when the level was won.
void BubbleBoard::OnDestroyed() {
  if (babyBird) babyBird->gameObject->Destroy();
}

void BubbleBoard::OnFrame() {
  if (GameplayController::HasInstance()) {
    GameplayController& level = *_gameplayController();
    if (level.gameStarted && !level.gameEnded) PlayStep(level);
  }
  if (!didFinishLoading) UpdateLoadingMap();
}

void BubbleBoard::PlayStep(GameplayController& level) {
  if (needUpdateBoard) {
    // Cleared before the pass, so that a request made during it survives to the next frame and
    // holds back the bird.
    needUpdateBoard = false;
    UpdateProcessList();
    UpdateWinLose();
    if (HasBird() && level._flyingBubbles.empty() && !needUpdateBoard) MoveBird();
    DecideWhatMoves(level);
  }
  const auto& flying = level._flyingBubbles;
  if (!flying.empty() || needUpdateMoving) UpdateBoardedBubbles();
  // Sliding waits while two or more shots are in flight or special bubbles are moving.
  if (flying.size() <= 1 && needUpdateMoving && !startedmovingbubble) {
    if (CircularLevelInConfig()) {
      needUpdateMoving = false;
    } else {
      UpdateMoving();
    }
    level.needUpdateArrowPosition = true;
  }
  if (!flying.empty()) {
    UpdateBoardedBubbles();
    UpdateFlyingBubble();
  }
}

// Once a shot is settled, wheels, scrollers and spiders have their turn, or else the board slides to its new height.
void BubbleBoard::DecideWhatMoves(GameplayController& level) {
  if (startedmovingbubble) return;
  // While either flag is set, the mark of the shot is kept for a later pass; clearing it gives the
  // movers one turn per shot.
  if (level.ImmideateAfterShoot && !needUpdateMoving && !needUpdateBoard) {
    level.ImmideateAfterShoot = false;
    if (shipwheelCount > 0 || horizontalscrollerCount > 0 || spiderCount > 0) {
      StartTask(StartMovingBubbles());
      if (startedmovingbubble) return;
    }
  }
  needUpdateMoving = true;
}

Ref<GameplayController> BubbleBoard::_gameplayController() const { return GameplayController::Instance(); }

int BubbleBoard::VisibleRows() const {
  return _gameplayController()->levelType == LevelType::LeadTheBird ? VISIBLE_ROWS_GHOSE_LEVEL : VISIBLE_ROWS;
}

// Rows count downwards from 0, so a lowest row of -12 gives -4.
int BubbleBoard::MinYSplash() const { return mapData ? static_cast<int>(lowestBubbleY) + 8 : -8; }

bool BubbleBoard::CAN_HELP_PLAYER() const { return QivFireConfig::ENABLE_PLAYER_HELPER(); }

// True for null or for a bubble already queued to pop or drop.
bool BubbleBoard::CanbeKilled(Ref<Bubble> bubble) const {
  const auto level = _gameplayController();
  return !bubble || _nextProcessList.Contains(bubble) || level->KillList.Contains(bubble) ||
         level->DropList.Contains(bubble);
}

bool BubbleBoard::CheckValidBallExists(int excludeColor) const {
  for (const auto& bubble : _bubbleList) {
    // The default of -1 excludes no colour.
    if (bubble && BubbleIds::IsColor(bubble->ID) && bubble->ID != excludeColor) return true;
  }
  QivLog::Warn("---- No valid ball exists to play, game must be over");
  return false;
}

void BubbleBoard::CreateBubbleRow() {
  for (int x = 0; x < _bubbleEachRow; x++) CreateBubbleAt(x, _currentRowCount, GetRandomColor());
  // The next row lies below, hence the smaller number.
  _currentRowCount--;
}
