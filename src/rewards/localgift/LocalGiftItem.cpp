/*
 * Works out on each enabling whether the free gift is ready, and chooses between the sign's two
 * pictures.
 */
#include "rewards/localgift/LocalGiftItem.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "rewards/PlayGiftManager.h"

COMPONENT(LocalGiftItem, Component) { FIELDS(image, fallbackIcon, animation); }

void LocalGiftItem::OnEnabled() {
  gameObject->SetActive(false);
  // TEST skips both conditions; otherwise the level must be reached and the gift available.
  isGiftReady = AppConfig::TEST || (UnlockManager::MaxLevelUnlocked() >= UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL() &&
                                    PlayGiftManager::Instance()->IsAvailable());
  image->SetEnabled(isGiftReady);
  animation->SetEnabled(isGiftReady);
  fallbackIcon->SetEnabled(!isGiftReady);
}
