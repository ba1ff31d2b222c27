#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
class Sprite;
enum class BoostType;

// A pack of boosts in the dialog. Larger ones are cheaper.
class BuyBoostItemUI : public QivButtonInteractable {
 public:
  static void Describe(Members<BuyBoostItemUI>& members);

  Ref<Image> icon;
  Ref<QivText> counterText, costText;
  Ref<GameObject> gem;  // before a price
  int count = 1;
  int myPrice = 0;  // in gems

  void Set(const Ref<Sprite>& picture, int perItemCost, BoostType boostType);
  bool IsFree(BoostType boostType) const;
  static int GetCost(int perItemCost, int count);
  void OnClick() override;
};
