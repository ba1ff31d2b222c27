#pragma once

#include "core/QivUpdateManager.h"
#include "rewards/GiftReward.h"

class Button;
class CanvasGroup;
class LuckyWheel;
class PlaneTweener;
class QivButtonInteractable;
class QivText;
class SpinWheelSection;
class TweenMe;

// The daily wheel: one free spin, then more for gems. What it holds follows from how far the player has come, and what
// will be won is drawn before the wheel turns.
class SpinWheelUI : public QivUpdater {
 public:
  static void Describe(Members<SpinWheelUI>& members);
  enum class GiftLevel { Smaller, Medium, High };

  // What the next bought spin costs, for the map's button.
  static constexpr const char* PRICE_KEY = "SPIN_PRICE_KEY";

  Ref<LuckyWheel> wheel;
  Ref<TweenMe> buySpinButton;
  Ref<QivText> buySpinPrice;
  Ref<QivText> nextFreeSpinText;  // its parent is the whole countdown
  Ref<GameObject> spinWheelNotification;
  Ref<QivButtonInteractable> close;
  Ref<Button> activateButton;
  Ref<GameObject> spawnPoint;  // where won gifts set off
  Ref<PlaneTweener> spinUITween;
  Ref<TweenMe> coinUIObj;          // the gems, while spins have to be bought
  Ref<GameObject> tundrelPassObj;  // advertises the season pass
  Ref<CanvasGroup> popupCG;
  List<Ref<SpinWheelSection>> spinWheelSections;  // by part of the wheel

  void Show();
  void BuySpinClicked();
  void PurchaseTundrelPass();
  void CloseSpinWheel() { ForceCloseSpinWheel(true); }
  // Another popup takes its place unless the player has closed it.
  void ForceCloseSpinWheel(bool defaultValue);
  bool IsClosing() const { return isClosing; }
  static int GetSpinPrice();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void QivUpdate() override;

 private:
  void OnPassPurchased() { tundrelPassObj->SetActive(false); }
  void FillSections();
  void Check();
  void EnableSpin();
  void ShowCountdown();
  void ShowCoins();

  Shared<GiftReward> GetExpectedPrize() const;
  int GetSection(GiftType type) const;
  GiftType GetPrize(int section) const;
  int GetMyQuantity(GiftType type, int count);
  Shared<GiftReward> newGiftReward(GiftType type, int count);
  List<Shared<GiftReward>> Jackpot();

  void OnTapDownOnWheel();
  void OnWheelStarted();
  void OnWheelFinished(int section);
  void OpenPaidSpinWheel();
  void ShowPaidWheel();

  GiftLevel myGiftLevel = GiftLevel::Smaller;
  Dictionary<GiftType, int> quantityCache;  // the first amount of a kind holds as long as the wheel is open
  int expectedSection = 0;
  int shownPrice = 0;              // of the next bought spin
  List<Shared<GiftReward>> prize;  // owed from the moment the wheel turns
  bool isWheelSpinning = false;
  bool isClosing = false;
};
