/*
 * Moves the lower edge of its object, each time it is enabled, to a height looked up by the coin
 * pack that BuyDialog names.
 */
#include "monetization/store/SetItemPosition.h"

#include "engine/world/GameObject.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"

COMPONENT(SetItemPosition, Component) {}

float SetItemPosition::GetY() {
  const Dictionary<std::string, float> heights{
      {ProductIds::GOLD_S, 262}, {ProductIds::GOLD_M, 262}, {ProductIds::GOLD_L, 75}, {ProductIds::GOLD_XXL, -340}};
  // A pack outside the table gets -110.
  return heights.Get(BuyDialog::GetProbableGoldSku(), -110);
}

void SetItemPosition::OnEnabled() { gameObject->SetOffsetMin({gameObject->OffsetMin().x, GetY()}); }
