/*
 * Binds the JSON keys of the clan service's messages to their fields, with one Describe for each
 * message that has fields of its own. Each takes in the members of its APIRequest or APIResponse
 * base first and then adds its own. Requests mark with NotDefault what is to be left out while it
 * holds nothing; responses list their members plainly. The quoted keys are what both sides agree
 * on, so a field may be renamed here but its key may not.
 */
#include "clans/ClanMessages.h"

void SuggestClansResponse::Describe(Members<SuggestClansResponse>& members) {
  // The bare name works because lookup inside the class finds the base's own name, which stands
  // for APIResponse<SuggestClansResponse>.
  members.Inherit<APIResponse>();
  members("ClanList", &SuggestClansResponse::ClanList);
}

void SearchClansRequest::Describe(Members<SearchClansRequest>& members) {
  members.Inherit<APIRequest>();
  members("Keyword", &SearchClansRequest::Keyword).NotDefault();
}

void SearchClansResponse::Describe(Members<SearchClansResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanList", &SearchClansResponse::ClanList);
}

void CreateClanRequest::Describe(Members<CreateClanRequest>& members) {
  members.Inherit<APIRequest>();
  // Neither record is marked, yet a null one is still not sent, since ToClanJson drops nulls.
  members("ClanInfo", &CreateClanRequest::ClanInfo);
  members("ClanPlayer", &CreateClanRequest::ClanPlayer);
}

void CreateClanResponse::Describe(Members<CreateClanResponse>& members) {
  members.Inherit<APIResponse>();
  members("Clan", &CreateClanResponse::Clan);
  members("ClanPlayer", &CreateClanResponse::ClanPlayer);
}

void UpdateClanRequest::Describe(Members<UpdateClanRequest>& members) {
  members.Inherit<APIRequest>();
  // With every member marked, a request that sets only ClanId and Description adds just those two
  // keys to what the base writes.
  members("ClanId", &UpdateClanRequest::ClanId).NotDefault();
  members("Description", &UpdateClanRequest::Description).NotDefault();
  members("Type", &UpdateClanRequest::Type).NotDefault();
  members("Name", &UpdateClanRequest::Name).NotDefault();
  members("IconId", &UpdateClanRequest::IconId).NotDefault();
  members("MinLevel", &UpdateClanRequest::MinLevel).NotDefault();
}

void UpdateClanResponse::Describe(Members<UpdateClanResponse>& members) {
  members.Inherit<APIResponse>();
  members("Clan", &UpdateClanResponse::Clan);
}

void JoinClanRequest::Describe(Members<JoinClanRequest>& members) {
  members.Inherit<APIRequest>();
  // Written even at 0, unlike the MaxLevel of UpdateClanPlayerRequest, where 0 means that there is
  // nothing to report.
  members("MaxLevel", &JoinClanRequest::MaxLevel);
  members("ClanId", &JoinClanRequest::ClanId).NotDefault();
  members("PlayerData", &JoinClanRequest::PlayerData);
}

void JoinClanResponse::Describe(Members<JoinClanResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayer", &JoinClanResponse::ClanPlayer);
}

void LeaveClanResponse::Describe(Members<LeaveClanResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayer", &LeaveClanResponse::ClanPlayer);
}

void GetClanRequest::Describe(Members<GetClanRequest>& members) {
  members.Inherit<APIRequest>();
  members("ClanId", &GetClanRequest::ClanId).NotDefault();
}

void GetClanResponse::Describe(Members<GetClanResponse>& members) {
  members.Inherit<APIResponse>();
  members("Clan", &GetClanResponse::Clan);
}

void GetAllClanPlayersRequest::Describe(Members<GetAllClanPlayersRequest>& members) {
  members.Inherit<APIRequest>();
  members("ClanId", &GetAllClanPlayersRequest::ClanId).NotDefault();
}

void GetAllClanPlayersResponse::Describe(Members<GetAllClanPlayersResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayerList", &GetAllClanPlayersResponse::ClanPlayerList);
}

void GetMyClanDataRequest::Describe(Members<GetMyClanDataRequest>& members) {
  members.Inherit<APIRequest>();
  // Both flags are unmarked, so a false is sent outright and not left for the service to assume.
  members("IncludeChats", &GetMyClanDataRequest::IncludeChats);
  members("IncludeClanPlayers", &GetMyClanDataRequest::IncludeClanPlayers);
}

void GetMyClanDataResponse::Describe(Members<GetMyClanDataResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayer", &GetMyClanDataResponse::ClanPlayer);
  members("ClanPlayerList", &GetMyClanDataResponse::ClanPlayerList);
  members("ClanChatList", &GetMyClanDataResponse::ClanChatList);
}

void UpdateClanPlayerRequest::Describe(Members<UpdateClanPlayerRequest>& members) {
  members.Inherit<APIRequest>();
  members("ClanId", &UpdateClanPlayerRequest::ClanId).NotDefault();
  members("MaxLevel", &UpdateClanPlayerRequest::MaxLevel).NotDefault();
  members("PlayerData", &UpdateClanPlayerRequest::PlayerData).NotDefault();
}

void UpdateClanPlayerResponse::Describe(Members<UpdateClanPlayerResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayer", &UpdateClanPlayerResponse::ClanPlayer);
}

void PlayerRoleChangeRequest::Describe(Members<PlayerRoleChangeRequest>& members) {
  members.Inherit<APIRequest>();
  members("ClanId", &PlayerRoleChangeRequest::ClanId).NotDefault();
  members("PlayerIdToUpdate", &PlayerRoleChangeRequest::PlayerIdToUpdate).NotDefault();
  // Unmarked, so that each role is spelled out. Leader is the first enumerator, with the value 0,
  // and must not be taken for a role that was never set.
  members("Role", &PlayerRoleChangeRequest::Role);
}

void PlayerRoleChangeResponse::Describe(Members<PlayerRoleChangeResponse>& members) {
  members.Inherit<APIResponse>();
  members("ClanPlayer", &PlayerRoleChangeResponse::ClanPlayer);
}

void KickClanPlayerRequest::Describe(Members<KickClanPlayerRequest>& members) {
  members.Inherit<APIRequest>();
  members("PlayerIdToKick", &KickClanPlayerRequest::PlayerIdToKick).NotDefault();
  // Needs no mark: an empty optional counts as null, which ToClanJson leaves out, so a plain
  // removal carries no Role at all.
  members("Role", &KickClanPlayerRequest::Role);
}

void KickClanPlayerResponse::Describe(Members<KickClanPlayerResponse>& members) {
  members.Inherit<APIResponse>();
  members("RemovedPlayer", &KickClanPlayerResponse::RemovedPlayer);
}
