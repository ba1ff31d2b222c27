/*
 * Raises the map's counters above other canvases while gifts arrive, and lowers them again. On the
 * map ShowGift adds to a counter and Reset takes one away; the canvas settings go back only at
 * zero. In a level the counter and the canvas are left alone, and being active is all that counts.
 * YieldsToTopBar asks the gift screen's bar in every late frame whether it is up, and fades its
 * own group to match.
 */
#include "map/hud/TopBar.h"

#include "core/Constants.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/GiftUI.h"
#include "ui/panels/TweenMe.h"

COMPONENT(TopBar, Component) { FIELDS(sortingLayerName, sortingOrder, heartDialoguePlaypopup, heartHUD); }

// A level may have begun before all of its raises were taken back.
void TopBar::OnEnabled() {
  counter = 0;
  Reset();
}

Ref<Canvas> TopBar::MyCanvas() {
  if (!canvas) canvas = gameObject->Get<Canvas>();
  return canvas;
}

void TopBar::ShowGift(const Shared<GiftReward>& gift) {
  // In a level it is hidden and only comes for the gift.
  if (Constants::Levels::IsGame()) return gameObject->SetActive(true);
  // This comes before the counter is raised: if it wakes the bar, OnEnabled sets the counter to
  // zero.
  NeedHUDInLoveTale(true);
  if (PaginationTabController::HasInstance()) PaginationTabController::Instance()->NeedMapUI(true);
  counter++;
  MyCanvas()->overrideSorting = true;
  MyCanvas()->sortingLayer = sortingLayerName;
  MyCanvas()->order = sortingOrder;
  MyCanvas()->catchesTouches = false;
  const bool isLife = gift && (gift->type == GiftType::LIFE || gift->type == GiftType::INFINITE_LIFE);
  if (isLife && heartHUD) heartHUD->Show();
  ShowOthers(false);
}

void TopBar::Reset() {
  if (Constants::Levels::IsGame()) return;
  // Never below zero, so a Reset without a gift, as in OnCreated, just puts the canvas into its
  // resting state.
  counter = std::max(counter - 1, 0);
  if (counter == 0) {
    MyCanvas()->overrideSorting = false;
    MyCanvas()->catchesTouches = true;
  }
  ShowOthers(true);
  if (heartHUD) heartHUD->CloseDisable();
}

void TopBar::NeedHUDInLoveTale(bool uiRequired) {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) gameObject->SetActive(uiRequired);
}

void TopBar::Hide() { gameObject->SetActive(false); }

bool TopBar::IsUpForGift() const {
  // ShowGift doesn't count in a level, so the counter can't be asked there.
  return gameObject->IsActiveInTree() && (Constants::Levels::IsGame() || counter > 0);
}

void TopBar::ShowOthers(bool show) {
  if (heartDialoguePlaypopup) heartDialoguePlaypopup->SetActive(show);
}

COMPONENT(YieldsToTopBar, Component) {}

// A page that is opened meanwhile comes without it.
void YieldsToTopBar::OnEnabled() { Fade(1); }
// A whole fade takes FADE_TIME: a frame of 0.05 seconds may change alpha by 0.25, so four of them
// do it.
void YieldsToTopBar::OnLateFrame() { Fade(Time::RealDelta() / FADE_TIME); }

void YieldsToTopBar::Fade(float most) {
  const Ref<TopBar> bar = GiftUI::HasInstance() ? GiftUI::Instance()->giftTopBar : nullptr;
  const float wanted = bar && bar->IsUpForGift() ? 0 : 1;
  float& alpha = gameObject->Get<CanvasGroup>()->alpha;
  // The step is limited both ways and ends exactly on the wanted value. With a limit of 1, as in
  // OnEnabled, alpha gets there at once.
  alpha += std::clamp(wanted - alpha, -most, most);
}
