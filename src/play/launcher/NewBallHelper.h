#pragma once

#include "config/UnlockManager.h"

class Animator;
class Image;
class InGameOverlayTutorial;
class PlaneTweener;
class QivText;

// Explains what is new when a level starts: how to aim and swap, a boost, a kind of bubble. Switching its object off
// ends the help, and only then does the player get the board.
class NewBallHelper : public Component {
 public:
  static void Describe(Members<NewBallHelper>& members);

  static constexpr const char* AnimPlayBool = "Play_Tutorial";
  static constexpr const char* AnimTutorialIndex = "Tutorial_Index";
  static constexpr float MIN_TUTORIAL_TIME = 2.5f;

  Ref<Animator> animController;
  Ref<PlaneTweener> content;
  Ref<Image> icon;
  Ref<QivText> title, description, bubbleName;
  Ref<GameObject> tutorialParent, splashTutorialParent;
  Ref<InGameOverlayTutorial> tutorial;
  Ref<GameObject> tutorialObj;
  Action<> callbackOnDestroy;
  bool IsSwapTutorialShown = false;

  void Init();
  void ShowLevelHelp(Action<> callback);
  void Check();
  // False when there is nothing to teach, so that the paint tray explains itself.
  bool ShowSplashTutorial();
  void ShowLevelHelp_Stage(int stage);

  void Set(const NewBall& newBall);
  void Show();
  void Close();
  void PauseGame();
  void UnPauseGame();
  void CloseTutorial();

  static std::string FormateText(const std::string& title, const std::string& info);
  static std::string GetBubbleName(BubbleType bubbleType);
  static std::string GetBubbleHelp(BubbleType bubbleType);

 private:
  struct Lesson;

  void OnDisabled() override;
  void OnFrame() override;

  void TeachAiming(void (InGameOverlayTutorial::*lesson)());
  void TeachSwapping();
  void Teach(const Lesson& lesson, float closeDelay);
  Ref<GameObject> Spawn(const Lesson& lesson, const Ref<GameObject>& parent);
  void Play(const Lesson& lesson);
  void DestroyLesson();
  void EndHelp();
  void CallBack();
};
