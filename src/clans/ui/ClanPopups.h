#pragma once

#include "engine/world/Component.h"

class Image;
class PlayerText;
class QivText;
class SkeletonView;
struct ClanInfo;

// The heroine shows newcomers round.
void DressClanGuide(const Ref<SkeletonView>& guide);

// On the two overlays that lead to the clans: the hint at their tab, and the introduction.
class ClanTutorialPopup : public Component {
 public:
  static void Describe(Members<ClanTutorialPopup>& members);

  Ref<SkeletonView> guide;
  Ref<GameObject> fastCloseBtn;  // for testers
  Ref<GameObject> pointer;       // stays on the clans' tab

  void ImitateClanButton();
  void TapOnTutorial();
  void JoinClan();
  void OnClickFastClose();

 private:
  void OnStarted() override;
  void OnLateFrame() override;
};

// Says why the clans' page has nothing else to show.
class ClanMessageInfoPopup : public Component {
 public:
  static void Describe(Members<ClanMessageInfoPopup>& members);

  Ref<QivText> ClanMessagePopupText;

  void UpdateMessage(const std::string& message);
  void PlayLevel();
  void Close();
};

// Asks before the player leaves his clan. It takes no taps while the backend is at it.
class LeaveClanPopUp : public Component {
 public:
  static void Describe(Members<LeaveClanPopUp>& members);

  Ref<GameObject> clanDeleteTextObject;  // for the last member

  void Show(int memberCount);
  void LeaveClan();
  void Close();

 private:
  void EnableTouch() { touchDisabled = false; }
  void ClosePopUp();

  bool touchDisabled = false;
};

// The same before he leaves it for another one. Nothing in the game opens it yet.
class SwitchClanPopUp : public Component {
 public:
  static void Describe(Members<SwitchClanPopUp>& members);

  Ref<PlayerText> myClanNameTxt, newClanNameTxt;
  Ref<Image> myClanIcon, newClanIcon;

  void Show(const Shared<ClanInfo>& otherClan);
  void SwitchClan();
  void Close();

 private:
  void EnableTouch() { touchDisabled = false; }
  void OnJoinedClan();
  void ClosePopUp();

  bool touchDisabled = false;
  Shared<ClanInfo> newClanInfo;
};
