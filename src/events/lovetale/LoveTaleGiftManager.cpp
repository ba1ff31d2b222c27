/*
 * Shows which gift boxes are open and plays the opening of one. LoveTaleHandler owns the reward
 * stages and books a box before it calls OpenGiftBox; rewardState is a copy that
 * UpdateGiftButtonState renews. After the clip's delay OpenGiftBoxContinue hands out the gifts and
 * refreshes the boxes, and onComplete lets the handler go on.
 */
#include "events/lovetale/LoveTaleGiftManager.h"

#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/world/LevelSelectController.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

COMPONENT(LoveTaleGiftManager, Component) {
  FIELDS(giftBoxes, giftCanvases, giftButtons);
  OPERATIONS(OnGiftClick);
}

void LoveTaleGiftManager::OnStarted() {
  for (const auto& canvas : giftCanvases) canvas->worldCamera = LevelSelectController::Instance()->GetMapCamera();
  UpdateGiftButtonState();
}

// The delayed call in OpenGiftBox uses this component, so it must not fire after the component is
// gone.
void LoveTaleGiftManager::OnDisabled() { Tween::Cancel(gameObject); }

void LoveTaleGiftManager::UpdateGiftButtonState() {
  if (!LoveTaleHandler::HasInstance() || !LoveTaleHandler::Instance()->IsEventHasData()) return;
  rewardState = LoveTaleHandler::Instance()->GetRewardStages();
  for (int i = 0; i < giftBoxes.Count(); i++) {
    // at() throws for a fourth box, since rewardState has three entries.
    const bool isOpen = rewardState.at(static_cast<size_t>(i)) != 0;
    if (isOpen) giftButtons[i]->SetEnabled(false);
    PlayAnimation(i, isOpen ? CLAIMED_ANIMATION : IDLE_ANIMATION, !isOpen);
  }
}

void LoveTaleGiftManager::PlayAnimation(int box, const std::string& name, bool loop) {
  giftBoxes[box]->Play(name, loop);
}

void LoveTaleGiftManager::OpenGiftBox(int box, const LoveTaleRewards::Gifts& gifts, const Action<>& onComplete) {
  constexpr float untilOpen = 0.9f;
  PlayAnimation(box, REVEALED_ANIMATION, false);
  // gifts and onComplete are copied into the lambda, because the references may be dead when it
  // runs 0.9 seconds later.
  Tween::Call(
      untilOpen, [this, box, gifts, onComplete] { OpenGiftBoxContinue(box, gifts, onComplete); }, gameObject);
}

void LoveTaleGiftManager::OpenGiftBoxContinue(int box, const LoveTaleRewards::Gifts& gifts,
                                              const Action<>& onComplete) {
  const Vector3 place = giftBoxes[box]->gameObject->Position();
  LoveTaleRewards::GiveStageClearGifts(gifts, place + Vector3{0, 1, 0}, place + Vector3{0, 7, 0}, onComplete);
  UpdateGiftButtonState();
}

void LoveTaleGiftManager::OnGiftClick(int box) {
  // Boxes and milestones share an index.
  const int milestone = LoveTaleHandler::Instance()->GetRewardMileStones().at(static_cast<size_t>(box));
  QivToast::Instance()->Show(TextStrings::GetFmt(LaterTexts::ID_LOVE_TALE_REWARD_LOCKED, milestone), 4);
}
