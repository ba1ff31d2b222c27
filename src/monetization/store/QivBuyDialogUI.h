#pragma once

#include "core/helpers/QivPivot.h"
#include "ui/dialogs/AnsweringDialog.h"

class Image;
class QivDialogButton;
class QivText;
class Sprite;

// One product of the store. Its buy button carries the price, which is the answer of those who buy.
class QivBuyDialogUI : public AnsweringDialog {
 public:
  static void Describe(Members<QivBuyDialogUI>& members);

  Ref<QivText> titleText, descriptionText;
  Ref<Image> icon;
  Ref<QivDialogButton> buyButton;
  Ref<QivText> bonusCoinTxt;
  Ref<GameObject> ribbon;  // of a sale

  // Whoever waited for the answer of an earlier showing hears no more.
  void Initialize(const Ref<Sprite>& icon, const std::string& title, const std::string& description,
                  const std::string& price, const std::string& bonusCoin, bool isCoinSaleDialog, QivPivot pivot);
  void ClosePressed() { ButtonClicked({}); }
};
