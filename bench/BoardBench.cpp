#include <benchmark/benchmark.h>

#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubblePoolHandler.h"
#include "engine/app/App.h"
#include "engine/assets/Bundle.h"
#include "play/GameplayController.h"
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

// The first level of a run has to make its bubbles, later ones find them in the pool.
void LoadBoard(benchmark::State& state) {
  App::Start(App::WithContent({.handDriven = true}));
  GameObject::Create("Icons")->Add<SpriteLoader>();
  auto* level = GameObject::Create("Level")->Add<GameplayController>();
  const Ref<Bundle> bubbles = Bundle::Open("bubbles");
  const Ref<GameObject> poolTemplate = bubbles->Get<GameObject>("BubblePool");
  const Ref<GameObject> boardTemplate = bubbles->Get<GameObject>("BubbleBoard");
  Ref<GameObject> pool;
  for (auto _ : state) {
    state.PauseTiming();
    if (state.range(0) || !pool) {
      if (pool) pool->DestroyNow();
      pool = GameObject::Copy(*poolTemplate);
    }
    const Ref<GameObject> object = GameObject::Copy(*boardTemplate);
    level->_bubbleBoard = object->Get<IBubbleBoard>();
    const auto board = level->BubbleBoard();
    board->mapData = LargestBoard();
    state.ResumeTiming();

    board->UpdateLoadingMap();

    state.PauseTiming();
    if (!board->isDoneLoading() || !board->_bubbleList.back()->ShowingPart)
      state.SkipWithError("the board didn't load");
    level->ReturnAllBubblesToPool();
    object->DestroyNow();
    App::Step();
    state.ResumeTiming();
  }
  App::Quit();
}
BENCHMARK(LoadBoard)->ArgName("first")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
