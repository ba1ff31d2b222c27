#pragma once

#include <optional>
#include <string>

#include "monetization/ads/AdPlacement.h"

// Through which adapter the last answer for one format of ads came, and so through which network.
class AdAdapter {
 public:
  // An answer that names none changes nothing.
  void CacheAdapterName(const std::optional<std::string>& className);
  AdNetwork GetAdNetwork() const;
  std::string NetworkName() const;

 private:
  std::string lastAdapterClassName;  // in lower case
};
