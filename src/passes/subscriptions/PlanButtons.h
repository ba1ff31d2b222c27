#pragma once

#include "events/timed/TimedEventButton.h"

// The weekly pass beside the map.
class SubscriptionPassButton : public TimedEventButton {
 public:
  static void Describe(Members<SubscriptionPassButton>& members);

 private:
  bool IsLive() const override;
  void Open() override;
};

// The royalty pass beside the map.
class RoyaltyPassButton : public TimedEventButton {
 public:
  static void Describe(Members<RoyaltyPassButton>& members);

 private:
  bool IsLive() const override;
  void Open() override;
};

// The weekly pass in the shop.
class SubscriptionStore : public Component {
 public:
  static void Describe(Members<SubscriptionStore>& members);

  Ref<GameObject> becomeMember, member;

  void Show();
  void SetButtons();
  void BuyVIPAccess();

 private:
  void OnStarted() override;
  void OnDestroyed() override;
};

// The royalty pass where a level is about to be lost: the free continue of a holder, or now and then the offer.
class RoyaltyContinueSection : public Component {
 public:
  static void Describe(Members<RoyaltyContinueSection>& members);

  Ref<GameObject> royaltyBuySection, royaltycontinueSection;

  // Shows what is due after so many offers to go on, and says whether anything is.
  bool Show(int offers);
};
