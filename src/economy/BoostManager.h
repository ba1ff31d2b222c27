#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "economy/BoostType.h"
#include "engine/culture/DateTime.h"

enum class ActiveScene;
enum class GiftType;
enum class ReasonLabel;

// The boosts that the player owns, those chosen for the next level, and how a level gets them when it starts.
class BoostManager : public QivSingleton<BoostManager> {
 public:
  // With a new boost comes a free pack of so many.
  static constexpr int FREE_INGAME_BOOST_COUNT = 2;
  static constexpr int FREE_PRELEVEL_BOOST_COUNT = 2;

  // Counts, times or the choice have changed, or a level has got its boosts.
  static inline Static<Event<>> BoostChanged;
  static inline Static<Event<BoostType>> CrownRushPowerupAwarded;

  // Won from an offer, for the next level.
  static constexpr StoredValue<BoostType> freePreLevelBooster{"BoostManager.FreePreLevelBooster", BoostType::None};

  Dictionary<BoostType, int> boostPurchased;
  Dictionary<BoostType, DateTime> infiniteBoostPurchased;  // until when, in UTC of the trusted clock
  List<BoostType> preLevelBoosts;                          // boosts of bonus levels or others, never both
  bool CrownrushAwarded = false;
  bool isAwardingFreeReward = false;

  int GetBoostCount(BoostType boost);
  int GetOrigCost(BoostType boost);
  bool BuyBoost(BoostType boost, int quantity, int price);
  // Timed boosts come in minutes.
  void AddBoost(BoostType boost, int quantity, bool showToast, ReasonLabel reasonLabel, bool playAudio, int price);
  bool SpendBoost(BoostType boost, const std::string& reasonLabel);

  void TogglePreLevelBoost(BoostType boost, bool addBack = false);
  bool IsPreLevelBoostActivated(BoostType boost) const;
  bool IsAnyPreLevelBoostActivated() const { return !preLevelBoosts.empty(); }
  void ClearSelectedBooster() { preLevelBoosts.clear(); }
  // Only what fits a bonus level, or any other level, stays chosen.
  void CheckForValidBoost(bool checkForDavaduzavboost);
  void MarkPreLevelBoostUsed();

  bool IsFreeBoost(BoostType boost) const;
  void AddFreeAwardedBoost(BoostType freeBoostType);
  void MarkFreeBoostUsed();
  void AwardFreeGift();
  // Gives the level its boosts one after the other; the callback lets the player begin.
  void LevelStarted(float spawnDelay, bool isNormalLevel, Action<> callback);

  TimeSpan GetTimeRemainingForInfiniteBoost(BoostType boost) const;  // negative once it is over
  void ResetTimeRemainingForInfiniteBoost(BoostType boost, int seconds);
  // Once the date is sure: what was given shortly before lasts as long as it should.
  void MoveInfiniteBoosts();

  // One that the player could use now; the others are taken out of the list.
  BoostType GetRandomBoost(List<BoostType>& boosts) const;
  static BoostType ConvertGiftTypeToBoostType(GiftType giftType);

  void Check();
  void SaveData() const;
  void Init() override;

  // Nothing in the game calls these yet.
  bool HasInGameBoosts();
  bool HavePreLevelBoosts();
  bool HaveDavaduzavBoosts();

 private:
  void Save() override;
  void SceneSwitched(ActiveScene mode);
  void LoadInfiniteBoosts();

  Task<> AwardCrownRushBoosts();
  Task<> AwardPreLevelBoosts(float spawnDelay, Action<> callback);
  Task<> AwardStoryBoosts(float spawnDelay, Action<> callback);
  void FinishLevelStart(const Action<>& callback);

  List<BoostType> infiniteInDoubt;  // lengthened before the date was sure
};
