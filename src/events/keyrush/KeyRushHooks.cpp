#include "events/keyrush/KeyRushHooks.h"

#include "events/keyrush/LiveEventManager.h"

// Those of a level that was given up are lost.
void KeyRushHooks::DropKeys(const LevelNews&) { LiveEventManager::Instance()->ResetKeysCollectedForCurrentLevel(); }

void KeyRushHooks::KeepKeys(const LevelNews&) {
  const auto events = LiveEventManager::Instance();
  if (!events->IsKeyRushLive()) return;
  events->AddKeysForCurrentLevel();
  events->ResetKeysCollectedForCurrentLevel();
}
