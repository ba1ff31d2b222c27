/*
 * Answers with the kind given to Set, if there is one; setting none brings back the look at the
 * system. Otherwise a hand-driven run has a local network, and other runs go through the
 * interfaces anew with each call.
 */
#include "engine/net/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "engine/app/App.h"
#include "engine/base/ProcessState.h"

namespace {

Static<std::optional<NetworkKind>> chosen;

bool IsConnected() {
  ifaddrs* list = nullptr;
  if (getifaddrs(&list) != 0) return false;
  bool isConnected = false;
  for (const ifaddrs* one = list; one; one = one->ifa_next) {
    const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    // An entry without an address has a null pointer here, so that is tested first.
    const bool hasAddress =
        one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
    isConnected = isConnected || (isUp && hasAddress);
  }
  freeifaddrs(list);
  return isConnected;
}

}  // namespace

NetworkKind Reachability::Get() {
  if (*chosen) return **chosen;
  return App::Options().handDriven || IsConnected() ? NetworkKind::LocalNetwork : NetworkKind::None;
}

void Reachability::Set(std::optional<NetworkKind> kind) { *chosen = kind; }
