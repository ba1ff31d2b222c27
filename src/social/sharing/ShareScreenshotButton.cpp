/*
 * Turns a click into a call of PhotoUI::Show and picks the button's sign for the platform.
 * SetImage runs on creation and may be called again by derived buttons. OnClick reports the share,
 * closes an existing UnlockUI and asks PopupCanvas for the photo panel.
 */
#include "social/sharing/ShareScreenshotButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "engine/app/Platform.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "map/arrival/UnlockUI.h"
#include "popups/PopupCanvas.h"
#include "social/sharing/PhotoUI.h"
#include "social/sharing/QivPermissionRequester.h"

COMPONENT(ShareScreenshotButton, QivButtonInteractable) {
  FIELDS(imgToChange, ios, android, positioniOS, positionAndroid, shareTextOnly, sharePhotoOnlyIfPermission, fbShare);
}

void ShareScreenshotButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  SetImage();
}

void ShareScreenshotButton::SetImage() {
  const Ref<Sprite> sign = Platform::IsAndroid() ? android : Platform::IsIos() ? ios : Ref<Sprite>();
  // On other platforms there is no sign, and the image keeps the sprite and place it has.
  if (!imgToChange || !sign) return;
  imgToChange->sprite = sign;
  imgToChange->gameObject->SetAnchoredPosition(Platform::IsAndroid() ? positionAndroid : positioniOS);
}

void ShareScreenshotButton::OnClick() {
  QivButtonInteractable::OnClick();
  QivFirebaseAnalytics::SendShareHit(Scenes::Active().name, gameObject->Name());
  if (UnlockUI::HasInstance()) UnlockUI::Instance()->Close();
  // shareTextOnly wins over the permission flag; with both off a photo is asked for whatever the
  // permission.
  const bool withPhoto =
      !shareTextOnly && (!sharePhotoOnlyIfPermission || QivPermissionRequester::Instance()->HasExtPermission());
  PopupCanvas::Instance()->ShowPhotoUI(
      [withPhoto, fbShare = fbShare](Ref<PhotoUI> photo) { photo->Show(withPhoto, fbShare); });
}
