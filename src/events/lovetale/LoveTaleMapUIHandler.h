#pragma once

#include "core/QivSingleton.h"

class LoveTaleMapHelper;

// Opens the popups of the love tale on both maps, and its own map from either. Nothing in the game calls
// ShowTopHUDForInstance yet.
class LoveTaleMapUIHandler : public QivSingletonScene<LoveTaleMapUIHandler> {
 public:
  static void Describe(Members<LoveTaleMapUIHandler>& members);

  static constexpr const char* LOVETALE_INFO_POPUP = "LoveTaleInfo";
  static constexpr const char* LOVETALE_PLAY_POPUP = "LoveTalePlayPopup";
  static constexpr const char* LOVETALE_FAIL_POPUP = "LoveTaleFail";
  static constexpr const char* LOVETALE_CLEAR_POPUP = "LoveTaleClear";

  Ref<GameObject> parent;                // of popups and counters
  Ref<GameObject> loveTaleUI;            // the template of the counters
  List<Ref<GameObject>> objectsToHide;   // of the world map; the first one shows the player's wallet
  Ref<GameObject> confettee;             // for a cleared round
  Ref<GameObject> rayCastBlocker;        // over the whole screen
  Ref<LoveTaleMapHelper> loveTaleUIRef;  // the counters

  void InitilizationUI();
  void RayCastBlocker(bool show);
  void ShowInfoPopup();
  void ShowPlayPopup(int levelNumber);
  void ShowLoveTaleClearPopup();
  void ShowLoveTaleFailPopup();
  // To the event's map, or to the popup that offers a restart when the run has failed.
  void LaunchLoveTale();
  void ExitLoveTale();
  void ShowLoveTaleMapHelper(bool show);
  void ShowTopHUDForInstance();

 private:
  void OnEnabled() override;

  Ref<GameObject> lovetaleInfo, lovetalePlayPopup, lovetaleClearPopup;
};
