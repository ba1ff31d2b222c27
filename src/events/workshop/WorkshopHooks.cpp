/*
 * Passes arrivals and level news on to the workshop's manager, which keeps all the state. The
 * hooks for an arrival return whether they had something to do, so that a caller can tell an idle
 * one from one that acted.
 */
#include "events/workshop/WorkshopHooks.h"

#include "events/timed/LevelNews.h"
#include "events/workshop/SantaWorkshopButton.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/arrival/ShowAdPopup.h"

bool WorkshopHooks::StartEvent() {
  const auto workshop = SantaWorkshopManager::Instance();
  if (!workshop->CanStartEvent()) return false;
  workshop->StartEvent();
  ShowAdPopup::Instance()->santaWorkshopButton->ShowBtn();
  return true;
}

bool WorkshopHooks::ShowPresents() {
  const auto workshop = SantaWorkshopManager::Instance();
  if (!workshop->CanRewardUser()) return false;
  workshop->ShowSantaWorkshopRewardsUI();
  return true;
}

bool WorkshopHooks::GiveDailySnowballs() { return SantaWorkshopManager::Instance()->GiveDailyReward(); }

void WorkshopHooks::ForgetLastSnowballs(const LevelNews&) {
  SantaWorkshopManager::Instance()->SnowBallCollectedInLastMatch = 0;
}

void WorkshopHooks::CollectSnowballs(const LevelNews& news) {
  constexpr int perStar = 2;
  const auto workshop = SantaWorkshopManager::Instance();
  // Three stars bring 2 * 3 = 6 snowballs; while the event isn't live, the news is ignored.
  if (workshop->IsEventLive()) workshop->CollectSnowBalls(perStar * news.stars);
}
