/*
 * Drives the level map: where the indicator stands, how the camera follows the scroller, and when
 * the play dialog opens or the map reloads. Enabling resets the flags; OnFrame then calls Position
 * until finishedPositioning is set. Position asks for a level button, and one of three callbacks
 * places the indicator, sets the portal's camera limit and calls Arrive, which scrolls there.
 * OnLateFrame moves the camera after the scroller, with prevY as the height they last agreed on.
 * NewUnlockedLevel, where -1 stands for no new level, and FinishedMoveSquirrelIcon steer the
 * placing.
 */
#include "map/world/LevelSelectController.h"

#include <limits>

#include "backend/Qivas.h"
#include "competition/race/RaceMap.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/buildings/BuildingManager.h"
#include "map/footer/PaginationTabController.h"
#include "map/hud/HideMapUIOnScroll.h"
#include "map/hud/WhatsNextButton.h"
#include "map/levels/LevelPortal.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "play/menus/PreLevelPopUp.h"
#include "rewards/GiftUI.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/screens/ViewPortRectManager.h"
#include "ui/scrolling/TouchScroller.h"

COMPONENT(LevelSelectController, Component) {
  FIELDS(worldManager, MapCanvas, whatsNextButton, mapScrollCamera, mainCamera, squirrelIcon, smokeScreen,
         referenceXPosition, preLevelPopup, raceMapIconCanvas);
  OPERATIONS(MoveCameraToIndicator, EnableMapScrolling);
}

namespace {

constexpr float noHeight = std::numeric_limits<float>::lowest();
constexpr float perUnit = 100;  // of the scroller in one of the world

// Nothing is open, and nothing on its way.
bool CanReloadMap() {
  const bool isBuilding = BuildingManager::HasInstance() && BuildingManager::Instance()->IsBuilding();
  const bool isOnIsland = CupidIslandUIManager::HasInstance() && CupidIslandUIManager::Instance()->IsBoardOpen();
  return ShowAdPopup::Instance()->IsAtRest() && PaginationTabController::Instance()->IsMapOpen() &&
         MapFlow::FinishedMoveSquirrelIcon && !GiftUI::Instance()->IsAnythingFlying() && !isBuilding && !isOnIsland;
}

}  // namespace

void LevelSelectController::OnCreated() {
  QivSingletonScene::OnCreated();
  // Marks that there is no earlier height, which lets FollowScroller skip its step limit the first
  // time.
  prevY = noHeight;
}

void LevelSelectController::OnEnabled() {
  myScroller = gameObject->Get<TouchScroller>();
  if (UnlockManager::MaxLevelUnlocked() == 1 && NewUnlockedLevel == -1) LastVisit = 1;
  if (const auto music = BgMusicManager::Instance()) music->PlayMapClip();
  EnableMapScrolling(true);
  if (preLevelPopup) preLevelPopup->Clean();
  // A larger shown shape makes the map smaller: 1.333333 gives a scale of 1, and 2 gives about
  // 0.67.
  const float scale = 1.333333f / ViewPortRectManager::ShownShape();
  MapCanvas->SetLocalScale({scale, scale, 1});
  MinCam = -1.4f;
  finishedPositioning = setCamPosOnlyOnce = MaxLevelPositioned = false;
  // A move that was cut short begins again, unless the player has gone elsewhere meanwhile.
  if (!FinishedMoveSquirrelIcon) {
    NeedUpdateMoveSquirrelIcon = NewUnlockedLevel >= 0;
    // With no new level there is nothing to walk to. Left false, the flag would keep Position
    // running and the play dialog waiting.
    FinishedMoveSquirrelIcon = NewUnlockedLevel < 0;
  }
  FinishedSetup = true;
  AutoScrollFinished = false;
  Qivas::OnLevelsUnlocked->AddOnce(this, &LevelSelectController::LevelsCameFromCloud);
}

// Nobody waits for a map that is hidden.
void LevelSelectController::OnDisabled() {
  Qivas::OnLevelsUnlocked->Remove(this, &LevelSelectController::LevelsCameFromCloud);
  StopTasks();
  Tween::Cancel(pan);
  if (preLevelPopup) preLevelPopup->Clean();
  NeedShowPlayDialog = false;
  // A stopped AutoScroll cannot restore what it changed, so it is done here; with isAutoScrolling
  // still true, MoveCameraToIndicator would never start again.
  isAutoScrolling = false;
  EnableMapScrolling(true);
  AutoScrollFinished = true;
}

void LevelSelectController::OnFrame() {
  if (!FinishedSetup) return;
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return LoadLoveTales();
  if (NeedUpdateMoveSquirrelIcon) StartTask(UnlockingAnimations());
  if (!finishedPositioning) Position();
  if (NeedShowPlayDialog && FinishedSetup && FinishedMoveSquirrelIcon) OpenPlayDialog();
}

// The dialog is just queued: OnFrame opens it when the indicator has finished moving. The level is
// clamped first, so stars and score belong to the level that is queued.
void LevelSelectController::ShowPlayDialog(int level) {
  QueuedLevel = std::clamp<int>(level, 1, MAXLEVEL);
  QueuedStar = LevelPlayerPrefs::GetStar(QueuedLevel);
  QueuedHighScore = LevelPlayerPrefs::GetScore(QueuedLevel);
  NeedShowPlayDialog = true;
}

void LevelSelectController::OpenPlayDialog() {
  NeedShowPlayDialog = false;
  if (!preLevelPopup) return;
  preLevelPopup->gameObject->SetActive(true);
  preLevelPopup->Show();
}

// The map was laid out for the levels that this device knew.
void LevelSelectController::LevelsCameFromCloud() {
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) StartTask(ReloadWhenFree());
}

// One popup may follow another, as the next stake follows a wager's prize.
Task<> LevelSelectController::ReloadWhenFree() {
  do {
    co_await Until(&CanReloadMap);
    co_await Seconds(0.5f);
  } while (!CanReloadMap());
  GoToNewestLevel();
  QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
}

// --- where the indicator stands when the map appears

// A level that was played in another world than the portals have led to takes the map along: its stars fly there.
void LevelSelectController::ComeBackFrom(int level) {
  // Counts worlds from 0; taking one off first keeps a world's last level in its own world.
  const auto world = [](int of) { return (of - 1) / UnlockManager::WORLD_SIZE; };
  const int newest = UnlockManager::MaxLevelUnlocked(), unlocked = NewUnlockedLevel;
  // Works out the level that Position would pick, boss level included. If it is in the same world
  // as the played level, nothing needs changing.
  int shown = NextPortalClicked ? *LevelToUnlock : newest;
  if (unlocked >= 0) shown = unlocked >= 2 && GlobalData::IsDragonLevel(unlocked - 1) ? unlocked - 1 : unlocked;
  if (world(shown) == world(level)) return;
  NewUnlockedLevel = -1;
  // Posing as a portal click keeps Position from overwriting LevelToUnlock with the newest level,
  // and the -1 above sends it down that branch.
  NextPortalClicked = true;
  LevelToUnlock = world(level) == world(newest) ? newest : level;
}

// Runs again in each step until the indicator has found its place.
void LevelSelectController::Position() {
  const int unlocked = NewUnlockedLevel;
  if (unlocked == -1) {
    AutoScrollFinished = false;
    if (!NextPortalClicked) LevelToUnlock = UnlockManager::MaxLevelUnlocked();
    worldManager->GetLevelAsync(LevelToUnlock, {this, &LevelSelectController::PlaceAtCurrentLevel});
  } else if (unlocked >= 0 && unlocked <= MAXLEVEL) {
    AutoScrollFinished = false;
    if (unlocked >= 2 && GlobalData::IsDragonLevel(unlocked - 1)) {
      return worldManager->GetLevelAsync(unlocked - 1, {this, &LevelSelectController::PlaceAtBeatenBoss});
    }
    worldManager->GetLevelAsync(unlocked, {this, &LevelSelectController::PlaceAtNewLevel});
    // If the callback has already run, Arrive has set the flag. Going on would replace it with
    // FinishedMoveSquirrelIcon, which is false while a move is due, and the placing would start
    // anew each frame.
    if (finishedPositioning) return;
  }
  finishedPositioning = FinishedMoveSquirrelIcon;
  if (finishedPositioning) LastVisit = unlocked;
}

void LevelSelectController::PlaceAtCurrentLevel(const Ref<SelectLevel>& button) {
  if (!IsRunning()) return;
  PutIndicatorAt(button, !button->IsPlayed() && button->ID == World()->maxLevel);
  MaxLevelPositioned = true;
  // CheckPortal has to come before Arrive, because it sets MaxCam and Arrive clamps the camera to
  // it.
  CheckPortal();
  Arrive();
}

// After a win the indicator waits at the level before and moves on when the arrival popups are over.
void LevelSelectController::PlaceAtNewLevel(const Ref<SelectLevel>& button) {
  if (!IsRunning()) return;
  CheckPortal();
  const int level = NewUnlockedLevel;
  // With level 8 newly unlocked and not yet played, the indicator is put at 7 for the coming move.
  // If LastVisit is already 8 or the move is done, it goes straight to 8.
  const bool willMove = button && !button->IsPlayed() && !FinishedMoveSquirrelIcon && LastVisit != level;
  if (level >= 2 && willMove) {
    PutIndicatorAt(World()->GetLevel(level - 1));
  } else if (level >= 2) {
    PutIndicatorAt(button, level == World()->maxLevel && level != MAXLEVEL);
    MaxLevelPositioned = true;
  }
  Arrive();
}

// After a world's last level the indicator stays, and the portal leads on.
void LevelSelectController::PlaceAtBeatenBoss(const Ref<SelectLevel>& button) {
  if (!IsRunning()) return;
  PutIndicatorAt(button);
  MaxLevelPositioned = true;
  CheckPortal();
  Arrive();
  // The indicator has no move to make here, so the flag is set at once; the play dialog and a
  // reload wait for it.
  FinishedMoveSquirrelIcon = true;
}

Ref<MapWorld> LevelSelectController::World() const { return worldManager->CurrentWorld(); }

// In worlds that the player has left behind the portal is open and nobody stands on the levels.
void LevelSelectController::CheckPortal() {
  const Ref<MapWorld> world = World();
  SetMaxCam(world->levelPortal, false);
  const bool isPast = world->maxLevel < UnlockManager::MaxLevelUnlocked();
  // Just the picture is hidden: the icon's position still guides the camera. The search includes
  // inactive objects so that the picture can be shown again.
  squirrelIcon->GetBelow<Image>(Search::InactiveToo)->gameObject->SetActive(!isPast);
  if (isPast) world->levelPortal->UnlockNextWorldPortal();
}

void LevelSelectController::Arrive() {
  // The camera jumps to the indicator the first time after enabling; later calls leave the way to
  // the scroll.
  if (!std::exchange(setCamPosOnlyOnce, true)) MoveCam(squirrelIcon->Position().y + CAM_Y_OFFSET);
  raceMapIconCanvas->ShowFriendsIcon();
  if (whatsNextButton) whatsNextButton->UpdateWhatsNext();
  finishedPositioning = true;
  MoveCameraToIndicator();
}

void LevelSelectController::PutIndicatorAt(const Ref<SelectLevel>& button, bool raised) {
  if (button) squirrelIcon->SetPosition(button->gameObject->Position() + Vector3(0, raised ? ButtonOffset() : 0, 0));
}

// The last level of a world wears its boss, which is taller than a button.
float LevelSelectController::ButtonOffset() { return 2.8f / ViewPortRectManager::ShownShape(); }

void LevelSelectController::SetIconAtLevel() { StartTask(WaitForButton()); }

Task<> LevelSelectController::WaitForButton() {
  const int level = UnlockManager::MaxLevelUnlocked();
  Ref<SelectLevel> button;
  while (!button) {
    co_await EndOfFrame();
    button = worldManager->GetLevelButton(level);
  }
  PutIndicatorAt(button);
}

// --- the camera

void LevelSelectController::EnableMapScrolling(bool on) { TouchScroller::Enabled = on; }

// Touches nothing but the bars; scrolling is switched by EnableMapScrolling.
void LevelSelectController::DisableMapTouch(bool disable) {
  const auto bars = gameObject->Get<HideMapUIOnScroll>();
  if (disable) {
    bars->HideTopBottomUI();
  } else {
    bars->ShowTopBottomUI();
  }
}

float LevelSelectController::GetClampedPosition(float height) const {
  // std::clamp needs an upper bound that is not below the lower one. With a MaxCam of -3 and a
  // MinCam of -1.4 the camera simply stays at -1.4.
  return std::clamp<float>(height, MinCam, std::max<float>(MinCam, MaxCam));
}

void LevelSelectController::SetMaxCam(const Ref<LevelPortal>& portal, bool moveCamera) {
  MaxCam = portal->gameObject->Position().y - CAM_Y_OFFSET;
  if (moveCamera) MoveCam(MaxCam);
}

void LevelSelectController::UpdateCamPosition(float height) {
  // Setting prevY together with the scroller keeps OnLateFrame from seeing a change, so the camera
  // is not moved: a height of 3.5 becomes 350 in both.
  prevY = height * perUnit;
  myScroller->UpdatePosition({0, prevY});
}

float LevelSelectController::GetWorldPosition(int worldNumber) const {
  // World 1 lies at the manager's own height and world 3 two scaled world heights above it.
  return static_cast<float>(worldNumber - 1) * MapWorldManager::WORLD_Y_SIZE * MapCanvas->LocalScale().y +
         worldManager->gameObject->Position().y;
}

void LevelSelectController::MoveCam(float height) {
  GameObject& camera = *mapScrollCamera->gameObject;
  Vector3 place = camera.Position();
  place.y = GetClampedPosition(height);
  camera.SetPosition(place);
  // lastCheckPosY is kept on small moves, so slow scrolling adds up until the threshold is passed
  // and the worlds are asked again.
  if (std::abs(place.y - lastCheckPosY) <= MIN_MOVE_VISIBILITY_CHECK) return;
  lastCheckPosY = place.y;
  for (const auto& [id, world] : worldManager->worlds) world->SetVisibility(true);
}

void LevelSelectController::OnLateFrame() {
  myScroller->SetEnabled(PaginationTabController::Instance()->IsMapOpen());  // other pages scroll without the map
  if (finishedPositioning && myScroller->scrollPosition.y != prevY) FollowScroller();
  mainCamera->gameObject->SetPosition(mapScrollCamera->gameObject->Position());
  const float x = referenceXPosition ? referenceXPosition->Position().x : 0;
  gameObject->SetPosition({x, gameObject->Position().y, 0});
}

// However fast the fling, the map never jumps.
void LevelSelectController::FollowScroller() {
  constexpr float step = MAX_CAM_MOVE_PER_FRAME * perUnit;
  float y = GetClampedPosition(myScroller->scrollPosition.y / perUnit) * perUnit;
  if (prevY != noHeight) y = std::clamp(y, prevY - step, prevY + step);
  // Writing the limited height back drops the rest of a fling and stops the scroller at the map's
  // ends.
  myScroller->UpdatePosition({0, y});
  TouchScroller::EnableFlip = true;
  MoveCam(y / perUnit);
  prevY = y;
}

void LevelSelectController::MoveCameraToIndicator() {
  if (!std::exchange(isAutoScrolling, true)) StartTask(AutoScroll());
}

// Five steps for every four units of the way, and never more at once than the camera can follow.
Task<> LevelSelectController::AutoScroll() {
  EnableMapScrolling(false);
  const float target = GetClampedPosition(squirrelIcon->Position().y + CAM_Y_OFFSET) * perUnit;
  const float way = target - myScroller->scrollPosition.y;
  // A way of 400 takes 5 steps of 80, and 410 takes 6 of about 68; a way of 0 takes none.
  const int steps = static_cast<int>(std::ceil(std::abs(way) / 80));
  for (int i = 0; i < steps; i++) {
    myScroller->UpdatePosition({0, myScroller->scrollPosition.y + way / static_cast<float>(steps)});
    co_await NextFrame();
  }
  // Lands exactly on the target, whatever rounding the steps have left.
  myScroller->UpdatePosition({0, target});
  isAutoScrolling = false;
  EnableMapScrolling(true);
  AutoScrollFinished = true;
}

void LevelSelectController::MoveCameraToRaceRivals(int targetLevel, int levelGap, const Action<>& onComplete) {
  StartTask(PanOverLevels(targetLevel, targetLevel + levelGap, onComplete));
}

// onComplete is taken by value because the coroutine goes on after the caller's reference may be
// gone.
Task<> LevelSelectController::PanOverLevels(int from, int to, Action<> onComplete) {
  // The second pan grows with the gap: 4 levels take 0.5 + 0.6 = 1.1 seconds.
  const float seconds[] = {0.7f, 0.5f + 0.15f * static_cast<float>(to - from)};
  for (int i = 0; i < 2; i++) {
    const Ref<SelectLevel> button = worldManager->GetLevelButton(i == 0 ? from : to);
    // A missing button skips its pan, and onComplete is still called.
    if (!button) continue;
    isAutoScrolling = true;
    co_await PanTo(GetClampedPosition(button->gameObject->Position().y), seconds[i]);
    co_await Seconds(0.5);
  }
  EnableMapScrolling(true);
  onComplete();
}
