/*
 * Dresses the level buttons from the stored progress when the map starts, and passes a press of
 * the play button on to the button of the current level. That button makes the same checks as for
 * a direct tap.
 */
#include "events/lovetale/LoveTaleMapButtonsDecorator.h"

#include "engine/picture/Picture.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLevel.h"
#include "events/lovetale/LoveTaleMapHelper.h"

COMPONENT(LoveTaleMapButtonsDecorator, Component) { FIELDS(loveTaleLevels, playedLevel, unPlayedLevel); }

void LoveTaleMapButtonsDecorator::OnStarted() {
  // Subscribed before the early return, so the play button is heard even when there was no data to
  // dress the buttons with.
  LoveTaleMapHelper::onPlayPressed->AddOnce(this, &LoveTaleMapButtonsDecorator::PlayCurrentLevel);
  if (!LoveTaleHandler::HasInstance() || !LoveTaleHandler::Instance()->IsEventHasData()) return;
  SetupMapButtons(LoveTaleHandler::Instance()->GetLevel());
}

void LoveTaleMapButtonsDecorator::OnDestroyed() {
  LoveTaleMapHelper::onPlayPressed->Remove(this, &LoveTaleMapButtonsDecorator::PlayCurrentLevel);
  QivSingletonScene::OnDestroyed();
}

// Where a run begins, its first level looks as if it had been played.
void LoveTaleMapButtonsDecorator::SetupMapButtons(const std::array<int32_t, 8>& levels) {
  for (size_t i = 0; i < loveTaleLevels.size(); i++) {
    loveTaleLevels[i]->Setup(levels.at(i) >= 1 || (i == 0 && levels == std::array<int32_t, 8>{}), playedLevel,
                             unPlayedLevel);
  }
}

void LoveTaleMapButtonsDecorator::PlayCurrentLevel() {
  // The current level serves as an index from 0: 3 picks the fourth button. The clamp keeps the
  // last button chosen once the count has run past it.
  const int next = std::clamp(LoveTaleHandler::Instance()->GetCurrerntLevel(), 0, LoveTaleHandler::TOTAL_LEVEL - 1);
  if (next < loveTaleLevels.Count() && loveTaleLevels[next]) loveTaleLevels[next]->CheckAndPlayRequestedLevels();
}
