/*
 * Fills the purchase dialog with a product's texts, price and icon, and then shows it. Initialize
 * can run again on the same dialog, so it resets what the last use left.
 */
#include "monetization/store/QivBuyDialogUI.h"

#include "core/helpers/QivExtensions.h"
#include "engine/ui/Image.h"
#include "engine/world/GameObject.h"
#include "ui/audio/BaseManager.h"
#include "ui/dialogs/QivDialogButton.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(QivBuyDialogUI, AnsweringDialog) {
  FIELDS(titleText, descriptionText, icon, buyButton, bonusCoinTxt, ribbon);
  OPERATIONS(ClosePressed);
}

void QivBuyDialogUI::Initialize(const Ref<Sprite>& newIcon, const std::string& title, const std::string& description,
                                const std::string& price, const std::string& bonusCoin, bool isCoinSaleDialog,
                                QivPivot pivot) {
  Activate();
  // Listeners of an earlier showing must not hear of this one's closing.
  Closed.Clear();
  // Without a new icon the present one stays.
  if (newIcon) icon->sprite = newIcon;
  titleText->Set(title);
  descriptionText->Set(description);
  buyButton->Set(price, {this, &QivBuyDialogUI::ButtonClicked});
  bonusCoinTxt->Set(bonusCoin);
  ribbon->SetActive(isCoinSaleDialog);
  // None leaves the pivot as it is.
  if (pivot != QivPivot::None) gameObject->SetPivot(QivExtensions::ToVector2(pivot));
  if (isCoinSaleDialog) BaseManager::PlayClip(&BaseManager::SFXUI::coinSalePopUp);
  tweener->Show();
}
