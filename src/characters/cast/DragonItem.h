#pragma once

#include "characters/IGameplayAnim.h"
#include "characters/themes/Themes.h"
#include "engine/world/Component.h"
#include "ui/images/ImageBlinker.h"

class QivAudioSource;
class SkeletonView;
namespace AnimName {
struct EnemyAnimation;
}

// The enemy that stands above the board in every 15th level. Freed birds attack it until it gives up.
class DragonItem : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<DragonItem>& members);

  Ref<SkeletonView> skeleton;
  EnemyTheme me = EnemyTheme::None;
  Vector3 startPosition, endPosition;
  float totalMoveTime = 1.9f;
  Ref<QivAudioSource> audioSource;
  float idleTimeScale = 1, hitTimeScale = 1, happyTimeScale = 1;
  float error = 0;        // seconds by which it arrives before its entry ends
  bool slidesOut = true;  // when it has lost
  Vector3 exitPosition{0, -2.5f, 0};

  void ChangeSkin(const std::string& skinName);
  bool IsDead() const { return isDead; }

  void GameStarting() override;
  void BirdLanded(bool final) override { StartTask(TakeHit(final)); }
  void Normal() override;
  void Lose() override;
  void GameOver() override;
  void Continue() override { Normal(); }
  void Aim() override;
  void Special(SpecialState specialState) override;

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  void Play(const std::string& animation, bool loop, float timeScale);
  void Queue(const std::string& animation, bool loop, float timeScale);
  void PlayWinSound();
  void StopSound();
  std::string PickIdle() const;
  void WalkIn();
  void GoIdle();
  void OnCompleted(const std::string& animation);
  Task<> TakeHit(bool final);
  Task<> Die();

  const AnimName::EnemyAnimation* enemyAnimation = nullptr;
  bool isEntered = false;
  bool isDead = false;
};

// One for each enemy, with the way that attackers fly to it.
class DragonItemSpawner : public Component {
 public:
  static void Describe(Members<DragonItemSpawner>& members);

  EnemyTheme me = EnemyTheme::None;
  Ref<DragonItem> item;
  List<Ref<GameObject>> dragonPath;

  Ref<DragonItem> Spawn();
  void Free();
  std::string GetPath() const;
};

// A picture of the enemy that passes its time.
class DragonImageBlinker : public ResourceImageBlinker {
 public:
  static void Describe(Members<DragonImageBlinker>& members);
  EnemyTheme me = EnemyTheme::None;

 protected:
  void OnEnabled() override;
};
