#pragma once

#include "ui/buttons/QivButtonBase.h"

class NoInternetButton;

// Offers more shots when few are left, once in a level.
class ExtraShotsButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ExtraShotsButton>& members);

  int minBubbleTrigger = 6;
  bool rewardTaken = false;

  void Show();
  void Hide();
  void Reset();  // for the next level
  bool IsActive() const;

 protected:
  virtual bool CanShowFreeButton() const;
};

// Ten for gems.
class AddTenBubbles : public ExtraShotsButton {
 public:
  static void Describe(Members<AddTenBubbles>& members);
  void OnClick() override;

 private:
  bool CanShowFreeButton() const override;
};

// Three for a video.
class AddThreeBubbles : public ExtraShotsButton {
 public:
  static void Describe(Members<AddThreeBubbles>& members);

  Ref<NoInternetButton> noInternetButton;

  void CheckForNoInternet();
  void OnClick() override;

 private:
  void OnEnabled() override;
  bool CanShowFreeButton() const override;
};

// Asks before the video for three.
class AddThreeBubblesPopUp : public Component {
 public:
  static void Describe(Members<AddThreeBubblesPopUp>& members);

  void Show();
  void OnClick();
  void Close();

 private:
  void OnEnabled() override { Show(); }
};

// Asks the two after each shot.
class InGameBoostUpManager : public Component {
 public:
  static void Describe(Members<InGameBoostUpManager>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void CheckForAddingFloaterBubbles();
};
