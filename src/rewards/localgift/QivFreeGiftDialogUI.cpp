/*
 * Runs the dialog that covers the wait for the free gift. Initialize lays it out by whether
 * PlayGiftManager still lets the wait be skipped, and a rewarded video then skips it. OnGiftReady
 * closes the dialog and hands over to LocalGiftUI, which opens the boxes.
 */
#include "rewards/localgift/QivFreeGiftDialogUI.h"

#include "core/QivLog.h"
#include "engine/ui/Image.h"
#include "engine/world/GameObject.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/localgift/LocalGiftUI.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(QivFreeGiftDialogUI, Component) {
  FIELDS(titleTxt, descriptionTxt, orTxt, watchAdTxt, icon, skipAdButtonParent, watchVideoTextParent, closeButton,
         buttonPanel, watchVideoHeader);
  OPERATIONS(ButtonClicked, OnClick_SkipAdButton);
}

void QivFreeGiftDialogUI::OnCreated() {
  // Initialize needs the tweener and switches the object on again itself.
  tweener = gameObject->Get<PlaneTweener>();
  gameObject->SetActive(false);
}

void QivFreeGiftDialogUI::Initialize() {
  // Once the wait can't be skipped, the whole video offer goes and the close button takes its
  // place; the two never show together.
  const bool isSkipped = !PlayGiftManager::Instance()->IsWaitSkippable();
  for (const auto& part : {watchVideoHeader, buttonPanel, skipAdButtonParent, watchVideoTextParent}) {
    part->SetActive(!isSkipped);
  }
  orTxt->gameObject->SetActive(!isSkipped);
  watchAdTxt->gameObject->SetActive(!isSkipped);
  closeButton->SetActive(isSkipped);
  gameObject->SetActive(true);
  titleTxt->Set(TextStrings::Get(Localization::ID_TREASURE));
  if (icon && SpriteLoader::HasInstance()) icon->sprite = SpriteLoader::Instance()->others.giftBox;
  tweener->Show();
}

void QivFreeGiftDialogUI::ButtonClicked(const std::string& text) {
  QivLog::Dbg("QivDialogUI. Button clicked:" + text);
  tweener->Close();
}

void QivFreeGiftDialogUI::OnClick_SkipAdButton() {
  if (!VideoOffer::CanStart()) return;
  // The prize is empty because the shorter wait is the reward. The dialog stays open here;
  // OnGiftReady closes it.
  const auto claim = []() -> OwedGifts::Prize {
    PlayGiftManager::Instance()->SkipWait();
    return {};
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("FreeGiftRewardVideo"), claim);
}

void QivFreeGiftDialogUI::OnGiftReady() {
  // Does nothing while the dialog isn't shown. The boxes are left to the callback of Close, which
  // holds its own reference to the gift's owner.
  if (tweener->IsShow()) tweener->Close([gift = localGiftUI] { gift->AwardGift(0.3f); });
}
