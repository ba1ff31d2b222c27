/*
 * Each hook decides whether one thing is due at this arrival, starts it if so and returns true;
 * false tells the caller that the hook showed nothing. The decisions rest largely on the newest
 * and the highest unlocked level, and on flags in MapFlow that keep a thing from being shown
 * twice. No hook waits for what it has started to end. The lessons of the gift page at the end go
 * through the footer first, and point at a button only once that page is open.
 */
#include "map/arrival/MapHooks.h"

#include "config/UnlockManager.h"
#include "core/net/QivReachability.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/world/Tween.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "map/MapFlow.h"
#include "map/arrival/FirstPinAppreciation.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/arrival/UnlockUI.h"
#include "map/boxes/QivMapAchievementManager.h"
#include "map/footer/PaginationTabController.h"
#include "map/levels/ComingSoonButton.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"
#include "passes/offers/WelcomePackHandler.h"
#include "play/lessons/TutorialOverlay.h"
#include "popups/PopupCanvas.h"
#include "rewards/PlayGiftManager.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "social/RateDialog.h"
#include "ui/panels/PlaneTweener.h"

namespace {

// What comes with the level that was just unlocked.
template <class Kind>
bool ShowUnlocked(Kind (UnlockManager::*lookUp)(int, bool) const, void (UnlockUI::*show)(Kind, bool)) {
  const Kind unlocked = ((*UnlockManager::Instance()).*lookUp)(MapFlow::NewUnlockedLevel, true);
  // Kind::None means that nothing comes with this level, so each enum used here needs that value.
  if (unlocked == Kind::None) return false;
  // The lambda copies the kind and the method pointer, so it stays valid even if it runs after
  // this function has returned. The false is autoHide: the popup sets no timer to close itself.
  PopupCanvas::Instance()->ShowUnlockUI([=](const Ref<UnlockUI>& popup) { ((*popup).*show)(unlocked, false); });
  return true;
}

// Both values must match. For level 12, a newest level of 12 with a maximum of 12 gives true; with
// a maximum of 13 it gives false.
bool HasJustReached(int level) {
  return MapFlow::NewUnlockedLevel == level && UnlockManager::MaxLevelUnlocked() == level;
}

}  // namespace

bool MapHooks::ShowSpinWheel() {
  if (!PlayGiftManager::Instance()->CanShowAutospin()) return false;
  ShowAdPopup::Instance()->ShowSpinWheel();
  return true;
}

bool MapHooks::ExplainFirstPin() {
  const auto message = ShowAdPopup::Instance()->firstPin;
  if (!message || !FirstPinAppreciation::PerfectTimeToShowFirstTimePinInfo()) return false;
  message->Show();
  return true;
}

bool MapHooks::TeachFreeGift() {
  if (!HasJustReached(UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL()) || MapFlow::NewLevelRewardRecieved) return false;
  ShowAdPopup::Instance()->LocalGiftTutorial();
  // OpenAchievementBox tests the same flag, so while it is set neither this lesson nor a box
  // starts.
  MapFlow::NewLevelRewardRecieved = true;
  return true;
}

bool MapHooks::OfferWelcomePack() {
  // One matching entry is enough, but it must be the level just reached; the offer does not come
  // up at the levels between.
  if (std::ranges::none_of(UnlockManager::WELCOME_PACK_LEVEL, HasJustReached)) return false;
  if (SeasonalPackManager::IsPackPurchased(PackType::WELCOME) || WelcomePackHandler::IsOfferRunning()) return false;
  if (EndlessTreasureManager::IsRunning() || !BillingManager::IsBillingConnected()) return false;
  BuyDialog::Instance()->BuyItem(ProductIds::WELCOME_PACK, {.source = "MapAdPopup"});
  return true;
}

bool MapHooks::ShowAllLevelsDone() {
  if (UnlockManager::MaxLevelUnlocked() < MapFlow::MAXLEVEL || !MapFlow::NeedShowLevelsComplete) return false;
  ComingSoonButton::ShowComingSoonDialog();
  // Cleared once the dialog was asked for, so later arrivals at the last level stay quiet until
  // the flag is set again.
  MapFlow::NeedShowLevelsComplete = false;
  return true;
}

bool MapHooks::UnlockAnimal() { return ShowUnlocked(&UnlockManager::ToUnlockAnimal, &UnlockUI::UnlockAnimal); }

bool MapHooks::UnlockBird() {
  return ShowUnlocked(&UnlockManager::ToUnlockBabyBirdTheme, &UnlockUI::UnlockBabyBirdTheme);
}

bool MapHooks::UnlockEnemy() { return ShowUnlocked(&UnlockManager::ToUnlockDragonTheme, &UnlockUI::UnlockDragonTheme); }

bool MapHooks::OpenAchievementBox() {
  const auto boxes = QivMapAchievementManager::Instance();
  if (MapFlow::NewLevelRewardRecieved || !boxes->IsAchievementLevel(UnlockManager::MaxLevelUnlocked() - 1))
    return false;
  // A box sits on the level that was won, one below the level this unlocked. With 39 as both
  // newest and highest level, both tests look up 38. This second test refuses when the highest
  // level fits but was not unlocked just now.
  if (!boxes->IsAchievementLevel(MapFlow::NewUnlockedLevel - 1)) return false;
  ShowAdPopup::Instance()->CallUnlockingFunction();
  return true;
}

bool MapHooks::OpenGate() {
  // True at levels 21, 41, 61 and so on, for example (41 - 1) % 20 = 0. The && keeps the stored
  // opening from being called at other levels, and the result is still false if none was stored.
  return (UnlockManager::MaxLevelUnlocked() - 1) % 20 == 0 && ShowAdPopup::Instance()->CallUnlockingFunction();
}

bool MapHooks::AskForRating() {
  const int level = UnlockManager::MaxLevelUnlocked();
  if (!QivReachability::Instance()->IsReachable() || level < UnlockManager::MIN_RATE_LEVEL()) return false;
  // Either reason is enough, a prompt that is due or a listed level, but the connection and the
  // minimum level above are needed for both.
  if (!Service<RatingPrompt>::Get()->IsDue() && !std::ranges::count(UnlockManager::RATE_LEVELS, level)) return false;
  RateDialog::Instance()->Prompt();
  return true;
}

// --- the gift page

void ShowAdPopup::ShowSpinWheel() { PlayGiftManager::Instance()->ShowSpinWheel(UIParent); }

void ShowAdPopup::LocalGiftTutorial() { TeachGift(localGiftButton, localGiftPosition, 0.5f); }
void ShowAdPopup::SpinWheelTutorial() { TeachGift(spinWheelButton, spinWheelGiftPosition, 0); }

void ShowAdPopup::TeachGift(const Ref<QivButtonInteractable>& button, const Ref<GameObject>& place, float delay) {
  const auto footer = PaginationTabController::Instance();
  // Button and place are captured as copies, because the footer and the tween run this after
  // TeachGift has returned.
  const auto point = [footer, button, place] {
    footer->NeedBlocker(false);
    PlayGiftManager::Instance()->MarkReady();
    (*TutorialOverlay::Instance)->Show(place->Position(), button, false, false, false);
  };
  // The blocker goes on when the gift page is reached and comes off just before the overlay
  // appears, so it also covers the delay.
  footer->GoToPage(TABS::GIFT, [this, footer, point, delay] {
    footer->NeedBlocker(true);  // on another page the lesson would point beside the screen
    Tween::Call(delay, point, gameObject);
  });
}
