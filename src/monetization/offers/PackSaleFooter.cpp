/*
 * Shows the time left of a deal, worked out from a start and a length in statics and the clock.
 * StartCounter resumes or restarts the run, then QivUpdate writes the time on each call and at the
 * end closes the panel and raises onDurationComplete.
 */
#include "monetization/offers/PackSaleFooter.h"

#include "engine/base/Random.h"
#include "engine/culture/Culture.h"
#include "engine/world/Time.h"
#include "text/TextStrings.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(PackSaleFooter, QivUpdater) { FIELDS(saleText, tweenMe, onDurationComplete); }

PackSaleFooter::PackSaleFooter() { SetUpdateConfig(1, true); }

float PackSaleFooter::Duration() { return 60.0f * static_cast<float>(Random::Range(MIN_MINS, MAX_MINS)); }

// Capped at the duration, so the time left can't fall below zero. While both statics are 0 it
// gives 0, which isn't less than 0, and StartCounter begins a new run.
float PackSaleFooter::Elapsed() { return std::min(static_cast<float>(Time::Real()) - startTime, *duration); }

void PackSaleFooter::StartCounter() {
  if (Elapsed() < duration) return StartCounter(duration);
  startTime = static_cast<float>(Time::Real());
  StartCounter(Duration());
}

void PackSaleFooter::StartCounter(float seconds) {
  gameObject->SetActive(true);
  duration = seconds;
  isRunning = true;
  tweenMe->Show();
  QivUpdate();
}

void PackSaleFooter::QivUpdate() {
  if (!isRunning) return;
  const int left = static_cast<int>(duration - Elapsed());
  saleText->Set(Format("{0} {1:00} : {2:00}", TextStrings::Get(Localization::ID_SPECIAL_DEAL), left / 60, left % 60));
  if (Elapsed() < duration) return;
  isRunning = false;
  tweenMe->CloseDisable();
  onDurationComplete.Raise();
}

void PackSaleFooter::OnDisabled() {
  QivUpdater::OnDisabled();
  isRunning = false;
}
