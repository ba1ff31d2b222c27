#pragma once

#include <array>

#include "board/bubbles/BubbleType.h"
#include "characters/themes/Themes.h"
#include "config/QivFireConfig.h"
#include "core/QivSingleton.h"
#include "economy/BoostType.h"
#include "engine/culture/DateTime.h"

// A special bubble and the level in which the player first meets it.
struct NewBall {
  int Level;
  BubbleType bubbleType;
};

// From which level on everything is there, and whether it is for this player. All of it is measured by one number: the
// highest level that the player has unlocked.
class UnlockManager : public QivSingleton<UnlockManager> {
 public:
  // Levels that the makers can move without a new release.
  using Level = RemoteSetting<int64_t, int>;
  static inline const Level REWARDED_VIDEO_BUTTON_LEVEL{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level CONTINUE_REWARDED_VIDEO{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level PRE_BOOSTER_REWARDED_VIDEO{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level IN_GAME_BOOST_REWARDED_VIDEO{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level BANNER_AD{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level IN_GAME_ADD_TEN_REWARDED_VIDEO{QivFireConfig::ADD_TEN_BUBBLES_LEVEL};
  static inline const Level IN_GAME_ADD_THREE_REWARDED_VIDEO{QivFireConfig::ADD_THREE_BUBBLES_LEVEL};
  static inline const Level CrossPromoteLevelMap{QivFireConfig::CROSS_LEVEL};
  static inline const Level LOCAL_GIFT_UNLOCK_LEVEL{QivFireConfig::LOCAL_GIFT_UNLOCK_LEVEL};
  static inline const Level QUEST_UNLOCK_LEVEL{QivFireConfig::QUEST_UNLOCK_LEVEL};
  static inline const Level MIN_RATE_LEVEL{QivFireConfig::MIN_RATE_LEVEL};
  static inline const Level LEVEL_UP_UNLOCK_LEVEL{QivFireConfig::LEVEL_UP_UNLOCK_LEVEL};
  static inline const Level SPIN_WHEEL_UNLOCK_LEVEL{QivFireConfig::SPIN_WHEEL_UNLOCK_LEVEL};
  static inline const Level REWARD_MULTIPLIER_METER_UNLOCK_LEVEL{QivFireConfig::REWARD_MULTIPLIER_METER_UNLOCK_LEVEL};
  static inline const Level DAILY_LOGIN_UNLOCK_LEVEL{QivFireConfig::DAILY_LOGIN_UNLOCK_LEVEL};
  static inline const Level PIGGY_BANK_UNLOCK_LEVEL{QivFireConfig::PIGGY_BANK_UNLOCK_LEVEL};
  static inline const Level CATCH_THEIF_UNLOCK_LEVEL{QivFireConfig::CATCH_THEIF_UNLOCK_LEVEL};
  static inline const Level CLAN_UNLOCK_LEVEL{QivFireConfig::CLAN_UNLOCK_LEVEL};
  static inline const Level COSTUME_UNLOCK_LEVEL{QivFireConfig::COSTUME_UNLOCK_LEVEL};
  static inline const Level ENDLESS_TREASSURE_UNLOCK_LEVEL{QivFireConfig::ENDLESS_TREASSURE_UNLOCK_LEVEL};
  static inline const Level TOURNEY_UNLOCK_LEVEL{QivFireConfig::TOURNEY_UNLOCK_LEVEL};
  static inline const Level WAGER_UNLOCK_LEVEL{QivFireConfig::WAGER_UNLOCK_LEVEL};
  static inline const Level COIN_BONANZA_UNLOCK_LEVEL{QivFireConfig::COIN_BONANZA_UNLOCK_LEVEL};
  static inline const Level MULTIPLAYER_RACE_UNLOCK_LEVEL{QivFireConfig::MULTIPLAYER_RACE_UNLOCK_LEVEL};
  static inline const Level CROWN_RUSH_UNLOCK_LEVEL{QivFireConfig::CROWN_RUSH_UNLOCK_LEVEL};
  static inline const Level LOVE_TALE_UNLOCK_LEVEL{QivFireConfig::LOVE_TALE_UNLOCK_LEVEL};
  static inline const Level TUNDREL_PASS_UNLOCK_LEVEL{QivFireConfig::TUNDREL_PASS_UNLOCK_LEVEL};
  static inline const Level FLOWER_HARVEST_UNLOCK_LEVEL{QivFireConfig::FLOWER_HARVEST_UNLOCK_LEVEL};
  static inline const Level SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL{QivFireConfig::SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL};
  static inline const Level SUBSCRIPTION_PASS_V2_WEEKLY_UNLOCKLEVEL{
      QivFireConfig::SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL};

  static constexpr int SANTA_WORKSHOP_UNLOCK_LEVEL = 10;
  static constexpr int SaleButtonUnlockLevel = 5;
  static constexpr int InAppProductUnlockLevel = 10;
  static constexpr int MIN_COLOR_SHUFFLE_LEVEL = 11;
  static constexpr int FB_INVITE_LEVEL = 23;
  static constexpr int SOCIAL_REWARD_LEVEL = 50;
  static constexpr int REBOUND_TUTORIAL_LEVEL = 5;
  static constexpr int REPEAT_LEVEL_DATA = 4001;
  static constexpr int MIN_FB_CONNECT_POPUP_LEVEL = 399;
  static constexpr int CrossPromoteLevelGame = 16;
  static constexpr int MAX_LEVEL_CAP_FREE_LEVELUP = 160;
  static constexpr int DUMMY_LEVEL = 2147483647;  // never

  static constexpr int WORLD_SIZE = 15;  // levels
  static constexpr int UNIQUE_WORLDS = 15;
  static constexpr int DRAGON_GAP = 15;
  static constexpr int DRAGON_MINI_BOSS_GAP = 45;
  static constexpr int DRAGON_DOUBLE_BOSS_GAP = 90;

  static constexpr std::array RATE_LEVELS = {31, 151, 301, 781, 1501};
  static constexpr std::array NATIVE_RATE_LEVELS = {15,  45,  75,   150,  300,  400,  500,  600,
                                                    750, 900, 1050, 1200, 1400, 1600, 1800, 2000};
  static constexpr std::array RATE_LEVELS_GAME_END_AMAZON_ONLY = {15, 45, 75, 150, 500, 1050, 1400, 2000, 3000, 4000};
  static constexpr std::array WELCOME_PACK_LEVEL = {14, 22, 97};

  // The highest level that the player has unlocked.
  static int MaxLevelUnlocked();

  bool IsUnlocked(Animals animal) const;
  bool IsUnlocked(RescueBirdTheme bird) const;
  bool IsUnlocked(CharacterTheme character) const;
  bool IsUnlocked(EnemyTheme enemy) const;
  bool IsUnlocked(BoostType boost) const;

  // What comes with a level, or None. With `unlockOneTimeOnly` only while that level is the highest unlocked one.
  Animals ToUnlockAnimal(int level, bool unlockOneTimeOnly) const;
  RescueBirdTheme ToUnlockBabyBirdTheme(int level, bool unlockOneTimeOnly) const;
  CharacterTheme ToUnlockCharacterTheme(int level, bool unlockOneTimeOnly) const;
  EnemyTheme ToUnlockDragonTheme(int level, bool unlockOneTimeOnly) const;
  BoostType ToUnlockBoost(int level, bool unlockOneTimeOnly) const;
  // The current level explains a boost or a bubble.
  bool IsBallTutorialLevel() const;
  CharacterTheme GetRandomUnlockedCharacter() const;

  // A gate stands on the map after every 15 levels and opens when the level behind it is unlocked. The region of a gate
  // is the levels before it, from the gate before on.
  bool IsGateUnlocked(int myIndex) const;
  bool AmUnlocking(int myIndex) const;  // right now, on the map
  bool IsAnyGateToUnlock() const { return GetUnlockingGateRegion() >= 0; }
  int GetUnlockingGateRegion() const;    // or -1
  int GetFirstLockedGateRegion() const;  // or -1
  int GetMyRegion(int level) const;
  // The map can be scrolled up to this level.
  int GetCamLockLevel() const;

  bool IsSubscriptionUnlocked() const;
  bool IsCoinBonanzaUnlocked() const;
  bool IsTourneyUnlocked() const;
  bool ENABLE_ADCHOICES_ASSET() const { return QivFireConfig::ENABLE_ADCHOICES_ASSET(); }
  int MIN_LEVEL_FOR_AD() const;  // on the map; later for players who pay
  bool IsNPSpecialUser() const;  // plays much and has bought nothing

  bool GetLevelUpStatus() const;
  void SetLevelUpStatus(bool Status);

  void Init() override;
  void RefreshPause() override;

  // Levels at which each kind unlocks: 0 is from the start. The reverse maps hold what comes on the way.
  Dictionary<BoostType, int> boostUnlockMap;
  Dictionary<int, BoostType> boostUnlockReverseMap;
  Dictionary<EnemyTheme, int> dragonThemeUnlockMap;
  Dictionary<int, EnemyTheme> dragonThemeUnlockReverseMap;
  Dictionary<RescueBirdTheme, int> babyBirdThemeUnlockMap;
  Dictionary<int, RescueBirdTheme> babyBirdThemeUnlockReverseMap;
  Dictionary<CharacterTheme, int> characterThemeUnlockMap;
  Dictionary<int, CharacterTheme> characterThemeUnlockReverseMap;
  Dictionary<Animals, int> animalUnlockMap;
  Dictionary<int, Animals> animalUnlockReverseMap;
  List<NewBall> newBalls;
  List<int> gateLevels;

  DateTime LastAdRequestTime;  // UTC

  // Nothing in the game reads these yet.
  static inline const Level LIFE_REWARDED_VIDEO{QivFireConfig::REWARDED_AD_LEVEL};
  static inline const Level ROYAL_PACK_UNLOCK_LEVEL{QivFireConfig::ROYAL_PACK_UNLOCK_LEVEL};
  static constexpr int ShowAdMapPopup = 8;
  static constexpr int DailyLoginGiftUnlockLevel = 15;
  static constexpr int IngameBoostRewardVideo = 12;
  static constexpr int PreBoosterRewardVideo = 12;
  static constexpr int DAVADUZAV_LEVEL = 25;
  static constexpr int DAILY_BONUS_LEVEL = 11;
  static constexpr int MIN_FB_INVITE_POPUP_LEVEL = 10;
  static constexpr int DIRECT_APP_STORE_LEVEL = 41;
  static constexpr int NO_ADS_OBJECT_LEVEL = 0;
  static constexpr int FORCED_REWARDED_VIDEO_LEVEL = 50;
  static constexpr float AD_INITIAL_DELAY = 1;  // seconds
  static constexpr float WORLD_SPRITE_SIZE = 43.16528f;

  // Nothing in the game calls these yet.
  bool IsAnyAnimalUnlocking(int level) const { return ToUnlockAnimal(level, true) != Animals::None; }
  bool IsAnyBoostUnlocking(int level) const { return ToUnlockBoost(level, true) != BoostType::None; }
  bool IsAnyAchievementBoxToReward() const { return GetUnlockingGateRegion() >= 0; }
  bool IS_NATIVE_AD_UNLOCKED() const;
  bool IsRoyaltyPackUnlocked() const;

 private:
  bool IsGate(int index) const;         // logs an error when it is none
  int FirstGateAbove(int level) const;  // or -1
};
