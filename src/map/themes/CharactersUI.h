/*
 * Declares the figures of the showcase, the rotation for the random choice and the singleton that
 * picks among them. An item knows its kind in `me` and deals with its own lock when enabled, so
 * CharactersUI just compares kinds and toggles objects. The character and enemy items create their
 * skeleton on demand, while the bird relies on an Animator on its own object.
 */
#pragma once

#include "characters/themes/Themes.h"
#include "core/QivUpdateManager.h"

class AnimalItem;
class SkeletonView;

// The figures of the showcase. Those of characters and enemies are made when they are first shown.

class CharacterThemeDisplayItem : public Component {
 public:
  static void Describe(Members<CharacterThemeDisplayItem>& members);

  CharacterTheme me = CharacterTheme::None;
  // Hides the figure while its character is locked, except in test builds.
  bool unlockedOnly = false;

  // Can be called repeatedly; it finds the existing skeleton or makes one.
  void Validate();
  std::string GetName() const;
  std::string GetPath() const;
  void SetCharacterPositionAndScale(bool isThemeUI);
  void Show(bool isThemeUI);

  // Nothing in the game calls this yet.
  int GetMyUnlockLevel() const;

 private:
  void OnEnabled() override;

  // Empty until Validate has run.
  Ref<SkeletonView> item;
  // One placement for the unlock screen and one for the theme screen; isThemeUI chooses.
  Vector3 positionUnlockUI, positionThemeUI;
  Vector3 scaleUnlockUI = Vector3::One(), scaleThemeUI = Vector3::One();
};

class DragonThemeDisplayItem : public Component {
 public:
  static void Describe(Members<DragonThemeDisplayItem>& members);

  EnemyTheme me = EnemyTheme::None;
  bool unlockedOnly = false;

  void Validate();
  std::string GetPath() const;
  static std::string GetName(EnemyTheme enemy);

 private:
  void OnEnabled() override;

  // Optional; visible just while the enemy is locked.
  Ref<GameObject> lockOnlyObj;
  Ref<SkeletonView> item;
};

class BabyBirdThemeDisplayItem : public Component {
 public:
  static void Describe(Members<BabyBirdThemeDisplayItem>& members);

  RescueBirdTheme me = RescueBirdTheme::None;
  bool unlockedOnly = false;

  void PlayRandomAnim();

 private:
  void OnEnabled() override;
  // Ends the chain of PlayRandomAnim calls, which would otherwise go on rescheduling itself.
  void OnDisabled() override { CancelCalls(); }

  Ref<GameObject> lockOnlyObj;
  bool playDisplayAnim = false;
};

// Stands for the choice of no particular character: the unlocked ones take turns.
class RandomCharacterThemeDisplay : public QivUpdater {
 public:
  static void Describe(Members<RandomCharacterThemeDisplay>& members);
  static constexpr float DELTA_SWITCH = 2;  // seconds

  // Fills displayItems, then calls the version below, which reuses those figures.
  void Refresh(const List<Ref<CharacterThemeDisplayItem>>& figures);
  void Refresh();
  void Toggle();

 private:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void OnDisabled() override;
  void QivUpdate() override;
  void ShowCurrent();

  // Rebuilt on each Refresh from the unlocked ones of two player characters; index points into
  // this list.
  List<CharacterTheme> displayCharacters;
  List<Ref<CharacterThemeDisplayItem>> displayItems;
  // Must lie more than DELTA_SWITCH below zero for the first switch to come at once even at game
  // time 0.
  double lastSwitch = -3;
  int index = 0;
};

// Shows one of the figures below it at a time.
class CharactersUI : public QivSingletonSafe<CharactersUI> {
 public:
  static void Describe(Members<CharactersUI>& members);

  void CloseAll();
  void Show(CharacterTheme character, bool isThemeUI);
  void Show(EnemyTheme enemy);
  void Show(RescueBirdTheme bird);
  void Show(Animals animal);

 private:
  void OnCreated() override;
  // Defined in the .cpp, where all its uses are.
  template <class Item, class T>
  Ref<Item> ShowOnly(const List<Ref<Item>>& items, T kind);

  Ref<RandomCharacterThemeDisplay> randomCharacter;
  // Filled once in OnCreated; figures added below later aren't found.
  List<Ref<CharacterThemeDisplayItem>> characters;
  List<Ref<DragonThemeDisplayItem>> enemies;
  List<Ref<BabyBirdThemeDisplayItem>> birds;
  List<Ref<AnimalItem>> animals;
};
