#pragma once

#include "engine/world/Component.h"

class Canvas;
class MapWorld;

// Joins a world to the next one. It opens once the player has left the world's last level behind.
class LevelPortal : public Component {
 public:
  static void Describe(Members<LevelPortal>& members);

  Ref<GameObject> portalOpen, portalClosed;
  Ref<GameObject> nextWorldPFX;
  Ref<GameObject> duvessa;                 // the player's character, who waits beside the open portal
  Ref<GameObject> backPortal, comingSoon;  // in all worlds but the first, and in the last one

  void SetDefault();

  void UnlockNextWorldPortal();
  // What has its stars is built before the player leaves.
  void OnClickNextPortal();
  void OnClickBackPortal();

  // Nothing in the game calls this yet.
  bool AllLevelsCleared() const { return true; }

 private:
  Task<> ActiveDuvessaNearPortal();
  void OnEnabled() override;
  // To its first level, or to the player's own level when that is not so far.
  void GoToNextWorld();
  bool IsLastWorld() const;
  void PlayClick() const;

  Ref<MapWorld> mapWorld;  // around it
};
