/*
 * Shows the crown panel, either with its prizes or with the warning, and then follows the boosts
 * as they are awarded. Show() sets the starting picture from the manager's crown level. After
 * that, each CrownRushPowerupAwarded event moves the name and the bar on through
 * CheckCrownRushPowerups().
 */
#include "events/crownrush/CrownRushPanel.h"

#include "economy/BoostManager.h"
#include "engine/ui/Image.h"
#include "events/crownrush/CrownPrizes.h"
#include "events/crownrush/CrownRushManager.h"
#include "text/TextStrings.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(CrownRushPanel, Component) {
  FIELDS(CRCrowns, CrownrushCrown, CRWarningMessage, CRHolder, crownName, prizes);
}

void CrownRushPanel::OnCreated() {
  BoostManager::CrownRushPowerupAwarded->AddOnce(this, &CrownRushPanel::CheckCrownRushPowerups);
}

void CrownRushPanel::OnDestroyed() {
  // Must match the subscription in OnCreated(), or the event would still call a panel that is
  // gone.
  BoostManager::CrownRushPowerupAwarded->Remove(this, &CrownRushPanel::CheckCrownRushPowerups);
}

void CrownRushPanel::Show(bool showWarningMessage) {
  gameObject->SetActive(true);  // at once, to hear which boosts come
  const int crowns = CrownRushManager::Instance()->GetCurrentCrownLevel();
  // Two crowns pick entry 1. At 0 or -1 there is no entry to pick, so the sprite stays as it was.
  if (crowns > 0) CrownrushCrown->sprite = CRCrowns[static_cast<size_t>(crowns - 1)];
  CRWarningMessage->SetActive(showWarningMessage);
  CRHolder->SetActive(!showWarningMessage);
  prizes->Show(crowns);
  gameObject->Get<TweenMe>()->Show();
}

void CrownRushPanel::Hide() {
  if (gameObject->IsActive()) gameObject->Get<TweenMe>()->CloseDisable();
}

// Name and bar follow the boosts as they are given.
void CrownRushPanel::CheckCrownRushPowerups(BoostType boostType) {
  // The numbers follow the order of the list in CrownRushManager::GetBoostForCurrentLevel(), so a
  // change there needs one here.
  if (boostType == BoostType::ThunderBubble) CheckPowerupAt(1, Localization::ID_DUKE_CROWN);
  if (boostType == BoostType::Bomb_Board) CheckPowerupAt(2, Localization::ID_PRINCE_CROWN);
  if (boostType == BoostType::BigBomb_Board) CheckPowerupAt(3, Localization::ID_KING_CROWN);
}

void CrownRushPanel::CheckPowerupAt(int index, Localization::rowIds name) {
  crownName->Set(TextStrings::Get(name));
  prizes->SetCrownFill(index);
}
