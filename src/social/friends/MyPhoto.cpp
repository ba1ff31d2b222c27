#include "social/friends/MyPhoto.h"

#include "backend/QivasLogin.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivStringLib.h"
#include "engine/ui/Image.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/network/FacebookManager.h"
#include "ui/placement/SetBorder.h"
#include "ui/texts/QivText.h"

COMPONENT(MyPhotoButton, QivButtonInteractable) { FIELDS(maxLevelText); }

void MyPhotoButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  QivasLBCanvas::DataRefreshed->AddOnce(this, &MyPhotoButton::DownloadMyImage);
  DownloadMyImage();
  if (!maxLevelText) maxLevelText = gameObject->GetBelow<QivText>(Search::InactiveToo);
  maxLevelText->Set(QivStringLib::getNumberString(UnlockManager::MaxLevelUnlocked(), true));
}

void MyPhotoButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  QivasLBCanvas::DataRefreshed->Remove(this, &MyPhotoButton::DownloadMyImage);
}

void MyPhotoButton::DownloadMyImage() { gameObject->Get<Image>()->overrideSprite = QivasLBCanvas::MyPhotoSprite(); }

void MyPhotoButton::OnClick() {
  QivButtonInteractable::OnClick();
  const auto facebook = FacebookManager::Instance();
  if (!facebook->IsLoggedIn()) {
    facebook->Login();
  } else if (!facebook->HasGrantedFriendsPermissions()) {
    facebook->LoginWithFriendsPermission();
  }
  DownloadMyImage();
}

COMPONENT(MyPhotoImage, Component) { FIELDS(onlyFbPhoto, borderFB, borderGuest, borderCtrl); }

void MyPhotoImage::OnEnabled() {
  QivasLBCanvas::DataRefreshed->AddOnce(this, &MyPhotoImage::Refresh);
  QivasLogin::OnQivasLogin->AddOnce(this, &MyPhotoImage::Refresh);
  Refresh();
}

void MyPhotoImage::OnDisabled() {
  QivasLBCanvas::DataRefreshed->Remove(this, &MyPhotoImage::Refresh);
  QivasLogin::OnQivasLogin->Remove(this, &MyPhotoImage::Refresh);
}

void MyPhotoImage::Refresh() {
  const Ref<Sprite> mine = QivasLBCanvas::MyPhotoSprite();
  const bool shows =
      mine && QivasLogin::Instance()->IsAuthLoggedIn() && (!onlyFbPhoto || QivasLBCanvas::Instance()->IsFbPhoto);
  gameObject->Get<Image>()->overrideSprite = shows ? mine : nullptr;
  if (borderCtrl) borderCtrl->SetNewBorder(shows ? borderFB : borderGuest);
}
