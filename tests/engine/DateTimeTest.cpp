/*
 * Checks dates, time spans and the clock that gives the current time. Dates count ticks of 100
 * nanoseconds and carry a kind, which decides how they are written and converted between zones.
 * The DateTimeTest cases run in a hand-driven app, where the clock moves only by reads, steps and
 * calls to DeviceClock. The last test starts no app and uses the zone and clock of the machine.
 */
#include "engine/culture/DateTime.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/culture/Culture.h"
#include "engine/culture/DeviceClock.h"
#include "engine/records/Records.h"

namespace {

class DateTimeTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({.handDriven = true}); }
  void TearDown() override { App::Quit(); }
};

TEST_F(DateTimeTest, KnowsTheCalendar) {
  const DateTime leapDay(2024, 2, 29, 23, 30, 5);
  EXPECT_EQ(leapDay.DayOfWeek(), Weekday::Thursday);
  // The day is cut to the length of the month it lands in, here from 29 to 28.
  EXPECT_EQ(leapDay.AddMonths(12), DateTime(2025, 2, 28, 23, 30, 5));
  EXPECT_EQ(DateTime(2023, 12, 31).AddMonths(2), DateTime(2024, 2, 29));
  // Half an hour leads to 00:00:05 on March 1, and five seconds less to midnight.
  EXPECT_EQ(leapDay.AddHours(0.5).AddSeconds(-5), DateTime(2024, 3, 1));
  EXPECT_EQ(leapDay.Date(), DateTime(2024, 2, 29));
  // 1900 is divisible by 100 but not by 400, so it is no leap year.
  EXPECT_EQ(DateTime::DaysInMonth(1900, 2), 28);
  EXPECT_EQ(DateTime::Min().DayOfWeek(), Weekday::Monday);
  // Ticks count from the first day of year 1: 730119 days of 864000000000 ticks each.
  EXPECT_EQ(DateTime(2000, 1, 1).Ticks(), 630822816000000000);
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  EXPECT_THROW(DateTime(-1), std::out_of_range);
}

TEST_F(DateTimeTest, NeverStaysNever) {
  DeviceClock::SetZone(TimeSpan(-5, 0, 0));
  const DateTime now = DateTime::UtcNow();
  // The two ends of the range stand for "never", so a zone must not shift them. With five hours
  // taken off, Min would otherwise leave the range.
  for (const DateTime never : {DateTime::Min(), DateTime::Max()}) {
    for (const DateKind kind : {DateKind::Unspecified, DateKind::Utc, DateKind::Local}) {
      const DateTime date = never.WithKind(kind);
      EXPECT_EQ(Records::FromText<DateTime>(Records::ToText(date)), never);
      EXPECT_EQ(date.ToLocal(), never);
      EXPECT_EQ(date.ToUtc(), never);
    }
    // The way there and back has to be exact to the tick, even over the longest spans.
    EXPECT_EQ(now - (now - never), never);
  }
  // Arithmetic stops at the ends of the range instead of throwing or wrapping.
  EXPECT_EQ(DateTime::Min() - TimeSpan(1, 0, 0), DateTime::Min());
  EXPECT_EQ(DateTime::Max().AddMonths(1), DateTime::Max());
}

TEST_F(DateTimeTest, WritesAndReadsIsoTexts) {
  DeviceClock::SetZone(TimeSpan(2, 0, 0));
  const DateTime noon(2024, 3, 7, 12, 0, 0);
  // The kind picks the ending: nothing, Z, or the offset of the zone. Zeros at the end of the
  // fraction are dropped, so 5000000 ticks are written as .5.
  const struct {
    DateTime date;
    std::string text;
  } cases[] = {
      {noon, "2024-03-07T12:00:00"},
      {(noon + TimeSpan(1)).WithKind(DateKind::Utc), "2024-03-07T12:00:00.0000001Z"},
      {(noon + TimeSpan(5'000'000)).WithKind(DateKind::Local), "2024-03-07T12:00:00.5+02:00"},
  };
  for (const auto& [date, text] : cases) {
    EXPECT_EQ(date.ToIsoText(), text);
    const auto read = DateTime::FromIsoText(text);
    // Leaves the test when nothing was read, since the next lines look into the value.
    ASSERT_TRUE(read) << text;
    EXPECT_EQ(read->Ticks(), date.Ticks()) << text;
    // Compared apart from the ticks, so that the right time with the wrong kind fails too.
    EXPECT_EQ(read->Kind(), date.Kind()) << text;
  }
  // Written in another zone, shown by this device's clock.
  EXPECT_EQ(DateTime::FromIsoText("2024-03-07T12:00:00-05:00"), noon.AddHours(7));
  EXPECT_EQ(DateTime::FromIsoText("2024-03-07"), noon.Date());
  for (const char* broken : {"", "yesterday", "2024-13-01T00:00:00", "2024-03-07T12:00:00X", "2024-03-07T25:00:00Z"}) {
    EXPECT_FALSE(DateTime::FromIsoText(broken)) << broken;
  }
}

TEST_F(DateTimeTest, WritesTheOtherForms) {
  const DateTime date(2024, 3, 7, 14, 5, 9);
  EXPECT_EQ(date.ToText("yyyy-MM-ddTHH:mm:ss"), "2024-03-07T14:05:09");
  EXPECT_EQ(date.ToText("yyMMddHHmmss"), "240307140509");
  EXPECT_EQ(date.ToText("hh:mm:ss tt"), "02:05:09 PM");
  // Without a form the text follows the device culture, so it changes after SetDevice below, while
  // the free culture keeps its own.
  EXPECT_EQ(date.ToText(), "3/7/2024 2:05:09 PM");
  EXPECT_EQ(Culture::Device().ShortDate(date), "3/7/2024");
  Culture::SetDevice("de-DE");
  EXPECT_EQ(date.ToText(), "7.3.2024 14:05:09");
  EXPECT_EQ(Culture::Free().DateText(date), "03/07/2024 14:05:09");
}

TEST_F(DateTimeTest, SpansHavePartsTotalsAndTexts) {
  const TimeSpan span = TimeSpan::FromDays(3) + TimeSpan(23, 59, 59);
  EXPECT_EQ(span.Days(), 3);
  EXPECT_EQ(span.Hours(), 23);
  // The total is just under 96 hours, and the cast cuts off the fraction.
  EXPECT_EQ(static_cast<int>(span.TotalHours()), 95);
  // Parts carry the sign of the whole: -90 seconds are -1 minute and -30 seconds.
  EXPECT_EQ(TimeSpan::FromSeconds(-90).Seconds(), -30);
  const struct {
    TimeSpan span;
    std::string text;
  } cases[] = {
      {TimeSpan(), "00:00:00"},
      {span, "3.23:59:59"},
      {TimeSpan::FromSeconds(-1.5), "-00:00:01.5"},
      {TimeSpan(INT64_MIN), "-10675199.02:48:05.4775808"},
      {TimeSpan(INT64_MAX), "10675199.02:48:05.4775807"},
  };
  // The smallest span has no positive counterpart in 64 bits, so neither writing nor reading may
  // simply negate it.
  for (const auto& [value, text] : cases) {
    EXPECT_EQ(value.ToText(), text);
    EXPECT_EQ(TimeSpan::FromText(text), value) << text;
  }
  // Hours end at 23, since more belongs in the day part, and each part needs two digits.
  for (const char* broken : {"", "5", "24:00:00", "1:2:3", "00:00:00 "})
    EXPECT_FALSE(TimeSpan::FromText(broken)) << broken;
}

TEST_F(DateTimeTest, TheClockMovesWithReadsStepsAndTheTestsHand) {
  const DateTime noon(2024, 7, 1, 12, 0, 0, DateKind::Utc);
  DeviceClock::Set(noon);
  EXPECT_EQ(DateTime::UtcNow(), noon);
  // Each read moves the clock on by one tick, so two reads differ.
  EXPECT_EQ(DateTime::UtcNow(), noon + TimeSpan(1));
  App::Pause();
  App::Step();
  // Only the reads count here: a step while paused adds no time.
  EXPECT_EQ(DateTime::UtcNow(), noon + TimeSpan(2));
  DeviceClock::Move(TimeSpan(1, 0, 0));
  App::Resume();
  DeviceClock::HoldStill(true);
  App::Step();
  EXPECT_EQ(DateTime::UtcNow(), DateTime::UtcNow());
  DeviceClock::HoldStill(false);
  const DateTime before = DateTime::UtcNow();
  for (int i = 0; i < 60; i++) App::Step();
  EXPECT_NEAR((DateTime::UtcNow() - before).TotalSeconds(), 1, 1e-4);
  DeviceClock::SetZone(TimeSpan(5, 30, 0));
  // Noon, the hour moved by hand and about a second of steps make 13:00 in UTC, which is 18:30 at
  // +05:30.
  EXPECT_EQ(DateTime::Now().Hour(), 18);
  EXPECT_EQ(DateTime::Now().Kind(), DateKind::Local);
}

TEST(DeviceClockTest, TheMachinesZoneSurvivesTheDoubledHourAndAFlight) {
  setenv("TZ", "Europe/Berlin", true);
  tzset();
  const DateTime winter(2024, 1, 1, 12, 0, 0, DateKind::Utc);
  EXPECT_EQ(winter.ToLocal().Hour(), 13);
  EXPECT_EQ(winter.AddMonths(6).ToLocal().Hour(), 14);
  // Goes from midnight to 04:30 in half hours, across the hour that comes twice when Berlin leaves
  // summer time.
  for (int minutes = 0; minutes < 300; minutes += 30) {
    const DateTime date = DateTime(2024, 10, 27, DateKind::Local).AddMinutes(minutes);
    EXPECT_EQ(DateTime::FromIsoText(date.ToIsoText()), date) << date.ToIsoText();
  }
  // Reads must differ even when the machine's clock hasn't moved on between them.
  for (int i = 0; i < 1000; i++) {
    const DateTime first = DateTime::UtcNow();
    EXPECT_LT(first, DateTime::UtcNow());
  }
  setenv("TZ", "Asia/Tokyo", true);
  // No tzset here: advancing by nothing is enough for the clock to take up the new zone.
  DeviceClock::Advance(0);
  EXPECT_EQ(winter.ToLocal().Hour(), 21);
}

}  // namespace
