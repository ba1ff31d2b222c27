#pragma once

#include "analytics/LocalAnalytics.h"
#include "backend/APIRecords.h"
#include "backend/BaseModel.h"
#include "backend/PlayerData.h"
#include "economy/BoostType.h"
#include "economy/costumes/CostumePackData.h"
#include "passes/season/TP_PlayerProgress.h"
#include "passes/subscriptions/SubscriptionPerks.h"
#include "rewards/VeteranGiftRecord.h"

// What is in the player's wallet, for support to see. It is never set from the cloud.
struct GameStoreData {
  int64_t Gems = 0, Life = 0, Spin = 0;
  std::optional<Dictionary<BoostType, int>> Boosts;

  void Initialize();
  std::string ToJson(QivJsonConvert::Formatting formatting) const {
    return QivJsonConvert::SerializeObjectIgnoreNull(*this, formatting);
  }
  static void Describe(Members<GameStoreData>& members);
};

// All that the cloud keeps of a player beside the scores.
struct QivasUserData : BaseModel {
  OptionalText GameId, UserId, AdvId;
  int MaxLevel = 0;
  bool IsLevelupTutorialComplete = false;
  DateTime LastActivity;  // the day only
  Shared<LocalAnalytics::Data> LocalAnalyticsData;
  Shared<::GameStoreData> GameStoreData;
  Shared<::VeteranGiftRecord> VeteranGiftRecord;
  Shared<::TundrelPassData> TundrelPassData;
  std::optional<CostumePackServerObject> CostumePackData;
  Shared<Subscriptions::SubscriptionServerObject> SubscriptionData;
  Shared<::PlayerData> PlayerData;  // goes up only when it has changed, and is never stored

  // As it is on this device now.
  void Initialize();
  bool IsDitto(const Shared<QivasUserData>& other) const;
  std::string ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this); }
  static void Describe(Members<QivasUserData>& members);
};
