#pragma once

#include <memory>
#include <string>

namespace engine {

class UdpExchange;

}  // namespace engine

// One packet to a server and its answer, over IPv4. It runs beside the game from its construction on and can be
// awaited. When the last copy goes, nobody hears of the answer any more.
class UdpRequest {
 public:
  UdpRequest(std::string host, int port, std::string packet, double timeOut = 5);

  // Turns true at the start of a step.
  bool IsDone() const;
  const std::string& Answer() const;  // empty until there is one
  const std::string& Error() const;   // why there is none, in English

 private:
  std::shared_ptr<engine::UdpExchange> exchange;
};
