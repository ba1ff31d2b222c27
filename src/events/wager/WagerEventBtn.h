#pragma once

#include "ui/buttons/QivButtonBase.h"

class UnicodeManualText;

// The wager's button on the map, with the time that is left. It is there exactly while the event runs.
class WagerEventBtn : public QivButtonInteractable {
 public:
  static void Describe(Members<WagerEventBtn>& members);

  Ref<UnicodeManualText> timerText;

  void ShowBtn();
  void OnClick() override;

 protected:
  void OnEnabled() override;

 private:
  void OnFixedStep() override;
};
