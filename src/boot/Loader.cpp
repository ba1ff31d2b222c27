/*
 * Runs the start of the game as a chain of coroutines. `OnCreated` touches the core managers in
 * one go; `Start` then makes the remaining ones, a group a frame, while the interface scene loads,
 * and moves on only when scene, managers and bar are all ready. The object has to outlive the
 * scene changes in between, as the fade and the handover to the title run from it.
 */
#include "boot/Loader.h"

#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/SingularSdkManager.h"
#include "boot/Managers.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivUILib.h"
#include "core/loading/QivSceneManager.h"
#include "engine/input/Touches.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "map/HomeCanvas.h"

COMPONENT(Loader, Component) {
  FIELDS(logging, cloudParent, whiteTransition, progressBarFill, FADE_TIME, MAX_FILL_VALUE);
}

void Loader::OnCreated() {
  QivSingletonBase::CanSave = true;
  gameObject->SurviveSceneLoads();
  // The stack trace goes to the kind of line that matches the chosen level; any level other than
  // error or warning falls to plain messages.
  const LogKind traced = logging == QivLog::ERROR     ? LogKind::Error
                         : logging == QivLog::WARNING ? LogKind::Warning
                                                      : LogKind::Message;
  Log::SetStackTrace(traced, true);
  QivLog::SetLoggingLevel(logging);
  bool cloudsShown = false;
  for (const ManagerRow& row : CoreManagers()) {
    // `exchange` is reached only by rows above group 0 and hands back the old false just once, so
    // the clouds appear right before the first such row is touched.
    if (row.group > 0 && !std::exchange(cloudsShown, true)) {
      QivUILib::GetMyLerpResolution(true);
      cloudParent->SetActive(true);
    }
    row.touch();
  }
}

void Loader::OnStarted() {
  Touches::SetMultiTouch(false);
  QivLog::Dbg(SingularSdkManager::Instance()->gameObject->Name());  // the first use makes it
  StartTask(Start());
}

void Loader::UpdateProgressBar(float duration, float value) {
  // Starts from the current fill, so a second call carries on from where the bar stands.
  Tween::Value(
      progressBarFill->fillAmount, value, duration, [bar = progressBarFill](float fill) { bar->SetFillAmount(fill); },
      gameObject)
      .RealTime();
}

// Only of those who are new to the game.
void Loader::ReportDuration(double seconds) {
  // Level 5 still counts as new, level 6 does not. `HasInstance` is asked first so that a mere
  // report makes no manager.
  if (!UnlockManager::HasInstance() || UnlockManager::MaxLevelUnlocked() > 5) return;
  if (!QivFireAnalyticsManager::HasInstance()) return;
  QivFireAnalyticsManager::Instance()->OnceFirebaseReady(
      [seconds] { QivFirebaseAnalytics::LogMenuLoadingTime(seconds); });
}

Task<> Loader::CreateManagers() {
  // Groups run from 0 to `managerGroups` - 1, and a row outside that range would never be touched.
  // The frame between groups lets the bar move on.
  for (int group = 0; group < managerGroups; group++) {
    for (const ManagerRow& row : GameManagers()) {
      if (row.group == group) row.touch();
    }
    co_await NextFrame();
  }
}

// The bar shows the truth in halves: the second one begins when the interface is loaded and all managers stand.
Task<> Loader::Start() {
  const double start = Time::Real();
  co_await NextFrame();
  const float half = MAX_FILL_VALUE * 0.5f;
  UpdateProgressBar(0.5f, half);
  // Started without waiting, so that managers and scene load side by side; the handle is awaited
  // below.
  const TaskHandle managers = StartTask(CreateManagers());
  co_await QivSceneManager::LoadSceneAsync(Constants::Levels::UILOADER);
  co_await managers;
  // An exact comparison, which needs the tween to end on the very same `half` that it was given.
  co_await Until([this, half] { return progressBarFill->fillAmount == half; });
  UpdateProgressBar(0.5f, MAX_FILL_VALUE);
  co_await Until([this] { return progressBarFill->fillAmount == MAX_FILL_VALUE; });

  // Who has to wait sees the loader; from the white on only the title can follow.
  co_await QivSceneManager::LoadSceneAsync(Constants::Levels::MenuScene());
  whiteTransition->color = Color::White().WithAlpha(0);
  Tween::Value(
      0, 1, FADE_TIME, [white = whiteTransition](float alpha) { white->color.a = alpha; }, gameObject);
  co_await Until([this] { return whiteTransition->color.a == 1; });
  const auto title = Scenes::FindFirst<HomeCanvas>();
  // The title stays hidden for a frame and its animation is begun before it shows again.
  title->gameObject->SetActive(false);
  co_await NextFrame();
  title->StartAnimation();
  title->gameObject->SetActive(true);
  co_await NextFrame();
  // What follows uses only the local `start` and a static method, nothing of this object.
  gameObject->Destroy();
  ReportDuration(Time::Real() - start);
}

COMPONENT(SceneLoader, Component) { FIELDS(LEVEL_INDEX, progressImg); }

Task<> SceneLoader::Load() {
  if (progressImg) progressImg->SetFillAmount(0);
  const SceneLoad load = QivSceneManager::LoadSceneAsync(LEVEL_INDEX);
  while (!load.IsDone() && progressImg) {
    co_await NextFrame();
    // Asked again because the picture may have gone during the frame; the loop then ends.
    if (progressImg) progressImg->SetFillAmount(load.Progress());
  }
}
