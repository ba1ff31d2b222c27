/*
 * Fills the event part of the play dialog. RefreshUI() finds out whether the key rush is live, and
 * SetPopupUI() then chooses between keys and stars and shows the crown. Claiming a full chest
 * resets the key rush and runs the same refresh again.
 */
#include "events/crownrush/CrownRushView.h"

#include "config/UnlockManager.h"
#include "engine/ui/Slider.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/crownrush/CrownRushTimer.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/menus/PreLevelPopUp.h"
#include "rewards/GiftManager.h"
#include "ui/texts/QivText.h"

COMPONENT(CrownRushView, Component) {
  FIELDS(crownrushInfoContent, KeyRushContent, StarsContent, KeyProgressionSlider, CurrentKeysCollected, ClaimButton,
         keyRushProgressPanel);
  OPERATIONS(OpenKeyEventChest, ShowCrownRushInfo);
}

void CrownRushView::RefreshUI() {
  const auto events = LiveEventManager::Instance();
  // Comes first, so that the question below is asked after the events were checked.
  events->CheckForEvent();
  SetPopupUI(events->IsKeyRushLive() ? LiveEvent::KeyRush : LiveEvent::None);
}

void CrownRushView::SetPopupUI(LiveEvent kind) {
  // Keys need the newest level as well as the key rush: with level 40 unlocked, a replay of level
  // 12 shows the stars.
  const bool showsKeys = kind == LiveEvent::KeyRush && UnlockManager::MaxLevelUnlocked() == MapFlow::QueuedLevel;
  KeyRushContent->SetActive(showsKeys);
  StarsContent->SetActive(!showsKeys);
  if (showsKeys) ShowKeys();
  crownrushInfoContent->SetActive(CrownRushManager::Instance()->IsLive());
  SetPowerups();
}

// An empty chest has a sliver of the bar, too.
void CrownRushView::ShowKeys() {
  const auto events = LiveEventManager::Instance();
  const int keys = events->GetKeysCollected(), target = events->KeyTarget();
  const bool isFull = events->IsKeyChestAvailable();
  KeyProgressionSlider->maxValue = static_cast<float>(target);
  KeyProgressionSlider->SetValue(std::max(static_cast<float>(keys), 0.5f));
  CurrentKeysCollected->Set(std::to_string(keys) + "/" + std::to_string(target));
  // The button and the progress panel swap places, so exactly one of them is on.
  ClaimButton->SetActive(isFull);
  keyRushProgressPanel->SetActive(!isFull);
}

void CrownRushView::SetPowerups() {
  // SetCrown() gets an index from 0: two crowns give 1. Both 0 and -1 end up as -1, for no crown.
  gameObject->Get<PreLevelPopUp>()->SetCrown(std::max(CrownRushManager::Instance()->GetCurrentCrownLevel(), 0) - 1);
}

void CrownRushView::OpenKeyEventChest() {
  // Reset before the refresh, or the dialog would be drawn from the full chest and offer it again.
  LiveEventManager::Instance()->ResetKeyRush();
  RefreshUI();
  const auto gifts = GiftManager::Instance();
  gifts->GiveGift(gifts->GetKeyRushReward());
}

void CrownRushView::ShowCrownRushInfo() { ShowAdPopup::Instance()->crownRushTimer->ShowCrownRushUI(); }
