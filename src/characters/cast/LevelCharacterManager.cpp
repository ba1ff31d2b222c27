/*
 * Chooses the character, enemy and friend of a level and later brings in the creatures that the
 * player frees. Init frees earlier spawns, looks up parts that the scene left unset and then makes
 * the three picks; whoever is picked is added to GameplayAnimReporter. The static SpawnBabyBirdAt
 * overloads look for a face that fits the theme, and Spawn joins a copy of it to a copy of the one
 * bird prefab.
 */
#include "characters/cast/LevelCharacterManager.h"

#include "characters/GameplayAnimReporter.h"
#include "characters/birds/BabyBirdController.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/FriendItem.h"
#include "characters/creatures/CreatureFaces.h"
#include "characters/creatures/RescuablePet.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"

COMPONENT(LevelCharacterManager, Component) {
  FIELDS(characters, dragons, babyBirdFaces, fruitBabyFaces, rescuablePets, babyBirdPrefab, friends);
}

void LevelCharacterManager::Init() {
  if (!Constants::Levels::IsGame()) return;
  // FruitsItem lowers this with each item that settles, so a new level starts again at zero.
  zoffset = 0;
  for (const auto& spawner : friends) spawner->Free();
  for (const auto& spawner : dragons) spawner->Free();
  FindParts();
  PickCharacter();
  PickDragon();
  PickFriend();

  // The prefab and the faces serve as templates. They stay hidden, and Spawn works on copies.
  babyBirdPrefab->gameObject->SetActive(false);
  const auto hide = [](const auto& faces) {
    for (const auto& face : faces) face->gameObject->SetActive(false);
  };
  hide(babyBirdFaces);
  hide(fruitBabyFaces);
  hide(rescuablePets);
}

// What the scene doesn't name is looked for below.
void LevelCharacterManager::FindParts() {
  const auto findAll = [this]<class T>(List<Ref<T>>& parts) {
    // A list that the scene has filled, even partly, is left as it is. The friends list is not
    // looked up here, so the scene has to provide it.
    if (parts.empty()) parts = gameObject->GetAllBelow<T>(Search::InactiveToo);
  };
  if (!characters) characters = gameObject->GetBelow<CharacterItemSpawner>(Search::InactiveToo);
  if (!babyBirdPrefab) babyBirdPrefab = gameObject->GetBelow<BabyBirdController>(Search::InactiveToo);
  findAll(dragons);
  findAll(babyBirdFaces);
  findAll(fruitBabyFaces);
  findAll(rescuablePets);
}

void LevelCharacterManager::PickCharacter() {
  const auto reporter = GameplayAnimReporter::Instance();
  // Taken off the reporter before Free, so that the reporter is done with the old character by the
  // time it goes.
  if (selectedCharacter) reporter->Remove(selectedCharacter);
  characters->Free();
  selectedCharacter = characters->Spawn();
  reporter->Add(selectedCharacter);
}

void LevelCharacterManager::PickFriend() {
  selectedFriend = nullptr;
  const bool isHamster = GlobalData::IsFeedTheHamsterLevel();
  // A hamster level gets its friend in any case. A baker level gets one unless it is also a big
  // bird level, and other levels have none, which leaves selectedFriend null.
  if (!isHamster && (GlobalData::IsBigBirdLevel() || !GlobalData::IsFeedTheBakerLevel())) return;
  selectedFriend = friends[isHamster ? 1 : 0]->Spawn();
  GameplayAnimReporter::Instance()->Add(selectedFriend);
}

// --- enemies

namespace {

// Nothing is drawn by chance here: the same level with the same unlocks gives the same enemy.
EnemyTheme RandomUnlockedMinion() {
  List<EnemyTheme> minions = {EnemyTheme::Minion_First};
  if (UnlockManager::Instance()->IsUnlocked(EnemyTheme::Minion_Second)) minions.push_back(EnemyTheme::Minion_Second);
  minions.push_back(EnemyTheme::Giant);
  if (GlobalData::isGiantMinionLevel()) return EnemyTheme::Giant;
  // The division comes first, then the remainder. A quotient of 4 leaves 1 and picks the first
  // minion; 5 leaves 2 and picks index 1. That is Minion_Second once unlocked, otherwise Giant,
  // which is added in either case so that index 1 exists.
  return minions[GlobalData::Level / UnlockManager::DRAGON_GAP % 3 == 1 ? 0 : 1];
}

}  // namespace

// Boss levels are settled first. After them comes the enemy that this level unlocks, then the one
// of the bubble theme, then the choice among minions, and Minion_First if still nothing specific
// is found.
EnemyTheme LevelCharacterManager::ChooseDragon() {
  if (GlobalData::IsDragonDoubleBossLevel()) {
    return MapFlow::IsSecondWitchAttack ? EnemyTheme::Boss : EnemyTheme::MiniBoss;
  }
  if (GlobalData::IsDragonMiniBossLevel()) return EnemyTheme::MiniBoss;
  EnemyTheme enemy = UnlockManager::Instance()->ToUnlockDragonTheme(GlobalData::Level, false);
  if (!Extensions::IsSpecific(enemy)) enemy = BubbleThemeManager::Instance()->dragTheme;
  if (enemy == EnemyTheme::Random) enemy = RandomUnlockedMinion();
  return Extensions::IsSpecific(enemy) ? enemy : EnemyTheme::Minion_First;
}

void LevelCharacterManager::PickDragon() {
  const auto reporter = GameplayAnimReporter::Instance();
  if (selectedDragon) reporter->Remove(selectedDragon);
  selectedDragon = nullptr;
  if (!GlobalData::IsDragonLevel()) return;

  const EnemyTheme enemy = ChooseDragon();
  // The loop goes on after a match, so that the spawners of other enemies are freed wherever they
  // stand in the list.
  for (const auto& spawner : dragons) {
    if (spawner->me != enemy) {
      spawner->Free();
      continue;
    }
    selectedDragon = spawner->Spawn();
    dragonPath = spawner->dragonPath;
  }
  // No spawner matched the chosen enemy. A random one steps in, so a dragon level still has an
  // enemy and a path, and the mismatch is logged.
  if (!selectedDragon) {
    const auto spawner = QivRandom::pickRandom(dragons);
    selectedDragon = spawner->Spawn();
    dragonPath = spawner->dragonPath;
    QivLog::Error(gameObject->Name() + " : No dragon is unlocked ");
  }
  if (GlobalData::isGiantMinionLevel()) {
    constexpr int skins = 4;
    // The skin changes every 60 levels and runs from 1 to 4. Level 60 gives (1 + 3) % 4 + 1 = 1,
    // level 240 gives (4 + 3) % 4 + 1 = 4, and level 300 starts over at 1. Adding skins - 1 keeps
    // the sum from going below zero for levels under 60.
    selectedDragon->ChangeSkin("Giant" + std::to_string((GlobalData::Level / 60 + skins - 1) % skins + 1));
  }
  reporter->Add(selectedDragon);
}

// --- freed creatures

template <class Face, class Theme>
Ref<Face> LevelCharacterManager::FindFace(const List<Ref<Face>>& faces, Theme theme) {
  for (const auto& face : faces) {
    if (face->me == theme) return face;
  }
  // A missing face is logged and replaced by a random one, so the freed creature still appears.
  QivLog::Error("No bird found: " + EnumName(theme));
  return QivRandom::pickRandom(faces);
}

// The basket takes them in while it is there; where nothing is carried home, they stay by themselves.
template <class Face, class Theme>
GameObject* LevelCharacterManager::Spawn(Vector3 position, const Ref<Face>& face, Theme theme) {
  GameObject* creature = GameObject::Copy(*babyBirdPrefab->gameObject, gameObject);
  GameObject* itsFace = GameObject::Copy(*face->gameObject, gameObject);
  // Themes come from three different enums, hence the cast to int for the one controller. The bird
  // gets its face and theme before it is switched on below.
  creature->Get<BabyBirdController>()->InitializeForLevel(*itsFace->Get<Face>(), static_cast<int>(theme));
  creature->SetPosition(position);
  const auto scene = GameSceneController::Instance();
  if (scene->basket->IsActiveInTree()) creature->SetParent(scene->basket->Child(0));
  creature->SetActive(true);
  return creature;
}

void LevelCharacterManager::SpawnBabyBirdAt(Vector3 position, RescueBirdTheme theme) {
  if (!HasInstance()) return;
  const auto self = Instance();
  if (!GlobalData::IsDragonLevel()) {
    self->Spawn(position, FindFace(self->babyBirdFaces, theme), theme);
    return;
  }
  // In a dragon level the bird's look comes from a random dragon bird, while the requested theme
  // is still handed on to Spawn.
  List<Ref<BabyBirdItem>> attackers;
  for (const auto& face : self->babyBirdFaces) {
    if (Extensions::IsDragonBird(face->me)) attackers.push_back(face);
  }
  self->Spawn(position, QivRandom::pickRandom(attackers), theme);
}

void LevelCharacterManager::SpawnBabyBirdAt(Vector3 position, FrootyBirdTheme theme) {
  if (!HasInstance()) return;
  const auto self = Instance();
  // Fruit babies, like the pets below, grow to 1.4 times in a fifth of a second; the plain birds
  // above don't.
  Tween::Scale(self->Spawn(position, FindFace(self->fruitBabyFaces, theme), theme), {1.4f, 1.4f, 1}, 0.2f);
}

void LevelCharacterManager::SpawnBabyBirdAt(Vector3 position, RescuablePetTheme theme) {
  if (!HasInstance()) return;
  const auto self = Instance();
  Tween::Scale(self->Spawn(position, FindFace(self->rescuablePets, theme), theme), {1.4f, 1.4f, 1}, 0.2f);
}
