/*
 * Lets the base class handle the tap first, then reports it if both name and source are set;
 * otherwise it logs one error, checking the name before the source.
 */
#include "analytics/ButtonAnalyticsSender.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivLog.h"

COMPONENT(ButtonAnalyticsSender, QivButtonInteractable) { FIELDS(buttonName, buttonSource); }

void ButtonAnalyticsSender::OnClick() {
  QivButtonInteractable::OnClick();
  if (buttonName.empty()) {
    QivLog::Error("cannot send analytics, Button name is empty");
  } else if (buttonSource.empty()) {
    QivLog::Error("cannot send analytics, Button source is empty");
  } else {
    QivFirebaseAnalytics::SendButtonHit(buttonName, buttonSource);
  }
}
