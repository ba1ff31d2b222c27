/*
 * Measures a countdown against a stored start time instead of summing up frames, and redraws text
 * and fill in OnFrame until the time is up.
 */
#include "ui/progress/CountdownTimer.h"

#include <cmath>

#include "core/helpers/QivStringLib.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Time.h"

COMPONENT(CountdownTimer, Component) {
  FIELDS(fillImage, timeText, timeIndependent);
  OPERATIONS(Stop);
}

// Start and present must come from the same clock, so timeIndependent has to be set before
// StartTimer and left alone while the timer runs.
double CountdownTimer::Now() const { return timeIndependent ? Time::Real() : Time::Game(); }

void CountdownTimer::StartTimer(float totalTime, Action<> onComplete) {
  total = totalTime;
  whenDone = std::move(onComplete);
  timeStart = Now();
  isCountdownActive = true;
  gameObject->SetActive(true);
}

void CountdownTimer::OnFrame() {
  if (!isCountdownActive) return;
  const auto remaining = static_cast<float>(total - (Now() - timeStart));
  const float whole = std::trunc(remaining);
  timeText->text = QivStringLib::getNumberString(static_cast<int64_t>(whole), true);
  // With 3.25 seconds left the text is made from 3 and the fill is 0.25; at exactly 3 the fill is
  // full instead of empty.
  if (fillImage) fillImage->fillAmount = remaining == whole && whole >= 1 ? 1 : remaining - whole;
  if (remaining > 0) return;
  isCountdownActive = false;
  gameObject->SetActive(false);
  whenDone();
}
