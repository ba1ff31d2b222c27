/*
 * Shows the settings panel with the buttons that suit the current scene, and writes each switch
 * straight into the shared user setting. Enabling the panel sets the switches and the connect
 * button and pauses a running level; Show then chooses the remaining buttons and slides the panel
 * in. The close button resumes the level, and the exit button picks its label and its action by
 * scene. Changes to music and notifications are also passed on to the managers that depend on
 * them.
 */
#include "settings/SettingToggle.h"

#include "analytics/notifications/LocalNotifications.h"
#include "backend/QivasLogin.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "core/Constants.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/AppPromoAdButton.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "popups/QuitGame.h"
#include "services/Services.h"
#include "services/links/Links.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"
#include "ui/toggles/CustomToggle.h"

using Levels = Constants::Levels;

namespace {

// The platform is decided first, and each has its own rule. iOS offers it in the menu whatever the
// login state, and Amazon in any scene until the backend login exists. Elsewhere it shows in the
// menu until both Facebook and Play Games are logged in, so one of the two alone still leaves the
// button visible.
bool OffersConnect() {
  if (Platform::IsIos()) return Levels::IsMenu();
  if (QivLibSetting::IsAmazon()) return !QivasLogin::Instance()->IsAuthLoggedIn();
  return Levels::IsMenu() &&
         !(FacebookManager::Instance()->IsValidLogin() && SocialLoginManager::Instance()->IsPlayGamesLoggedIn());
}

}  // namespace

COMPONENT(SettingToggle, Component) {
  FIELDS(MusicToggle, SoundToggle, NotificationToggle, LanguageButton, ExitButton, ContactUs, RateButton,
         GameRestartButton, helpButton, colorBlindModeBtn, aimSettingBtn, PrivacyPolicy, CrossPromo,
         notificationToggleObj, levelNumber, levelTxt, versionTxt, connectBtn, fbSettingBtn);
  OPERATIONS(OnConnectClick, SetMusicEnable, SetSoundEnable, SetNotificationEnable, SetRecordingEnable,
             OpenPrivacyPolicy);
}

void SettingToggle::OnCreated() { content = gameObject->Get<PlaneTweener>(); }

void SettingToggle::OnEnabled() {
  if (QivSetting::HasUserSetting()) ShowSwitches();
  connectBtn->SetActive(OffersConnect());
  // GameplayController is asked only when a game scene exists, and a level that is already paused
  // isn't paused a second time.
  if (GameSceneController::HasInstance() && !GameplayController::Instance()->gamePaused) {
    GameSceneController::Instance()->PauseGame(true);
  }
}

void SettingToggle::ShowSwitches() {
  const auto& setting = *QivSetting::Instance()->userSetting;
  MusicToggle->SetToggle(setting.musicOn, false);
  SoundToggle->SetToggle(setting.soundOn, false);
  // Unlike the other two switches, this one may be missing from the panel.
  if (NotificationToggle) NotificationToggle->SetToggle(setting.notificationOn, false);
}

void SettingToggle::Show(QivPivot pivot) {
  const bool isMenu = Levels::IsMenu(), isGame = Levels::IsGame();
  const bool isMenuOrMap = isMenu || Levels::IsMap();
  PrivacyPolicy->SetActive(isMenu);
  LanguageButton->SetActive(isMenu);
  RateButton->SetActive(isMenu);
  ContactUs->SetActive(isMenuOrMap);
  // This reads the state that OnEnabled gave connectBtn, so the two buttons don't appear together
  // on the map.
  fbSettingBtn->SetActive(Levels::IsMap() && !connectBtn->IsActive() && QivFireConfig::SHOW_FB_LOGIN());
  ExitButton->SetActive(true);
  helpButton->SetActive(isMenuOrMap);
  colorBlindModeBtn->SetActive(isMenuOrMap);
  // A wager level is played without a restart button and without a level number; the aim setting
  // stays, as it depends on isGame alone.
  const bool isOrdinaryLevel = isGame && !WagerEventManager::IsWagerLevel;
  GameRestartButton->SetActive(isOrdinaryLevel);
  aimSettingBtn->SetActive(isGame);
  CrossPromo->gameObject->SetActive(true);  // it takes the next app, or hides again
  notificationToggleObj->SetActive(false);

  levelNumber->SetActive(isOrdinaryLevel);
  // The number is padded to two digits: level 7 reads "07", while level 123 stays "123".
  levelTxt->Set(Culture::Free().Text(GlobalData::GetCurrentLevel(), "00"));
  versionTxt->Set(" " + Platform::Profile().appVersion);
  gameObject->SetPivot(QivExtensions::ToVector2(pivot));
  content->Show();
}

// Slides the panel out without resuming the level; that is done by SettingCloseButton.
void SettingToggle::Close() { content->Close(); }

void SettingToggle::SetMusicEnable(bool enable) {
  QivSetting::Instance()->userSetting->musicOn = enable;
  // Ads follow the music switch, not the sound switch, and the value is inverted: music on means
  // SetAppMuted(false).
  if (BgMusicManager::HasInstance()) BgMusicManager::Instance()->MusicSettingChanged(enable);
  AdvManager::Instance()->SetAppMuted(!enable);
}
void SettingToggle::SetSoundEnable(bool enable) { QivSetting::Instance()->userSetting->soundOn = enable; }
void SettingToggle::SetNotificationEnable(bool enable) {
  QivSetting::Instance()->userSetting->notificationOn = enable;
  // The new value is stored before this call, so that it is already in place when the
  // notifications are set up again.
  if (LocalNotifications::HasInstance()) LocalNotifications::Instance()->ForceInit();
}
void SettingToggle::SetRecordingEnable(bool enable) { QivSetting::Instance()->userSetting->recordingOn = enable; }

void SettingToggle::OnConnectClick() { PopupCanvas::Instance()->ShowFBConnectUI(); }

void SettingToggle::OpenPrivacyPolicy() { Service<Links>::Get()->OpenUrl(PRIVACY_POLICY); }

COMPONENT(SettingCloseButton, QivEscapeButton) { FIELDS(myTweener); }

void SettingCloseButton::OnClick() {
  QivEscapeButton::OnClick();
  // The counterpart to the pause in SettingToggle::OnEnabled; in menu and map there is no game
  // scene to resume.
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->PauseGame(false);
  myTweener->Close();
}

COMPONENT(SettingExitButton, QivButtonInteractable) { FIELDS(buttonText, icons); }

void SettingExitButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  TextStrings::LanguageChanged->AddOnce(this, &SettingExitButton::Refresh);
  // The label is also set directly, since the language or the scene may have changed while the
  // button was disabled and not listening.
  Refresh();
}

void SettingExitButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  TextStrings::LanguageChanged->Remove(this, &SettingExitButton::Refresh);
}

// Menu, level and all else get their own text, but there are just two icons, so the menu shares
// icon 1 with the map.
void SettingExitButton::Refresh() {
  const bool isGame = Levels::IsGame();
  buttonText->Set(TextStrings::Get(Levels::IsMenu() ? Localization::ID_EXIT
                                   : isGame         ? Localization::ID_LEVEL_QUIT_TITLE
                                                    : Localization::ID_BACK));
  icons[0]->SetActive(isGame);
  icons[1]->SetActive(!isGame);
}

// Each scene leaves by its own route. A scene that is none of the three still gets the "back"
// label from Refresh, but a tap there only logs an error.
void SettingExitButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (Levels::IsMap()) {
    MapGameSceneTransitioner::Instance()->GoToMenuFromMapScene();
  } else if (Levels::IsMenu()) {
    QuitGame::AskToQuit();
  } else if (Levels::IsGame()) {
    GameSceneController::Instance()->QuitAndGoHome();
  } else {
    QivLog::Error("ExitButtonPressed nowhere?");
  }
}
