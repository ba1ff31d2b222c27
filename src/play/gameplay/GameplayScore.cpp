#include "analytics/LevelPlayMonitor.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivRandom.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/BoostManager.h"
#include "engine/animation/Animator.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/LevelOffers.h"
#include "rewards/ReasonLabel.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/texts/QivText.h"

namespace {

// What the point table says of each event, by how many there are of it.
enum PointColumn { ComboPoints = 1, DropPoints = 2, ShotPoints = 3 };

constexpr int pointsForOne = 10;
constexpr int shotsForBoost = 25;  // in a row that burst something
constexpr int praisedBurst = 11;   // bubbles at once

// The last row is not reached by those that count down.
int PointsFor(int count, PointColumn column) {
  const IntGrid& table = *GlobalData::PointReward;
  return table.At(std::clamp(count, 0, table.Rows() - 2), column);
}

}  // namespace

// --- what bursts and drops

// Each bubble leaves once, whatever asks for it.
void GameplayController::AddBubbleToKillList(Ref<Bubble> bubble) {
  if (!std::exchange(bubble->isAboutToLeave, true)) KillList.push_back(bubble);
}

void GameplayController::AddBubbleToDropList(Ref<Bubble> bubble) {
  if (!std::exchange(bubble->isAboutToLeave, true)) DropList.push_back(bubble);
}

void GameplayController::AddBubbleToDropList(Ref<Bubble> bubble, bool isOutOfBound) {
  AddBubbleToDropList(bubble);
  if (!isOutOfBound) return;
  BubbleBoard()->needUpdateBoard = true;
  BubbleBoard()->_nextProcessList.push_back(bubble);
}

void GameplayController::ExecuteBubbleLists() {
  const auto leave = [](const List<Ref<Bubble>>& bubbles, void (Bubble::*how)()) {
    for (const auto& bubble : bubbles) {
      if (!bubble) continue;
      bubble->isAboutToLeave = false;
      ((*bubble).*how)();
    }
  };
  leave(std::exchange(KillList, {}), &Bubble::KillMe);
  leave(std::exchange(DropList, {}), &Bubble::DropMe);
}

// --- points

void GameplayController::SetComboCount(int inc, int toBurst) {
  comboCount = inc;
  if (inc > 1 && toBurst >= praisedBurst) {
    if (textEffects) textEffects->Combo(toBurst);
    GameplayAnimReporter::Instance()->SpecialAnim(SpecialState::Combo);
  }
  if (comboCount <= 0 || comboCount % shotsForBoost != 0) return;
  const BoostType boost = QivRandom::pickRandom(BoostType::Bomb, BoostType::Magic);
  if (_loadedBubble && CanLoadBoostBubble()) return LoadBoostBubble(boost, 1.2f);
  BoostManager::Instance()->AddBoost(boost, 1, true, ReasonLabel::ReawardedBoost, true, 0);
}

void GameplayController::GiveComboReward() { AddScore(ComboPoints, comboCount); }

void GameplayController::AddScore(int col, int size) {
  const IntGrid& table = *GlobalData::PointReward;
  if (size >= 0) currentScore += table.At(std::min(size, table.Rows() - 1), col);
  needUpdateHUD = true;
}

void GameplayController::GiveBubblePoint(int p) {
  currentScore += p;
  needUpdateHUD = true;
}

void GameplayController::GiveDropReward(int size) { StartTask(AddScoreCoroutine(DropPoints, size, 0.1f, 0)); }

// A large drop counts up bubble by bubble.
Task<> GameplayController::AddScoreCoroutine(int col, int size, float delay, float initialDelay) {
  co_await Seconds(initialDelay);
  for (; size >= 0; size--) {
    currentScore += PointsFor(size, static_cast<PointColumn>(col));
    GiveBubblePoint(pointsForOne);
    co_await Seconds(delay);
  }
}

void GameplayController::GiveWinBubbleReward(int remainingBubble, int) {
  GiveBubblePoint(PointsFor(remainingBubble, ShotPoints) + pointsForOne);
}

int GameplayController::ScoreInAHurry() const {
  int score = currentScore;
  for (int shots = remainBubbleShoot + (_waitingBubble ? 1 : 0) + (_loadedBubble ? 1 : 0); shots > 0; shots--) {
    score += PointsFor(shots, ShotPoints) + pointsForOne;
  }
  return score * std::max(scoreMultiplier, 1);
}

int GameplayController::GetStar() const { return StarsFor(currentScore); }

int GameplayController::StarsFor(int score) const {
  if (EnhancedDebugTool::AlwaysThreeStar) return 3;
  int stars = 3;
  while (stars > 0 && score < starTargets.at(static_cast<size_t>(stars - 1))) stars--;
  return stars;
}

int GameplayController::GetHighScore() const {
  return std::max(LevelPlayerPrefs::GetScore(GlobalData::Level), currentScore);
}

// --- the goal

// Nothing is left to do: the player can't shoot, give up or buy any more. Bees that a snake has eaten are counted late,
// when their empty board has won already.
void GameplayController::ReachGoal() {
  if (!std::exchange(isGameAboutToWin, true)) KeepWin();
  SetIsGameTouchActive(false);
  if (gameSceneController) {
    gameSceneController->EnableSidePanels(false);
    gameSceneController->HideFreeBoostButton();
  }
  LevelOffers::Close();
}

void GameplayController::IncreaseSquirrel() {
  if (++futureCurrentSquirrel == requiredSquirrel) ReachGoal();
  if (rescuedBirdIcon) rescuedBirdIcon->SetTrigger("wiggle");
  currentSquirrel++;
  GameplayAnimReporter::Instance()->SpecialAnim(SpecialState::BirdRescued);
  const auto finish = [this] {
    needUpdateHUD = true;
    if (currentSquirrel < requiredSquirrel) return;
    if (_bubbleBoard) _bubbleBoard->DropEveryThing();
  };
  Tween::Call(0, finish, gameObject);
}

// In rigged levels the launcher's colours come from a table from the first thunder bubble on.
void GameplayController::OnReachCheckPoint() {
  if (!GlobalData::IsRiggedLevel(GlobalData::Level) || std::exchange(hasReachedCheckPoint, true)) return;
  _bubbleBoard->SetExtraBubbles();
}

// The board is nearly cleared.
bool GameplayController::ISSoClose() {
  return BubbleBoard()->_bubbleList.Count() < minBubbleCount || BubbleBoard()->GetNumberOfRemainingRows() < minRowCount;
}

void GameplayController::ShowGratifications() {
  if (textEffects) textEffects->ShowGratifiacation();
}

// --- bubbles that give and take shots

void GameplayController::ReduceShootTrigger() {
  ShowShotChange("-1");
  LevelPlayMonitor::Instance()->NegativeBubblePop();
  if (remainBubbleShoot > 0) LevelPlayMonitor::Instance()->BallShooted();
  remainBubbleShoot = std::max(0, remainBubbleShoot - 1);
  UpdateHUD();
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::minusBubbleSound, 0.8f);
}

void GameplayController::IncreaseShootTrigger() {
  ShowShotChange("+1");
  if (_loadedBubble) LevelPlayMonitor::Instance()->PositiveBubblePop();
  remainBubbleShoot++;
  UpdateHUD();
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::plusOneBubbleSound, 0.8f);
  if (_loadedBubble) return;
  if (!_waitingBubble) CreateBubbleBullet(0);  // one that is on its way must not be lost
  LoadBubbleBullet();
}

void GameplayController::ShowShotChange(const std::string& change) {
  if (!subBubbleTextPrefab) return;
  const auto text = GameObject::Copy(*subBubbleTextPrefab->gameObject, subTextRoot.Get())->Get<QivText>();
  text->Set(change);
  text->gameObject->SetActive(true);
}
