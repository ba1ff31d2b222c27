/*
 * Exceptions are reported only off the Amazon runtime and once both readiness flags are set.
 */
#include "core/QivFire.h"

#include "core/QivLibSetting.h"

bool QivFire::IsEnabled() { return !QivLibSetting::IsAmazonRuntime() && IsReady(); }
