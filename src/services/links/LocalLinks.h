#pragma once

#include <set>
#include <string>

#include "services/StandIn.h"
#include "services/links/Links.h"

// A device with a web browser and a mail program, and without a store app. In a window they are those of this machine.
class LocalLinks : public Links, public StandIn {
 public:
  LocalLinks() : StandIn("Links") {}
  void OpenUrl(const std::string& url) override;

  std::set<std::string> schemes = {"https", "http", "mailto"};  // with an app that opens them
};
