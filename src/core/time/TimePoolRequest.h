#pragma once

#include <optional>

#include "engine/culture/DateTime.h"
#include "engine/net/Udp.h"

// Asks a pool of network-time servers for the date, and can be awaited. It needs no certificate, so that it also works
// on a device whose date is so wrong that it trusts no web site.
class TimePoolRequest {
 public:
  TimePoolRequest();

  bool IsDone() const { return request.IsDone(); }
  const std::string& Error() const { return request.Error(); }  // why there was no answer
  // None when nobody can believe the answer.
  std::optional<DateTime> Date() const;

 private:
  UdpRequest request;
};
