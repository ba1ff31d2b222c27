/*
 * Shows the current score each time the panel is enabled and hands its two buttons on to the scene
 * controller, which restarts the game with a life or goes to the home scene.
 */
#include "play/LoseUI.h"

#include "play/GameSceneController.h"
#include "play/GameplayController.h"
#include "ui/texts/QivText.h"

COMPONENT(LoseUI, Component) {
  members("scoreTxt", &LoseUI::scoreTxt);
  members.Operation("OnClickRetry", &LoseUI::OnClickRetry);
  members.Operation("OnClickClose", &LoseUI::OnClickClose);
}

void LoseUI::OnEnabled() { SetScore(GameplayController::Instance()->currentScore); }

void LoseUI::SetScore(int score) { scoreTxt->Set(std::to_string(score)); }

void LoseUI::OnClickRetry() { GameSceneController::Instance()->RestartGameUsingLife(); }

void LoseUI::OnClickClose() { GameSceneController::Instance()->GoToHomeScene(); }
