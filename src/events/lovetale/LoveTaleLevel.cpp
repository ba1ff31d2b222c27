/*
 * Handles one button on the event's map. Setup picks its picture. A click, or
 * LoveTaleMapButtonsDecorator for the play button, runs CheckAndPlayRequestedLevels, which reads
 * progress anew from LoveTaleHandler and then shows a toast, opens the play popup or does nothing.
 */
#include "events/lovetale/LoveTaleLevel.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "map/world/LevelSelectController.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

COMPONENT(LoveTaleLevel, QivButtonInteractable) { FIELDS(levelNumber, bgSprite, levelText); }

void LoveTaleLevel::OnStarted() {
  gameObject->GetAbove<Canvas>()->worldCamera = LevelSelectController::Instance()->GetMapCamera();
}

void LoveTaleLevel::Setup(bool isCleared, const Ref<Sprite>& cleared, const Ref<Sprite>& notPlayed) {
  bgSprite->sprite = isCleared ? cleared : notPlayed;
  // With 3 as the current level, buttons 1 to 3 show their text and the later ones hide it.
  levelText->SetActive(levelNumber <= LoveTaleHandler::Instance()->GetCurrerntLevel());
}

void LoveTaleLevel::OnClick() {
  QivButtonInteractable::OnClick();
  CheckAndPlayRequestedLevels();
}

void LoveTaleLevel::CheckAndPlayRequestedLevels() {
  if (!LoveTaleHandler::HasInstance() || levelNumber <= 0) return;
  const auto tale = LoveTaleHandler::Instance();
  if (tale->giftigInProgress || !tale->IsEventHasData()) return;
  if (tale->IsRewardAvailable() || tale->IsEventFailed()) return;  // the box opens, or the way out, in a moment
  // Levels count from 1 and the array from 0, so level 3 reads entry 2; at() throws for a number
  // beyond the array.
  const auto isCleared = [&](int level) { return tale->GetLevel().at(static_cast<size_t>(level - 1)) > 0; };
  if (isCleared(levelNumber)) {
    // A cleared first level does nothing at all, not even a toast.
    if (levelNumber > 1) QivToast::Instance()->Show(TextStrings::Get(LaterTexts::ID_LOVE_TALE_LEVEL_CLEARED), 4);
  } else if (levelNumber > 1 && !isCleared(levelNumber - 1)) {
    QivToast::Instance()->Show(TextStrings::Get(LaterTexts::ID_LOVE_TALE_LEVEL_LOCKED), 4);
  } else {
    LoveTaleMapUIHandler::Instance()->ShowPlayPopup(levelNumber);
  }
}
