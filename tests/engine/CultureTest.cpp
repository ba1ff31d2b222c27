/*
 * Checks how numbers, patterns, prices, country codes and texts are written and read. Format
 * writes as the free culture does, whatever the device is set to; the device culture follows
 * SetDevice until ProcessState::Reset. A bad form or pattern throws, while text that can't be read
 * as a number or price gives an empty optional.
 */
#include "engine/culture/Culture.h"

#include <gtest/gtest.h>

#include "engine/base/ProcessState.h"
#include "engine/base/Utf16.h"

namespace {

enum class Fruit { Apple };

TEST(CultureTest, WritesNumbersInEveryForm) {
  // In a form, 0 is a digit that must appear and # one that may: 0.## writes 10 without a point.
  // D4 fills up to four digits and doesn't count the minus. 0.5 rounds to 1, not to the even 0,
  // and -0.004 loses its minus once it rounds to zero. Without a form a float gets the shortest
  // text of its own type, so 0.1f is 0.1.
  const struct {
    engine::Printable value;
    const char* form;
    const char* text;
  } cases[] = {
      {1234567, "n0", "1,234,567"},
      {-1234.5, "n2", "-1,234.50"},
      {999.995, "N2", "1,000.00"},
      {42, "D4", "0042"},
      {-7, "d3", "-007"},
      {12345, "D4", "12345"},
      {12.345f, "0.##", "12.35"},
      {12.5f, "0.##", "12.5"},
      {10.0f, "0.##", "10"},
      {1234.567f, "0", "1235"},
      {7, "00", "07"},
      {-30, "00", "-30"},
      {0.5, "0", "1"},
      {0.004, "0.00", "0.00"},
      {-0.004, "0.00", "0.00"},
      {59.866f, "F2", "59.87"},
      {1e9f, "", "1000000000"},
      {1.5f, "", "1.5"},
      {2.0f, "", "2"},
      {0.1f, "", "0.1"},
      {1e-7, "", "0.0000001"},
      {INT64_MIN, "n0", "-9,223,372,036,854,775,808"},
      {0, "#,##0", "0"},
      {9.99f, "0.0", "10.0"},
      {0.05f, "0.0", "0.1"},
      {0.04f, "0.0", "0.0"},
  };
  for (const auto& [value, form, text] : cases) EXPECT_EQ(Culture::Free().Text(value, form), text) << form;
  EXPECT_THROW(Culture::Free().Text(1, "weird"), std::invalid_argument);
}

TEST(CultureTest, FillsPatterns) {
  EXPECT_EQ(Format("{0:00}:{1:00}", 5, 61), "05:61");
  // Doubled braces stand for a single one, so the three in a row are a literal brace and the start
  // of {1}.
  EXPECT_EQ(Format("{{{1}}} {0}{0}", "a", true), "{True} aa");
  EXPECT_EQ(Format("{0} {1}", Fruit::Apple, std::string("pie")), "Apple pie");
  for (const char* broken : {"{1}", "{", "}", "{x}", "{0:", "{-1}"}) {
    EXPECT_THROW(Format(broken, 1), std::invalid_argument) << broken;
  }
}

TEST(CultureTest, FollowsTheDevice) {
  Culture::SetDevice("de-DE");
  const Culture& german = Culture::Device();
  EXPECT_EQ(german.Text(1234.5, "n2"), "1.234,50");
  EXPECT_EQ(german.ParseNumber("1.234,5"), 1234.5);
  // The amount keeps the decimal comma of its culture.
  EXPECT_EQ(german.ParseMoney("4,99 €"), "4,99");
  EXPECT_EQ(Format("{0:n2}", 1234.5), "1,234.50");
  // Also keeps de-DE from reaching later tests.
  engine::ProcessState::Reset();
  EXPECT_EQ(Culture::Device().Text(1234.5, "n2"), "1,234.50");
}

TEST(CultureTest, ReadsPrices) {
  const struct {
    const char* text;
    // Empty braces in the cases mean no value, just like std::nullopt, and not an empty text.
    std::optional<std::string> amount;
  } cases[] = {
      {"$1,299.50", "1299.50"}, {" ($4.99) ", "-4.99"}, {"-$5", "-5"}, {"5-", "-5"}, {"4.99 $", "4.99"},
      {"US$ 4.99 only", {}},    {"4.99.1", {}},         {"", {}},      {"$", {}},    {"(4", {}},
      {"free", std::nullopt},
  };
  for (const auto& [text, amount] : cases) EXPECT_EQ(Culture::Device().ParseMoney(text), amount) << text;
  EXPECT_FALSE(Culture::Device().ParseNumber("$5"));
}

TEST(CultureTest, KnowsTheCountries) {
  EXPECT_EQ(Culture::TwoLetterCountry("usa"), "US");
  EXPECT_EQ(Culture::ThreeLetterCountry("de"), "DEU");
  EXPECT_EQ(Culture::TwoLetterCountry("XYZ"), "");
  EXPECT_EQ(Culture::ThreeLetterCountry("xx"), "");
  EXPECT_EQ(Culture::TwoLetterCountry(""), "");
  EXPECT_EQ(Culture::ThreeLetterCountry(""), "");
}

TEST(StringsTest, TreatAllScriptsAlike) {
  EXPECT_EQ(Trimmed("\u3000\t Zoë \u00a0\n"), "Zoë");
  EXPECT_EQ(Trimmed(" \u2003 "), "");
  EXPECT_EQ(UpperCase("straße ı é я"), "STRAßE I É Я");
  // The dotted capital becomes a plain i, without a combining dot left behind.
  EXPECT_EQ(LowerCase("İSTANBUL ÀЯ"), "istanbul àя");
  EXPECT_TRUE(SameIgnoringCase("ZOË", "zoë"));
  EXPECT_FALSE(SameIgnoringCase("zoe", "zoë"));
  EXPECT_EQ(Normalized("４．９９ﬁ"), "4.99fi");
  EXPECT_EQ(ParseWhole(" +12 "), 12);
  EXPECT_EQ(ParseWhole<size_t>("1"), 1u);
  // A negative number is refused instead of wrapping round to 255.
  EXPECT_EQ(ParseWhole<uint8_t>("-1"), std::nullopt);
  // The last one is a whole number but too large for the default type.
  for (const char* wrong : {"", "+-5", "12a", "1.0", "3000000000"}) EXPECT_FALSE(ParseWhole(wrong)) << wrong;
  EXPECT_EQ(ParseBool(" TRUE "), true);
  EXPECT_FALSE(ParseBool("1"));
}

TEST(Utf16Test, CountsUnitsAndKeepsPairs) {
  const std::string text = "aé🍓b";
  EXPECT_EQ(Utf16::Length(text), 5);
  EXPECT_EQ(Utf16::Cut(text, 0, 2), "aé");
  // The strawberry takes units 2 and 3, so this cut ends inside it and the half is dropped.
  EXPECT_EQ(Utf16::Cut(text, 0, 3), "aé");
  EXPECT_EQ(Utf16::Cut(text, 0, 4), "aé🍓");
  // Here the cut starts at the second half, which is dropped as well.
  EXPECT_EQ(Utf16::Cut(text, 3), "b");
  EXPECT_EQ(Utf16::Cut(text, 9, 2), "");
  EXPECT_EQ(Utf16::Reverse(text), "b🍓éa");
  EXPECT_EQ(Utf16::FromUnits(Utf16::Units(text)), text);
}

}  // namespace
