#pragma once

#include <optional>

#include "backend/APIRecords.h"
#include "backend/PlayerData.h"
#include "clans/ClanType.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/culture/DateTime.h"

// The smaller, the mightier. Who is Pending has asked to join and is no member yet.
enum class CLAN_PLAYER_ROLE { Leader, CoLeader, Elder, Member, Pending };
enum class CLAN_ACTIVITY { Low, Medium, High };

// A clan as the backend describes it. The totals are the backend's to keep.
struct ClanInfo : RequestObject {
  std::string Name;
  std::string Description;
  int IconId = 0;
  int MinLevel = 0;  // that a player must have reached to join
  CLAN_TYPE Type = CLAN_TYPE::Open;
  std::string ClanId;
  int TotalScore = 0;
  int TotalStars = 0;
  int WeeklyHelps = 0;
  int TotalHelps = 0;
  int TotalMembers = 0;

  CLAN_ACTIVITY GetActivity() const;
  // The five things that a leader chooses.
  bool HasSettingsOf(const ClanInfo& other) const;
  void TakeSettingsOf(const ClanInfo& other);
  static void Describe(Members<ClanInfo>& members);
};

// One player's time in one clan.
struct ClanData {
  CLAN_PLAYER_ROLE Role = CLAN_PLAYER_ROLE::Leader;
  std::optional<DateTime> DateJoined, DateLeft;
  std::string LastClan;
  int WeeklyHelps = 0;
  int TotalHelps = 0;

  static void Describe(Members<ClanData>& members);
};

struct ClanPlayer {
  std::string PlayerId;
  std::string ClanId;  // empty in no clan
  Shared<::ClanData> ClanData, LastClanData;
  Shared<::PlayerData> PlayerData;
  int MaxLevel = 0;
  int TotalScore = 0;
  int TotalStars = 0;
  int WeeklyHelps = 0;
  int TotalHelps = 0;

  CLAN_PLAYER_ROLE Role() const { return ClanData ? ClanData->Role : CLAN_PLAYER_ROLE::Pending; }
  // As a member, or waiting to become one.
  bool HasClan() const { return ClanData && !ClanId.empty(); }
  static void Describe(Members<ClanPlayer>& members);
};

struct ClanPlayerProfileData {
  std::string Name, Avtaar, Country;

  static void Describe(Members<ClanPlayerProfileData>& members);
};

using ClanInfos = List<Shared<ClanInfo>>;
using ClanPlayers = List<Shared<ClanPlayer>>;

// The form of all that goes to the clan service: nothing that is none, and enumerations by their names.
template <class T>
std::string ToClanJson(const T& record, QivJsonConvert::Formatting formatting = QivJsonConvert::Compact) {
  return QivJsonConvert::SerializeObject(record, formatting, {.nulls = false, .enumNames = true});
}
