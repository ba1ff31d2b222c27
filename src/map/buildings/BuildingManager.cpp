/*
 * Counts the stars of the world on the map, keeps the record of what is built there and shows both
 * on the building sites. The level buttons report through UpdateStarsCount; the world's last level
 * triggers SetUpWorld, which loads the record, shows the buildings and lets new stars fly. Until
 * then the record is empty and nothing is pending. Afterwards Setup brings signs and labels in
 * line with the state and tells BuildManagerHelper whether there is something to build.
 */
#include "map/buildings/BuildingManager.h"

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/picture/Camera.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/buildings/BuildManagerHelper.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapSpriteLoader.h"
#include "map/world/MapWorldManager.h"
#include "ui/texts/QivText.h"

namespace {

constexpr int starsEach = BuildingConstants::STARS_PER_BUILDING, buildingCount = BuildingConstants::BUILDINGS;

using WorldRecord = Dictionary<int, List<BuildingData>>;  // has one entry, the world's

std::string RecordKey(int world) { return "CONSTRUCTED_BUILDING_DATA" + std::to_string(world); }

// An empty list means that the world has no record yet.
List<BuildingData> BuildingsOf(int world) {
  return QivJsonConvert::DeserializePlayerPrefs<WorldRecord>(RecordKey(world)).Get(world);
}

}  // namespace

void BuildingData::Describe(Members<BuildingData>& members) {
  members("buildingNumber", &BuildingData::buildingNumber);
  members("isBuildingConstructed", &BuildingData::isBuildingConstructed);
}

COMPONENT(BuildingComponant, Component) {
  FIELDS(constructionSign, buildSign, stars, canvas, buildButton, otherComponantsToEnable, bestPositionFotCamera);
}

COMPONENT(BuildingManager, Component) {
  FIELDS(buildingComponants, speed);
  OPERATIONS(MarkBuildingComplete);
  members.Operation("ShowEffect", static_cast<void (BuildingManager::*)(int)>(&BuildingManager::ShowEffect));
}

// The stars are counted anew whenever the map comes back.
void BuildingManager::OnEnabled() {
  // With worldID and the record cleared, nothing counts as pending until the last level has
  // reported again.
  starsCount = 0;
  levelScoreAdded.clear();
  constructedBuildingData.clear();
  worldID = -1;
  isAnyBuildingCompletedRecently = false;
  for (const auto& building : buildingComponants) {
    building->canvas->worldCamera = LevelSelectController::Instance()->GetMapCamera();
  }
}

void BuildingManager::OnDisabled() {
  Tween::Cancel(gameObject);
  ActivateFocusObject(false);
}

// --- stars and records

void BuildingManager::UpdateStarsCount(int level, int stars) {
  // A level that reports twice counts once, with the stars of its first report.
  if (levelScoreAdded.Contains(level)) return;
  levelScoreAdded.push_back(level);
  starsCount += stars;
  // The last level closes the count, so the world's other levels have to report before it. Stars
  // that come later would miss the set-up.
  if (level % UnlockManager::WORLD_SIZE == 0) SetUpWorld(level);
}

// Records stay on their device. Who comes back to an earlier world that has none finds built what its stars were enough
// for, since another device may have paid for it. What has been offered once can still be built.
void BuildingManager::SetUpWorld(int lastLevel) {
  worldID = MapWorldManager::Instance()->GetWorldIdFromLevel(lastLevel);
  constructedBuildingData = BuildingsOf(worldID);
  // A world without a record gets three entries that are not built. Without them
  // MarkBuildingAsConstucted would have no place to write to.
  constructedBuildingData.resize(buildingCount);
  if (!Preferences::Has(RecordKey(worldID)) && !Pending().empty()) {
    if (MapFlow::PreviousPortalClicked && IsUserHasHigherWorldUnlocked()) {
      for (const int building : Pending()) MarkBuildingAsConstucted(building);
    } else {
      // Saving the record with nothing built makes the key exist. On the next visit the check
      // above fails, and what is pending stays pending instead of being given as built.
      SaveRecord();
    }
  }
  // The order matters: ShowBuildings sets the builingCompleted flags that Setup reads, and
  // ShowNewStars comes last because its task overrides the label and signs that Setup has just
  // set.
  ShowBuildings();
  Setup();
  ShowNewStars();
}

void BuildingManager::MarkBuildingAsConstucted(int level) {
  // Again the index of a building. The list must have been sized by SetUpWorld.
  constructedBuildingData[level] = {.buildingNumber = level, .isBuildingConstructed = true};
  SaveRecord();
}

void BuildingManager::SaveRecord() const {
  QivJsonConvert::SerializeObscuredPrefs(RecordKey(worldID), WorldRecord{{worldID, constructedBuildingData}});
}

// Buildings fill in order: 17 stars give 12, 5 and 0.
int BuildingManager::StarsOf(int building) const { return std::clamp(starsCount - building * starsEach, 0, starsEach); }

bool BuildingManager::IsBuildingConstructed(int building) const {
  return building >= 0 && building < constructedBuildingData.Count() &&
         constructedBuildingData[building].isBuildingConstructed;
}

int BuildingManager::GetUnconstructedBuildingCount() const {
  return static_cast<int>(std::ranges::count(constructedBuildingData, true, &BuildingData::isBuildingConstructed));
}

bool BuildingManager::IsUserHasHigherWorldUnlocked() const {
  // True once a level beyond the last one of this world is unlocked.
  return worldID * UnlockManager::WORLD_SIZE < UnlockManager::MaxLevelUnlocked();
}

List<int> BuildingManager::Pending() const {
  List<int> pending;
  for (int building = 0; building < constructedBuildingData.Count(); building++) {
    // With 26 stars GetLevel is 2, so buildings 0 and 1 are pending unless they are built. The
    // list's size keeps surplus stars from adding a fourth.
    if (building < GetLevel() && !IsBuildingConstructed(building)) pending.push_back(building);
  }
  return pending;
}

// A world without a record was played on another device, which may have built there.
bool BuildingManager::IsSomeBuildingPendingIn(int world) {
  const List<BuildingData> buildings = BuildingsOf(world);
  int stars = 0;
  // World 1 begins at level 1. The stars come from the saved levels, not from starsCount, which
  // only knows the world on the map.
  for (int level = (world - 1) * UnlockManager::WORLD_SIZE + 1; level <= world * UnlockManager::WORLD_SIZE; level++) {
    stars += LevelPlayerPrefs::GetStar(level);
  }
  const auto built = std::ranges::count(buildings, true, &BuildingData::isBuildingConstructed);
  // With 30 stars and one building built, min(2, 3) = 2 is more than 1, so one is pending.
  return !buildings.empty() && built < std::min(stars / starsEach, buildingCount);
}

int BuildingManager::CheckWhichBuildingIsReadyToBuild() const { return Pending().empty() ? -1 : Pending().front(); }

bool BuildingManager::TutorialAvailable() const {
  return IsSomeBuildingPendingtoBuild() && UnlockManager::MaxLevelUnlocked() <= UnlockManager::WORLD_SIZE;
}

// --- on the map

void BuildingManager::ShowBuildings() {
  for (int index = 0; index < buildingCount; index++) {
    BuildingComponant& building = *buildingComponants[index];
    building.builingCompleted = IsBuildingConstructed(index);
    // Parts of an unbuilt site are hidden here; Reveal brings them up one by one.
    for (GameObject* part : building.otherComponantsToEnable->Children()) part->SetActive(building.builingCompleted);
  }
}

void BuildingManager::Setup() {
  const auto pictures = MapSpriteLoader::Instance();
  for (int index = 0; index < buildingCount; index++) {
    const BuildingComponant& building = *buildingComponants[index];
    const bool isReady = index < GetLevel();
    // At most one of the two signs shows, and none once the building stands or rises. They follow
    // the flag, while the build button follows the record: in an order for several buildings, all
    // buttons go at the first Setup, but each sign stays until its building's turn.
    building.constructionSign->gameObject->SetActive(!isReady && !building.builingCompleted);
    // Undoes the shrinking at the end of FlyStars, which leaves the sign at scale 0.
    building.constructionSign->gameObject->SetLocalScale(1);
    building.constructionSign->sprite = StarsOf(index) > 0 ? pictures->buildBuilding : pictures->underContruction;
    building.buildSign->SetActive(isReady && !building.builingCompleted);
    building.buildButton->SetActive(!IsBuildingConstructed(index));
    building.stars->Set(BuildingConstants::StarLabel(StarsOf(index)));
  }
  RequireBuildButton(IsSomeBuildingPendingtoBuild());
}

void BuildingManager::RequireBuildButton(bool isRequired) {
  if (BuildManagerHelper::HasInstance()) BuildManagerHelper::Instance()->SetBuildButtonStatus(isRequired);
}

// The stars of the level that was just won fill one building; what is over shows at the next one without a flight.
void BuildingManager::ShowNewStars() {
  const int won = GlobalData::PreviousLevelNewStarCopy;
  if (won < 1) return;
  // starsCount already holds the won stars, so this is the count before the win. With 14 stars of
  // which 3 are new, previous is 11: building 0 is the target and shows 11, and min(3, 12 - 11) =
  // 1 star flies. The other two show at building 1.
  const int previous = std::abs(starsCount - won);
  const int target = std::min(previous / starsEach, buildingCount - 1), shown = previous % starsEach;
  isAnyBuildingCompletedRecently = target < GetLevel();
  if (previous >= buildingCount * starsEach || IsBuildingConstructed(target)) return;
  GlobalData::PreviousLevelNewStarCopy = -1;  // once, also for who plays on meanwhile
  starAnimRoutine.Stop();
  starAnimRoutine = StartTask(FlyStars(target, shown, std::min(won, starsEach - shown), MapFlow::LastVisit));
}

Task<> BuildingManager::FlyStars(int building, int shown, int count, int fromLevel) {
  const BuildingComponant& site = *buildingComponants[building];
  GameObject* sign = site.constructionSign->gameObject;
  site.stars->Set(BuildingConstants::StarLabel(shown));
  // Setup has already counted the new stars and may show the build sign; the site goes back to how
  // it looked before the win.
  site.buildSign->SetActive(false);
  sign->SetActive(true);
  co_await Seconds(3);

  const Ref<SelectLevel> button = fromLevel < 0 ? nullptr : MapWorldManager::Instance()->GetLevelButton(fromLevel);
  if (!button) co_await Seconds(1);
  // The level's button is checked before each star, as it may go during the waits. Without it the
  // label stays where it is until Setup sets the full count.
  for (int star = 1; button && star <= count; star++) {
    if (BuildManagerHelper::HasInstance()) {
      BuildManagerHelper::Instance()->FlyStar(button->gameObject->Position(), site.stars->gameObject->Parent());
    }
    co_await Seconds(0.5);
    site.stars->Set(BuildingConstants::StarLabel(shown + star));
  }
  co_await Seconds(1);
  if (isAnyBuildingCompletedRecently) {
    const auto shrink = [sign](float scale) { sign->SetLocalScale(scale); };
    // The sign of a full building shrinks away first; then Setup puts the build sign in its place.
    Tween::Value(1.0f, 0.0f, 0.35f, shrink, gameObject).OnComplete({this, &BuildingManager::Setup});
  } else {
    Setup();
  }
}
