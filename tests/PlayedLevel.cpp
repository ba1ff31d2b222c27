/*
 * Brings the game into one level with a fixed seed and plays it by touches at places of the
 * level's world. Steps are counted from the moment AwaitBegin finds the first shot possible, so
 * the time that loading takes doesn't matter to a recording. TapAt notes its tap with that count,
 * and the constructor for a Recording makes the same taps at the same counts. Press, MoveTo and
 * Release note nothing by themselves, so a drag is missing from what Recorded gives.
 */
#include "PlayedLevel.h"

#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivSetting.h"
#include "engine/base/Random.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/world/Scenes.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/launcher/AimingController.h"
#include "play/launcher/NewBallHelper.h"
#include "play/lessons/InGameOverlayTutorial.h"

void PlayedLevel::Recording::Tap::Describe(Members<Tap>& members) {
  members("step", &Tap::step);
  members("at", &Tap::at);
}

void PlayedLevel::Recording::Describe(Members<Recording>& members) {
  members("level", &Recording::level);
  members("seed", &Recording::seed);
  members("steps", &Recording::steps);
  members("taps", &Recording::taps);
}

std::string PlayedLevel::Recording::ToJson() const { return QivJsonConvert::SerializeObject(*this); }

namespace {

// As if the player came from the map of the love tale.
void BeginLoveTale() {
  GlobalData::LoadLoveTaleData();
  GlobalData::EnterLoveTaleMode();
  LoveTaleHandler::Instance()->loveTaleInProgress = true;
}

}  // namespace

void PlayedLevel::Enter(Driver& game, int level, int seed) {
  game.RunUntil([] { return Constants::Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  // Seeded only when the title stands, so that whatever was drawn before it has no influence on
  // the level.
  Random::Seed(static_cast<uint32_t>(seed));
  if (level > beforeLoveTale) BeginLoveTale();
  // 100012 becomes level 12 of the love tale, while 12 stays the ordinary level 12. The recording
  // keeps the full number, so a replay enters the same tale.
  GlobalData::Level = level > beforeLoveTale ? level - beforeLoveTale : level;
  MapGameSceneTransitioner::Instance()->ForceLoadGameScene();
  game.RunUntil([] { return GameplayController::HasInstance() && GameplayController::Instance()->allLoadingDone; });
}

PlayedLevel::PlayedLevel(int level, int seed, Setup setup) : Driver(std::move(setup)), recording{level, seed, 0, {}} {
  Enter(*this, level, seed);
  AwaitBegin();
}

void PlayedLevel::GoOnTo(int level, int seed) {
  recording = {level, seed, 0, {}};
  Random::Seed(static_cast<uint32_t>(seed));
  GlobalData::Level = level > beforeLoveTale ? level - beforeLoveTale : level;
  MapGameSceneTransitioner::Instance()->ReloadGame();
  // The old level may still be pausable here. Without this wait AwaitBegin could take it for the
  // new one and end at once.
  RunUntil([this] { return !Controller().canPause; });
  AwaitBegin();
}

void PlayedLevel::AwaitBegin() {
  // Help may open at any time before the level can be paused, so each check closes it again.
  RunUntil([this] {
    CloseHelp();
    return Controller().canPause;
  });
  Controller().newBallHelper->tutorial->Init();
  Controller().CancelAim();
  WaitForShot();
  firstStep = Time::Steps();
}

void PlayedLevel::CloseHelp() {
  const auto help = Controller().newBallHelper;
  if (help->callbackOnDestroy) help->UnPauseGame();
}

// TapAt steps once for the press and once for the release, so the waits are reckoned from the
// present count: taps at 40 and 100 mean 40 steps, a tap that ends at 42, then 58 more. The taps
// are noted anew, so Recorded works after a replay as well.
PlayedLevel::PlayedLevel(const Recording& old) : PlayedLevel(old.level, old.seed) {
  for (const Recording::Tap& tap : old.taps) {
    Step(tap.step - StepsPlayed());
    TapAt(tap.at);
  }
  Step(old.steps - StepsPlayed());
}

PlayedLevel::Recording PlayedLevel::Recorded() const {
  Recording all = recording;
  all.steps = StepsPlayed();
  return all;
}

std::string PlayedLevel::Standing() const {
  GameplayController& level = Controller();
  // An empty place in the launcher reads as 0, so that texts of two games can be compared as a
  // whole.
  const auto idOf = [](const Ref<Bubble>& bubble) { return std::to_string(bubble ? bubble->ID : 0); };
  std::string text = "score " + std::to_string(level.currentScore) + ", shots " +
                     std::to_string(level.RealRemaingBubble()) + ", goal " + std::to_string(level.currentSquirrel) +
                     ", launcher " + idOf(level._loadedBubble) + " " + idOf(level._waitingBubble) + "\n";
  if (!level.BubbleBoard()) return text;
  for (const auto& bubble : level.BubbleBoard()->_bubbleList) {
    text += std::to_string(bubble->positionX) + "," + std::to_string(bubble->positionY) + ":" + idOf(bubble) + " ";
  }
  return text;
}

void PlayedLevel::ReachGoal() {
  const auto level = GameplayController::Instance();
  while (level->currentSquirrel < level->requiredSquirrel) {
    level->IncreaseSquirrel();
    GameplayAnimReporter::Instance()->BirdLanded();
  }
}

void PlayedLevel::ShootLastShots() {
  // With nothing in reserve the launcher still holds a loaded and a waiting bubble, hence the two
  // shots.
  Controller().remainBubbleShoot = 0;
  for (int shot = 0; shot < 2; shot++) {
    WaitForShot();
    TapAt({2.1f, 0.5f});
  }
  RunUntil([this] { return !Controller().HasAnyChance(); });
}

void PlayedLevel::Lose() {
  ShootLastShots();
  RunUntil([this] { return CanTap("ContinueUI[Off]/Panel/Buy"); });
  Run(0.5);
}

// Must follow Lose: the first button is tapped without waiting for it.
void PlayedLevel::GiveUp() {
  Tap("ContinueUI[Off]/Panel/Close");
  RunUntil([this] { return CanTap("Perks/Close"); });
  Run(0.5);
  Tap("Perks/Close");
  RunUntil([this] { return CanTap("LoseMenu[Off]/Panel/Retry"); });
  Run(0.5);
}

void PlayedLevel::UseDragToAim() {
  QivSetting::Instance()->userSetting->tapToShoot = false;
  AimingController::OnAimSettingUpdate->Raise();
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
  // The step lets the game see the finger down before a release can follow.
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
  // Noted before the press, which already moves the count on.
  recording.taps.push_back({StepsPlayed(), place});
  Press(place);
  Release();
}
