/*
 * Fills one member's row in a clan's list and works out which of promote, demote and kick the
 * player may use on that member. SetData binds the row to a member and a clan, and the other
 * methods rely on those two, so it has to run before any tap. A tap goes through OnPlayerInfo,
 * which shows the allowed buttons; a button then closes them again and passes the request to
 * ClanManager.
 */
#include "clans/ui/ClanPlayerRowUI.h"

#include "backend/Qivas.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "clans/ui/ClanInfoUI.h"
#include "clans/ui/PlayerText.h"
#include "config/UnlockManager.h"
#include "engine/ui/Image.h"
#include "ui/audio/BaseManager.h"
#include "ui/lookups/SpriteLoader.h"

COMPONENT(ClanPlayerRowUI, Component) {
  FIELDS(nameTxt, rankTxt, helpsTxt, levelsText, profilePic, profileIconFrame, topRankIcon, normalRankBg, itsMeObject,
         defaultFrameForProfileIcon, vipFrameForProfileIcon, leaderObj, coLeaderObj, playerInfoObj, promoteBtn,
         demoteBtn, kickBtn);
  OPERATIONS(OnPlayerInfo, EnablePlayerInfoUI, OnPromotePlayer, OnDemotePlayer, KickOutPlayer, ViewPlayerProfile);
}

bool ClanPlayerRowUI::IsMe() const { return mPlayer->PlayerId == Qivas::FireAuthId(); }

// Of the player himself the device knows better than the backend.
void ClanPlayerRowUI::SetData(const Shared<ClanPlayer>& member, int rank, const Shared<ClanInfo>& clan) {
  mPlayer = member;
  mClanInfo = clan;
  // The profile may be null. The name is then empty and the picture is that of avatar 0, which
  // also serves a profile without an AvtaarId.
  const Shared<PlayerData> profile = IsMe() ? PlayerData::GetMyPlayerData() : member->PlayerData;
  // A MaxLevel of 0 gives way to the clan's lower limit: with 0 and a MinLevel of 30 the row shows
  // 30. On the player's own row this value goes unused.
  const int reported = member->MaxLevel == 0 ? clan->MinLevel : member->MaxLevel;
  nameTxt->Show(profile ? profile->Name : "");
  rankTxt->Set(std::to_string(rank));
  helpsTxt->Set(std::to_string(member->ClanData->TotalHelps));
  levelsText->Set(std::to_string(IsMe() ? UnlockManager::MaxLevelUnlocked() : reported));
  SetPlayerRoleUpdate(member);
  profilePic->sprite = SpriteLoader::Instance()->GetAvtarFromId(profile ? profile->AvtaarId.value_or(0) : 0).Sprite;
  profileIconFrame->sprite = defaultFrameForProfileIcon;
  topRankIcon->gameObject->SetActive(rank < 4);
  if (rank < 4) topRankIcon->sprite = ClanAssetsHandler::Instance()->GetTopRank(rank);
  normalRankBg->SetActive(true);
  if (itsMeObject) itsMeObject->SetActive(IsMe());
}

void ClanPlayerRowUI::SetPlayerRoleUpdate(const Shared<ClanPlayer>& member) {
  leaderObj->SetActive(member->Role() == CLAN_PLAYER_ROLE::Leader);
  coLeaderObj->SetActive(member->Role() == CLAN_PLAYER_ROLE::CoLeader);
}

// A clan has one co-leader at most. Only the leader names and demotes him, and nobody throws the leader out.
void ClanPlayerRowUI::OnPlayerInfo() {
  using enum CLAN_PLAYER_ROLE;
  const Ref<ClanManager> clans = ClanManager::Instance();
  const Ref<ClanInfoUI> screen = gameObject->GetAbove<ClanInfoUI>();
  // In a clan that isn't the player's own he counts as Pending, which meets none of the conditions
  // below, so the tap does nothing.
  const CLAN_PLAYER_ROLE mine = clans->IsThisMyClan(mClanInfo->ClanId) ? clans->MyRoleInClan() : Pending;
  const CLAN_PLAYER_ROLE his = mPlayer->Role();
  const bool canDemote = mine == Leader && his == CoLeader;
  // When a leader taps a plain member while the clan has a co-leader, canPromote is false but
  // canKick is true, so the kick button shows alone.
  const bool canPromote = mine == Leader && his != Leader && !canDemote && !screen->GetClanHaveCoLeader();
  const bool canKick = !IsMe() && (mine == Leader || (mine == CoLeader && his != Leader));
  if (!canDemote && !canPromote && !canKick) return;
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
  demoteBtn->SetActive(canDemote);
  promoteBtn->SetActive(canPromote);
  kickBtn->SetActive(canKick);
  screen->SetPreviousInfoUI(this);
  EnablePlayerInfoUI(true);
}

// The badges wait for the backend; what else may be done doesn't.
void ClanPlayerRowUI::ChangeRole(CLAN_PLAYER_ROLE role) {
  EnablePlayerInfoUI(false);
  ClanManager::Instance()->SendRequestToChangePlayerRoleClan(mClanInfo->ClanId, mPlayer->PlayerId, role);
  gameObject->GetAbove<ClanInfoUI>()->UpdateRoleChangeInClan(mPlayer->PlayerId, role);
}

void ClanPlayerRowUI::KickOutPlayer() {
  EnablePlayerInfoUI(false);
  ClanManager::Instance()->SendRequestToKickPlayerClan(mPlayer->PlayerId);
}
