/*
 * Builds a small level in which a board can be played and drives it frame by frame. The
 * constructor starts the app and makes the controller and the pool; Load or Empty then puts a
 * board in place, Play adds the launcher and the shots, and Shoot and Run let time pass through
 * App::Step. Controller, pool and launcher stay for the life of the scene while the board is
 * replaced, so the controller's state carries over from one board to the next unless it is set
 * again.
 */
#include "LevelScene.h"

#include "board/ArrowController.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Random.h"
#include "engine/picture/Camera.h"
#include "play/launcher/Canon.h"
#include "ui/lookups/SpriteLoader.h"

LevelScene::LevelScene() {
  App::Start(App::WithContent({.handDriven = true}));
  // A fixed seed makes the random draws repeat from scene to scene.
  Random::Seed(7);
  GlobalData::LoadLevelData();

  GameObject* camera = GameObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->SetPosition({0, 0, -10});
  auto* view = camera->Add<Camera>();
  view->orthographicSize = 4.2f;
  view->clearColor = {0.56f, 0.84f, 0.96f, 1};

  GameObject::Create("Icons")->Add<SpriteLoader>();
  controller = GameObject::Create("Level")->Add<GameplayController>();
  controller->gameObject->Add<GameplayAnimReporter>();
  controller->allLoadingDone = controller->startGamePhase1Ended = true;  // nothing begins by itself
  controller->topLimitTransform = GameObject::Create("TopLimit");
  controller->topLimitTransform->SetPosition({0, 3.3f, 0});
  pool = GameObject::Copy(*Bundle::Open("bubbles")->Get<GameObject>("BubblePool"))->Get<BubblePoolHandler>().Get();
}

LevelScene::~LevelScene() { App::Quit(); }

BubbleBoard& LevelScene::MakeBoard() {
  if (board) {
    // The pool outlives the board, so the bubbles go back to it before the board is destroyed.
    controller->ReturnAllBubblesToPool();
    board->Destroy();
  }
  board = GameObject::Copy(*Bundle::Open("bubbles")->Get<GameObject>("BubbleBoard"));
  pool->gameObject->SetPosition(board->Position());
  controller->_bubbleBoard = board->Get<IBubbleBoard>();
  return *controller->BubbleBoard();
}

BubbleBoard& LevelScene::Load(int level) {
  GlobalData::Level = level;
  controller->levelType = GlobalData::GetLevelType();
  controller->gameMode = GlobalData::GetLevelGameMode();
  controller->requiredSquirrel = GlobalData::GetLevelConfig(level)->SquirrelBirds;
  controller->currentSquirrel = controller->futureCurrentSquirrel = 0;
  BubbleBoard& made = MakeBoard();
  made.InitBubbleBoard();
  App::Step();
  return made;
}

BubbleBoard& LevelScene::Empty() {
  BubbleBoard& made = MakeBoard();
  // Only an empty map is set here; level, type, mode and goal keep the values of the last board.
  made.mapData = MakeShared<MapData>();
  return made;
}

void LevelScene::Play(int shots) {
  // Made once; later calls only reset the shots and the flags of the last game.
  if (!controller->canon) {
    const auto level = Bundle::Open("level");
    const Ref<GameObject> launcher = GameObject::Copy(*level->Get<GameObject>("Launcher"));
    controller->canon = launcher->GetBelow<Canon>();
    controller->_shootArrow = launcher->GetBelow<ArrowController>(Search::InactiveToo);
    controller->loadedPosition = launcher->Find("Loaded");
    controller->waitingPosition = launcher->Find("Waiting");
    controller->shootingTrailPrefab = level->Get<GameObject>("ShotTrail");
    controller->shootingTrailColors = List<Color>(8);
  }
  controller->remainBubbleShoot = shots;
  controller->gameStarted = true;
  controller->gameEnded = controller->isGameAboutToWin = controller->levelCleared = false;
  controller->InitiateFirstBubble = false;
}

void LevelScene::Shoot(float angle, int color) {
  const auto isLoaded = [this] { return controller->_loadedBubble && !controller->_loadedBubble->isMoving; };
  // Up to 120 frames, two seconds at the pace of Run, for the next bubble to come to rest.
  for (int steps = 0; steps < 120 && !isLoaded(); steps++) App::Step();
  if (!isLoaded()) throw std::runtime_error("The launcher is empty");
  controller->_loadedBubble->SetBubbleColor(color, false, true);
  controller->ShootBubble(angle, {});
}

void LevelScene::Run(double seconds) {
  // A started frame counts as a whole one: 0.01 seconds take one step, 0 take none.
  for (double passed = 0; passed < seconds; passed += 1.0 / 60) App::Step();
}
