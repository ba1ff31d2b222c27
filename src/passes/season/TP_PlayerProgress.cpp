/*
 * Binds the player's season record and its cloud counterpart to their field names, and makes the
 * cloud record out of the running pass. OfPlayer takes the snapshot, and IsOfSeason tells whether
 * two such records may be compared as one season.
 */
#include "passes/season/TP_PlayerProgress.h"

#include "passes/season/TundrelPassManager.h"

void TP_PlayerProgress::Describe(Members<TP_PlayerProgress>& members) {
  members("IsPassPurchased", &TP_PlayerProgress::IsPassPurchased);
  members("IsEventStartNotified", &TP_PlayerProgress::IsEventStartNotified);
  members("IsEventEndNotified", &TP_PlayerProgress::IsEventEndNotified);
  members("IsFreePassEndNotified", &TP_PlayerProgress::IsFreePassEndNotified);
  members("PassPurchaseOnTier", &TP_PlayerProgress::PassPurchaseOnTier);
  members("CurrentTier", &TP_PlayerProgress::CurrentTier);
  members("CurrentTierGoldPinTarget", &TP_PlayerProgress::CurrentTierGoldPinTarget);
  members("CurrentSeasonMonth", &TP_PlayerProgress::CurrentSeasonMonth);
  members("TotaFirstPinsCollected", &TP_PlayerProgress::TotaFirstPinsCollected);
  members("CurrentSeasonNumber", &TP_PlayerProgress::CurrentSeasonNumber);
  members("DayFirstPinMap", &TP_PlayerProgress::DayFirstPinMap);
  members("LevelFirstPinMap", &TP_PlayerProgress::LevelFirstPinMap);
  members("TierIdsForCollectedPaidRewards", &TP_PlayerProgress::TierIdsForCollectedPaidRewards);
  members("TierIdsForCollectedFreeRewards", &TP_PlayerProgress::TierIdsForCollectedFreeRewards);
  members("CurrentSeasonYear", &TP_PlayerProgress::CurrentSeasonYear);
}

void TundrelPassData::Describe(Members<TundrelPassData>& members) {
  members("IsPassPurchased", &TundrelPassData::IsPassPurchased);
  members("CurrentTier", &TundrelPassData::CurrentTier);
  members("CurrentSeasonMonth", &TundrelPassData::CurrentSeasonMonth);
  members("CurrentSeasonNumber", &TundrelPassData::CurrentSeasonNumber);
  members("FreeRewardsTaken", &TundrelPassData::FreeRewardsTaken);
  members("PaidRewardsTaken", &TundrelPassData::PaidRewardsTaken);
  members("CurrentSeasonYear", &TundrelPassData::CurrentSeasonYear);
}

bool TundrelPassData::IsOfSeason(const TundrelPassData& other) const {
  // A year of 0 means unknown, and then the month alone decides. So a record without a year
  // matches the same month of two different years, though those two don't match each other.
  const bool isYearTold = CurrentSeasonYear != 0 && other.CurrentSeasonYear != 0;
  return CurrentSeasonMonth == other.CurrentSeasonMonth &&
         (!isYearTold || CurrentSeasonYear == other.CurrentSeasonYear);
}

Shared<TundrelPassData> TundrelPassData::OfPlayer() {
  // Without a manager the record stays at its defaults: month 0, no pass and empty lists.
  if (!TundrelPassManager::HasInstance()) return MakeShared<TundrelPassData>();
  const auto pass = TundrelPassManager::Instance();
  pass->CheckMonth();  // or last month's purchase would go up as this month's
  // The arguments fill the fields in the order of their declaration. Three of them are plain ints,
  // so reordering the fields would mix up tier, month and number without an error.
  const auto data = MakeShared<TundrelPassData>(pass->IsPassPurchased(), pass->CurrentTier(),
                                                TundrelPassManager::Now().Month(), pass->CurrentSeasonNumber());
  data->CurrentSeasonYear = pass->playerProgress->CurrentSeasonYear;
  // Tiers not taken are written too, as 0, because the place in the list is the tier number. With
  // only tiers 0 and 2 taken the list begins 1, 0, 1.
  for (int tier = 0; tier < TundrelPassManager::TotalTiers(); tier++) {
    data->FreeRewardsTaken.push_back(pass->IsFreeRewardCollectedForTier(tier));
    data->PaidRewardsTaken.push_back(pass->IsPaidRewardCollectedForTier(tier));
  }
  return data;
}
