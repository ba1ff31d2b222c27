/*
 * Gives the clan records their JSON keys, and holds the logic of ClanInfo: rating how active a
 * clan is from its totals, and comparing or copying the settings that its leader chooses. The
 * messages that carry these records write them through the same tables, so a changed key reaches
 * all of them. Members marked NotDefault or NotNull are left out while they hold nothing.
 */
#include "clans/ClanRecords.h"

#include "engine/culture/Culture.h"

void ClanInfo::Describe(Members<ClanInfo>& members) {
  members("Name", &ClanInfo::Name).NotDefault();
  members("Description", &ClanInfo::Description).NotDefault();
  // This and the next two are written even at 0 or Open, as those are real choices and not missing
  // ones.
  members("IconId", &ClanInfo::IconId);
  members("MinLevel", &ClanInfo::MinLevel);
  members("Type", &ClanInfo::Type);
  members("ClanId", &ClanInfo::ClanId).NotDefault();
  members("TotalScore", &ClanInfo::TotalScore).NotDefault();
  members("TotalStars", &ClanInfo::TotalStars).NotDefault();
  members("WeeklyHelps", &ClanInfo::WeeklyHelps).NotDefault();
  members("TotalHelps", &ClanInfo::TotalHelps).NotDefault();
  members("TotalMembers", &ClanInfo::TotalMembers).NotDefault();
}

// 100 stands for seven gifts from each member.
CLAN_ACTIVITY ClanInfo::GetActivity() const {
  // Also keeps the division below from having a zero divisor.
  if (TotalHelps == 0 || TotalMembers == 0) return CLAN_ACTIVITY::Low;
  // Ten members with 70 helps give 7000 / 70 = 100, still Low; 140 helps give 200, still Medium;
  // 141 give just over 201, so High. The product is taken in 64 bits so that it cannot overflow an
  // int.
  const float activity = static_cast<float>(TotalHelps) * 100 / static_cast<float>(int64_t{TotalMembers} * 7);
  QivLog::WarnGreen(">>>activity :" + Culture::Free().Text(activity));
  if (activity <= 100) return CLAN_ACTIVITY::Low;
  return activity <= 200 ? CLAN_ACTIVITY::Medium : CLAN_ACTIVITY::High;
}

// Compares the same five fields that TakeSettingsOf copies; a new setting must go into both. The
// id and the totals play no part.
bool ClanInfo::HasSettingsOf(const ClanInfo& other) const {
  return Name == other.Name && Description == other.Description && Type == other.Type && IconId == other.IconId &&
         MinLevel == other.MinLevel;
}

void ClanInfo::TakeSettingsOf(const ClanInfo& other) {
  Name = other.Name;
  Description = other.Description;
  Type = other.Type;
  IconId = other.IconId;
  MinLevel = other.MinLevel;
}

void ClanData::Describe(Members<ClanData>& members) {
  members("Role", &ClanData::Role);
  members("DateJoined", &ClanData::DateJoined).NotNull();
  members("DateLeft", &ClanData::DateLeft).NotNull();
  members("LastClan", &ClanData::LastClan).NotDefault();
  members("WeeklyHelps", &ClanData::WeeklyHelps).NotDefault();
  members("TotalHelps", &ClanData::TotalHelps).NotDefault();
}

void ClanPlayer::Describe(Members<ClanPlayer>& members) {
  members("PlayerId", &ClanPlayer::PlayerId).NotDefault();
  members("ClanId", &ClanPlayer::ClanId).NotDefault();
  // When the key is absent the pointer stays null, and then Role() answers Pending and HasClan()
  // false.
  members("ClanData", &ClanPlayer::ClanData).NotNull();
  members("LastClanData", &ClanPlayer::LastClanData).NotNull();
  members("PlayerData", &ClanPlayer::PlayerData).NotNull();
  members("MaxLevel", &ClanPlayer::MaxLevel).NotDefault();
  members("TotalScore", &ClanPlayer::TotalScore).NotDefault();
  members("TotalStars", &ClanPlayer::TotalStars).NotDefault();
  members("WeeklyHelps", &ClanPlayer::WeeklyHelps).NotDefault();
  members("TotalHelps", &ClanPlayer::TotalHelps).NotDefault();
}

void ClanPlayerProfileData::Describe(Members<ClanPlayerProfileData>& members) {
  members("Name", &ClanPlayerProfileData::Name).NotDefault();
  members("Avtaar", &ClanPlayerProfileData::Avtaar).NotDefault();
  members("Country", &ClanPlayerProfileData::Country).NotDefault();
}
