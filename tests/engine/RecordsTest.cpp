/*
 * Turns records into JSON, BSON and XML and back, and checks the exact text, what becomes of
 * missing members and how wrong input is refused. The sample types carry a static Describe that
 * names their members, and writing follows the order given there. A read builds on the defaults a
 * type gives its members, which is why some of them differ from zero here.
 */
#include "engine/records/Records.h"

#include <gtest/gtest.h>

#include "engine/culture/DateTime.h"

namespace {

// The gap before 7 tells a stored number from a position in the list.
enum class Berry { None, Apple, Pear = 7 };

struct Award {
  Berry fruit = Berry::Apple;
  int count = 1;
  virtual ~Award() = default;
  bool operator==(const Award&) const = default;
  static void Describe(Members<Award>& members) {
    members("fruit", &Award::fruit);
    members("count", &Award::count);
  }
};

struct DoublePrize : Award {
  float factor = 2;
  Shared<Award> inner;
  static void Describe(Members<DoublePrize>& members) {
    // Puts the members of Award first, so fruit and count stand before factor in the text.
    members.Inherit<Award>();
    members("factor", &DoublePrize::factor);
    members("inner", &DoublePrize::inner);
  }
};

struct Wallet {
  int lives = 5;
  int64_t score = 0;
  float share = 0;
  bool open = false;
  std::string owner = "nobody";
  std::optional<std::string> note;
  std::optional<DateTime> due;
  int league = 3;
  List<int> history{1};
  Dictionary<Berry, int> basket{{Berry::Apple, 1}};
  Dictionary<int, float> stars;
  List<Shared<Award>> prizes;
  int Total() const { return lives * 2; }

  static void Describe(Members<Wallet>& members) {
    members("Lives", &Wallet::lives);
    members("score", &Wallet::score);
    members("share", &Wallet::share);
    members("open", &Wallet::open);
    members("owner", &Wallet::owner);
    members("note", &Wallet::note);
    // Without a value, due is left out of the text, while note is written as null.
    members("due", &Wallet::due).NotNull();
    // Left out when it is 0, the default of its type and not the 3 given above; a text without it
    // therefore reads as 0.
    members("league", &Wallet::league).NotDefault();
    members("history", &Wallet::history);
    members("basket", &Wallet::basket);
    members("stars", &Wallet::stars);
    members("prizes", &Wallet::prizes);
    // Written but not read back: 5 lives give 10, and a Total of 99 in a text is skipped.
    members.Computed("Total", &Wallet::Total);
  }
};

Wallet Sample() {
  Wallet wallet;
  wallet.share = 0.1f;
  wallet.owner = "Zoë \"Z\"\n";
  wallet.league = 0;
  wallet.basket.Set(Berry::Pear, 2);
  wallet.stars.Set(12, 3);
  auto prize = MakeShared<DoublePrize>();
  prize->inner = MakeShared<Award>();
  wallet.prizes = {prize, nullptr};
  return wallet;
}

TEST(RecordsTest, WritesTheStoredForm) {
  // An enum is a number as a value but a name as a key, and a float keeps its decimal point also
  // when it is whole.
  EXPECT_EQ(Records::ToText(Sample()),
            R"({"Lives":5,"score":0,"share":0.1,"open":false,"owner":"Zoë \"Z\"\n","note":null,"history":[1],)"
            R"("basket":{"Apple":1,"Pear":2},"stars":{"12":3.0},)"
            R"("prizes":[{"fruit":1,"count":1,"factor":2.0,"inner":{"fruit":1,"count":1}},null],"Total":10})");
  EXPECT_EQ(Records::ToText(Award(), {.enumNames = true}), R"({"fruit":"Apple","count":1})");
  EXPECT_EQ(Records::ToText(Award(), {.indented = true}), "{\n  \"fruit\": 1,\n  \"count\": 1\n}");
  EXPECT_EQ(Records::ToText(Sample(), {.nulls = false}).find("note"), std::string::npos);
}

TEST(RecordsTest, ReadsOldAndForeignTexts) {
  const auto wallet = Records::FromText<Shared<Wallet>>(
      R"({"lives":2,"unknown":{"a":[1]},"history":[4],"basket":{"Apple":8,"7":1},"Total":99,)"
      R"("prizes":[{"fruit":"pear"},null],"due":"2024-03-07T12:00:00Z"})");
  // Names match without regard to case: lives fills Lives, and pear is Pear.
  EXPECT_EQ(wallet->lives, 2);
  EXPECT_EQ(wallet->owner, "nobody");
  EXPECT_EQ(wallet->league, 0);
  // The list read is added to the default one, while a dictionary replaces the value of a key it
  // already has, here 1 by 8.
  EXPECT_EQ(wallet->history, (List<int>{1, 4}));
  EXPECT_EQ(wallet->basket[Berry::Apple], 8);
  EXPECT_EQ(wallet->basket[Berry::Pear], 1);
  EXPECT_EQ(wallet->prizes[0]->fruit, Berry::Pear);
  EXPECT_FALSE(wallet->prizes[1]);
  EXPECT_EQ(wallet->due, DateTime(2024, 3, 7, 12, 0, 0));
}

TEST(RecordsTest, NoRecordIsAValueWhereThereCanBeNone) {
  for (const char* none : {"", " ", "null"}) {
    EXPECT_FALSE(Records::FromText<Shared<Wallet>>(none));
    EXPECT_FALSE(Records::FromText<std::optional<int>>(none));
    EXPECT_TRUE(Records::FromText<List<int>>(none).empty());
    EXPECT_THROW(Records::FromText<int>(none), std::runtime_error);
    EXPECT_THROW(Records::FromText<TimeSpan>(none), std::runtime_error);
  }
}

TEST(RecordsTest, OneWrongMemberFailsTheWholeRead) {
  // The message leads with the path to the wrong member, so the second prize's fruit is
  // prizes[1].fruit; where the text as a whole is at fault there is no path.
  const struct {
    const char* text;
    const char* message;
  } cases[] = {
      {R"({"Lives":3000000000})", "Lives: the number 3000000000 is out of range"},
      {R"({"Lives":"12"})", "Lives: a number was expected"},
      {R"({"Lives":null})", "Lives: a number was expected"},
      {R"({"share":1e300})", "share: the number is out of range"},
      {R"({"open":1})", "open: true or false was expected"},
      {R"({"prizes":[{},{"fruit":"Plum"}]})", "prizes[1].fruit: \"Plum\" is not one of the names"},
      {R"({"basket":{"Plum":1}})", "basket.Plum: \"Plum\" is not one of the names"},
      {R"({"due":"soon"})", "due: \"soon\" is not a date"},
      {R"([1])", "an object was expected"},
  };
  for (const auto& [text, message] : cases) {
    try {
      Records::FromText<Wallet>(text);
      ADD_FAILURE() << text;
    } catch (std::exception& error) {
      EXPECT_STREQ(error.what(), message);
    }
  }
}

TEST(RecordsTest, FillsAllOrNothing) {
  Wallet wallet;
  wallet.score = 7;
  // The wrong member comes last, after two good ones, and still neither of them may be changed.
  EXPECT_THROW(Records::Fill(wallet, R"({"lives":1,"history":[2],"open":5})"), std::runtime_error);
  EXPECT_EQ(wallet.lives, 5);
  EXPECT_EQ(wallet.history, (List<int>{1}));
  Records::Fill(wallet, R"({"lives":1})");
  EXPECT_EQ(wallet.lives, 1);
  EXPECT_EQ(wallet.score, 7);
}

TEST(RecordsTest, HasABinaryAndAnXmlForm) {
  DoublePrize both;
  both.factor = 0.1f;
  both.inner = MakeShared<Award>();
  // Compared as texts, as == here would look at Award's members alone.
  EXPECT_EQ(Records::ToText(Records::FromBson<DoublePrize>(Records::ToBson(both))), Records::ToText(both));
  // 27 bytes in all: 4 for the length, 11 for each of the two members and a closing zero, which is
  // the one that ends the literal. The literal is split because the f of fruit and the c of count
  // would otherwise be read as further hex digits of the 10 before them.
  const char bytes[] =
      "\x1b\0\0\0\x10"
      "fruit\0\1\0\0\0\x10"
      "count\0\1\0\0\0";
  EXPECT_EQ(Records::ToBson(Award()), std::string(bytes, sizeof bytes));
  EXPECT_THROW(Records::ToBson(5), std::runtime_error);
  EXPECT_THROW(Records::FromBson<Award>("\x1f"), std::runtime_error);

  Award prize;
  prize.fruit = Berry::Pear;
  EXPECT_EQ(Records::ToXml(prize), "<Award><fruit>Pear</fruit><count>1</count></Award>");
  EXPECT_EQ(Records::FromXml<Award>(Records::ToXml(prize)), prize);
  EXPECT_THROW(Records::FromXml<Award>("<Award><count>"), std::runtime_error);
  EXPECT_THROW(Records::FromXml<Award>("<Award><count>x</count></Award>"), std::runtime_error);
}

TEST(RecordsTest, NothingInATextBreaksTheGame) {
  EXPECT_THROW(Json::Parse(std::string(1'000'000, '[')), JsonError);
  EXPECT_THROW(Json::Parse("{\"a\":1}x"), JsonError);
  auto circle = MakeShared<DoublePrize>();
  auto other = MakeShared<DoublePrize>();
  circle->inner = other;
  other->inner = circle;
  EXPECT_THROW(Records::ToText(circle), std::runtime_error);
  circle->inner = nullptr;
  EXPECT_NO_THROW(Records::ToText(other));
  // Four bytes of café cut its last letter in half, and the lone first byte comes back as the
  // replacement character.
  const std::string cut = std::string("caf\xc3\xa9").substr(0, 4);
  EXPECT_EQ(Records::FromText<std::string>(Records::ToText(cut)), "caf\ufffd");
}

TEST(RecordsTest, NumbersComeBackExactly) {
  for (const float number : {0.1f, 1e-30f, 16777217.0f, 3.4028235e38f, -0.0f, 1.0f / 3}) {
    EXPECT_EQ(Records::FromText<float>(Records::ToText(number)), number);
  }
  for (const double number : {0.1, 1e300, 5e-324, 123456789012345678.0}) {
    EXPECT_EQ(Records::FromText<double>(Records::ToText(number)), number);
  }
  EXPECT_EQ(Records::FromText<int64_t>(Records::ToText(INT64_MIN)), INT64_MIN);
  // UINT64_MAX has no exact double, so whole numbers must not pass through one.
  EXPECT_EQ(Records::FromText<uint64_t>(Records::ToText(UINT64_MAX)), UINT64_MAX);
  EXPECT_EQ(Records::ToText(2.0f), "2.0");
}

}  // namespace
