#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "events/timed/Reminder.h"

class SpinWheelUI;

// The two free rewards of the map that come again: a gift 12 hours after the last one was taken, and a spin of the
// wheel every 24 hours. More spins cost gems, each more than the one before.
class PlayGiftManager : public QivSingleton<PlayGiftManager> {
 public:
  static constexpr const char* FREE_GIFT_TIMER = "PlayGiftManager.FreeGiftTimer";
  static constexpr const char* SPIN_TIMER = "SpinWheelEvent";
  static constexpr float SPIN_TIMER_HOURS = 24;

  // 1 once the wait for the present gift was skipped with a video, 2 when that gift was taken: its wait stays whole.
  static constexpr StoredValue<int> PP_KEY_SKIP_AD{"PlayGiftManager.CanSkipAd", 0};
  // A second choice was earned with a video and waits to be made.
  static constexpr StoredValue<bool> HasSecondChoice{"PlayGiftManager.HasSecondChoice", false};
  // Spins bought since the last free one.
  static constexpr StoredValue<int> buyIndex{"SpinWheelUI.buyIndex", 0};

  // The gift.
  bool IsAvailable() const;
  TimeSpan GetTimeRemaining() const;  // negative once it is there
  void Reset();                       // it was taken
  void MarkReady();
  void SkipWait();
  bool IsWaitSkippable() const { return PP_KEY_SKIP_AD != 2; }

  // The wheel.
  bool CanShowAutospin() const;
  void ShowSpinWheel(const Ref<GameObject>& parent);
  // Gives the free spin if its time has come; `isFirstDue` says whether the player's very first one counts, too.
  void GiveDueSpin(bool isFirstDue);
  void AddFreeSpin();
  void AddPurchasedSpin();

  // The premium wheel may be offered again after each free spin. Players who come far without paying get it for videos
  // every other time.
  static constexpr StoredValue<int> PremiumSpinWheelShowntoUser{"PremiumSpinWheelShownCount", 0};
  static constexpr StoredValue<bool> IsAdBasedSpinAvailable{"AdBasedSpinAvailable", false};
  static constexpr StoredValue<int> AdWheelAdsWatched{"AdWheelAdWatched", 0};
  bool IsPremiumSpinwheelAvailable() const { return isPremiumAvailable; }
  void SetPremiumSpinwheelAvailable(bool available);
  bool IsUserEligibleFoAdSpin() const;
  bool CanShowAdBasedPremiumSpin() const { return IsUserEligibleFoAdSpin() && IsAdBasedSpinAvailable; }

 private:
  Reminder::Call FreeGiftCall() const;

  static constexpr StoredValue<bool> isPremiumAvailable{"PremiumSpinWheelSpun", true};
  static constexpr const char* resourceName = "SpinWheelUI";

  Ref<SpinWheelUI> spinWheelUI;
  Reminder giftReminder{[this] { return FreeGiftCall(); }};
};
