/*
 * Runs the box ladder from one stored record. When the map starts, an outdated record is dropped,
 * and once the clock has caught up a new one is made if the conditions allow it. The event counts
 * as live only after its popup has set the notified flag. Each opened box raises the tier in the
 * record, and passing the last tier empties it. Purchases arrive through static methods, which
 * work on the stored record when no manager exists.
 */
#include "events/treasure/EndlessTreasureManager.h"

#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/CustomLog.h"
#include "devtools/QivTesterTool.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/app/Platform.h"
#include "events/island/CupidIslandManager.h"
#include "events/treasure/ET_Box.h"
#include "events/treasure/ET_UI.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/PurchaseOffer.h"
#include "rewards/GiftManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

void ET_Data::Describe(Members<ET_Data>& members) {
  members("StartTime", &ET_Data::StartTime);
  members("EndTime", &ET_Data::EndTime);
  members("CurrentTier", &ET_Data::CurrentTier);
  members("IsEventStartNotified", &ET_Data::IsEventStartNotified);
}

COMPONENT(EndlessTreasureManager, Component) {}

DateTime EndlessTreasureManager::Now() {
  // Event dates are written and compared through this one method, so a tester's debug mode moves
  // them together.
  return QivTesterTool::IsDebugOnForTester() ? DateTime::Now() : QivUnbiasedTime::UtcNow();
}

void EndlessTreasureManager::OnCreated() {
  QivSingletonScene::OnCreated();
  localData.Load();
}

void EndlessTreasureManager::OnStarted() {
  // A leftover record would keep CanStartNewEvent from allowing the next event, as that asks for
  // an empty one.
  if (localData && Now() > localData->EndTime) localData = nullptr;
  StartOwnedTask(StartWhenDue());
  if (IsEventLive()) ShowAdPopup::Instance()->ShowEndlessTreasureBtn(true);
}

Task<> EndlessTreasureManager::StartWhenDue() {
  // The start date and the waiting times are taken from the clock, so nothing may begin before it
  // has caught up.
  co_await Until(&QivUnbiasedTime::HasCaughtUp);
  if (CanStartNewEvent()) StartNewEvent();
}

void EndlessTreasureManager::Save() {
  QivSingletonScene::Save();
  localData.Save();
}

// --- the event

bool EndlessTreasureManager::IsEventLive() const {
  // A new record exists before the player has heard of it; until ShowPopUp sets the flag, the
  // button stays hidden and RemainingTime is zero.
  if (!localData || !localData->IsEventStartNotified) return false;
  const DateTime now = Now();
  return localData->StartTime <= now && now <= localData->EndTime;
}

bool EndlessTreasureManager::CanStartNewEvent() const {
  constexpr int daysOfRestAfterPurchase = 15;
  // The testers' switch skips every condition below and only asks that no event is live.
  if ((QivTesterTool::IsTester() || Platform::IsEditor()) && TestEndlessTreasure && !IsEventLive()) return true;
  const bool isIslandLive = CupidIslandManager::Instance()->IsEventLive();
  const bool isEnabled = QivFireConfig::ENABLE_ENDLESS_TREASURE();
  const bool isUnlocked = UnlockManager::MaxLevelUnlocked() >= UnlockManager::ENDLESS_TREASSURE_UNLOCK_LEVEL();
  const bool isPackSeen = SeasonalPackManager::IsPackSeen(PackType::WELCOME);
  const bool hasBought = HasEndlessIap;
  const bool isReady = QivEventManager::Instance()->IsReady(EVENT_READY_KEY, true);
  const int days = GetDaysSinceLastEndlessIap();
  CustomLog::Log(Format(
      "isCupidLive {0},isEnabledFromServer {1},isUnlocked {2},isWelcomePackSeen {3},isNoPurchase {4},EndlessIapFlag "
      "{5},isEventReady {6},dayDiff {7},EndlessLastIapDate {8}",
      isIslandLive, isEnabled, isUnlocked, isPackSeen, !hasBought, hasBought, isReady, days, GetLastEndlessIapDate()));
  // Whole days count here: after a purchase 15 days and 23 hours ago the value is 15, which is not
  // above 15, so the player still waits. Without a purchase the date plays no part.
  return isEnabled && !isIslandLive && !localData && isUnlocked && isPackSeen && isReady &&
         (!hasBought || days > daysOfRestAfterPurchase);
}

void EndlessTreasureManager::StartNewEvent() {
  constexpr float hoursToNextTreasure = 168, hoursToIsland = 48;
  const DateTime now = Now();
  localData = MakeShared<ET_Data>(now, now.AddDays(2));
  localData.Save();
  // This wait is registered at the start, so it also covers a ladder that is never finished.
  // Opening the last box registers the key again with EVENT_GAP_TIMER_HOUR.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_READY_KEY, hoursToNextTreasure);
  CupidIslandManager::Instance()->ResetRegisterEventHours(hoursToIsland);
  canTriggerCupid = true;
}

// Away from the map there is no manager, only its record.
void EndlessTreasureManager::ShortenWaits() {
  StoredRecord<ET_Data> stored{PP_ET_DATA};
  if (!HasInstance()) stored.Load();
  // A manager that exists must be changed through its own copy, or its next save would write the
  // old dates back.
  auto& treasure = HasInstance() ? Instance()->localData : stored;
  const DateTime now = Now();
  if (treasure && QivEventManager::BeginNow(treasure->StartTime, treasure->EndTime, now)) treasure.Save();
  // A purchase date in the future would give negative days and stretch the rest period, so it is
  // pulled back to now.
  if (GetLastEndlessIapDate() > now) QivPlayerPrefs::SetDate(PP_ET_LAST_IAP_DATE, now);
}

void EndlessTreasureManager::FinishEvent(StoredRecord<ET_Data>& data) {
  // Only empties the record in memory; MoveToNextTier stores the result right afterwards.
  data = nullptr;
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_READY_KEY, EVENT_GAP_TIMER_HOUR);
}

bool EndlessTreasureManager::Announce() {
  // True only once for an event, because ShowPopUp sets the flag that is asked here.
  if (!HasInstance() || !Instance()->CanShowEventStartPopUp()) return false;
  Instance()->ShowPopUp(ShowAdPopup::Instance()->UIParent);
  ShowAdPopup::Instance()->ShowEndlessTreasureBtn(true);
  return true;
}

void EndlessTreasureManager::ShowPopUp(const Ref<GameObject>& parent) {
  if (localData) localData->IsEventStartNotified = true;
  localData.Save();
  OpenPopup(treasurePopUp, PopUpAssetLoader::GetEventPopUp("EndlessTreasurePopUp"), parent)->Show();
}

// --- boxes

void EndlessTreasureManager::GiveRewards() {
  if (localData) OpenBox(ET_Constants::Box(CurrentTier()).Gifts());
}

void EndlessTreasureManager::OpenBox(const List<Shared<GiftReward>>& gifts) {
  const Ref<ET_UI> popup = treasurePopUp;
  if (popup) popup->currentTierBox->OnBuySuccessfull();
  // The step is stored before the gifts are given, so the same box can't be opened again while the
  // burst is still running.
  MoveToNextTier(localData);
  const Vector2 from = popup ? popup->GetCurrentLadderPos() : Vector2();
  // A popup that was opened meanwhile shows the next box already.
  GiftManager::Instance()->GiveGiftsInBurst(gifts, Vector3(from.x, from.y, 0), [popup] {
    if (popup && HasInstance()) Instance()->MoveToFirst();
  });
}

void EndlessTreasureManager::MoveToFirst() {
  // After the last box the record is empty and the ladder has nothing to slide forward.
  if (treasurePopUp && localData) treasurePopUp->moveToFirst();
}

void EndlessTreasureManager::MoveToNextTier(StoredRecord<ET_Data>& data) {
  // The tier is raised first and then compared, so the last box leads to Tiers() + 1 and ends the
  // event. From then on data is empty and must not be read.
  if (++data->CurrentTier > ET_Constants::Tiers()) FinishEvent(data);
  data.Save();
}

// --- purchases

PurchaseOffer EndlessTreasureManager::Offer(const std::string& productId) {
  return {.gifts = ET_Constants::Box(ET_Constants::TierOf(productId)).Gifts()};
}

void EndlessTreasureManager::Deliver(const PurchaseOffer& offer) {
  OnPurchaseSuccessful(offer.productId);
  const int tier = ET_Constants::TierOf(offer.productId);
  if (HasInstance()) {
    // Both ways compare the tier first. If box 5 is delivered while the ladder stands at 6, its
    // gifts are given below and the tier stays 6.
    if (Instance()->CurrentTier() == tier) return Instance()->OpenBox(offer.gifts);
  } else {
    StoredRecord<ET_Data> stored{PP_ET_DATA};
    stored.Load();
    if (stored && stored->CurrentTier == tier) MoveToNextTier(stored);
  }
  GiftManager::Instance()->GiveGiftsInBurst(offer.gifts, Vector3());
}

void EndlessTreasureManager::OnPurchaseSuccessful(const std::string& productId) {
  // Products outside the ladder have no tier above 0 and must not start the rest period.
  if (ET_Constants::TierOf(productId) > 0) MarkEndlessIap(productId);
}

void EndlessTreasureManager::MarkEndlessIap(const std::string& productId) {
  HasEndlessIap = true;
  QivPlayerPrefs::SetDate(PP_ET_LAST_IAP_DATE, Now());
  CustomLog::Log(Format("Marked Endless Treasure IAP for product {0} at {1}", productId, Now()));
}

DateTime EndlessTreasureManager::GetLastEndlessIapDate() { return QivPlayerPrefs::GetDate(PP_ET_LAST_IAP_DATE); }

int EndlessTreasureManager::GetDaysSinceLastEndlessIap() {
  const DateTime last = GetLastEndlessIapDate();
  // No stored date means no purchase; the largest int passes every "more than so many days" check.
  if (last == DateTime::Min()) return std::numeric_limits<int>::max();
  // The cast cuts off the fraction, so 15.9 days count as 15.
  return static_cast<int>((QivUnbiasedTime::UtcNow() - last).TotalDays());
}
