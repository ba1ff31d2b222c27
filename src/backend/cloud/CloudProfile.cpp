#include "backend/cloud/CloudProfile.h"

#include "backend/BaseModel.h"
#include "backend/PlayerData.h"
#include "backend/Qivas.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/storage/QivSetting.h"

namespace {

// What was agreed on is stored as the account's id and the profile; the id stands alone while the cloud has none.
std::string AccountMark() { return Qivas::UserId() + BaseModel::DELIM; }

std::string Agreement(PlayerData profile) {
  profile.IsTundrelPassPurchased = false;  // it has a record of its own
  return AccountMark() + QivJsonConvert::Serialize(profile);
}

std::string LastAgreement() { return Preferences::GetText(CloudProfile::PP_KEY_AGREED); }

// The settings are stored with it: older ones would look like a change at the next start.
void AgreeOn(const PlayerData& profile) {
  Preferences::SetText(CloudProfile::PP_KEY_AGREED, Agreement(profile));
  QivSetting::Instance()->SaveSetting();
}

void TakeProfile(const PlayerData& cloud) {
  QivSetting::UserSetting& setting = *QivSetting::Instance()->userSetting;
  setting.AvtaarId = cloud.AvtaarId;
  setting.AvtaarName = cloud.Name;
  setting.AvtaarCountry = cloud.Country;
  AgreeOn(*PlayerData::GetMyPlayerData());
  if (QivasTournamentManager::HasInstance()) QivasTournamentManager::Instance()->PlayerProfileId = cloud.AvtaarId;
  QivSetting::OnFlagUpdate->Raise(cloud.Country);
  QivSetting::OnAvtaarNameUpdate->Raise(cloud.Name);
  QivSetting::OnAvtaarIconIdUpdate->Raise(cloud.AvtaarId);
}

}  // namespace

void CloudProfile::Loaded(const Shared<PlayerData>& cloud) {
  if (!cloud || cloud->Name.empty() || cloud->Country.empty()) {
    return Preferences::SetText(PP_KEY_AGREED, AccountMark());
  }
  const bool isChangedHere = LastAgreement() != AccountMark() && ToUpload();
  if (!isChangedHere && Agreement(*cloud) != LastAgreement()) TakeProfile(*cloud);
}

Shared<PlayerData> CloudProfile::ToUpload() {
  const std::string agreed = LastAgreement();
  if (!agreed.starts_with(AccountMark())) return nullptr;
  const Shared<PlayerData> mine = PlayerData::GetMyPlayerData();
  return Agreement(*mine) == agreed ? nullptr : mine;
}

void CloudProfile::Uploaded(const PlayerData& profile) { AgreeOn(profile); }
