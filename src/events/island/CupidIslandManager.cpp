/*
 * Decides when the island starts and ends and keeps account of paid sets of picks. StartNewEvent
 * closes whatever came before and writes a new record; EventOver reports the result and passes on
 * to OnForcefullyEndEventForBlockedUser, which wipes the board but first saves what was paid for.
 * Deliver books a payment, and TakePaidSet hands the sets out one at a time. Tier and sets are
 * stored values, so they outlive the event record.
 */
#include "events/island/CupidIslandManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "events/island/CupidIslandGameData.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/treasure/EndlessTreasureManager.h"

void CupidIslandEventData::Describe(Members<CupidIslandEventData>& members) {
  members("StartTime", &CupidIslandEventData::StartTime);
  members("EndTime", &CupidIslandEventData::EndTime);
  members("StartLevel", &CupidIslandEventData::StartLevel);
}

bool CupidIslandEventData::IsLive() const {
  const DateTime now = CupidIslandManager::Now();
  // Both ends are excluded, so an event isn't live yet at the very instant of its StartTime.
  return StartTime < now && now < EndTime;
}

DateTime CupidIslandManager::Now() {
  return EnhancedDebugTool::TestCupidIsland ? DateTime::Now() : QivUnbiasedTime::UtcNow();
}

bool CupidIslandManager::IsEventUnlocked() { return UnlockManager::MaxLevelUnlocked() >= 22; }

// Without a record nothing ends, so an island that a treasure has promised outlasts a restart.
void CupidIslandManager::Init() {
  EventData.Load();
  if (!EventData) return OnForcefullyEndEventForBlockedUser();
  if (!QivFireConfig::ENABLE_CUPIDISLAND_EVENT() || !IsEventUnlocked() || EventData->EndTime < Now()) EventOver();
}

// One island for each treasure: from two days after its start until the next one may come.
bool CupidIslandManager::CanStartEvent() const {
  if (!QivFireConfig::ENABLE_CUPIDISLAND_EVENT() || !IsEventUnlocked() || IsEventLive()) return false;
  if (EnhancedDebugTool::TestCupidIsland) return true;
  if (EndlessTreasureManager::HasInstance() && !EndlessTreasureManager::canTriggerCupid) return false;
  const auto timers = QivEventManager::Instance();
  return timers->IsReady(EVENT_READY_KEY, true) && !EndlessTreasureManager::IsRunning() &&
         !timers->IsReady(EndlessTreasureManager::EVENT_READY_KEY, true);
}

void CupidIslandManager::StartNewEvent() {
  // Must run before the new record is set: it reports and wipes the old one, puts the tier back to
  // 0 and clears canTriggerCupid.
  EventOver();
  const DateTime now = Now();
  const DateTime end = now.AddHours(EnhancedDebugTool::TestCupidIsland ? 1 : 48);
  EventData = MakeShared<CupidIslandEventData>(now, end, UnlockManager::MaxLevelUnlocked());
  SaveData();
}

void CupidIslandManager::ShortenWaits() {
  if (EventData && QivEventManager::BeginNow(EventData->StartTime, EventData->EndTime, Now())) SaveData();
}

void CupidIslandManager::EventOver() {
  if (EventData) {
    // Read before the tier is reset further down. At tier 2 the reported share is 2 / 5 = 0.4;
    // without the cast the division would give 0 for every tier below MAX_TIER.
    const int tier = CupidIslandEventCurrentTier;
    QivFirebaseAnalytics::SendEventEndHit("CupidIsland", {}, UnlockManager::MaxLevelUnlocked() - EventData->StartLevel,
                                          tier, MAX_TIER, static_cast<double>(tier) / MAX_TIER, {}, "Active");
  }
  EndlessTreasureManager::canTriggerCupid = false;
  OnForcefullyEndEventForBlockedUser();
}

void CupidIslandManager::OnForcefullyEndEventForBlockedUser() {
  if (CupidIslandUIManager::HasInstance()) CupidIslandUIManager::Instance()->DropBoard();
  // Has to precede the lines below, because it reads the stored board and the tier that they
  // erase.
  KeepPaidSets();
  Preferences::SetText(BOARD_KEY, "");
  Preferences::Delete("IsCupidIslandEventOpenFirstTimeToday");
  CupidIslandEventCurrentTier = 0;
  EventData = nullptr;
  PendingEventEndWhenPopupClosed = false;
  SaveData();
}

void CupidIslandManager::KeepPaidSets() {
  if (IsSetPaid) SpareSets = SpareSets + 1;
  IsSetPaid = false;
  const auto board = QivJsonConvert::DeserializeObscuredPrefs<Shared<CupidIslandGameData>>(BOARD_KEY);
  // Tier 0 is the free set and is never kept. At tier 2 with one pick left, BegunSets goes up by
  // one, unless that set had already come back once.
  const bool isBegun = CupidIslandEventCurrentTier > 0 && board && board->pickCount > 0;
  if (isBegun && !HasSetComeBack) BegunSets = BegunSets + 1;
}

void CupidIslandManager::ResetRegisterEventHours(float hours) {
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_READY_KEY, hours);
}

void CupidIslandManager::Deliver(const PurchaseOffer&) {
  // IsSetPaid can hold just one set, so a second payment before the first is used moves one to
  // SpareSets: two deliveries leave IsSetPaid true and SpareSets one higher.
  if (IsSetPaid) SpareSets = SpareSets + 1;
  IsSetPaid = true;
}

bool CupidIslandManager::TakePaidSet() {
  // Worked out anew on each call, before the counters change. With IsSetPaid true and one set each
  // in SpareSets and BegunSets, three calls take them in that order and only the third sets the
  // mark; a fourth clears it and returns false.
  HasSetComeBack = !IsSetPaid && SpareSets == 0 && BegunSets > 0;
  if (HasSetComeBack) {
    BegunSets = BegunSets - 1;
  } else if (IsSetPaid) {
    IsSetPaid = false;
  } else if (SpareSets > 0) {
    SpareSets = SpareSets - 1;
  } else {
    return false;
  }
  return true;
}
