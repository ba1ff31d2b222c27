/*
 * Connects map arrivals and level results to CrownRushManager.
 */
#include "events/crownrush/CrownRushHooks.h"

#include "events/crownrush/CrownRushManager.h"
#include "events/crownrush/CrownRushTimer.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"

bool CrownRushHooks::ShowInfo() {
  const auto button = ShowAdPopup::Instance()->crownRushTimer;
  if (!button || !CrownRushManager::IsUnlocked() || !CrownRushManager::Instance()->CanShowCrownRushInfo()) return false;
  button->ShowCrownRushUI();
  // Clears the news of a won or lost crown, or the next arrival would tell it again.
  CrownRushManager::Instance()->PopUpShownForStreakChange();
  return true;
}

// A win may be booked at the next start, where no level is chosen yet.
void CrownRushHooks::CheckCrownRush(const LevelNews& news) {
  const auto crowns = CrownRushManager::Instance();
  // The level must still be the newest unlocked one here. Once MaxLevelUnlocked() has moved past
  // it, the result is ignored.
  if (!crowns->IsLiveIn(news.level)) return;
  if (news.moment == LevelNews::Lost) return crowns->Reset();
  crowns->CrownRushLevelUP();
}
