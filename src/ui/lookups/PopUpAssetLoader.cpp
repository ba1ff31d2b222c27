/*
 * Hands requests for popup templates on to QivAssetBundleManager and returns its answer unchanged.
 * One group of methods takes the template's name from the caller and differs only in which manager
 * method it asks. A second group has the name built in. The last few build the name from an id or
 * choose the method by theme. Nothing is remembered between calls.
 */
#include "ui/lookups/PopUpAssetLoader.h"

#include "core/loading/QivAssetBundleManager.h"

namespace {

// The instance is fetched anew for each request, so no reference to the manager is kept here.
Ref<QivAssetBundleManager> Bundles() { return QivAssetBundleManager::Instance(); }

}  // namespace

// The name goes on as given, with no check here for an empty or unknown one.
Ref<GameObject> PopUpAssetLoader::GetPopUp(const std::string& popupName) { return Bundles()->GetPopUp(popupName); }
Ref<GameObject> PopUpAssetLoader::GetPopUp2(const std::string& popupName) { return Bundles()->GetPopUp2(popupName); }
Ref<GameObject> PopUpAssetLoader::GetCrossPromoPopUp(const std::string& popupName) {
  return Bundles()->GetCrossPromoPopUp(popupName);
}
// Mind the spelling when adding a method: this name ends in Popup, the manager's in PopUp.
Ref<GameObject> PopUpAssetLoader::GetStorePopup(const std::string& popupName) {
  return Bundles()->GetStorePopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetEventPopUp(const std::string& popupName) {
  return Bundles()->GetEventPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetProfileUIPopup(const std::string& popupName) {
  return Bundles()->GetProfilePopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetTourneyPopUp(const std::string& popupName) {
  return Bundles()->GetTourneyPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetLoveTalePopUp(const std::string& popupName) {
  return Bundles()->GetLoveTalePopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetChariotObject(const std::string& popupName) {
  return Bundles()->GetChariotObject(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetPiggyBankPopUp(const std::string& popupName) {
  return Bundles()->GetPiggyBankPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetQIVDialog(const std::string& popupName) {
  return Bundles()->GetQIVDialog(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetDuvessaPassPopUp(const std::string& popupName) {
  return Bundles()->GetDuvessaPassPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetRateUsPopUp(const std::string& popupName) {
  return Bundles()->GetRateUsPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetMultiplayerRacePopUp(const std::string& popupName) {
  return Bundles()->GetMultiplayerRacePopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetCrownRushPopUp(const std::string& popupName) {
  return Bundles()->GetCrownRushPopUp(popupName);
}
// Asks for a game scene asset. The two methods that build a name from an id come through here too.
Ref<GameObject> PopUpAssetLoader::GetGameScenePopup(const std::string& popupName) {
  return Bundles()->GetGameSceneAsset(popupName);
}
// The three workshop requests go to three separate manager methods, so the caller must choose the
// one that fits the name.
Ref<GameObject> PopUpAssetLoader::GetSantaWorkshopInfoPopUp(const std::string& popupName) {
  return Bundles()->GetSantaWorkshopInfoUI(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetSantaWorkshopHowToPlayPopUp(const std::string& popupName) {
  return Bundles()->GetSantaWorkshopHowToPlay(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetSantaWorkshopRewards(const std::string& popupName) {
  return Bundles()->GetSantaWorkshopRewards(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetTutorialPopUp(const std::string& popupName) {
  return Bundles()->GetTutorialPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetClanPopUp(const std::string& popupName) {
  return Bundles()->GetClanPopUp(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetMapSceneAsset(const std::string& popupName) {
  return Bundles()->GetMapSceneAsset(popupName);
}
// This and the next two are what GetThemeAsset chooses between; they can be called directly when
// the season is fixed.
Ref<GameObject> PopUpAssetLoader::GetChristmasThemeAsset(const std::string& popupName) {
  return Bundles()->GetChristmasThemeAsset(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetValentineThemeAsset(const std::string& popupName) {
  return Bundles()->GetValentineThemeAsset(popupName);
}
Ref<GameObject> PopUpAssetLoader::GetHalloweenThemeAsset(const std::string& popupName) {
  return Bundles()->GetHalloweenThemeAsset(popupName);
}

// The names from here on are passed on to the letter, so a renamed template needs its text changed
// here as well.
Ref<GameObject> PopUpAssetLoader::GetConfirmationPopup() { return Bundles()->GetPopUp("ConfirmationPopup"); }
Ref<GameObject> PopUpAssetLoader::GetTourneyWelcomePopUp() {
  // The part in brackets belongs to the name and goes to the manager with it.
  return Bundles()->GetTourneyPopUp("TourneyWelcomePopUp[On]");
}
Ref<GameObject> PopUpAssetLoader::GetTourneyRewardPopUp() { return Bundles()->GetTourneyPopUp("TourneyRewardPopup"); }
Ref<GameObject> PopUpAssetLoader::GetTourneyMessagePopUp() { return Bundles()->GetTourneyPopUp("TourneyMessagePopup"); }
Ref<GameObject> PopUpAssetLoader::GetTourneyNoNetworkPopUp() {
  return Bundles()->GetTourneyPopUp("NoNetworkPopup[Off]");
}
Ref<GameObject> PopUpAssetLoader::GetTourneyHelpScreenPopup() {
  return Bundles()->GetTourneyPopUp("TourneyHelpScreenContent");
}
// Taken from among the tourney popups, though neither the method's name nor the template's says
// so.
Ref<GameObject> PopUpAssetLoader::GetNameChangePopup() { return Bundles()->GetTourneyPopUp("NameEditorPopup"); }
// This and the next one use GetNonRegularPopup, which none of the methods that take a name
// reaches.
Ref<GameObject> PopUpAssetLoader::GetMailConnectPopUp() { return Bundles()->GetNonRegularPopup("MailConnectPopUp"); }
Ref<GameObject> PopUpAssetLoader::GetMultipleLoginIssuePopUp() {
  return Bundles()->GetNonRegularPopup("MultipleLoginInfoPopup");
}

Ref<GameObject> PopUpAssetLoader::GetPreLevelBallReward(int id) {
  // Id 3 asks for "PreLevelBallReward_3". The id is not checked, so -1 asks for
  // "PreLevelBallReward_-1".
  return GetGameScenePopup("PreLevelBallReward_" + std::to_string(id));
}

Ref<GameObject> PopUpAssetLoader::GetRewardMultiplierMeter(int id) {
  // The template's name does not follow the method's: id 2 asks for "MeterOffer_2".
  return GetGameScenePopup("MeterOffer_" + std::to_string(id));
}

Ref<GameObject> PopUpAssetLoader::GetThemeAsset(const std::string& popupName, ThemeCode theme) {
  switch (theme) {
    case ThemeCode::Christmas:
      return GetChristmasThemeAsset(popupName);
    case ThemeCode::Valentines:
      return GetValentineThemeAsset(popupName);
    case ThemeCode::Halloween:
      return GetHalloweenThemeAsset(popupName);
    default:
      // Themes without a case above give null, so callers must be ready for none.
      return nullptr;
  }
}
