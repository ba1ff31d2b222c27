/*
 * Puts a colour lookup table on the main camera for the stored mode and then tells the listeners.
 * This runs again after each scene load or switch, because the filter sits on the camera and
 * another camera needs its own. ColorBlindButton listens to the same event to show whether a mode
 * is on.
 */
#include "settings/ColorBlindController.h"

#include "core/storage/QivSetting.h"
#include "engine/picture/Camera.h"
#include "map/MapGameSceneTransitioner.h"
#include "settings/ColorBlindUI.h"

COMPONENT(ColorBlindController, Component) { FIELDS(useMainCamera, colorLutTextures); }

void ColorBlindController::OnCreated() {
  QivSingletonSafe::OnCreated();
  Scenes::Loaded->AddOnce(this, &ColorBlindController::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &ColorBlindController::OnSceneSwitched);
}
void ColorBlindController::OnDestroyed() {
  Scenes::Loaded->Remove(this, &ColorBlindController::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &ColorBlindController::OnSceneSwitched);
}

void ColorBlindController::OnColorblindModeChange() {
  const Ref<Camera> camera = Camera::Main();
  Ref<ColorFilter> filter = camera ? camera->gameObject->Get<ColorFilter>() : nullptr;
  const int mode = QivSetting::HasUserSetting() ? QivSetting::Instance()->userSetting->colorBlindMode : 0;
  // Mode 0, a mode beyond the list and missing settings all turn an existing filter off. With 9
  // textures, modes 1 to 8 have a table.
  if (mode > 0 && mode < colorLutTextures.Count()) {
    if (useMainCamera && camera) {
      if (!filter) filter = camera->gameObject->Add<ColorFilter>();
      filter->table = colorLutTextures[static_cast<size_t>(mode)];
      filter->SetEnabled(true);
    }
  } else if (filter) {
    filter->SetEnabled(false);
  }
  _OnColorModeChange->Raise();
}

COMPONENT(ColorBlindButton, QivButtonInteractable) { FIELDS(activeObj, inActiveObj); }

void ColorBlindButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // Changes made while the button was disabled were not heard, so it looks once by itself.
  Check();
  ColorBlindController::_OnColorModeChange->AddOnce(this, &ColorBlindButton::Check);
}

void ColorBlindButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  ColorBlindController::_OnColorModeChange->Remove(this, &ColorBlindButton::Check);
}

void ColorBlindButton::Check() {
  const bool hasSetting = QivSetting::HasUserSetting();
  // Without user settings neither object is shown.
  const bool isNormal = hasSetting && QivSetting::Instance()->userSetting->colorBlindMode == 0;
  activeObj->SetActive(hasSetting && !isNormal);
  inActiveObj->SetActive(isNormal);
}

void ColorBlindButton::OnClick() {
  QivButtonInteractable::OnClick();
  ColorBlindUI::Instance()->Show();
}
