/*
 * Fills a message dialog from its content and shows it. Initialize wakes the hidden object, sets
 * the texts, the buttons and the ways to close, and starts the tweener last, when everything is in
 * place. Each button reports to the inherited ButtonClicked, which raises the answer and closes.
 * Close leaves through the same tweener but raises nothing.
 */
#include "ui/dialogs/QivDialogUI.h"

#include "core/Constants.h"
#include "core/QivLog.h"
#include "core/helpers/QivExtensions.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "ui/buttons/Guidance.h"
#include "ui/dialogs/QivDialogButton.h"
#include "ui/panels/DisableQivEscape.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(QivDialogUI, AnsweringDialog) {
  FIELDS(canvas, buttonPrefab, titleTxt, descriptionTxt, closeButton, buttonParent, icon, overlayBtnCtrl,
         disableEscape);
  OPERATIONS(Close);
}

void QivDialogUI::Initialize(const Content& content) {
  Activate();
  closeButton->gameObject->SetActive(content.showCloseButton);
  disableEscape->SetEnabled(!content.showCloseButton);
  titleTxt->Set(content.title);
  descriptionTxt->Set(content.text);
  if (content.icon) icon->sprite = content.icon;
  for (const std::string& label : content.buttonsText) {
    // Empty labels make no button: "Yes", "", "No" gives two.
    if (!label.empty()) AddButton(label);
  }
  if (overlayBtnCtrl) overlayBtnCtrl->Reset();
  tweener->showEffect = content.showEffect;
  if (content.pivot != QivPivot::None) gameObject->SetPivot(QivExtensions::ToVector2(content.pivot));
  if (canvas) canvas->order = Constants::Levels::IsGame() ? 16 : 14;
  // Like showEffect above, this has to be set before Show, which starts the appearance.
  tweener->ReportToFrostOverlay = content.showSnowFlake;
  tweener->Show();
}

void QivDialogUI::AddButton(const std::string& label) {
  GameObject* button = GameObject::Copy(*buttonPrefab->gameObject, buttonParent.Get());
  // The copy is switched on explicitly, so the prefab object itself can be kept inactive.
  button->SetActive(true);
  QivLog::Dbg("QivDialogUI. Setting button text:" + label);
  button->Get<QivDialogButton>()->Set(label, {this, &QivDialogUI::ButtonClicked});
}

void QivDialogUI::Close() {
  if (tweener) tweener->CloseDestroy();
}

void QivDialogUI::ShowOverlayButton(Ref<GameObject> position, Action<> onClick, bool reverse) {
  if (overlayBtnCtrl) overlayBtnCtrl->Show(position, onClick, reverse);
}
