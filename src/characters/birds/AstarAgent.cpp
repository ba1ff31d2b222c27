/*
 * Flies a bird through a grid of free and blocked cells that mirrors the bubble board, and lets a
 * second figure hover after it. Initialize builds the grid and must run first; UpdateNodeStatus
 * then keeps it in step with the bubbles. UpdatePosition picks a way and MoveToNode starts the
 * task that flies it cell by cell. The board counts its rows down from 0 and the grid counts them
 * up, so y changes sign wherever a cell passes between them.
 */
#include "characters/birds/AstarAgent.h"

#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "engine/animation/SkeletonView.h"
#include "engine/picture/Camera.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(AstarAgent, Component) { FIELDS(nodeMoveDuration, skeleton); }

namespace {

using BabyMove = AnimName::BabyBirdAnimation;

constexpr int columns = 11;
constexpr float wall = 2.2f;  // cells beyond it can't be reached

Ref<GameplayController> Level() { return GameplayController::Instance(); }

float HalfViewWidth() { return Camera::Main()->ViewSize().x / 2; }

void Play(const Ref<SkeletonView>& skeleton, const std::string& name, bool loop, float speed) {
  if (!skeleton || !skeleton->HasState()) return;
  skeleton->timeScale = speed;
  // A loop that is already playing goes on without a jump back to its start, though it takes the
  // new speed. Anything that isn't a loop starts afresh.
  if (!loop || skeleton->Current() != name) skeleton->Play(name, loop);
}

}  // namespace

// --- the cells

void AstarAgent::Initialize(int rows, const List<Ref<Bubble>>& bubbleList) {
  gameObject->SetActive(true);
  gameObject->SetParent(Level()->gameObject);
  skeleton->gameObject->SetActive(false);
  // It waits unseen one unit beyond the right edge, until MoveToFirstNode brings it in.
  gameObject->SetPosition({HalfViewWidth() + 1, -1.25f, -0.5f});

  // Starts with no rows, because only AddRow blocks the cells beyond the walls; rows made by the
  // constructor would be free throughout.
  astar.emplace(columns, 0, Level()->BubbleBoard()->mapData->isStartWithLeft);
  while (astar->grid.Rows() < rows) AddRow();
  for (const auto& bubble : bubbleList) UpdateNodeStatus(bubble->positionX, bubble->positionY, true);
  // No real cell yet. UpdatePosition searches from TargetNode, so MoveToFirstNode has to come
  // before it.
  TargetNode = {-1, -1};
  GameplayAnimReporter::Instance()->Add(this);
}

// A free one, but for the cells beyond the walls.
void AstarAgent::AddRow() {
  const int y = astar->grid.Rows();
  astar->grid.InsertNewRow(y);
  for (int x = 0; x < columns; x++) {
    astar->grid.SetNode(x, y, std::abs(Level()->BubbleBoard()->GetBubbleWorldPosition(x, -y).x) > wall);
  }
}

// Below the lowest bubble there is always a free row.
void AstarAgent::UpdateNodeStatus(int x, int y, bool isBlocked) {
  const int row = -y;
  // Cells outside the columns or above the ceiling are ignored. Rows are then added until one lies
  // below this cell: with rows 0 to 9, a bubble in row 9 adds row 10.
  if (!astar || x < 0 || x >= columns || row < 0) return;
  while (row >= astar->grid.Rows() - 1) AddRow();
  astar->SetIsBlocked(x, row, isBlocked);
}

// --- where to go

void AstarAgent::UpdatePosition(Action<> callback, float bubbleDieDelay) {
  // A call during a flight starts nothing and its callback is not kept; the flag makes the end of
  // the flight ask the board for another update.
  wasCalled = IsMoving;
  if (IsMoving || !astar) return;
  List<Cell> way = astar->IsBlocked(CurrentNode.x, CurrentNode.y) ? WayDown() : WayUp();
  if (way.empty()) way = WayAside();
  if (way.empty()) return;
  onMoveComplete = std::move(callback);
  constexpr int longWay = 8;
  // This is the time per cell, not a speed: with 0.2 seconds, a way of 8 cells takes 0.15 each and
  // 1.2 in all, while one of 9 takes 1.8.
  const float speed = way.Count() <= longWay ? nodeMoveDuration * 0.75f : nodeMoveDuration;
  // Copied out first, since the same call below moves the list away.
  const Cell end = way.back();
  MoveToNode(end, std::move(way), speed, bubbleDieDelay);
}

List<AstarAgent::Cell> AstarAgent::WayTo(Cell destination) {
  List<Cell> way;
  // At rest TargetNode is where the bird stands. The search doesn't mind a blocked start, so the
  // bird can leave a cell that a bubble has taken.
  for (const Node* node : astar->GetPath(TargetNode.x, TargetNode.y, destination.x, destination.y)) {
    way.push_back({node->x, node->y});
  }
  return way;
}

// The highest cell that can be reached, and of those the nearest.
List<AstarAgent::Cell> AstarAgent::WayUp() {
  for (int y = 0; y < TargetNode.y; y++) {
    List<Cell> free;
    for (int x = 0; x < columns; x++) {
      if (!astar->IsBlocked(x, y)) free.push_back({x, y});
    }
    const auto distance = [this](Cell cell) { return std::abs(cell.x - CurrentNode.x); };
    // The stable sort keeps the left one first at equal distance: from column 5 the order is 5, 4,
    // 6, 3, 7 and so on.
    std::ranges::stable_sort(free, {}, distance);
    for (const Cell cell : free) {
      if (auto way = WayTo(cell); !way.empty()) return way;
    }
  }
  return {};
}

// A bubble has taken the bird's place.
List<AstarAgent::Cell> AstarAgent::WayDown() {
  for (int y = TargetNode.y; y < astar->grid.Rows() - 1; y++) {
    for (int i = 0; i < columns; i++) {
      // Begins one column to the left and wraps round: from column 4 it tries 3 to 10, then 0 to
      // 2.
      const Cell cell{(std::max(TargetNode.x - 1, 0) + i) % columns, y};
      if (astar->IsBlocked(cell.x, cell.y)) continue;
      if (auto way = WayTo(cell); !way.empty()) return way;
    }
  }
  return {};
}

// It looks round for a better place, but not when it is nearly there.
List<AstarAgent::Cell> AstarAgent::WayAside() {
  if (TargetNode.y < 2) return {};
  // The cell is chosen at random and may be out of reach; then the way is empty and the bird
  // stays.
  const Node* free = astar->GetRandomEmptyNodeInRow(CurrentNode.x, CurrentNode.y);
  return free ? WayTo({free->x, free->y}) : List<Cell>();
}

// --- how it flies

void AstarAgent::MoveToFirstNode() {
  Level()->gamePaused = true;
  skeleton->gameObject->SetActive(true);
  // The places of cells are local to the board, so the bird must be its child before it flies to
  // one.
  gameObject->SetParent(Level()->BubbleBoard()->gameObject);
  // The middle of the 11 columns in the lowest row, which is free. It flies there straight,
  // without a search.
  const Cell first{5, astar->grid.Rows() - 1};
  MoveToNode(first, {first}, 2, 1);
}

void AstarAgent::MoveToNode(Cell destNode, List<Cell> pathNodes, float speed, float delay) {
  TargetNode = destNode;
  StartTask(_MoveToTarget(std::move(pathNodes), speed, delay));
}

// Nobody shoots meanwhile. When a level begins, its opening decides when the player may.
Task<> AstarAgent::_MoveToTarget(List<Cell> pathNodes, float speed, float delay) {
  IsMoving = true;
  Level()->SetIsGameTouchActive(false);
  co_await Seconds(delay);
  for (const Cell cell : pathNodes) {
    const Vector3 place = Level()->BubbleBoard()->GetBubbleLocalPosition(cell.x, -cell.y);
    SelectMoveAnimation(gameObject->LocalPosition(), place);
    const int flight = Tween::MoveLocal(gameObject, place, speed);
    while (Tween::IsRunning(flight)) co_await NextFrame();
    // Follows cell by cell, while TargetNode has named the end since the start of the flight.
    CurrentNode = cell;
  }
  Rest();
  // Cleared before the callback runs, so that the callback can start the next flight through
  // UpdatePosition.
  IsMoving = false;
  CurrentNode = TargetNode;
  if (Level()->canPause) Level()->SetIsGameTouchActive(true);
  if (!onMoveComplete) co_return;
  // Emptied before it is called; otherwise a callback stored by a new flight would be wiped out
  // afterwards.
  std::exchange(onMoveComplete, {})();
  // What has opened meanwhile may lead on.
  if (std::exchange(wasCalled, false)) Level()->BubbleBoard()->needUpdateBoard = true;
}

// Beside it, on the side that it looks to, unless that is off the screen.
void AstarAgent::MoveToQueenBee(const Ref<QueenBee>& queenBee) {
  constexpr float beside = 0.72f;
  const Vector3 queen = queenBee->gameObject->LocalPosition();
  Vector3 place{queen.x - queenBee->CurrentScaleX() * beside, queen.y + 0.6f, gameObject->LocalPosition().z};
  // The edge of the screen is tested in world space, but the place itself stays local for the
  // tween.
  const Vector3 seen = gameObject->Parent() ? gameObject->Parent()->WorldPoint(place) : place;
  if (std::abs(seen.x) > HalfViewWidth()) {
    const bool isRight = gameObject->Position().x > 0;
    // Turned towards the middle: on the right half the scale becomes 1 and the bird's place is
    // 0.72 to the left.
    queenBee->SetCurrentScaleX(isRight ? 1 : -1);
    place.x = queen.x + (isRight ? -beside : beside);
  }
  skeleton->scaleX = -queenBee->CurrentScaleX();
  Tween::MoveLocal(gameObject, place, 1).OnComplete({this, &AstarAgent::Win});
}

// --- how it looks

void AstarAgent::PlayAnimation(const std::string& name, bool loop, float speed) { Play(skeleton, name, loop, speed); }

void AstarAgent::PlayWinAnimation() { PlayAnimation(BabyMove::WIN, true, 1); }

void AstarAgent::Rest() { PlayAnimation(BabyMove::IDLE, true, 1); }

void AstarAgent::FlipBirdOnGameEnd() { skeleton->scaleX = -1; }

void AstarAgent::SelectMoveAnimation(Vector3 currentPos, Vector3 destinationPos) {
  // -1 looks right and 1 looks left; a move straight up or down counts as left.
  skeleton->scaleX = destinationPos.x > currentPos.x ? -1 : 1;
  Rest();
}

// --- whoever waits for it

COMPONENT(QueenBee, Component) { FIELDS(skeleton, flowDelta, bee); }

void QueenBee::OnStarted() {
  if (!GlobalData::IsLeadTheBirdLevel()) gameObject->SetActive(false);
}

float QueenBee::CurrentScaleX() const { return skeleton->scaleX; }

void QueenBee::SetCurrentScaleX(float scale) { skeleton->scaleX = scale; }

void QueenBee::PlayAnimation(const std::string& name, bool loop, float speed) { Play(skeleton, name, loop, speed); }

void QueenBee::OnFixedStep() {
  const auto level = Level();
  // It stays put once the bird is in row 0. CurrentNode also starts there, so nothing follows
  // before the bird has reached its first cell.
  if (!level->gameStarted || level->gamePaused || !bee || bee->CurrentNode.y == 0) return;
  const Vector3 place = gameObject->Position();
  const float way = bee->gameObject->Position().x - place.x;
  // A share of what is left, so it slows down as it gets near: with flowDelta 2 and a step of 0.02
  // seconds it covers 4 percent. The clamp keeps a long step from overshooting.
  const float step = way * std::clamp(flowDelta * Time::Delta(), 0.0f, 1.0f);
  deltaX = std::abs(step);
  // Too little to see; stopping here also keeps it from turning to and fro above the bird.
  if (deltaX < 0.001f) return;
  SetCurrentScaleX(way > 0 ? -1 : 1);
  gameObject->SetPosition({place.x + step, place.y, place.z});
}
