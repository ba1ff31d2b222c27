#pragma once

#include "core/QivSingleton.h"

// Finds what the player is ready to pay for help in a level: the price rises with purchases and falls when offers are
// turned down.
class LevelUpPriceManager : public QivSingleton<LevelUpPriceManager> {
 public:
  static constexpr const char* PP_LevelUpPriceManager_Data = "PP_LevelUpPriceManager_Data";

  struct LevelUpPriceData {
    static void Describe(Members<LevelUpPriceData>& members);

    int priceIndex = 0;
    int purchasedCount = 0;             // since the price has changed
    int shownWithoutPurchaseCount = 0;  // since then, or since the last purchase
  };

  LevelUpPriceData data;
  int increaseThreshold = 0, decreaseThreshold = 0;

  int GetIncreaseThreshold() const;
  int GetDecreaseThreshold() const;
  // The product to offer now. Each call counts as an offer.
  std::string GetLevelUpSku();
  void LevelUpPurchased();
  void Reset();
  static std::string GetSkuFromIndex(int index);
  void SaveData() const;

  void Init() override;

 private:
  void SetThresholds();
};
