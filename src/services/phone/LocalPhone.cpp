/*
 * Plays the phone with identifiers that the constructor recalls, or makes and remembers when there
 * are none yet. The answer about the advertising identifier goes through Begin with a short delay.
 */
#include "services/phone/LocalPhone.h"

#include <stdexcept>

#include "engine/base/Crypto.h"

STAND_IN(Phone, LocalPhone);

void LocalPhone::Kept::Describe(Members<Kept>& members) {
  members("advertisingId", &Kept::advertisingId);
  members("androidId", &Kept::androidId);
}

LocalPhone::LocalPhone() : StandIn("Phone") {
  Recall(kept);
  // An empty androidId means that nothing was recalled, so both are made together; 8 random bytes
  // give 16 hex digits.
  if (kept.androidId.empty()) {
    kept = {Crypto::UniqueId(), Crypto::Hex(Crypto::RandomBytes(8))};
    Remember(kept);
  }
  advertising = {kept.advertisingId, true, {}};
}

bool LocalPhone::RequestAdvertisingId(std::function<void(const AdvertisingId&)> answer) {
  Record("RequestAdvertisingId");
  if (!knowsAdvertisingIds) return false;
  // `advertising` is read when this runs, so a change made in the meantime reaches the answer.
  Begin("RequestAdvertisingId", 0.1, [=, this] { answer(advertising); });
  return true;
}

bool LocalPhone::HasPackageInfo(const std::string& packageName) {
  Record("HasPackageInfo", packageName);
  if (!packages.contains(packageName)) throw std::runtime_error("there is no such package");
  return true;
}
