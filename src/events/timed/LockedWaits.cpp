#include "events/timed/LockedWaits.h"

#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/costumes/CostumePackManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/quests/QivQuestManager.h"

namespace {

void ShortenStored(const char* key, double hours) {
  DateTime end = QivObscuredPrefs::GetDate(key);
  if (QivEventManager::Shorten(end, hours)) QivObscuredPrefs::SetDate(key, end);
}

// clang-format off
void (*const waits[])() = {
    [] { ShortenStored(DailyLoginReward::PP_KEY_REWARD_READY_TIME, 24); },
    [] { ShortenStored(CoinBonanzaManager::PP_NEXT_AVAILABILITY, CoinBonanzaManager::EVENT_TIME_IN_HOURS + 24); },
    [] { QivQuestManager::Instance()->ShortenWaits(); },
    [] { FlowerHarvestManager::Instance()->ShortenWaits(); },
    [] { AdventureSuppliesManager::Instance()->ShortenWaits(); },
    [] { RoyaltyPassManager::Instance()->ShortenWaits(); },
    [] { Subscriptions::SubscriptionManager::Instance()->ShortenWaits(); },
    [] { CostumePackManager::Instance()->ShortenWaits(); },
};
// clang-format on

}  // namespace

void LockedWaits::Watch() {
  QivUnbiasedTime::DateConfirmed->AddOnce(&LockedWaits::ShortenAll);
  if (QivUnbiasedTime::IsDateConfirmed()) ShortenAll();
}

void LockedWaits::ShortenAll() {
  for (const auto& shorten : waits) shorten();
}
