/*
 * Answers NTP requests over UDP on the loopback address. The constructor binds a socket and starts
 * the thread, which answers in Run until the destructor shuts the socket down.
 */
#include "services/time/LocalTimePool.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

LocalTimePool::LocalTimePool(std::function<DateTime()> clock)
    : clock(std::move(clock)), handle(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {
  // The port stays 0, so the system picks a free one, and getsockname tells which.
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* general = reinterpret_cast<sockaddr*>(&address);
  if (bind(handle, general, size) != 0 || getsockname(handle, general, &size) != 0) {
    // The destructor doesn't run when the constructor throws, so the socket is closed here.
    close(handle);
    throw std::runtime_error("The local time pool cannot open.");
  }
  port = ntohs(address.sin_port);
  thread = std::thread([this] { Run(); });
}

LocalTimePool::~LocalTimePool() {
  shutdown(handle, SHUT_RDWR);  // wakes the thread
  // Joined before the close, so that the thread can't use a handle that is already given back.
  thread.join();
  close(handle);
}

void LocalTimePool::Run() const {
  const DateTime start(1900, 1, 1, DateKind::Utc);
  std::string packet(48, '\0');
  sockaddr from{};
  socklen_t size = sizeof from;
  while (recvfrom(handle, packet.data(), packet.size(), 0, &from, &size) > 0) {
    const int64_t ticks = (clock() - start).Ticks();
    const auto seconds = static_cast<uint64_t>(ticks / TimeSpan::ticksPerSecond);
    const auto rest = static_cast<uint64_t>(ticks % TimeSpan::ticksPerSecond);
    // Seconds since 1900 in the upper 32 bits, the fraction in the lower: half a second gives
    // 0x80000000.
    const uint64_t stamp = seconds << 32 | (rest << 32) / static_cast<uint64_t>(TimeSpan::ticksPerSecond);
    packet.assign(48, '\0');
    packet[0] = static_cast<char>(isLost ? 0xDC : 0x1C);  // an answer of version 3
    packet[1] = isLost ? 0 : 2;                           // steps from a true clock
    // The transmit time, highest byte first.
    for (size_t i = 0; i < 8; i++) packet[40 + i] = static_cast<char>(stamp >> (56 - 8 * i));
    sendto(handle, packet.data(), packet.size(), 0, &from, size);
    // recvfrom overwrites the size, so it is set again for the next sender.
    size = sizeof from;
  }
}
