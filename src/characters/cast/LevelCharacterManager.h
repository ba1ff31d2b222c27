#pragma once

#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"

class BabyBirdController;
class BabyBirdItem;
class CharacterItem;
class CharacterItemSpawner;
class DragonItem;
class DragonItemSpawner;
class FriendItem;
class FriendItemSpawner;
class FrootyItem;
class RescuablePet;

// Decides who takes part in a level, and lets out the creatures that the player frees.
class LevelCharacterManager : public QivSingletonScene<LevelCharacterManager> {
 public:
  static void Describe(Members<LevelCharacterManager>& members);

  Ref<CharacterItemSpawner> characters;
  List<Ref<DragonItemSpawner>> dragons;
  List<Ref<BabyBirdItem>> babyBirdFaces;
  List<Ref<FrootyItem>> fruitBabyFaces;
  List<Ref<RescuablePet>> rescuablePets;
  Ref<BabyBirdController> babyBirdPrefab;
  Ref<DragonItem> selectedDragon;
  Ref<CharacterItem> selectedCharacter;
  Ref<BabyBirdItem> selectedBabyBird;
  List<Ref<FriendItemSpawner>> friends;  // the baker's, then the hamster's
  Ref<FriendItem> selectedFriend;
  float zoffset = 0;  // falls with each fruit, so that later ones lie in front
  List<Ref<GameObject>> dragonPath;

  void Init();
  void PickDragon();

  static void SpawnBabyBirdAt(Vector3 position, RescueBirdTheme theme);
  static void SpawnBabyBirdAt(Vector3 position, FrootyBirdTheme theme);
  static void SpawnBabyBirdAt(Vector3 position, RescuablePetTheme theme);

 private:
  void FindParts();
  void PickCharacter();
  void PickFriend();
  static EnemyTheme ChooseDragon();
  template <class Face, class Theme>
  static Ref<Face> FindFace(const List<Ref<Face>>& faces, Theme theme);
  template <class Face, class Theme>
  GameObject* Spawn(Vector3 position, const Ref<Face>& face, Theme theme);
};
