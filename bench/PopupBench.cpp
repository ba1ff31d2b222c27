#include <benchmark/benchmark.h>

#include <chrono>

#include "core/Constants.h"
#include "core/storage/QivSetting.h"
#include "engine/app/App.h"
#include "engine/world/Scenes.h"
#include "popups/PopupCanvas.h"
#include "settings/SettingToggle.h"
#include "text/TextStrings.h"

namespace {

void StartAtTheHost() {
  App::Start(App::WithContent({.handDriven = true}));
  QivSetting::Instance();
  TextStrings::Instance();
  const SceneLoad load = Scenes::Load(Constants::Levels::UILOADER);
  while (!load.IsDone()) App::Step();
  for (int i = 0; i < 10; i++) App::Step();
}

// With the step in which the popup appears.
void OpenSettings(benchmark::State& state) {
  const auto start = std::chrono::steady_clock::now();
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  App::Step();
  state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  if (!PopupCanvas::Instance()->settingUI->gameObject->IsActiveInTree()) state.SkipWithError("no popup");
}

// The settings are the largest popup. The first time they take less than 8 ms, so that no frame is lost.
void OpenTheFirstTime(benchmark::State& state) {
  for (auto _ : state) {
    StartAtTheHost();
    OpenSettings(state);
    App::Quit();
  }
}
BENCHMARK(OpenTheFirstTime)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

// Later less than 2 ms.
void OpenAgain(benchmark::State& state) {
  StartAtTheHost();
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  for (auto _ : state) {
    PopupCanvas::Instance()->DisableAll();
    App::Step();
    OpenSettings(state);
  }
  App::Quit();
}
BENCHMARK(OpenAgain)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
