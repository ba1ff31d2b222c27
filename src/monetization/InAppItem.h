#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;

// A product of the store as a button in the shop.
class InAppItem : public QivButtonInteractable {
 public:
  static void Describe(Members<InAppItem>& members);
  InAppItem() { time = 4; }

  std::string productId;
  Ref<QivText> price, count;
  Ref<Image> icon;

  void SetBillingId(const std::string& id);
  void Refresh();
  void OnClick() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};
