/*
 * Shows one clan: its own data, its members as rows ranked by level, and buttons that depend on
 * whether the player belongs to it, has asked to join, or neither. Show leads to Fill, which
 * writes what the record holds and asks the clan manager for the members. Their answer passes
 * through ListAnew, whose task adds the rows one by one, and then reaches ShowBtnsFor. Later
 * changes arrive as events of ClanChangeNotifier. Requests and buttons rely on mClanInfo, so Show
 * has to come first.
 */
#include "clans/ui/ClanInfoUI.h"

#include "backend/Qivas.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "clans/ui/ClanLists.h"
#include "clans/ui/ClanPlayerRowUI.h"
#include "clans/ui/ClanReports.h"
#include "clans/ui/ClanUIController.h"
#include "clans/ui/PlayerText.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ClanInfoUI, Component) {
  FIELDS(clanIcon, clanName, clanDescription, clanCapacity, clanScore, clanReqdLvl, clanActivity, clanType, itemRef,
         scrollContent, joinClanBtn, editClanBtn, leaveClanBtn, RequestedBtn, JoinedBtn);
  OPERATIONS(Close, OnJoinClanBtnClick, OnEditClanBtnClick, OnLeaveClanBtnClick);
}

// The subscriptions last until OnDestroyed, not just while the screen is enabled. Each one needs
// its counterpart there, or the notifier would keep a handler for a screen that has gone.
void ClanInfoUI::OnStarted() {
  ClanChangeNotifier::SubscribeToClanJoinEvent({this, &ClanInfoUI::Hide});
  ClanChangeNotifier::SubscribeToClanLeaveEvent({this, &ClanInfoUI::OnLeaveClan});
  ClanChangeNotifier::SubscribeToClanInfoChangeEvent({this, &ClanInfoUI::setClanInfo});
  ClanChangeNotifier::SubscribeToRoleChangeInClanEvent({this, &ClanInfoUI::OnRoleChangeInClan});
  ClanChangeNotifier::SubscribeToKickPlayerInClanEvent({this, &ClanInfoUI::OnSuccessPlayerKick});
  ClanChangeNotifier::SubscribeToRefusalEvent({this, &ClanInfoUI::LookAgain});
}

void ClanInfoUI::OnDestroyed() {
  ClanChangeNotifier::UnsubscribeFromClanJoinEvent({this, &ClanInfoUI::Hide});
  ClanChangeNotifier::UnsubscribeFromClanLeaveEvent({this, &ClanInfoUI::OnLeaveClan});
  ClanChangeNotifier::UnsubscribeFromClanInfoChangeEvent({this, &ClanInfoUI::setClanInfo});
  ClanChangeNotifier::UnsubscribeFromRoleChangeInClanEvent({this, &ClanInfoUI::OnRoleChangeInClan});
  ClanChangeNotifier::UnsubscribeFromKickPlayerInClanEvent({this, &ClanInfoUI::OnSuccessPlayerKick});
  ClanChangeNotifier::UnsubscribeFromRefusalEvent({this, &ClanInfoUI::LookAgain});
}

void ClanInfoUI::Show(const Shared<ClanInfo>& clan) {
  // Looked up outside the try, so that the catch can report whether it was there.
  const Ref<PlaneTweener> tweener = gameObject->Get<PlaneTweener>();
  try {
    mClanInfo = clan;
    gameObject->SetActive(true);
    Fill(clan);
    if (tweener) tweener->Show();
  } catch (const std::exception&) {
    ReportMissingParts("claninfoui.show", {{"mClanInfo", !clan},
                                           {"gameObject", IsMissing()},
                                           {"clanActivity", !clanActivity},
                                           {"clanCapacity", !clanCapacity},
                                           {"clanScore", !clanScore},
                                           {"planeTweener", !tweener}});
  }
}

void ClanInfoUI::Fill(const Shared<ClanInfo>& clan) {
  setClanInfo(clan);
  clanActivity->Set(TextStrings::Get("ID_CLAN_ACTIVITY_" + UpperCase(EnumName(clan->GetActivity()))));
  clanCapacity->Set(ClanConstants::CapacityText(clan->TotalMembers));
  clanScore->Set(std::to_string(clan->TotalScore));
  // The answer may take a while. Until then the record's own totals stand and ShowBtns goes by
  // what the clan manager knows; ShowBtnsFor decides again with the list.
  FetchPlayers({this, &ClanInfoUI::ShowBtnsFor});
  ShowBtns();
}

// A clan that has gone closes with its screen.
void ClanInfoUI::LookAgain() {
  ClanManager::Instance()->SendRequestToGetClan(mClanInfo->ClanId, {this, &ClanInfoUI::Fill},
                                                {this, &ClanInfoUI::Close});
}

void ClanInfoUI::Close() { gameObject->Get<PlaneTweener>()->CloseDestroy(); }

// Serves Fill and the change event alike. A negative number or an empty text leaves the display as
// it was, so IconId -1 keeps the former icon, though mClanInfo is replaced all the same.
void ClanInfoUI::setClanInfo(const Shared<ClanInfo>& clan) {
  if (!clan) return;
  mClanInfo = clan;
  if (clan->IconId >= 0) clanIcon->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(clan->IconId);
  if (!clan->Name.empty()) clanName->Show(clan->Name);
  if (!clan->Description.empty()) clanDescription->Show(clan->Description);
  clanType->Set(TextStrings::Get(clan->Type == CLAN_TYPE::Open ? Localization::ID_OPEN : LaterTexts::ID_CLAN_CLOSED));
  if (clan->MinLevel >= 0) clanReqdLvl->Set(std::to_string(clan->MinLevel));
}

// --- the members

void ClanInfoUI::FetchPlayers(const Action<ClanPlayers>& onFetched) {
  const auto fetched = [screen = Ref<ClanInfoUI>(this), onFetched](ClanPlayers players) {
    // The screen may have gone before the answer comes. An empty list leaves the present rows
    // alone, but onFetched is still called and has to cope with it.
    if (screen && !players.empty()) screen->ListAnew(players);
    onFetched(players);
  };
  ClanManager::Instance()->SendRequestToGetClanPlayers(mClanInfo->ClanId, fetched);
}

// A slow backend may have been asked more than once.
void ClanInfoUI::ListAnew(const ClanPlayers& players) {
  // The former task has to stop first, or it would go on adding its remaining rows to the new
  // list.
  rowsToCome.Stop();
  DestroyRows(*scrollContent);
  clanPlayerRowUI.Clear();
  clanPlayers = players;
  // Only clanPlayers loses those who wait; the task below gets the full list, because it needs
  // them for the ranks.
  std::erase_if(clanPlayers, [](const auto& one) { return one->Role() == CLAN_PLAYER_ROLE::Pending; });
  local_clanTotalScore = 0;
  rowsToCome = StartOwnedTask(AddPlayersToScroll(players));
}

// Who waits to be let in gets no row, but takes a rank.
Task<> ClanInfoUI::AddPlayersToScroll(ClanPlayers players) {
  using enum CLAN_PLAYER_ROLE;
  if (players.Count() != mClanInfo->TotalMembers) {
    const auto counts = [](const Shared<ClanPlayer>& one) { return one->Role() != Elder && one->Role() != Pending; };
    clanCapacity->Set(ClanConstants::CapacityText(static_cast<int>(std::ranges::count_if(players, counts))));
  }
  std::ranges::stable_sort(players, std::greater(), [](const Shared<ClanPlayer>& one) { return one->MaxLevel; });
  // If the levels are 40, 30 and 20, and the player with 30 is still pending, the rows get the
  // ranks 1 and 3.
  for (int rank = 1; rank <= players.Count(); rank++) {
    const Shared<ClanPlayer> member = players[static_cast<size_t>(rank - 1)];
    if (member->Role() == Pending) continue;
    const auto row = OpenPopup<::ClanPlayerRowUI>(itemRef, scrollContent);
    row->SetData(member, rank, mClanInfo);
    clanPlayerRowUI.Set(member->PlayerId, row);
    // The player's own level comes from UnlockManager and not from the fetched record, so the sum
    // can differ from the TotalScore shown until the last row is in.
    local_clanTotalScore += row->IsMe() ? UnlockManager::MaxLevelUnlocked() : member->MaxLevel;
    // Fifty rows take at least a second. The task takes its list by value, since it has to keep it
    // across these waits.
    co_await RealSeconds(0.02);
  }
  clanScore->Set(std::to_string(local_clanTotalScore));
}

// A quick player asks before the list of members is there.
int ClanInfoUI::totalPlayersInClan() const {
  return clanPlayers.empty() ? mClanInfo->TotalMembers : clanPlayers.Count();
}

bool ClanInfoUI::GetClanHaveCoLeader() const {
  return std::ranges::count(clanPlayers, CLAN_PLAYER_ROLE::CoLeader, &ClanPlayer::Role) > 0;
}

void ClanInfoUI::SetPreviousInfoUI(const Ref<::ClanPlayerRowUI>& row) {
  // A null row is allowed and just closes the one that is open.
  if (const auto before = std::exchange(ClanPlayerRowUI, row)) before->EnablePlayerInfoUI(false);
}

// Changes only the record, so that GetClanHaveCoLeader counts the new role; the row itself is
// updated by OnRoleChangeInClan. An unknown id is ignored.
void ClanInfoUI::UpdateRoleChangeInClan(const std::string& playerId, CLAN_PLAYER_ROLE role) {
  const auto member = std::ranges::find(clanPlayers, playerId, &ClanPlayer::PlayerId);
  if (member != clanPlayers.end()) (*member)->ClanData->Role = role;
}

void ClanInfoUI::OnRoleChangeInClan(const Shared<ClanPlayer>& member) {
  if (const auto row = clanPlayerRowUI.Get(member->PlayerId)) row->SetPlayerRoleUpdate(member);
}

void ClanInfoUI::OnSuccessPlayerKick(const Shared<ClanPlayer>& member) {
  const auto row = clanPlayerRowUI.Get(member->PlayerId);
  if (!row) return;
  row->DeletePlayerElement();
  clanPlayerRowUI.Remove(member->PlayerId);
  // Has to happen before the capacity is written, as totalPlayersInClan counts this list: of 12
  // members, 11 are then shown.
  std::erase_if(clanPlayers, [&](const Shared<ClanPlayer>& one) { return one->PlayerId == member->PlayerId; });
  SetPreviousInfoUI(nullptr);
  clanCapacity->Set(ClanConstants::CapacityText(totalPlayersInClan()));
}

// --- the buttons

bool ClanInfoUI::IsRequested() const {
  // The manager already names this clan as the player's, but he isn't part of it yet: his request
  // is still waiting.
  const Ref<ClanManager> clans = ClanManager::Instance();
  return clans->MyClanId() == mClanInfo->ClanId && clans->HasClan() && !clans->AmIPartOfClan();
}

void ClanInfoUI::ShowBtns() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  const bool isMine = clans->IsThisMyClan(mClanInfo->ClanId);
  // Who waits for one clan and opens another has a different id here, so he can still ask to join
  // that one.
  const bool isOther = !isMine && (clans->MyClanId() != mClanInfo->ClanId || !clans->HasClan());
  if (!isMine && !isOther && !IsRequested()) return;
  editClanBtn->SetActive(isMine && clans->CanEditClan());
  leaveClanBtn->SetActive(isMine);
  joinClanBtn->SetActive(isOther);
  RequestedBtn->SetActive(IsRequested());
}

// A fresh list of members is how the player learns that he has been let in.
void ClanInfoUI::ShowBtnsFor(const ClanPlayers& players) {
  if (!Constants::Levels::IsMap() || players.empty()) return;
  JoinedBtn->SetActive(false);
  ShowBtns();
  const auto me = std::ranges::find(players, Qivas::FireAuthId(), &ClanPlayer::PlayerId);
  // Past this line the manager still takes the request for pending, while the list gives the
  // player a real role. The manager is told first, then the two buttons are switched.
  if (!IsRequested() || me == players.end() || (*me)->Role() == CLAN_PLAYER_ROLE::Pending) return;
  ClanManager::Instance()->OnClanJoined(*me, mClanInfo->Type);
  RequestedBtn->SetActive(false);
  JoinedBtn->SetActive(true);
}

void ClanInfoUI::OnJoinClanBtnClick() {
  // The level goes before the capacity: a player of level 19 who tries a full clan that requires
  // 20 reads about the level. Level 20 would pass this check.
  if (UnlockManager::MaxLevelUnlocked() < mClanInfo->MinLevel) {
    QivToast::Instance()->Show(TextStrings::Get(Localization::ID_REQUIRED_LEVEL_EMPIRE_WARNING));
  } else if (mClanInfo->TotalMembers >= ClanConstants::GetClanMaximumCapacity()) {
    QivToast::Instance()->Show(TextStrings::Get(Localization::ID_CLAN_FULL));
  } else {
    // Locked while the request is on its way, so that a second tap sends nothing;
    // OnFailedToConnect unlocks it.
    joinClanBtn->Get<Button>()->interactable = false;
    ClanManager::Instance()->SendRequestToJoinOpenClan(mClanInfo->ClanId, {this, &ClanInfoUI::OnFailedToConnect});
  }
}

void ClanInfoUI::OnFailedToConnect() { joinClanBtn->Get<Button>()->interactable = true; }

// The join event can also mean that the player has merely asked. Then his role is Pending, and the
// screen stays and only changes its buttons.
void ClanInfoUI::Hide() {
  if (ClanManager::Instance()->MyRoleInClan() == CLAN_PLAYER_ROLE::Pending) {
    ShowBtns();
  } else {
    Close();
  }
}

void ClanInfoUI::OnEditClanBtnClick() { ClanUIController::Instance()->ShowClanEditPopUp(mClanInfo); }
void ClanInfoUI::OnLeaveClanBtnClick() { ClanUIController::Instance()->ShowClanLeavePopUp(totalPlayersInClan()); }

// Who has only switched is in his new clan by then, which stays.
void ClanInfoUI::OnLeaveClan() {
  editClanBtn->SetActive(false);
  leaveClanBtn->SetActive(false);
  // The manager is asked when the delay is over, not now, since the membership may change
  // meanwhile. The screen and the controller may have gone by then, so both are checked.
  Tween::Call(2, [screen = Ref<ClanInfoUI>(this)] {
    const Ref<ClanManager> clans = ClanManager::Instance();
    if (!clans->HasClan()) clans->ResetPreviousData();
    if (!clans->AmIPartOfClan() && ClanUIController::HasInstance()) {
      ClanUIController::Instance()->HideChatUI();
      ClanUIController::Instance()->ShowClanOptionsUI();
    }
    if (screen) screen->Close();
  });
}
