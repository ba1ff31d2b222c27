#include "backend/cloud/CloudProfile.h"

#include "backend/BaseModel.h"
#include "backend/PlayerData.h"
#include "backend/Qivas.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/storage/QivSetting.h"

namespace {

// What was agreed on is stored as the account's id and the profile; the id stands alone while the cloud has none.
std::string AccountMark() { return Qivas::UserId() + BaseModel::DELIM; }

std::string LastAgreement() { return Preferences::GetText(CloudProfile::PP_KEY_AGREED); }

// Empty while the cloud has no profile, and none before the two have met.
Shared<PlayerData> Agreed() {
  const std::string text = LastAgreement(), mark = AccountMark();
  if (!text.starts_with(mark)) return nullptr;
  const auto profile = QivJsonConvert::Deserialize<Shared<PlayerData>>(text.substr(mark.size()));
  return profile ? profile : MakeShared<PlayerData>();
}

// The settings are stored with it: older ones would look like a change at the next start.
void AgreeOn(PlayerData profile) {
  profile.IsTundrelPassPurchased = false;  // it has a record of its own
  Preferences::SetText(CloudProfile::PP_KEY_AGREED, AccountMark() + QivJsonConvert::Serialize(profile));
  QivSetting::Instance()->SaveSetting();
}

void Apply(const PlayerData& change, PlayerData& profile) {
  if (!change.Name.empty()) profile.Name = change.Name;
  if (!change.Country.empty()) profile.Country = change.Country;
  if (change.AvtaarId) profile.AvtaarId = change.AvtaarId;
}

void TakeProfile(const PlayerData& profile) {
  QivSetting::UserSetting& setting = *QivSetting::Instance()->userSetting;
  const int avatar = profile.AvtaarId.value_or(0);
  setting.AvtaarId = avatar;
  setting.AvtaarName = profile.Name;
  setting.AvtaarCountry = profile.Country;
  QivSetting::Instance()->SaveSetting();
  if (QivasTournamentManager::HasInstance()) QivasTournamentManager::Instance()->PlayerProfileId = avatar;
  QivSetting::OnFlagUpdate->Raise(profile.Country);
  QivSetting::OnAvtaarNameUpdate->Raise(profile.Name);
  QivSetting::OnAvtaarIconIdUpdate->Raise(avatar);
}

}  // namespace

void CloudProfile::Loaded(const Shared<PlayerData>& cloud) {
  if (!cloud || cloud->Name.empty() || cloud->Country.empty()) {
    return Preferences::SetText(PP_KEY_AGREED, AccountMark());
  }
  const Shared<PlayerData> changedHere = LastAgreement() == AccountMark() ? nullptr : ToUpload();
  PlayerData merged = *cloud;
  if (changedHere) Apply(*changedHere, merged);
  AgreeOn(*cloud);
  const Shared<PlayerData> mine = PlayerData::GetMyPlayerData();
  const bool isNews =
      merged.Name != mine->Name || merged.Country != mine->Country || merged.AvtaarId.value_or(0) != mine->AvtaarId;
  if (isNews) TakeProfile(merged);
}

// Only what was changed here, so that nothing is undone that another device has changed.
Shared<PlayerData> CloudProfile::ToUpload() {
  const Shared<PlayerData> agreed = Agreed();
  if (!agreed) return nullptr;
  const Shared<PlayerData> change = PlayerData::GetMyPlayerData();
  if (change->Name == agreed->Name) change->Name.clear();
  if (change->Country == agreed->Country) change->Country.clear();
  if (change->AvtaarId == agreed->AvtaarId.value_or(0)) change->AvtaarId.reset();
  return change->Name.empty() && change->Country.empty() && !change->AvtaarId ? nullptr : change;
}

void CloudProfile::Uploaded(const PlayerData& change, const Shared<PlayerData>& cloud) {
  PlayerData agreed = *Agreed();
  Apply(change, agreed);
  AgreeOn(agreed);
  if (cloud) Loaded(cloud);
}
