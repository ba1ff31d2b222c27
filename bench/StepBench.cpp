#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "engine/world/Tween.h"

namespace {

class Counter : public Component {
 public:
  static void Describe(Members<Counter>& members);
  int frames = 0;

 private:
  void OnFrame() override { frames++; }
};
COMPONENT(Counter, Component) {}

// 5,000 components with a frame hook take less than 1 ms a step.
void FrameHooks(benchmark::State& state) {
  App::Start({});
  for (int i = 0; i < 5000; i++) GameObject::Create("Object")->Add<Counter>();
  App::Step();
  for (auto _ : state) App::Step();
  App::Quit();
}
BENCHMARK(FrameHooks)->Unit(benchmark::kMicrosecond);

// 1,000 running tweens take less than 0.2 ms a step.
void RunningTweens(benchmark::State& state) {
  App::Start({});
  for (int i = 0; i < 1000; i++) {
    Tween::MoveLocal(GameObject::Create("Object"), {3, 4, 0}, 1).Ease(Easing::InOutQuad).PingPong(-1);
  }
  App::Step();
  for (auto _ : state) App::Step();
  App::Quit();
}
BENCHMARK(RunningTweens)->Unit(benchmark::kMicrosecond);

}  // namespace
