#include "config/UnlockManager.h"
#include "config/UnlockUI.h"
#include "core/net/QivReachability.h"
#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/world/Tween.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/crownrush/CrownRushTimer.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventBtn.h"
#include "events/wager/WagerEventManager.h"
#include "map/arrival/FirstPinAppreciation.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/levels/ComingSoonButton.h"
#include "map/world/LevelSelectController.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"
#include "play/lessons/TutorialOverlay.h"
#include "rewards/PlayGiftManager.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "social/RateDialog.h"
#include "ui/popups/PopupCanvas.h"

namespace {

enum PlayDialog { Opens, CalledOff };  // the one of the next level, which opens by itself

struct ArrivalPopup {
  bool (*isDue)(const ShowAdPopup& map);
  void (*show)(ShowAdPopup& map);
  PlayDialog playDialog = Opens;
  bool isAll = true;  // no gift, offer or ad comes after it
};

Ref<LoveTaleHandler> Tale() { return LoveTaleHandler::Instance(); }
Ref<GoldPiggyBankManager> Piggy() { return GoldPiggyBankManager::Instance(); }
Ref<CrownRushManager> Crowns() { return CrownRushManager::Instance(); }
Ref<UnlockManager> Unlocks() { return UnlockManager::Instance(); }

// What comes with the level that was just unlocked.
Animals NewAnimal() { return Unlocks()->ToUnlockAnimal(MapFlow::NewUnlockedLevel, true); }
RescueBirdTheme NewBird() { return Unlocks()->ToUnlockBabyBirdTheme(MapFlow::NewUnlockedLevel, true); }
EnemyTheme NewEnemy() { return Unlocks()->ToUnlockDragonTheme(MapFlow::NewUnlockedLevel, true); }

bool IsFreeGiftNew() {
  const int level = UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL();
  return MapFlow::NewUnlockedLevel == level && UnlockManager::MaxLevelUnlocked() == level &&
         !MapFlow::NewLevelRewardRecieved;
}

bool IsWelcomePackDue() {
  const int level = UnlockManager::MaxLevelUnlocked();
  if (level != MapFlow::NewUnlockedLevel || !std::ranges::count(UnlockManager::WELCOME_PACK_LEVEL, level)) return false;
  return !SeasonalPackManager::IsPackPurchased(PackType::WELCOME);
}

bool IsTimeToRate() {
  const int level = UnlockManager::MaxLevelUnlocked();
  if (!QivReachability::Instance()->IsReachable() || level < UnlockManager::MIN_RATE_LEVEL()) return false;
  return Service<RatingPrompt>::Get()->IsDue() || std::ranges::count(UnlockManager::RATE_LEVELS, level);
}

bool IsLastOfferDue() {
  const auto piggy = Piggy();
  return piggy->IsUnlocked() && piggy->IsPiggyBankFull() && piggy->IsExpired() && !piggy->IsFinalOfferSaw() &&
         !piggy->IsVaultActive();
}

using Map = ShowAdPopup;

// The first one that is due is all that an arrival shows.
const ArrivalPopup arrivalPopups[] = {
    {[](const Map&) { return Tale()->canShowIntro(); }, [](Map&) { Tale()->ShowIntro(); }},
    {[](const Map&) { return Tale()->loveTaleInProgress && Tale()->IsAnyPopupAboutToCome(); },
     [](Map& map) { map.ShowAdvertisement("Map"); }},
    {[](const Map&) { return Tale()->loveTaleInProgress; }, [](Map&) {}, Opens, false},
    {[](const Map&) { return PlayGiftManager::Instance()->CanShowAutospin(); }, [](Map& map) { map.ShowSpinWheel(); }},
    {[](const Map& map) { return map.firstPin && FirstPinAppreciation::PerfectTimeToShowFirstTimePinInfo(); },
     [](Map& map) { map.firstPin->Show(); }, CalledOff},
    // The free bank waits to be broken, and then the map moves again.
    {[](const Map&) { return Piggy()->IsUnlocked() && Piggy()->TutorialAvailable(); },
     [](Map&) { LevelSelectController::Instance()->EnableMapScrolling(false); }, CalledOff},
    {[](const Map& map) { return map.goldPiggyBankButton && IsLastOfferDue(); },
     [](Map& map) { map.goldPiggyBankButton->ShowPiggyBankUI(); }, CalledOff},
    {[](const Map&) { return Piggy()->CanShowVaultIntro(); }, [](Map&) { Piggy()->ShowVaultIntro(); }, CalledOff},
    {[](const Map&) { return WagerEventManager::Instance()->CanStartEvent(); },
     [](Map& map) {
       WagerEventManager::Instance()->ShowEventStartPopUp();
       if (map.wagerButton) map.wagerButton->ShowBtn();
     }},
    {[](const Map&) { return IsFreeGiftNew(); },
     [](Map& map) {
       map.LocalGiftTutorial();
       MapFlow::NewLevelRewardRecieved = true;
     },
     CalledOff},
    {[](const Map&) { return IsWelcomePackDue(); },
     [](Map&) { BuyDialog::Instance()->BuyItem(ProductIds::WELCOME_PACK, {.source = "MapAdPopup"}); }},
    {[](const Map&) {
       return UnlockManager::MaxLevelUnlocked() >= MapFlow::MAXLEVEL && MapFlow::NeedShowLevelsComplete;
     },
     [](Map&) {
       ComingSoonButton::ShowComingSoonDialog();
       MapFlow::NeedShowLevelsComplete = false;
     }},
    {[](const Map&) { return NewAnimal() != Animals::None; },
     [](Map&) {
       PopupCanvas::Instance()->ShowUnlockUI(
           [](const Ref<UnlockUI>& popup) { popup->UnlockAnimal(NewAnimal(), false); });
     }},
    {[](const Map&) { return NewBird() != RescueBirdTheme::None; },
     [](Map&) {
       PopupCanvas::Instance()->ShowUnlockUI(
           [](const Ref<UnlockUI>& popup) { popup->UnlockBabyBirdTheme(NewBird(), false); });
     }},
    {[](const Map&) { return NewEnemy() != EnemyTheme::None; },
     [](Map&) {
       PopupCanvas::Instance()->ShowUnlockUI(
           [](const Ref<UnlockUI>& popup) { popup->UnlockDragonTheme(NewEnemy(), false); });
     }},
    {[](const Map& map) { return (UnlockManager::MaxLevelUnlocked() - 1) % 20 == 0 && map.HasUnlockingFunction(); },
     [](Map& map) { map.CallUnlockingFunction(); }},
    {[](const Map&) { return IsTimeToRate(); }, [](Map&) { RateDialog::Instance()->Prompt(); }},
    {[](const Map& map) {
       return map.crownRushTimer && CrownRushManager::IsUnlocked() && Crowns()->CanShowCrownRushInfo();
     },
     [](Map& map) {
       map.crownRushTimer->ShowCrownRushUI();
       Crowns()->PopUpShownForStreakChange();
     },
     CalledOff},
};

}  // namespace

bool ShowAdPopup::ShowLevelSpecificPopups() {
  for (const ArrivalPopup& popup : arrivalPopups) {
    if (!popup.isDue(*this)) continue;
    if (popup.playDialog == CalledOff) MapFlow::NeedShowPlayDialog = false;
    popup.show(*this);
    return popup.isAll;
  }
  return false;
}

void ShowAdPopup::ShowSpinWheel() { PlayGiftManager::Instance()->ShowSpinWheel(UIParent); }

void ShowAdPopup::LocalGiftTutorial() { TeachGift(localGiftButton, localGiftPosition, 0.5f); }
void ShowAdPopup::SpinWheelTutorial() { TeachGift(spinWheelButton, spinWheelGiftPosition, 0); }

void ShowAdPopup::TeachGift(const Ref<QivButtonInteractable>& button, const Ref<GameObject>& place, float delay) {
  const auto point = [button, place] {
    PlayGiftManager::Instance()->MarkReady();
    (*TutorialOverlay::Instance)->Show(place->Position(), button, false, false, false);
  };
  PaginationTabController::Instance()->GoToPage(TABS::GIFT,
                                                [this, point, delay] { Tween::Call(delay, point, gameObject); });
}
