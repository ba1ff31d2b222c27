/*
 * Times whole app steps over a board of skeletons, clip-driven parts and looping particle bursts;
 * with argument 1 each round also asks every skeleton for the place of one bone. The assets are
 * built in memory from JSON and shared by the objects that use them. Everything is created once,
 * after App::Start, so the timed loop holds only stepping and queries.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/App.h"

// What moves on a full board: 60 figures, 60 animated parts and 20 bursts.
namespace {

template <class T>
T* Read(const Json& record) {
  auto* asset = new T;
  engine::AssetScope scope;
  Codec<T>::Read(*asset, record, scope);
  asset->OnRead();
  return asset;
}

SkeletonData* Figure() {
  Json data;
  std::string parent;
  for (const char* name : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m", "n", "o", "p", "q", "r"}) {
    data["bones"][name] = Json::Parse(R"({"at": [10, 20]})");
    // The exchange hands out the previous name and keeps this one: b gets a as its parent and r
    // gets q, so the 18 bones form one chain.
    data["bones"][name]["parent"] = std::exchange(parent, name);
    data["slots"][name] = Json::EmptyObject();
    data["animations"]["Idle"]["bones"][name]["turn"] = Json::Parse("[[0, 0], [0.3, 20], [0.6, -20], [1, 0]]");
  }
  return Read<SkeletonData>(data);
}

void Step(benchmark::State& state) {
  App::Start({});
  SkeletonData* figure = Figure();
  auto* wiggle = Read<ClipSet>(Json::Parse(
      R"({"clips": {"Idle": {"loop": true, "keys": {".": {"scale": [[0, 1], [0.5, 1.1], [1, 1]], "turn": [[0, 0], [1, 9]]}}}}})"));
  std::vector<SkeletonView*> views;
  for (int i = 0; i < 60; i++) {
    views.push_back(GameObject::Create("Figure")->Add<SkeletonView>());
    views.back()->data = figure;
    views.back()->Play("Idle", true);
    GameObject::Create("Part")->Add<Animator>()->clips = wiggle;
  }
  for (int i = 0; i < 20; i++) {
    auto* burst = GameObject::Create("Burst")->Add<ParticleSystem>();
    burst->loop = true;
    burst->bursts = {{0, 30}};
  }
  for (auto _ : state) {
    App::Step();
    if (!state.range(0)) continue;
    // The bone r ends the chain, with 17 bones above it.
    for (SkeletonView* view : views) benchmark::DoNotOptimize(view->BonePlace("r"));
  }
  App::Quit();
}

}  // namespace

BENCHMARK(Step)->ArgName("poses")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
