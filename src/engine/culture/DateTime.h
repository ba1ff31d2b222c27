#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/records/Codec.h"

// A length of time in ticks of 100 ns; it may be negative.
class TimeSpan {
 public:
  static constexpr int64_t ticksPerSecond = 10'000'000;
  static constexpr int64_t ticksPerDay = 86'400 * ticksPerSecond;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks(ticks) {}
  constexpr TimeSpan(int64_t hours, int64_t minutes, int64_t seconds)
      : ticks((hours * 3600 + minutes * 60 + seconds) * ticksPerSecond) {}
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86'400); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromMilliseconds(double milliseconds) { return FromSeconds(milliseconds / 1000); }

  constexpr int64_t Ticks() const { return ticks; }
  // What is left beside the larger units: 26 hours are 1 day and 2 hours. Negative spans have negative parts.
  int Days() const { return static_cast<int>(ticks / ticksPerDay); }
  int Hours() const { return static_cast<int>(ticks / ticksPerSecond / 3600 % 24); }
  int Minutes() const { return static_cast<int>(ticks / ticksPerSecond / 60 % 60); }
  int Seconds() const { return static_cast<int>(ticks / ticksPerSecond % 60); }
  int Milliseconds() const { return static_cast<int>(ticks / 10'000 % 1000); }
  // The whole span in one unit, with fractions.
  double TotalDays() const { return static_cast<double>(ticks) / static_cast<double>(ticksPerDay); }
  double TotalHours() const { return TotalSeconds() / 3600; }
  double TotalMinutes() const { return TotalSeconds() / 60; }
  double TotalSeconds() const { return static_cast<double>(ticks) / static_cast<double>(ticksPerSecond); }
  double TotalMilliseconds() const { return static_cast<double>(ticks) / 10'000; }

  TimeSpan operator-() const { return TimeSpan() - *this; }
  TimeSpan operator+(TimeSpan other) const;  // stops at the longest span that there is
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

  // "[-][days.]hh:mm:ss[.fffffff]"
  std::string ToText() const;
  static std::optional<TimeSpan> FromText(std::string_view text);

 private:
  int64_t ticks = 0;
};

enum class DateKind { Unspecified, Utc, Local };
enum class Weekday { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A moment from the year 1 to the year 9999 in ticks of 100 ns. The kind says whose clock shows it; dates are compared
// by their ticks alone. The smallest and the largest date stand for "never": sums stop there.
class DateTime {
 public:
  constexpr DateTime() = default;
  // Throws std::out_of_range for ticks and calendar days that no date has.
  explicit DateTime(int64_t ticks, DateKind kind = DateKind::Unspecified);
  DateTime(int year, int month, int day, DateKind kind = DateKind::Unspecified);
  DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind = DateKind::Unspecified);
  static DateTime Min() { return {}; }
  static DateTime Max();

  // The device's clock; see DeviceClock.
  static DateTime UtcNow();
  static DateTime Now();

  constexpr int64_t Ticks() const { return ticks; }
  constexpr DateKind Kind() const { return kind; }
  int Year() const;
  int Month() const;
  int Day() const;
  Weekday DayOfWeek() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Millisecond() const { return TimeOfDay().Milliseconds(); }
  DateTime Date() const { return *this - TimeOfDay(); }  // the day's first moment
  TimeSpan TimeOfDay() const { return TimeSpan(ticks % TimeSpan::ticksPerDay); }
  static int DaysInMonth(int year, int month);

  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
  TimeSpan operator-(DateTime other) const { return TimeSpan(ticks - other.ticks); }
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  // The same day of another month, or that month's last day.
  DateTime AddMonths(int months) const;

  // Converted by the device's time zone. A date of no kind is taken for one of the other clock.
  DateTime ToUtc() const;
  DateTime ToLocal() const;
  DateTime WithKind(DateKind other) const;

  constexpr bool operator==(const DateTime& other) const { return ticks == other.ticks; }
  constexpr auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }

  // As the device's owner writes date and time.
  std::string ToText() const;
  // yyyy yy MM dd HH hh mm ss fff tt (AM or PM); all else stands as it is: "yyyy-MM-ddTHH:mm:ss" is the sortable form.
  std::string ToText(std::string_view pattern) const;
  // ISO 8601 as in records: up to seven digits of a second, then Z, the zone's offset or nothing, by kind.
  std::string ToIsoText() const;
  static std::optional<DateTime> FromIsoText(std::string_view text);

 private:
  int64_t ticks = 0;
  DateKind kind = DateKind::Unspecified;
};

template <>
struct Codec<TimeSpan> {
  static void Write(TimeSpan span, Json& to, const WriteRules&) { to = span.ToText(); }
  static void Read(TimeSpan& span, const Json& from, ReadScope&);
};

template <>
struct Codec<DateTime> {
  static void Write(DateTime date, Json& to, const WriteRules&) { to = date.ToIsoText(); }
  static void Read(DateTime& date, const Json& from, ReadScope&);
};
