#include <benchmark/benchmark.h>

#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/app/App.h"
#include "engine/picture/ScreenPicture.h"
#include "engine/world/Scenes.h"
#include "map/world/LevelSelectController.h"

namespace {

// The map under the finger: a step of it takes less than 1 ms, so that a cheap phone has time left for the picture.
void ScrollMap(benchmark::State& state) {
  App::Start(App::WithContent({.handDriven = true}));
  Scenes::Load(0);
  while (!Constants::Levels::IsMenu() || Scenes::FindObject("Loader")) App::Step();
  LevelPlayerPrefs::SetMaxUnlockedLevel(6);  // nothing greets the player yet
  Scenes::Load(Constants::Levels::MAP);
  while (!Constants::Levels::IsMap() || !MapFlow::AutoScrollFinished) App::Step();
  const auto map = LevelSelectController::Instance();
  float height = 3, step = 0.2f;
  if (state.range(0)) engine::ScreenPicture::Get().Refresh();  // the first one draws all curves
  for (auto _ : state) {
    if (height > MapFlow::MaxCam || height < MapFlow::MinCam) step = -step;
    map->UpdateCamPosition(height += step);
    map->MoveCam(height);
    App::Step();
    if (state.range(0)) engine::ScreenPicture::Get().Refresh();
  }
  App::Quit();
}
BENCHMARK(ScrollMap)
    ->ArgName("picture")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(1000)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMicrosecond);

}  // namespace
