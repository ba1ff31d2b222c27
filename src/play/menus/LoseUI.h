#pragma once

#include "engine/world/Component.h"

class LevelFailedPurchasePack;
class QivText;

// What a lost level shows: the score, and the ways to try again or to leave.
class LoseUI : public Component {
 public:
  static void Describe(Members<LoseUI>& members);

  Ref<QivText> scoreTxt;
  Ref<LevelFailedPurchasePack> levelFailedPurchasePack;

  void SetScore(int score);
  void OnClickRetry();
  void OnClickRetryHelp();
  void OnClickClose();

 private:
  void OnEnabled() override;
};
