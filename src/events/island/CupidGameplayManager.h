#pragma once

#include <map>

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "events/island/CupidIslandGameData.h"

class CupidIslandAnimations;
class CupidIslandBoardTile;

// The island's board. Picks come in sets; after each the won gifts fly off and what is left is dealt again, worth more.
// A pick is stored and its gifts are owed in the step of the touch. The draws are in CupidGameplayDraws.cpp.
class CupidGameplayManager : public QivSingletonScene<CupidGameplayManager> {
 public:
  static void Describe(Members<CupidGameplayManager>& members);
  using Reward = CupidIslandTileRewardContainerData;
  using Slot = CupidIslandTileContainerData;
  using Gifts = List<Shared<GiftReward>>;

  static constexpr const char* COMBO_KEY = "CupidComboBoosterType";
  static constexpr StoredValue<int> CupidIslandDisplayCounter{"CupidIslandDisplay", 0};  // fresh boards so far
  static constexpr StoredValue<bool> CupidFirstPurchaseDone{"CupidFirstPurchase", false};

  CupidIslandGameData gameData;  // without slots until it is dealt, and again when the event is over
  int turnsLeft = 0;
  bool isClickable = false;
  List<Ref<CupidIslandBoardTile>> boardTiles;
  Ref<CupidIslandRewardContainerDataSO> rewardContainerData;
  Ref<CupidIslandAnimations> tileAnimations;
  List<GiftType> comboGiftTypes;

  static int CupidIslandEventCurrentTier();
  static bool isPremium() { return CupidIslandEventCurrentTier() > 0; }
  static int PicksOfSet() { return CupidIslandEventCurrentTier() == 4 ? 4 : 3; }
  static float GetGiftItemScale(GiftType gift);
  Gifts GetGift(const Reward& reward) const;

  void SetData(bool clickable);
  void SetTileData();
  // A board that waits for a paid set offers one. Its first pick uses it up, so an event's end takes none untouched.
  void SetTurnsLeft();
  void ShowIapPopup();

  // The three steps of a pick.
  void DeductTurnsLeftCount();
  Reward GetRewardInTile();
  void SetTileToPickedup();

  void Save() override;
  // Nothing of it is stored any more, and it is gone once it has shrunk.
  void Drop();

 private:
  void OnStarted() override;
  bool Load();
  bool IsSetPlayed() const;
  Task<> OpenFreshBoard();
  void OpenSavedBoard();
  void SetGameDataEventStart();
  void SetComboBoosterData();

  // A slot's index, or none.
  using Drawn = std::optional<size_t>;
  Drawn DrawScripted();
  Drawn FirstUnopened(const std::function<bool(const Slot&)>& fits) const;
  Drawn GetRewardAsGiftType(CupidIslandGiftType kind) const;
  Drawn GetRewardIndex() const;
  Reward EnsureUnlockedRewardContainer(const Reward& reward) const;

  Task<> RewardSet();
  Task<> RewardGifts();
  Task<> RewardGiftsJackpot();
  void HandOut(size_t slot);
  Vector3 GetRewardGiftIndex(const Gifts& gifts);
  void OnGiftGiven();
  bool AdvanceTier();
  void EventOver();

  Task<> ShowShuffle();
  Task<> ChangeTier(bool advance);
  Task<> BoardAnimation(Action<> atEnd);
  void RestartIdleLoop();
  Task<> IdleLoop();

  std::map<size_t, Gifts> won;  // by slot, until they fly
  TaskHandle idleLoop;
  int giftCounter = 0;
};
