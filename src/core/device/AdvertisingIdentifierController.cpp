/*
 * Names the manager's object and reads the leading number of a version text.
 */
#include "core/device/AdvertisingIdentifierController.h"

#include <stdexcept>

#include "engine/base/Strings.h"

void AdvertisingIdentifierController::Init() {
  QivSingleton::Init();
  gameObject->SetName("ATTrackingManager");
}

int AdvertisingIdentifierController::GetVersion(const std::string& version) const {
  // "14.5" gives 14. Without a dot, find returns npos and the whole text is parsed.
  const auto major = ParseWhole(version.substr(0, version.find('.')));
  if (!major) throw std::invalid_argument("\"" + version + "\" is no version");
  return *major;
}
