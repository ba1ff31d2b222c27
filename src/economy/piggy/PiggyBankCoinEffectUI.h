#pragma once

#include "core/QivSingleton.h"
#include "economy/piggy/PiggyFigure.h"

class BezierFollow;
class ProgressBar_Fill_Controller;
class QivText;
class ScoreTextUI;

// Shows how gems fly into the gold piggy bank. Who gives them says how many there are before
// (GoldPiggyBankManager::SetCoinsToBeAdded) and books them when the effect is over.
class PiggyBankCoinEffectUI : public QivSingletonScene<PiggyBankCoinEffectUI>, public PiggyFigure {
 public:
  static void Describe(Members<PiggyBankCoinEffectUI>& members);

  static constexpr const char* PP_MESSAGE_DISPLAY_INDEX = "PiggyBankCoinEffectUI.MessageDisplayIndex";

  Ref<GameObject> blockerCanvas;  // covers the screen; its panels show and close by themselves
  List<Ref<BezierFollow>> coinMovers;
  Ref<GameObject> emptyBankPath, fullBankPath;  // where the coins fly
  Ref<GameObject> sourceScoreText;              // where the amount pops up
  Ref<ScoreTextUI> coinAddTxt;
  List<Ref<GameObject>> coinAddPfx;  // two that take turns
  Ref<QivText> messageTxt, earnedCoinesTxt;
  Ref<ProgressBar_Fill_Controller> progressBarController;
  float delayInCoins = 0.1f;

  bool IsEffectInProgress = false;

  void ShowCoinEffect(bool isBankFull, Action<> onComplete);

 private:
  void SetAnimationState();
  void AnimationCompleted(const std::string& animation);
  Task<> Play();
  Task<> Hide();
  void Finish();
  void ShowMessage();
  void TakeHeldCoins();
  void AddToBar(int coins);
  void OnCoinReachedToBank();

  int counter = -1;  // of the coins that have landed, the last one's number
  int collectedCoins = 0, maxCoins = 0;
  bool isPiggyBankFull = false;
  Action<> effectCompleteCallback;
};
