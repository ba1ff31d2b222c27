#include <benchmark/benchmark.h>

#include "config/GlobalData.h"
#include "config/LevelsConfigDownloader.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"

// The start of the game waits for this: a downloaded table of 10,000 levels is there in less than 30 ms.
namespace {

void LoadLevelTable(benchmark::State& state) {
  App::Start(App::WithContent({.handDriven = true}));
  Log::EchoToConsole(false);
  std::string table = "version,99\nLevel,Star1\n";
  for (int level = 1; level <= 10000; level++) {
    table += std::to_string(level) + ",12300,24600,36900,31,2,8,5,39,0,1,0\n";
  }
  Preferences::SetText(LevelsConfigDownloader::PP_KEY, table);
  for (auto _ : state) GlobalData::LoadLevelData(true);
  App::Quit();
}
BENCHMARK(LoadLevelTable)->Unit(benchmark::kMillisecond);

}  // namespace
