/*
 * Asks whether to quit the game, and opens the page with the maker's other games. While enabled,
 * the component is registered with QivEscape; the back key and Close both lead to AskToQuit, which
 * loads the exit dialog, fills it in as a quit question and then subscribes Answer. Only the text
 * of ID_YES quits, so another label, such as that of a changed scene, merely goes to the log.
 */
#include "popups/QuitGame.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/ConfigDownloader.h"
#include "core/QivLibSetting.h"
#include "engine/app/App.h"
#include "popups/QivDialog.h"
#include "popups/QivExitDialogUI.h"
#include "services/Services.h"
#include "services/links/Links.h"
#include "text/TextStrings.h"

COMPONENT(QuitGame, Component) { OPERATIONS(Close, OpenDevPage); }

void QuitGame::OnEnabled() { QivEscape::Instance()->Add(this); }
void QuitGame::OnDisabled() {
  // On the way out the singleton may already be gone, so it is checked here though not on
  // enabling.
  if (QivEscape::HasInstance()) QivEscape::Instance()->Remove(this);
}

namespace {

void Answer(const std::string& label) {
  if (label == TextStrings::Get(Localization::ID_YES)) {
    QivLog::Info("Quitting Application");
    // The notifications are told first, while the game is still sure to be running.
    if (LocalNotifications::HasInstance()) LocalNotifications::Instance()->Leave();
    App::AskToQuit();
  } else {
    QivLog::Info("Quit Game: Closed with button Text = " + label);
  }
}

}  // namespace

void QuitGame::AskToQuit() {
  QivDialog::Instance()->ShowExitDialogUI([](const Ref<QivExitDialogUI>& dialog) {
    QivDialog::Instance()->ShowExitDialog({.text = TextStrings::Get(Localization::ID_EXIT_DIALOG),
                                           .title = "Blossara",
                                           .button1Text = TextStrings::Get(Localization::ID_YES),
                                           .button2Text = TextStrings::Get(Localization::ID_NO),
                                           .isGameQuitPanel = true});
    dialog->SubscribeClosed(&Answer);
  });
}

std::string QuitGame::PLAY_STORE() {
  // DEFAULT also stands in when the config has no setting or its address is empty.
  if (!ConfigDownloader::HasInstance()) return DEFAULT;
  const auto& setting = ConfigDownloader::Instance()->config()->setting;
  return setting && !setting->GoogleDevUrl.empty() ? setting->GoogleDevUrl : DEFAULT;
}

// Where no app opens the store's address, the maker's own page lists the games.
void QuitGame::OpenDevPage() {
  // Amazon gets the web page alone, since a market address belongs to Google's store.
  Service<Links>::Get()->OpenFirst(QivLibSetting::IsAmazon() ? List<std::string>{AMAZON}
                                                             : List<std::string>{PLAY_STORE(), AMAZON});
}
