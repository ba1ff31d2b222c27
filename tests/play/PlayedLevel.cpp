/*
 * Takes the game from its menu straight into a level and turns places in the level's world into
 * touches on the screen. The constructor returns when the first shot can be made; after that,
 * WaitForShot belongs before a shot that must not come too early.
 */
#include "PlayedLevel.h"

#include "config/GlobalData.h"
#include "core/Constants.h"
#include "core/QivSetting.h"
#include "engine/base/Random.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/world/Scenes.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"

PlayedLevel::PlayedLevel(int level, uint32_t seed) {
  RunUntil([] { return Constants::Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  MapFlow::AutoScrollFinished = true;
  // Seeded before the scene loads, so that what the level draws while it is built follows the seed
  // too.
  Random::Seed(seed);
  GlobalData::Level = level;
  MapGameSceneTransitioner::Instance()->ForceLoadGameScene();
  RunUntil([] { return GameplayController::HasInstance() && GameplayController::Instance()->gameStarted; });
  WaitForShot();
}

void PlayedLevel::UseDragToAim() {
  QivSetting::Instance()->userSetting->tapToShoot = false;
  // Changing the setting is not enough: the running level has to be told.
  Controller().OnAimSettingUpdate();
}

Vector2 PlayedLevel::OnScreen(Vector2 place) { return Vector2(Camera::Main()->WorldToScreen(place)); }

bool PlayedLevel::CanShoot() const {
  const GameplayController& level = Controller();
  return level._loadedBubble && !level._loadedBubble->isMoving && level.IsGameTouchable();
}

void PlayedLevel::WaitForShot() {
  RunUntil([this] { return CanShoot(); });
  Run(0.5);  // two shots are never closer
}

void PlayedLevel::Press(Vector2 place) {
  Touches::Press(OnScreen(place));
  // A step after each touch lets the game see it before the next one comes.
  Step();
}

void PlayedLevel::MoveTo(Vector2 place) {
  Touches::Move(OnScreen(place));
  Step();
}

void PlayedLevel::Release() {
  Touches::Release();
  Step();
}

void PlayedLevel::TapAt(Vector2 place) {
  Press(place);
  Release();
}
