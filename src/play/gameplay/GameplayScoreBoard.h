#pragma once

#include <array>
#include <optional>

#include "core/QivUpdateManager.h"

class GameplayController;
class Image;
class ProgressBar_Controller;
class QivText;
class Sprite;

// The score as a number and as a bar, along which three stars wait to be reached.
class GameplayScoreBoard : public Component, public IUpdate {
 public:
  static void Describe(Members<GameplayScoreBoard>& members);

  static constexpr float STAR_X_POS_END = 479.6f;  // where the bar ends

  Ref<GameplayController> controller;
  Ref<QivText> scoreText;
  List<Ref<GameObject>> StarTargetFlags;
  Ref<Sprite> fillStar, emptyStar;
  Ref<Image> progressFill;
  Ref<ProgressBar_Controller> progressbarCtrl;  // the shine on it
  Ref<GameObject> birdCounter;

  const std::array<int, 3>& StarTargetScores() const;
  int CurrentScore() const;
  void Initialize();
  void QivUpdate() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void PlaceFlags();
  void ShowScore(int score);
  bool IsAbove(size_t star, int score) const;

  int prevScore = -1;
  std::array<bool, 3> starsUnlocked{};
  std::optional<int> updaterIndex;
};
