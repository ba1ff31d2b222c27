/*
 * Declares the friend, which follows the game through IGameplayAnim, and the spawner that creates
 * and destroys it. Public overrides are the game's way in; Leave and OnCompleted carry on from
 * there by themselves.
 */
#pragma once

#include "characters/IGameplayAnim.h"
#include "characters/creatures/FaceDirection.h"
#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

class SkeletonView;
namespace AnimName {
struct FriendAnimation;
}

enum class FriendTheme { None, Baker, Hamster };

// Stands beside the board and gets all that is freed: cupcakes for the baker's tray, or a burger for the hamster.
class FriendItem : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<FriendItem>& members);

  Ref<SkeletonView> skeleton;
  Ref<GameObject> initialPosRef, defaultPosRef;  // before it enters, and from then on
  Ref<GameObject> bakerTray;
  Ref<GameObject> topBun;
  // Parts sent to the burger so far. FruitsItem reads it as the index of the next height in the
  // stack, then raises it.
  int burgerItemCount = 0;

  void IncrementBurgerItemCount() { burgerItemCount++; }

  void GameStarting() override;
  void BirdLanded(bool final) override { isFinalTargetCollected = final; }
  void Normal() override;
  void Lose() override;
  void Win() override;
  void Aim() override;
  void Special(SpecialState specialState) override;

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

  const AnimName::FriendAnimation& Names() const;
  void Play(const std::string& animation, bool loop, float timeScale);
  void Leave();
  void OnCompleted(const std::string& animation);

  // Keeps the value of the latest BirdLanded call, until OnCompleted needs it to choose between
  // Win and Normal.
  bool isFinalTargetCollected = false;
};

class FriendItemSpawner : public Component {
 public:
  static void Describe(Members<FriendItemSpawner>& members);

  FriendTheme Me = FriendTheme::None;
  Ref<FriendItem> item;

  Ref<FriendItem> Spawn();
  void Free();
  std::string GetPath() const;

 private:
  // Enabling the spawner drops a friend that it still holds.
  void OnEnabled() override { Free(); }
};
