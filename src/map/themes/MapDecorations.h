#pragma once

#include "engine/world/Component.h"
#include "map/world/ThemeCode.h"

class SkeletonView;

// Something that belongs to one season and follows the calendar while it is enabled.
class SeasonalItems : public Component {
 public:
  static void Describe(Members<SeasonalItems>& members);

  // Of seasons that overlap Christmas comes first, Halloween last.
  static ThemeCode GetCurrentTheme();
  bool IsThemeActive() const { return GetCurrentTheme() == themeCode; }
  virtual void Set() {}

 protected:
  ThemeCode themeCode = ThemeCode::Regular;
  List<Ref<GameObject>> objectsToEnable;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Exchanges objects that are there.
class ToggleThemeItems : public SeasonalItems {
 public:
  static void Describe(Members<ToggleThemeItems>& members);

  void Set() override;

 private:
  List<Ref<GameObject>> objectsToDisable;
};

struct ThemeSpawnData {
  static void Describe(Members<ThemeSpawnData>& members);
  std::string itemName;  // in the season's bundle
  Ref<GameObject> parent;
};

// Makes its objects only once their season has come.
class SpawnThemeItems : public SeasonalItems {
 public:
  static void Describe(Members<SpawnThemeItems>& members);

  void Set() override;
  void TrySpawnItems();

 private:
  List<ThemeSpawnData> themeSpawnDatas;
  bool spawned = false;
};

// The player's character, standing on the map.
class SetCharacterInWorld : public Component {
 public:
  static void Describe(Members<SetCharacterInWorld>& members);

  void UpdateCharacterIcon();
  void SwitchSkin();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<SkeletonView> duvessa, prince;
};

// Lets the animator of its object do something else every few seconds.
class RandomizeCharacterAnimator : public Component {
 public:
  static void Describe(Members<RandomizeCharacterAnimator>& members);

  void RandomizeAnim();

 private:
  void OnEnabled() override { RandomizeAnim(); }
  void OnDisabled() override;

  List<std::string> animations = {"Walk", "Win", "Normal", "Normal"};
  int randomizeTween = 0;
};
