/*
 * Checks how texts are chosen, looked up and filled in, against an app restarted for the test. The
 * fixture sets the device language, and in some cases a stored code, before it asks for
 * TextStrings, so the choice of language can be seen from outside. Later tests call Initialize to
 * change language on the running store, or go past it to the Localization table, whose row
 * numbers, names and columns have to agree. The last two tests go through the shipped data:
 * translations must keep their placeholders, tags and line breaks, and labels in templates must
 * name rows that exist.
 */
#include "text/TextStrings.h"

#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/assets/AssetStore.h"
#include "engine/base/Log.h"
#include "engine/base/Utf16.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Font.h"
#include "text/G2UText.h"
#include "text/LaterTexts.h"

namespace {

// Begins on an English device and quits the app afterwards, so a test that needs another language
// calls Restart itself or Initialize on the store.
class TextStringsTest : public testing::Test {
 protected:
  void SetUp() override { Restart("English"); }
  void TearDown() override { App::Quit(); }

  // Gives a store that has just chosen its language. An empty stored code means that none is
  // written, which is the case of a first start.
  Ref<TextStrings> Restart(const std::string& systemLanguage, const std::string& stored = "") {
    App::Quit();
    App::Start(App::WithContent());
    // The language and the stored code have to be in place before Instance() is called below,
    // since the tests expect the returned store to have chosen by them.
    Platform::Profile().systemLanguage = systemLanguage;
    if (!stored.empty()) Preferences::SetText("LanguageCode", stored);
    // Cleared before the store is asked for, so that LastLine can show what the choice of language
    // wrote.
    Log::Clear();
    return TextStrings::Instance();
  }
  // An empty log gives an empty string, because back() on an empty list is undefined.
  std::string LastLine() { return Log::Lines().empty() ? "" : Log::Lines().back().text; }

  // Raised by the listener of a test. GoogleTest builds a new fixture for each test, so it begins
  // at 0.
  int changes = 0;
};

TEST_F(TextStringsTest, BeginsInTheLanguageOfTheDevice) {
  // The name is matched without regard to case, a Chinese of unknown kind becomes simplified
  // Chinese, and a language without texts becomes English.
  const std::pair<const char*, const char*> cases[] = {{"English", "EN"},
                                                       {"german", "DE"},
                                                       {"ChineseTraditional", "ZH-TW"},
                                                       {"ChineseSimplified", "ZH-CN"},
                                                       {"ChineseOfNoKind", "ZH-CN"},
                                                       {"Polish", "EN"}};
  // A stored code outranks the device, as the JA case below shows, so this loop also needs Restart
  // to forget the code that the pass before has stored.
  for (const auto& [system, code] : cases) {
    EXPECT_EQ(Restart(system)->LanguageCode(), code) << system;
    // The choice is written to the preferences as well, even though the player has asked for
    // nothing.
    EXPECT_EQ(Preferences::GetText("LanguageCode"), code) << system;
  }
  // The stored JA wins over the German device, and LanguageValue gives the language's name as its
  // own speakers write it.
  EXPECT_EQ(Restart("German", "JA")->LanguageValue(), "日本語");

  // An unknown stored code leads to English and not to the language of the device. The code itself
  // stays stored as XX, and the log line names all three: device, request and outcome.
  EXPECT_TRUE(Restart("German", "XX")->IsEnglish());
  EXPECT_EQ(Preferences::GetText("LanguageCode"), "XX");
  EXPECT_EQ(LastLine(), "System = German, User Requested = XX, Game Language = EN, IsUnicode=False");
}

TEST_F(TextStringsTest, TheMachineNamesItsLanguageByAWholeCode) {
  // With no language in the profile, the answer has to come from the LANG variable set below.
  Restart("");
  // The part before the underscore counts as a whole: fil begins like fi and kok like ko, yet
  // neither may be taken for Finnish or Korean. A country or an encoding may be absent, as in pt,
  // and C stands for no language, which gives English.
  const std::pair<const char*, const char*> cases[] = {
      {"fi_FI.UTF-8", "Finnish"},      {"fil_PH", "English"}, {"kok_IN", "English"}, {"nn_NO.UTF-8", "Norwegian"},
      {"zh_TW", "ChineseTraditional"}, {"pt", "Portuguese"},  {"C.UTF-8", "English"}};
  for (const auto& [machine, language] : cases) {
    setenv("LANG", machine, 1);
    EXPECT_EQ(Platform::SystemLanguage(), language) << machine;
  }
  // The environment belongs to the whole process, so LANG is left at a neutral value for the tests
  // that run after this one.
  setenv("LANG", "C", 1);
}

// Follows one store through four calls of Initialize, of which three change the language: EN to
// DE, DE to AR and AR to JA.
TEST_F(TextStringsTest, AChangeOfLanguageIsToldOnceAndAllTextsFollow) {
  const Ref<TextStrings> store = TextStrings::Instance();
  const Action<> count = [this] { changes++; };
  TextStrings::LanguageChanged->Add(count);
  EXPECT_EQ(TextStrings::Get(Localization::ID_PLAY), "Play");
  store->Initialize("DE");
  EXPECT_EQ(TextStrings::Get(Localization::ID_PLAY), "Spielen");
  // A text can be asked for by number or by the name of its row, and both follow the change.
  EXPECT_EQ(TextStrings::Get("ID_PLAY"), "Spielen");
  store->Initialize("de");
  EXPECT_EQ(store->LanguageValue(), "Deutsch");
  // The call with "de" names the language already in use, in other letters, so it must not be told
  // again and the count stays at 1.
  EXPECT_EQ(changes, 1);

  store->Initialize("AR");
  // Arabic needs Unicode and runs from right to left but is not CJK; Japanese below is the reverse
  // in the last two.
  EXPECT_TRUE(TextStrings::IsRTL() && store->IsUnicode() && !store->IsCJK() && !store->CJK_UnicodeFont());
  store->Initialize("JA");
  EXPECT_TRUE(!TextStrings::IsRTL() && store->IsUnicode() && store->IsCJK() && store->CJK_UnicodeFont());
  // One for DE, one for AR and one for JA.
  EXPECT_EQ(changes, 3);
}

TEST_F(TextStringsTest, FillsInValues) {
  // A number and its digits as text must fill the placeholder alike.
  EXPECT_EQ(TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, 25),
            TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, "25"));
  EXPECT_EQ(TextStrings::GetFmt(Localization::ID_ADDED_GOLD, 1250), "Added 1250 Coins");
  // Values beyond what the text asks for are ignored: "Play" has no placeholder, so 3 and 10
  // vanish.
  EXPECT_EQ(TextStrings::GetFmt(Localization::ID_PLAY, 3, 10), "Play");
  // Too few values is an error instead: this text asks for more than the one given, and the call
  // throws.
  EXPECT_THROW(TextStrings::GetFmt(Localization::ID_VIP_PASS_NEW_HELP, "one of two"), std::invalid_argument);
}

// Wrong names, numbers and columns give a harmless answer and no exception, and for rows the log
// says what was wrong.
TEST_F(TextStringsTest, WrongNamesAreToldAndHarmless) {
  TextStrings::Instance()->Initialize("FR");
  // Row names are matched by case, so ID_play is unknown. The answer is then the code of the
  // current language, not an empty text.
  EXPECT_EQ(TextStrings::Get("ID_play"), "FR");
  EXPECT_EQ(LastLine(), "TextString Id is invalid: ID_play");

  const Ref<Localization> table = Localization::Instance();
  // Compares the handles, so both ways must lead to the same row and not just to equal texts.
  EXPECT_EQ(table->GetRow("ID_MEET_AT_LEVEL"), table->GetRow(125));
  // A missing row comes back empty, so callers of GetRow have to test the result before they use
  // it.
  EXPECT_FALSE(table->GetRow("ID_CHURN_GIFT_MESSAGE_HAVE"));
  EXPECT_EQ(LastLine(), "ID_CHURN_GIFT_MESSAGE_HAVE is not a member of the rowIds enumeration.");
  EXPECT_FALSE(table->GetRow(100000));
  EXPECT_EQ(LastLine(), "100000 not found: ex.Message ");
  const Shared<LocalizationRow> row = table->GetRow(Localization::HEADER_CODE);
  // ToString writes one "{code : text} " for each column, with a space after the last one too. In
  // the header row the text is the code itself.
  EXPECT_TRUE(row->ToString().starts_with("{EN : EN} {FR : FR} ") && row->ToString().ends_with("{FI : FI} "));
  // Column 13 is ZH-CN, so asking by code and by index gives the same text twice.
  EXPECT_EQ(row->GetStringData("ZH-CN") + row->GetStringDataByIndex(13), "ZH-CNZH-CN");
  // Column codes must match exactly here, unlike in Initialize, which takes "de" for DE. An
  // unknown code or an index such as 22 or -1 gives an empty text.
  EXPECT_EQ(row->GetStringData("zh-cn") + row->GetStringData("ZH_CN") + (*row)[22] + (*row)[-1], "");
}

// A rowIds value is used directly as an index, so a row put in or left out without its identifier
// would shift the texts of the rows behind it.
TEST_F(TextStringsTest, RowsStandInTheOrderOfTheirIdentifiers) {
  const Ref<Localization> table = Localization::Instance();
  for (int i = 0; i < Localization::rowCount; i++) {
    // Stops at the first mismatch, since one shifted row would make the following ones fail as
    // well.
    ASSERT_EQ(table->rowNames[static_cast<size_t>(i)], EnumName(static_cast<Localization::rowIds>(i)));
  }
  EXPECT_EQ(table->rowNames[LaterTexts::ID_PAYMENT_UNDER_WAY], "ID_PAYMENT_UNDER_WAY");
  // Pins one number far down the table, so that an identifier added above it is noticed even if a
  // row was added with it.
  EXPECT_EQ(Localization::ID_PIGGY_BANK_VAULT_INFO, 1186);
  EXPECT_EQ(TextStrings::Get(Localization::ID_NOINTERNET_WARNING4), "Please try again");
  // The comparison is exact, and the two spaces after "Fill" belong to the stored text.
  EXPECT_EQ(TextStrings::Get(Localization::ID_VAULT_DESC2), "Fill  the piggy vault to break it");
}

// What the game fills in, and tags and line breaks, which many screens count on.
std::multiset<std::string> Marks(const std::string& text) {
  // Finds placeholders of one digit, tags and line breaks. "<b>{0}</b> {0}" gives "<b>", "</b>"
  // and "{0}" twice. A multiset keeps the count but not the order, so a translation may move its
  // marks but not drop or double one.
  static const std::regex mark("\\{\\d\\}|<[^>]*>|\n");
  return {std::sregex_token_iterator(text.begin(), text.end(), mark), {}};
}

TEST_F(TextStringsTest, TranslationsKeepWhatTheGameFillsIn) {
  const Ref<Localization> table = Localization::Instance();
  // The rows before this one are left out of the check.
  for (size_t i = Localization::HEADER_VANTIX_CODE; i < table->Rows.size(); i++) {
    const LocalizationRow& row = *table->Rows[i];
    for (int column = 0; column < LocalizationRow::Length(); column++) {
      EXPECT_NE(row[column], "") << table->rowNames[i];
      // Column 0 serves as the model for the others; it is also compared with itself, which does
      // no harm.
      EXPECT_EQ(Marks(row[column]), Marks(row[0])) << table->rowNames[i] << ": " << row[column];
    }
    // Arabic letters change shape with their neighbours, and the code points from 0620 to 064A do
    // not carry that shape. The stored texts must therefore hold ready joined forms. The stroke
    // 0640 merely lengthens a word and is allowed.
    for (const char16_t unit : Utf16::Units(row.GetStringData("AR"))) {
      const bool basicLetter = unit >= 0x620 && unit <= 0x64a && unit != u'\u0640';
      EXPECT_FALSE(basicLetter) << table->rowNames[i] << " holds letters that stand alone";
    }
  }
}

// Goes through the templates of both folders, hidden labels included, because a wrong row name
// there would otherwise show up only on the screen that uses it.
TEST_F(TextStringsTest, TemplatesNameTextsThatExist) {
  const auto type = engine::AssetStore::Type<GameObject>();
  int labels = 0;
  for (const char* folder : {"bundles", "resources"}) {
    for (Object* found : engine::AssetStore::Get().FindAll(folder, type)) {
      const auto& root = dynamic_cast<GameObject&>(*found);
      for (const Ref<G2UText>& label : root.GetAllBelow<G2UText>(Search::InactiveToo)) {
        // A label that does not set its own text may carry any row name, so it is passed over.
        if (!label->autoSetText) continue;
        EXPECT_GE(Localization::Instance()->IdOf(label->rowId), 0) << label->gameObject->Path() << ": " << label->rowId;
        labels++;
      }
    }
  }
  // Without this the test would also pass if no label had been found.
  EXPECT_GT(labels, 0);
}

}  // namespace
