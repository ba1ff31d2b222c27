/*
 * Fetches the tournament's popups by name from PopUpAssetLoader and puts them under parentObject,
 * keeping a reference to each. The Show methods go through these references; the Hide methods act
 * only on a popup that is already held, and otherwise do nothing. Where a method takes a callback,
 * the caller gets the popup's object through it and does the rest.
 */
#include "competition/tourney/TourneyHelper.h"

#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyPage.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

namespace {

template <class T>
Ref<T> OpenTourneyPopup(Ref<T>& kept, const char* name, const Ref<GameObject>& parent) {
  return OpenPopup(kept, PopUpAssetLoader::GetTourneyPopUp(name), parent);
}

}  // namespace

COMPONENT(TourneyHelper, Component) { FIELDS(parentObject); }

void TourneyHelper::ShowMainPopup(const Opened& opened) {
  // OpenTourneyPopup has filled tourneyMainPopup by the time Show returns, so the next line can
  // read it. The callback gets a popup whose Show has already run.
  OpenTourneyPopup(tourneyMainPopup, TOURNEY_MAIN_POPUP, parentObject)->Show();
  opened(tourneyMainPopup->gameObject);
}

void TourneyHelper::ShowRewardPopup(const Opened& opened) {
  HideMessagePopup();
  opened(OpenTourneyPopup(RewardPopup, TourneyPopupManager::TOURNEY_REWARD_POPUP, parentObject));
}

void TourneyHelper::ShowMessagePopup(const std::string& text) {
  OpenTourneyPopup(tourneyMessagePopUP, TOURNEY_MESSAGE_POPUP, parentObject)->Show(text);
}

void TourneyHelper::HideMessagePopup() {
  // Null until ShowMessagePopup has been called, as when a reward is the first popup to open.
  if (tourneyMessagePopUP) tourneyMessagePopUP->CloseDisable();
}

void TourneyHelper::ShowNoNetworkPopup() {
  OpenTourneyPopup(networkPopup, TOURNEY_NO_NETWORK_POPUP, parentObject)->Get<PlaneTweener>()->Show();
}

void TourneyHelper::HideNoNetworkPopup() {
  if (networkPopup) networkPopup->Get<PlaneTweener>()->CloseDisable();
}

void TourneyHelper::ShowWelcomePopup() {
  OpenTourneyPopup(tourneyWelcomPopupView, TourneyPopupManager::TOURNEY_WELCOME_POPUP, parentObject)->Show();
}

void TourneyHelper::HideWelcomePopup() {
  if (tourneyWelcomPopupView) tourneyWelcomPopupView->Hide();
}

void TourneyHelper::ShowHelpPopup(const Opened& opened) {
  opened(OpenTourneyPopup(helpScreenPopup, TourneyPopupManager::TOURNEY_HELP_POPUP, parentObject));
}

void TourneyHelper::HideHelpPopup() {
  if (helpScreenPopup) helpScreenPopup->Get<PlaneTweener>()->Close();
}

void TourneyHelper::ShowFlagChangePopup(const Opened& made) {
  made(MakePopup(flagChangePopup, PopUpAssetLoader::GetTourneyPopUp(TOURNEY_FLAGCHANGE_POPUP), parentObject));
}
