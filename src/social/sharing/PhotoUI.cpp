/*
 * Leads from a request to share to the share sheet. Show either goes straight to ShareNow or
 * starts Capture; from there the screenshot's event leads to OnCaptured, a tween to AfterFlash,
 * and the permission's callback to ShareNow. isCapturing spans the wait for the screenshot.
 * tweenId holds whichever of the two delays is running, so that Close and OnDisabled can stop it.
 */
#include "social/sharing/PhotoUI.h"

#include "core/QivLibSetting.h"
#include "core/device/QivScreenshot.h"
#include "core/helpers/QivRandom.h"
#include "engine/picture/Picture.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "services/Services.h"
#include "services/links/ShareSheet.h"
#include "social/Communicator.h"
#include "social/sharing/QivPermissionRequester.h"
#include "social/sharing/QivSocialShareUtility.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(PhotoUI, Component) {
  FIELDS(myImageToShow, myTweener, blackBground, screenshotItems, initialScale, scaleTweenTime);
  OPERATIONS(Close, ShareNow);
}

void PhotoUI::OnStarted() {
  blackBground->gameObject->SetActive(false);
  myTweener->gameObject->SetActive(false);
  Scenes::ActiveChanged->AddOnce(this, &PhotoUI::OnSceneChanged);
}

void PhotoUI::OnDisabled() {
  Scenes::ActiveChanged->Remove(this, &PhotoUI::OnSceneChanged);
  Tween::Cancel(tweenId);
}

void PhotoUI::OnSceneChanged(const Scene&) {
  if (IsShowing()) Close();
}

bool PhotoUI::IsShowing() const { return myTweener->gameObject->IsActiveInTree(); }

void PhotoUI::Show(bool withPhoto, bool /*fbShare*/) {
  if (isCapturing) return;
  canSharePhoto = withPhoto;
  const auto permissions = QivPermissionRequester::Instance();
  // Both answers of the requester are false at present, so Show goes on to ShareNow even with
  // withPhoto set.
  if (withPhoto && (permissions->HasExtPermission() || permissions->CanPromptForExtPermission(true))) return Capture();
  ShareNow();
}

void PhotoUI::Capture() {
  isCapturing = true;
  // Listen before Capture is called, or a screenshot that is ready at once would be missed.
  QivScreenshot::Instance()->ScreenshotCompleted.AddOnce(this, &PhotoUI::OnCaptured);
  screenshotItems->SetActive(true);
  QivScreenshot::Instance()->Capture();
}

void PhotoUI::OnCaptured(Texture* photo) {
  QivScreenshot::Instance()->ScreenshotCompleted.Remove(this, &PhotoUI::OnCaptured);
  screenshotItems->SetActive(false);
  isCapturing = false;
  // isCapturing is already cleared here, so a failed capture doesn't block the next Show.
  if (!photo) return;
  DropPhoto();
  myImageToShow->texture = prevTex = photo;

  GameObject* frame = myImageToShow->gameObject->Parent();
  frame->SetLocalScale(initialScale);
  BaseManager::PlayClip(&BaseManager::SFXUI::cameraClicked);
  // With the defaults the frame shrinks from 2.2 to 1 in 0.9 seconds and AfterFlash follows 0.15
  // seconds later, 1.05 seconds after the photo came.
  tweenId = Tween::Scale(frame, {1, 1, 1}, scaleTweenTime).Ease(scaleEase).OnComplete([self = Ref(this)] {
    self->tweenId = Tween::Call(0.15f, {self.Get(), &PhotoUI::AfterFlash}, self->gameObject);
  });
  myTweener->Show();
}

void PhotoUI::AfterFlash() {
  myImageToShow->gameObject->Parent()->SetLocalScale(1);
  blackBground->gameObject->SetActive(true);
  QivPermissionRequester::Instance()->RequestExtPermForPhoto({this, &PhotoUI::ShareNow});
}

void PhotoUI::ShareNow() {
  const std::string text = Communicator::GetSharingText();
  if (const auto sheet = Service<ShareSheet>::Get()) sheet->CopyToClipboard(text);
  QivLog::Dbg("(todel): Sharing Text: " + text);
  QivSocialShareUtility::ShareMedia(Communicator::GAME_NAME, text, nullptr, false);
}

void PhotoUI::Close() {
  Tween::Cancel(tweenId);  // else the dark would come after the panel has gone, and stay
  // The photo and the dark stay until the tweener calls back; this panel may be gone by then,
  // hence the check of self.
  myTweener->Close([self = Ref(this)] {
    if (!self) return;
    self->blackBground->gameObject->SetActive(false);
    self->DropPhoto();
  });
}

void PhotoUI::DropPhoto() {
  if (prevTex) prevTex->DestroyNow();
}

COMPONENT(ScreenshotBanner, Component) { FIELDS(plain, badges); }

void ScreenshotBanner::OnEnabled() {
  const bool isPlain = plain && QivLibSetting::IsAmazonUndergroundRuntime();
  gameObject->Get<Image>()->sprite = isPlain ? plain : QivRandom::pickRandom(badges);
}
