/*
 * Lets Service<CrashReports> make a LocalCrashReports when it is first asked for.
 */
#include "services/LocalCrashReports.h"

STAND_IN(CrashReports, LocalCrashReports);
