#pragma once

#include "core/QivSingleton.h"

class TournamentPopup;
class TourneyMessageInfoPopup;
class TourneyWelcomPopupView;

// Shows the tournament as popups, for a scene that has no page for it. Each is made when it is first needed, and kept.
// Nothing in the game uses it yet.
class TourneyHelper : public QivSingletonScene<TourneyHelper> {
 public:
  using Opened = Action<Ref<GameObject>>;
  static void Describe(Members<TourneyHelper>& members);

  static constexpr const char* TOURNEY_MAIN_POPUP = "TourneyPopup[On]";
  static constexpr const char* TOURNEY_NO_NETWORK_POPUP = "NoNetworkPopup[Off]";
  static constexpr const char* TOURNEY_MESSAGE_POPUP = "TourneyMessagePopup[Off]";
  static constexpr const char* TOURNEY_FLAGCHANGE_POPUP = "FlagChangePopUp[Off]";

  Ref<GameObject> parentObject;

  void ShowMainPopup(const Opened& opened);
  void ShowRewardPopup(const Opened& opened);
  void ShowMessagePopup(const std::string& text);
  void HideMessagePopup();
  void ShowNoNetworkPopup();
  void HideNoNetworkPopup();
  void ShowWelcomePopup();
  void HideWelcomePopup();
  void ShowHelpPopup(const Opened& opened);
  void HideHelpPopup();
  // It is for `made` to show it.
  void ShowFlagChangePopup(const Opened& made);
  void ClearFlagPop() { flagChangePopup = nullptr; }

 private:
  void OnDisabled() override { tourneyMainPopup = nullptr; }

  Ref<TournamentPopup> tourneyMainPopup;
  Ref<TourneyWelcomPopupView> tourneyWelcomPopupView;
  Ref<TourneyMessageInfoPopup> tourneyMessagePopUP;
  Ref<GameObject> RewardPopup, networkPopup, helpScreenPopup, flagChangePopup;
};
