/*
 * Ties LocalCrashReports to its interface; the methods themselves stand in the header.
 */
#include "services/crashes/LocalCrashReports.h"

STAND_IN(CrashReports, LocalCrashReports);
