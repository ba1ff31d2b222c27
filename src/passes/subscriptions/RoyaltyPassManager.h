#pragma once

#include "core/QivSingleton.h"
#include "passes/subscriptions/SubscriptionPlan.h"

class RoyaltyPassInfoPopupUI;
class RoyaltyPassUI;

// The royalty pass: each day a chest and a free continue, a sale in the shop, and a costume for as long as it runs.
class RoyaltyPassManager : public QivSingleton<RoyaltyPassManager>, public SubscriptionPlan {
 public:
  RoyaltyPassManager();

  static inline Static<Event<>> OnPurchasedFromGame;  // away from the map, where the grant has to wait
  static inline Static<Event<>> OnPurchased, OnExpired, OnIntroShown;

  static constexpr StoredValue<bool> IsPopupIntroShown{"royaltypass.IsIntroShown", false};
  static constexpr StoredValue<int> SubCount{"royaltypass.totalsubscriptioncount", 0};
  static constexpr StoredValue<int> CancelCount{"royaltypass.cancelcount", -1};
  static constexpr StoredValue<int> MainUIShownCount{"royaltypass.mainuishowncount", 0};
  static constexpr StoredValue<bool> IsShopOfferClaimed{"royaltypass.shopofferclaimed", false};
  // Paid for, and not got yet: the costume comes with the next chest, the bonus with the grant.
  static constexpr StoredValue<bool> IsCostumeDue{"royaltypass.costumedue", false};
  static constexpr StoredValue<bool> IsBonusDue{"royaltypass.bonusdue", false};

  bool BonusAvailable = false;  // the offer that is open promises the bonus for a renewal

  // For looks and perks; it makes no manager.
  static bool IsRoyal() { return HasInstance() && Instance()->IsGoldenSubscriptionActive(); }
  bool IsEnabled() const override;
  bool IsContinueAvailable() const { return perks && perks->ContinueAvailable(); }
  // 1 in the first week of the first subscription, 0 later, -1 without the pass.
  int IsInFreeTrail() const;
  static bool CanClaimBonus() { return SubCount % 2 == 1; }
  bool CanShowShopOffer() const { return CanShow() && IsGoldenSubscriptionActive() && !IsShopOfferClaimed; }

  bool CanUserBuySubscription() override;
  void ShowSubscriptionBuyPopUp() override;
  void ShowFreeRewardsPopUp() override;
  void BuyPopUpShown() override;
  void ShowRewardsScreen();
  // After every second renewal that was declined.
  void ShowfeedbackPopup();
  void ShowTOS();
  static Ref<GameObject> GetParentObject();

  // Begins the purchase and reports where, unless there is no network or no store.
  static void Buy(const std::string& result, const std::string& button);
  void PlanPurchaseSuccess(bool withBonus);
  // The first gems that a holder buys end the sale.
  void OnGemsPurchased();
  // Draws the next chest.
  List<Shared<GiftReward>> GetRewards();
  void SetTimerForNextContinue();
  void ShortenWaits() override;
  void SaveLocal() override { perks.Save(); }

  void Init() override;

 private:
  SubscriptionPerks* Perks() const override { return perks.get(); }
  void SetHeld(bool isHeld) override;
  bool HoldsOtherPass() const override;
  void OnGranted(bool isGiftDue) override;
  void TellPurchased() override { OnPurchased->Raise(); }
  void OnLapsed() override;
  void ShowRenewalPopup() override;
  void OnStarted() override { StartPlan(); }
  void OnDestroyed() override;
  void OnBillingLoaded() override;
  void MatchLastWatchAdCount();
  void GiveBonus();
  void ShowChestInsteadOfOffer();

  StoredRecord<RoyaltyPassPerks> perks{"royaltypass.Perks"};
  Ref<RoyaltyPassUI> buyPopup;
  Ref<RoyaltyPassInfoPopupUI> chestPopup;
};
