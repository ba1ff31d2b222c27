#include "engine/culture/DeviceClock.h"

#include <atomic>
#include <chrono>
#include <ctime>

#include "engine/base/ProcessState.h"

namespace {

constexpr int64_t epoch = 719'162 * TimeSpan::ticksPerDay;  // 1970

struct Clock {
  std::atomic<bool> byHand = false;
  std::atomic<bool> still = false;
  std::atomic<int64_t> zone = 0;
  std::atomic<int64_t> last = 0;  // by hand: what the next read gives; else what the last one gave
};

Static<Clock> device;

int64_t MachineTicks() {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::ticksPerSecond>>;
  return epoch + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// The machine can be quicker than a tick; its owner can also set it back, and that must show.
int64_t NextMachineTicks() {
  constexpr int64_t aMoment = TimeSpan::ticksPerSecond / 1000;
  int64_t last = device->last;
  int64_t next;
  do {
    next = MachineTicks();
    if (next <= last && last - next < aMoment) next = last + 1;
  } while (!device->last.compare_exchange_weak(last, next));
  return next;
}

TimeSpan MachineOffset(int64_t utcTicks) {
  const std::time_t seconds = (utcTicks - epoch) / TimeSpan::ticksPerSecond;
  std::tm local{};
  localtime_r(&seconds, &local);
  return TimeSpan(0, local.tm_gmtoff / 60, 0);  // old local times had odd seconds
}

}  // namespace

DateTime DeviceClock::UtcNow() {
  if (!device->byHand) return DateTime(NextMachineTicks(), DateKind::Utc);
  return DateTime(device->still ? device->last.load() : device->last++, DateKind::Utc);
}

TimeSpan DeviceClock::ZoneOffset(DateTime date) {
  if (device->byHand) return TimeSpan(device->zone);
  const TimeSpan offset = MachineOffset(date.Ticks());
  return date.Kind() == DateKind::Utc ? offset : MachineOffset(date.Ticks() - offset.Ticks());
}

void DeviceClock::DriveByHand() {
  if (!device->byHand.exchange(true)) device->last = DateTime(2024, 1, 1, 12, 0, 0).Ticks();
}

void DeviceClock::Set(DateTime now) {
  DriveByHand();
  device->last = now.ToUtc().Ticks();
}

void DeviceClock::Move(TimeSpan by) {
  DriveByHand();
  device->last += by.Ticks();
}

void DeviceClock::SetZone(TimeSpan offset) {
  DriveByHand();
  device->zone = offset.Ticks();
}

void DeviceClock::HoldStill(bool still) {
  DriveByHand();
  device->still = still;
}

void DeviceClock::Advance(double real) {
  if (!device->byHand) return tzset();  // its owner may have travelled since the start
  if (!device->still) Move(TimeSpan::FromSeconds(real));
}
