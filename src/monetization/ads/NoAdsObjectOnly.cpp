/*
 * Takes its object away when AdvManager shows no ads, checking both on creation and whenever the
 * object is enabled.
 */
#include "monetization/ads/NoAdsObjectOnly.h"

#include "monetization/ads/AdvManager.h"

COMPONENT(NoAdsObjectOnly, Component) { FIELDS(disableOnly); }

void NoAdsObjectOnly::CheckForNoAds() {
  if (AdvManager::Instance()->CanShowAds()) return;
  if (disableOnly) return gameObject->SetActive(false);
  gameObject->Destroy();
}
