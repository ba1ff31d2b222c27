#pragma once

#include "core/QivSingleton.h"
#include "ui/buttons/QivButtonBase.h"

class NameChangeView;
class PlaneTweener;
class PlayerText;
class QivText;
class TournamentPopup;
class TourneyButton;
class TourneyMessageInfoPopup;
class TourneyRewardPopupView;
class TourneyWelcomPopupView;
enum class TABS;

// The footer's tournament page. It sits on an object that stays active, as do the popup manager and TournamentPopup:
// they also act while another tab is open.
class TourneyPage : public QivSingletonScene<TourneyPage> {
 public:
  static void Describe(Members<TourneyPage>& members);

  Ref<GameObject> tourneyPanel, unlockPanel;
  Ref<TournamentPopup> tourneyPopup;
  Ref<QivText> infoText;
  Ref<TourneyButton> tourneyButton;

  // For the arrival on the map.
  static bool ShowPrizeIfDue();
  static bool WelcomeIfDue();
  // For a prize that comes by itself. It pushes nothing aside, but then waits for the next arrival or for the tab.
  static void ShowPrizeIfMapIsFree();
  // Both change the tab first.
  static void ShowPrize();
  static void PlayNewestLevel();

  void ShowUI();
  void OpenTourneyPanel();
  void CheckAndOpenPage();

 private:
  void OnEnabled() override;
  void OnPageCloseBegin(TABS tab);
  void OnPageChangeBegin(TABS tab);
  void OnPageChange(TABS tab);
  void OnInternetAvailable();

  Task<> AskForBoards();
  void SayThatNoBoardsCame();

  bool IsTourneyTabVisited = false;
  bool hasSaidFailure = false;  // since the boards were asked for
};

class TourneyButton : public QivButtonBase {
 public:
  static void Describe(Members<TourneyButton>& members);

  Ref<TourneyPage> tourneyPage;

  void OnClick() override { Open(); }
  void Open();
  void CheckAndShowPopup() { tourneyPage->ShowUI(); }
};

// Makes the popups of the page when they are first needed, and keeps them. Nothing in the game calls ShowWelcomePopup
// yet.
class TourneyPopupManager : public QivSingletonScene<TourneyPopupManager> {
 public:
  using Opened = Action<Ref<GameObject>>;
  static void Describe(Members<TourneyPopupManager>& members);

  static constexpr const char* TOURNEY_AVATAR_POPUP = "AvtaarSelectionPopup[Off]";
  static constexpr const char* TOURNEY_HELP_POPUP = "HelpScreenUI[Off]";
  static constexpr const char* TOURNEY_REWARD_POPUP = "TourneyRewardPopup[On]";
  static constexpr const char* TOURNEY_WELCOME_POPUP = "TourneyWelcomePopUp[On]";

  Ref<GameObject> tourneyPopUpParent, parentObject;
  Ref<GameObject> noNetworkVeil;  // the warning brings none of its own
  Ref<PlayerText> PlayerName, PlayerNameGold;
  Ref<TournamentPopup> tourneyPopup;

  void ShowRewardPopup(const Opened& opened);
  // From then until DeleteRewardPopUp, leaving the tab collects what is in it.
  void ShowRewardsPopUp(const Ref<TourneyRewardPopupView>& view) { RewardPopupView = view; }
  void HideRewardsPopUp() { RewardPopupView = nullptr; }
  void DeleteRewardPopUp() { HideRewardsPopUp(); }
  void ShowHelpPopup(const Opened& opened);
  void HideHelpUI();
  void ShowAvtaarPopup(const Opened& opened);
  void ShowWelcomePopUp();
  // The same without counting as the welcome.
  void ShowWelcomePopup();
  void HideTourneyWelcomePopUp(bool destroyPopUp);
  // Says that the tournament cannot be reached, and leads back to the map.
  void ShowTourneyMessageUI();
  void ShowNameChangeUI();
  void UpdatePlayerName(const std::string& name);
  void ShowNoNetworkPopUp();
  void HideNoNetworkPopUp();
  void HideTourneyPopUps();

 private:
  Ref<NameChangeView> nameChangeView;
  Ref<TourneyWelcomPopupView> WelcomPopupView, tourneyWelcomPopupView;
  Ref<TourneyRewardPopupView> RewardPopupView;
  Ref<TourneyMessageInfoPopup> MessagePopupView;
  Ref<GameObject> helpScreenPopup, RewardPopup, AvtaarPopup;
};

class TourneyWelcomPopupView : public Component {
 public:
  static void Describe(Members<TourneyWelcomPopupView>& members);

  Ref<PlaneTweener> PopupContent;

  void Show();
  void OnEnterClick() { Hide(); }
  void ShowEnterNamePopup() { Hide(); }
  void Hide();
  // It can be shown again.
  void Hide(const Action<>& onHidden);
  void DestroyPopUp();
};

class TourneyMessageInfoPopup : public Component {
 public:
  static void Describe(Members<TourneyMessageInfoPopup>& members);

  Ref<QivText> TourneyMessagePopupText;

  void Show(const std::string& message);
  void UpdateMessage(const std::string& message);
  void Close();
  void PlayLevel();
  void CloseDisable();
};
