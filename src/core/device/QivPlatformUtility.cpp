/*
 * Asks the phone service about a package and turns a std::runtime_error from it into a logged
 * "no", so callers need no handler for that.
 */
#include "core/device/QivPlatformUtility.h"

#include <stdexcept>

#include "services/Services.h"
#include "services/phone/Phone.h"

bool QivPlatformUtility::IsPackageInstalled(const std::string& packageName) {
  const auto phone = Service<Phone>::Get();
  try {
    return phone->HasPackageInfo(packageName);
  } catch (const std::runtime_error& error) {
    Log::Message("Package " + packageName + " is not installed: " + error.what());
    return false;
  }
}
