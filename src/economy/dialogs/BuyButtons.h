#pragma once

#include "core/helpers/QivPivot.h"
#include "ui/buttons/QivButtonBase.h"

// Opens the offer to refill the lives.
class BuyLifeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<BuyLifeButton>& members);

  QivPivot pivot = QivPivot::None;

  void OnClick() override;
};

// Opens the shop for gems.
class BuyDiamondButton : public QivButtonInteractable {
 public:
  static void Describe(Members<BuyDiamondButton>& members);

  void OnClick() override;
};
