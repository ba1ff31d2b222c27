/*
 * Writes the boost counts of a product into four texts whenever the object is enabled. The product
 * id comes from the InAppItem on the same object, which must be there.
 */
#include "economy/shop/BundleContents.h"

#include "engine/world/GameObject.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/InAppItem.h"
#include "ui/texts/QivText.h"

COMPONENT(BundleContents, Component) { FIELDS(bomb, colorful, fireball, snake); }

void BundleContents::OnEnabled() {
  const auto contents = BillingManager::GetOrigRewardNumber(gameObject->Get<InAppItem>()->productId);
  bomb->Set(std::to_string(contents->Bomb));
  colorful->Set(std::to_string(contents->Colorful));
  fireball->Set(std::to_string(contents->Fireball));
  snake->Set(std::to_string(contents->Snake));
}
