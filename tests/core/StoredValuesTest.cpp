/*
 * Writes and reads records, dates and flags through the preference helpers and checks what comes
 * back when the stored text is missing, damaged or of the wrong type. Records go through JSON or
 * XML by way of the members that Describe lists. Reading falls back on the caller's default, and
 * the number of log lines shows which failures are reported and which are silent. Preferences and
 * log are emptied before each test, as both are shared.
 */
#include <gtest/gtest.h>

#include "core/storage/QivObscuredPrefs.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/QivSerializer.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"

namespace {

struct Purse {
  // Not zero, so that a member missing from the record can be told from one read as nothing.
  int gems = 20;
  std::optional<std::string> note;
  Shared<Purse> inner;

  static void Describe(Members<Purse>& members) {
    members("Gems", &Purse::gems);
    members("Note", &Purse::note);
    members("Inner", &Purse::inner);
  }
};

class StoredValuesTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    Preferences::DeleteAll();
    Log::Clear();
  }
  void TearDown() override { App::Quit(); }
};

TEST_F(StoredValuesTest, ARecordComesBackOrTheCallersDefaultDoes) {
  const auto own = MakeShared<Purse>();
  // Unknown members are passed over and missing ones keep 20. A number too large for an int, or a
  // text cut short, gives the caller's own object and one error. A stored null is a valid answer
  // and gives no record, not the default.
  const struct {
    const char* stored;
    int gems;  // -1 for no record, -2 for the default
    int errors;
  } cases[] = {
      {nullptr, -2, 0},
      {R"({"Gems":7,"Gone":[1]})", 7, 0},
      {R"({"Note":"x"})", 20, 0},
      {R"({"Gems":9999999999})", -2, 1},
      {R"({"Gems":)", -2, 1},
      {"", -1, 0},
      {"null", -1, 0},
  };
  for (const auto& [stored, gems, errors] : cases) {
    SCOPED_TRACE(stored ? stored : "(absent)");
    Log::Clear();
    // The absent record has to be the first case, since later ones leave their text in the store.
    if (stored) Preferences::SetText("purse", stored);
    const auto read = QivJsonConvert::DeserializeObscuredPrefs<Shared<Purse>>("purse", own);
    if (gems == -2) {
      EXPECT_EQ(read, own);
    } else if (gems == -1) {
      EXPECT_FALSE(read);
    } else {
      EXPECT_EQ(read->gems, gems);
    }
    EXPECT_EQ(Log::Lines().size(), static_cast<size_t>(errors));
  }
  // A plain int cannot be empty, so here null does give the default.
  EXPECT_EQ(QivJsonConvert::Deserialize<int>("null", 3), 3);
}

TEST_F(StoredValuesTest, WhatCannotBeWrittenStoresTheDefault) {
  const auto purse = MakeShared<Purse>();
  EXPECT_EQ(QivJsonConvert::SerializeObject(purse), R"({"Gems":20,"Note":null,"Inner":null})");
  EXPECT_EQ(QivJsonConvert::SerializeObjectIgnoreNull(purse), R"({"Gems":20})");
  // A purse that contains itself cannot be written as JSON; the fallback text is stored instead.
  purse->inner = purse;
  QivJsonConvert::SerializeObscuredPrefs("purse", purse, "none");
  EXPECT_EQ(Preferences::GetText("purse"), "none");
  EXPECT_EQ(QivSerializer::Serialize(purse), "");
  // The circle has to be opened, or the calls of Serialize further down would fail too.
  purse->inner = nullptr;
  EXPECT_EQ(Log::Lines().size(), 2u);

  EXPECT_FALSE(QivJsonConvert::PopulateObject(R"({"Gems":1,"Note":[]})", *purse));
  // Gems came before the bad Note, yet is still 20: an object is filled completely or not at all.
  EXPECT_EQ(purse->gems, 20);
  EXPECT_TRUE(QivJsonConvert::PopulateObject(R"({"Gems":1})", *purse));
  EXPECT_EQ(QivSerializer::Deserialize<Purse>(QivSerializer::Serialize(*purse)).gems, 1);
  EXPECT_EQ(QivXmlSerializer::Deserialize<Purse>(QivXmlSerializer::Serialize(*purse)).gems, 1);
}

TEST_F(StoredValuesTest, DatesAndFlagsHaveTheFormOfTheirFamily) {
  const DateTime date(2024, 3, 7, 14, 5, 9, DateKind::Utc);
  QivPlayerPrefs::SetDate("text", date);
  // Steps of 100 nanoseconds since the year 1. One family stores them as text, the other as a 64
  // bit number.
  EXPECT_EQ(Preferences::GetText("text"), "638454171090000000");
  EXPECT_EQ(QivPlayerPrefs::GetDate("text"), date);
  // The kind is not stored, so a UTC date comes back without it.
  EXPECT_EQ(QivPlayerPrefs::GetDate("text").Kind(), DateKind::Unspecified);
  QivObscuredPrefs::SetDate("number", date);
  EXPECT_EQ(Preferences::GetInt64("number"), 638454171090000000);
  EXPECT_EQ(QivObscuredPrefs::GetDate("number"), date);

  // No number, a negative one and one beyond the last date all give the default, without a log
  // line; the other family does log its -1 below.
  for (const char* unreadable : {"soon", "-1", "9223372036854775807"}) {
    Preferences::SetText("text", unreadable);
    EXPECT_EQ(QivPlayerPrefs::GetDate("text", date), date) << unreadable;
  }
  EXPECT_EQ(QivObscuredPrefs::GetDate("absent", date), date);
  EXPECT_TRUE(Log::Lines().empty());
  Preferences::SetInt64("number", -1);
  EXPECT_EQ(QivObscuredPrefs::GetDate("number", date), date);
  ASSERT_EQ(Log::Lines().size(), 1u);
  EXPECT_TRUE(Log::Lines()[0].text.starts_with("Invalid datetime key: [number]: "));

  QivPlayerPrefs::SetBool("flag", true);
  EXPECT_EQ(Preferences::GetText("flag"), "True");
  // Case and surrounding spaces do not matter. "1" is no flag, so the default decides. In the
  // first two rows the default is the opposite of the result, so it cannot pass for a reading.
  const struct {
    const char* stored;
    bool otherwise, read;
  } flags[] = {{"TRUE", false, true}, {" false ", true, false}, {"1", true, true}, {"1", false, false}};
  for (const auto& [stored, otherwise, read] : flags) {
    Preferences::SetText("flag", stored);
    EXPECT_EQ(QivPlayerPrefs::GetBool("flag", otherwise), read) << stored;
  }
}

}  // namespace
