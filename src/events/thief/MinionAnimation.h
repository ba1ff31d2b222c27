#pragma once

#include "core/QivUpdateManager.h"

class SkeletonView;
class Slider;

// The chest that the thief hands back.
class CatchTheThiefTreasureBox : public Component {
 public:
  static void Describe(Members<CatchTheThiefTreasureBox>& members);

  Ref<SkeletonView> skeleton;

  void Show();  // it opens a second later
  void OpenBox() { PlayAnim("Claimed", false, 1); }
  void PlayAnim(const std::string& name, bool loop, float timeScale);

 private:
  bool SetAnimationState();
  void OnAnimationCompleted(const std::string& name);
};

// The thief on the map. Each of his animations starts the next one. Nothing in the game calls OpenTreasureBox yet.
class MinionAnimation : public QivUpdater {
 public:
  static void Describe(Members<MinionAnimation>& members);

  Ref<SkeletonView> skeleton;
  Ref<CatchTheThiefTreasureBox> treasureBox;
  Ref<GameObject> ProgressionBarCanvas;
  Ref<Slider> ProgressionSlider;  // the time that is left
  Color greenBarColor, redBarColor;
  Ref<GameObject> effect;
  std::string lastPlayedAnimation;

  void ShowAt(const Ref<GameObject>& place);
  void ShowEffect();
  void PlayAnim(const std::string& name, bool loop, float timeScale);
  void PlayIdleAnim(bool stay);
  // He steals, runs to his hiding spot and falls asleep; the map is locked meanwhile.
  void MoveMinionToTarget();
  void PlayChestPickAnim();
  void PlayJumpAnim() { StartTask(RunToHidingSpot()); }
  void PlayChestDropAnim();
  void PlaySleepAnimationOnTarget();
  void PlaySleepAnim();
  void EnableMapTouch();  // opens the start popup
  void PlayMinionRunAnimation();
  void PlayMinionCaughtAnim();
  void OpenTreasureBox() { treasureBox->OpenBox(); }
  void HideTreasureBox() { treasureBox->gameObject->SetActive(false); }

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnDisabled() override;
  void QivUpdate() override;
  bool SetAnimationState();
  void OnAnimationCompleted(const std::string& name);
  void LockMap(bool locked);
  void BlockTouches(bool blocked);
  Task<> RunToHidingSpot();
  Task<> PanCamera(float height, float seconds);
  Task<> TellStorySoon();

  bool stayInIdle = true;
  bool locksMap = false;
  bool blocksTouches = false;
};
