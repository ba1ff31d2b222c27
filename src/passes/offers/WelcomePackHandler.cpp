/*
 * Starts, resurfaces and ends the three-in-one offer, and decides when the welcome and premium
 * packs are due. CanStart3In1Event is the gate and Start3In1OfferEvent saves the time window;
 * level wins then earn showings, which CanResurface3In1Offer spends. Deliver and
 * EndThreeInOneOffer are static and work on the stored record, so they do their job without a
 * handler too. Counters and the window live in storage, while the earned flags last only in
 * memory.
 */
#include "passes/offers/WelcomePackHandler.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/shop/SeasonalPackManager.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/offers/IAPProductAdButton.h"
#include "monetization/store/ProductIds.h"
#include "monetization/store/PurchaseOffer.h"
#include "passes/InGameEventsNotifier.h"
#include "passes/offers/WelcomePackPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/popups/GenericChestReward.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

constexpr int lastLevelWithoutOffer = 40;
constexpr int levelsBetweenShowings = 20;
constexpr int mostDaysOfAPack = 11;

// True only if the newly unlocked level is also the highest one and is listed as a pack level.
bool HasJustReachedPackLevel() {
  const int level = MapFlow::NewUnlockedLevel;
  return level == UnlockManager::MaxLevelUnlocked() && std::ranges::count(UnlockManager::WELCOME_PACK_LEVEL, level) > 0;
}

void OpenChestAndReward(const List<Shared<GiftReward>>& giftRewards) {
  GenericChestReward::Open(giftRewards, {}, "", TextStrings::Get(Localization::ID_CONGRATULATIONS), true);
}

}  // namespace

void WelcomePackEventData::Describe(Members<WelcomePackEventData>& members) {
  members("StartTime", &WelcomePackEventData::StartTime);
  members("EndTime", &WelcomePackEventData::EndTime);
}

bool WelcomePackEventData::IsLive() const {
  const DateTime now = WelcomePackHandler::Now();
  // The start counts, the end doesn't. If the clock is set back to before the start, the offer is
  // neither live nor over, so its record is kept.
  return StartTime <= now && now < EndTime;
}

COMPONENT(WelcomePackHandler, Component) { FIELDS(IAPProductAdButton); }

DateTime WelcomePackHandler::Now() {
  // Start, end and daily reset all use this one clock; mixing it with another would shift the
  // window by the time zone.
  return EnhancedDebugTool::IsDeviceTimeOn() ? QivUnbiasedTime::Now() : QivUnbiasedTime::UtcNow();
}

void WelcomePackHandler::OnCreated() {
  QivSingletonScene::OnCreated();
  InGameEventsNotifier::SubscribeToLevelWon({this, &WelcomePackHandler::OnLevelCleared});
  EventData.Load();
  if (!EventData) return;
  // A stored offer that ran out while no handler was there is closed now. Otherwise the ad button
  // is hidden to make way for it.
  IsOfferOver() ? EndThreeInOneOffer() : IAPProductAdButton->Show(false);
}

void WelcomePackHandler::OnDestroyed() {
  InGameEventsNotifier::UnsubscribeToLevelWon({this, &WelcomePackHandler::OnLevelCleared});
  QivSingletonScene::OnDestroyed();
}

// --- the welcome pack and the premium pack

bool WelcomePackHandler::IsWelcomePackLive() const {
  const bool isDue = HasJustReachedPackLevel() && !SeasonalPackManager::IsPackPurchased(PackType::WELCOME) &&
                     WelcomePackShownIndex < mostDaysOfAPack && !EndlessTreasureManager::IsRunning();
  return isDue || IAPProductAdButton->productToShow == ProductIds::WELCOME_PACK;
}

bool WelcomePackHandler::IsPremiumPackLive() const {
  // The premium pack follows the welcome pack: it is due only once that one is bought.
  const bool isDue = HasJustReachedPackLevel() && SeasonalPackManager::IsPackPurchased(PackType::WELCOME) &&
                     !SeasonalPackManager::IsPackPurchased(PackType::PREMIUM) &&
                     PremiumPackShownIndex < mostDaysOfAPack;
  return isDue || IAPProductAdButton->productToShow == ProductIds::PREMIUM_PACK;
}

bool WelcomePackHandler::CanResurfaceWelcomePack() {
  return IsWelcomePackLive() &&
         CanResurface(PackType::WELCOME, DailyWelcomePackShownCount, *canResurfacePopupOnLevelPass);
}

bool WelcomePackHandler::CanResurfacePremiumPack() {
  return IsPremiumPackLive() &&
         CanResurface(PackType::PREMIUM, DailyPremiumPackShownCount, canResurfacePremiumPackOnLevelPass);
}

bool WelcomePackHandler::CanResurface(PackType pack, const StoredValue<int>& shownToday, bool& isEarned) {
  if (shownToday > DAILY_POPUP_LIMIT) return false;
  // Asking spends the earned showing. Without one, the answer is yes only for a pack not yet seen.
  if (!std::exchange(isEarned, false)) return !SeasonalPackManager::IsPackSeen(pack);
  shownToday = shownToday + 1;
  return true;
}

void WelcomePackHandler::ResetDailyIfNeeded() {
  constexpr const char* LastResetDate = "WPH.LastResetDate";
  const std::string today = Now().ToText("yyyyMMdd");
  // Compares dates as text, so any other date, even an earlier one, starts a new day.
  if (Preferences::GetText(LastResetDate) == today) return;
  Preferences::SetText(LastResetDate, today);
  Daily3In1OfferShownCount = 0;
  // Has to read the daily counts before they are cleared below. Two showings on a day still add
  // one to the index, and a day without showings adds none.
  if (DailyWelcomePackShownCount > 0) WelcomePackShownIndex = WelcomePackShownIndex + 1;
  if (DailyPremiumPackShownCount > 0) PremiumPackShownIndex = PremiumPackShownIndex + 1;
  DailyWelcomePackShownCount = 0;
  DailyPremiumPackShownCount = 0;
}

// --- three in one

bool WelcomePackHandler::CanStart3In1Event() const {
  // The offer opens from level 41 on, and a live one can't be started again.
  if (UnlockManager::MaxLevelUnlocked() <= lastLevelWithoutOffer || Is3In1OfferLive()) return false;
  if (!QivEventManager::Instance()->IsReady(EVENT_READY_KEY, true)) return false;
  return !LocalAnalytics::Instance()->IsPaidUserWithoutSubscription() && !IsWelcomePackLive() && !IsPremiumPackLive();
}

void WelcomePackHandler::Start3In1OfferEvent() {
  const DateTime now = Now();
  EventData = MakeShared<WelcomePackEventData>(now, now.AddHours(PACK_ACTIVE_TIME_IN_HOURS));
  // Saved before the event is raised, because the map button answers it by asking whether the
  // offer is live.
  EventData.Save();
  QivEventManager::Instance()->RegisterEventHours(EVENT_READY_KEY, 24, PACK_COOLDOWN_TIME_IN_HOURS);
  ResetDailyIfNeeded();
  // Counting begins anew with the offer, so showings are earned at 20 wins, 40 wins and so on.
  LevelsClearedToday = 0;
  onThreeInOneEventStart->Raise();
  QivFirebaseAnalytics::SendThreeInOneOfferEvent("Triggered");
}

void WelcomePackHandler::Show3In1Offer() {
  OpenPopup(welcomePopupObj, PopUpAssetLoader::GetPopUp("ThreeInOnePopup"), ShowAdPopup::Instance()->UIParent)->Show();
}

void WelcomePackHandler::OnLevelCleared(int) {
  if (!Is3In1OfferLive()) return;
  LevelsClearedToday = LevelsClearedToday + 1;
  const bool isTested =
      EnhancedDebugTool::HasInstance() && EnhancedDebugTool::Instance()->TestThreeInOneOfferResurfaceLevel;
  if (isTested || LevelsClearedToday % levelsBetweenShowings == 0) canResurfacePopupOnLevelPass = true;
}

bool WelcomePackHandler::CanResurface3In1Offer() {
  // A refusal leaves the earned flag as it is. With a limit of 3, counts 0, 1 and 2 pass and 3 is
  // refused.
  if (!Is3In1OfferLive() || Daily3In1OfferShownCount >= DAILY_POPUP_LIMIT || !canResurfacePopupOnLevelPass)
    return false;
  // Counted here, not in the popup, so ask only when the offer will really be shown.
  Daily3In1OfferShownCount = Daily3In1OfferShownCount + 1;
  canResurfacePopupOnLevelPass = false;
  return true;
}

void WelcomePackHandler::Deliver(const PurchaseOffer& offer) {
  ThreeInOneOfferPurchased = true;
  // The offer ends before the gifts are handed out, so it is no longer on sale while the chest
  // opens.
  EndThreeInOneOffer();
  QivFirebaseAnalytics::SendThreeInOneOfferPurchased(offer.productId);
  // The chest is for the map with a handler; elsewhere the gifts are given directly.
  if (!HasInstance() || !Constants::Levels::IsMap()) return GiftManager::Instance()->GiveGifts(offer.gifts);
  OpenChestAndReward(offer.gifts);
}

void WelcomePackHandler::EndThreeInOneOffer() {
  // Loads its own copy by key, since there may be no handler to hold one.
  StoredRecord<WelcomePackEventData> stored{PP_EVENT_DATA_KEY};
  stored.Load();
  // With nothing stored the offer has already ended, so a second call neither raises the index nor
  // resets the cooldown.
  if (!stored) return;
  stored = nullptr;
  stored.Save();
  ThreeInOneOfferShownIndex = ThreeInOneOfferShownIndex + 1;
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_READY_KEY, PACK_COOLDOWN_TIME_IN_HOURS);
  if (!HasInstance()) return;
  // The handler's copy must go as well, or it would still report a live offer until its end time.
  Instance()->EventData = nullptr;
  Instance()->IAPProductAdButton->Show(true);
}
