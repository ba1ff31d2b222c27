#pragma once

#include "core/QivUpdateManager.h"

class ProgressBar_Controller;
class QivText;
class RichText;

// How many of the bonanza's coins the player has got. It leads on to the newest level.
class CoinBonanzaPopUp : public QivUpdater {
 public:
  static void Describe(Members<CoinBonanzaPopUp>& members);

  Ref<RichText> progressText;
  Ref<ProgressBar_Controller> progressBarController;
  Ref<QivText> timerText;

  void Show();
  void Close();
  void ClosePopUp();  // without the play dialog
  void OnPlayBtnClick() { Close(); }

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;
  void CloseThen(const Action<>& then);

  bool closing = false;
};
