/*
 * Takes the snapshot of a player's data that travels beside the scores, and names its fields for
 * JSON. Initialize reads the current state from the managers; the user data manager then adds the
 * profile and the crowns and uses IsDitto to leave out a snapshot that equals the last known
 * record. Values that move all the time are therefore kept coarse.
 */
#include "backend/cloud/QivasUserData.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "config/UnlockManager.h"
#include "core/device/QivIdentifiers.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"

void GameStoreData::Describe(Members<GameStoreData>& members) {
  members("Gems", &GameStoreData::Gems);
  members("Life", &GameStoreData::Life);
  members("Spin", &GameStoreData::Spin);
  members("Boosts", &GameStoreData::Boosts);
}

void GameStoreData::Initialize() {
  Gems = *ItemManager::Gems;
  Life = *ItemManager::Lifes;
  Spin = *ItemManager::Spins;
  // Without a BoostManager the boosts stay unset, which is not the same as having none.
  if (BoostManager::HasInstance()) Boosts = BoostManager::Instance()->boostPurchased;
}

// These texts are the keys in the request and in the record stored on the device; a renamed one no
// longer finds what was saved under the old name.
void QivasUserData::Describe(Members<QivasUserData>& members) {
  members("GameId", &QivasUserData::GameId);
  members("UserId", &QivasUserData::UserId);
  members("AdvId", &QivasUserData::AdvId);
  members("MaxLevel", &QivasUserData::MaxLevel);
  members("IsLevelupTutorialComplete", &QivasUserData::IsLevelupTutorialComplete);
  members("LastActivity", &QivasUserData::LastActivity);
  members("LocalAnalyticsData", &QivasUserData::LocalAnalyticsData);
  members("GameStoreData", &QivasUserData::GameStoreData);
  members("VeteranGiftRecord", &QivasUserData::VeteranGiftRecord);
  members("TundrelPassData", &QivasUserData::TundrelPassData);
  members("CostumePackData", &QivasUserData::CostumePackData);
  members("SubscriptionData", &QivasUserData::SubscriptionData);
  members("PlayerData", &QivasUserData::PlayerData).NotDefault();
}

void QivasUserData::Initialize() {
  GameId = Qivas::GameId();
  UserId = Qivas::FireAuthId();
  AdvId = QivIdentifiers::Instance()->QivAdvertiserId();
  MaxLevel = QivFirebaseAnalytics::GetMaxLevel();
  IsLevelupTutorialComplete = UnlockManager::HasInstance() && UnlockManager::Instance()->GetLevelUpStatus();
  // With the time of day in it, no two snapshots would be equal.
  LastActivity = DateTime::UtcNow().Date();
  if (LocalAnalytics::HasData()) {
    LocalAnalyticsData = LocalAnalytics::Instance()->LocalData();
    // Whole minutes, so 37.8 becomes 37 and a few seconds of play make no difference to IsDitto.
    LocalAnalyticsData->TotalPlayTimeMin = std::trunc(LocalAnalyticsData->TotalPlayTimeMin);
  }
  // The leading colons are needed because the member hides the type of the same name.
  GameStoreData = MakeShared<::GameStoreData>();
  GameStoreData->Initialize();
  // Left at its defaults here, but it has to exist: GetUserDataToUpload writes the crowns into it
  // without a check.
  VeteranGiftRecord = MakeShared<::VeteranGiftRecord>();
  TundrelPassData = ::TundrelPassData::OfPlayer();
  CostumePackData = CostumePackServerObject::OfPlayer();
  SubscriptionData = Subscriptions::SubscriptionServerObject::OfPlayer();
}

// Compares the serialized text, so each field that Describe names takes part.
bool QivasUserData::IsDitto(const Shared<QivasUserData>& other) const {
  return QivJsonConvert::Serialize(*this) == QivJsonConvert::Serialize(other);
}
