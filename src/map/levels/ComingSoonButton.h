#pragma once

#include "ui/buttons/QivButtonBase.h"

// Thanks the player who has come to the end of the map.
class ComingSoonButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ComingSoonButton>& members);
  void OnClick() override;
  static void ShowComingSoonDialog();
};
