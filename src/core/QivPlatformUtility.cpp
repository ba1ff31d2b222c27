/*
 * Asks the phone service whether a package is installed and takes a std::runtime_error from that
 * query as a no, with a line in the log.
 */
#include "core/QivPlatformUtility.h"

#include <stdexcept>

#include "services/Phone.h"
#include "services/Services.h"

bool QivPlatformUtility::IsPackageInstalled(const std::string& packageName) {
  const auto phone = Service<Phone>::Get();
  try {
    return phone->HasPackageInfo(packageName);
  } catch (const std::runtime_error& error) {
    Log::Message("Package " + packageName + " is not installed: " + error.what());
    return false;
  }
}
