#pragma once

#include "engine/world/Component.h"

class Canvas;
class LevelPortal;
class SelectLevel;

// One world of the map: 15 levels in a row, between the portal to the world before and the one to the next.
// Nothing in the game calls InitLevelCor yet.
class MapWorld : public Component {
 public:
  static void Describe(Members<MapWorld>& members);

  int WorldId = 0;  // from 1 on
  int minLevel = 0, maxLevel = 0;
  Ref<GameObject> content;
  List<Ref<SelectLevel>> levels;  // in their order
  Ref<LevelPortal> levelPortal;
  Ref<Canvas> worldCanvas;
  Ref<GameObject> thiefSafePosition;
  bool initialized = false;

  // Makes this the world of that number, and a part of the map.
  void SetWorldId(int id, GameObject* parent);
  bool Contains(int level) const { return minLevel <= level && level <= maxLevel; }
  Ref<SelectLevel> GetLevel(int number);
  void CheckLevelInitialized();
  void SetVisibility(bool isNearCamera) { InitializeLevels(isNearCamera); }
  // Gives the buttons their levels a few at a time.
  Task<> InitLevelCor();
  void RefreshWorld();
  // The player's progress lies here.
  bool IsWorth() const;

 private:
  void InitializeLevels(bool visible);
  void ShowThroughMapCamera();
};
