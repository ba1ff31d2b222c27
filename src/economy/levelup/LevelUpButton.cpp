/*
 * Sells the level-up and keeps it working once it is active. A tap opens the purchase dialog,
 * which halts the level when it has loaded, and closing it lets the level go on after a delay. The
 * two halves meet only in MapFlow::UsingLevelUp: OnFrame waits for that flag, then keeps the shots
 * up and loads random boosts from ValidBoosters.
 */
#include "economy/levelup/LevelUpButton.h"

#include "board/bubbles/BubbleIds.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "map/MapFlow.h"
#include "monetization/store/BuyDialog.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "ui/dialogs/AnsweringDialog.h"

COMPONENT(LevelUpButton, QivButtonInteractable) {}

void LevelUpButton::OnStarted() {
  ValidBoosters = {BubbleIds::BOMB, BubbleIds::MAGIC};
  const auto unlocked = UnlockManager::Instance();
  if (unlocked->IsUnlocked(BoostType::Fireball)) ValidBoosters.push_back(BubbleIds::FIREBALL);
  if (unlocked->IsUnlocked(BoostType::Snake)) ValidBoosters.push_back(BubbleIds::SNAKE);
}

BoostType LevelUpButton::GetBoostType(int bubbleId) {
  switch (bubbleId) {
    case BubbleIds::MAGIC:
      return BoostType::Magic;
    case BubbleIds::BOMB:
      return BoostType::Bomb;
    case BubbleIds::FIREBALL:
      return BoostType::Fireball;
    // Of the ids in ValidBoosters only SNAKE gets here, but an unknown id would also be taken for
    // it.
    default:
      return BoostType::Snake;
  }
}

// ---- Selling it ----

void LevelUpButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (levelUpSku.empty()) levelUpSku = LevelUpPriceManager::Instance()->GetLevelUpSku();
  if (MapFlow::UsingLevelUp || !GameplayController::Instance()->IsGameActive()) return;
  // The level is halted only once the dialog is there, so one that fails to load does not leave
  // the board locked.
  const auto onLoaded = [this](const Ref<AnsweringDialog>& dialog) {
    StopLevel();
    dialog->SubscribeClosed({this, &LevelUpButton::OnDialogClosed});
  };
  BuyDialog::Instance()->BuyItem(levelUpSku, {.source = "LevelUpButton", .onLoaded = onLoaded});
}

void LevelUpButton::StopLevel() {
  CancelCalls({this, &LevelUpButton::GoOn});  // of the dialog that was closed a moment ago
  GameSceneController::Instance()->ShowBottomPanel(false, false);
  GameplayController::Instance()->SetIsGameTouchActive(false);
}

void LevelUpButton::OnDialogClosed(const std::string&) { CallLater(this, &LevelUpButton::GoOn, 1); }

void LevelUpButton::GoOn() {
  // The level may be gone by the time this delayed call arrives.
  if (!GameplayController::HasInstance()) return;
  GameplayController::Instance()->SetIsGameTouchActive(true);
  GameSceneController::Instance()->ShowBottomPanel(true, false);
}

// ---- Giving it ----

void LevelUpButton::OnFrame() {
  if (!MapFlow::UsingLevelUp || !GameplayController::HasInstance()) return;
  const auto level = GameplayController::Instance();
  if (!level->IsGameTouchable()) return;
  SetInteractable(false);
  // This raises the count and never lowers it: with a minimum of 10, 4 shots become 10 and 15 stay
  // 15.
  level->remainBubbleShoot = std::max(level->remainBubbleShoot, level->levelUpMinBalls);
  // A boost that is already loaded is kept; without this test a new one would be picked in every
  // frame.
  if (!level->HasLoadedBubble() || level->HasLoadedBoostBall(ValidBoosters)) return;
  level->LoadBoostBubble(GetBoostType(QivRandom::pickRandom(ValidBoosters)), 2);
}
