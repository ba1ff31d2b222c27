#pragma once

#include "core/helpers/QivPivot.h"
#include "ui/buttons/QivEscapeButton.h"

class AppPromoAdButton;
class CustomToggle;
class PlaneTweener;
class QivText;

// The settings: switches, and buttons of which each scene shows its own. A level stands still behind them.
class SettingToggle : public Component {
 public:
  static void Describe(Members<SettingToggle>& members);

  static constexpr const char* PRIVACY_POLICY = "https://blossara.example/privacy";

  Ref<CustomToggle> MusicToggle, SoundToggle, NotificationToggle;
  Ref<GameObject> LanguageButton, ExitButton, ContactUs, RateButton, GameRestartButton, helpButton;
  Ref<GameObject> colorBlindModeBtn, aimSettingBtn, PrivacyPolicy;
  Ref<AppPromoAdButton> CrossPromo;
  Ref<PlaneTweener> content;
  Ref<GameObject> notificationToggleObj;
  Ref<GameObject> levelNumber;
  Ref<QivText> levelTxt, versionTxt;
  Ref<GameObject> connectBtn, fbSettingBtn;

  void Show(QivPivot pivot);
  void Close();

  void SetMusicEnable(bool enable);
  void SetSoundEnable(bool enable);
  void SetNotificationEnable(bool enable);
  void SetRecordingEnable(bool enable);
  void OnConnectClick();
  void OpenPrivacyPolicy();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void ShowSwitches();
};

// Closes the settings and lets the level go on.
class SettingCloseButton : public QivEscapeButton {
 public:
  static void Describe(Members<SettingCloseButton>& members);

  Ref<PlaneTweener> myTweener;

  void OnClick() override;
};

// Leaves whatever is showing: the map, the level or the game.
class SettingExitButton : public QivButtonInteractable {
 public:
  static void Describe(Members<SettingExitButton>& members);

  Ref<QivText> buttonText;
  List<Ref<GameObject>> icons;  // for levels, and for menu and map

  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
};
