/*
 * Decides several times a second whether the map's bars are shown, from the speed of the camera
 * and the length of a press. IsHUDActive keeps the bars from being told twice. Two switches
 * overrule the player: needMapUI for pages other than the map, and disabledForThiefAnim for
 * animations.
 */
#include "map/hud/HideMapUIOnScroll.h"

#include "core/helpers/QivExtensions.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "ui/panels/TweenMe.h"
#include "ui/scrolling/TouchScroller.h"

COMPONENT(HideMapUIOnScroll, QivUpdater) { FIELDS(HUDs, TopHUD, BottomHUD); }

namespace {

// The levels are part of the map. On any other button a finger means the button, however long it stays.
bool HoldsMap(const Touch& touch) {
  // No object or no canvas under the finger counts as the map, as does a canvas that lies in the
  // world.
  const Ref<GameObject> met = Pointer::ObjectAt(touch.position);
  const Ref<Canvas> canvas = met ? Canvas::RootOf(*met) : nullptr;
  return !canvas || canvas->inWorld;
}

}  // namespace

void HideMapUIOnScroll::OnCreated() {
  SetUpdateConfig(FRAME_TIME, true);
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) SetEnabled(false);
  prevY = Camera::Main()->gameObject->Position().y;
}

void HideMapUIOnScroll::QivUpdate() {
  if (!needMapUI || disabledForThiefAnim) return;
  // Measured before the press is checked, so prevY and the queue keep up during a long press.
  const float speed = MeasureSpeed();
  if (IsLongPress()) return HideHUD();
  // One slow reading brings the bars back, but hiding takes the average of up to four: 10, 20, 30
  // and 40 give 25, which is above 23. In between nothing changes.
  if (speed < LOWER_THRESHOLD) {
    ShowHUD();
  } else if (QivExtensions::Average(speedQueue) > UPPER_THRESHOLD) {
    HideHUD();
  }
}

float HideMapUIOnScroll::MeasureSpeed() {
  const float y = Camera::Main()->gameObject->Position().y;
  const float speed = std::abs(y - std::exchange(prevY, y)) / GetDeltaTime();
  speedQueue.push_back(speed);
  if (speedQueue.size() > MAX_QUEUE_SIZE) speedQueue.pop_front();
  return speed;
}

bool HideMapUIOnScroll::IsLongPress() {
  // Begin in PaginationTabController turns TouchScroller off, so a press during a page switch
  // doesn't count and the time starts again at 0.
  const bool pressed = std::ranges::any_of(Touches::All(), &HoldsMap) && TouchScroller::Enabled;
  TimeComparer = pressed ? TimeComparer + GetDeltaTime() : 0;
  return TimeComparer > LONG_PRESS_TIME;
}

void HideMapUIOnScroll::NeedMapUI(bool need) {
  if (need) {
    ShowHUD();
  } else {
    HideHUD();
  }
  // While false, QivUpdate returns at once, so a camera at rest can't bring the bars back over
  // another page.
  needMapUI = need;
}

void HideMapUIOnScroll::ShowHUD() {
  if (!disabledForThiefAnim && !IsHUDActive) ShowAll();
}

void HideMapUIOnScroll::HideHUD() {
  if (IsHUDActive) CloseAll();
}

void HideMapUIOnScroll::HideTopBottomUI() {
  disabledForThiefAnim = true;
  if (!TopHUD || !BottomHUD || !IsHUDActive) return;
  CloseAll();
  TopHUD->gameObject->SetActive(false);
  BottomHUD->gameObject->SetActive(false);
}

void HideMapUIOnScroll::ShowTopBottomUI() {
  disabledForThiefAnim = false;
  // Skips the test of IsHUDActive in ShowHUD, so the bars are shown whatever state they were in.
  ShowAll();
}

void HideMapUIOnScroll::ShowAll() {
  for (const Ref<TweenMe>& bar : HUDs) bar->Show();
  IsHUDActive = true;
}

void HideMapUIOnScroll::CloseAll() {
  for (const Ref<TweenMe>& bar : HUDs) bar->Close();
  IsHUDActive = false;
}
