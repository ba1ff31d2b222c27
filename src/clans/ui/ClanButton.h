#pragma once

#include "ui/buttons/QivButtonBase.h"

enum class TABS;

// The clans' tab. It decides what their page shows each time the footer moves there.
class ClanButton : public QivButtonBase {
 public:
  static void Describe(Members<ClanButton>& members);

  Ref<GameObject> alertIcon;

  void OnClick() override {}  // its page clicks when it opens
  void EnableAlertIcon(bool on);
  void Destroy();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnScreenCloseBegin(TABS tab);
  void OnScreenChangeBegin(TABS tab);
  void OnScreenChanged(TABS tab);
  void Show();
  void ShowPage();
  void Close();
  void ShowMyClan();
  void OnMembershipTold();
  void OnInternetAvailable();
  Task<> ShowPageAgain();
  static void ShowClanMessagePopUp(bool IsClanUnlock);

  bool IsClanTabVisited = false;  // and not yet left
};
