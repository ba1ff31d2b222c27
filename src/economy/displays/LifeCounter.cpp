/*
 * Shows lives as text and follows ItemManager::LifeChanged. LifeCounter compares the new count
 * with the one it read last, spawns something for a gain and then redraws. The two small text
 * classes write their value only when they are enabled, and LifeHudSwitcher works from the opacity
 * of its own panel.
 */
#include "economy/displays/LifeCounter.h"

#include "core/helpers/QivExtensions.h"
#include "economy/ItemManager.h"
#include "economy/displays/LifeTimer.h"
#include "engine/ui/Canvas.h"
#include "ui/objects/PrefabSpawner.h"

COMPONENT(LifeCounter, Component) { FIELDS(spawner, showTotal); }
COMPONENT(EndlessLifeSign, QivText) {}
COMPONENT(MaxLifeCounter, QivText) {}
COMPONENT(LifeHudSwitcher, Component) { FIELDS(mainLifeHud); }
COMPONENT(LifePurchasedButton, QivButtonInteractable) {}

void LifeCounter::OnCreated() {
  label = gameObject->Get<QivText>();
  ItemManager::LifeChanged->AddOnce(this, &LifeCounter::LifeChanged);
}

void LifeCounter::OnDestroyed() { ItemManager::LifeChanged->Remove(this, &LifeCounter::LifeChanged); }

void LifeCounter::Set() {
  if (!label || !ItemManager::HasInstance()) return;
  const auto wallet = ItemManager::Instance();
  currentLife = wallet->GetLife();
  if (wallet->HasInfiniteLife()) return label->Set("");
  const std::string total = showTotal ? "/" + std::to_string(ItemManager::CapOfLife()) : "";
  label->Set(std::to_string(currentLife) + total);
}

void LifeCounter::LifeChanged() {
  const int gained = ItemManager::Lifes - currentLife;
  if (gained == 0) return;
  if (gained > 0 && spawner && gameObject->IsActiveInTree()) {
    // Gaining 1 life sets 3, gaining 3 sets 6, and 5 or more are held at 10.
    spawner->maxLife = static_cast<float>(std::clamp(2 * gained, 3, 10));
    spawner->Spawn();
  }
  Set();
}

void EndlessLifeSign::OnEnabled() {
  Set(ItemManager::HasInstance() && ItemManager::Instance()->HasInfiniteLife() ? LifeTimer::INFINITY_SIGN : "");
}

void MaxLifeCounter::OnEnabled() { Set(std::to_string(ItemManager::CapOfLife())); }

void LifeHudSwitcher::OnLateFrame() {
  // Below full opacity the main display would still be seen through the panel, so it stays on
  // during the fade.
  QivExtensions::SafeSetActive(mainLifeHud, gameObject->Get<CanvasGroup>()->alpha < 1);
}

// No late frame follows once this is disabled, so the main display has to be brought back here.
void LifeHudSwitcher::OnDisabled() { QivExtensions::SafeSetActive(mainLifeHud, true); }
