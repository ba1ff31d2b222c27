/*
 * Pairs a request with a response for each call to the clan service, from finding a clan to
 * removing a player. The caller fills a request that starts from its defaults, and Describe
 * decides what of it is written; a response is filled through its own Describe. Records sit behind
 * Shared pointers, so one that was not sent is null, and the responses that define IsWhole test
 * for just that.
 */
#pragma once

#include "clans/ClanRecords.h"
#include "clans/chat/ChatRecords.h"

// What the game asks the clan service, and what that answers. An answer that reports success without the record that it
// is about is not whole, and counts as an error.

struct SuggestClansRequest : APIRequest {};

// The response hands its own type to the base template, and each new response must name itself
// there in the same way.
struct SuggestClansResponse : APIResponse<SuggestClansResponse> {
  ClanInfos ClanList;
  static void Describe(Members<SuggestClansResponse>& members);
};

struct SearchClansRequest : APIRequest {
  std::string Keyword;
  static void Describe(Members<SearchClansRequest>& members);
};

struct SearchClansResponse : APIResponse<SearchClansResponse> {
  ClanInfos ClanList;
  static void Describe(Members<SearchClansResponse>& members);
};

struct CreateClanRequest : APIRequest {
  // The leading :: reaches the global type, because the member of the same name hides it within
  // this struct. ClanPlayer below needs it for the same reason.
  Shared<::ClanInfo> ClanInfo;
  Shared<::ClanPlayer> ClanPlayer;
  static void Describe(Members<CreateClanRequest>& members);
};

struct CreateClanResponse : APIResponse<CreateClanResponse> {
  Shared<ClanInfo> Clan;
  Shared<::ClanPlayer> ClanPlayer;
  static void Describe(Members<CreateClanResponse>& members);
};

// Carries only what has changed.
struct UpdateClanRequest : APIRequest {
  std::string ClanId;
  std::string Description;
  // Optional because Open has the value 0: a plain enumeration could not tell a switch to Open
  // from a type left as it was.
  std::optional<CLAN_TYPE> Type;
  std::string Name;
  int IconId = 0;
  int MinLevel = 0;
  static void Describe(Members<UpdateClanRequest>& members);
};

struct UpdateClanResponse : APIResponse<UpdateClanResponse> {
  Shared<ClanInfo> Clan;
  bool IsWhole() const { return Clan != nullptr; }
  static void Describe(Members<UpdateClanResponse>& members);
};

struct JoinClanRequest : APIRequest {
  int MaxLevel = 0;
  std::string ClanId;
  Shared<::PlayerData> PlayerData;
  static void Describe(Members<JoinClanRequest>& members);
};

struct JoinClanResponse : APIResponse<JoinClanResponse> {
  Shared<::ClanPlayer> ClanPlayer;
  // Asks for more than a record: it must also have ClanData and a ClanId. A Pending player passes
  // too, since HasClan does not look at the role.
  bool IsWhole() const { return ClanPlayer && ClanPlayer->HasClan(); }
  static void Describe(Members<JoinClanResponse>& members);
};

// Has no fields of its own, so the request does not name the clan to leave.
struct LeaveClanRequest : APIRequest {};

struct LeaveClanResponse : APIResponse<LeaveClanResponse> {
  Shared<::ClanPlayer> ClanPlayer;
  // Must not ask for HasClan as joining does, since a player who has left may rightly come back
  // with an empty ClanId.
  bool IsWhole() const { return ClanPlayer != nullptr; }
  static void Describe(Members<LeaveClanResponse>& members);
};

struct GetClanRequest : APIRequest {
  std::string ClanId;
  static void Describe(Members<GetClanRequest>& members);
};

struct GetClanResponse : APIResponse<GetClanResponse> {
  Shared<ClanInfo> Clan;
  bool IsWhole() const { return Clan != nullptr; }
  static void Describe(Members<GetClanResponse>& members);
};

struct GetAllClanPlayersRequest : APIRequest {
  std::string ClanId;
  static void Describe(Members<GetAllClanPlayersRequest>& members);
};

struct GetAllClanPlayersResponse : APIResponse<GetAllClanPlayersResponse> {
  ClanPlayers ClanPlayerList;
  static void Describe(Members<GetAllClanPlayersResponse>& members);
};

struct GetMyClanDataRequest : APIRequest {
  bool IncludeChats = false;
  bool IncludeClanPlayers = false;
  static void Describe(Members<GetMyClanDataRequest>& members);
};

struct GetMyClanDataResponse : APIResponse<GetMyClanDataResponse> {
  Shared<::ClanPlayer> ClanPlayer;
  // Keeps a list that was not sent apart from one that was sent empty, as IncludeClanPlayers may
  // have been false.
  std::optional<ClanPlayers> ClanPlayerList;
  ClanChats ClanChatList;
  static void Describe(Members<GetMyClanDataResponse>& members);
};

// Carries only what has changed.
struct UpdateClanPlayerRequest : APIRequest {
  std::string ClanId;
  int MaxLevel = 0;
  Shared<::PlayerData> PlayerData;
  static void Describe(Members<UpdateClanPlayerRequest>& members);
};

struct UpdateClanPlayerResponse : APIResponse<UpdateClanPlayerResponse> {
  Shared<::ClanPlayer> ClanPlayer;
  bool IsWhole() const { return ClanPlayer != nullptr; }
  static void Describe(Members<UpdateClanPlayerResponse>& members);
};

// Promotes, demotes, and accepts somebody who has asked to join.
struct PlayerRoleChangeRequest : APIRequest {
  std::string ClanId;
  std::string PlayerIdToUpdate;
  // Callers set this for each change; left alone, it asks for plain membership.
  CLAN_PLAYER_ROLE Role = CLAN_PLAYER_ROLE::Member;
  static void Describe(Members<PlayerRoleChangeRequest>& members);
};

struct PlayerRoleChangeResponse : APIResponse<PlayerRoleChangeResponse> {
  Shared<::ClanPlayer> ClanPlayer;
  bool IsWhole() const { return ClanPlayer != nullptr; }
  static void Describe(Members<PlayerRoleChangeResponse>& members);
};

// Removes a member, or declines somebody who has asked to join.
struct KickClanPlayerRequest : APIRequest {
  std::string PlayerIdToKick;
  std::optional<CLAN_PLAYER_ROLE> Role;  // Pending declines, and then spares whom somebody else has let in
  static void Describe(Members<KickClanPlayerRequest>& members);
};

struct KickClanPlayerResponse : APIResponse<KickClanPlayerResponse> {
  Shared<ClanPlayer> RemovedPlayer;
  bool IsWhole() const { return RemovedPlayer != nullptr; }
  static void Describe(Members<KickClanPlayerResponse>& members);
};
