#pragma once

#include "engine/world/Component.h"

class Image;
class PlaneTweener;
class QivText;

// The dialog before a level of the love tale, with the way that lies behind the boy.
class LoveTalePreLevelPopup : public Component {
 public:
  static void Describe(Members<LoveTalePreLevelPopup>& members);

  static constexpr float MAX_WIDTH = 552;
  // The bar's width by the number of cleared levels.
  static constexpr std::array<float, 9> fillAmounts = {0, 30, 60, 90, 154, 218, 280, 415, MAX_WIDTH};

  Ref<PlaneTweener> tweener;
  Ref<GameObject> boosterInfo;
  Ref<QivText> currentLevel;
  Ref<Image> progressBar;
  int levelNumber = 1;

  void Setup(int level);
  void PlayGame();
  void OnPlayPressed() { PlayGame(); }
  void ShowBoosterInfo();
  void HidePopup();
};
