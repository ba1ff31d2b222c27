#pragma once

#include "ui/buttons/QivButtonBase.h"

// Apple wants players to be able to ask for what they have bought before. Elsewhere the button is gone.
class RestoreButtonIos : public QivButtonInteractable {
 public:
  static void Describe(Members<RestoreButtonIos>& members);
  void OnClick() override;

 private:
  void OnCreated() override;
};
