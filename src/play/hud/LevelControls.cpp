/*
 * Holds small controls around a level: buttons to restart it and to open the settings, and the
 * layout of the lower HUD when a banner shows. For the banner, ShiftHUDForBannerAd first lifts the
 * HUD and then raises OnHUDAdjusted; Fit reads the lifted edge from its parent, so it must run
 * after that.
 */
#include "play/hud/LevelControls.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivUILib.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "engine/ui/Button.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"

COMPONENT(RestartLevelButton, QivButtonInteractable) {}

COMPONENT(GameSceneSettingsButton, Component) { OPERATIONS(ButtonClicked); }

COMPONENT(InGameBottomHUD, Component) { FIELDS(OnHUDAdjusted); }

void BoostsAboveBanner::Squeezed::Describe(Members<Squeezed>& members) {
  members("object", &Squeezed::object);
  members("usualPlace", &Squeezed::usualPlace);
  members("tightPlace", &Squeezed::tightPlace);
  members("tightScale", &Squeezed::tightScale);
}

COMPONENT(BoostsAboveBanner, Component) {
  FIELDS(squeezed);
  OPERATIONS(Fit);
}

void RestartLevelButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->QuitAndRestartGameUsingLife();
}

void GameSceneSettingsButton::OnStarted() { button = gameObject->Get<Button>(); }

void GameSceneSettingsButton::OnEnabled() { QivEscape::Instance()->Add(this); }

void GameSceneSettingsButton::OnDisabled() {
  // When the scene is torn down QivEscape may be gone before this button, so it is asked for only
  // if it exists.
  if (QivEscape::HasInstance()) QivEscape::Instance()->Remove(this);
}

// Refuses while the level is paused, can't be paused or has ended, so the settings don't open over
// a state that can't stop.
bool GameSceneSettingsButton::canAccept() const {
  if (!gameObject->IsActive() || !button || !button->interactable || !GameplayController::HasInstance()) return false;
  const auto level = GameplayController::Instance();
  return !level->gamePaused && level->canPause && !level->gameEnded;
}

void GameSceneSettingsButton::Open(const std::string& accessType) {
  // Checks canAccept itself, so that each way in keeps to the same conditions.
  if (!PopupCanvas::HasInstance() || !canAccept()) return;
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  // Logged only as long as level 5 or a lower one is the newest.
  if (UnlockManager::MaxLevelUnlocked() < 6) QivFirebaseAnalytics::LogSettingsButton("GameSceneButton", accessType);
}

void InGameBottomHUD::ShiftHUDForBannerAd(bool show) {
  // An iPhone whose screen is short has no home bar below the banner.
  const bool hasHomeBar = Platform::IsIos() && QivUILib::MinUIOffset().y > 0;
  const float room = hasHomeBar ? 150 : 120;
  gameObject->SetOffsetMin({0, show ? room : 0});
  // Raised last, because listeners read the new offset.
  OnHUDAdjusted.Raise();
}

void BoostsAboveBanner::Fit() {
  constexpr float tallEnough = 1220;
  const GameObject* hud = gameObject->Parent();
  const float room = hud->OffsetMin().y;
  // The launcher hangs from the middle of the screen, so that below it a banner takes its height twice.
  const bool isTight = room > 0 && hud->OwnRect().height - room < tallEnough;
  // It also covers the edge that tall screens keep free.
  const Vector2 spare = room > 0 ? QivUILib::MinUIOffset() : Vector2{};
  // The names bind in the order in which Squeezed declares its fields, so reordering them there
  // would swap values here. Places are set outright and the scale returns to 1, so repeated calls
  // don't add up. An own height of 1340 with 150 of room leaves 1190 and is tight; 1400 leaves
  // 1250 and isn't.
  for (const auto& [object, usualPlace, tightPlace, tightScale] : squeezed) {
    const Vector2 place = isTight ? tightPlace : usualPlace;
    object->SetLocalScale(isTight ? tightScale : 1);
    // Only rects give way to the screen edge; other objects take their place as stored.
    if (object->IsRect()) {
      object->SetAnchoredPosition(place - spare);
    } else {
      object->SetLocalPosition(place);
    }
  }
}
