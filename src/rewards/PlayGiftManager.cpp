/*
 * Runs the free gift and the free spin on two timers of QivEventManager and keeps the rest of its
 * progress in stored values. For the gift, IsAvailable tells whether it can be taken, Reset begins
 * the next wait, and MarkReady or SkipWait ends one early. For the wheel, GiveDueSpin turns a
 * timer that has run out into a spin, and ShowSpinWheel calls it before choosing between the
 * premium offer and the wheel itself.
 */
#include "rewards/PlayGiftManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "rewards/wheel/SpinWheelUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

Ref<QivEventManager> Timers() { return QivEventManager::Instance(); }

}  // namespace

bool PlayGiftManager::IsAvailable() const { return HasSecondChoice || Timers()->IsReady(FREE_GIFT_TIMER, true); }
TimeSpan PlayGiftManager::GetTimeRemaining() const { return Timers()->GetTimeRemaining(FREE_GIFT_TIMER); }

void PlayGiftManager::Reset() {
  // A waiting second choice is used up first. It leaves the timer, the skip state and the reminder
  // as they are.
  if (HasSecondChoice) {
    HasSecondChoice = false;
    return;
  }
  Timers()->ResetRegisterEventHours(FREE_GIFT_TIMER, AppConfig::FREE_GIFT_TIMER_HOURS);
  // A skipped wait is followed by one that cannot be skipped: skipping sets 1, taking that gift
  // makes it 2, and taking the next one makes it 0 again.
  PP_KEY_SKIP_AD = PP_KEY_SKIP_AD == 1 ? 2 : 0;
  // Planned after the timer was set, because FreeGiftCall reads the time remaining.
  giftReminder.Plan();
}

Reminder::Call PlayGiftManager::FreeGiftCall() const {
  if (UnlockManager::MaxLevelUnlocked() < UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL()) return {};
  return {GetTimeRemaining(), &LocalNotifications::ScheduleFreeGiftNotification};
}

void PlayGiftManager::MarkReady() {
  if (!IsAvailable()) Timers()->NowEvent(FREE_GIFT_TIMER);
}

// A wait that has run out while the video ran was not skipped.
void PlayGiftManager::SkipWait() {
  if (IsAvailable()) return;
  MarkReady();
  PP_KEY_SKIP_AD = 1;
}

bool PlayGiftManager::CanShowAutospin() const {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::SPIN_WHEEL_UNLOCK_LEVEL() &&
         Timers()->IsReady(SPIN_TIMER, true);
}

void PlayGiftManager::GiveDueSpin(bool isFirstDue) {
  // However long ago the timer ran out, one call gives one spin.
  if (!Timers()->IsReady(SPIN_TIMER, isFirstDue)) return;
  Timers()->ResetRegisterEventHours(SPIN_TIMER, SPIN_TIMER_HOURS);
  AddFreeSpin();
}

void PlayGiftManager::AddFreeSpin() {
  ItemManager::Instance()->AddSpin(1, true);
  buyIndex = 0;
  SetPremiumSpinwheelAvailable(true);
}

void PlayGiftManager::AddPurchasedSpin() {
  buyIndex = buyIndex + 1;
  ItemManager::Instance()->AddSpin(1, false);
}

void PlayGiftManager::ShowSpinWheel(const Ref<GameObject>& parent) {
  // The due spin is added before Spins is tested, so that it can count there and lead to the wheel
  // instead of the premium offer.
  GiveDueSpin(true);
  if (ItemManager::Spins < 1 && IsPremiumSpinwheelAvailable())
    return ShowAdPopup::Instance()->GetPremiumSpinWheel()->Show();
  QivGoogleAnalytics::Client()->SendEventHit("Button", "MapButtonClicked", "MapSpinWheel");
  QivFirebaseAnalytics::SendButtonHit("SpinWheel", "MapButton");
  // A wheel that is already closing is not shown again; a new popup takes its place.
  if (!spinWheelUI || spinWheelUI->IsClosing()) {
    spinWheelUI = OpenPopup<SpinWheelUI>(PopUpAssetLoader::GetPopUp2(resourceName), parent);
  }
  spinWheelUI->Show();
}

void PlayGiftManager::SetPremiumSpinwheelAvailable(bool available) {
  isPremiumAvailable = available;
  if (!available || !IsUserEligibleFoAdSpin()) return;
  // Flips each time an eligible player gets here. Starting from false, the first free spin brings
  // the offer for videos, the second takes it away and the third brings it back, with the videos
  // counted from 0 again.
  IsAdBasedSpinAvailable = !IsAdBasedSpinAvailable;
  if (IsAdBasedSpinAvailable) AdWheelAdsWatched = 0;
}

bool PlayGiftManager::IsUserEligibleFoAdSpin() const {
  const int level = UnlockManager::MaxLevelUnlocked();
  // From level 200 on everyone is eligible, from 100 to 199 only while hasPurchased is false. At
  // level 150 a purchase therefore rules the player out, at 200 it no longer matters.
  return level > 199 || (level >= 100 && !LocalAnalytics::Instance()->hasPurchased());
}
