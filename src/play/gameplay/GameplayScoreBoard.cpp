/*
 * Keeps the number, the bar and the three star flags in step with the controller's score.
 * Initialize sets them up for a level and needs the controller's star targets to be read already,
 * as they place the flags and scale the bar. After that QivUpdate polls the score while the
 * component is enabled and redraws when it has changed.
 */
#include "play/gameplay/GameplayScoreBoard.h"

#include "config/GlobalData.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "play/gameplay/GameplayController.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

COMPONENT(GameplayScoreBoard, Component) {
  FIELDS(controller, scoreText, StarTargetFlags, fillStar, emptyStar, progressFill, progressbarCtrl, birdCounter);
}

void GameplayScoreBoard::OnEnabled() { updaterIndex = QivUpdateManager::Register(this, 0.05f, true); }

void GameplayScoreBoard::OnDisabled() { updaterIndex = QivUpdateManager::DeRegister(updaterIndex); }

const std::array<int, 3>& GameplayScoreBoard::StarTargetScores() const { return controller->starTargets; }

int GameplayScoreBoard::CurrentScore() const { return controller->currentScore; }

bool GameplayScoreBoard::IsAbove(size_t star, int score) const { return score > StarTargetScores().at(star); }

void GameplayScoreBoard::Initialize() {
  // No score in play should equal this, so the first update draws even a score of 0.
  prevScore = -1;
  PlaceFlags();
  ShowScore(0);
  for (size_t star = 0; star < StarTargetFlags.size(); star++) {
    GameObject& flag = *StarTargetFlags[star];
    // Stars already reached are marked here, so that QivUpdate doesn't play their clip again.
    const bool isReached = starsUnlocked.at(star) = IsAbove(star, CurrentScore());
    flag.Get<ClipPlayer>()->Stop();
    flag.Get<Image>()->sprite = isReached ? fillStar : emptyStar;
    flag.SetLocalScale(1);
    flag.SetLocalEuler({0, 0, isReached ? -19.716f : 0});
  }
  birdCounter->SetActive(!GlobalData::IsLeadTheBirdLevel());
}

// The last star is at the end, whatever its score.
void GameplayScoreBoard::PlaceFlags() {
  const auto& targets = StarTargetScores();
  for (size_t star = 0; star < StarTargetFlags.size(); star++) {
    // With targets of 1000, 2000 and 4000 the shares are 0.25, 0.5 and 1, and the flags stand at
    // 119.9, 239.8 and 479.6. The third target must not be 0.
    const float share = static_cast<float>(targets.at(star)) / static_cast<float>(targets[2]);
    GameObject& flag = *StarTargetFlags[star];
    flag.SetAnchoredPosition({share * STAR_X_POS_END, flag.AnchoredPosition().y});
  }
}

void GameplayScoreBoard::QivUpdate() {
  const int score = CurrentScore();
  if (score == prevScore) return;
  // One jump in score can pass several targets, so each star is checked. A star once unlocked
  // stays so until the next Initialize.
  for (size_t star = 0; star < StarTargetFlags.size(); star++) {
    if (starsUnlocked.at(star) || !IsAbove(star, score)) continue;
    starsUnlocked.at(star) = true;
    StarTargetFlags[star]->Get<ClipPlayer>()->Play();
    if (fillStar) StarTargetFlags[star]->Get<Image>()->sprite = fillStar;
  }
  prevScore = score;
  ShowScore(score);
}

void GameplayScoreBoard::ShowScore(int score) {
  const float share = static_cast<float>(score) / static_cast<float>(StarTargetScores()[2]);
  progressFill->fillAmount = share;
  progressbarCtrl->SetCurValue(share);
  scoreText->Set(std::to_string(score));
}
