#include <benchmark/benchmark.h>

#include "engine/base/Log.h"

int main(int count, char** words) {
  Log::EchoToConsole(false);  // it would stand between the lines of the table
  benchmark::Initialize(&count, words);
  if (benchmark::ReportUnrecognizedArguments(count, words)) return 2;
  benchmark::RunSpecifiedBenchmarks();
  benchmark::Shutdown();
}
