#pragma once

#include "engine/world/Component.h"

class QivText;

// Sells ten shots in the middle of a level.
class AddTenBubblesPopUp : public Component {
 public:
  static void Describe(Members<AddTenBubblesPopUp>& members);

  int price = 1200;
  Ref<QivText> priceTextGreen, priceTextRed;  // the second for those who can't pay it

  void Show();
  void OnClick();
  void Close();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void GiveShots();
};
