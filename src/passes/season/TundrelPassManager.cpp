#include "passes/season/TundrelPassManager.h"

#include <cmath>
#include <tuple>

#include "analytics/QivFireInitializer.h"
#include "analytics/notifications/LocalNotifications.h"
#include "backend/Qivas.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "engine/world/Tween.h"
#include "map/MapGameSceneTransitioner.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TP_Constants.h"

namespace {

constexpr int seasonFirstDay = 2;
constexpr int daysForNewTarget = 5;
constexpr int highestPinTarget = 35;

// What the phone showed when the pass was paid before the date was sure, as after midnight in the store.
constexpr StoredValue<int> monthInDoubt{"TundrelPassManager.MonthInDoubt", 0};

bool IsAtSeasonLevel() { return UnlockManager::MaxLevelUnlocked() >= UnlockManager::TUNDREL_PASS_UNLOCK_LEVEL(); }

void MarkTiersBelow(List<int>& collected, int end) {
  for (int tier = 0; tier < end; tier++) {
    if (!collected.Contains(tier)) collected.push_back(tier);
  }
}

void MarkTaken(List<int>& collected, const List<int>& flags) {
  for (int tier = 0; tier < flags.Count(); tier++) {
    if (flags[tier] && !collected.Contains(tier)) collected.push_back(tier);
  }
}

}  // namespace

void TundrelPassManager::Init() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &TundrelPassManager::OnSceneSwitched);
  // The map may show before the date is sure.
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &TundrelPassManager::CheckMonth);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &TundrelPassManager::CheckMonth);
  RecordOwner::Changed->AddOnce(this, &TundrelPassManager::OwnerChanged);
  playerProgress.Load();
  if (!playerProgress) playerProgress = MakeShared<TP_PlayerProgress>();
  CheckMonth();
}

void TundrelPassManager::OnStarted() {
  if (!QivFireInitializer::HasInstance()) return;
  QivFireInitializer::Instance()->onQivFireInitialized.AddOnce(this, &TundrelPassManager::RefreshUnlocked);
}

void TundrelPassManager::RefreshUnlocked() { isUnlocked = HasReachedSeason(); }

void TundrelPassManager::OnSceneSwitched(ActiveScene) {
  if (!Constants::Levels::IsMap()) return;
  RefreshUnlocked();
  CheckCompletion();
  CheckMonth();
}

void TundrelPassManager::QivUpdate() {
  if (EnhancedDebugTool::TestTundrelPass) CheckMonth();
  CheckCompletion();
}

// --- the calendar

DateTime TundrelPassManager::Now() {
  if (EnhancedDebugTool::TestTundrelPass) return DateTime::Now().AddDays(*EnhancedDebugTool::localDay);
  return QivUnbiasedTime::UtcNow();
}

int TundrelPassManager::EventEndDate() {
  const DateTime now = Now();
  return DateTime::DaysInMonth(now.Year(), now.Month());
}

DateTime TundrelPassManager::EventEndTime() { return GetDayFromTier(0).AddMonths(1).AddSeconds(-1); }

DateTime TundrelPassManager::GetDayFromTier(int tier) {
  const DateTime now = Now();
  return DateTime(now.Year(), now.Month(), 1).AddDays(tier);
}

// The makers may move the level at any time, and after a start the game doesn't know yet that they have.
bool TundrelPassManager::HasReachedSeason() { return IsAtSeasonLevel() || HasPaidSeason(); }

bool TundrelPassManager::IsEventLive() { return HasReachedSeason() && Now().Day() >= seasonFirstDay; }

bool TundrelPassManager::IsOfThisMonth(const TP_PlayerProgress& season) {
  const DateTime now = Now();
  const bool isOfThisYear = season.CurrentSeasonYear == 0 || season.CurrentSeasonYear == now.Year();
  return isOfThisYear && season.CurrentSeasonMonth == now.Month();
}

void TundrelPassManager::CheckMonth() {
  const DateTime now = Now();
  int& year = playerProgress->CurrentSeasonYear;
  if (year == 0 && QivUnbiasedTime::IsDateConfirmed()) {  // a wrong year would part the player from his pass
    year = now.Year() - (playerProgress->CurrentSeasonMonth > now.Month() ? 1 : 0);
  }
  if (!IsOfThisMonth()) ChangeSeason();
  if (monthInDoubt == 0 || !QivUnbiasedTime::HasSettled()) return;
  const bool isPaid = monthInDoubt == playerProgress->CurrentSeasonMonth;
  monthInDoubt = 0;
  if (!isPaid || IsPassPurchased()) return;
  MarkPaid();
  Save();
  Qivas::RecordChanged();
}

void TundrelPassManager::ChangeSeason() {
  auto others = QivJsonConvert::DeserializeObscuredPrefs(OTHER_SEASONS_KEY, List<TP_PlayerProgress>());
  if (playerProgress->CurrentSeasonMonth != 0) others.push_back(*playerProgress);
  const auto known = std::ranges::find_if(others, [](const auto& season) { return IsOfThisMonth(season); });
  if (known != others.end()) {
    *playerProgress = *known;
    others.erase(known);
  } else {
    const DateTime now = Now();
    *playerProgress = {.CurrentSeasonMonth = now.Month(),
                       .CurrentSeasonYear = now.Year(),
                       .CurrentSeasonNumber = CurrentSeasonNumber() + 1};
  }
  // A season that is over goes first, a paid one last. Of equals it is the oldest, but not that of the last sure date.
  if (others.size() > keptSeasons) {
    const DateTime sure = QivUnbiasedTime::ConfirmedUtcNow();
    const auto worth = [sure](const TP_PlayerProgress& season) {
      const bool hasYear = season.CurrentSeasonYear != 0;  // older versions stored none
      const int years = hasYear ? season.CurrentSeasonYear - sure.Year() : 0;
      const int months = 12 * years + season.CurrentSeasonMonth - sure.Month();
      const bool isOver = hasYear && months < 0;
      return std::tuple(!isOver, season.IsPassPurchased, months == 0);
    };
    others.erase(std::ranges::min_element(others, {}, worth));
  }
  QivJsonConvert::SerializeObscuredPrefs(OTHER_SEASONS_KEY, others);
  Save();
  nextSeason.Plan();
}

std::string TundrelPassManager::GetEventName() const {
  return TP_Constants::GetSeasonName(playerProgress->CurrentSeasonMonth);
}

// The wallet asks before the manager is made and after it has gone; it must not take a holder's lives then.
bool TundrelPassManager::HasPaidSeason() {
  const Shared<TP_PlayerProgress> season =
      HasInstance() ? Shared<TP_PlayerProgress>(Instance()->playerProgress)
                    : QivJsonConvert::DeserializeObscuredPrefs<Shared<TP_PlayerProgress>>(PROGRESS_KEY);
  return season && season->IsPassPurchased && IsOfThisMonth(*season);
}

bool TundrelPassManager::HasPerks() { return HasPaidSeason() && Now().Day() >= seasonFirstDay; }

bool TundrelPassManager::CanOfferPass() {
  return HasInstance() && Instance()->IsSeasonOpen() && !Instance()->IsPassPurchased();
}

// --- beginning and end

void TundrelPassManager::StartEvent() {
  GetPassActiveLevel = UnlockManager::MaxLevelUnlocked();
  playerProgress->IsEventStartNotified = true;
  Save();
  OnEventStart->Raise();
}

void TundrelPassManager::CheckCompletion() {
  ShowEventEndPopUp = false;
  if (!isUnlocked) return;
  if (IsEventStarted()) OnEventTimeUpdate->Raise();
  const bool isTold =
      playerProgress->IsEventEndNotified || (!IsPassPurchased() && playerProgress->IsFreePassEndNotified);
  ShowEventEndPopUp = CurrentTier() == TotalTiers() && !isTold && !IsRewardAvailable();
}

bool TundrelPassManager::CanShowEventEndPopUp() {
  CheckCompletion();
  return ShowEventEndPopUp;
}

void TundrelPassManager::ShowTundrelPassEndPopUp() { DuvessaPassHelper::ShowEndPopup(); }

// Whoever has no pass may still buy it and collect the rest.
void TundrelPassManager::FinishEvent() {
  (IsPassPurchased() ? playerProgress->IsEventEndNotified : playerProgress->IsFreePassEndNotified) = true;
  Save();
  if (!IsPassPurchased()) return;
  Tween::Call(
      1, [] { OnEventEnd->Raise(); }, gameObject);
  nextSeason.Plan();
}

// Whoever has finished a season with the pass is called when the next one begins, also on the day between the two. He
// is called at the hour at which he plays.
Reminder::Call TundrelPassManager::NextSeasonCall() const {
  if (!IsAtSeasonLevel()) return {};
  auto seasons = QivJsonConvert::DeserializeObscuredPrefs(OTHER_SEASONS_KEY, List<TP_PlayerProgress>());
  seasons.push_back(*playerProgress);
  const DateTime now = QivUnbiasedTime::Now();
  TimeSpan untilNext;
  for (const TP_PlayerProgress& season : seasons) {
    if (!season.IsEventEndNotified || season.CurrentSeasonYear == 0) continue;
    const DateTime start = DateTime(season.CurrentSeasonYear, season.CurrentSeasonMonth, seasonFirstDay).AddMonths(1);
    untilNext = std::max(untilNext, start + now.TimeOfDay() - now);
  }
  return {untilNext, &LocalNotifications::ScheduleTundrelPass};
}

// --- pins and tiers

// Pins count from the season's first day on, also before the player has heard of it.
void TundrelPassManager::AddGoldPin(int level, bool isFirstPinTaken) {
  if (!IsEventLive() || !IsOfThisMonth() || !isFirstPinTaken) return;
  const int pins = EnhancedDebugTool::AddDummyStars ? GetFirstPinsTargetForCurrentTier() : 1;
  const int day = Now().Day() - seasonFirstDay;
  playerProgress->LevelFirstPinMap.Set(level, playerProgress->LevelFirstPinMap.Get(level) + pins);
  playerProgress->DayFirstPinMap.Set(day, playerProgress->DayFirstPinMap.Get(day) + pins);
  playerProgress->TotaFirstPinsCollected += pins;
  Save();
}

int TundrelPassManager::GetFirstPinsCollectedForCurrentTier() const {
  if (EnhancedDebugTool::HasInstance() && EnhancedDebugTool::Instance()->PassGoldPinFill) return 100;
  return playerProgress->TotaFirstPinsCollected;
}

bool TundrelPassManager::IsRewardReadyForCurrentTier() const {
  return GetFirstPinsCollectedForCurrentTier() >= GetFirstPinsTargetForCurrentTier();
}

bool TundrelPassManager::IsFreeRewardCollectedForTier(int tier) const {
  return playerProgress->TierIdsForCollectedFreeRewards.Contains(tier);
}

bool TundrelPassManager::IsPaidRewardCollectedForTier(int tier) const {
  return playerProgress->TierIdsForCollectedPaidRewards.Contains(tier);
}

bool TundrelPassManager::CanCollect(int tier, bool paid) const {
  if (!IsEventLive() || !IsOfThisMonth() || tier > CurrentTier() || tier >= TotalTiers()) return false;
  if (paid ? !IsPassPurchased() || IsPaidRewardCollectedForTier(tier) : IsFreeRewardCollectedForTier(tier))
    return false;
  return tier < CurrentTier() || (IsCurrentTierReady() && (tier == 0 || IsRewardReadyForCurrentTier()));
}

std::optional<int> TundrelPassManager::FirstToCollect() const {
  for (const bool paid : {false, true}) {
    for (int tier = 0; tier <= CurrentTier(); tier++) {
      if (CanCollect(tier, paid)) return tier;
    }
  }
  return std::nullopt;
}

void TundrelPassManager::CollectFreeReward(int tier) {
  playerProgress->TierIdsForCollectedFreeRewards.push_back(tier);
  Save();
  Qivas::RecordChanged();
  OnRewardCollected->Raise();
}

void TundrelPassManager::CollectPaidReward(int tier) {
  playerProgress->TierIdsForCollectedPaidRewards.push_back(tier);
  Save();
  Qivas::RecordChanged();
  OnRewardCollected->Raise();
}

// The first tier costs no pins, and those that are left over count for the next one.
void TundrelPassManager::UnlockNewTier() {
  const int tier = ++playerProgress->CurrentTier;
  Qivas::RecordChanged();
  if (tier >= TotalTiers()) return Save();
  if (tier >= 2) playerProgress->TotaFirstPinsCollected -= GetFirstPinsTargetForCurrentTier();
  playerProgress->CurrentTierGoldPinTarget = GetTargetFirstPins();
  Save();
  OnTierChange->Raise(tier);
}

// It follows the pins that the player earns on a day, in tens, and never sinks.
int TundrelPassManager::GetTargetFirstPins() {
  const int old = GetFirstPinsTargetForCurrentTier();
  auto& days = playerProgress->DayFirstPinMap;
  if (days.Count() < daysForNewTarget) return old;
  float pins = 0;
  for (const auto& day : days) pins += static_cast<float>(day.second);
  const int candidate = 10 * static_cast<int>(std::ceil(pins / static_cast<float>(days.Count()) / 10));
  days.Clear();
  return candidate < old ? old : std::min(candidate, highestPinTarget);
}

// Tiers, pins and taken rewards wait for the former player's return. What was paid on this phone stays paid on it.
void TundrelPassManager::OwnerChanged(const RecordOwner::Change& change) {
  CheckMonth();
  const bool isPaid = IsPassPurchased(), isTold = playerProgress->IsEventStartNotified;
  *playerProgress = change.Exchange("TundrelPassManager.SeasonOf", *playerProgress);
  CheckMonth();
  playerProgress->IsEventStartNotified |= isTold;
  if (isPaid && !IsPassPurchased()) MarkPaid();
  Save();
  nextSeason.Plan();
  OnSeasonLoaded->Raise();
}

// --- the purchase

void TundrelPassManager::ShowTundrelPassPurchasePopUp() {
  if (!IsEventLive()) return;
  if (!IsPassPurchased()) return DuvessaPassHelper::ShowBuyPopup();
  if (DuvessaPassHelper::HasInstance()) DuvessaPassHelper::Instance()->ShowTierPopup();
}

// The first tier's paid reward comes with the purchase.
void TundrelPassManager::MarkPaid() {
  playerProgress->IsPassPurchased = true;
  playerProgress->PassPurchaseOnTier = CurrentTier();
  MarkTiersBelow(playerProgress->TierIdsForCollectedPaidRewards, 1);
}

void TundrelPassManager::OnPassPurchaseSuccess() {
  CheckMonth();  // what is paid after midnight must not go with the old season
  MarkPaid();
  if (!QivUnbiasedTime::HasSettled()) monthInDoubt = QivUnbiasedTime::ReportedUtcNow().Month();
  Save();
  OnRewardCollected->Raise();
  OnPassPurchased->Raise();
}

// What the other phone has paid for its tiers is gone here, too.
void TundrelPassManager::CatchUp(const TundrelPassData& ahead) {
  TP_PlayerProgress& season = *playerProgress;
  const int tier = std::min(ahead.CurrentTier, TotalTiers());
  const int paidTiers = tier - std::max(season.CurrentTier, 1);  // the first costs none
  season.TotaFirstPinsCollected =
      std::max(season.TotaFirstPinsCollected - std::max(paidTiers, 0) * season.CurrentTierGoldPinTarget, 0);
  season.CurrentTier = tier;
  season.CurrentSeasonNumber = ahead.CurrentSeasonNumber;
  season.DayFirstPinMap.Clear();
  season.LevelFirstPinMap.Clear();
}

// Where the record doesn't say what was taken, the tier just below the current one is left to be collected.
void TundrelPassManager::DataRetrievedFromServer(const TundrelPassData& data) {
  if (!IsOfThisMonth({.CurrentSeasonMonth = data.CurrentSeasonMonth, .CurrentSeasonYear = data.CurrentSeasonYear})) {
    return;
  }
  CheckMonth();
  QivLog::Info("Data fecthed from Server : " + QivJsonConvert::SerializeObject(data));
  TP_PlayerProgress& season = *playerProgress;
  const bool isAhead = data.CurrentTier > season.CurrentTier;
  if (isAhead) {
    CatchUp(data);
    if (data.FreeRewardsTaken.empty()) {
      MarkTiersBelow(season.TierIdsForCollectedFreeRewards, season.CurrentTier - 1);
    }
  }
  MarkTaken(season.TierIdsForCollectedFreeRewards, data.FreeRewardsTaken);
  MarkTaken(season.TierIdsForCollectedPaidRewards, data.PaidRewardsTaken);
  // What this device has sent itself comes back at every start, and takes none of the rewards that wait here.
  if (data.IsPassPurchased && (!season.IsPassPurchased || isAhead)) {
    season.IsPassPurchased = true;
    season.PassPurchaseOnTier = season.CurrentTier;
    if (data.PaidRewardsTaken.empty()) {
      MarkTiersBelow(season.TierIdsForCollectedPaidRewards, std::max(season.CurrentTier - 1, 1));
    }
  }
  Save();
  OnSeasonLoaded->Raise();
}
