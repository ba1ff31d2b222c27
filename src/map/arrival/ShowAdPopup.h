#pragma once

#include "core/storage/StoredValue.h"
#include "economy/shop/ShowAdsRequestUI.h"
#include "map/MapGameSceneTransitioner.h"

class BuildTaskButton;
class CoinBonanzaEventOverlay;
class CrownRushTimer;
class FirstPinAppreciation;
class FlowerHarvestMapButton;
class GoldPiggyBankButton;
class MR_BeginPopUp;
class MR_EndPopUp;
class MR_Leaderboard;
class PaidSpinWheelUI;
class ProfileHandler;
class QivButtonInteractable;
class SantaWorkshopButton;
class WagerEventBtn;

// What the player sees at each arrival at the map: gifts and results that are still owed, then at most one event, offer
// or ad. Each popup waits for the one before, and only after the last may the level indicator move. The popups of all
// events hang below the parents here. Nothing in the game calls SpinWheelTutorial, ShowSpinWheelTansitionAnimation or
// SpinwheelTransitionCompleted yet.
class ShowAdPopup : public QivSingletonScene<ShowAdPopup> {
 public:
  static void Describe(Members<ShowAdPopup>& members);

  // The arrival waits while this is set. Whoever opens a popup for it sets it, and the popup clears it when it closes.
  static inline Static<bool> IsPopUpOpen;
  static void SetIsPopUpOpen(bool open) { IsPopUpOpen = open; }
  // The arrival is over, and neither a popup nor the curtain covers the map.
  bool IsAtRest() const;

  Ref<GameObject> UIParent;      // of popups on the map
  Ref<GameObject> RootUIParent;  // of effects that fill the screen
  Ref<GameObject> ProfilePopUpParent, WagerPopUpParent, CatchTheThiefPopUpParent, coinBonanzaParent;
  Ref<GameObject> ThiefParent;     // of what flies over the map
  Ref<GameObject> rayCastBlocker;  // keeps touches off while it is active
  Ref<GameObject> raceBlackOverlay;

  Ref<FirstPinAppreciation> firstPin;
  // Buttons of events that an arrival can begin.
  Ref<GoldPiggyBankButton> goldPiggyBankButton;
  Ref<SantaWorkshopButton> santaWorkshopButton;
  Ref<FlowerHarvestMapButton> flowerHarvestButton;
  Ref<CoinBonanzaEventOverlay> coinBonanzaBtn;
  Ref<GameObject> endlessTreasureBtn;
  Ref<WagerEventBtn> wagerButton;
  Ref<CrownRushTimer> crownRushTimer;
  // Where the lessons of buildings and costumes begin.
  Ref<BuildTaskButton> buildTaskButton;
  Ref<ProfileHandler> costumeButton;
  // What the gift page's lessons point at.
  Ref<QivButtonInteractable> localGiftButton, spinWheelButton;
  Ref<GameObject> localGiftPosition, spinWheelGiftPosition;

  static constexpr StoredValue<int> AdViewCount{"adviewcountkey", 0};
  static constexpr const char* crossPromoKey = "CrossPromoPopup";
  static constexpr StoredValue<bool> IsShowAdsRequestShown{"ShowAdPopup.ShownReqestAds", false};

  bool popupShowed = false;  // the arrival is over

  // Prepares the footer and begins an arrival once it shows the map.
  void RefreshUI();
  void Refresh();
  // The shop becomes the page that the footer has for it.
  void AddShopInLayout();

  // Takes the opening of a gate or a box; what comes back is to be called at its end.
  Action<> SetUnlockingFunction(const Action<>& action);
  bool CallUnlockingFunction();
  void OnUnlockingComplete();
  bool CanMoveLevelIndicator() const { return popupShowed && !isUnlockGateOrAchievement; }

  // The first popup of a long list that is due; false when nothing was, or when more may follow.
  bool ShowLevelSpecificPopups();
  // An offer or an ad, by chance and not too often.
  void ShowPopup();
  bool ShowAds(bool popupShown);
  bool ShowAdvertisement(const std::string& location);
  float GetMinGap() const;  // seconds between two ads
  void ShowAdsRequestPopup(ShowAdsRequestUI::Origin origin);
  // Since the last one of a kind, which SetTime keeps until the game ends.
  static bool CheckDeltaTime(const std::string& key, float seconds);
  static void SetTime(const std::string& key);

  static void ShowTourneyRewardedPopup();
  void ShowRaceLeaderboard();
  void ShowMultiPlayerRaceUI();
  void ShowMultiPlayerRaceCompletedUI();

  void ShowEndlessTreasureBtn(bool show) { endlessTreasureBtn->SetActive(show); }
  void ShowSpinWheel();
  Ref<PaidSpinWheelUI> GetPremiumSpinWheel();
  // These lead to the gift page and show which button to tap.
  void LocalGiftTutorial();
  void SpinWheelTutorial();
  void ShowSpinWheelTansitionAnimation();
  void SpinwheelTransitionCompleted() { onTransitionComplete(); }
  Action<> onTransitionComplete;

  Ref<GameObject> GetUIParent() const { return UIParent; }
  // An inactive copy of a template of the map.
  Ref<GameObject> SpawnUI(const std::string& name, const Ref<GameObject>& parent) const;
  Ref<GameObject> SpawnUI(const std::string& name) const { return SpawnUI(name, UIParent); }

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnDisabled() override { StopTasks(); }
  void OnSceneSwitched(ActiveScene);

  Task<> OpenMapPage();
  Task<> ShowPopupCoroutine();
  Task<> WaitForMap();
  Task<> GiveWhatIsOwed();
  Task<> TeachPiggyBank();
  Task<> TeachBuilding();
  Task<> TeachCostumes();
  Task<> AnnounceSkin();
  Task<> ShowWager();
  Task<> ShowRace();
  Task<> ShowVeteranGift();
  Task<> ShowPushReward();
  Task<> AskForUpdate();
  void ShowOfferNowAndThen();
  void TeachGift(const Ref<QivButtonInteractable>& button, const Ref<GameObject>& place, float delay);
  bool ShowSale();
  bool ShowCrossPromo();
  static bool OfferConnect();
  bool OfferPurchase();
  void AdsRequestClosed(const std::string& answer);
  static void ShowEnableInternetPopUp();

  static constexpr float FIRST_POPUP_DELAY = 10;  // seconds of play
  static constexpr float MIN_POPUP_GAP = 60;
  static constexpr float MIN_SALE_OR_IAP_POPUP_GAP = 600;
  static constexpr int MIN_LEVEL_FOR_AD = 15;
  static constexpr const char* anyPopupKey = "AnyPopup";
  static constexpr const char* ADS_REQ_PATH = "AdsRequestUI";

  float AdvGapMulti = 1;
  bool advertisementShown = false;  // at the beginning of this arrival
  Ref<ShowAdsRequestUI> adsRequest;
  Ref<GameObject> spinWheelTransition;
  Ref<PaidSpinWheelUI> premiumSpinWheel;
  Ref<MR_BeginPopUp> raceBeginPopup;
  Ref<MR_EndPopUp> raceEndPopup;
  Ref<MR_Leaderboard> raceLeaderboard;
  Action<> unlockingFunction;
  bool isUnlockGateOrAchievement = false;
};
