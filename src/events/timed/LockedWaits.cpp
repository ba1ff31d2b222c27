/*
 * Has the waits of many managers shortened once the date is confirmed. Watch runs the whole table
 * at once or leaves it to the DateConfirmed signal, and each entry leads to the ShortenWaits of
 * one manager.
 */
#include "events/timed/LockedWaits.h"

#include "competition/race/MultiplayerRaceManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/costumes/CostumePackManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/quests/QivQuestManager.h"

namespace {

// Gives a call on a manager's instance the plain shape that the table needs. Instance is asked for
// when the entry runs, not when the table is built.
template <class Manager>
void Shorten() {
  Manager::Instance()->ShortenWaits();
}

// The first three operations are static and stand here by address; the others need an instance and
// go through Shorten.
void (*const waits[])() = {
    &DailyLoginReward::ShortenWaits, &CoinBonanzaManager::ShortenWaits, &EndlessTreasureManager::ShortenWaits,
    &Shorten<QivQuestManager>,       &Shorten<LiveEventManager>,        &Shorten<FlowerHarvestManager>,
    &Shorten<SantaWorkshopManager>,  &Shorten<CupidIslandManager>,      &Shorten<CatchTheThiefController>,
    &Shorten<LoveTaleHandler>,       &Shorten<WagerEventManager>,       &Shorten<AdventureSuppliesManager>,
    &Shorten<RoyalPackManager>,      &Shorten<RoyaltyPassManager>,      &Shorten<Subscriptions::SubscriptionManager>,
    &Shorten<CostumePackManager>,    &Shorten<MultiplayerRaceManager>,
};

}  // namespace

void LockedWaits::Watch() {
  // Subscribing comes first, then the check: a date confirmed earlier is served by the direct
  // call, a later one by the signal. ShortenWaits must therefore bear being called more than once.
  QivUnbiasedTime::DateConfirmed->AddOnce(&LockedWaits::ShortenAll);
  if (QivUnbiasedTime::IsDateConfirmed()) ShortenAll();
}

void LockedWaits::ShortenAll() {
  for (const auto& shorten : waits) shorten();
}
