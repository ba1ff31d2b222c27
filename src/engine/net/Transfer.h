#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/net/WebRequest.h"

namespace engine {

// What the network's thread and the game share of one exchange. The thread fills it; the game reads it once `isOver`,
// which turns true at the start of a step.
struct Transfer {
  WebCall call;
  std::string authority;  // a file with further certificate authorities

  WebResult result = WebResult::Pending;
  std::string error;
  int status = 0;
  std::string body;
  WebHeaders headers;
  int64_t received = 0;
  int64_t sent = 0;

  bool isOver = false;
  std::atomic<bool> isUnwanted = false;
};

class Network {
 public:
  static void Begin(std::shared_ptr<Transfer> transfer);
  // The other side sees the connection break.
  static void BreakOff(Transfer& transfer);
};

}  // namespace engine
