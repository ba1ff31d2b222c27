#pragma once

#include "ui/buttons/QivButtonBase.h"

class QivText;
class SetBorder;

// The player's photo and level. A tap asks for what the friends' leaderboard needs.
class MyPhotoButton : public QivButtonInteractable {
 public:
  static void Describe(Members<MyPhotoButton>& members);

  Ref<QivText> maxLevelText;  // the one below it unless another is named

  void DownloadMyImage();
  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Shows the player's photo in place of its own picture while they are logged in.
class MyPhotoImage : public Component {
 public:
  static void Describe(Members<MyPhotoImage>& members);

  bool onlyFbPhoto = false;
  float borderFB = -10, borderGuest = -10;
  Ref<SetBorder> borderCtrl;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
};
