#pragma once

#include "core/QivSingleton.h"

struct AdPlacement;

// Tells the advertising services when players reach what campaigns aim at, and books what players bring in. Nothing in
// the game calls SendGoal yet.
class GoalManager : public QivSingleton<GoalManager> {
 public:
  enum class AdFormat { Interstitial, Video, Banner, App_Open, Native };

  void LevelStarted(int level);
  void LevelCompleted(int level);
  void TutorialClosed(int /*level*/) {}
  // An awarded purchase; the revenue is in US dollars.
  void IapPaid(const std::string& transactionId, const std::string& productId, const std::string& productName,
               const std::string& purchaseSource, double revenueShare, int priceTier, bool isFirstPurchase);
  void AdPaid(AdFormat format, const std::string& network, const AdPlacement& placement, double revenue,
              const std::string& precision, const std::string& currency);
  // Once in a lifetime.
  void SendGoal(const std::string& goal);

  // Interstitials and rewarded videos that were paid for.
  static int AdCount();
  static bool IsTester();

  void Init() override;

 private:
  List<std::string> alreadyAchieved;  // when the game started
};
