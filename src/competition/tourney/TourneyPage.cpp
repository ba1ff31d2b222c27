/*
 * Decides what the tournament tab shows, and leads the player there for a prize or the welcome.
 * The static entry points change the tab first; ShowUI then picks a panel by connection, level and
 * whether tournaments are enabled, and starts the request for the boards. A failure comes back
 * through OnRefreshFailed or after a wait that ran out, and both end in SayThatNoBoardsCame.
 * TourneyPopupManager holds the popups, and the tab events clear them away when the player leaves.
 */
#include "competition/tourney/TourneyPage.h"

#include "backend/Qivas.h"
#include "clans/ui/PlayerText.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyRewardPopupView.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/net/QivReachability.h"
#include "engine/input/Typing.h"
#include "engine/world/Time.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/world/LevelSelectController.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "social/profile/NameChangeView.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

namespace {

// Runs `then` at once if the tab is already open, and otherwise hands it to GoToPage. Callers put
// into it what needs the page.
void OnTourneyTab(const Action<>& then) {
  const auto footer = PaginationTabController::Instance();
  if (footer->IsTourneyOpen()) return then();
  footer->GoToPage(TABS::TOURNEY, then);
}

// All of this must hold at once: the map scene without a running love tale event, an arrival at
// rest, neither blocker nor overlay active, no play dialog due and no text being typed. The scene
// is tested first, so ShowAdPopup is asked for only on the map.
bool HasMapRoomForPrize() {
  if (!Constants::Levels::IsMap() || LoveTaleHandler::IsLoveTaleEventInProgress()) return false;
  const auto arrival = ShowAdPopup::Instance();
  const bool isBlocked = arrival->rayCastBlocker->IsActive() || arrival->raceBlackOverlay->IsActive();
  return arrival->IsAtRest() && !isBlocked && !MapFlow::NeedShowPlayDialog && !Typing::Target();
}

}  // namespace

COMPONENT(TourneyPage, Component) { FIELDS(tourneyPanel, unlockPanel, tourneyPopup, infoText, tourneyButton); }

void TourneyPage::OnEnabled() {
  PaginationTabController::onPageCloseBegin->AddOnce(this, &TourneyPage::OnPageCloseBegin);
  PaginationTabController::onPageChangeBegin->AddOnce(this, &TourneyPage::OnPageChangeBegin);
  PaginationTabController::onPageChange->AddOnce(this, &TourneyPage::OnPageChange);
  QivasTournamentManager::OnRefreshFailed->AddOnce(this, &TourneyPage::SayThatNoBoardsCame);
  QivReachability::InternetAvailable->AddOnce(this, &TourneyPage::OnInternetAvailable);
}

// Acts as the page begins to close, since the next page may want the same warning. It leaves
// IsTourneyTabVisited set, because OnPageChange still needs it for the rest of the cleaning up.
void TourneyPage::OnPageCloseBegin(TABS tab) {
  if (tab == TABS::TOURNEY && IsTourneyTabVisited) TourneyPopupManager::Instance()->HideNoNetworkPopUp();
}

void TourneyPage::OnPageChangeBegin(TABS tab) {
  // The exchange marks the visit and gives the old value, so a second event for the same visit
  // ends here. It runs only for this tab, as the test before it comes first.
  if (tab != TABS::TOURNEY || std::exchange(IsTourneyTabVisited, true)) return;
  if (!QivReachability::Instance()->IsReachable()) TourneyPopupManager::Instance()->ShowNoNetworkPopUp();
}

void TourneyPage::OnPageChange(TABS tab) {
  // The flag is cleared last, once the other tests have passed. A change between two other tabs
  // finds it false and cleans up nothing.
  if (!Constants::Levels::IsMap() || tab == TABS::TOURNEY || !std::exchange(IsTourneyTabVisited, false)) return;
  TourneyPopupManager::Instance()->HideTourneyPopUps();
  tourneyPopup->CloseFlagWindow();
}

// Who is still on his way there finds the page as it is by then.
void TourneyPage::OnInternetAvailable() {
  // An active veil means that ShowNoNetworkPopUp has put up the warning and nothing has taken it
  // down since.
  const bool isWaiting =
      TourneyPopupManager::HasInstance() && TourneyPopupManager::Instance()->noNetworkVeil->IsActive();
  if (isWaiting && PaginationTabController::Instance()->IsTourneyOpen()) ShowUI();
}

void TourneyPage::ShowUI() {
  const bool isOnline = QivReachability::Instance()->IsReachable();
  // The level is looked at only online. Offline the page never counts as locked, so tourneyPanel
  // is the one that shows, whatever level the player has reached.
  const bool isLocked = isOnline && !UnlockManager::Instance()->IsTourneyUnlocked();
  if (isOnline) TourneyPopupManager::Instance()->HideNoNetworkPopUp();
  tourneyPanel->SetActive(!isLocked);
  unlockPanel->SetActive(isLocked);
  if (isLocked) {
    const int level = UnlockManager::TOURNEY_UNLOCK_LEVEL();
    return infoText->Set(TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " + std::to_string(level));
  }
  // Offline or with tournaments off it ends here: no boards are asked for, and neither prize nor
  // welcome is shown.
  if (!isOnline || !QivasTournamentManager::IsTourneyEnable()) return tourneyPopup->ShowRegisterForTourneyPopup(false);
  tourneyPopup->SetProfile();
  // ShowUI can run again while an earlier AskForBoards is still waiting. Without this, both would
  // go on to ask for the boards.
  StopTasks();
  StartTask(AskForBoards());
  OpenTourneyPanel();
  // A prize goes before the welcome. The player then still counts as not welcomed, so a later
  // ShowUI without a prize due makes up for it.
  if (ShowPrizeIfDue() || QivasTournamentManager::GetIsTourneyUnlocked()) return;
  TourneyPopupManager::Instance()->ShowWelcomePopUp();
}

// Right after the start of the game the player may not be signed in yet.
Task<> TourneyPage::AskForBoards() {
  hasSaidFailure = false;
  // Waits ten seconds of real time at most: begun at 100, it gives up once the clock is past 110.
  // The request below is made in either case, but without a sign-in the failure is reported too.
  const double giveUpAt = Time::Real() + 10;
  co_await Until([giveUpAt] { return Qivas::IsInitialized() || Time::Real() > giveUpAt; });
  QivasTournamentManager::Instance()->OnTourneyButtonTapped();
  if (!Qivas::IsInitialized()) SayThatNoBoardsCame();
}

// Only to a player who is looking at the page, and only once. Boards that are known stay.
void TourneyPage::SayThatNoBoardsCame() {
  const auto manager = QivasTournamentManager::Instance();
  if (!Constants::Levels::IsMap() || !PaginationTabController::Instance()->IsTourneyOpen()) return;
  // The exchange stands last, so a failure that comes while the player is elsewhere does not use
  // up the one report. AskForBoards resets the flag.
  if (!tourneyPanel->IsActiveInTree() || std::exchange(hasSaidFailure, true)) return;
  const bool isOnline = QivReachability::Instance()->IsReachable();
  // Online, one known board of the two is enough to leave the boards uncovered. Offline they are
  // covered in either case.
  if (!isOnline || (!manager->leagueLb && !manager->globalLb)) tourneyPopup->ShowNetworkError();
  if (isOnline && !FrostOverlay::IsAnyPopupOpen()) TourneyPopupManager::Instance()->ShowTourneyMessageUI();
}

// Sets both panels itself, because a first reward popup comes here without ShowUI having chosen
// between them.
void TourneyPage::OpenTourneyPanel() {
  tourneyPanel->SetActive(true);
  unlockPanel->SetActive(false);
  tourneyPopup->Show();
}

void TourneyPage::CheckAndOpenPage() { tourneyButton->Open(); }

void TourneyPage::ShowPrize() {
  OnTourneyTab([] {
    TourneyPopupManager::Instance()->ShowRewardPopup(
        [](const Ref<GameObject>& popup) { popup->Get<TourneyRewardPopupView>()->Show(); });
  });
}

// The result tells the caller that the player is being led to the prize, so that nothing else is
// started on top of it.
bool TourneyPage::ShowPrizeIfDue() {
  if (!QivasTournamentManager::IsTourneyEnable() || !QivasTournamentManager::Instance()->IsRewardPending())
    return false;
  ShowPrize();
  return true;
}

void TourneyPage::ShowPrizeIfMapIsFree() {
  if (HasMapRoomForPrize() || (Constants::Levels::IsMap() && PaginationTabController::Instance()->IsTourneyOpen()))
    ShowPrize();
}

// Offline the page welcomes nobody, so the player would be led there at every arrival.
bool TourneyPage::WelcomeIfDue() {
  // GetIsTourneyUnlocked tells whether the player has been welcomed, and SetIsTourneyUnlocked
  // records it. The level is a separate matter, which UnlockManager answers on the next line.
  if (!QivasTournamentManager::IsTourneyEnable() || QivasTournamentManager::GetIsTourneyUnlocked()) return false;
  if (!UnlockManager::Instance()->IsTourneyUnlocked() || !QivReachability::Instance()->IsReachable()) return false;
  // The welcome itself is left to ShowUI, which still puts a due prize before it.
  OnTourneyTab({Instance(), &TourneyPage::ShowUI});
  return true;
}

void TourneyPage::PlayNewestLevel() {
  PaginationTabController::Instance()->GoToPage(
      TABS::MAP, [] { LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked()); });
}

COMPONENT(TourneyButton, QivButtonBase) {
  FIELDS(tourneyPage);
  OPERATIONS(Open, CheckAndShowPopup);
}

void TourneyButton::Open() {
  QivButtonBase::OnClick();
  OnTourneyTab({tourneyPage, &TourneyPage::ShowUI});
}

COMPONENT(TourneyPopupManager, Component) {
  FIELDS(tourneyPopUpParent, parentObject, noNetworkVeil, PlayerName, PlayerNameGold, tourneyPopup);
  OPERATIONS(HideHelpUI, ShowTourneyMessageUI);
}

void TourneyPopupManager::ShowRewardPopup(const Opened& opened) {
  // Must be read before OpenPopup fills RewardPopup; afterwards it could no longer tell a first
  // opening from a later one.
  const bool isFirst = !RewardPopup;
  opened(OpenPopup(RewardPopup, PopUpAssetLoader::GetTourneyPopUp(TOURNEY_REWARD_POPUP), parentObject));
  if (isFirst) TourneyPage::Instance()->OpenTourneyPanel();
}

void TourneyPopupManager::ShowHelpPopup(const Opened& opened) {
  opened(OpenPopup(helpScreenPopup, PopUpAssetLoader::GetTourneyPopUp(TOURNEY_HELP_POPUP), parentObject));
}

void TourneyPopupManager::HideHelpUI() {
  if (helpScreenPopup) helpScreenPopup->Get<PlaneTweener>()->CloseDisable();
}

void TourneyPopupManager::ShowAvtaarPopup(const Opened& opened) {
  opened(OpenPopup(AvtaarPopup, PopUpAssetLoader::GetTourneyPopUp(TOURNEY_AVATAR_POPUP), parentObject));
}

void TourneyPopupManager::ShowWelcomePopUp() {
  // While a welcome is held, another call does nothing. HideTourneyWelcomePopUp lets go of it.
  if (WelcomPopupView) return;
  OpenPopup(WelcomPopupView, PopUpAssetLoader::GetTourneyWelcomePopUp(), tourneyPopUpParent)->Show();
  // Besides recording the welcome, this plans the notifications if the tournament is already
  // known.
  QivasTournamentManager::SetIsTourneyUnlocked();
}

void TourneyPopupManager::ShowWelcomePopup() {
  OpenPopup(tourneyWelcomPopupView, PopUpAssetLoader::GetTourneyPopUp(TOURNEY_WELCOME_POPUP), parentObject)->Show();
}

// Pass true to have the popup destroyed, as when the tab is left. The popup's own Hide passes
// false, since it is already destroying itself and only the reference must go.
void TourneyPopupManager::HideTourneyWelcomePopUp(bool destroyPopUp) {
  if (destroyPopUp && WelcomPopupView) WelcomPopupView->DestroyPopUp();
  WelcomPopupView = nullptr;
}

void TourneyPopupManager::ShowTourneyMessageUI() {
  OpenPopup(MessagePopupView, PopUpAssetLoader::GetTourneyMessagePopUp(), tourneyPopUpParent)
      ->Show(TextStrings::Get(Localization::ID_INTERNAL_ERROR));
}

void TourneyPopupManager::ShowNameChangeUI() {
  OpenPopup(nameChangeView, PopUpAssetLoader::GetNameChangePopup(), tourneyPopUpParent)->Show();
}

void TourneyPopupManager::UpdatePlayerName(const std::string& name) {
  PlayerName->Show(name);
  PlayerNameGold->Show(name);
}

// It stays until the network is back or the player leaves the tab.
void TourneyPopupManager::ShowNoNetworkPopUp() {
  // Without a PopupCanvas there is no warning to borrow, and the veil stays off too.
  if (!PopupCanvas::HasInstance()) return;
  const auto host = PopupCanvas::Instance();
  host->ShowNoInternetPopup(true);
  host->InternetWarningPopup->SetParent(tourneyPopUpParent);
  host->InternetWarningPopup->DisableClose();
  // The veil also serves as the mark that this page put up the warning. HideNoNetworkPopUp and
  // OnInternetAvailable both go by it.
  noNetworkVeil->SetActive(true);
}

void TourneyPopupManager::HideNoNetworkPopUp() {
  // Leaves alone a warning that this page did not put up.
  if (!noNetworkVeil->IsActive()) return;
  noNetworkVeil->SetActive(false);
  PopupCanvas::Instance()->HideNoInternetPopup(true);  // the clan's page may need it at once
}

void TourneyPopupManager::HideTourneyPopUps() {
  // The welcome is destroyed and forgotten, while the popups below are only switched off and their
  // references stay for the next time.
  HideTourneyWelcomePopUp(true);
  if (RewardPopupView) RewardPopupView->_CollectAll();
  if (MessagePopupView) MessagePopupView->gameObject->SetActive(false);
  if (nameChangeView) nameChangeView->gameObject->SetActive(false);
  for (const auto& popup : {helpScreenPopup, AvtaarPopup}) {
    if (popup) popup->SetActive(false);
  }
}

COMPONENT(TourneyWelcomPopupView, Component) {
  FIELDS(PopupContent);
  OPERATIONS(OnEnterClick, ShowEnterNamePopup);
}

void TourneyWelcomPopupView::Show() { PopupContent->Show(); }

void TourneyWelcomPopupView::Hide() {
  PopupContent->CloseDestroy([] {
    // The closing may outlast the scene, so the manager is asked for only if there still is one.
    if (TourneyPopupManager::HasInstance()) TourneyPopupManager::Instance()->HideTourneyWelcomePopUp(false);
  });
}

void TourneyWelcomPopupView::Hide(const Action<>& onHidden) { PopupContent->Close(onHidden); }

void TourneyWelcomPopupView::DestroyPopUp() { PopupContent->CloseDestroy(); }

COMPONENT(TourneyMessageInfoPopup, Component) {
  FIELDS(TourneyMessagePopupText);
  OPERATIONS(Close, PlayLevel);
}

void TourneyMessageInfoPopup::Show(const std::string& message) {
  UpdateMessage(message);
  // The popup is kept between uses, and others may have been added after it, so it moves to the
  // end each time.
  gameObject->SetLastSibling();
  gameObject->Get<PlaneTweener>()->Show();
}

void TourneyMessageInfoPopup::UpdateMessage(const std::string& message) { TourneyMessagePopupText->Set(message); }

void TourneyMessageInfoPopup::Close() {
  // The tab changes in the callback of the closing. CloseDisable, by contrast, leaves the player
  // on the tab.
  gameObject->Get<PlaneTweener>()->Close([] { PaginationTabController::Instance()->GoToPage(TABS::MAP); });
}

void TourneyMessageInfoPopup::PlayLevel() { gameObject->Get<PlaneTweener>()->Close(&TourneyPage::PlayNewestLevel); }

void TourneyMessageInfoPopup::CloseDisable() { gameObject->Get<PlaneTweener>()->CloseDisable(); }
