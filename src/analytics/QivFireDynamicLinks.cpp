/*
 * Logs a warning for a received link and fetches LocalAnalytics on each pause refresh.
 */
#include "analytics/QivFireDynamicLinks.h"

#include "analytics/LocalAnalytics.h"

void QivFireDynamicLinks::OnDynamicLink() { QivLog::Warn("An app link was received"); }

void QivFireDynamicLinks::RefreshPause() {
  QivSingleton::RefreshPause();
  LocalAnalytics::Instance();
}
