#pragma once

#include "economy/shop/DailySale.h"
#include "map/hud/CancelAutoPlayButton.h"

class QivText;

// Leads from the map to the shop while a sale runs there. At other times another button takes its place.
class SaleAdButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<SaleAdButton>& members);

  static constexpr float SALE_WEIGHTAGE = 75;  // not every visit shows the sale

  Ref<QivText> saleText;
  Ref<GameObject> content;
  Ref<GameObject> backupButton, whatsNextBackupButton;

  void Set();
  void OnClick() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void Show(const Ref<GameObject>& face);

  void OnRoyaltyPurchase();

  DailySale::Sale shownSale;
};
