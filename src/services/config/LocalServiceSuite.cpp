/*
 * Answers the check with the status that holds when the callback runs, not when it was asked for.
 */
#include "services/config/LocalServiceSuite.h"

STAND_IN(ServiceSuite, LocalServiceSuite);

void LocalServiceSuite::CheckAndFix(std::function<void(Status)> done) {
  Record("CheckAndFix");
  Begin("CheckAndFix", 0.1, [done = std::move(done), this] { done(status); });
}
