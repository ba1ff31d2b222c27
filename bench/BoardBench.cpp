#include <benchmark/benchmark.h>

#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "engine/app/App.h"
#include "engine/assets/Bundle.h"
#include "play/gameplay/GameplayController.h"
#include "ui/lookups/SpriteLoader.h"

// The largest board: 300 bubbles, of which four scrollers, four spiders and two wheels move.
namespace {

Shared<MapData> LargestBoard() {
  auto map = MakeShared<MapData>();
  map->MapSizeY = 30;
  for (int i = 0; i < 300; i++) {
    int id = i * 7 / 3 % 6 + 1;
    if (i % 75 == 33) id += 4000;
    if (i % 75 == 66) id += 5000;
    if (i % 150 == 44) id = 28;
    if (i % 20 == 7) id = id * 100 + 1;
    map->BubbleData.push_back({i % 10, -(i / 10), id});
  }
  return map;
}

class BenchLevel {
 public:
  BenchLevel() {
    App::Start(App::WithContent({.handDriven = true}));
    bubbles = Bundle::Open("bubbles");
    GameObject::Create("Icons")->Add<SpriteLoader>();
    GameObject::Create("Figures")->Add<GameplayAnimReporter>();
    controller = GameObject::Create("Level")->Add<GameplayController>();
    controller->topLimitTransform = GameObject::Create("TopLimit");
    controller->gamePaused = controller->allLoadingDone = controller->startGamePhase1Ended =
        true;  // the board alone plays
  }
  ~BenchLevel() { App::Quit(); }

  void MakePool() {
    if (pool) pool->DestroyNow();
    pool = GameObject::Copy(*bubbles->Get<GameObject>("BubblePool"));
  }
  BubbleBoard& MakeBoard() {
    LeaveBoard();
    board = GameObject::Copy(*bubbles->Get<GameObject>("BubbleBoard"));
    controller->_bubbleBoard = board->Get<IBubbleBoard>();
    controller->BubbleBoard()->mapData = LargestBoard();
    return *controller->BubbleBoard();
  }
  void LeaveBoard() {
    if (!board) return;
    controller->ReturnAllBubblesToPool();
    board->DestroyNow();
    App::Step();
  }

  GameplayController* controller;
  Ref<GameObject> pool;

 private:
  Ref<Bundle> bubbles;
  Ref<GameObject> board;
};

// The first level of a run has to make its bubbles, later ones find them in the pool.
void LoadBoard(benchmark::State& state) {
  BenchLevel level;
  for (auto _ : state) {
    state.PauseTiming();
    level.LeaveBoard();
    if (state.range(0) || !level.pool) level.MakePool();
    BubbleBoard& board = level.MakeBoard();
    state.ResumeTiming();

    board.UpdateLoadingMap();

    state.PauseTiming();
    if (!board.isDoneLoading() || !board._bubbleList.back()->ShowingPart) state.SkipWithError("the board didn't load");
    state.ResumeTiming();
  }
}
BENCHMARK(LoadBoard)->ArgName("first")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// All of a step, with a shot so near to the lowest row that it looks for contact.
void StepWithShot(benchmark::State& state) {
  BenchLevel level;
  level.MakePool();
  BubbleBoard& board = level.MakeBoard();
  board.UpdateLoadingMap();
  level.controller->gameStarted = true;
  for (int i = 0; i < 1000; i++) App::Step();  // until the board hangs still
  const Ref<Bubble> shot = BubblePoolHandler::Instance()->GetBubbleFromPool();
  shot->gameObject->SetPosition(board._bubbleList.back()->gameObject->Position() - Vector3(0, 0.4f, 0));
  level.controller->_flyingBubbles = {shot};
  for (auto _ : state) App::Step();
  if (level.controller->_flyingBubbles.empty()) state.SkipWithError("the shot has landed");
}
BENCHMARK(StepWithShot)->Unit(benchmark::kMillisecond);

// The aim is laid out anew with each move of the finger, and follows the shot from wall to wall.
void Aim(benchmark::State& state) {
  BenchLevel level;
  level.MakePool();
  BubbleBoard& board = level.MakeBoard();
  board.UpdateLoadingMap();
  level.controller->gameStarted = true;
  for (int i = 0; i < 1000; i++) App::Step();  // until the board hangs still
  // Just below the fruits, longer than any that rises.
  const Vector3 below = board._bubbleList.back()->gameObject->Position() - Vector3(0, 0.4f, 0);
  for (auto _ : state) {
    if (board.WayOfShot(below, {0.27f, 0.001f}).legs.size() < 3) state.SkipWithError("the way is too short");
  }
}
BENCHMARK(Aim)->Unit(benchmark::kMillisecond);

// The ceiling row pops and all the rest falls, or a shot pops one cluster and nothing falls.
void MatchAndDrop(benchmark::State& state) {
  BenchLevel level;
  level.MakePool();
  const bool everythingFalls = state.range(0) != 0;
  for (auto _ : state) {
    state.PauseTiming();
    BubbleBoard& board = level.MakeBoard();
    board.UpdateLoadingMap();
    if (everythingFalls) {
      board._nextProcessList.assign(board._bubbleList.begin(), board._bubbleList.begin() + 10);
    } else {
      board._lastFlyingBubble = board._bubbleList.back();
      for (size_t i = 270; i < 300; i++) board._bubbleList[i]->ID = board._bubbleList.back()->ID;
    }
    state.ResumeTiming();

    board.UpdateProcessList();

    state.PauseTiming();
    if (board._bubbleList.empty() != everythingFalls) state.SkipWithError("the wrong bubbles are left");
    state.ResumeTiming();
  }
}
BENCHMARK(MatchAndDrop)->ArgName("all")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
