/*
 * Decides what user data goes up and hands out what comes down. GetUserDataToUpload builds a
 * snapshot and drops it if it equals the last record, while HasNews asks the narrower question
 * whether the phone is ahead of the account in something worth an upload of its own. Loads pass
 * through LoadedMyDataFromCloud and uploads go straight to TakeRecord, which gives each part to
 * its manager and stores the record. lastSavedData is the measure for both questions, so it has to
 * follow each answer.
 */
#include "backend/cloud/QivasUserDataManager.h"

#include "backend/Qivas.h"
#include "backend/cloud/CloudProfile.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/storage/QivPlayerPrefs.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/records/Json.h"
#include "passes/season/TundrelPassManager.h"
#include "social/gameservices/ScoreManager.h"

namespace {

// The device's marks include the cloud's, and unlike the last loaded record they outlive a restart and the next load.
VeteranGiftRecord TakenCrowns() {
  return {.isSilverRewardTaken = Preferences::GetBool(AppConfig::PP_KEY_SILVER_COLLECTED, false),
          .isBronzeRewardTaken = Preferences::GetBool(AppConfig::PP_KEY_BRONZE_COLLECTED, false),
          .isGoldRewardTaken = QivPlayerPrefs::GetInt(AppConfig::PP_KEY_GOLD_COLLECTED, 0)};
}

// Flags that are set, and numbers and dates that are higher, in two values of one shape.
bool HasMore(const Json& mine, const Json& known) {
  // A member that the other side lacks is compared with an empty value. Mine {a: 3, b: true}
  // against {a: 5} has more because of b; a alone would not count, as the cloud is ahead there.
  if (mine.IsObject()) {
    return std::ranges::any_of(mine.Entries(), [&](const auto& member) {
      const Json* its = known.IsObject() ? known.Find(member.first) : nullptr;
      return HasMore(member.second, its ? *its : Json());
    });
  }
  if (mine.IsArray()) {
    // Items are paired by position, and those beyond the known end meet an empty value: [1, 2]
    // against [1] has more, through the 2.
    const size_t count = known.IsArray() ? known.Items().size() : 0;
    for (size_t i = 0; i < mine.Items().size(); i++) {
      if (HasMore(mine.Items()[i], i < count ? known.Items()[i] : Json())) return true;
    }
    return false;
  }
  // A missing number counts as 0, so a zero of mine is no news.
  if (mine.IsNumber()) return mine.AsDouble() > (known.IsNumber() ? known.AsDouble() : 0);
  // Text is ordered by its characters, which suits dates written with the year first.
  if (mine.IsText()) return mine.AsText() > (known.IsText() ? known.AsText() : "");
  return mine == Json(true) && known != Json(true);
}

template <class Mine, class Known>
bool HasMore(const Mine& mine, const Known& known) {
  // Going through JSON lets one comparison serve records of different types, and a missing record
  // has no members, so whatever is set in mine counts.
  return HasMore(Json::Parse(Records::ToText(mine)), Json::Parse(Records::ToText(known)));
}

// Earlier versions didn't tell it, and a season ends with its month.
int YearOf(const TundrelPassData& season, DateTime lastActivity) {
  // Without a last activity the year stays 0, which means unknown. Otherwise a season of month 12
  // last played in January 2031 belongs to 2030, while one of month 1 belongs to 2031.
  if (lastActivity == DateTime::Min()) return 0;
  return lastActivity.Year() - (season.CurrentSeasonMonth > lastActivity.Month() ? 1 : 0);
}

}  // namespace

void QivasUserDataManager::OnCreated() {
  Initialize();
  RecordOwner::Changed->AddOnce(&QivasUserDataManager::OwnerChanged);
}

// A new account goes on with the phone's marks, or each new mail address would bring the crowns' coins again.
void QivasUserDataManager::OwnerChanged(const RecordOwner::Change& change) {
  // Called for a new account too; just the writing of its result to the phone is skipped then.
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

// Any difference counts here, also a spent gem or a new day, for which HasNews alone would not
// start an upload. The analytics are copied, so that the request keeps the numbers of this moment.
Shared<QivasUserData> QivasUserDataManager::GetUserDataToUpload() const {
  const auto now = MakeShared<QivasUserData>();
  now->Initialize();
  now->PlayerData = CloudProfile::ToUpload();
  *now->VeteranGiftRecord = TakenCrowns();
  if (auto& payments = now->LocalAnalyticsData) payments = MakeShared<LocalAnalytics::Data>(*payments);  // it goes on
  // The saver clears PlayerData before a record is kept, so after an upload a profile that waits
  // to go up makes the two differ.
  return now->IsDitto(lastSavedData) ? nullptr : now;
}

bool QivasUserDataManager::HasNews() const {
  // The cheapest answer first: a changed profile is news whatever the record says.
  if (CloudProfile::ToUpload()) return true;
  const bool isKnown = lastSavedData && lastSavedData->UserId == Qivas::FireAuthId();  // else it's the former player's
  // For another account's record an empty one stands in, so all that the phone has counts as news.
  const QivasUserData known = isKnown ? *lastSavedData : QivasUserData();
  const auto season = TundrelPassData::OfPlayer();
  // Another season starts from nothing: a count of 40 in the new one must not be measured against
  // 900 in the last.
  const bool isSameSeason = known.TundrelPassData && known.TundrelPassData->IsOfSeason(*season);
  return HasMore(TakenCrowns(), known.VeteranGiftRecord) ||
         HasMore(season, isSameSeason ? known.TundrelPassData : nullptr) ||
         HasMore(CostumePackServerObject::OfPlayer(), known.CostumePackData) ||
         LocalAnalytics::Instance()->HasPaidMoreThan(known.LocalAnalyticsData);
}

// myData must exist; oldData is null when there is no old identity to take over. From the old
// record only the analytics and the highest level are merged.
void QivasUserDataManager::LoadedMyDataFromCloud(const Shared<QivasUserData>& myData,
                                                 const Shared<QivasUserData>& oldData) {
  if (oldData) {
    myData->LocalAnalyticsData = GetLatest(myData->LocalAnalyticsData, oldData->LocalAnalyticsData);
    myData->MaxLevel = std::max(myData->MaxLevel, oldData->MaxLevel);
  }
  if (LocalAnalytics::ValidateLevel(myData->MaxLevel) > 0) {
    ScoreManager::Instance()->CheckLevelsAreUnlocked(myData->MaxLevel);
  }
  // A tester's own tutorial state is left as it is.
  if (UnlockManager::HasInstance() && !ConfigDownloader::IsTester()) {
    UnlockManager::Instance()->SetLevelUpStatus(myData->IsLevelupTutorialComplete);
  }
  // Comes last, so that the record it stores already holds the merged analytics and level.
  TakeRecord(myData);
}

// Keeps and changes the caller's object, not a copy: the crowns and the season's year that are
// filled in below also end up in lastSavedData.
void QivasUserDataManager::TakeRecord(const Shared<QivasUserData>& record) {
  lastSavedData = record;
  LocalAnalytics::Instance()->RetrievedFromCloud(record->LocalAnalyticsData);
  // Records without crowns get an empty set, as the next call needs an object.
  if (!record->VeteranGiftRecord) record->VeteranGiftRecord = MakeShared<VeteranGiftRecord>();
  AppConfig::UpdateVeteranRecordData(*record->VeteranGiftRecord);
  if (const auto season = record->TundrelPassData) {
    // Has to be settled before the pass manager gets the season, which is told apart by its year
    // as well as its month.
    if (season->CurrentSeasonYear == 0) season->CurrentSeasonYear = YearOf(*season, record->LastActivity);
    TundrelPassManager::Instance()->DataRetrievedFromServer(*season);
  }
  if (record->CostumePackData) CostumePackManager::Instance()->DataRetrievedFromServer(*record->CostumePackData);
  // Written at the end, so that the stored text includes what was filled in above.
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_LAST_SAVED_DATA, lastSavedData);
}

void QivasUserDataManager::LoadedCrossDataFromCloud(const List<Shared<QivasUserData>>& data) {
  lastCrossData = data;
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_CROSS_DATA, lastCrossData);
}

Shared<LocalAnalytics::Data> QivasUserDataManager::GetLatest(const Shared<LocalAnalytics::Data>& first,
                                                             const Shared<LocalAnalytics::Data>& second) {
  // With one side missing the other is returned itself, not a copy; with both missing the result
  // is null.
  if (!first || !second) return first ? first : second;
  using Data = LocalAnalytics::Data;
  const auto merged = MakeShared<Data>();
  // Takes the larger value and not the sum, as both records may count the same play: 40 and 65
  // sessions give 65. A field that isn't listed below keeps its default in the merged record.
  const auto keepLarger = [&](auto... member) {
    (((*merged).*member = std::max((*first).*member, (*second).*member)), ...);
  };
  keepLarger(&Data::NumUniqueDays, &Data::SessionCount, &Data::TotalPlayTimeMin, &Data::TierValue,
             &Data::MaxLevelPlayed, &Data::NumTimesLevelPlayed, &Data::LevelsConfigVersion, &Data::NumCustomEvents,
             &Data::IapRevenue, &Data::IapRevenueWithoutSubscription, &Data::AdRevenue, &Data::LastPurchasedDate);
  // The one value where the smaller wins, since the earliest installation is the true beginning.
  merged->InstallationDate = std::min(first->InstallationDate, second->InstallationDate);
  return merged;
}
