#pragma once

#include "engine/world/Component.h"

class Canvas;
class SkeletonView;
struct GiftReward;
struct QivMapAchievement;

// A chest on a level's button. It opens when the player comes back from winning that level for the first time. Nothing
// in the game calls ShowLevelUnlocked yet.
class MapAchievementBox : public Component {
 public:
  static void Describe(Members<MapAchievementBox>& members);

  void Initialize(int level);
  void Refresh();
  void PlayAnim(const std::string& animName, bool loop);

  // The level rush: from the box of level 15 lightning wins the next four levels. False for any other box.
  bool ShowLevelUnlocked();
  // Completes a rush that was cut off.
  static void SetLevelStar();

 private:
  void OnEnabled() override;
  void BeginOpening() { StartTask(OpenBox()); }
  Task<> OpenBox();
  void AnimationCompleted(const std::string& animation);
  void FinishOpening();
  Task<> Rush();
  void Flash(const Ref<GameObject>& effect, int level);

  Ref<SkeletonView> skeleton;
  Ref<Canvas> canvas;  // lifts the box above the map's bars
  Ref<GameObject> overlayBG;
  Ref<GameObject> thunderEffectUp, thunderEffect;  // templates

  int myLevel = 0;
  Shared<QivMapAchievement> myAchievement;
  Shared<GiftReward> reward;  // owed, and still in the box
  bool hasOpened = false;
  Action<> onUnlock;
};
