/*
 * Lists clans as rows that open the clan's details when tapped. The picker fetches its clans by
 * itself and keeps them while it has rows; the search panel asks for what was typed and adds the
 * results one by one. Both build their rows through ClanListPanel.
 */
#include "clans/ui/ClanPickerUI.h"

#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "clans/ui/ClanLists.h"
#include "clans/ui/ClanReports.h"
#include "clans/ui/ClanUIController.h"
#include "clans/ui/PlayerText.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ClanJoinRowUI, Component) {
  FIELDS(clanIcon, clanName, clanCapacity);
  OPERATIONS(ShowClanDetailsUI);
}

void ClanJoinRowUI::SetData(const Shared<ClanInfo>& clan) {
  mClanInfo = clan;
  clanIcon->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(clan->IconId);
  clanName->Show(clan->Name);
  clanCapacity->Set(ClanConstants::CapacityText(clan->TotalMembers));
}

void ClanJoinRowUI::ShowClanDetailsUI() { ClanUIController::Instance()->ShowClanInfoUI(mClanInfo); }

COMPONENT(ClanListPanel, Component) { FIELDS(itemRef, scrollContent); }

void ClanListPanel::DeletePreviousResult() { DestroyRows(*scrollContent); }

void ClanListPanel::AddRow(const Shared<ClanInfo>& clan) {
  OpenPopup<ClanJoinRowUI>(itemRef, scrollContent)->SetData(clan);
}

COMPONENT(ClanPickerUI, ClanListPanel) {}

void ClanPickerUI::Show() {
  gameObject->SetActive(true);
  FetchClans();
}

// The rows go first, because FetchClans asks for nothing while any are left; those already being
// destroyed don't count. A hidden panel is only emptied and fetches at its next Show.
void ClanPickerUI::ListAnew() {
  DeletePreviousResult();
  if (gameObject->IsActive()) FetchClans();
}

void ClanPickerUI::FetchClans() {
  if (CountRows(*scrollContent) > 0) return;
  ClanManager::Instance()->SendRequestToFetchClans({this, &ClanPickerUI::AddClansToScroll});
}

void ClanPickerUI::AddClansToScroll(const ClanInfos& clans) {
  try {
    if (CountRows(*scrollContent) > 0) return;  // a slow backend was asked twice
    for (const Shared<ClanInfo>& clan : clans) AddRow(clan);
  } catch (const std::exception&) {
    ReportMissingParts("clanpickerui.addclanstoscroll",
                       {{"clans", false}, {"itemRef", !itemRef}, {"scrollContent", !scrollContent}});
  }
}

COMPONENT(ClanSearchUI, ClanListPanel) {
  FIELDS(InputField, searchFailedMsg);
  OPERATIONS(OnSearchClick, OnJoinTabClick);
}

void ClanSearchUI::Show() {
  gameObject->SetActive(true);
  searchFailedMsg->SetActive(false);
}

void ClanSearchUI::OnSearchClick() {
  if (isSearching) return;
  DeletePreviousResult();
  searchFailedMsg->SetActive(false);
  // An empty text just clears the old results: the flag stays false and no request is sent.
  isSearching = !InputField->Text().empty();
  if (isSearching)
    ClanManager::Instance()->SendRequestToSearchClans(InputField->Text(), {this, &ClanSearchUI::OnFound});
}

Task<> ClanSearchUI::AddClansToScroll(ClanInfos clans) {
  searchFailedMsg->SetActive(clans.empty());
  for (const Shared<ClanInfo>& clan : clans) {
    AddRow(clan);
    co_await RealSeconds(0.03);
  }
  // Cleared only after the last row, so that a new search can't mix its rows with these. Twenty
  // clans keep it set for at least 0.6 seconds, an empty answer for no time.
  isSearching = false;
}

void ClanSearchUI::OnJoinTabClick() {
  DeletePreviousResult();
  searchFailedMsg->SetActive(false);
  ClanUIController::Instance()->ShowPickerUI();
}
