#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "economy/BoostType.h"
#include "economy/costumes/CostumePackData.h"

class CostumeInfoPopUp;
class CostumePackUI;
class CostumeSelectionUI;
class PlaneTweener;
enum class GiftType;

// Which costumes the player owns, their perks, the paid pack and the screens of all that. Every change is stored at
// once. What is worn is known to BubbleThemeManager.
class CostumePackManager : public QivSingleton<CostumePackManager> {
 public:
  enum class PerkState { None, Active, Deactive };  // a timed perk runs, or the worn costume's cools down

  static constexpr int ROYALTY_SKIN = 3;  // the heroine's
  static constexpr int PACK_GEMS = 2000, PACK_BOOSTS = 2;
  static constexpr StoredValue<bool> IsRoyaltyCostumeCollected{"royaltypass.costumecollected", false};

  static inline Static<Event<>> OnCurrentStateChanged;
  static inline Static<Event<>> OnCostumePackFinished;                        // all 30 are owned
  static inline Static<Event<const GiftReward&>> OnToastMassageInvoked;       // a perk's boost is still locked
  static inline Static<Event<int, CharacterTheme>> OnPerkRewardToastInvoked;  // a perk was tapped in the pack

  CostumePackData C_Data;
  PerkData P_Data;

  void Init() override;
  void SaveLocal() const;

  static bool IsUnlocked();
  int GetPurchaseCount() const;  // however they were got
  bool IsFree() const { return GetPurchaseCount() == 0; }
  bool IsPaidUser() const { return !IsFree(); }
  bool OwnsAll() const { return GetPurchaseCount() == CostumeConstants::TotalCostumePurchaseCount; }
  bool IsTutorialAvailable() const { return IsUnlocked() && IsFree(); }
  bool CanShowCostumeButton() const { return OwnsAll() || !IsUnlocked(); }  // true when there is nothing to sell
  bool GetDuvessaCostumeData(int skin) const { return C_Data.C_Duvessa[skin]; }
  void AddCostumeData(int skin, CharacterTheme character);
  void LockDuvessaCostume(int skin);
  void UnlockAllCostume();
  // The cloud adds costumes and never takes one away.
  void DataRetrievedFromServer(const CostumePackServerObject& record);

  // Perks. Times that remain are negative once they are over.
  PerkState C_State() const { return m_CurrentState; }
  void SetC_State(PerkState state);
  TimeSpan GetTimeRemainingForInfiniteBoost() const;
  TimeSpan GetCoolDownTimeForCostume(int skin, CharacterTheme character);
  void StartTimer(int minutes);
  void StopTimer();
  void SetCostumeCoolDownTime(int skin, CharacterTheme character);
  void ShortenWaits();
  // The perk of the costume that is worn, if its time has come.
  void GiveReward(const Ref<GameObject>& rewardPos);
  void GivePerkGift(int skin, CharacterTheme character, const Ref<GameObject>& rewardPos);
  static bool IsGiftBooster(GiftType type);
  static BoostType GetBoostTypeFromGiftType(const GiftReward& reward);
  static BoostType TimedRewardToNormal(const GiftReward& reward);
  // The boost that must be unlocked before the reward is of use.
  static BoostType RequiredBoost(const GiftReward& reward);

  // The wait from video to video grows until a level has ended.
  void SetAdCoolDown();
  void ResetCooldown();
  TimeSpan GetAdTimeRemaining() const;

  // The pack. Its costume follows from how many the player owns.
  static BoostType DrawPackBoost();  // None before the first is unlocked
  static GiftType GetRandomPowerUp();
  static List<Shared<GiftReward>> GetGifts();
  int GetCostumeIndex(int count) const;
  // The store has sold one to a player who owned so many, whichever screen shows.
  void AwardPack(const List<Shared<GiftReward>>& gifts, int owned);

  void GiveRoyaltyPassGift();
  // Its two halves; the first says whether the costume is new.
  bool BookRoyaltyPassGift();
  void ShowRoyaltyPassGift();
  void ClearRoyaltyPassGift();

  // Screens, all on the map.
  void ShowInfoPopUp(const Action<>& onClose);
  void ShowStateInfoPopUp();
  void OpenCostumeStoreProfile(const Action<>& onClose);
  void ShowCostumeSelectionUI();
  void OpenPlayPopUp();
  static void ShowCardAnimation(const List<int>& costumeIndices, const Action<>& onClose);
  static void ShowTutorialAnimation(const List<int>& costumeIndices, const Action<>& onClose);

  // Nothing in the game calls these yet.
  bool GetPrinceCostumeData(int skin) const { return C_Data.C_Prince[skin]; }
  DateTime GetPerkDuvessaStatus(int skin) const { return P_Data.Perk_Duvessa[skin]; }
  DateTime GetPerkPrinceStatus(int skin) const { return P_Data.Perk_Prince[skin]; }

 private:
  void OnFrame() override;
  int GetRareCostumeIndex() const;
  int GetPremiumCostumeIndex() const;
  int DrawCostume(List<int> pool) const;

  PerkState m_CurrentState = PerkState::None;
  Ref<CostumeInfoPopUp> InfoPopUp;
  Ref<PlaneTweener> StateInfoPopUp;
  Ref<CostumePackUI> costumePackUI;
  Ref<CostumeSelectionUI> costumeSelectionUI;
};
