/*
 * Two map buttons: one opens the skins, the other shows the player's stars against the stars
 * possible so far and can also open the skins through ShowThemeUI. Both first run the click of
 * CancelAutoPlayButton.
 */
#include "map/themes/ThemeButtons.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "map/hud/TotalStarButton.h"
#include "map/themes/ThemeUI.h"
#include "popups/PopupCanvas.h"
#include "ui/dialogs/QivDialogUI.h"

namespace {

void OpenSkins() {
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapTheme");
  QivFirebaseAnalytics::SendButtonHit("Theme", "MapButton");
  // With false as the first argument ThemeUI does not use the index, so the 0 is a filler.
  ThemeUI::Instance()->Show(false, 0);
}

}  // namespace

COMPONENT(ThemeButton, CancelAutoPlayButton) {}

void ThemeButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  OpenSkins();
}

COMPONENT(StarThemeButton, CancelAutoPlayButton) { OPERATIONS(ShowThemeUI); }

void StarThemeButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  ShowTotalStar();
}

void StarThemeButton::ShowThemeUI() { OpenSkins(); }

void StarThemeButton::ShowTotalStar() {
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapStar");
  // Three stars for each level up to the highest unlocked, so level 20 gives 60; the floor of 1
  // keeps the total at 3 or more.
  const int level = UnlockManager::MaxLevelUnlocked(), possible = 3 * std::max(level, 1);
  QivLog::Info("TOTAL STARS : " + std::to_string(level));
  QivLog::Info("TOTAL STARS 1 : " + std::to_string(possible));
  const std::string line = TotalStarButton::StarLine(LevelPlayerPrefs::GetTotalStars(), possible);
  QivLog::Info("Number : " + line);
  PopupCanvas::Instance()->ShowFBPopup("TotalStarButton", true, 99);
  TotalStarButton::Explain(line)->SubscribeClosed(
      [](const std::string&) { PopupCanvas::Instance()->CloseLeaderboard(); });
}
