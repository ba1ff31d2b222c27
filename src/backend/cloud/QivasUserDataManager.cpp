#include "backend/cloud/QivasUserDataManager.h"

#include "backend/cloud/CloudProfile.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/storage/QivPlayerPrefs.h"
#include "economy/costumes/CostumePackManager.h"
#include "passes/season/TundrelPassManager.h"
#include "social/gameservices/ScoreManager.h"

namespace {

// The device's marks include the cloud's, and unlike the last loaded record they outlive a restart and the next load.
VeteranGiftRecord TakenCrowns() {
  return {.isSilverRewardTaken = Preferences::GetBool(AppConfig::PP_KEY_SILVER_COLLECTED, false),
          .isBronzeRewardTaken = Preferences::GetBool(AppConfig::PP_KEY_BRONZE_COLLECTED, false),
          .isGoldRewardTaken = QivPlayerPrefs::GetInt(AppConfig::PP_KEY_GOLD_COLLECTED, 0)};
}

}  // namespace

void QivasUserDataManager::OnCreated() {
  Initialize();
  RecordOwner::Changed->AddOnce(&QivasUserDataManager::OwnerChanged);
}

// A new account goes on with the phone's marks, or each new mail address would bring the crowns' coins again.
void QivasUserDataManager::OwnerChanged(const RecordOwner::Change& change) {
  const auto own = change.Exchange("QivasUserDataManager.CrownsOf", TakenCrowns());
  if (change.isNewAccount) return;
  Preferences::SetBool(AppConfig::PP_KEY_SILVER_COLLECTED, own.isSilverRewardTaken);
  Preferences::SetBool(AppConfig::PP_KEY_BRONZE_COLLECTED, own.isBronzeRewardTaken);
  QivPlayerPrefs::SetInt(AppConfig::PP_KEY_GOLD_COLLECTED, own.isGoldRewardTaken);
}

void QivasUserDataManager::Initialize() {
  lastSavedData = QivJsonConvert::DeserializeObscuredPrefs<Shared<QivasUserData>>(PP_KEY_LAST_SAVED_DATA);
  lastCrossData = QivJsonConvert::DeserializeObscuredPrefs<List<Shared<QivasUserData>>>(PP_KEY_CROSS_DATA);
}

Shared<QivasUserData> QivasUserDataManager::GetUserDataToUpload() const {
  const auto now = MakeShared<QivasUserData>();
  now->Initialize();
  now->PlayerData = CloudProfile::ToUpload();
  *now->VeteranGiftRecord = TakenCrowns();
  return now->IsDitto(lastSavedData) ? nullptr : now;
}

bool QivasUserDataManager::HasNewCrown() const {
  const bool isKnown = lastSavedData && lastSavedData->VeteranGiftRecord;
  return TakenCrowns() != (isKnown ? *lastSavedData->VeteranGiftRecord : VeteranGiftRecord());
}

void QivasUserDataManager::LoadedMyDataFromCloud(const Shared<QivasUserData>& myData,
                                                 const Shared<QivasUserData>& oldData) {
  if (oldData) {
    myData->LocalAnalyticsData = GetLatest(myData->LocalAnalyticsData, oldData->LocalAnalyticsData);
    myData->MaxLevel = std::max(myData->MaxLevel, oldData->MaxLevel);
  }
  LocalAnalytics::Instance()->RetrievedFromCloud(myData->LocalAnalyticsData);
  if (LocalAnalytics::ValidateLevel(myData->MaxLevel) > 0) {
    ScoreManager::Instance()->CheckLevelsAreUnlocked(myData->MaxLevel);
  }
  if (UnlockManager::HasInstance() && !ConfigDownloader::IsTester()) {
    UnlockManager::Instance()->SetLevelUpStatus(myData->IsLevelupTutorialComplete);
  }
  lastSavedData = myData;
  if (!myData->VeteranGiftRecord) myData->VeteranGiftRecord = MakeShared<VeteranGiftRecord>();
  AppConfig::UpdateVeteranRecordData(*myData->VeteranGiftRecord);
  if (myData->TundrelPassData) TundrelPassManager::Instance()->DataRetrievedFromServer(*myData->TundrelPassData);
  if (myData->CostumePackData) CostumePackManager::Instance()->DataRetrievedFromServer(*myData->CostumePackData);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_LAST_SAVED_DATA, lastSavedData);
}

void QivasUserDataManager::LoadedCrossDataFromCloud(const List<Shared<QivasUserData>>& data) {
  lastCrossData = data;
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_CROSS_DATA, lastCrossData);
}

Shared<LocalAnalytics::Data> QivasUserDataManager::GetLatest(const Shared<LocalAnalytics::Data>& first,
                                                             const Shared<LocalAnalytics::Data>& second) {
  if (!first || !second) return first ? first : second;
  using Data = LocalAnalytics::Data;
  const auto merged = MakeShared<Data>();
  const auto keepLarger = [&](auto... member) {
    (((*merged).*member = std::max((*first).*member, (*second).*member)), ...);
  };
  keepLarger(&Data::NumUniqueDays, &Data::SessionCount, &Data::TotalPlayTimeMin, &Data::TierValue,
             &Data::MaxLevelPlayed, &Data::NumTimesLevelPlayed, &Data::LevelsConfigVersion, &Data::NumCustomEvents,
             &Data::IapRevenue, &Data::IapRevenueWithoutSubscription, &Data::AdRevenue, &Data::LastPurchasedDate);
  merged->InstallationDate = std::min(first->InstallationDate, second->InstallationDate);
  return merged;
}
