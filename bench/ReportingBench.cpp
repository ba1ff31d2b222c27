/*
 * Times building and logging one event with eight texts and four numbers. The parameters are moved
 * into Log, so each round has to build them anew, and that cost is counted too. The two QivFire
 * flags are set before the first event.
 */
#include <benchmark/benchmark.h>

#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivFire.h"
#include "engine/app/App.h"

namespace {

// Twelve own parameters and those that all events share make 25.
void ReportingOneEvent(benchmark::State& state) {
  App::Start({.handDriven = true});
  *QivFire::IsAvailable = true;
  *QivFire::isInitialized = true;
  for (auto _ : state) {
    QivFirebaseAnalytics::Parameters parameters;
    for (const char* name : {"UIName", "Placement", "Category", "Source", "Type", "Name", "Result", "PopupName"}) {
      parameters.push_back(QivFirebaseAnalytics::newParameter(name, "A text of some thirty letters"));
    }
    for (const char* name : {"Balls", "Score", "Stars", "value"}) {
      parameters.push_back(QivFirebaseAnalytics::newParameter(name, int64_t{7}));
    }
    QivFirebaseAnalytics::Log("level_up", std::move(parameters));
  }
  App::Quit();
}
BENCHMARK(ReportingOneEvent)->Unit(benchmark::kMicrosecond);

}  // namespace
