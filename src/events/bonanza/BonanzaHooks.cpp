/*
 * Links the coin bonanza to levels and map arrivals. KeepCoins adds a level's coins to the stored
 * WonCoins, DropCoins discards them, and PayCoins has the manager pay the sum on the map.
 */
#include "events/bonanza/BonanzaHooks.h"

#include "config/UnlockManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapFlow.h"

// Also for a level that was won before the game ended.
Task<> BonanzaHooks::PayCoins() {
  const auto bonanza = CoinBonanzaManager::Instance();
  // Left true, it could keep the wait below from ever ending.
  bonanza->IsAwardingGift = false;  // a flight may have ended with its scene
  const bool isNewLevel = MapFlow::NewUnlockedLevel == UnlockManager::MaxLevelUnlocked();
  // A new level is reported even without coins, so that a live event records it.
  if (isNewLevel || CoinBonanzaManager::WonCoins > 0) bonanza->OnNewLevelComplete();
  co_await Until([] { return !CoinBonanzaManager::Instance()->IsAwardingGift; });
}

bool BonanzaHooks::StartEvent() {
  const auto keys = LiveEventManager::Instance();
  // A key rush takes precedence, even one that is current but not live.
  if (keys->IsEventLive() || keys->GetCurrentLiveEvent() == LiveEvent::KeyRush) return false;
  const auto bonanza = CoinBonanzaManager::Instance();
  if (!bonanza->IsAvailable() || !bonanza->CanShowEventUnlockPopUp()) return false;
  bonanza->ShowEventStartPopUp();
  return true;
}

void BonanzaHooks::DropCoins(const LevelNews&) { CoinBonanzaManager::Instance()->ResetCoinCollected(); }

void BonanzaHooks::KeepCoins(const LevelNews&) {
  CoinBonanzaManager::WonCoins =
      CoinBonanzaManager::WonCoins + CoinBonanzaManager::Instance()->coinCollectedInLastLevel;
}
