/*
 * Asks the billing manager to restore earlier purchases on a click, and destroys its own object at
 * creation wherever the platform isn't iOS.
 */
#include "monetization/store/RestoreButtonIos.h"

#include "engine/app/Platform.h"
#include "engine/world/GameObject.h"
#include "monetization/store/BillingManager.h"

COMPONENT(RestoreButtonIos, QivButtonInteractable) {}

void RestoreButtonIos::OnCreated() {
  QivButtonInteractable::OnCreated();
  if (!Platform::IsIos()) gameObject->Destroy();
}

void RestoreButtonIos::OnClick() {
  QivButtonInteractable::OnClick();
  BillingManager::Instance()->RestorePurchases();
}
