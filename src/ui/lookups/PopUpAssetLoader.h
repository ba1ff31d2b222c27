/*
 * Declares a class of static methods only, so callers need no object and have no order of calls to
 * keep. Methods that take just a name leave the choice of template to the caller, and those
 * without arguments fix it. The ones with an id or a theme work out from it which template to ask
 * for or where.
 */
#pragma once

#include "engine/base/Object.h"
#include "map/world/ThemeCode.h"

// A forward declaration is enough, as only Ref handles to it appear here.
class GameObject;

// The one door to the templates of popups, dialogs, event panels and seasonal decorations. Which bundle a kind lies in
// is decided here; none when there is no such template.
class PopUpAssetLoader {
 public:
  // popupName is the template's own name and is passed on unchanged.
  static Ref<GameObject> GetPopUp(const std::string& popupName);
  static Ref<GameObject> GetPopUp2(const std::string& popupName);
  static Ref<GameObject> GetCrossPromoPopUp(const std::string& popupName);
  static Ref<GameObject> GetStorePopup(const std::string& popupName);
  static Ref<GameObject> GetEventPopUp(const std::string& popupName);
  static Ref<GameObject> GetProfileUIPopup(const std::string& popupName);
  static Ref<GameObject> GetTourneyPopUp(const std::string& popupName);
  static Ref<GameObject> GetLoveTalePopUp(const std::string& popupName);
  static Ref<GameObject> GetChariotObject(const std::string& popupName);
  static Ref<GameObject> GetPiggyBankPopUp(const std::string& popupName);
  static Ref<GameObject> GetQIVDialog(const std::string& popupName);
  static Ref<GameObject> GetDuvessaPassPopUp(const std::string& popupName);
  static Ref<GameObject> GetRateUsPopUp(const std::string& popupName);
  static Ref<GameObject> GetMultiplayerRacePopUp(const std::string& popupName);
  static Ref<GameObject> GetCrownRushPopUp(const std::string& popupName);
  // Also serves GetPreLevelBallReward and GetRewardMultiplierMeter, so a change here reaches both.
  static Ref<GameObject> GetGameScenePopup(const std::string& popupName);
  static Ref<GameObject> GetSantaWorkshopInfoPopUp(const std::string& popupName);
  static Ref<GameObject> GetSantaWorkshopHowToPlayPopUp(const std::string& popupName);
  static Ref<GameObject> GetSantaWorkshopRewards(const std::string& popupName);
  static Ref<GameObject> GetTutorialPopUp(const std::string& popupName);
  static Ref<GameObject> GetClanPopUp(const std::string& popupName);
  static Ref<GameObject> GetMapSceneAsset(const std::string& popupName);
  // The three seasonal methods share a signature, which lets GetThemeAsset hand its name to
  // whichever fits.
  static Ref<GameObject> GetChristmasThemeAsset(const std::string& popupName);
  static Ref<GameObject> GetValentineThemeAsset(const std::string& popupName);
  static Ref<GameObject> GetHalloweenThemeAsset(const std::string& popupName);

  // These need no name from the caller, as each has its own written into its body.
  static Ref<GameObject> GetConfirmationPopup();
  static Ref<GameObject> GetTourneyWelcomePopUp();
  static Ref<GameObject> GetTourneyMessagePopUp();
  static Ref<GameObject> GetNameChangePopup();
  static Ref<GameObject> GetMailConnectPopUp();
  static Ref<GameObject> GetMultipleLoginIssuePopUp();

  // The id becomes the end of the template's name, in decimal and without leading zeros.
  static Ref<GameObject> GetPreLevelBallReward(int id);
  static Ref<GameObject> GetRewardMultiplierMeter(int id);
  // Gives null for any theme but Christmas, Valentines and Halloween.
  static Ref<GameObject> GetThemeAsset(const std::string& popupName, ThemeCode theme);

  // Nothing in the game calls these yet.
  static Ref<GameObject> GetTourneyRewardPopUp();
  static Ref<GameObject> GetTourneyNoNetworkPopUp();
  static Ref<GameObject> GetTourneyHelpScreenPopup();
};
