#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "monetization/offers/PackType.h"

class IAPProductAdButton;
class WelcomePackPopup;
struct PurchaseOffer;

// The time in which the three-in-one offer holds.
struct WelcomePackEventData {
  static void Describe(Members<WelcomePackEventData>& members);

  DateTime StartTime, EndTime;

  bool IsLive() const;
};

// The offers for players who haven't paid yet. It opens and ends the two days of the three-in-one offer, which waits
// while the welcome pack or the premium pack is on offer.
class WelcomePackHandler : public QivSingletonScene<WelcomePackHandler> {
 public:
  static void Describe(Members<WelcomePackHandler>& members);

  static constexpr int PACK_ACTIVE_TIME_IN_HOURS = 48;
  static constexpr int PACK_COOLDOWN_TIME_IN_HOURS = 168;
  static constexpr int DAILY_POPUP_LIMIT = 3;
  static constexpr const char* EVENT_READY_KEY = "NewWelcomePack.IsEventReady";
  static constexpr const char* PP_EVENT_DATA_KEY = "NewWelcomePack.EventData";

  static constexpr StoredValue<int> ThreeInOneOfferShownIndex{"WelcomePackShownIndex", 0};  // offers that have ended
  static constexpr StoredValue<bool> ThreeInOneOfferPurchased{"WelcomePackPurchased", false};
  // Days on which the pack has come up again.
  static constexpr StoredValue<int> WelcomePackShownIndex{"WPH.WelcomePackShownIndex", 0};
  static constexpr StoredValue<int> PremiumPackShownIndex{"WPH.PremiumPackShownIndex", 0};
  static constexpr StoredValue<int> LevelsClearedToday{"WPH.LevelsClearedToday", 0};
  static constexpr StoredValue<int> Daily3In1OfferShownCount{"WPH.Daily3In1OfferShownCount", 0};
  static constexpr StoredValue<int> DailyWelcomePackShownCount{"WPH.DailyWelcomePackShownCount", 0};
  static constexpr StoredValue<int> DailyPremiumPackShownCount{"WPH.DailyPremiumPackShownCount", 0};

  static inline Static<Event<>> onThreeInOneEventStart;
  static inline Static<bool> canResurfacePopupOnLevelPass;
  bool canResurfacePremiumPackOnLevelPass = false;

  Ref<::IAPProductAdButton> IAPProductAdButton;  // makes way for the offer

  static DateTime Now();
  // Also where there is no handler.
  static bool IsOfferRunning() { return HasInstance() && Instance()->Is3In1OfferLive(); }
  bool Is3In1OfferLive() const { return EventData && EventData->IsLive(); }
  bool IsOfferOver() const { return EventData && EventData->EndTime <= Now(); }
  TimeSpan GetRemainingTimeFor3In1Offer() const { return EventData->EndTime - Now(); }
  bool IsWelcomePackLive() const;
  bool IsPremiumPackLive() const;

  bool CanStart3In1Event() const;
  void Start3In1OfferEvent();
  void Show3In1Offer();
  void OnLevelCleared(int stars);
  // Each counts the showing that it allows.
  bool CanResurface3In1Offer();

  // These two need no map.
  static void Deliver(const PurchaseOffer& offer);
  static void EndThreeInOneOffer();

  // Nothing in the game calls these yet.
  bool CanResurfaceWelcomePack();
  bool CanResurfacePremiumPack();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void ResetDailyIfNeeded();
  static bool CanResurface(PackType pack, const StoredValue<int>& shownToday, bool& isEarned);

  StoredRecord<WelcomePackEventData> EventData{PP_EVENT_DATA_KEY};
  Ref<WelcomePackPopup> welcomePopupObj;
};
