/*
 * Pins down the small helpers for numbers, texts, dates, lists and random picks by their exact
 * results, rounding and fallbacks included. Random draws and the device's clock are set beforehand
 * where a result depends on them, so the order of calls after Random::Next matters: each pick uses
 * up the next draw. Helpers that fall back on a default often log it, and the tests compare the
 * log as well.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "Driver.h"
#include "config/LevelKinds.h"
#include "core/helpers/QivBetween.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/QivStack.h"
#include "core/helpers/QivStringLib.h"
#include "core/time/Interval.h"
#include "core/time/QivTime.h"
#include "economy/BoostType.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/culture/DeviceClock.h"
#include "engine/world/World.h"
#include "rewards/GiftReward.h"
#include "text/TextStrings.h"

namespace {

class ValuesTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    Log::Clear();
  }
  void TearDown() override { App::Quit(); }

  // Empties the log as it reads, so each check sees just what was logged since the last one.
  static std::string LoggedText() {
    std::string text;
    for (const Log::Line& line : Log::Lines()) text += line.text + "\n";
    Log::Clear();
    return text;
  }
};

TEST_F(ValuesTest, AStackLosesItemsFromItsMiddle) {
  QivStack<std::string> stack;
  EXPECT_EQ(stack.Pop(), "");
  for (const char* item : {"A", "B", "C", "A"}) stack.Push(item);
  // Of two equal items the lower one goes: A, B, C, A becomes B, C, A. An item that is not there
  // changes nothing.
  stack.Remove("A");
  stack.Remove("X");
  stack.Remove("B");
  EXPECT_EQ(stack.Size(), 2);
  EXPECT_EQ(stack.Pop(), "A");
  EXPECT_EQ(stack.Peek(), "C");
  stack.Pop();
  EXPECT_TRUE(stack.IsEmpty());
}

TEST_F(ValuesTest, PicksMakeTheDrawsOfTheirTable) {
  // The lowest draw takes the last argument.
  Random::Next({0, 0.34, 0.9, 0, 0.99, 0.5, 0.4});
  // The draw times the number of arguments, rounded down, names the argument, and 0 stands for the
  // last. With three arguments 0.34 gives 1, the first; with four, 0.99 gives 3, the third.
  EXPECT_EQ(QivRandom::pickRandom(1, 2, 3), 3);
  EXPECT_EQ(QivRandom::pickRandom(1, 2, 3), 1);
  EXPECT_EQ(QivRandom::pickRandom(1, 2, 3), 2);
  EXPECT_EQ(QivRandom::pickRandom(1, 2, 3, 4, 5), 5);
  EXPECT_EQ(QivRandom::pickRandom(1, 2, 3, 4), 3);
  EXPECT_EQ(QivRandom::pickRandom(1, 2), 1);
  EXPECT_EQ(QivRandom::pickRandom(1, 2), 2);

  Random::Next({0.99, 0.99, 0.2});
  // An empty list gives the default value and uses up no draw, so both draws of 0.99 are left for
  // the picks below.
  EXPECT_EQ(QivRandom::pickRandom(List<int>{}), 0);
  EXPECT_EQ(LoggedText(), "pickRandom: passed null\n");
  const List<int> ten = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
  // The second argument limits the pick to the first items: 0.99 * 3 is 2.97, so index 2. A limit
  // of 30 is cut to the 10 items there are.
  EXPECT_EQ(QivRandom::pickRandom(ten, 3), 2);
  EXPECT_EQ(QivRandom::pickRandom(ten, 30), 9);
  // A draw of 0.2 is right at the limit of 20 percent and still counts.
  EXPECT_TRUE(QivRandom::getRandomWeightageBool(20));

  Random::Next({0, 1});
  // The lowest draw gives the lowest value for a negative number too: -10 less a fifth of its size
  // is -12.
  EXPECT_FLOAT_EQ(QivRandom::getRandomDeviation(-10, 0.2f), -12);
  EXPECT_FLOAT_EQ(QivRandom::getRandomDeviation(10, 0.2f), 12);
  // The percentage comes first: -50 and 10 percent of it make -55.
  EXPECT_FLOAT_EQ(QivRandom::AddPercent(10, -50), -55);

  constexpr QivBetween<int, char> limits[] = {{'A', 0, 5}, {'B', 5, 10}};
  // Both ends belong to a range, so 5 fits two of them and the first in the table wins. Past the
  // last range the given default is returned.
  EXPECT_EQ(QivRandom::GetBetween(5, limits, 'C'), 'A');
  EXPECT_EQ(QivRandom::GetBetween(10, limits, 'C'), 'B');
  EXPECT_EQ(QivRandom::GetBetween(11, limits, 'C'), 'C');
}

TEST_F(ValuesTest, NumbersAreShortenedForCounters) {
  // Shortening begins at 10,000 and leaves negative numbers alone. K takes up to two decimals for
  // small values, but 1,234,567 becomes a plain 1235K; 12 million is written with M.
  const struct {
    int64_t value;
    bool useK;
    const char* text;
  } cases[] = {{9'999, true, "9,999"},
               {10'000, true, "10K"},
               {12'340, true, "12.34K"},
               {999'999, true, "1000K"},
               {1'234'567, true, "1235K"},
               {12'000'000, true, "12M"},
               {12'345'678, false, "12,345,678"},
               {-12'345, true, "-12,345"}};
  for (const auto& [value, useK, text] : cases) EXPECT_EQ(QivStringLib::getNumberString(value, useK), text);
  EXPECT_EQ(QivStringLib::GetDaysString(999), "999d");
  // Years begin at 1000 days and have 365.242 days each: 1000 / 365.242 = 2.74.
  EXPECT_EQ(QivStringLib::GetDaysString(1000), "2.74y");
  EXPECT_EQ(QivStringLib::GetDaysString(365'242), "1,000y");
  // Minutes go on past 59, as there is no place for hours.
  EXPECT_EQ(QivStringLib::GetTimeStringFromSeconds(3600), "60:00");
  // The digits are picked out of the text, and the hyphen is not taken for a minus.
  EXPECT_EQ(QivStringLib::GetNumber("API-29"), 29);
}

TEST_F(ValuesTest, OldPricesEndInNinetyNineAndKeepTheirForm) {
  // 4.99 * 2 = 9.98 becomes 9.99, and 4.25 * 2 = 8.50 becomes 7.99. Prices without decimals are
  // simply multiplied, and the point in 49.000 separates thousands. Currency sign, its place and
  // the separators are kept. What is no number, such as $1.2.3, comes back unchanged.
  const struct {
    const char* price;
    float times;
    const char* old;
  } cases[] = {{"$4.99", 2, "$9.99"},           {"$4.99", 3, "$14.99"},     {"$1,299.99", 2, "$2,599.99"},
               {"$4.25", 2, "$7.99"},           {"free", 2, "free"},        {"4,99 €", 2, "9,99 €"},
               {"1.299,99 €", 2, "2.599,99 €"}, {"¥1,500", 2, "¥3,000"}, {"$1.2.3", 2, "$1.2.3"},
               {"49.000 ₫", 2, "98.000 ₫"}};
  for (const auto& [price, times, old] : cases) EXPECT_EQ(QivStringLib::GetNewPrice(price, times), old);
  // The result is meant for parsing: currency, words and the comma between thousands are gone.
  EXPECT_EQ(QivStringLib::getCurrencyString("US$ 1,004.99 only"), "1004.99");
  EXPECT_EQ(QivStringLib::getCurrencyString("free"), std::nullopt);
}

TEST_F(ValuesTest, NamesAreCutWithoutBreakingCharacters) {
  // Outer spaces go first, then the cut falls back to the end of a whole word. A single long word
  // has no such place and is cut inside.
  EXPECT_EQ(QivStringLib::Truncate("  Hello World Foo ", 8), "Hello");
  EXPECT_EQ(QivStringLib::Truncate("Abcdefghijkl", 8), "Abcdefghi");
  EXPECT_EQ(QivStringLib::Truncate("Hello", 8), "Hello");
  EXPECT_EQ(QivStringLib::Break("abcdefgh", 3), "abc\ndef\ngh");
  // No line break follows when the last piece is exactly full.
  EXPECT_EQ(QivStringLib::Break("abcdef", 3), "abc\ndef");
  // The strawberry counts as two places: with "ab" it would make 4, so it moves to the next line
  // whole, where "c" fills the third place.
  EXPECT_EQ(QivStringLib::Break("ab🍓cd", 3), "ab\n🍓c\nd");
  QivStringLib::PrintBigString("Text", std::string(1000, 'x'));
  const auto lines = Log::Lines();
  // 1000 characters are logged in pieces of 400, 400 and 200, and the last piece is marked as the
  // end.
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_EQ(lines[0].text, "Text[1] " + std::string(400, 'x'));
  EXPECT_EQ(lines[2].text, "Text[3-end] " + std::string(200, 'x'));
}

TEST_F(ValuesTest, CountryCodesAndAddresses) {
  EXPECT_EQ(QivStringLib::ConvertToISO2Country("usa"), "US");
  // A code that already has two letters is returned as it came, without being put in capitals.
  EXPECT_EQ(QivStringLib::ConvertToISO2Country("de"), "de");
  EXPECT_EQ(QivStringLib::ConvertToISO3Country("de"), "DEU");
  EXPECT_EQ(LoggedText(), "");
  // An unknown code is handed back too, but with a log line.
  EXPECT_EQ(QivStringLib::ConvertToISO2Country("XYZ"), "XYZ");
  EXPECT_EQ(LoggedText(), "Cannot find two country mapping for: XYZ\n");

  // The added parameter comes from the device's date, so the date has to be fixed here.
  DeviceClock::Set(DateTime(2024, 3, 7, 10, 0, 0, DateKind::Utc));
  EXPECT_EQ(QivStringLib::RandomizeDaily("http://a/list.json"), "http://a/list.json?dtDay=20240307");
  // 7 March still gets the 1st as its date. The address already has a question mark and ends in &,
  // so the parameter is added without another separator.
  EXPECT_EQ(QivStringLib::RandomizeWeekly("http://a/?a=1&"), "http://a/?a=1&dtDay=20240301");
  EXPECT_EQ(QivStringLib::RemoveParams("http://a/b?c=1"), "http://a/b");
  EXPECT_EQ(QivStringLib::ToDictString(Dictionary<std::string, int>{{"a", 1}, {"b", 2}}),
            "Dictionary (String , Int32) [ (a,1) (b,2) ]");
}

TEST(CountdownTest, ShowsDaysFromFourOn) {
  const Driver game;
  // The word "days" is taken from the game's texts, which have to be loaded first.
  TextStrings::Instance()->Initialize("EN");
  // Hours are counted on to 95:59:59, and from 96 hours, four full days, whole days are shown. A
  // negative span keeps its sign on both parts and is not turned into hours.
  const struct {
    TimeSpan span;
    const char* text;
  } cases[] = {{{0, 0, 59}, "00:59"},      {{0, 59, 59}, "59:59"}, {{1, 0, 0}, "01:00:00"},
               {{95, 59, 59}, "95:59:59"}, {{96, 0, 0}, "4 days"}, {{0, -90, -30}, "-90:-30"}};
  for (const auto& [span, text] : cases) EXPECT_EQ(QivExtensions::ToQivString(span), text);
}

TEST_F(ValuesTest, DatesAndRanges) {
  const DateTime monday(2024, 3, 4, 15, 0, 0);
  // The day asked for is looked for after the given one, so Monday to Monday is 7 days and not 0.
  // The time of day is kept.
  EXPECT_EQ(QivExtensions::NextDay(monday, Weekday::Monday), monday.AddDays(7));
  EXPECT_EQ(QivExtensions::NextDay(monday, Weekday::Sunday), monday.AddDays(6));
  // Whole days since 1 January 2000: a day and a half counts as 1.
  EXPECT_EQ(QivExtensions::GetDayCount(DateTime(2000, 1, 2, 12, 0, 0)), 1);
  // The Z is added to the time as it stands; nothing is converted.
  EXPECT_EQ(QivExtensions::ToQivUtcString(monday), "2024-03-04 15:00:00Z");
  EXPECT_EQ(QivExtensions::EndOfDay(monday).ToIsoText(), "2024-03-04T23:59:59.999");

  // Halves are rounded to the even neighbour: 2.5 gives 2 and 7.5 gives 8.
  EXPECT_EQ(QivExtensions::ToQivString(Interval(2.5f, 7.5f)), "[2:8]");
  Random::Next({0, 1});
  EXPECT_EQ(Interval(2, 8).PickRandom(), 2);
  EXPECT_EQ(Interval(2, 8).PickRandom(), 8);
  // An interval the wrong way round is logged but left as it is, so its size is 3 - 7 = -4.
  EXPECT_EQ(Interval(7, 3).Size(), -4);
  EXPECT_EQ(LoggedText(), "Invalid interval: (7,3)\n");
  const DateInterval christmas(2024, 12, 20, 2024, 12, 26);
  const DateTime last(2024, 12, 26, 23, 59, 59);
  EXPECT_TRUE(christmas.Contains(last));
  // The last day counts up to 23:59:59, and half a second later is outside.
  EXPECT_FALSE(christmas.Contains(last.AddSeconds(0.5)));
  EXPECT_FALSE(christmas.IsLive());
  // IsLive goes by the device's clock, which now stands on 25 December.
  DeviceClock::Set(last.WithKind(DateKind::Utc).AddDays(-1));
  EXPECT_TRUE(christmas.IsLive());

  EXPECT_EQ(QivTime::FromUnixTime(0), DateTime(1970, 1, 1));
  // The result is in milliseconds: 5,000 steps of 100 nanoseconds are 0.5 and give 0, while 15,000
  // are 1.5 and give 2. Halves go to the even number.
  EXPECT_EQ(QivTime::ToUnixTime(DateTime(1970, 1, 1, DateKind::Utc) + TimeSpan(5'000)), 0);
  EXPECT_EQ(QivTime::ToUnixTime(DateTime(1970, 1, 1, DateKind::Utc) + TimeSpan(15'000)), 2);
}

TEST_F(ValuesTest, TextsFromRightToLeftHaveNumbersAndTagsTheRightWayRound) {
  // Each line is drawn from its last character to its first.
  const struct {
    const char* text;
    const char* turned;
  } cases[] = {
      {"ﺍﺏ 123 ﺕﺙ", "ﺍﺏ 321 ﺕﺙ"},
      {"ﺍﺏ 12", "ﺍﺏ 21"},
      {"  all ", "   lla"},
      {"ﺍﺏ 12 <br>34 ﺕ", "ﺍﺏ 21 <br>43 ﺕ"},
      {"ﺍﺏ: 12! ﺕ. ﺙ", "ﺍﺏ: 21! ﺕ. ﺙ"},
      {"ﺍ (ﺏ) ﺕ (OK) ﺙ", "ﺍ )ﺏ( ﺕ )KO( ﺙ"},
      {"ﺍ [12 ﺏ].", "ﺍ ]21 ﺏ[."},
      {"OK!", "!KO"},
      {"ﺍ <b>12</b> ﺕ", "ﺍ <b>21</b> ﺕ"},
      {"ﺍ 12\n34", "ﺍ 21\n43"},
      {"1 < 2", "2 < 1"},
      {"", ""},
  };
  // Digits and Latin letters are turned round within their own run while the letters from right to
  // left keep their places. Tags stay readable, brackets are mirrored, and the < in "1 < 2" is not
  // taken for a tag.
  for (const auto& [text, turned] : cases) EXPECT_EQ(QivExtensions::ValidateRTL(text), turned);
  // A label is read back by turning it once more.
  const std::string bracketed = "ﺍ [12 ﺏ] (OK) ﺕ";
  EXPECT_EQ(QivExtensions::ValidateRTL(QivExtensions::ValidateRTL(bracketed)), bracketed);
}

TEST_F(ValuesTest, TextHelpers) {
  // Full width letters, digits and signs become their ordinary forms, so that prices can be
  // parsed.
  EXPECT_EQ(QivExtensions::QivNormalize("Ｕ＄４．９９ ￥５"), "U$4.99 ¥5");
  // The length is given because the argument is bytes, not text. Each byte makes two capital hex
  // digits, with a leading zero if need be.
  EXPECT_EQ(QivExtensions::ByteArrayToString(std::string("\x0a\xff", 2)), "0AFF");
  // The level has four places and the balls three: "0007" and "007".
  EXPECT_EQ(QivExtensions::ToLevelString(7) + QivExtensions::ToBallsString(7), "0007007");
  EXPECT_EQ(QivExtensions::ToFloatStr(1234.5f), "1234.50");
  EXPECT_FLOAT_EQ(QivExtensions::FromMicro(4'990'000), 4.99f);
  EXPECT_FALSE(QivExtensions::IsValid(" \n"));
}

TEST_F(ValuesTest, Lists) {
  List<int> list;
  // A count of 0 adds nothing.
  QivExtensions::AddN(list, 7, 0);
  QivExtensions::AddN(list, 7, 3);
  QivExtensions::AddN(list, 8, 1);
  EXPECT_EQ(QivExtensions::ToQivString(list), "[7,7,7,8]");
  EXPECT_EQ(QivExtensions::TakeLast(list, 2), (List<int>{7, 8}));
  // Asking for more than there is gives the whole list.
  EXPECT_EQ(QivExtensions::TakeLast(list, 9), list);
  // The average of nothing is not a number, so callers have to check for an empty list.
  EXPECT_TRUE(std::isnan(QivExtensions::Average(List<float>{})));

  const List<Shared<GiftReward>> rewards = {MakeShared<GiftReward>()};
  const auto clones = QivExtensions::QivClone(rewards);
  // The clones are objects of their own with the same content, so changing one leaves the original
  // alone.
  EXPECT_NE(clones[0], rewards[0]);
  EXPECT_EQ(QivExtensions::ToJson(clones), QivExtensions::ToJson(rewards));
}

TEST_F(ValuesTest, EachCardComesUpAboutAsOften) {
  std::map<int, int> first, last;
  // The clock moves by exactly a millisecond a round. A shuffle that took its seed from the time
  // would thus get neighbouring seeds, which must not favour a card.
  DeviceClock::HoldStill(true);
  for (int i = 0; i < 1000; i++) {
    List<int> cards = {0, 1, 2, 3, 4};
    QivExtensions::Shuffle(cards);
    first[cards.front()]++;
    last[cards.back()]++;
    DeviceClock::Move(TimeSpan::FromMilliseconds(1));
  }
  for (int card = 0; card < 5; card++) {
    // 1000 rounds over 5 cards make 200 each. The spread of a fair shuffle is about 13, so 60
    // leaves ample room for chance.
    EXPECT_NEAR(first[card], 200, 60);
    EXPECT_NEAR(last[card], 200, 60);
  }
}

TEST_F(ValuesTest, KindsOfTheGame) {
  EXPECT_TRUE(QivExtensions::IsCollectible(GameMode::Jams));
  EXPECT_FALSE(QivExtensions::IsCollectible(GameMode::Frooty));
  EXPECT_EQ(QivExtensions::ToBoostType(GiftType::INFINITE_ARROW), BoostType::Infinite_Arrow);
  // A gift that is no boost gives None.
  EXPECT_EQ(QivExtensions::ToBoostType(GiftType::GEMS), BoostType::None);
  // Upper and lower case do not matter in names, and a match logs nothing; an unknown name gives
  // None and a log line.
  EXPECT_EQ(QivExtensions::ToEnum<BoostType>("fireBALL"), BoostType::Fireball);
  EXPECT_EQ(LoggedText(), "");
  EXPECT_EQ(QivExtensions::ToEnum<BoostType>("Hammer"), BoostType::None);
  EXPECT_EQ(LoggedText(), "BoostType has no value named Hammer\n");
  // In units of the rectangle, so values below 0 or above 1 lie outside its edges; None is the
  // centre.
  EXPECT_EQ(QivExtensions::ToVector2(QivPivot::BottomRight), Vector2(1.2f, -0.25f));
  EXPECT_EQ(QivExtensions::ToVector2(QivPivot::TopCenter), Vector2(0.5f, 1.25f));
  EXPECT_EQ(QivExtensions::ToVector2(QivPivot::None), Vector2(0.5f, 0.5f));
}

TEST_F(ValuesTest, CrashReportsReadValuesThatMayBeMissing) {
  Ref<GameObject> gone;
  const Ref<GameObject> there = GameObject::Create("Launcher");
  const Shared<int> none;
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return gone; }), "null");
  // The value is passed as a function so that following the empty reference happens inside the
  // helper, which turns the failure into a text. An empty reference that is merely returned reads
  // "null".
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return gone->Name(); }), "null or inaccessible");
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return there; }), "Launcher");
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return none; }), "null");
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return gone == nullptr; }), "True");
  EXPECT_EQ(QivExtensions::GetSafeValue([&] { return BoostType::Bomb; }), "Bomb");
}

}  // namespace
