/*
 * Prepares the picture of a boost whenever it is enabled: it can hide the object while the boost
 * is locked, and set its icon. With AppConfig::TEST no boost counts as locked.
 */
#include "economy/boosts/BoostItem.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "engine/ui/Image.h"
#include "ui/lookups/SpriteLoader.h"

COMPONENT(BoostItem, Component) { FIELDS(me, unlockedOnly, setMyIcon); }

void BoostItem::OnEnabled() {
  const bool isLocked = !AppConfig::TEST && !UnlockManager::Instance()->IsUnlocked(me);
  if (unlockedOnly && isLocked) gameObject->SetActive(false);
  if (setMyIcon) gameObject->Get<Image>()->sprite = SpriteLoader::Instance()->GetBoostIconSprite(me);
}
