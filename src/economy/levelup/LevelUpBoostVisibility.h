#pragma once

#include "engine/world/Component.h"

class Animator;
class Image;
class LevelUpButton;
class LevelUpTutorial;
class Material;
class QivAudioSource;
class TweenMe;
enum class ActiveScene;

// Offers help with the level once a player who has tried it before is short of shots.
class LevelUpBoostVisibility : public Component {
 public:
  static void Describe(Members<LevelUpBoostVisibility>& members);

  Ref<Image> icon, iconBase;
  Ref<Material> lockedMaterial;
  Ref<Animator> levelupUnlocked;  // makes it glow
  Ref<GameObject> particles;
  Ref<QivAudioSource> myAudio;
  Ref<TweenMe> content;
  Ref<GameObject> tutorialParent;
  Ref<LevelUpButton> levelUpButton;
  Ref<LevelUpTutorial> LevelHelpScreen;  // made when it is needed first
  bool canShowLevelUp = false;
  int origBubble = 50;  // shots that the level had when it began

  void Show();
  void Hide();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void OnSceneSwitched(ActiveScene) { Begin(); }
  void Begin();
  void CheckOffer();
  void SetOffered(bool isOffered);
  void ShowParticles();
  bool IsFirstTime() const;
  void GiveFirst();
  void OnTutorialOver();
  void CloseTutorial();
};
