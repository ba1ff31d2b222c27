#include "monetization/ads/NoAdsObjectOnly.h"

#include "monetization/ads/AdvManager.h"

COMPONENT(NoAdsObjectOnly, Component) { members("disableOnly", &NoAdsObjectOnly::disableOnly); }

void NoAdsObjectOnly::CheckForNoAds() {
  if (AdvManager::Instance()->CanShowAds()) return;
  if (disableOnly) return gameObject->SetActive(false);
  gameObject->Destroy();
}
