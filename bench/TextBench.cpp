/*
 * Times text drawing in four cases: unchanged texts, a text that changes before each draw, a
 * search for the fitting size, and a first draw after the app starts. Where something is drawn, it
 * goes to a painter that puts nothing on a screen, so the cost of filling pixels stays out of the
 * result.
 */
#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "engine/picture/Painter.h"
#include "engine/text/Text.h"

namespace {

class Nowhere : public Painter {
 public:
  void Triangles(const Texture*, const Material*, std::span<const Vertex>, std::span<const int>) override {}
  void Quad(const Texture*, const Material*, const Rect& place, const Rect&, Color) override {
    // Keeps the compiler from dropping the work that led to this place.
    benchmark::DoNotOptimize(place);
  }
};

const std::string description = "Explodes to clear a bunch of fruits! Your friends will love it, let's invite them!";

RichText* Make(const std::string& text) {
  GameObject* object = GameObject::Create("text");
  object->SetSize({500, 120});
  auto* made = object->Add<RichText>();
  made->text = text;
  return made;
}

void StepWithoutChanges(benchmark::State& state) {
  App::Start({});
  Nowhere painter;
  std::vector<RichText*> texts;
  for (int i = 0; i < 100; i++) texts.push_back(Make(description));
  for (auto _ : state) {
    for (RichText* text : texts) text->Draw(painter);
  }
  App::Quit();
}
BENCHMARK(StepWithoutChanges)->Unit(benchmark::kMicrosecond);

void CounterThatRuns(benchmark::State& state) {
  App::Start({});
  Nowhere painter;
  RichText* text = Make("");
  int count = 0;
  for (auto _ : state) {
    // A new number each round, so no draw can reuse the text of the one before.
    text->text = std::to_string(count++);
    text->Draw(painter);
  }
  App::Quit();
}
BENCHMARK(CounterThatRuns)->Unit(benchmark::kMicrosecond);

void LargestSizeThatFits(benchmark::State& state) {
  App::Start({});
  RichText* text = Make(description);
  text->autoSize = true;
  for (auto _ : state) {
    // Swaps the last character between ! and . so that each layout meets a changed text of the
    // same length. The text must not be empty, as back() needs a character.
    text->text.back() = text->text.back() == '!' ? '.' : '!';
    text->LayOutNow();
  }
  App::Quit();
}
BENCHMARK(LargestSizeThatFits)->Unit(benchmark::kMicrosecond);

// Opens the fonts and draws each letter once.
void FirstText(benchmark::State& state) {
  for (auto _ : state) {
    App::Start({});
    Nowhere painter;
    Make(description)->Draw(painter);
    App::Quit();
  }
}
BENCHMARK(FirstText)->Unit(benchmark::kMicrosecond);

}  // namespace
