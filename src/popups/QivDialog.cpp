/*
 * Makes dialogs on request. The generic one is a fresh copy for each call, while the exit, buy and
 * pack dialogs are kept in a field and used again until they are doomed. These three take two
 * steps: the first method loads the dialog and hands it to a callback, and only then may the
 * matching second one fill it in, since it uses the field without a check. Answers of the generic
 * and the exit dialog are passed on through the shared Closed event.
 */
#include "popups/QivDialog.h"

#include "core/Constants.h"
#include "monetization/offers/QivPackDialogUI.h"
#include "monetization/store/QivBuyDialogUI.h"
#include "popups/PopupCanvas.h"
#include "popups/QivExitDialogUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(QivDialog, Component) { FIELDS(dialogUIPrefab, exitdialogUIParent, buydialogUIParent, packdialogUIParent); }

Ref<QivDialogUI> QivDialog::Show(const QivDialogUI::Content& content) {
  GameObject* made = GameObject::Copy(*dialogUIPrefab->gameObject, gameObject);
  made->SetActive(true);
  const Ref<QivDialogUI> dialog = made->Get<QivDialogUI>();
  dialog->Initialize(content);
  // The text is copied into the handler because the content is only a reference, and the answer
  // comes after this call has returned.
  dialog->Closed.Add([text = content.text](const std::string& label) { Closed->Raise(text, label); });
  return dialog;
}

namespace {

// A dialog that has just left is no longer there, although it is destroyed only at the end of the step.
template <class T>
void Load(Ref<T>& dialog, const char* name, const Ref<GameObject>& parent) {
  if (dialog && !dialog->gameObject->IsDoomed()) return;
  dialog = OpenPopup<T>(PopUpAssetLoader::GetQIVDialog(name), parent);
}

}  // namespace

void QivDialog::ShowExitDialogUI(const Action<Ref<QivExitDialogUI>>& OnQivExitDialogUILoaded) {
  Load(dialogExitPrefab, QIVEXITDIALOG_UI, exitdialogUIParent);
  // In a level it lies above the popup that asked for it.
  const Ref<GameObject> parent =
      Constants::Levels::IsGame() ? PopupCanvas::Instance()->noInternetParent : exitdialogUIParent;
  // The parent is set at each request and not just at loading, because a kept dialog may have been
  // opened outside a level last time and be wanted inside one now.
  dialogExitPrefab->gameObject->SetParent(parent.Get());
  OnQivExitDialogUILoaded(dialogExitPrefab);
}

void QivDialog::ShowExitDialog(const ExitQuestion& question) {
  dialogExitPrefab->Initialize(question);
  // The dialog is used again, so without the clearing those who asked an earlier question would
  // get this answer too.
  dialogExitPrefab->Closed.Clear();
  dialogExitPrefab->Closed.Add(this, &QivDialog::OnExitPopUPClose);
}

void QivDialog::ShowBuyDialogUI(const Action<Ref<QivBuyDialogUI>>& OnBuyDialogUILoaded) {
  Load(dialogBuyUIPrefab, QIVBUYDIALOG_UI, buydialogUIParent);
  OnBuyDialogUILoaded(dialogBuyUIPrefab);
}

void QivDialog::ShowBuyDialog(const Ref<Sprite>& icon, const std::string& title, const std::string& description,
                              const std::string& price, const std::string& bonusCoin, bool showRibbon, QivPivot pivot) {
  dialogBuyUIPrefab->Initialize(icon, title, description, price, bonusCoin, showRibbon, pivot);
}

void QivDialog::ShowPackDialogUI(const Action<Ref<QivPackDialogUI>>& OnPackDialogUILoaded) {
  Load(dialogPackUIPrefab, QIVPACKDIALOG_UI, packdialogUIParent);
  OnPackDialogUILoaded(dialogPackUIPrefab);
}

void QivDialog::ShowPackDialog(PackType theme, const Currency& toReward, const std::string& buttonsText,
                               QivPivot pivot) {
  dialogPackUIPrefab->InitializeBoost(theme, toReward, buttonsText, pivot);
}
