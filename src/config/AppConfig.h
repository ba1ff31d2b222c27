#pragma once

#include <array>

#include "economy/Amounts.h"
#include "economy/BoostType.h"
#include "rewards/GiftReward.h"
#include "rewards/VeteranGiftRecord.h"

struct Currency;

// The game's balance. Amounts of gems are mostly in units of 20: whoever grants or shows them multiplies by
// coinMultipyer. Where a table has several entries, each use picks one by chance.
class AppConfig {
 public:
  static constexpr int coinMultipyer = gemsPerCoin;
  static constexpr const char* AD_PLATFORM = "Admob";

  // Lives.
  static constexpr int INITIAL_LIFE_CAP = 4;
  static constexpr int LIFE_TIMER_SEC = 960;
  static constexpr int FULL_LIFE_COST = 25;

  // How far the shots of a level may be changed, as shares of them.
  static constexpr float MAX_ADD_PERCENT = 0.75f;
  static constexpr float MAX_SUB_PERCENT = -0.35f;
  static constexpr float MAX_ADD_PERCENT_SKILL = 0.5f;
  static constexpr float MAX_SUB_PERCENT_SKILL = -0.35f;

  // Shots.
  static constexpr int TENSION_BALLS = 6;
  static constexpr int CONTINUE_BALLS = 9;
  static constexpr int PLUS_BALLS_BOOST_BALLS = 5;
  static constexpr int PLUS_THREE_BUBBLES = 3;
  static constexpr int ADD_THREE_BALLS = 3;
  static constexpr int ADD_TEN_BALLS = 10;
  static constexpr int COMBO_PACK_2_BALLS = 9;
  static constexpr int COMBO_PACK_2_AD_BALLS = 3;
  static constexpr std::array LEVELSTART_REWARDED_VIDEO_BALLS = {3, 3, 3, 5};

  // Levels.
  static constexpr std::array FastLevels = {1, 2};

  // Going on after a lost level.
  static constexpr int ContinueCost = 75;
  static constexpr std::array ContinueCostLoveTale = {50, 100, 150, 200, 250};  // by the number of continues before
  static constexpr int MAX_CONTINUE_COST = 250;
  static constexpr int MAX_VIDEO_CONTINUE_NORMAL = 3;

  // Whoever has bought more sees fewer rewarded videos.
  static constexpr int REW_VIDEO_MAX_PURCHASE_AMOUNT = 500;
  static constexpr int CONTINUE_REW_VIDEO_MAX_PURCHASE_AMOUNT = 250;
  static constexpr int BOOSTER_REW_VIDEO_MAX_PURCHASE_AMOUNT = 250;

  // Gifts.
  static constexpr float FREE_GIFT_TIMER_HOURS = 12;
  static constexpr std::array GoldGiftRate = {100};
  static constexpr std::array GoldGiftLocal = {5, 5, 6, 8};
  static constexpr std::array GoldGiftLocal_FreeUser = {4, 4, 6, 6};
  static constexpr std::array InfiniteLifeGiftLocal = {30, 45, 45, 90};  // minutes
  static constexpr std::array GoldGiftSpinWheel = {8, 10, 12};
  static constexpr std::array GoldGiftSpinWheel_FreeUser = {8, 9, 10};
  static constexpr std::array GoldGiftQuest = {15, 20, 20, 30};
  static constexpr std::array GoldWillChurn = {25, 30, 50};
  static constexpr int GoldGiftFbLogin = 10;
  static constexpr std::array GoldGiftFbInvite = {3, 3, 3, 4};
  static constexpr std::array GoldGiftFbTwitterPost = {3, 3, 4, 6};
  static constexpr std::array GoldGiftRewardedVideo = {3, 3, 4, 4, 5};
  static constexpr std::array SPIN_WHEEL_COST = {20, 30, 40, 50};  // by the number of spins bought before

  // The first gift of its kind is richer.
  struct FirstGoldGift {
    static constexpr std::array GoldGiftLocal = {10, 15, 20};
    static constexpr std::array GoldGiftSpinWheel = {20, 25, 30};
    static constexpr std::array GoldGiftQuest = {35, 40, 50};
  };

  // Piggy banks, in gems.
  static constexpr int GoldPiggyBankTutorial = 500;
  static constexpr int GoldPiggyBankMaxCoins = 4000;
  static constexpr int PiggyVaultMaxCoins = 8000;

  // The bird that flies through a level, for coins.
  static constexpr float BIRD_SHOW_PERCENTAGE = 25;
  static constexpr int BIRD_KILL_GOLD_FIRST_TIME = 3;
  static constexpr std::array BIRD_KILL_GOLD = {1, 1, 1, 1, 2, 2, 2, 3};

  struct BoostCost {
    static constexpr int ARROW = 25, THREE_BUBBLE = 25, DOUBLE_SCORE = 25, PLUS_BALLS = 25, THUNDER_BUBBLE = 25,
                         SPLASH = 25, BOMB = 25, MAGIC = 25, PEEK = 25, FIREBALL = 30, SNAKE = 30, FREEZE = 15,
                         SUPER_BOMB = 15, PARACHUTE = 15, SHEILD = 25, DOUBLE_KEY = 35;

    // Nothing in the game reads this yet.
    static constexpr int THREE_BOMBER = 30;
  };

  // Only the testers' tools switch these on.
  static inline Static<bool> TEST;  // nothing is locked
  static inline Static<bool> TEST_XMAS, TEST_VALENTINE, TEST_HALLOWEEN;
  static inline Static<bool> TEST_INFINITE_LIVES;
  static inline Static<bool> TEST_DAY_DIFFERENCE;
  static inline Static<bool> test_TournetRewardReady;

  // In points of the aiming line, and of its part after the wall.
  static int GetArrowLength(int level);
  static int GetArrowExtenderLength(int level);
  static float GetBirdSpeed(int level);
  static int GetBirdKillGold(bool firstHit);

  // All prices times this. It follows the server when the game starts and when the player comes back to it.
  static float ConfigAdjustFactor() { return configAdjustFactor; }
  static void AdjustConfigFactor() { configAdjustFactor = GetWebMultiplier(); }
  static float GetWebMultiplier();

  // What a product of the shop contains, by its short name.
  static Shared<Currency> GetOrigRewardNumber(const std::string& productId);
  // The two combo packs hold the boost for which they were offered: whoever starts the purchase says which.
  static void RememberComboPackBoost(const std::string& productId, BoostType boostType);
  // None for a boost that is not sold in these packs.
  static Shared<Currency> GetComboPackReward(BoostType boostType, bool isComboPack1);

  // Gifts that are given together.
  struct GiftList {
    List<Shared<GiftReward>> Gifts;
    void AddGift(Shared<GiftReward> gift) { Gifts.push_back(std::move(gift)); }
  };
  using DailyLoginGifts = GiftList;
  using AnniversaryGifts = GiftList;
  using LoveTaleGifts = GiftList;

  // All of these make new records with each call.
  static List<Shared<GiftReward>> LevelRushGifts();
  // A week of the login calendar. The category changes from week to week.
  static List<DailyLoginGifts> GetDailyLoginGifts(int category);
  // By crown.
  static List<AnniversaryGifts> SetAnniversaryGifts();

  // The crown for staying with the game so long.
  static inline Static<int> years;  // of a gold crown, else 0
  static inline Static<int> days;
  static CrownType GetCrownType();
  // Whether the crown's gift was collected; that of a gold crown comes again each year.
  static bool CheckRewardTaken(CrownType crownType);
  // The gift was collected, and so were those of the lower crowns.
  static void SaveData(CrownType crownType);
  // What was collected on another device counts here, too.
  static void UpdateVeteranRecordData(const VeteranGiftRecord& record);

  static constexpr const char* PP_KEY_BRONZE_COLLECTED = "VeteranUIHandler.PP_KEY_BRONZE_COLLECTED";
  static constexpr const char* PP_KEY_SILVER_COLLECTED = "VeteranUIHandler.PP_KEY_SILVER_COLLECTED";
  static constexpr const char* PP_KEY_GOLD_COLLECTED = "VeteranUIHandler.PP_KEY_GOLD_COLLECTED";

  // Nothing in the game reads these yet.
  static constexpr int AVTAAR_COUNT = 5;
  static inline Static<bool> TEST_REGULAR;
  static constexpr int BASE_GOLD_VALUE = 50;
  static constexpr bool HIDE_HEADER = true;
  static constexpr float MAX_ADD_PERCENT_RIGGED = 0.35f;
  static constexpr float MAX_SUB_PERCENT_RIGGED = -0.2f;
  static constexpr int SkipLevelFrom = 16;
  static constexpr int SkipLevelCount = 4;
  static constexpr int MAX_CONTINUE = 1;
  static constexpr int MAX_VIDEO_CONTINUE_DAVADUZAV = 1;
  static constexpr int DAVADUZAV_BOOSTER_DEFAULT_PRICE = 35;
  static constexpr int DAVADUZAV_CONFIG_DATA_FROM = 1000002;
  static constexpr int DAVADUZAV_CONFIG_DATA_TO = 1000016;
  static constexpr int DAVADUZAV_LIFE_TIMER_SEC = 21600;
  static constexpr int DAVADUZAV_FREEZE_TIME_SEC = 10;
  static constexpr int DAVADUZAV_MIN_DURATION_MINUTE = 1;
  static constexpr int DAVADUZAV_MAX_DURATION_MINUTE = 3;
  static constexpr int BASE_DAVADUZAV_CONTINUE_COST = 10;
  static constexpr int MAX_DAVADUZAV_CONTINUE_COST = 100;
  static constexpr int DAVADUZAV_SILVER_KEY_PROBABILITY = 75;
  static constexpr int DAVADUZAV_SILVER_SPAWN_DURATION_MIN = 20;
  static constexpr int DAVADUZAV_SILVER_SPAWN_DURATION_MAX = 50;
  static constexpr int DAVADUZAV_GOLD_KEY_PROBABILITY = 25;
  static constexpr int DAVADUZAV_GOLD_SPAWN_DURATION_MIN = 150;
  static constexpr int DAVADUZAV_GOLD_SPAWN_DURATION_MAX = 180;
  static constexpr int DAVADUZAV_KEY_TO_OPEN_SILVER = 20;
  static constexpr int DAVADUZAV_KEY_TO_OPEN_GOLD = 4;

 private:
  static inline Static<float, 1.0f> configAdjustFactor;
};
