/*
 * Measures how long a step takes when stored values have changed, and how long a restart takes
 * with a full store. Each benchmark owns a Started, which fills a folder of its own with one entry
 * per level before timing begins. Rounds write values that differ from the last ones, so there is
 * a real change to store.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "engine/app/App.h"
#include "engine/storage/Preferences.h"

namespace {

constexpr int levels = 75061;

// A game whose player has reached the last level, with its data on the real disk.
class Started {
 public:
  // The process number keeps the folders of two runs at the same time apart.
  Started() : folder(std::filesystem::temp_directory_path() / ("preferences-bench" + std::to_string(getpid()))) {
    App::Start({.dataFolder = folder});
    for (int i = 0; i < levels; i++) Preferences::SetInt(keys.emplace_back("Level-" + std::to_string(i)), i);
    App::Step();
  }
  ~Started() {
    // The app must stop before its data folder is removed.
    App::Quit();
    std::filesystem::remove_all(folder);
  }
  std::filesystem::path folder;
  std::vector<std::string> keys;
};

void PreferencesOneChangePerStep(benchmark::State& state) {
  const Started game;
  int value = 1000000;
  double longest = 0;
  for (auto _ : state) {
    const auto begin = std::chrono::steady_clock::now();
    // Goes through the keys in order and wraps: 1000000 % 75061 = 24207, so Level-24207 is the
    // first one changed.
    Preferences::SetInt(game.keys[static_cast<size_t>(value) % levels], value);
    value++;
    App::Step();
    longest =
        std::max(longest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
  }
  state.counters["longest_ms"] = longest;
}
BENCHMARK(PreferencesOneChangePerStep)->Unit(benchmark::kMicrosecond);

void PreferencesAllLevelsInOneStep(benchmark::State& state) {
  const Started game;
  int value = 1;
  for (auto _ : state) {
    for (const std::string& key : game.keys) Preferences::SetInt(key, value + 1000000);
    value++;
    App::Step();
  }
}
BENCHMARK(PreferencesAllLevelsInOneStep)->Unit(benchmark::kMillisecond);

// The level table as one text of its size.
void PreferencesLongText(benchmark::State& state) {
  const Started game;
  char letter = 0;
  for (auto _ : state) {
    Preferences::SetText("map", std::string(4 << 20, static_cast<char>('a' + letter++ % 26)));
    App::Step();
  }
}
BENCHMARK(PreferencesLongText)->Unit(benchmark::kMillisecond);

void PreferencesStart(benchmark::State& state) {
  const Started game;
  for (auto _ : state) {
    // Started has already started the app, so each round quits first; the last start is left for
    // the destructor to quit.
    App::Quit();
    App::Start({.dataFolder = game.folder});
  }
}
BENCHMARK(PreferencesStart)->Unit(benchmark::kMillisecond);

}  // namespace
