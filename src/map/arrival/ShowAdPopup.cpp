/*
 * Starts an arrival at the map and opens several of its popups. A scene switch resets the arrival;
 * on the map or the love tale the footer is then prepared and asked for the map page until it
 * shows it, and only then does Refresh go on. A gate or box leaves its opening here beforehand and
 * gets back the callback that ends it. Between the start of that opening and the callback,
 * scrolling is off and the level indicator may not move.
 */
#include "map/arrival/ShowAdPopup.h"

#include "competition/race/RacePopups.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TourneyPage.h"
#include "core/Constants.h"
#include "economy/costumes/ProfileHandler.h"
#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/shop/ShopUI.h"
#include "engine/assets/Resources.h"
#include "events/bonanza/CoinBonanzaEventOverlay.h"
#include "events/crownrush/CrownRushTimer.h"
#include "events/harvest/FlowerHarvestMapButton.h"
#include "events/wager/WagerEventBtn.h"
#include "events/workshop/SantaWorkshopButton.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneObjectsHolder.h"
#include "map/arrival/FirstPinAppreciation.h"
#include "map/buildings/BuildingScreens.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "rewards/wheel/SpinWheelTransitionEffect.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"
#include "ui/scrolling/TouchScroller.h"

COMPONENT(ShowAdPopup, Component) {
  FIELDS(UIParent, RootUIParent, ProfilePopUpParent, WagerPopUpParent, CatchTheThiefPopUpParent, coinBonanzaParent,
         ThiefParent, rayCastBlocker, raceBlackOverlay, firstPin, goldPiggyBankButton, santaWorkshopButton,
         flowerHarvestButton, coinBonanzaBtn, endlessTreasureBtn, wagerButton, crownRushTimer, buildTaskButton,
         costumeButton, localGiftButton, spinWheelButton, localGiftPosition, spinWheelGiftPosition);
}

void ShowAdPopup::OnCreated() {
  QivSingletonScene::OnCreated();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &ShowAdPopup::OnSceneSwitched);
}

void ShowAdPopup::OnDestroyed() {
  // The signal belongs to the transitioner's class and not to this object, so the handler has to
  // be taken off before this object goes.
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &ShowAdPopup::OnSceneSwitched);
  QivSingletonScene::OnDestroyed();
}

void ShowAdPopup::OnSceneSwitched(ActiveScene) {
  // Reset at every switch, also to scenes that are not the map, so CanMoveLevelIndicator is false
  // until the new arrival is over.
  popupShowed = false;
  if (Constants::Levels::IsMap() || Constants::Levels::IsLoveTale()) RefreshUI();
}

void ShowAdPopup::RefreshUI() {
  PaginationTabController::Instance()->Initilize();
  StartTask(OpenMapPage());
  Resources::FreeUnused();
}

// The footer may refuse for a moment, such as while a gift flies.
Task<> ShowAdPopup::OpenMapPage() {
  const Ref<PaginationTabController> footer = PaginationTabController::Instance();
  // The page is asked for again in each frame until the footer reports it open. If it is open
  // already, Refresh follows without waiting a frame.
  while (!footer->IsMapOpen()) {
    footer->GoToPageIndex(TABS::MAP);
    co_await NextFrame();
  }
  Refresh();
}

void ShowAdPopup::AddShopInLayout() {
  MapGameSceneObjectsHolder::Instance()->ReparentShopForMapScene();
  if (ShopUI::HasInstance()) ShopUI::Instance()->HandleExtraUI(false);
}

// Holds one opening at a time: a later call replaces the earlier one. The caller must keep the
// returned action and call it at the end, or scrolling stays off.
Action<> ShowAdPopup::SetUnlockingFunction(const Action<>& action) {
  unlockingFunction = action;
  return {this, &ShowAdPopup::OnUnlockingComplete};
}

// The map stands still meanwhile.
bool ShowAdPopup::CallUnlockingFunction() {
  if (!unlockingFunction) return false;
  // Both flags change before the call, so an opening that ends at once can still set them back
  // through OnUnlockingComplete.
  isUnlockGateOrAchievement = true;
  TouchScroller::Enabled = false;
  unlockingFunction();
  return true;
}

void ShowAdPopup::OnUnlockingComplete() {
  TouchScroller::Enabled = true;
  isUnlockGateOrAchievement = false;
}

Ref<PaidSpinWheelUI> ShowAdPopup::GetPremiumSpinWheel() {
  return OpenPopup(premiumSpinWheel, PopUpAssetLoader::GetPopUp("SpinWheelUI_Paid[Off]"), UIParent);
}

void ShowAdPopup::ShowSpinWheelTansitionAnimation() {
  // Made at the first use and kept for later ones. SpawnUI hands its copies over inactive, so it
  // is switched on before the effect begins.
  if (!spinWheelTransition) spinWheelTransition = SpawnUI("SpinWheelTransition-Effect", RootUIParent);
  spinWheelTransition->SetActive(true);
  spinWheelTransition->Get<SpinWheelTransitionEffect>()->ShowEffect();
}

void ShowAdPopup::ShowTourneyRewardedPopup() {
  // With the tourney off, NeedShowPlayDialog keeps its value; it is cleared only when a prize was
  // shown in place of the play dialog.
  if (!QivasTournamentManager::IsTourneyEnable()) return;
  TourneyPage::ShowPrize();
  MapFlow::NeedShowPlayDialog = false;
}

void ShowAdPopup::ShowRaceLeaderboard() {
  OpenPopup(raceLeaderboard, PopUpAssetLoader::GetMapSceneAsset("RaceLeaderboard[On]"), RootUIParent)->Show();
}

void ShowAdPopup::ShowMultiPlayerRaceUI() {
  constexpr const char* MULTIPLAYERRACE_UI = "RaceStartPopup[Off]";
  OpenPopup(raceBeginPopup, PopUpAssetLoader::GetMultiplayerRacePopUp(MULTIPLAYERRACE_UI), UIParent)->Show();
}

void ShowAdPopup::ShowMultiPlayerRaceCompletedUI() {
  constexpr const char* MULTIPLAYERRACE_COMPLETE_UI = "RaceCompletePopup[Off]";
  OpenPopup(raceEndPopup, PopUpAssetLoader::GetMultiplayerRacePopUp(MULTIPLAYERRACE_COMPLETE_UI), UIParent)->Show();
}

Ref<GameObject> ShowAdPopup::SpawnUI(const std::string& name, const Ref<GameObject>& parent) const {
  const Ref<GameObject> prefab = PopUpAssetLoader::GetMapSceneAsset(name);
  // An unknown template gives null, so the result has to be tested where the name may be missing.
  if (!prefab) return nullptr;
  const Ref<GameObject> made = MakePopup(prefab, parent);
  made->SetActive(false);
  return made;
}
