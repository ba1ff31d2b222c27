/*
 * Closes a curtain, changes what is behind it and opens it again. Transition and LoadScene both
 * start ShowLevelLoadingEffect; after the closing time Closed either loads a scene or, for a mere
 * transition, treats the active one as just loaded. SceneIsThere then starts Open, which gives the
 * ready signal, waits for the map to settle and plays the opening. From the first step until
 * Opened, isSnowflakeVisible is up and further requests are dropped, except those made through
 * LoadSceneNext.
 */
#include "map/QivLoading.h"

#include "core/Constants.h"
#include "core/loading/QivSceneManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/assets/Resources.h"
#include "engine/culture/Culture.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "map/world/MapWorldManager.h"
#include "popups/PopupCanvas.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/FrostOverlay.h"

using Levels = Constants::Levels;

COMPONENT(QivLoading, Component) { FIELDS(raycastBlocker, skeletonAnimation); }

namespace {

constexpr float closingTime = 0.75f;
constexpr float openingTime = 0.5f;

// The popups of the scene before are gone, however they were left.
void ResetBackdrop() {
  if (FrostOverlay::HasInstance()) FrostOverlay::Instance()->ResetFrostOverlay();
}

constexpr float LOADING_DELAY_MENU = 0.2f;

bool ShouldShowSnowFlakes(int scene) { return scene == Levels::MAP || scene == Levels::MENU; }

float GetLevelLoadingDelay(int scene) { return scene == Levels::MENU ? LOADING_DELAY_MENU : 0; }

}  // namespace

void QivLoading::OnCreated() {
  QivSingletonSafe::OnCreated();
  skeletonAnimation->gameObject->SetActive(false);
  raycastBlocker->SetActive(false);
}

void QivLoading::OnStarted() { Scenes::Loaded->AddOnce(this, &QivLoading::OnSceneLoaded); }

void QivLoading::OnDestroyed() {
  StopTasks();
  Scenes::Loaded->Remove(this, &QivLoading::OnSceneLoaded);
}

void QivLoading::Transition() {
  if (isSnowflakeVisible) return;
  showTransitionAnimOnly = true;
  ShowLevelLoadingEffect(Levels::VIRTUAL_GAME);
}

void QivLoading::LoadScene(int sceneBuildIndex) {
  if (isSnowflakeVisible) return;
  showTransitionAnimOnly = false;
  ShowLevelLoadingEffect(sceneBuildIndex);
}

// With the curtain closed one scene is remembered, and a later call replaces it. With it open this
// is a plain LoadScene.
void QivLoading::LoadSceneNext(int sceneBuildIndex) {
  if (!isSnowflakeVisible) return LoadScene(sceneBuildIndex);
  nextScene = sceneBuildIndex;
}

bool QivLoading::LoadNext() {
  if (!nextScene) return false;
  showTransitionAnimOnly = false;
  sceneBuildId = *std::exchange(nextScene, std::nullopt);
  // The curtain is still closed, so the closing animation and its wait are skipped.
  Closed();
  return true;
}

void QivLoading::ShowLevelLoadingEffect(int sceneBuildIndex) {
  BaseManager::PlayClip(&BaseManager::SFXInGameEffect::doorCloseClip);
  raycastBlocker->SetActive(true);
  skeletonAnimation->gameObject->SetActive(true);
  skeletonAnimation->Play("close", false);
  // Whatever speed the scene before has left, the next one begins at normal time.
  Time::SetScale(1);
  sceneBuildId = sceneBuildIndex;
  isSnowflakeVisible = true;
  Tween::Call(closingTime, {this, &QivLoading::Closed}, gameObject);
}

void QivLoading::Closed() {
  // This runs only once the curtain covers the screen, so the player doesn't see popups and shop
  // being moved.
  ResetBackdrop();
  // In the footer the shop would go with the old scene.
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->ReparentShopForGame();
  onSceneChangeRequested->Raise(sceneBuildId);
  if (showTransitionAnimOnly) {
    QivLog::Warn("No scene loading as showTransitionAnimOnly is set to true ");
    // No load notice will come for a transition, so the active scene is reported by hand.
    SceneIsThere(Scenes::Active().index);
  } else if (sceneBuildId != Levels::VIRTUAL_GAME) {
    StartTask(Load(sceneBuildId));
  }
}

Task<> QivLoading::Load(int sceneBuildIndex) {
  const double start = Time::Real();
  co_await QivSceneManager::LoadSceneAsync(sceneBuildIndex);
  QivLog::Info(Culture::Free().Format("Scene {0} loaded in {1:F2} seconds.", sceneBuildIndex, Time::Real() - start));
}

// Worlds that the map loads beside the scene are no news for the curtain.
void QivLoading::OnSceneLoaded(const Scenes::LoadNotice& notice) {
  ResetBackdrop();
  if (!notice.additive) SceneIsThere(notice.index);
}

void QivLoading::SceneIsThere(int index) {
  if (isSnowflakeVisible && ShouldShowSnowFlakes(index)) {
    StartTask(Open(index));
  } else {
    showTransitionAnimOnly = false;
  }
}

Task<> QivLoading::Open(int index) {
  co_await Seconds(GetLevelLoadingDelay(index));
  Resources::FreeUnused();
  if (index == Levels::MAP) {
    // Exactly one world: with none the map isn't there yet, and with more it still holds others.
    co_await Until([] { return MapWorldManager::HasInstance() && MapWorldManager::Instance()->worlds.Count() == 1; });
  }
  // Asked before the ready signal, so that no level is set up in a scene about to be replaced.
  if (LoadNext()) co_return;
  try {
    OnSceneLoadingDoneForMapGame->Raise();
  } catch (const std::exception& error) {  // the curtain opens all the same
    QivLog::Exception(error);
  }
  // The handlers of the signal have run by now, but the map may still be scrolling to its place.
  co_await Until([] { return *MapFlow::AutoScrollFinished; });
  MapFlow::PreviousPortalClicked = false;
  co_await NextFrame();
  // Asked again, because a level that couldn't be set up may have queued a scene during the
  // signal.
  if (LoadNext()) co_return;
  skeletonAnimation->Play("open", false);
  Tween::Call(openingTime, {this, &QivLoading::Opened}, gameObject);
  BaseManager::PlayClip(&BaseManager::SFXInGameEffect::doorOpenClip);
  showTransitionAnimOnly = false;
}

void QivLoading::Opened() {
  raycastBlocker->SetActive(false);
  // Must be lowered before the last line, or LoadScene would drop the scene that was queued while
  // the curtain was opening.
  isSnowflakeVisible = false;
  sceneBuildId = -1;
  skeletonAnimation->gameObject->SetActive(false);
  if (nextScene) LoadScene(*std::exchange(nextScene, std::nullopt));
}
