#include "core/time/TimePoolRequest.h"

#include "core/time/QivUnbiasedTime.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

namespace {

constexpr size_t packetSize = 48;
constexpr double queryTimeOut = 5;

UdpRequest Ask(const WebServers::Pool& pool) {
  std::string packet(packetSize, '\0');
  packet[0] = 0x1B;  // a client's question of version 3
  return {pool.host, pool.port, packet, queryTimeOut};
}

// When the server sent its answer: seconds since 1900 and a fraction, 32 bits each.
DateTime SentAt(const std::string& packet) {
  const auto number = [&](size_t from) {
    uint32_t value = 0;
    for (size_t i = from; i < from + 4; i++) value = value << 8 | static_cast<uint8_t>(packet.at(i));
    return value;
  };
  const double milliseconds = number(40) * 1000.0 + number(44) * 1000.0 / 0x1p32;
  return DateTime(1900, 1, 1, DateKind::Utc) + TimeSpan::FromMilliseconds(milliseconds);
}

// A server that has lost the time says so, and answers all the same.
bool KnowsTime(const std::string& packet) {
  constexpr int isLost = 3, mostSteps = 15;
  const int warning = static_cast<uint8_t>(packet.at(0)) >> 6, stepsFromSource = static_cast<uint8_t>(packet.at(1));
  return warning != isLost && stepsFromSource >= 1 && stepsFromSource <= mostSteps;
}

}  // namespace

TimePoolRequest::TimePoolRequest() : request(Ask(Service<WebServers>::Get()->TimePool())) {}

std::optional<DateTime> TimePoolRequest::Date() const {
  if (!request.Error().empty() || request.Answer().size() < packetSize) return std::nullopt;
  if (!KnowsTime(request.Answer())) return std::nullopt;
  const DateTime sent = SentAt(request.Answer());
  if (sent <= QivUnbiasedTime::MIN_DATE_TIME || sent >= QivUnbiasedTime::MAX_DATE_TIME) return std::nullopt;
  return sent;
}
