#pragma once

#include "core/QivSingleton.h"
#include "ui/buttons/QivButtonBase.h"

class PlaneTweener;

// Tells the player that something needs the network. There is one at a time; screens that can't do without the network
// take it onto their own page.
class InternetWarningPopup : public QivSingletonSafe<InternetWarningPopup> {
 public:
  static void Describe(Members<InternetWarningPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivButtonInteractable> closeBtn;
  Ref<GameObject> okayBtn;
  Ref<GameObject> originalparent;

  void Show(bool immediate = false);
  void Close(bool immediate = false);
  void Okay();
  // Back to where it was first shown, with its close button.
  void Reset();
  void DisableClose();
  void SetParent(const Ref<GameObject>& newParent);

 private:
  void OnEnabled() override;
  void CloseAnimated() { Close(); }
  Task<> AskForNetwork();
};

// Stands beside offers that need a video while there is no network.
class NoInternetButton : public QivButtonInteractable {
 public:
  static void Describe(Members<NoInternetButton>& members);

  Ref<GameObject> parent;  // of the warning, away from the map and the levels

  void Show() { gameObject->SetActive(true); }
  void Hide() { gameObject->SetActive(false); }
  void ShowWhileOffline();
  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  Ref<GameObject> WarningParent() const;
};

// The same warning without a button or a report, for a screen that opens and closes it itself.
class NoInternetPopUp : public Component {
 public:
  static void Describe(Members<NoInternetPopUp>& members);

  void Show();
};
