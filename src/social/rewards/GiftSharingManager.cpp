/*
 * Switches the gift icon off on enabling while CanAwardGift returns false.
 */
#include "social/rewards/GiftSharingManager.h"

COMPONENT(GiftSharingIcon, Component) {}

void GiftSharingIcon::OnEnabled() { gameObject->SetActive(GiftSharingManager::Instance()->CanAwardGift()); }
