#include "competition/race/RaceMap.h"
#include "core/Constants.h"
#include "engine/picture/Camera.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLevel.h"
#include "events/lovetale/LoveTaleMapButtonsDecorator.h"
#include "events/lovetale/LoveTaleMapParts.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"

// During the love tale the map shows its world and none of the others.

// Runs in each step. The player may still see the world map while the curtain closes.
void LevelSelectController::LoadLoveTales() {
  if (!Constants::Levels::IsLoveTale() || std::exchange(loveTaleMapLoaded, true)) return;
  const auto tale = LoveTaleHandler::Instance();
  const auto load = [this] { worldManager->GetLoveTaleWorldAsync({this, &LevelSelectController::StoryWorldLoaded}); };
  Tween::Call(tale->isLevelLoadRequested ? 0.5f : 0, load, gameObject);
  tale->SetMapRequest(false);
}

void LevelSelectController::StoryWorldLoaded(const Ref<MapWorld>& world) {
  if (const auto end = world->gameObject->GetBelow<LoveTaleEndPositionCheckMark>()) {
    SetMaxCamForLoveTale(end->endPoint, true);
  }
  if (!std::exchange(setCamPosOnlyOnce, true)) MoveCam(squirrelIcon->Position().y + CAM_Y_OFFSET);
  raceMapIconCanvas->ShowFriendsIcon();
  UpdateCamPosition(mapScrollCamera->gameObject->Position().y);
  mainCamera->orthographicSize = 7;
  finishedPositioning = true;
  StartTask(MoveCameraToLoveTaleLatestLevel());
}

void LevelSelectController::SetMaxCamForLoveTale(const Ref<GameObject>& endPoint, bool moveCamera) {
  MaxCam = endPoint->Position().y - CAM_Y_OFFSET;
  if (moveCamera) MoveCam(MaxCam);
}

Task<> LevelSelectController::PanTo(float height, float seconds) {
  EnableMapScrolling(false);
  const float from = mapScrollCamera->gameObject->Position().y;
  const auto move = [this](float y) {
    UpdateCamPosition(y);
    MoveCam(y);
  };
  pan = Tween::Value(from, std::max(height, 0.0f), seconds, move, gameObject);
  co_await Until([this] { return !Tween::IsRunning(pan); });
  isAutoScrolling = false;
  AutoScrollFinished = true;
}

// The boy waits at the next level, where the map comes to rest. At the first visit the player first sees the end of the
// way.
Task<> LevelSelectController::MoveCameraToLoveTaleLatestLevel() {
  co_await Until([] { return LoveTaleMapButtonsDecorator::HasInstance(); });
  co_await Seconds(1);
  const auto& levels = LoveTaleMapButtonsDecorator::Instance()->loveTaleLevels;
  const auto tale = LoveTaleHandler::Instance();
  const int next = std::clamp(tale->GetCurrerntLevel(), 0, LoveTaleHandler::TOTAL_LEVEL - 1);
  if (next >= levels.Count()) co_return;
  const Vector3 place = levels[next]->gameObject->Position();
  LoveTaleHandler::onCharacterDestinationFound->Raise({place.x, place.y});
  if (tale->MapVisited()) {
    co_await PanTo(place.y, 1.5f);
    EnableMapScrolling(true);
  } else {
    co_await PanTo(levels.back()->gameObject->Position().y, 1.5f);
    co_await MoveCameraToLoveTaleLatestLevelContinue();
  }
}

// Nothing can be tapped until the camera is back at the first level.
Task<> LevelSelectController::MoveCameraToLoveTaleLatestLevelContinue() {
  const auto screen = LoveTaleMapUIHandler::Instance();
  if (screen) screen->RayCastBlocker(true);
  co_await Seconds(3);
  co_await PanTo(LoveTaleMapButtonsDecorator::Instance()->loveTaleLevels[0]->gameObject->Position().y, 1.75f);
  if (screen) screen->RayCastBlocker(false);
  LoveTaleHandler::Instance()->MarkMapVisited();
  co_await Seconds(1.3);
  EnableMapScrolling(true);
  if (screen) screen->ShowInfoPopup();
}
