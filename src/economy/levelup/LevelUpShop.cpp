/*
 * Chooses the product by the dollars spent so far, before the base class is enabled with it.
 */
#include "economy/levelup/LevelUpShop.h"

#include "analytics/LocalAnalytics.h"
#include "monetization/store/BillingManager.h"

COMPONENT(LevelUpShop, InAppItem) {}

void LevelUpShop::OnEnabled() {
  using Ids = BillingManager::Ids;
  const int64_t spent = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  // 0 gives LEVELUP_1, 10 is still LEVELUP_2, and 11 gives LEVELUP_5.
  productId = spent == 0 ? Ids::LEVELUP_1 : spent > 10 ? Ids::LEVELUP_5 : Ids::LEVELUP_2;
  InAppItem::OnEnabled();
}
