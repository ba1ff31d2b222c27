#include "competition/race/RaceMap.h"
#include "competition/tourney/MoveMeToTourney.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/hud/WhatsNextButton.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "play/menus/PreLevelPopUp.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/scrolling/TouchScroller.h"

// How the indicator comes to a newly unlocked level.

Task<> LevelSelectController::UnlockingAnimations() {
  NeedUpdateMoveSquirrelIcon = FinishedMoveSquirrelIcon = false;
  if (!squirrelIcon) co_return;
  LastVisit = std::clamp<int>(LastVisit, 1, MAXLEVEL);
  // Not for the world of the level played last: that of a wager may lie anywhere.
  co_await Until([this] { return static_cast<bool>(worldManager->CurrentWorld()); });
  if (whatsNextButton) whatsNextButton->UpdateWhatsNext();
  if (!IsAchivement) co_await Until([] { return ShowAdPopup::Instance()->CanMoveLevelIndicator(); });
  co_await MovingIcon();
}

Task<> LevelSelectController::MovingIcon() {
  const auto canScroll = [] { return *TouchScroller::Enabled; };
  co_await Seconds(0.2);
  co_await Until(canScroll);
  const int level = NewUnlockedLevel;
  MoveMeToTourney::Beginanim = true;
  QivLog::Info("MovingIcon on map to: " + std::to_string(level));
  if (level >= 1 && level <= MAXLEVEL) {
    co_await Until([this, level] { return worldManager->IsLevelLoaded(level); });
    const Ref<SelectLevel> button = worldManager->GetLevelButton(level);
    if (button && !button->IsPlayed() && !MaxLevelPositioned) co_await FadeIndicatorTo(button);
  }
  // The next level's dialog neither follows the player to another page nor opens over what he has just tapped.
  const auto hasRoom = [] {
    return PaginationTabController::Instance()->IsMapOpen() && !FrostOverlay::IsAnyPopupOpen();
  };
  co_await Until([=] { return canScroll() && (!NeedShowPlayDialog || hasRoom()); });
  IsAchivement = false;
  FinishedMoveSquirrelIcon = true;
  raceMapIconCanvas->StartLevelChangeAnimation();
}

// It doesn't travel: it vanishes in a puff and appears in another.
Task<> LevelSelectController::FadeIndicatorTo(Ref<SelectLevel> button) {
  const float way = (Vector2(button->gameObject->Position()) - Vector2(squirrelIcon->Position())).Length();
  MoveMeToTourney::TravelTime =
      std::clamp(way / LEVEL_INDICATOR_SPEED, 0.4f, 2.0f) * PreLevelPopUp::DelayMulti() + 0.25f;
  FadeIndicator(1, 0);
  co_await Seconds(FADE_TIME);
  smokeScreen->SetActive(false);
  PutIndicatorAt(button, button->ID == World()->maxLevel);
  FadeIndicator(0, 1);
  co_await Seconds(2);
  smokeScreen->SetActive(false);
}

void LevelSelectController::FadeIndicator(float from, float to) {
  smokeScreen->SetPosition(squirrelIcon->Position());
  smokeScreen->SetActive(true);
  const auto group = squirrelIcon->GetAbove<CanvasGroup>();
  Tween::Value(
      from, to, FADE_TIME, [group](float alpha) { group->SetAlpha(alpha); }, squirrelIcon.Get());
}
