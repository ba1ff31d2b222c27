#pragma once

#include <set>

#include "services/StandIn.h"
#include "services/phone/Phone.h"

// A phone whose identifiers are made once and stay, also when the game's data is wiped.
class LocalPhone : public Phone, public StandIn {
 public:
  LocalPhone();
  bool RequestAdvertisingId(std::function<void(const AdvertisingId&)> answer) override;
  std::string AndroidId() override { return kept.androidId; }
  bool HasPackageInfo(const std::string& packageName) override;
  Dictionary<std::string, std::string> LaunchExtras() override { return launchExtras; }

  bool knowsAdvertisingIds = true;
  AdvertisingId advertising;
  std::set<std::string> packages;  // the other apps on the phone
  Dictionary<std::string, std::string> launchExtras;

 private:
  struct Kept {
    std::string advertisingId;
    std::string androidId;
    static void Describe(Members<Kept>& members);
  };
  Kept kept;
};
