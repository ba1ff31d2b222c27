#pragma once

#include "core/QivSingleton.h"
#include "monetization/offers/PackType.h"
#include "ui/dialogs/QivDialogUI.h"

class QivBuyDialogUI;
class QivExitDialogUI;
class QivPackDialogUI;
struct Currency;

// Opens all dialogs. The generic one is made for each question; of the exit, buy and pack dialogs there is one each,
// made when it is asked for:
//   QivDialog::Instance()->ShowExitDialogUI([](const Ref<QivExitDialogUI>& dialog) {
//     QivDialog::Instance()->ShowExitDialog({.text = ..., .button1Text = yes, .button2Text = no});
//     dialog->SubscribeClosed([](const std::string& label) { ... });
//   });
// Whoever wants the answer subscribes after the dialog was filled in, because that drops all who did before.
class QivDialog : public QivSingletonSafe<QivDialog> {
 public:
  static void Describe(Members<QivDialog>& members);

  static constexpr const char* QIVPACKDIALOG_UI = "QivPackDialogUI[Off]";
  static constexpr const char* QIVBUYDIALOG_UI = "QivBuyDialogUI[Off]";
  static constexpr const char* QIVEXITDIALOG_UI = "QivExitDialogUI[Off]";

  // The dialog's text and the label that was pressed; of an exit dialog twice the label.
  static inline Static<Event<const std::string&, const std::string&>> Closed;

  Ref<QivDialogUI> dialogUIPrefab;
  Ref<QivExitDialogUI> dialogExitPrefab;  // these three are open, or none
  Ref<QivBuyDialogUI> dialogBuyUIPrefab;
  Ref<QivPackDialogUI> dialogPackUIPrefab;
  Ref<GameObject> exitdialogUIParent, buydialogUIParent, packdialogUIParent;

  Ref<QivDialogUI> Show(const QivDialogUI::Content& content);
  Ref<QivDialogUI> Show(const std::string& text, const std::string& title = {},
                        const List<std::string>& buttonsText = {}, bool showClose = true) {
    return Show({.title = title, .text = text, .showCloseButton = showClose, .buttonsText = buttonsText});
  }

  struct ExitQuestion {
    std::string text = {}, title = {}, button1Text = {}, button2Text = {};
    TweenMe::ShowEffect showEffect = TweenMe::ShowEffect::Scale0to1;
    QivPivot pivot = QivPivot::None;
    bool isGameQuitPanel = false;
    // Counts down behind the text, then answers by itself.
    bool autoClose = false;
    float duration = 0;  // seconds
    std::string pressedButtonText = {};
  };
  void ShowExitDialogUI(const Action<Ref<QivExitDialogUI>>& OnQivExitDialogUILoaded);
  void ShowExitDialog(const ExitQuestion& question);

  void ShowBuyDialogUI(const Action<Ref<QivBuyDialogUI>>& OnBuyDialogUILoaded);
  void ShowBuyDialog(const Ref<Sprite>& icon, const std::string& title, const std::string& description,
                     const std::string& price, const std::string& bonusCoin = {}, bool showRibbon = false,
                     QivPivot pivot = QivPivot::None);

  void ShowPackDialogUI(const Action<Ref<QivPackDialogUI>>& OnPackDialogUILoaded);
  void ShowPackDialog(PackType theme, const Currency& toReward, const std::string& buttonsText,
                      QivPivot pivot = QivPivot::None);

 private:
  void OnExitPopUPClose(const std::string& text) { Closed->Raise(text, text); }
};
