/*
 * Creates, shows and hides the screens of the clans' page. Kept screens come from MadeOnce and
 * live in a member that is null until their first opening, which is why the methods that hide them
 * test it first. The others come from MakePassing, which makes a new one at each call and notes it
 * in passingScreens, so that they can be asked about or destroyed together. While the component is
 * enabled, it also passes changes of the player's name and avatar on to ClanManager.
 */
#include "clans/ui/ClanUIController.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "clans/ClanManager.h"
#include "clans/chat/ChatManager.h"
#include "clans/chat/ChatUI.h"
#include "clans/ui/ClanForms.h"
#include "clans/ui/ClanInfoUI.h"
#include "clans/ui/ClanOptionsHandler.h"
#include "clans/ui/ClanPopups.h"
#include "clans/ui/SelectClanIconPopUp.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "engine/ui/Button.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ClanUIController, Component) { FIELDS(uiParent, tutorialParent, noNetworkVeil, ClanButton); }

namespace {

template <class Screen>
Ref<Screen> MadeOnce(Ref<Screen>& kept, const char* name, const Ref<GameObject>& parent) {
  // The lookup by name is an argument, so it runs at each call, also when the screen exists
  // already.
  return MakePopup(kept, PopUpAssetLoader::GetClanPopUp(name), parent);
}

}  // namespace

template <class Screen>
Ref<Screen> ClanUIController::MakePassing(const char* name) {
  // Screens that have been destroyed since then compare equal to null. Dropping them here keeps
  // the list from growing with each opening.
  std::erase(passingScreens, nullptr);
  passingScreens.push_back(MakePopup(PopUpAssetLoader::GetClanPopUp(name), uiParent));
  return passingScreens.back()->Get<Screen>();
}

bool ClanUIController::IsPageCovered() const {
  // Entries of destroyed screens may still be in the list, so its size says nothing: one dead
  // entry gives false, one dead and one live entry give true.
  return std::ranges::any_of(passingScreens, [](const Ref<GameObject>& screen) { return static_cast<bool>(screen); });
}

void ClanUIController::DestroyPassingScreens() {
  // The exchange empties the member before the loop starts, so nothing that happens during Destroy
  // can change the list being walked.
  for (const Ref<GameObject>& screen : std::exchange(passingScreens, {})) {
    if (screen) screen->Destroy();
  }
}

void ClanUIController::OnEnabled() {
  QivSetting::OnAvtaarNameUpdate->AddOnce(this, &ClanUIController::UpdateAvtaarName);
  QivSetting::OnAvtaarIconIdUpdate->AddOnce(this, &ClanUIController::UpdateAvtaarImage);
}

void ClanUIController::OnDisabled() {
  QivSetting::OnAvtaarNameUpdate->Remove(this, &ClanUIController::UpdateAvtaarName);
  QivSetting::OnAvtaarIconIdUpdate->Remove(this, &ClanUIController::UpdateAvtaarImage);
}

void ClanUIController::UpdateAvtaarName(const std::string& name) {
  QivLog::Dbg(">>>>>UpdateAvtaarName :" + name);
  ClanManager::Instance()->OnPlayerNameUpdated(name);
}

void ClanUIController::UpdateAvtaarImage(int avatarId) {
  QivLog::Dbg(">>>>>UpdateAvtaarImage :" + std::to_string(avatarId));
  ClanManager::Instance()->OnPlayerProfileUpdated(avatarId);
}

// --- the tutorial

void ClanUIController::ClickOnClanButton() { ClanButton->onClick.Raise(); }

bool ClanUIController::ShowTutorialIfDue() {
  if (!ClanManager::HasInstance() || !ClanManager::Instance()->IsTutorialAvailable()) return false;
  // Offline the hint isn't shown and the result is false, so a later call can still show it.
  if (!QivReachability::Instance()->IsReachable()) return false;
  Instance()->ShowTutorial();
  return true;
}

void ClanUIController::ShowTutorial() {
  MadeOnce(ButtonTutorialObj, "ClanButtonTutorial[OFF]", tutorialParent)->Show();
}

void ClanUIController::HideTutorial() {
  if (ButtonTutorialObj) ButtonTutorialObj->CloseDisable();
}

void ClanUIController::TapOnTutorial() {
  QivFirebaseAnalytics::SendFtueClanEvent(TapOnStart);
  HideTutorial();
  ShowTutorialPopup();
}

void ClanUIController::ShowTutorialPopup() { MadeOnce(TutorialObj, "ClanTutorialPopup[OFF]", tutorialParent)->Show(); }

void ClanUIController::HideTutorialPopup() {
  if (!TutorialObj) return;
  TutorialObj->CloseDisable();
  // The introduction leads straight on to the options, which need the network; offline the warning
  // takes their place. DropTutorialPopup is the way to close it without opening anything.
  if (QivReachability::Instance()->IsReachable()) {
    ShowClanOptionsUI();
  } else {
    ShowNoInternetPopup();
  }
}

void ClanUIController::DropTutorialPopup() {
  if (TutorialObj && TutorialObj->IsShow()) TutorialObj->CloseDisable();
}

// --- when there are no clans to show

void ClanUIController::ShowMessagePopup(const std::string& message) {
  // Inside this class the name means the member, which hides the type of the same name. The popup
  // goes to the front each time, since other screens may have been added after it.
  MadeOnce(ClanMessageInfoPopup, "ClanMessageInfoPopup[OFF]", uiParent)->gameObject->SetLastSibling();
  ClanMessageInfoPopup->UpdateMessage(message);
}

void ClanUIController::HideMessagePopup() {
  // Close does more than hide the popup: it also asks the footer for the map page.
  if (ClanMessageInfoPopup) ClanMessageInfoPopup->Close();
}

void ClanUIController::ShowNoInternetPopup() {
  // Without the canvas there is no warning to show, so the veil stays off too; it would otherwise
  // cover the page with nothing to explain it.
  if (!PopupCanvas::HasInstance()) return;
  const Ref<PopupCanvas> host = PopupCanvas::Instance();
  noNetworkVeil->SetActive(true);
  noNetworkVeil->SetLastSibling();
  host->ShowNoInternetPopup(true);
  host->InternetWarningPopup->SetParent(uiParent);
  host->InternetWarningPopup->DisableClose();
}

void ClanUIController::HideNoInternetPopup() {
  noNetworkVeil->SetActive(false);
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->HideNoInternetPopup(true);
}

// --- chat and options

void ClanUIController::ShowChatUI() {
  // Only a newly made chat is moved behind its siblings, so screens that are already open stay
  // above it.
  if (!ChatUI) MadeOnce(ChatUI, "ClanChatPopup", uiParent)->gameObject->SetFirstSibling();
  ChatUI->Show();
}

void ClanUIController::HideChatUI() {
  if (ChatUI) ChatUI->Close();
}

bool ClanUIController::IsChatOpen() const { return ChatUI && ChatUI->gameObject->IsActive(); }

bool ClanUIController::IsChatOpenFor(const std::string& clanId) const {
  return IsChatOpen() && ChatUI->ShownClanId() == clanId;
}

void ClanUIController::ForgetClan() {
  // The chat screen itself is kept and only emptied, whereas the passing screens are destroyed.
  if (ChatUI) ChatUI->DeletePreviousChat();
  DestroyPassingScreens();
}

void ClanUIController::DeleteMessageFromChat(const std::string& messageId) {
  if (ChatUI) ChatUI->DeleteMessageFromChat(messageId);
}

void ClanUIController::ShowClanOptionsUI() {
  if (!clanOptionsHandler) {
    MadeOnce(clanOptionsHandler, "ClanOptionsUI", uiParent)->gameObject->SetFirstSibling();
    CanOpenJoinClan = true;
  }
  // Show gets true at the first opening and after each HideClanOptionsUI. The exchange then leaves
  // false, so a second call without hiding in between passes false and keeps the player's tab.
  clanOptionsHandler->Show(std::exchange(CanOpenJoinClan, false));
  if (clanCreateUI) clanCreateUI->clanCreateButtonInteraction(true);
}

void ClanUIController::HideClanOptionsUI() {
  if (!clanOptionsHandler) return;
  CanOpenJoinClan = true;
  clanOptionsHandler->Close();
}

// The options must have been made by ShowClanOptionsUI before this is called.
void ClanUIController::ShowPickerUI() { clanOptionsHandler->ShowClanPickerUI(); }

void ClanUIController::ShowJoinedClan() {
  // A player whose request still waits for approval isn't part of the clan, so the options stay
  // open. Otherwise the old chat data is reset before the chat shows, not after.
  if (!ClanManager::Instance()->AmIPartOfClan()) return;
  if (ChatManager::HasInstance()) ChatManager::Instance()->ResetPreviousData();
  HideClanOptionsUI();
  ShowChatUI();
}

void ClanUIController::OnClanCreatedSuccessfully(const Shared<ClanInfo>& clan) {
  // The chat comes first, so that the new clan's details open over it.
  ShowJoinedClan();
  ShowClanInfoUI(clan);
}

// --- screens for one opening

void ClanUIController::ShowClanInfoUI(const Shared<ClanInfo>& clan) {
  // An earlier details screen isn't closed here; it only loses its place in clanInfoUI and stays
  // in passingScreens.
  clanInfoUI = MakePassing<ClanInfoUI>("ClanInfoUI");
  clanInfoUI->Show(clan);
}

void ClanUIController::ShowClanLeavePopUp(int memberCount) {
  MakePassing<LeaveClanPopUp>("LeaveClanPopUp")->Show(memberCount);
}

void ClanUIController::ShowClanSwitchPopUp(const Shared<ClanInfo>& otherClan) {
  MakePassing<SwitchClanPopUp>("SwitchClanPopUp")->Show(otherClan);
}

void ClanUIController::ShowClanEditPopUp(const Shared<ClanInfo>& clan) {
  MakePassing<ClanEditPopUp>("EditClanPopUp")->ShowEditPopup(clan);
}

void ClanUIController::ShowClanIconSelectPopUp(const Action<int>& onChosen) {
  MakePassing<SelectClanIconPopUp>("ClanIconChangePopUp")->Show(onChosen);
}
