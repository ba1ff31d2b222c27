/*
 * Does the arithmetic, the calendar and the text forms of spans and dates, all on a count of 100
 * ns ticks; a date counts from the start of the year 1. Calendar parts are worked out from the
 * ticks when asked for, and TicksOf goes the other way and refuses days that do not exist. Sums
 * stop at the ends of the range instead of overflowing. Scanner reads texts for FromText and
 * FromIsoText, and the codecs turn their empty results into a ReadError. The clock and the zone
 * come from DeviceClock.
 */
#include "engine/culture/DateTime.h"

#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/culture/Culture.h"
#include "engine/culture/DeviceClock.h"

using namespace std::chrono;

namespace {

constexpr sys_days firstDay = year(1) / 1 / 1;
constexpr int64_t largestTicks =
    (sys_days(year(9999) / 12 / 31) - firstDay).count() * TimeSpan::ticksPerDay + TimeSpan::ticksPerDay - 1;

int64_t TicksOf(int y, int m, int d, int hour = 0, int minute = 0, int second = 0) {
  const year_month_day day = year(y) / m / d;
  // ok() knows the lengths of months and leap years, so 29 February passes only in a leap year. It
  // does not limit the year to this range.
  if (y < 1 || y > 9999 || !day.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 ||
      second > 59) {
    throw std::out_of_range("there is no such date");
  }
  return (sys_days(day) - firstDay).count() * TimeSpan::ticksPerDay + TimeSpan(hour, minute, second).Ticks();
}

year_month_day CalendarDay(int64_t ticks) { return firstDay + days(ticks / TimeSpan::ticksPerDay); }

bool IsNever(DateTime date) { return date == DateTime::Min() || date == DateTime::Max(); }

// ".5" for half a second, nothing for a whole one.
std::string Fraction(int64_t ticks) {
  const int64_t rest = std::abs(ticks % TimeSpan::ticksPerSecond);
  if (rest == 0) return "";
  char text[16];
  std::snprintf(text, sizeof text, ".%07d", static_cast<int>(rest));
  std::string fraction = text;
  fraction.erase(fraction.find_last_not_of('0') + 1);
  return fraction;
}

// Reads digits and signs one after the other; after the first mismatch nothing fits any more.
class Scanner {
 public:
  explicit Scanner(std::string_view text) : rest(text) {}

  bool Skip(char sign) {
    if (rest.empty() || rest.front() != sign) return false;
    rest.remove_prefix(1);
    return true;
  }
  // good never turns true again, so callers read to the end and ask IsDone once. Skip alone is for
  // signs that may be missing.
  void Expect(char sign) { good = Skip(sign) && good; }
  // Digits beyond most stay in rest, where the next Expect or IsDone trips over them. Without any
  // digit the number stays 0.
  int64_t Digits(size_t fewest, size_t most) {
    const size_t count = std::min(CountDigits(), most);
    int64_t number = 0;
    std::from_chars(rest.data(), rest.data() + count, number);
    good = good && count >= fewest;
    rest.remove_prefix(count);
    return number;
  }
  // What follows a point, in ticks; more than seven digits are cut off.
  int64_t FractionOfSecond() {
    if (!Skip('.')) return 0;
    // Counted before Digits takes them away: .5 reads 5 and is multiplied by 10 six times to
    // 5,000,000 ticks.
    const size_t count = CountDigits();
    int64_t ticks = Digits(1, 7);
    for (size_t digit = count; digit < 7; digit++) ticks *= 10;
    if (count > 7) rest.remove_prefix(count - 7);
    return ticks;
  }
  size_t CountDigits() const { return std::min(rest.find_first_not_of("0123456789"), rest.size()); }
  char Next() const { return rest.empty() ? '\0' : rest.front(); }
  bool IsDone() const { return good && rest.empty(); }

 private:
  std::string_view rest;
  bool good = true;
};

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
  const double exact = seconds * static_cast<double>(ticksPerSecond);
  if (std::isnan(exact)) throw std::out_of_range("a time span of no number");
  // INT64_MAX is about 9.22e18, and llround has no defined result beyond it, so longer spans and
  // infinity stop at the ends.
  if (std::abs(exact) >= 9.2e18) return TimeSpan(exact < 0 ? INT64_MIN : INT64_MAX);
  return TimeSpan(std::llround(exact));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  int64_t sum;
  if (__builtin_add_overflow(ticks, other.ticks, &sum)) sum = ticks < 0 ? INT64_MIN : INT64_MAX;
  return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  int64_t difference;
  // Zero counts as positive: 0 less INT64_MIN stops at INT64_MAX, which is what the unary minus
  // relies on.
  if (__builtin_sub_overflow(ticks, other.ticks, &difference)) difference = ticks < 0 ? INT64_MIN : INT64_MAX;
  return TimeSpan(difference);
}

std::string TimeSpan::ToText() const {
  char text[64];
  // The parts of a negative span are negative or 0, and the one minus in front speaks for them
  // all.
  const auto part = [](int value) { return std::abs(value); };
  std::string result = ticks < 0 ? "-" : "";
  if (Days() != 0) result += std::to_string(part(Days())) + ".";
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", part(Hours()), part(Minutes()), part(Seconds()));
  return result + text + Fraction(ticks);
}

std::optional<TimeSpan> TimeSpan::FromText(std::string_view text) {
  Scanner scan(text);
  const bool negative = scan.Skip('-');
  int64_t days = 0;
  int64_t hours = scan.Digits(1, 8);
  // The first number is taken for hours until a point follows: "1.02:00:00" is 1 day and 2 hours.
  if (scan.Skip('.')) {
    days = hours;
    hours = scan.Digits(2, 2);
  }
  scan.Expect(':');
  const int64_t minutes = scan.Digits(2, 2);
  scan.Expect(':');
  const int64_t seconds = scan.Digits(2, 2);
  const int64_t fraction = scan.FractionOfSecond();
  // The limit on days is the most that fits into 64 bits of ticks, so the product below cannot
  // overflow.
  if (!scan.IsDone() || days > 10'675'199 || hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;
  // Built up from below zero, where there is room for one tick more.
  const TimeSpan below = TimeSpan(-days * ticksPerDay) - TimeSpan(hours, minutes, seconds) - TimeSpan(fraction);
  return negative ? below : -below;
}

DateTime::DateTime(int64_t ticks, DateKind kind) : ticks(ticks), kind(kind) {
  // The calendar functions rely on this range; code that computes ticks has to clamp them before
  // it comes here.
  if (ticks < 0 || ticks > largestTicks) throw std::out_of_range("no date has " + std::to_string(ticks) + " ticks");
}

DateTime::DateTime(int year, int month, int day, DateKind kind) : ticks(TicksOf(year, month, day)), kind(kind) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : ticks(TicksOf(year, month, day, hour, minute, second)), kind(kind) {}

DateTime DateTime::Max() { return DateTime(largestTicks); }

DateTime DateTime::UtcNow() { return DeviceClock::UtcNow(); }
DateTime DateTime::Now() { return UtcNow().ToLocal(); }

int DateTime::Year() const { return static_cast<int>(CalendarDay(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(ticks).day())); }
Weekday DateTime::DayOfWeek() const {
  return static_cast<Weekday>((ticks / TimeSpan::ticksPerDay + 1) % 7);  // the first day was a Monday
}

int DateTime::DaysInMonth(int y, int m) {
  if (y < 1 || y > 9999 || m < 1 || m > 12) throw std::out_of_range("there is no such month");
  return static_cast<int>(static_cast<unsigned>((year(y) / m / last).day()));
}

DateTime DateTime::operator+(TimeSpan span) const {
  const int64_t sum = (TimeSpan(ticks) + span).Ticks();
  // There are two stops: the sum stays within 64 bits, then within the dates, so adding never
  // makes the constructor throw.
  return DateTime(std::clamp<int64_t>(sum, 0, largestTicks), kind);
}

DateTime DateTime::AddMonths(int count) const {
  // Months are counted from the year 0: January of the year 1 is 12 and December 9999 is 119,999,
  // hence the two limits.
  const int64_t month = Year() * int64_t{12} + Month() - 1 + count;
  if (month < 12) return Min().WithKind(kind);
  if (month >= 120'000) return Max().WithKind(kind);
  const int y = static_cast<int>(month / 12);
  const int m = static_cast<int>(month % 12) + 1;
  // 31 January and one month give 28 or 29 February. The constructor starts at midnight, so the
  // time of day is added back.
  return DateTime(y, m, std::min(Day(), DaysInMonth(y, m)), kind) + TimeOfDay();
}

DateTime DateTime::ToUtc() const {
  if (kind == DateKind::Utc) return *this;
  // A shifted "never" would be an ordinary moment, such as Max less one hour, so it changes only
  // its kind.
  return (IsNever(*this) ? *this : *this - DeviceClock::ZoneOffset(*this)).WithKind(DateKind::Utc);
}

DateTime DateTime::ToLocal() const {
  if (kind == DateKind::Local) return *this;
  const DateTime utc = WithKind(DateKind::Utc);
  return (IsNever(utc) ? utc : utc + DeviceClock::ZoneOffset(utc)).WithKind(DateKind::Local);
}

DateTime DateTime::WithKind(DateKind other) const {
  DateTime changed = *this;
  changed.kind = other;
  return changed;
}

std::string DateTime::ToText() const { return Culture::Device().DateText(*this); }

std::string DateTime::ToText(std::string_view pattern) const {
  std::string text;
  const auto number = [&](int value, size_t digits) {
    const std::string written = std::to_string(value);
    // The min keeps the subtraction from wrapping below zero when the number is longer than the
    // letters ask: 2024 for a single y stands in full.
    text.append(digits - std::min(digits, written.size()), '0') += written;
  };
  while (!pattern.empty()) {
    const char sign = pattern.front();
    const size_t count = std::min(pattern.find_first_not_of(sign), pattern.size());
    pattern.remove_prefix(count);
    switch (sign) {
      case 'y':
        number(count == 2 ? Year() % 100 : Year(), count);
        break;
      case 'M':
        number(Month(), count);
        break;
      case 'd':
        number(Day(), count);
        break;
      case 'H':
        number(Hour(), count);
        break;
      case 'h':
        // Midnight and noon are both 12: hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 % 12
        // + 1 = 1.
        number((Hour() + 11) % 12 + 1, count);
        break;
      case 'm':
        number(Minute(), count);
        break;
      case 's':
        number(Second(), count);
        break;
      case 'f':
        number(Millisecond(), count);
        break;
      case 't':
        text += Hour() < 12 ? "AM" : "PM";
        break;
      default:
        text.append(count, sign);
    }
  }
  return text;
}

std::string DateTime::ToIsoText() const {
  std::string text = ToText("yyyy-MM-ddTHH:mm:ss") + Fraction(ticks);
  if (kind == DateKind::Utc) return text + "Z";
  if (kind == DateKind::Unspecified) return text;
  const TimeSpan offset = DeviceClock::ZoneOffset(*this);
  char zone[16];
  // The sign is read from the whole offset, as the hours of a zone half an hour behind UTC are 0.
  std::snprintf(zone, sizeof zone, "%c%02d:%02d", offset < TimeSpan() ? '-' : '+', std::abs(offset.Hours()),
                std::abs(offset.Minutes()));
  return text + zone;
}

std::optional<DateTime> DateTime::FromIsoText(std::string_view text) {
  Scanner scan(text);
  const auto part = [&](size_t digits) { return static_cast<int>(scan.Digits(digits, digits)); };
  const int y = part(4);
  scan.Expect('-');
  const int m = part(2);
  scan.Expect('-');
  const int d = part(2);
  int hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  if (scan.Skip('T') || scan.Skip(' ')) {
    hour = part(2);
    scan.Expect(':');
    minute = part(2);
    if (scan.Skip(':')) {
      second = part(2);
      fraction = scan.FractionOfSecond();
    }
  }
  DateKind kind = DateKind::Unspecified;
  TimeSpan offset;
  if (scan.Skip('Z')) {
    kind = DateKind::Utc;
  } else if (scan.Next() == '+' || scan.Next() == '-') {
    kind = DateKind::Local;
    // The sign goes to both parts: -03:30 is -3 hours and -30 minutes. The colon may be missing,
    // as in -0330.
    const int sign = scan.Skip('-') ? -1 : 1;
    scan.Skip('+');
    const int hours = part(2);
    scan.Skip(':');
    offset = TimeSpan(sign * hours, sign * part(2), 0);
  }
  // Wrong writing ends here; a day or an hour that does not exist shows only in the constructor,
  // whose throw becomes the same empty result.
  if (!scan.IsDone()) return std::nullopt;
  try {
    const DateTime date = DateTime(y, m, d, hour, minute, second, kind) + TimeSpan(fraction);
    // A date that this device has written comes back as it was, "never" and the doubled hour of autumn too.
    if (kind != DateKind::Local || IsNever(date) || offset == DeviceClock::ZoneOffset(date)) return date;
    // With another offset the text is brought to UTC and from there to this device's clock:
    // 12:00+02:00 is 10:00 UTC.
    return (date - offset).WithKind(DateKind::Utc).ToLocal();
  } catch (std::out_of_range&) {
    return std::nullopt;
  }
}

void Codec<TimeSpan>::Read(TimeSpan& span, const Json& from, ReadScope&) {
  const auto read = TimeSpan::FromText(from.AsText());
  if (!read) throw ReadError("\"" + from.AsText() + "\" is not a time span");
  // Set only after the text was read, so a ReadError leaves the target as it was.
  span = *read;
}

void Codec<DateTime>::Read(DateTime& date, const Json& from, ReadScope&) {
  const auto read = DateTime::FromIsoText(from.AsText());
  if (!read) throw ReadError("\"" + from.AsText() + "\" is not a date");
  date = *read;
}
