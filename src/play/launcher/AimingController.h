#pragma once

#include "ui/buttons/QivButtonBase.h"

class PlaneTweener;

// The popup in which the player chooses how to aim: at the place that is touched, or by turning the aim.
class AimingController : public Component {
 public:
  static void Describe(Members<AimingController>& members);

  static inline Static<Event<>> OnAimSettingUpdate;

  Ref<PlaneTweener> tweenMe;
  List<Ref<GameObject>> tapToShootObj, tapAndShootObj;  // the marks of the two ways

  void Show();
  void Close();
  void OnClick(bool isTapToShoot) { ChangeGameType(isTapToShoot); }
  void ChangeGameType(bool isTapToShoot);
  void OnAimTypeChange();
};

// Opens that popup, and shows which way is on.
class AimSettingButton : public QivButtonInteractable {
 public:
  static void Describe(Members<AimSettingButton>& members);

  static constexpr const char* RESOURCE_NAME = "Aim-Selection[Off]";

  Ref<GameObject> onBtnObj;
  Ref<AimingController> aimSettingUI;

  void UpdateBtn();
  void OnClick() override;
  void OnClickContinue();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};
