#pragma once

#include "core/QivSingleton.h"

class Button;
class ChatUI;
class ClanCreateUI;
class ClanInfoUI;
class ClanMessageInfoPopup;
class ClanOptionsHandler;
class PlaneTweener;
struct ClanInfo;

// Makes and opens every screen of the clans' page. Chat, options, message and tutorial are made once and kept; the
// others are made for each opening. It stands beside the pages, which are inactive unless they show. Nothing in the
// game calls ShowClanSwitchPopUp yet.
class ClanUIController : public QivSingletonScene<ClanUIController> {
 public:
  static void Describe(Members<ClanUIController>& members);

  Ref<GameObject> uiParent, tutorialParent;
  Ref<GameObject> noNetworkVeil;  // hides what the last visit has left on the page
  Ref<Button> ClanButton;         // the tab
  Ref<ClanCreateUI> clanCreateUI;
  Ref<ClanInfoUI> clanInfoUI;  // the one opened last

  void ClickOnClanButton();
  // The hint at the tab; after it comes the introduction, and after that the options with their tour.
  static bool ShowTutorialIfDue();
  void ShowTutorial();
  void HideTutorial();
  void TapOnTutorial();
  void ShowTutorialPopup();
  void HideTutorialPopup();
  // The player has a clan after all.
  void DropTutorialPopup();

  void ShowMessagePopup(const std::string& message);
  void HideMessagePopup();
  // The game's warning, on the page and without its close button.
  void ShowNoInternetPopup();
  void HideNoInternetPopup();

  void ShowChatUI();
  void HideChatUI();
  bool IsChatOpen() const;
  bool IsChatOpenFor(const std::string& clanId) const;
  // Another account may see none of it.
  void ForgetClan();
  void DeleteMessageFromChat(const std::string& messageId);
  void ShowClanOptionsUI();
  void HideClanOptionsUI();
  void ShowPickerUI();
  // A fresh chat takes the place of the options, unless the player has to wait.
  void ShowJoinedClan();
  void OnClanCreatedSuccessfully(const Shared<ClanInfo>& clan);

  void ShowClanInfoUI(const Shared<ClanInfo>& clan);
  void ShowClanLeavePopUp(int memberCount);
  void ShowClanSwitchPopUp(const Shared<ClanInfo>& otherClan);
  void ShowClanEditPopUp(const Shared<ClanInfo>& clan);
  void ShowClanIconSelectPopUp(const Action<int>& onChosen);
  // Something that was made for one opening lies over chat and options.
  bool IsPageCovered() const;
  // It doesn't wait for the player's next visit.
  void DestroyPassingScreens();

 private:
  static constexpr const char* TapOnStart = "Clan_FTUT_Start";

  void OnEnabled() override;
  void OnDisabled() override;
  void UpdateAvtaarName(const std::string& name);
  void UpdateAvtaarImage(int avatarId);
  template <class Screen>
  Ref<Screen> MakePassing(const char* name);

  Ref<PlaneTweener> ButtonTutorialObj, TutorialObj;
  Ref<::ClanMessageInfoPopup> ClanMessageInfoPopup;
  Ref<::ChatUI> ChatUI;
  Ref<ClanOptionsHandler> clanOptionsHandler;
  bool CanOpenJoinClan = false;  // else the options stay at the tab that the player chose
  List<Ref<GameObject>> passingScreens;
};
