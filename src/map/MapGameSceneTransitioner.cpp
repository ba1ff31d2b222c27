/*
 * Switches between map and level inside their shared scene and follows the loads of other scenes.
 * A request raises one of three flags, stores what is to happen in _onSceneReadyCallback and asks
 * QivLoading for the curtain. When the curtain reports that the scene is ready,
 * MarkSceneReadyToSwitch lowers the flags and runs the callback, usually EnterMap or EnterGame.
 * These set the mode, swap the objects and announce the switch. Without a curtain, or with the
 * flag down, they run at once.
 */
#include "map/MapGameSceneTransitioner.h"

#include "config/GlobalData.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapGameSceneObjectsHolder.h"
#include "map/QivLoading.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorldManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

using Levels = Constants::Levels;

COMPONENT(MapGameSceneTransitioner, Component) {}

void MapGameSceneTransitioner::Trace(const std::string& step) const {
  QivLog::WarnOrange("MapGameSceneTransitioner : " + step);
}

void MapGameSceneTransitioner::OnCreated() {
  QivSingletonSafe::OnCreated();
  Scenes::Loaded->AddOnce(this, &MapGameSceneTransitioner::OnSceneLoaded);
  QivLoading::OnSceneLoadingDoneForMapGame->AddOnce(this, &MapGameSceneTransitioner::MarkSceneReadyToSwitch);
}

void MapGameSceneTransitioner::OnSceneLoaded(const Scenes::LoadNotice& notice) {
  // Worlds loaded beside the scene don't change the mode.
  if (notice.additive) return;
  if (notice.index == Levels::MENU) {
    activeScene = ActiveScene::Menu;
    OnSceneSwitched->Raise(ActiveScene::Menu);
  } else if (LoveTaleHandler::IsLoveTaleEventInProgress()) {
    activeScene = ActiveScene::LOVETALE;
    if (const auto holder = MapGameSceneObjectsHolder::Instance()) holder->ShowGameSceneObjects(false);
    OnSceneSwitched->Raise(ActiveScene::LOVETALE);
  } else if (notice.index == Levels::MAP) {
    // After a plain load no flag is up, and the map is entered at once, behind the curtain that is
    // still closed.
    SwitchToMap();
  } else {
    // In other scenes a request left over from before must not be carried out by the next ready
    // signal.
    ResetSceneSwitchFlags();
  }
}

void MapGameSceneTransitioner::ResetSceneSwitchFlags() {
  switchToMapFromGameScene = switchToGameFromMapScene = reloadGameScene = false;
}

void MapGameSceneTransitioner::MarkSceneReadyToSwitch() {
  // Without a flag the curtain closed for an ordinary load, and there is no switch to finish.
  if (!switchToMapFromGameScene && !switchToGameFromMapScene && !reloadGameScene) return;
  // With the flags down, a callback that asks for a switch gets it at once, without a second curtain.
  ResetSceneSwitchFlags();
  // Emptied before it runs, because the callback may itself store the next one.
  std::exchange(_onSceneReadyCallback, {})();
}

// --- requests

void MapGameSceneTransitioner::GoToGameFromMapScene() {
  switchToMapFromGameScene = false;
  switchToGameFromMapScene = true;
  SwitchToGame();
}

void MapGameSceneTransitioner::GoToMapFromGameScene() {
  ResetSceneSwitchFlags();
  switchToMapFromGameScene = true;
  SwitchToMap();
}

void MapGameSceneTransitioner::ReloadGame() {
  // The mode stays GAME here, so neither of the other flags is up; without this one
  // MarkSceneReadyToSwitch would drop the callback.
  reloadGameScene = true;
  if (!QivLoading::HasInstance()) return;
  _onSceneReadyCallback = {this, &MapGameSceneTransitioner::EnterGame};
  QivLoading::Instance()->Transition();
}

// The loaded scene first enters the map, which leaves this flag up. The ready signal then calls
// SwitchToGame with the flags lowered, so EnterGame follows directly behind the same curtain.
void MapGameSceneTransitioner::ForceLoadGameScene() {
  switchToGameFromMapScene = true;
  _onSceneReadyCallback = {this, &MapGameSceneTransitioner::SwitchToGame};
  QivLoading::Instance()->LoadScene(Levels::MAP);
}

// Here the scene really has to be loaded. Once it is there and the event is no longer in progress,
// SwitchToMap finds the flag up and stores EnterMap; its Transition is ignored, as the curtain is
// closed already.
void MapGameSceneTransitioner::GoToMapFromLovetaleScene() {
  switchToMapFromGameScene = true;
  switchToGameFromMapScene = false;
  activeScene = ActiveScene::MAP;
  QivLoading::Instance()->LoadScene(Levels::MAP);
}

void MapGameSceneTransitioner::GoToMenuFromMapScene() { QivLoading::Instance()->LoadScene(Levels::MENU); }

void MapGameSceneTransitioner::GoToArcadelandFromMapScene() {
  GlobalData::Level = GlobalData::DAVADUZAV_LEVEL_NUMBER;
  QivLoading::Instance()->LoadScene(Levels::DAVADUZAV_GAME);
}

void MapGameSceneTransitioner::GoToMapFromArcadelandScene() { QivLoading::Instance()->LoadScene(Levels::MAP); }

void MapGameSceneTransitioner::ReloadMapSceneForTesting() { LoadMapSceneForTesting(); }

// Testers jump to levels in other worlds.
void MapGameSceneTransitioner::LoadMapSceneForTesting() {
  MapFlow::NextPortalClicked = false;
  QivLoading::Instance()->LoadScene(Levels::MAP);
}

void MapGameSceneTransitioner::ReloadCurrentSceneForTesting() {
  // A level is only set up again, while on the map the whole scene is loaded anew. In the other
  // modes nothing happens.
  if (IsGameModeOn()) return ReloadGame();
  if (!IsMapModeOn()) return;
  QivLoading::Instance()->LoadScene(Scenes::Active().index);
}

// --- switches

// When the game ends, a life on its way to the level arrives at once; nothing begins by it any more.
void MapGameSceneTransitioner::SwitchToMap() {
  if (!HasInstance()) return;
  if (!QivLoading::HasInstance() || !switchToMapFromGameScene) return EnterMap();
  _onSceneReadyCallback = {this, &MapGameSceneTransitioner::EnterMap};
  QivLoading::Instance()->Transition();
}

void MapGameSceneTransitioner::SwitchToGame() {
  if (!HasInstance()) return;
  if (!QivLoading::HasInstance() || !switchToGameFromMapScene) return EnterGame();
  _onSceneReadyCallback = {this, &MapGameSceneTransitioner::EnterGame};
  QivLoading::Instance()->Transition();
}

void MapGameSceneTransitioner::EnterMap() {
  Trace("map");
  // Has to come before the mode changes, since IsGameModeOn tells whether the player is coming
  // from a level. A wager level is used up here and leads to its popup instead of ComeBackFrom.
  if (std::exchange(*WagerEventManager::IsWagerLevel, false)) {
    WagerEventManager::IsPopupDue = true;
  } else if (IsGameModeOn()) {
    LevelSelectController::ComeBackFrom(GlobalData::Level);
  }
  activeScene = ActiveScene::MAP;
  if (const auto holder = MapGameSceneObjectsHolder::Instance()) {
    holder->ShowMapSceneObjects(true);
    holder->ShowGameSceneObjects(false);
    holder->ReparentShopForMapScene();
  }
  if (LoveTaleHandler::IsLoveTaleEventInProgress() && LoveTaleMapUIHandler::HasInstance()) {
    LoveTaleMapUIHandler::Instance()->ShowLoveTaleMapHelper(true);
  }
  if (MapWorldManager::HasInstance()) MapWorldManager::Instance()->RefreshMapWorlds();
  // A level may have begun meanwhile; the late news would clean it away.
  const auto announce = [this] {
    if (IsMapModeOn()) OnSceneSwitched->Raise(ActiveScene::MAP);
  };
  // The mode is set now but announced a tenth of a second later, and only if it is still the map.
  Tween::Call(0.1f, announce, gameObject);
  // EnterGame can come here directly with the flag up; left so, the next ready signal would be
  // taken for another switch.
  switchToMapFromGameScene = false;
}

void MapGameSceneTransitioner::EnterGame() {
  Trace("game");
  activeScene = ActiveScene::GAME;
  if (const auto holder = MapGameSceneObjectsHolder::Instance()) {
    holder->ShowMapSceneObjects(false);
    holder->ShowGameSceneObjects(true);
    holder->ReparentShopForGameScene();
  }
  try {
    OnSceneSwitched->Raise(ActiveScene::GAME);
    // Lowered before the two Initialize calls, so that a raised flag after them means that the
    // level has asked to be left.
    ResetSceneSwitchFlags();
    if (GameplayController::HasInstance()) GameplayController::Instance()->Initialize();
    if (GameSceneController::HasInstance()) GameSceneController::Instance()->Initialize();
  } catch (const std::exception& error) {
    QivLog::Exception(error);
    LeaveUnplayableLevel();
  }
  // A level that can't be played has asked for the map; the curtain is closed already.
  if (switchToMapFromGameScene && !LoveTaleHandler::IsLoveTaleEventInProgress()) EnterMap();
}

void MapGameSceneTransitioner::LeaveUnplayableLevel() {
  // A level may ask to leave and then throw as well. The raised flag stops the second call, so the
  // life is given back once.
  if (switchToMapFromGameScene) return;
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) {  // its map has to be loaded
    // Behind a closed curtain LoadScene is ignored, so the map is queued first and loaded when the
    // curtain would open. With the curtain open this call loads it, and the request that follows
    // is ignored.
    QivLoading::Instance()->LoadSceneNext(Levels::MAP);
    return GoToMapFromLovetaleScene();
  }
  // For a wager level no life is given back.
  if (!WagerEventManager::IsWagerLevel) ItemManager::Instance()->AddLife(1, false, false);
  GoToMapFromGameScene();
}
