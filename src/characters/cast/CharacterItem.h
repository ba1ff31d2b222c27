#pragma once

#include <optional>

#include "characters/IGameplayAnim.h"
#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

class BoneFollower;
class QivAudioSource;
class SkeletonView;

// The player's character beside the launcher. It takes part in all that happens and carries the basket home.
class CharacterItem : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<CharacterItem>& members);

  Ref<SkeletonView> skeleton;
  Ref<QivAudioSource> audioSource;
  CharacterTheme me = CharacterTheme::None;
  bool moveMe = false;  // walks in and out
  Vector3 startPosition, endPosition;
  float TOTAL_MOVE_TIME = 1.9f;
  Ref<GameObject> shadow;
  Ref<BoneFollower> powerupPlace;  // the hand
  std::string pickBasketEvent, throwPowerUpEvent;
  Vector3 basketPickPos;

  void Initialize(const std::string& skinName);
  // The bell that calls for a boost. Nothing else moves the character until it has rung.
  void SetPowerupAnim(float speed);
  void BasketPick();

  void GameStarting() override;
  void BirdLanded(bool final) override { isFinal = final; }
  void Normal() override;
  void Lose() override;
  void GameOver() override;
  void Continue() override { GoIdle(); }
  void Win() override;
  void Aim() override;
  void Special(SpecialState specialState) override;

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

  bool Play(const std::string& animation, bool loop, float timeScale = 1);
  void StopSound();
  void GoIdle();
  void AfterAction();
  void OnCompleted(const std::string& animation);
  void OnEvent(const std::string& event);
  void WalkTo(Vector3 place, Action<> then);
  void WalkOff();
  void TakeBasket();
  void TakeNest();
  void ThrowBoost();

  bool isPlayingPowerUpAnimation = false;
  bool isFinal = false;  // nothing else has to be freed
  bool isWin = false;
};

// Brings the player's character in the chosen costume.
class CharacterItemSpawner : public Component {
 public:
  static void Describe(Members<CharacterItemSpawner>& members);

  Ref<CharacterItem> item;

  Ref<CharacterItem> Spawn();
  void Free();
  static std::string GetPath();
};
