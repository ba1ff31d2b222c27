#pragma once

#include "economy/shop/DailySale.h"
#include "ui/buttons/ReadyButtons.h"

class LayoutItem;
class QivText;

// Leads from the map to the shop while a sale runs there. At other times its place in the column is free.
class SaleAdButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<SaleAdButton>& members);

  static constexpr float SALE_WEIGHTAGE = 75;  // not every visit shows the sale

  Ref<QivText> saleText;
  Ref<GameObject> content;

  void Set();
  void OnClick() override;

 protected:
  void OnEnabled() override;
  void OnFrame() override;

 private:
  void SetContentActive(bool on);

  DailySale::Sale shownSale;
};
