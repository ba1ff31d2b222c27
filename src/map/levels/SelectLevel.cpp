/*
 * Dresses one map button for its level and handles its taps. SetLevel is the way in: it stores ID,
 * which the helpers read, then adds friends' faces and either hands over to an achievement box or
 * lets ShowFace pick the picture, the golden pin and the enemy or glow. It can be called again to
 * refresh, so the helpers replace or keep what they made earlier. Progress comes from
 * LevelPlayerPrefs and UnlockManager.
 */
#include "map/levels/SelectLevel.h"

#include "competition/race/MultiplayerRaceManager.h"
#include "competition/race/RaceMap.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivUILib.h"
#include "engine/animation/Animator.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/boxes/MapAchievementBox.h"
#include "map/boxes/QivMapAchievementManager.h"
#include "map/buildings/BuildingManager.h"
#include "map/levels/BranchPairSetup.h"
#include "map/levels/EnemyMapButton.h"
#include "map/levels/GoldenPin.h"
#include "map/levels/LevelStars.h"
#include "map/world/LevelSelectController.h"
#include "social/friends/QivasFriendsMap.h"
#include "ui/texts/QivText.h"

COMPONENT(SelectLevel, QivButtonInteractable) { FIELDS(MapName, StarContainer, bgroundSprite, myAnimation); }

// Appearing makes every button take taps again.
void SelectLevel::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // Lets the golden pin be shown again after the button was switched off and on.
  counter = 0;
  // Puts the lock back after the base class has enabled taps; a button with no level yet is left
  // alone.
  if (ID > 0) SetInteractable(IsUnlocked());
}

bool SelectLevel::IsUnlocked() const { return LevelPlayerPrefs::GetUnlock(ID); }

// Nothing comes after the last level, so only its score tells.
bool SelectLevel::IsPlayed() const {
  if (ID == MapFlow::MAXLEVEL) return LevelPlayerPrefs::GetScore(ID) > 0;
  return ID < UnlockManager::MaxLevelUnlocked();
}

bool SelectLevel::IsLastLevelWithGoldenPin() const { return ID == MapFlow::LastVisit; }
// Multiples of 60, except those that are also multiples of the mini boss gap.
bool SelectLevel::isGiantMinionLevel() const { return ID % 60 == 0 && ID % UnlockManager::DRAGON_MINI_BOSS_GAP != 0; }

// A level that brings an animal, a boost, a character or a bird.
bool SelectLevel::IsPowerLevel() const {
  // The first level never glows, whatever it unlocks; the final level does even if it unlocks
  // nothing.
  if (ID == 1) return false;
  const auto unlocks = UnlockManager::Instance();
  return ID == MapFlow::MAXLEVEL || unlocks->ToUnlockAnimal(ID, false) != Animals::None ||
         unlocks->ToUnlockBoost(ID, false) != BoostType::None ||
         unlocks->ToUnlockCharacterTheme(ID, false) != CharacterTheme::None ||
         unlocks->ToUnlockBabyBirdTheme(ID, false) != RescueBirdTheme::None;
}

void SelectLevel::SetLevel(int id) {
  // An id of 0 or one past the last level leaves the button as it was.
  if (id > MapFlow::MAXLEVEL || id == 0) return;
  FindButton();
  ID = id;
  const int stars = LevelPlayerPrefs::GetStar(ID);
  // Comes before the achievement branch, so the building manager also hears of the stars of levels
  // that show a box.
  if (BuildingManager::HasInstance()) BuildingManager::Instance()->UpdateStarsCount(ID, stars);
  AddFriends();
  QivasFriendsMap::FriendsUpdated->AddOnce(this, &SelectLevel::AddFriends);
  // Leaves before ShowFace, so such a level gets no face, pin, enemy or glow.
  if (QivMapAchievementManager::Instance()->IsAchievementLevel(ID)) return SpawnAchievementBox();
  if (IsUnlocked()) StarContainer->SetStars(stars);
  MapName->Set(std::to_string(ID));
  ShowFace(MapSpriteLoader::Instance()->GetLevel(ID));
  // Just the player's own level and the first of each world show their number. With a WORLD_SIZE
  // of 20 those firsts would be 1, 21, 41. Dragon levels hide it even then.
  const bool isMarked = ID == UnlockManager::MaxLevelUnlocked() || ID % UnlockManager::WORLD_SIZE == 1;
  MapName->gameObject->SetActive(IsUnlocked() && isMarked && !GlobalData::IsDragonLevel(ID));
}

void SelectLevel::AddFriends() {
  if (!QivasFriendsMap::HasInstance()) return;
  // Without this, a second SetLevel or a friends update would stack new faces on the old ones.
  for (const auto& old : gameObject->GetAllBelow<QivasLBFriendUI>(Search::InactiveToo)) old->gameObject->Destroy();
  int index = 0;
  for (const QivasLBFriend& entry : QivasFriendsMap::Instance()->GetMapFriends(ID)) {
    const Ref<QivasLBFriendUI> face = QivasFriendsMap::Instance()->GetNewFriend();
    face->gameObject->SetActive(true);
    face->Initialize(entry);
    SetFriendPosition(*face->gameObject, index++);
  }
}

// They fan out to both sides. At the player's own level the middle is taken.
void SelectLevel::SetFriendPosition(GameObject& face, int index) {
  const int place = index + (ID == UnlockManager::MaxLevelUnlocked() ? 1 : 0);
  // Whole-number division gives the steps: places 0, 1, 2, 3, 4 become 0, -1, 1, -2, 2. So the
  // first face stands in the middle, and the next ones alternate left and right, farther out each
  // time. At the player's own level counting starts at place 1, which skips the middle.
  const auto side = static_cast<float>((place + 1) / (place % 2 == 1 ? -2 : 2));
  face.SetPosition(gameObject->Position() +
                   Vector3{QivUILib::LerpResolution(0.35f, 0.31f) * side, QivUILib::LerpResolution(0.59f, 0.46f), 0});
  face.SetEuler({0, 0, -40 * side});
  // The position above is in world space; Keep::World holds the face there when it becomes a child
  // of the button.
  face.SetParent(gameObject, Keep::World);
}

// The button is still there below the box, and takes the taps.
void SelectLevel::SpawnAchievementBox() {
  // Stands before the early return so that a refresh still updates the lock when the box already
  // exists.
  SetInteractable(IsUnlocked());
  if (myAchievementBox) return;
  MapName->gameObject->SetActive(false);
  bgroundSprite->color = {1, 1, 1, 0.01f};
  GameObject* box = GameObject::Copy(*BranchPairSetup::Instance()->achievementBox, gameObject);
  box->SetActive(true);
  myAchievementBox = box->Get<MapAchievementBox>();
  myAchievementBox->Initialize(ID);
}

// The order of the tests matters: a locked level never looks current, and the player's own level
// shows the current picture even if it has a first pin. Bosses are kept out of the golden branch.
void SelectLevel::ShowFace(const MapSpriteLoader::LevelButtonThemeSet& look) {
  const bool isBoss = GlobalData::IsDragonLevel(ID);
  const bool isCurrent = ID == UnlockManager::MaxLevelUnlocked();
  myAnimation->Stop();
  if (!IsUnlocked()) {
    bgroundSprite->sprite = look.lockedLevel;
  } else if (isCurrent) {
    bgroundSprite->sprite = look.currentLevel;
  } else if (!isBoss && LevelPlayerPrefs::GetFirstPinStatus(ID)) {
    // Sets no picture at once when the pin has to fly in; the old one stays until it lands.
    ShowGoldenPin();
  } else {
    bgroundSprite->sprite = look.unlockedLevel;
  }
  if (isCurrent && !isBoss) {
    myAnimation->Play();
  } else {
    // The stopped animation may have left the picture at some other size.
    bgroundSprite->gameObject->SetLocalScale(1);
  }
  SetInteractable(IsUnlocked());
  bgroundSprite->SetEnabled(!isBoss);  // the enemy stands there
  PlaceEffect();
}

// --- the golden pin

void SelectLevel::ShowGoldenPin() {
  // SetLevel may run many times while the button is enabled; the counter keeps the pin from flying
  // again.
  if (counter > 0) return;
  counter = 1;
  // The pin flies for the last visited level alone; others turn golden at once.
  if (!IsLastLevelWithGoldenPin()) return TurnGolden();
  counter = 2;
  StartTask(FlyPin());
}

// Once the player can see it, from above the screen. The first one comes after the popup that explains it.
Task<> SelectLevel::FlyPin() {
  co_await Until([] { return ShowAdPopup::Instance()->IsAtRest(); });
  GameObject* pin =
      GameObject::Copy(*MapSpriteLoader::Instance()->goldenPin, ShowAdPopup::Instance()->ThiefParent.Get());
  pin->SetName("FirstPinAnimation");
  const Ref<Camera> camera = LevelSelectController::Instance()->GetMapCamera();
  // One unit above the upper edge of the view: a camera at y 10 with a size of 5 sees up to 15, so
  // the pin starts at 16.
  pin->SetPosition({0, camera->gameObject->Position().y + camera->orthographicSize + 1, -11});
  pin->SetActive(true);
  // The button is held in a Ref, as the landing comes long after this function has gone on.
  pin->Get<GoldenPin>()->FlyTo(gameObject, [self = Ref<SelectLevel>(this)] {
    self->TurnGolden();
    self->RaiseNumber();
  });
}

void SelectLevel::TurnGolden() {
  const auto pictures = MapSpriteLoader::Instance();
  bgroundSprite->sprite = pictures->firstTimePin;
  if (const auto number = MapName->gameObject->Get<RichText>()) number->material = pictures->goldenPinTextMaterial;
}

// Works on a copy, so the button's own number keeps its place. The copy fades and rises 150 units
// over the same 2 seconds, then is destroyed.
void SelectLevel::RaiseNumber() {
  GameObject* number = GameObject::Copy(*MapSpriteLoader::Instance()->firstPinAnimatesText, gameObject);
  const Vector2 from = MapName->gameObject->AnchoredPosition();
  number->SetAnchoredPosition(from);
  number->SetLocalScale(1.3f);
  number->SetActive(true);
  const auto text = number->Get<RichText>();
  text->text = std::to_string(ID);
  text->FadeAlpha(0, 2);
  Tween::MoveAnchored(number, from + Vector2(0, 150), 2).OnComplete([number = Ref<GameObject>(number)] {
    number->Destroy();
  });
}

// --- enemies and glows

void SelectLevel::PlaceEffect() {
  // Clears the old effect even if no new one follows, so a refresh after a win swaps the living
  // enemy for its ruin and removes a glow that no longer applies.
  if (spawnedEffect) spawnedEffect->Destroy();
  spawnedEffect = nullptr;
  const Ref<GameObject> chosen = EffectTemplate();
  if (!chosen) return;
  spawnedEffect = GameObject::Copy(*chosen, gameObject);
  spawnedEffect->SetActive(true);
  // A glow is finished here; the rest concerns enemies.
  if (!GlobalData::IsDragonLevel(ID)) return;
  // One step back among the button's children; max keeps the index from going below 0.
  spawnedEffect->SetSiblingIndex(std::max(0, spawnedEffect->SiblingIndex() - 1));
  if (const auto enemy = spawnedEffect->GetBelow<EnemyMapButton>(Search::InactiveToo); enemy && !IsPlayed()) {
    // The last argument runs through 0 to 3 with each 60 levels: 60 gives 1, 180 gives 3, 240
    // gives 0.
    enemy->Initialized(false, isGiantMinionLevel(), ID / 60 % 4);
  }
  if (const auto stars = spawnedEffect->GetBelow<LevelStars>(Search::InactiveToo)) {
    // The enemy brings its own stars, so the button's would show the same count twice.
    StarContainer->gameObject->SetActive(false);
    stars->SetStars(LevelPlayerPrefs::GetStar(ID));
  }
}

Ref<GameObject> SelectLevel::EffectTemplate() const {
  const auto& effects = MapSpriteLoader::Instance()->effects;
  if (!GlobalData::IsDragonLevel(ID)) {
    // The player's own level counts as ahead, so its glow stays until it is beaten.
    const bool isAhead = ID >= UnlockManager::MaxLevelUnlocked();
    return isAhead && IsPowerLevel() ? effects.PowerMapButton : nullptr;
  }
  // From here the first match wins, from double boss down to plain minion; each has a living and a
  // destroyed form.
  if (GlobalData::IsDragonDoubleBossLevel(ID)) {
    return IsPlayed() ? effects.doubleBossMapButtonDestroyed : effects.doubleBossMapButton;
  }
  if (GlobalData::IsDragonMiniBossLevel(ID)) {
    return IsPlayed() ? effects.miniBossMapButtonDestroyed : effects.miniBossMapButton;
  }
  if (isGiantMinionLevel()) {
    return IsPlayed() ? effects.minionGiantDestroyedImage[ID / 60 % 4] : effects.minionMapButtons[2];
  }
  // If DRAGON_GAP were 10, level 10 would give 0, level 20 would give 1, and level 30 would give
  // -1, raised to 0. The result is thus 0 or 1; the living giant uses entry 2.
  const int kind = std::max(0, ID / UnlockManager::DRAGON_GAP % 3 - 1);
  return IsPlayed() ? effects.minionMapButtonsDestroyed[kind] : effects.minionMapButtons[kind];
}

// --- taps

void SelectLevel::OnClick() {
  QivButtonInteractable::OnClick();
  // Asked before the lock, so the race's end level opens the race overlay and not the play dialog.
  if (const auto race = MultiplayerRaceManager::Instance(); race->IsRaceStarted() && ID == race->GetRaceEndLevel()) {
    return LevelSelectController::Instance()->raceMapIconCanvas->ShowBlackOverlay();
  }
  if (!IsUnlocked()) return;
  LevelSelectController::LastVisit = ID;
  LevelSelectController::ShowPlayDialog(ID);
}

bool SelectLevel::HeightComparer(const Ref<SelectLevel>& lower, const Ref<SelectLevel>& higher) {
  // Strictly less, as a sort needs; it puts the lowest button first.
  return lower->gameObject->Position().y < higher->gameObject->Position().y;
}

bool SelectLevel::IsFirstPairLevel(int id) {
  const int place = id % UnlockManager::WORLD_SIZE;
  // With a WORLD_SIZE of 20, the odd places 1 to 19 count and so does 20, whose remainder is 0.
  return place == 0 || place % 2 == 1;
}
