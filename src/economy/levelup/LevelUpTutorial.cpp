/*
 * Leads through two taps: the first, on the level's button, opens the offer, and the second,
 * inside the offer, starts the help and closes the tutorial. GetLevelUpData has to hand over the
 * exit action before that second tap, which runs it last.
 */
#include "economy/levelup/LevelUpTutorial.h"

#include "config/UnlockManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "play/GameSceneController.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(LevelUpTutorial, Component) {
  FIELDS(tweener, LevelUpBtnTutorial, PressFreeLevelUpTutorial, LevelUpPopUp, animator, icon, buyButton);
  OPERATIONS(OnTutorialClick, OnFreeClick);
}

// Whoever has left the level instead sees it from its beginning the next time.
void LevelUpTutorial::OnEnabled() {
  GameSceneController::Instance()->ShowBottomPanel(false, false);
  LevelUpBtnTutorial->SetActive(true);
  PressFreeLevelUpTutorial->SetActive(false);
  LevelUpPopUp->SetActive(false);
  animator->SetTrigger("LevelUp");
}

void LevelUpTutorial::OnDisabled() {
  // While the scene is being torn down the controller may be gone already, and then there is no
  // panel to bring back.
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->ShowBottomPanel(true, false);
}

void LevelUpTutorial::GetLevelUpData(const Action<>& onExit, const Ref<Sprite>& sprite) {
  icon->sprite = sprite;
  OnExit = onExit;
}

void LevelUpTutorial::OnTutorialClick() {
  LevelUpBtnTutorial->SetActive(false);
  PressFreeLevelUpTutorial->SetActive(true);
  LevelUpPopUp->SetActive(true);
  animator->SetTrigger("FreeLevelUp");
}

void LevelUpTutorial::OnFreeClick() {
  UnlockManager::Instance()->SetLevelUpStatus(true);
  PressFreeLevelUpTutorial->SetActive(false);
  // The help is running before OnExit is called, so whoever carries on from there finds it in
  // force.
  LevelUpMonitor::BeginHelp();
  LevelUpPopUp->SetActive(false);
  Close();
  OnExit();
}

void LevelUpTutorial::Close() { tweener->CloseDisable(); }
