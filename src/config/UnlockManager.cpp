/*
 * Works out from the player's highest unlocked level what is available, what arrives with a level
 * and how far the map is open. Init fills the unlock maps, turns them round into level-to-kind
 * maps and lists the gate levels; the queries only read these, so Init has to run first.
 * Thresholds from the remote settings are instead read at each call and can change while the game
 * runs.
 */
#include "config/UnlockManager.h"

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivPlayerPrefs.h"
#include "map/MapFlow.h"
#include "monetization/ads/AdvManager.h"

namespace {

// Lies above lastReachableLevel, to which MaxLevelUnlocked is limited, so a kind with this level
// stays locked for everyone.
constexpr int NEVER = UnlockManager::DUMMY_LEVEL;
constexpr int lastReachableLevel = 75060;
// Gates stand at 16, 31 and so on up to 16 + 5004 * 15 = 75076. The last two, 75061 and 75076, lie
// beyond lastReachableLevel, so even at 75060 there is a locked gate ahead.
constexpr int gateCount = 5005;
constexpr float payingTier = 5;
constexpr const char* PP_KEY_LEVEL_UP = "IsFirstLevelUp";

// No two kinds share a level on the way.
template <class Kind>
Dictionary<int, Kind> Reversed(const Dictionary<Kind, int>& levels) {
  Dictionary<int, Kind> kinds;
  for (const auto& [kind, level] : levels) {
    // Kinds that are there from the start or never come don't arrive with a level: Bomb at 7 is
    // entered, DoubleScore at 0 and PeekUp at NEVER are not.
    if (level >= 1 && level != NEVER) kinds.Set(level, kind);
  }
  return kinds;
}

// A kind without an entry counts as locked. Level 0 always passes, because MaxLevelUnlocked is at
// least 1; Bomb passes from a highest level of 7 on.
template <class Kind>
bool IsReached(const Dictionary<Kind, int>& levels, Kind kind) {
  const int* level = levels.Find(kind);
  return level && *level <= UnlockManager::MaxLevelUnlocked();
}

// With Bomb at 7 and a highest level of 12, asking for level 7 gives Bomb, but None when
// unlockOneTimeOnly is set, so replaying a level doesn't announce it again.
template <class Kind>
Kind ComingAt(const Dictionary<int, Kind>& kinds, int level, bool unlockOneTimeOnly) {
  if (unlockOneTimeOnly && level != UnlockManager::MaxLevelUnlocked()) return Kind::None;
  return kinds.Get(level, Kind::None);
}

}  // namespace

void UnlockManager::Init() {
  AppConfig::AdjustConfigFactor();
  // Appends 16, 31, 46 and so on. FirstGateAbove searches by halves and needs this ascending
  // order; a second run of Init would append the series again and break it.
  for (int gate = 0; gate < gateCount; gate++) gateLevels.push_back(WORLD_SIZE + 1 + gate * WORLD_SIZE);

  characterThemeUnlockMap = {
      {CharacterTheme::Random, 0}, {CharacterTheme::PlrCharacter_1, 0}, {CharacterTheme::PlrCharacter_2, 0}};
  dragonThemeUnlockMap = {{EnemyTheme::Random, 0}, {EnemyTheme::Minion_First, 15}, {EnemyTheme::Minion_Second, 30},
                          {EnemyTheme::Giant, 60}, {EnemyTheme::MiniBoss, 45},     {EnemyTheme::Boss, 90}};
  // Replaces the whole map instead of merging: Random and Giant have no entry then, so IsUnlocked
  // is false for them.
  if (AppConfig::TEST) {
    dragonThemeUnlockMap = {{EnemyTheme::Minion_First, 1},
                            {EnemyTheme::Minion_Second, 2},
                            {EnemyTheme::MiniBoss, 4},
                            {EnemyTheme::Boss, 5}};
  }
  boostUnlockMap = {{BoostType::Bomb, 7},
                    {BoostType::Magic, 10},
                    {BoostType::Arrow, 20},
                    {BoostType::Fireball, 40},
                    {BoostType::Splash, 55},
                    {BoostType::ThunderBubble, 65},
                    {BoostType::Snake, 100},
                    {BoostType::DoubleScore, 0},
                    {BoostType::ThreeBubbles, 0},
                    {BoostType::PlusBalls, 0},
                    {BoostType::PeekUp, NEVER},
                    {BoostType::Freeze, 0},
                    {BoostType::DoubleCollectiable, 0},
                    {BoostType::Parachute, 0},
                    {BoostType::SuperBomb, 0},
                    {BoostType::Sheild, 0}};
  babyBirdThemeUnlockMap = {{RescueBirdTheme::Attacking_Bird_First, 0},
                            {RescueBirdTheme::FlyAway_Bird_Pink, 0},
                            {RescueBirdTheme::FlyAway_Bird_Green, 0},
                            {RescueBirdTheme::FlyAway_Bird_Yellow, 0},
                            {RescueBirdTheme::FlyAway_Bird_Purple, 0},
                            {RescueBirdTheme::FlyAway_Bird_Blue, 0},
                            {RescueBirdTheme::FlyAway_Bird_Red, 0},
                            {RescueBirdTheme::Attacking_Bird_Second, NEVER},
                            {RescueBirdTheme::Bird_DarkGreen_Obsolete, NEVER},
                            {RescueBirdTheme::Bird_LightGreen_Obsolete, NEVER}};
  animalUnlockMap = {
      {Animals::AniObsolete1, 0}, {Animals::AniObsolete2, 0}, {Animals::AniObsolete3, 0}, {Animals::AniObsolete4, 0}};
  newBalls = {{12, BubbleType::THUNDERBALL},    {14, BubbleType::BLACK_STONE},  {24, BubbleType::STAR_BUBBLE},
              {32, BubbleType::FROST_BUBBLE},   {44, BubbleType::MUSHROOM},     {52, BubbleType::SKELETON_BUBBLE},
              {54, BubbleType::SMILEY_BUBBLE},  {62, BubbleType::BIGBIRD},      {84, BubbleType::STONE_BUBBLE},
              {112, BubbleType::ROCKETBUBBLE},  {132, BubbleType::SIXWHEEL},    {186, BubbleType::HORIZONTAL_SCROLLER},
              {252, BubbleType::SPIDER_BUBBLE}, {302, BubbleType::METEORBUBBLE}};

  // Has to follow the last change to the maps above, the test levels included, since the reversed
  // maps are copies and don't see later changes.
  babyBirdThemeUnlockReverseMap = Reversed(babyBirdThemeUnlockMap);
  characterThemeUnlockReverseMap = Reversed(characterThemeUnlockMap);
  dragonThemeUnlockReverseMap = Reversed(dragonThemeUnlockMap);
  animalUnlockReverseMap = Reversed(animalUnlockMap);
  boostUnlockReverseMap = Reversed(boostUnlockMap);
}

// Prices stay as they are while the player only looked away for a moment.
void UnlockManager::RefreshPause() {
  if (!LocalAnalytics::Instance()->IsContinuedSession) AppConfig::AdjustConfigFactor();
}

// Limits the stored level to the range that the queries count on: 0 becomes 1, and 80000 becomes
// 75060.
int UnlockManager::MaxLevelUnlocked() {
  return std::clamp(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1, lastReachableLevel);
}

bool UnlockManager::IsUnlocked(Animals animal) const { return IsReached(animalUnlockMap, animal); }
bool UnlockManager::IsUnlocked(RescueBirdTheme bird) const { return IsReached(babyBirdThemeUnlockMap, bird); }
bool UnlockManager::IsUnlocked(CharacterTheme character) const { return IsReached(characterThemeUnlockMap, character); }
bool UnlockManager::IsUnlocked(EnemyTheme enemy) const { return IsReached(dragonThemeUnlockMap, enemy); }
bool UnlockManager::IsUnlocked(BoostType boost) const { return IsReached(boostUnlockMap, boost); }

Animals UnlockManager::ToUnlockAnimal(int level, bool unlockOneTimeOnly) const {
  return ComingAt(animalUnlockReverseMap, level, unlockOneTimeOnly);
}
RescueBirdTheme UnlockManager::ToUnlockBabyBirdTheme(int level, bool unlockOneTimeOnly) const {
  return ComingAt(babyBirdThemeUnlockReverseMap, level, unlockOneTimeOnly);
}
CharacterTheme UnlockManager::ToUnlockCharacterTheme(int level, bool unlockOneTimeOnly) const {
  return ComingAt(characterThemeUnlockReverseMap, level, unlockOneTimeOnly);
}
EnemyTheme UnlockManager::ToUnlockDragonTheme(int level, bool unlockOneTimeOnly) const {
  return ComingAt(dragonThemeUnlockReverseMap, level, unlockOneTimeOnly);
}
BoostType UnlockManager::ToUnlockBoost(int level, bool unlockOneTimeOnly) const {
  return ComingAt(boostUnlockReverseMap, level, unlockOneTimeOnly);
}

// Goes by the level being played, not the highest one, so replays count too. Levels 7 (Bomb), 8
// and 12 (THUNDERBALL) give true, 9 gives false.
bool UnlockManager::IsBallTutorialLevel() const {
  const int level = GlobalData::Level;
  return level == 8 || boostUnlockReverseMap.Contains(level) ||
         std::any_of(newBalls.begin(), newBalls.end(), [level](const NewBall& ball) { return ball.Level == level; });
}

CharacterTheme UnlockManager::GetRandomUnlockedCharacter() const {
  return QivRandom::pickRandom(List<CharacterTheme>{CharacterTheme::PlrCharacter_1});
}

// The index is checked before the cast to size_t, which would turn -1 into a huge position.
bool UnlockManager::IsGateUnlocked(int myIndex) const {
  return IsGate(myIndex) && MaxLevelUnlocked() >= gateLevels[static_cast<size_t>(myIndex)];
}

bool UnlockManager::AmUnlocking(int myIndex) const {
  if (!IsGate(myIndex)) return false;
  const int level = gateLevels[static_cast<size_t>(myIndex)];
  return level == MapFlow::NewUnlockedLevel && level == MaxLevelUnlocked();
}

// If the newly unlocked level is 31 and also the highest, the result is 1; for 32, which is no
// gate level, it is -1. Testing the index first keeps IsGate from logging an error in that
// ordinary case.
int UnlockManager::GetUnlockingGateRegion() const {
  const int gate = gateLevels.IndexOf(MapFlow::NewUnlockedLevel);
  return gate >= 0 && AmUnlocking(gate) ? gate : -1;
}

bool UnlockManager::IsGate(int index) const {
  if (index >= 0 && index < gateLevels.Count()) return true;
  QivLog::Error("Invalid gate index: " + std::to_string(index));
  return false;
}

int UnlockManager::GetFirstLockedGateRegion() const { return FirstGateAbove(MaxLevelUnlocked()); }

// Levels from the last gate on, 75076 and above, count to the last region, with a warning in the
// log.
int UnlockManager::GetMyRegion(int level) const {
  const int region = FirstGateAbove(level);
  if (region >= 0) return region;
  Log::Warning("GetMyRegion = " + std::to_string(level));
  return gateLevels.Count() - 1;
}

// Looks for a gate strictly above the level, so a gate's own level already belongs to the next
// region: 15 gives 0, whose gate is at 16, while 16 gives 1, whose gate is at 31.
int UnlockManager::FirstGateAbove(int level) const {
  const auto gate = std::upper_bound(gateLevels.begin(), gateLevels.end(), level);
  return gate == gateLevels.end() ? -1 : static_cast<int>(gate - gateLevels.begin());
}

// Stops just before the first locked gate: with a highest level of 20 that gate is at 31, so the
// result is 30.
int UnlockManager::GetCamLockLevel() const {
  const int gate = GetFirstLockedGateRegion();
  return gate < 0 ? lastReachableLevel : std::min(gateLevels[static_cast<size_t>(gate)] - 1, lastReachableLevel);
}

bool UnlockManager::IsSubscriptionUnlocked() const {
  return MaxLevelUnlocked() >= SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL();
}
bool UnlockManager::IsRoyaltyPackUnlocked() const {
  return MaxLevelUnlocked() >= SUBSCRIPTION_PASS_V2_WEEKLY_UNLOCKLEVEL();
}
bool UnlockManager::IsCoinBonanzaUnlocked() const { return MaxLevelUnlocked() >= COIN_BONANZA_UNLOCK_LEVEL(); }
bool UnlockManager::IsTourneyUnlocked() const { return MaxLevelUnlocked() >= TOURNEY_UNLOCK_LEVEL(); }
// Unlike the checks above, this one needs a level beyond the threshold: with 20 it turns true at
// 21.
bool UnlockManager::IS_NATIVE_AD_UNLOCKED() const {
  return Level(QivFireConfig::NATIVE_AD_UNLOCK_LEVEL)() < MaxLevelUnlocked();
}

// One purchase or a tier of 5 is enough to count as paying, and then the level is a fixed 100 that
// the remote setting can't move. Everyone else gets the remote value, 11 if built in.
int UnlockManager::MIN_LEVEL_FOR_AD() const {
  const bool pays =
      LocalAnalytics::Instance()->GetDollarsInAppPurchase() > 0 || AdvManager::GlobalTierValue() >= payingTier;
  return pays ? 100 : Level(QivFireConfig::AD_LEVEL)();
}

// The tier must be 0 or less in either case; besides that, level 200 or a 30th day of play is
// enough.
bool UnlockManager::IsNPSpecialUser() const {
  const auto data = LocalAnalytics::Instance()->LocalData();
  return data->TierValue <= 0 && (MaxLevelUnlocked() >= 200 || data->NumUniqueDays > 29);
}

// False until SetLevelUpStatus has stored something. Both use the same key, and changing it would
// lose the saved status.
bool UnlockManager::GetLevelUpStatus() const { return QivPlayerPrefs::GetBool(PP_KEY_LEVEL_UP, false); }
void UnlockManager::SetLevelUpStatus(bool Status) { QivPlayerPrefs::SetBool(PP_KEY_LEVEL_UP, Status); }
