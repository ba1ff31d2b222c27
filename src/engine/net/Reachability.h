#pragma once

#include <optional>

// How the device is connected, as its system reports it; whether a server answers is another question.
enum class NetworkKind { None, CarrierData, LocalNetwork, Other };

class Reachability {
 public:
  // On the desktop: whether an interface other than the machine's own is up. Runs with hand-driven clocks always have a
  // local network, unless told otherwise.
  static NetworkKind Get();
  static void Set(std::optional<NetworkKind> kind);
};
