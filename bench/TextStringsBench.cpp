/*
 * Times a single text lookup after the strings are set up for "FI", and separately a whole start
 * and quit of the app with the Localization instance fetched in between.
 */
#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "text/TextStrings.h"

namespace {

void LookUpText(benchmark::State& state) {
  App::Start(App::WithContent());
  TextStrings::Instance()->Initialize("FI");
  for (auto _ : state) benchmark::DoNotOptimize(TextStrings::Get(Localization::ID_INVITE_FRIENDS_TEXT_2));
  App::Quit();
}
BENCHMARK(LookUpText);

void ReadAllTexts(benchmark::State& state) {
  for (auto _ : state) {
    App::Start(App::WithContent());
    benchmark::DoNotOptimize(Localization::Instance());
    App::Quit();
  }
}
BENCHMARK(ReadAllTexts)->Unit(benchmark::kMicrosecond);

}  // namespace
