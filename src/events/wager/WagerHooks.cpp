/*
 * Opens the wager's start popup if the manager allows a start, refreshes the wager button if there
 * is one, and returns whether it started.
 */
#include "events/wager/WagerHooks.h"

#include "events/wager/WagerEventBtn.h"
#include "events/wager/WagerEventManager.h"
#include "map/arrival/ShowAdPopup.h"

bool WagerHooks::StartEvent() {
  const auto wager = WagerEventManager::Instance();
  if (!wager->CanStartEvent()) return false;
  wager->ShowEventStartPopUp();
  if (const auto button = ShowAdPopup::Instance()->wagerButton) button->ShowBtn();
  return true;
}
