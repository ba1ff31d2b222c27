/*
 * Drives a level frame by frame and answers what state it is in. OnFrame first starts the opening
 * once the board has loaded, lets a touch cut it short, and then plays: it refills the launcher,
 * moves the shots and reads the touches. OnLateFrame redraws the aim afterwards. The flags
 * gameStarted, gameEnded, gamePaused and allLoadingDone choose the path, and the launcher's two
 * bubbles, the flying shots and the kill and drop lists are the state that the steps share.
 */
#include "play/gameplay/GameplayController.h"

#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/birds/FlyingBird.h"
#include "characters/creatures/AnimalWalk.h"
#include "characters/creatures/ChariotController.h"
#include "characters/creatures/HamsterManager.h"
#include "clans/ClanManager.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "core/storage/QivSetting.h"
#include "core/time/TimeScalor.h"
#include "economy/boosts/AddBubbles.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/input/Touches.h"
#include "engine/physics/Collider.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/world/Time.h"
#include "events/keyrush/KeyProgressionUI.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/effects/BonusBubbleEffect.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayScoreBoard.h"
#include "play/hud/LevelControls.h"
#include "play/launcher/Canon.h"
#include "play/launcher/NewBallHelper.h"
#include "rewards/MoveMeManipulated.h"
#include "ui/effects/ShakeEffect.h"
#include "ui/progress/CoinProgressionUI.h"
#include "ui/texts/QivText.h"

COMPONENT(GameplayController, Component) {
  FIELDS(shakeEffect, topLimitTransform, txtRescuedBirdCount, txtRemainingBubble, InfiniteBalls, rescuedBirdIcon,
         bubblePrefab, bubbleBoardPrefab, heartUI, coinUI, coinGift, bottomBalls, spritePipObject, leftCurtain,
         rightCurtain, upperTouchArea, lowerTouchArea, swapBubbleArea, loadedPosition, waitingPosition, rotatorBoard,
         shootingTrailPrefab, shootingTrailColors, rainbowTexture, subTextRoot, subBubbleTextPrefab, _shootArrow, canon,
         gameBGTop, lifeIcon, coinProgressionUI, KeyProgressionUI, KeyDestination, rewardParent, KeyObj, clanRewardIcon,
         animalWalk, textEffects, scoreBoard, gameSceneController, bonusBubbleEffect, newBallHelper, addTenBubbles,
         addThreeBubbles, inGameBottomHUD, mp_Popup, mp_paintDropPrefab, hamsterSpin, descriptionBase, mp_Bottles,
         mp_BubblePointers, mp_Descriptions);
  OPERATIONS(Set_PainterBucketID);
}

// The limit lies a quarter of a unit below its marker.
float GameplayController::topLimit() const { return topLimitTransform->Position().y - 0.25f; }

Ref<BubbleBoard> GameplayController::BubbleBoard() {
  // A restart makes the new board before the old one is gone.
  if (_bubbleBoard && (!bubbleBoard || bubbleBoard->gameObject != _bubbleBoard->gameObject)) {
    bubbleBoard = _bubbleBoard->gameObject->Get<::BubbleBoard>();
  }
  return bubbleBoard;
}

Ref<GameObject> GameplayController::GetObj(const std::string& name, bool memory) {
  // A remembered null doesn't count, so a template that failed to load is tried again. One that is
  // remembered is used even when memory is false.
  if (const Ref<GameObject>* known = loadedGameObjs.Find(name); known && *known) return *known;
  const auto loaded = Resources::Get<GameObject>(name);
  if (memory) loadedGameObjs.Set(name, loaded);
  return loaded;
}

// Also those that burst, fall or fly, so that none of them shows up later.
void GameplayController::ReturnAllBubblesToPool() {
  // All references are dropped before the pool takes the bubbles back, or a list could go on
  // moving or bursting one that is already in use again.
  _waitingBubble = _loadedBubble = nullptr;
  for (auto* list : {&_flyingBubbles, &KillList, &DropList}) list->clear();
  if (_bubbleBoard && _bubbleBoard->getBubbleList()) _bubbleBoard->getBubbleList()->clear();
  BubblePoolHandler::Instance()->ReturnAll();
}

void GameplayController::SetIsGameTouchActive(bool active) {
  isGameTouchActive = active;
  if (gameSceneController) gameSceneController->EnableBoostButtons(active);
}

bool GameplayController::WaitForSettingClose() const { return gameSceneController->canShowSettingPopup; }

bool GameplayController::HasChariot() const {
  return gameMode == GameMode::ChariotMode && !GlobalData::IsHavingAnyLevelType() && ChariotController::HasInstance();
}

bool GameplayController::IsAimHelperEnable() const { return _shootArrow && _shootArrow->IsUsingArrowBooster(); }

bool GameplayController::EndFast() const { return TimeScalor::Instance()->CurrentTimeScale() > 1; }

bool GameplayController::TapToShoot() const {
  // Without stored settings the player shoots by tapping. That test comes first, so Instance is
  // not asked for settings that don't exist.
  return !QivSetting::HasUserSetting() || QivSetting::Instance()->userSetting->tapToShoot;
}

Vector3 GameplayController::LoadedBubblePos() const { return loadedPosition->Position(); }

Vector3 GameplayController::GetLoadedBubblePos() const {
  // With nothing loaded this is the zero point, which is also a real place, so ask HasLoadedBubble
  // where the difference matters.
  return _loadedBubble ? _loadedBubble->gameObject->Position() : Vector3();
}

int GameplayController::RealRemaingBubble() const {
  // remainBubbleShoot leaves out the launcher: 10 there with both places filled makes 12.
  return remainBubbleShoot + (HasWaitingBubble() ? 1 : 0) + (HasLoadedBubble() ? 1 : 0);
}

bool GameplayController::HasAnyChance() const {
  // Shots still on their way to the player count too, so the level isn't lost just before they
  // arrive.
  return !_flyingBubbles.empty() || RealRemaingBubble() > 0 || shotsOnTheirWay > 0;
}

bool GameplayController::IsShotAtWork() const {
  const bool isLanding = !_flyingBubbles.empty() || (bubbleBoard && bubbleBoard->needUpdateBoard);
  // For two time steps after the last burst it still counts as work, even though the lists are
  // already empty.
  return isLanding || MeteorRunning || !KillList.empty() || Time::Game() <= lastBurstTime + 2 * Time::step;
}

// Whatever gives the touches back: nobody shoots before the opening is over, or while a boost or the bird is underway.
bool GameplayController::IsGameTouchable() const {
  if (!IsGameActive() || !canPause || !isGameTouchActive || gamePaused || !CanLoadBoostBubble()) return false;
  return !bubbleBoard || !bubbleBoard->IsBirdUnderway();
}

void GameplayController::SetEnableSpritePip(bool enabled) {
  if (spritePipObject) spritePipObject->SetActive(enabled);
}

void GameplayController::TensionObjectSetActive(bool isRequired) {
  if (isDragonLevel && gameSceneController) gameSceneController->ShowTensionEffect(isRequired);
}

void GameplayController::ShowLifeUI(bool show) {
  if (heartUI) heartUI->SetActive(show);
}

void GameplayController::OnGamePause(bool pause) {
  gamePaused = pause;
  if (const Ref<FlyingBird> bird = *FlyingBird::Instance) bird->OnGamePause(pause);
}

void GameplayController::OnFrame() {
  // This runs before the branches, so a lost touch is noticed during a pause or the opening as
  // well.
  NoticeLostTouch();
  if (gameStarted && !gameEnded && !gamePaused) {
    PlayFrame();
  } else if (_bubbleBoard && _bubbleBoard->isDoneLoading() && !allLoadingDone) {
    // The branch is open on every frame while allLoadingDone is false, so the opening has to set
    // it before its first wait, or the next frame would start a second one.
    StartTask(StartTheGamePhase1());
  } else if (allLoadingDone && !startGamePhase1Ended) {
    SkipOpening();
  }
  // Bursts and drops go on outside the branches above, so those begun by the last shot are still
  // worked off after the game has ended.
  if (!KillList.empty() || !DropList.empty()) ExecuteBubbleLists();
  UpdateHUD();
}

void GameplayController::PlayFrame() {
  if (!_waitingBubble) CreateBubbleBullet(0);
  // A waiting bubble that is still moving, as in a swap, is not loaded until it has come to rest.
  if (!_loadedBubble && _waitingBubble && !_waitingBubble->isMoving) LoadBubbleBullet();
  MoveShots();
  if (needUpdateBullet) UpdateBulletBubbles(true, true);
  // Touches come after the shots have moved, so MoveShots first handles a shot fired here on the
  // next frame.
  UpdateTouchInput();
}

// The board has moved by then, and the line leads where the shot will land.
void GameplayController::OnLateFrame() {
  if (!gameStarted || gameEnded || gamePaused) return;
  // The request is cleared only while the line is shown. Without a line it stays, and the aim is
  // brought up to date once it appears.
  if (_displayingArrow && std::exchange(needUpdateArrowPosition, false)) UpdateAim();
}

// A broken shot doesn't stop the game.
void GameplayController::MoveShots() {
  try {
    // The loop runs over a copy, because a shot that lands or leaves takes itself out of
    // _flyingBubbles. After an error the shots behind it stand still for this frame, and the board
    // is asked to update.
    for (const auto& shot : List<Ref<Bubble>>(_flyingBubbles)) shot->UpdateMove();
  } catch (const std::exception& error) {
    QivLog::Error(error.what());
    BubbleBoard()->needUpdateBoard = true;
  }
}

// A touch ends the opening look at the board.
void GameplayController::SkipOpening() {
  if (!Touches::WasPressed() || MapFlow::IsSecondWitchAttack) return;
  startGamePhase1Ended = true;
  // The first phase may still be waiting and must be stopped, or both phases would run together.
  // Stopping after the start below would end the new phase too.
  StopTasks();
  StartTask(StartTheGamePhase2());
}

void GameplayController::UpdateHUD() {
  needUpdateHUD = false;
  if (txtRescuedBirdCount) {
    txtRescuedBirdCount->Set(std::to_string(currentSquirrel) + "/" + std::to_string(requiredSquirrel));
  }
  // A missing text counts as endless, which is why ShowShotCount can use txtRemainingBubble
  // without a test.
  const bool isEndless = MapFlow::UsingLevelUp || !txtRemainingBubble;
  if (InfiniteBalls) InfiniteBalls->SetActive(isEndless);
  if (clanRewardIcon) {
    const bool canOffer = !isEndless && IsGameActive() && ClanManager::HasInstance();
    // canOffer has already made sure that the clan manager exists.
    clanRewardIcon->SetActive(canOffer && ClanManager::Instance()->CanShowClanReward());
  }
  if (!isEndless) return ShowShotCount(RealRemaingBubble());
  if (txtRemainingBubble) txtRemainingBubble->gameObject->SetActive(false);
}

// The last six are counted in red.
void GameplayController::ShowShotCount(int count) {
  constexpr Color brown{173 / 255.0f, 84 / 255.0f, 4 / 255.0f, 1}, red{1, 0, 0, 1};
  const bool isShort = count <= AppConfig::TENSION_BALLS && !levelCleared;
  // The underlay serves as the memory of the present look, so the material is changed only when
  // the count crosses the limit and not on every frame. More shots or a win turn it back to white.
  if (Material& letters = txtRemainingBubble->OwnMaterial(); letters.underlay != isShort) {
    letters.underlay = isShort;
    letters.outlineColor = letters.underlayColor = isShort ? Color::White() : brown;
    txtRemainingBubble->color = isShort ? red : Color::White();
  }
  // After a win the leaf below it has gone, and only what is still to be shot is counted.
  txtRemainingBubble->text = levelCleared && count == 0 ? "" : std::to_string(count);
}
