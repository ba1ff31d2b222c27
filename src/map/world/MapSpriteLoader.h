#pragma once

#include "map/world/ViewManager.h"

class Material;
class Sprite;

// The pictures and templates that level buttons, gates and other parts of the map draw from.
class MapSpriteLoader : public QivSingletonScene<MapSpriteLoader> {
 public:
  static void Describe(Members<MapSpriteLoader>& members);

  struct LevelButtonThemeSet {
    static void Describe(Members<LevelButtonThemeSet>& members);
    LevelButtonTheme theme = LevelButtonTheme::Red_Button;
    Ref<GameObject> button;
    Ref<Sprite> currentLevel, lockedLevel, unlockedLevel;
  };

  // What stands on buttons and at the borders of worlds.
  struct Effects {
    static void Describe(Members<Effects>& members);
    Ref<GameObject> PowerMapButton;  // the glow of a level that unlocks something
    Ref<GameObject> gateWall;
    List<Ref<GameObject>> minionMapButtons;  // the last one is the giant
    Ref<GameObject> miniBossMapButton, doubleBossMapButton;
    List<Ref<GameObject>> minionMapButtonsDestroyed, minionGiantDestroyedImage;
    Ref<GameObject> miniBossMapButtonDestroyed, doubleBossMapButtonDestroyed;
  };

  // Around a face, and behind a row of the race's standings.
  struct PlayerIconFrames {
    static void Describe(Members<PlayerIconFrames>& members);
    Ref<Sprite> NormalFrame, GoldenFrame, OpponentPlayer, MySelf, OpponentPlayerLast, MySelfLast;
  };

  // What the play dialog shows for each kind of goal.
  struct GameModeBanner {
    static void Describe(Members<GameModeBanner>& members);
    Ref<Sprite> FeedHamster, CollectJam, FeedBaker, RescueFrooties, FlyRescue, CollectFruits, RescuePet, Chariot,
        LeadTheBird, MinionLevel, MiniBossLevel, BossLevel, RescueHamster;
  };

  // On the parts of the jackpot wheel.
  struct PaidWheelReward {
    static void Describe(Members<PaidWheelReward>& members);
    Ref<Sprite> Bomb, ColorBomb, FireBall, Freeze, Arrow, Splash, ThunderBubble, Jackpot;
  };

  Ref<Material> goldenPinTextMaterial;  // numbers of levels that were cleared at the first attempt
  Ref<GameObject> firstPinAnimatesText;
  Ref<GameObject> goldenPin;
  Ref<Sprite> firstTimePin;
  Ref<Sprite> underContruction, buildBuilding;      // a building site before its first star, and after it
  List<Ref<Sprite>> duvessaCostume, princeCostume;  // portraits by skin
  List<Ref<Sprite>> questBubbleSprites;             // yellow, pink, green
  List<LevelButtonThemeSet> levelSprites;
  Effects effects;
  GameModeBanner gameModeBanner;
  PlayerIconFrames playerIconFrames;
  PaidWheelReward wheelRewardIcons;

  const LevelButtonThemeSet& GetLevel(int level) const;
};
