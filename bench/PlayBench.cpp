#include <benchmark/benchmark.h>

#include "Player.h"
#include "Spectator.h"
#include "engine/world/Time.h"

namespace {

// 100 seconds of real play from level 130 on, with a picture in every step. The counters are milliseconds a picture
// while the curtain is open; the worst one is no faster than the first picture of any popup.
void RealPlay(benchmark::State& state) {
  Spectator spectator;
  for (auto _ : state) {
    Player game({.width = static_cast<int>(state.range(0)), .height = static_cast<int>(state.range(1)), .prepare = [&] {
                   spectator.Watch();
                 }});
    game.SkipTo(130);
    while (Time::Real() < 100) game.GoOn();
  }
  for (const std::string screen : {"level", "map"}) {
    const Spectator::Cost cost = spectator.Costs()[screen];
    if (cost.pictures == 0) state.SkipWithError("the player hasn't seen both the map and a level");
    state.counters[screen + "_median"] = cost.median;
    state.counters[screen + "_99th"] = cost.ninetyNinth;
    state.counters[screen + "_worst"] = cost.worst;
    state.counters[screen + "_processor"] = cost.processor;
  }
}
BENCHMARK(RealPlay)->Args({720, 1280})->Args({1080, 2340})->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
