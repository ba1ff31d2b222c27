#pragma once

#include "core/QivSingleton.h"
#include "passes/subscriptions/SubscriptionPlan.h"

class SubscriptionPassInfoPopupUI;
class SubscriptionPassUI;

namespace Subscriptions {

// The weekly pass, "VIP" to players: gems each day, and no ads that they haven't asked for. Nothing in the game calls
// DataRetrievedFromServer yet.
class SubscriptionManager : public QivSingleton<SubscriptionManager>, public SubscriptionPlan {
 public:
  SubscriptionManager();

  static inline Static<Event<>> OnSubscriptionPurchased, OnSubscriptionExpired, OnIntroShown;

  bool IsEnabled() const override;
  bool CanUserBuySubscription() override;
  void ShowSubscriptionBuyPopUp() override;
  void ShowFreeRewardsPopUp() override;
  void BuyPopUpShown() override { OnIntroShown->Raise(); }
  void ShowCongratsPopUp();
  void ShowTOS();
  static Ref<GameObject> GetParentObject();

  void PlanPurchaseSuccess();
  // Books the day's gems and lets them fly; false when there are none to take.
  bool CollectDailyGift(std::optional<Vector3> from, const Action<>& onAwarded);
  void DataRetrievedFromServer(const SubscriptionServerObject& data);
  void SaveLocal() override { perks.Save(); }

  void Init() override;

 private:
  SubscriptionPerks* Perks() const override { return perks.get(); }
  void SetHeld(bool isHeld) override;
  bool HoldsOtherPass() const override;
  void OnGranted(bool isGiftDue) override;
  void TellPurchased() override { OnSubscriptionPurchased->Raise(); }
  void OnLapsed() override { OnSubscriptionExpired->Raise(); }
  void ShowRenewalPopup() override;
  void OnStarted() override { StartPlan(); }
  void OnDestroyed() override;
  void OnBillingLoaded() override { RestoreFromStore(); }

  StoredRecord<SubscriptionPerks> perks{"SubscriptionManager.Perks"};
  Ref<SubscriptionPassUI> buyPopup;
  Ref<SubscriptionPassInfoPopupUI> giftPopup;
};

}  // namespace Subscriptions
