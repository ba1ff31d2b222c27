/*
 * Keeps the aiming popup and the button that opens it in step with one setting, tapToShoot. A
 * choice in the popup changes the setting and raises OnAimSettingUpdate; the popup and the button
 * listen while they are in use, and each reads the setting afresh, as the event carries no value.
 * The button makes the popup when it has none and uses it again later.
 */
#include "play/launcher/AimingController.h"

#include "core/storage/QivSetting.h"
#include "engine/world/Tween.h"
#include "popups/PopupCanvas.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(AimingController, Component) {
  FIELDS(tapToShootObj, tapAndShootObj);
  OPERATIONS(OnClick, Close);
}

void AimingController::Show() {
  if (!QivSetting::HasUserSetting()) return;
  tweenMe = gameObject->Get<PlaneTweener>();
  if (tweenMe) tweenMe->Show();
  // The event tells only of later changes, so the marks are set once here.
  OnAimTypeChange();
  OnAimSettingUpdate->AddOnce(this, &AimingController::OnAimTypeChange);
}

void AimingController::Close() {
  OnAimSettingUpdate->Remove(this, &AimingController::OnAimTypeChange);
  if (tweenMe) tweenMe->CloseDisable();
}

void AimingController::ChangeGameType(bool isTapToShoot) {
  if (!QivSetting::HasUserSetting()) return;
  QivSetting::Instance()->userSetting->tapToShoot = isTapToShoot;
  OnAimSettingUpdate->Raise();
}

void AimingController::OnAimTypeChange() {
  if (!QivSetting::HasUserSetting()) return;
  const bool isTapToShoot = QivSetting::Instance()->userSetting->tapToShoot;
  for (const auto& mark : tapToShootObj) mark->SetActive(isTapToShoot);
  for (const auto& mark : tapAndShootObj) mark->SetActive(!isTapToShoot);
}

COMPONENT(AimSettingButton, QivButtonInteractable) {
  FIELDS(onBtnObj);
  OPERATIONS(OnClickContinue);
}

void AimSettingButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  UpdateBtn();
  AimingController::OnAimSettingUpdate->AddOnce(this, &AimSettingButton::UpdateBtn);
}

void AimSettingButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  // The event is static and outlives the button, so each enabling needs its matching removal.
  AimingController::OnAimSettingUpdate->Remove(this, &AimSettingButton::UpdateBtn);
}

void AimSettingButton::UpdateBtn() {
  if (QivSetting::HasUserSetting()) onBtnObj->SetActive(QivSetting::Instance()->userSetting->tapToShoot);
}

void AimSettingButton::OnClick() {
  QivButtonInteractable::OnClick();
  float wait = 0;
  if (!aimSettingUI) {
    const Ref<GameObject>& parent = PopupCanvas::Instance()->aimSettingParent;
    GameObject* made = GameObject::Copy(*PopUpAssetLoader::GetPopUp(RESOURCE_NAME), parent.Get());
    made->SetName(RESOURCE_NAME);
    made->SetActive(false);
    aimSettingUI = made->Get<AimingController>();
    // A new copy starts switched off and gets a quarter of a second before it is shown; one made
    // earlier is shown with a wait of 0.
    wait = 0.25f;
  }
  Tween::Call(wait, {this, &AimSettingButton::OnClickContinue}, gameObject);
}

void AimSettingButton::OnClickContinue() { aimSettingUI->Show(); }
