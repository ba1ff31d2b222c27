#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace {

// A popup of 50 objects is copied in less than 0.2 ms, so that it opens within one step.
void CopyATemplate(benchmark::State& state) {
  App::Start({});
  auto* popup = GameObject::Create("Popup");
  popup->SetActive(false);
  GameObject* parent = popup;
  for (int i = 1; i < 50; i++) {
    auto* object = GameObject::Create("Part" + std::to_string(i), parent);
    object->StretchToParent();
    object->Add<Image>();
    object->Add<LayoutItem>();
    if (i % 7 == 0) parent = object;
  }
  for (auto _ : state) {
    GameObject* copy = GameObject::Copy(*popup);
    benchmark::DoNotOptimize(copy);
    state.PauseTiming();
    copy->DestroyNow();
    App::Step();
    state.ResumeTiming();
  }
  App::Quit();
}
BENCHMARK(CopyATemplate)->Unit(benchmark::kMicrosecond);

}  // namespace
