#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "rewards/GiftReward.h"

class AdventureSuppliesPopup;

// Its times are local.
struct AdventureSuppliesSaveData {
  static void Describe(Members<AdventureSuppliesSaveData>& members);

  static constexpr int OfferDurationDays = 3;
  static constexpr int Claims = 3;

  bool IsActive = false;
  bool IsPurchased = false;
  DateTime ActivationTime, EndTime;  // of the offer; what is bought can be claimed later, too
  DateTime NextRewardTime;
  int NextDayIndex = 0;  // claims made

  bool IsOfferLive() const { return IsActive && (!IsPurchased || NextDayIndex < Claims); }
  TimeSpan GetTimeRemaining() const;
};

// For players who come back after a long time, every second time: a pack that gives on three days.
class AdventureSuppliesManager : public QivSingletonUpdater<AdventureSuppliesManager> {
 public:
  using Gifts = List<Shared<GiftReward>>;

  static inline Static<Event<>> OnEventStarted, OnTimeUpdate, OnEventEnded;
  static inline Static<Event<>> OnRewardsClaimed;  // they have arrived

  static constexpr const char* SaveDataKey = "AdventureSuppliesSaveData";
  static constexpr int InactiveDaysThreshold = 15;
  static constexpr int MinSessionMinutes = 5;
  static constexpr StoredValue<int> OfferCycleCount{"adventuresupplies.offer.cycle.count", 0};

  bool IsTestActive = false;  // makes an offer due at once

  const AdventureSuppliesSaveData& CurrentData() const { return *saveData; }
  bool IsActive() const { return saveData->IsOfferLive(); }
  bool IsPurchased() const { return saveData->IsPurchased; }
  bool AnyRewardsAvailable() const;

  void OnLevelComplete() { levelFinishedInSession = true; }
  // Whether a claim waits or an offer has begun just now.
  bool CanShow();
  void ShowPopup();

  // Those of the days 0 to 2; the later ones are drawn in part.
  static Gifts RewardsOfDay(int day);
  // The gifts of the first day come with the purchase, and are owed already.
  void PurchaseSuccess(const Gifts& firstDay);
  void ClaimReward();
  void ShortenWaits();

  void Init() override;
  void Save() override { saveData.Save(); }

 private:
  void QivUpdate() override;
  bool CanShowPopup();
  void StartOffer();
  void PurchasePack();
  void SetNextRewardTime();
  void CountClaim(const Gifts& gifts);
  static Gifts GetRandomRewardsSet2(int count);

  StoredRecord<AdventureSuppliesSaveData> saveData{SaveDataKey};  // never none
  DateTime initTime;
  bool levelFinishedInSession = false;
  bool isReturningUser = false;  // until this return has brought an offer or was skipped
  Ref<AdventureSuppliesPopup> adventureSuppliesPopup;
};
