/*
 * Sends one datagram and waits for one answer on a thread of its own, while the game asks
 * UdpRequest how it stands. Exchange does the blocking work and throws on failure; Run turns that
 * into the packet's error and has the main thread set isOver. UdpExchange watches the time as well
 * and gives up by itself when the game's clock passes the due time.
 */
#include "engine/net/Udp.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cmath>
#include <cstring>
#include <stdexcept>
#include <thread>

#include "engine/base/Threads.h"
#include "engine/net/Url.h"
#include "engine/world/Time.h"

namespace {

struct Packet {
  std::string host = {};
  int port = 0;
  std::string bytes = {};
  double timeOut = 0;

  // Filled by the thread, and for the game to read only once isOver is set there.
  std::string answer = {};
  std::string error = {};
  bool isOver = false;
};

class Socket {
 public:
  Socket() : handle(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {}
  ~Socket() { close(handle); }
  Socket(const Socket&) = delete;
  const int handle;
};

// Must directly follow the system call it judges, because it reads errno.
void Check(bool worked) {
  if (worked) return;
  const bool isLate = errno == EAGAIN || errno == EWOULDBLOCK;
  throw std::runtime_error(isLate ? "The server did not answer in time." : std::strerror(errno));
}

std::string Exchange(const Packet& packet) {
  addrinfo wanted{};
  wanted.ai_family = AF_INET;
  wanted.ai_socktype = SOCK_DGRAM;
  addrinfo* found = nullptr;
  if (getaddrinfo(packet.host.c_str(), std::to_string(packet.port).c_str(), &wanted, &found) != 0) {
    throw std::runtime_error("Could not resolve host: " + packet.host);
  }
  // Frees the addresses also when a later step throws.
  const std::unique_ptr<addrinfo, void (*)(addrinfo*)> address(found, freeaddrinfo);
  const Socket socket;
  timeval longest{};
  // A time-out of 2.5 gives 2 seconds and 500,000 microseconds.
  longest.tv_sec = static_cast<time_t>(packet.timeOut);
  longest.tv_usec = static_cast<suseconds_t>(std::fmod(packet.timeOut, 1) * 1e6);
  setsockopt(socket.handle, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
  setsockopt(socket.handle, SOL_SOCKET, SO_SNDTIMEO, &longest, sizeof longest);
  Check(connect(socket.handle, address->ai_addr, address->ai_addrlen) == 0);  // then only this server can answer
  Check(send(socket.handle, packet.bytes.data(), packet.bytes.size(), 0) >= 0);
  // Longer than the largest UDP payload over IPv4, 65,507 bytes, so no answer is cut off.
  std::string answer(65536, '\0');
  const ssize_t length = recv(socket.handle, answer.data(), answer.size(), 0);
  Check(length >= 0);
  answer.resize(static_cast<size_t>(length));
  return answer;
}

void Run(std::shared_ptr<Packet> packet, int errand) {
  try {
    packet->answer = Exchange(*packet);
  } catch (const std::exception& error) {
    packet->error = error.what();
  }
  // Comes before the errand ends, so that the result is already queued by then.
  Threads::OnMain([packet = std::move(packet)] { packet->isOver = true; });
  Threads::EndErrand(errand);
}

}  // namespace

namespace engine {

class UdpExchange {
 public:
  explicit UdpExchange(Packet asked)
      : packet(std::make_shared<Packet>(std::move(asked))), due(Time::Real() + packet->timeOut) {
    // On a thread that nobody waits for: a name look-up can take long, and the game ends without it.
    const int errand = Url::IsThisMachine(packet->host) ? Threads::BeginErrand() : 0;
    std::thread(Run, packet, errand).detach();
  }

  // None until the exchange is over. The game's own clock counts the time, so that a test can let it run out.
  const Packet& Ended() {
    if (!packet->isOver && Time::Real() >= due) {
      // The thread may still be writing to the old packet, so that one is left to it and a new one
      // takes its place. A late answer then goes unseen.
      packet = std::make_shared<Packet>();
      packet->error = "The server did not answer in time.";
      packet->isOver = true;
    }
    // Not over and with empty strings, so callers can ask at any time. Once a packet is over it is
    // not replaced again, and references to its texts hold as long as this object.
    static const Packet none;
    return packet->isOver ? *packet : none;
  }

 private:
  // Shared with the thread, so either side may let go first.
  std::shared_ptr<Packet> packet;
  const double due;
};

}  // namespace engine

UdpRequest::UdpRequest(std::string host, int port, std::string packet, double timeOut)
    : exchange(std::make_shared<engine::UdpExchange>(Packet{std::move(host), port, std::move(packet), timeOut})) {}

// Whichever of these three is called first after the due time makes the exchange fail.
bool UdpRequest::IsDone() const { return exchange->Ended().isOver; }
const std::string& UdpRequest::Answer() const { return exchange->Ended().answer; }
const std::string& UdpRequest::Error() const { return exchange->Ended().error; }
