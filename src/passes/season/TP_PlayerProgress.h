#pragma once

// What the player has done in one month's season.
struct TP_PlayerProgress {
  static void Describe(Members<TP_PlayerProgress>& members);

  bool IsPassPurchased = false;
  bool IsEventStartNotified = false;
  bool IsEventEndNotified = false;     // a buyer has seen that all is collected
  bool IsFreePassEndNotified = false;  // somebody without the pass has
  int PassPurchaseOnTier = 0;
  int CurrentTier = 0;  // the number of tiers once all are passed
  int CurrentTierGoldPinTarget = 10;
  int CurrentSeasonMonth = 0, CurrentSeasonYear = 0;  // an old record has no year
  int TotaFirstPinsCollected = 0;                     // towards the current tier
  int CurrentSeasonNumber = 0;
  Dictionary<int, int> DayFirstPinMap;  // by day of the season, since the target was last worked out
  Dictionary<int, int> LevelFirstPinMap;
  List<int> TierIdsForCollectedPaidRewards, TierIdsForCollectedFreeRewards;
};

// What the cloud keeps of the season.
struct TundrelPassData {
  static void Describe(Members<TundrelPassData>& members);
  static Shared<TundrelPassData> OfPlayer();
  bool IsOfSeason(const TundrelPassData& other) const;

  bool IsPassPurchased = false;
  int CurrentTier = 0;
  int CurrentSeasonMonth = 0;
  int CurrentSeasonNumber = 0;
  // 1 for each tier whose reward was taken, on whichever device: the server keeps the highest number of each place.
  // Older versions of the game know neither list.
  List<int> FreeRewardsTaken = {}, PaidRewardsTaken = {};
  int CurrentSeasonYear = 0;  // nor this
};
