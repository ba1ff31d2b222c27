/*
 * Chooses what the clan page shows, going by the unlock, the network, the sign-in and the player's
 * membership. The footer's events drive it: the beginning of a move to the clan tab opens the
 * page, and a finished move to another tab closes it. IsClanTabVisited joins the two, and while it
 * is set, news of the membership can build the page again.
 */
#include "clans/ui/ClanButton.h"

#include "backend/Qivas.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanUIController.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/net/QivReachability.h"
#include "engine/world/Time.h"
#include "map/footer/PaginationTabController.h"
#include "text/TextStrings.h"

COMPONENT(ClanButton, QivButtonBase) {
  FIELDS(alertIcon);
  OPERATIONS(EnableAlertIcon);
}

void ClanButton::OnEnabled() {
  QivButtonBase::OnEnabled();
  PaginationTabController::onPageCloseBegin->AddOnce(this, &ClanButton::OnScreenCloseBegin);
  PaginationTabController::onPageChangeBegin->AddOnce(this, &ClanButton::OnScreenChangeBegin);
  PaginationTabController::onPageChange->AddOnce(this, &ClanButton::OnScreenChanged);
  ClanChangeNotifier::SubscribeToMembershipEvent({this, &ClanButton::OnMembershipTold});
  QivReachability::InternetAvailable->AddOnce(this, &ClanButton::OnInternetAvailable);
}

void ClanButton::OnDisabled() {
  QivButtonBase::OnDisabled();
  PaginationTabController::onPageCloseBegin->Remove(this, &ClanButton::OnScreenCloseBegin);
  PaginationTabController::onPageChangeBegin->Remove(this, &ClanButton::OnScreenChangeBegin);
  ClanChangeNotifier::UnsubscribeFromMembershipEvent({this, &ClanButton::OnMembershipTold});
  QivReachability::InternetAvailable->Remove(this, &ClanButton::OnInternetAvailable);
  Destroy();
}

// Drops the one subscription that OnDisabled doesn't remove by itself but leaves to this call.
void ClanButton::Destroy() { PaginationTabController::onPageChange->Remove(this, &ClanButton::OnScreenChanged); }

void ClanButton::EnableAlertIcon(bool on) { alertIcon->SetActive(on); }

void ClanButton::OnScreenChangeBegin(TABS tab) {
  // The exchange sets the flag and gives its old value, so a second event in the same visit
  // doesn't open the page again.
  if (tab == TABS::CLAN && !std::exchange(IsClanTabVisited, true)) Show();
}

void ClanButton::OnScreenCloseBegin(TABS tab) {
  // The flag stays set here, because OnScreenChanged still needs it to close the rest.
  if (tab == TABS::CLAN && IsClanTabVisited) ClanUIController::Instance()->HideNoInternetPopup();
}

void ClanButton::OnScreenChanged(TABS tab) {
  // The exchange stands last, so the flag is cleared only when Close really follows.
  if (tab != TABS::CLAN && Constants::Levels::IsMap() && std::exchange(IsClanTabVisited, false)) Close();
}

void ClanButton::Show() {
  QivButtonBase::OnClick();
  ShowPage();
}

void ClanButton::ShowPage() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  const Ref<ClanUIController> screens = ClanUIController::Instance();
  screens->HideTutorial();  // it has led here, whatever comes now
  screens->DestroyPassingScreens();
  // The first check that fails decides the page: a player below the level reads about the unlock
  // even when he is offline.
  if (!clans->IsUnlocked()) return ShowClanMessagePopUp(false);
  if (!QivReachability::Instance()->IsReachable()) return screens->ShowNoInternetPopup();
  if (!Qivas::IsUserAuthorized()) return ShowClanMessagePopUp(true);
  if (clans->AmIPartOfClan()) return ShowMyClan();
  // The chat of a clan he has just left may still be open when OnMembershipTold leads here.
  screens->HideChatUI();
  ClanManager::IsClanTutorialShown ? screens->ShowClanOptionsUI() : screens->TapOnTutorial();
  // Who came to the map while the backend was out of reach may have a clan after all, and who waits may be in by now.
  if (clans->IsMembershipUnknown() || clans->HasClan()) clans->FetchMyClanData();
}

// Without the clan's record the chat can do nothing, so one that didn't come is asked for again.
void ClanButton::ShowMyClan() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  const Ref<ClanUIController> screens = ClanUIController::Instance();
  screens->DropTutorialPopup();
  screens->ShowChatUI();
  screens->HideClanOptionsUI();
  if (!clans->IsThisMyClan(clans->MyClanId())) clans->FetchMyClanData();
}

// The player may have been let in or thrown out since the page was opened, or have changed the account.
void ClanButton::OnMembershipTold() {
  if (!IsClanTabVisited) return;
  const Ref<ClanManager> clans = ClanManager::Instance();
  const Ref<ClanUIController> screens = ClanUIController::Instance();
  // A player who went from one clan to another has a chat open, but for the old id, so it doesn't
  // fit. News that changes nothing leaves the page and its passing screens alone.
  const bool fits = clans->AmIPartOfClan() ? screens->IsChatOpenFor(clans->MyClanId()) : !screens->IsChatOpen();
  if (!fits) ShowPage();
}

void ClanButton::OnInternetAvailable() {
  // The veil marks a page that was stopped by the missing network; without it there is nothing to
  // show again.
  if (ClanUIController::Instance()->noNetworkVeil->IsActive()) StartTask(ShowPageAgain());
}

// After a start without a network the player is still being signed in.
Task<> ClanButton::ShowPageAgain() {
  // After ten seconds ShowPage runs all the same, and a player who still isn't signed in gets the
  // error message.
  const double giveUpAt = Time::Real() + 10;
  co_await Until([giveUpAt] { return Qivas::IsUserAuthorized() || Time::Real() > giveUpAt; });
  const Ref<ClanUIController> screens = ClanUIController::Instance();
  if (!screens->noNetworkVeil->IsActive()) co_return;  // he has left
  screens->HideNoInternetPopup();
  ShowPage();
}

void ClanButton::Close() {
  const Ref<ClanUIController> screens = ClanUIController::Instance();
  screens->HideMessagePopup();
  screens->HideChatUI();
  screens->DestroyPassingScreens();
}

// False gives the unlock text with the level behind it, true the internal error, which ShowPage
// uses for a missing sign-in.
void ClanButton::ShowClanMessagePopUp(bool IsClanUnlock) {
  const int level = UnlockManager::CLAN_UNLOCK_LEVEL();
  ClanUIController::Instance()->ShowMessagePopup(IsClanUnlock ? TextStrings::Get(Localization::ID_INTERNAL_ERROR)
                                                              : TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " +
                                                                    std::to_string(level));
}
