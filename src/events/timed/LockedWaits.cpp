#include "events/timed/LockedWaits.h"

#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/costumes/CostumePackManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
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

// An event that began ahead of time would keep the next one away until then. It begins now instead, so that nobody
// loses what he has in it.
template <class Event>
bool BeginNow(Event& event, double hours) {
  const DateTime now = QivUnbiasedTime::UtcNow();
  if (!QivEventManager::Shorten(event.EndTime, hours, now)) return false;
  event.StartTime = std::min(event.StartTime, now);
  return true;
}

void ShortenTreasure() {
  StoredRecord<ET_Data> stored{EndlessTreasureManager::PP_ET_DATA};  // away from the map
  if (!EndlessTreasureManager::HasInstance()) stored.Load();
  auto& treasure = EndlessTreasureManager::HasInstance() ? EndlessTreasureManager::Instance()->localData : stored;
  if (treasure && BeginNow(*treasure, 48)) treasure.Save();
}

void ShortenWager() {
  auto& wager = WagerEventManager::Instance()->EventData;
  if (!wager) return;
  const bool isEarly = BeginNow(*wager, 48);
  if (QivEventManager::Shorten(wager->CoolDown, 2) || isEarly) wager.Save();
}

void ShortenLoveTale() {
  auto& tale = LoveTaleHandler::Instance()->loveTaleEventData;
  if (!tale) return;
  bool isShorter = BeginNow(*tale, 36);
  isShorter |= QivEventManager::Shorten(tale->WaitTimeForNextAppearance, 144);
  isShorter |= QivEventManager::Shorten(tale->AdCoolDownEnd, 0, QivUnbiasedTime::Now());
  if (isShorter) tale.Save();
}

// clang-format off
void (*const waits[])() = {
    [] { ShortenStored(DailyLoginReward::PP_KEY_REWARD_READY_TIME, 24); },
    [] { ShortenStored(CoinBonanzaManager::PP_NEXT_AVAILABILITY, CoinBonanzaManager::EVENT_TIME_IN_HOURS + 24); },
    [] { QivQuestManager::Instance()->ShortenWaits(); },
    [] { FlowerHarvestManager::Instance()->ShortenWaits(); },
    &ShortenLoveTale,
    &ShortenWager,
    &ShortenTreasure,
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
