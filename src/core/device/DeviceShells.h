#pragma once

#include "core/QivSingleton.h"

// Places for a store's own page and for a crash reporter. Nothing is connected to them.
class AppstoreHandler : public QivSingleton<AppstoreHandler> {};
class CrashReporter : public QivSingleton<CrashReporter> {};
