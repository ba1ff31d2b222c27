/*
 * Registers the map's pictures and templates with the component system and picks the button set
 * that suits a level. Each Describe pairs a name with a member of one nested group, and the groups
 * themselves are fields of the loader. GetLevel is the only logic: it goes from level to region,
 * from region to view, and from the view's theme to a matching entry of levelSprites.
 */
#include "map/world/MapSpriteLoader.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "engine/picture/Picture.h"

COMPONENT(MapSpriteLoader, Component) {
  FIELDS(goldenPinTextMaterial, firstPinAnimatesText, goldenPin, firstTimePin, underContruction, buildBuilding,
         duvessaCostume, princeCostume, questBubbleSprites, levelSprites, effects, gameModeBanner, playerIconFrames,
         wheelRewardIcons);
}

// The name in quotes and the member pointer are separate: renaming a member in the header does not
// change the name it is registered under. A new picture needs a line here as well as its
// declaration.
void MapSpriteLoader::PaidWheelReward::Describe(Members<PaidWheelReward>& members) {
  members("Bomb", &PaidWheelReward::Bomb);
  members("ColorBomb", &PaidWheelReward::ColorBomb);
  members("FireBall", &PaidWheelReward::FireBall);
  members("Freeze", &PaidWheelReward::Freeze);
  members("Arrow", &PaidWheelReward::Arrow);
  members("Splash", &PaidWheelReward::Splash);
  members("ThunderBubble", &PaidWheelReward::ThunderBubble);
  members("Jackpot", &PaidWheelReward::Jackpot);
}

void MapSpriteLoader::PlayerIconFrames::Describe(Members<PlayerIconFrames>& members) {
  members("NormalFrame", &PlayerIconFrames::NormalFrame);
  members("GoldenFrame", &PlayerIconFrames::GoldenFrame);
  members("OpponentPlayer", &PlayerIconFrames::OpponentPlayer);
  members("MySelf", &PlayerIconFrames::MySelf);
  members("OpponentPlayerLast", &PlayerIconFrames::OpponentPlayerLast);
  members("MySelfLast", &PlayerIconFrames::MySelfLast);
}

// GetLevel compares theme alone; the other members are simply handed to the caller with the set.
void MapSpriteLoader::LevelButtonThemeSet::Describe(Members<LevelButtonThemeSet>& members) {
  members("theme", &LevelButtonThemeSet::theme);
  members("button", &LevelButtonThemeSet::button);
  members("currentLevel", &LevelButtonThemeSet::currentLevel);
  members("lockedLevel", &LevelButtonThemeSet::lockedLevel);
  members("unlockedLevel", &LevelButtonThemeSet::unlockedLevel);
}

void MapSpriteLoader::Effects::Describe(Members<Effects>& members) {
  members("PowerMapButton", &Effects::PowerMapButton);
  members("gateWall", &Effects::gateWall);
  members("minionMapButtons", &Effects::minionMapButtons);
  members("miniBossMapButton", &Effects::miniBossMapButton);
  members("doubleBossMapButton", &Effects::doubleBossMapButton);
  members("minionMapButtonsDestroyed", &Effects::minionMapButtonsDestroyed);
  members("minionGiantDestroyedImage", &Effects::minionGiantDestroyedImage);
  members("miniBossMapButtonDestroyed", &Effects::miniBossMapButtonDestroyed);
  members("doubleBossMapButtonDestroyed", &Effects::doubleBossMapButtonDestroyed);
}

void MapSpriteLoader::GameModeBanner::Describe(Members<GameModeBanner>& members) {
  members("FeedHamster", &GameModeBanner::FeedHamster);
  members("CollectJam", &GameModeBanner::CollectJam);
  members("FeedBaker", &GameModeBanner::FeedBaker);
  members("RescueFrooties", &GameModeBanner::RescueFrooties);
  members("FlyRescue", &GameModeBanner::FlyRescue);
  members("CollectFruits", &GameModeBanner::CollectFruits);
  members("RescuePet", &GameModeBanner::RescuePet);
  members("Chariot", &GameModeBanner::Chariot);
  members("LeadTheBird", &GameModeBanner::LeadTheBird);
  members("MinionLevel", &GameModeBanner::MinionLevel);
  members("MiniBossLevel", &GameModeBanner::MiniBossLevel);
  members("BossLevel", &GameModeBanner::BossLevel);
  members("RescueHamster", &GameModeBanner::RescueHamster);
}

// A world's buttons look like the view that its levels have.
const MapSpriteLoader::LevelButtonThemeSet& MapSpriteLoader::GetLevel(int level) const {
  int region = UnlockManager::Instance()->GetMyRegion(level);
  if (region < 0) {
    QivLog::Error("Invalid Index: " + std::to_string(region) + " for level : " + std::to_string(level));
    // Region 0 stands in for a negative one, because % keeps the sign: -1 % 4 is -1, which would
    // index before the start of the views.
    region = 0;
  }
  const auto& views = ViewManager::Instance()->gameViewsLoop;
  // Regions beyond the last view start over: with 4 views, region 6 takes view 2. The list must
  // not be empty, as its count is the divisor.
  const LevelButtonTheme theme = views[region % views.Count()].levelButton;
  for (const LevelButtonThemeSet& set : levelSprites) {
    // The first match wins, so a second set with the same theme is not reached. What is returned
    // is a reference into levelSprites, good only as long as that list is left unchanged.
    if (set.theme == theme) return set;
  }
  // Without a matching theme the choice is random, so two calls for the same level may give
  // different sets. At least one set must exist for this.
  return levelSprites[QivRandom::getRandomIndex(levelSprites)];
}
