/*
 * Checks the text components: languages, right-to-left writing, composed texts, font fallbacks,
 * shared font sizes, animated hints and a store for values. The fixture starts the app with its
 * content and sets English. Make builds a labelled widget with a component filled from JSON, and
 * Speak switches the language, which live texts are expected to follow without a step. Tests
 * compare Get, which gives the text as it was meant, with the widget, which holds the text as it
 * is drawn. Run and App::Step serve the parts that need time.
 */
#include <gtest/gtest.h>

#include "core/QivUpdateManager.h"
#include "engine/app/App.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "text/FmtG2UText.h"
#include "text/G2UText.h"
#include "text/LanguageBound.h"
#include "text/TextStrings.h"
#include "text/UnicodeText.h"
#include "ui/InMemoryMap.h"
#include "ui/texts/AnimateG2UTexts.h"
#include "ui/texts/QivTextSetter.h"
#include "ui/texts/TextGroup.h"
#include "ui/texts/TruncateName.h"

namespace {

// References are assets and the names of root objects.
class SceneScope : public ReadScope {
  Object* Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted) override {
    // References starting with @ go to the assets, where fits and wanted are applied. A plain name
    // yields the object found in the scenes, whatever type was asked for.
    if (reference[0] == '@') return engine::AssetScope().Find(reference, fits, wanted);
    return Scenes::FindObject(reference).Get();
  }
};

class TextsTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start(App::WithContent());
    Log::EchoToConsole(false);
    Speak("EN");
  }
  void TearDown() override { App::Quit(); }

  static void Speak(const std::string& code) { TextStrings::Instance()->Initialize(code); }

  // An object with a widget and a component, whose fields are given as in a template.
  template <class T, class Widget = RichText>
  static T* Make(const char* fields = "{}", Vector2 size = {300, 60}) {
    GameObject* object = GameObject::Create("label");
    object->SetActive(false);
    object->SetSize(size);
    object->Add<Widget>();
    T* made = object->Add<T>();
    SceneScope scope;
    TypeOf<T>().Read(made, Json::Parse(fields), scope);
    object->SetActive(true);
    return made;
  }
  // Meant for objects that carry a RichText; a label made with the plain Text widget has to be
  // read through Get<Text>().
  static RichText& RichOf(const Component& component) { return *component.gameObject->Get<RichText>(); }
  static void Run(double seconds) {
    for (int i = 0; i < std::lround(seconds * 60); i++) App::Step();
  }
};

TEST_F(TextsTest, NumbersStayReadableFromRightToLeft) {
  auto* rich = Make<QivText>();
  auto* plain = Make<QivText, Text>();
  Speak("AR");
  // These are the joined forms of the letters, as they are drawn. The same word typed with
  // ordinary letters is converted to them further down.
  const std::string arabic = "\ufecb\ufeae\ufe91\ufef0";
  for (QivText* text : {rich, plain}) text->Set(arabic + " 250");
  // The widget lays characters from right to left, so the digits are stored reversed to be read as
  // 250. The plain Text does not turn its line and keeps them as they are, and Get returns 250 for
  // both.
  EXPECT_EQ(RichOf(*rich).text, arabic + " 052");  // drawn from the right
  EXPECT_TRUE(rich->GetRTL());
  EXPECT_EQ(plain->gameObject->Get<Text>()->text, arabic + " 250");
  EXPECT_FALSE(plain->GetRTL());
  for (QivText* text : {rich, plain}) EXPECT_EQ(text->Get(), arabic + " 250");

  rich->Set("عربى");
  EXPECT_EQ(RichOf(*rich).text, arabic) << "typed letters are joined";
  rich->allowRTL = false;
  rich->Set("250");
  EXPECT_FALSE(rich->GetRTL());
  Speak("EN");
  // allowRTL is still false and the language is English, so the forced setting outranks both.
  rich->SetForcedRTL(true);
  rich->Set("250");
  EXPECT_TRUE(rich->GetRTL());
}

TEST_F(TextsTest, TextsOnScreenFollowTheLanguageAtOnce) {
  auto* row = Make<G2UText>(R"({"rowId": "ID_PLAY", "prepend": "<", "append": ">"})");
  // Without autoSetText the text is left to the code, so "mine" outlives the language change.
  auto* own = Make<G2UText>(R"({"rowId": "ID_PLAY", "autoSetText": false})");
  auto* hidden = Make<G2UText>(R"({"rowId": "ID_PLAY"})");
  hidden->gameObject->SetActive(false);
  own->Set("mine");
  EXPECT_EQ(row->Get(), "<Play>");
  Speak("DE");
  // The hidden text has changed too, although its object was inactive during the switch.
  EXPECT_EQ(row->Get() + hidden->Get() + own->Get(), "<Spielen>Spielenmine");
  // A text set by hand over a row lasts until the next language change, which writes the row
  // again.
  row->Set("other");
  Speak("EN");
  EXPECT_EQ(row->Get(), "<Play>");

  // Row ids are matched by case; an unknown one shows the language code in place of a text.
  EXPECT_EQ(Make<G2UText>(R"({"rowId": "ID_play"})")->Get(), "EN");
  GameObject* bare = GameObject::Create("no widget");
  // With no widget to write to, Set must do no harm and Get gives an empty string.
  bare->Add<G2UText>()->Set("x");
  EXPECT_EQ(bare->Get<QivText>()->Get(), "");
  bare->DestroyNow();
  // The text above has just been destroyed, so this change would reach it if it were still
  // listening.
  Speak("DE");
}

TEST_F(TextsTest, ComposedTexts) {
  // The separator stands between the rows and not after the last one. With both options the line
  // break comes before the colon, and with no rows just prepend and append remain.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"rowIds": ["ID_LEVEL", "ID_SCORE"]})", "LevelScore"},
      {R"({"rowIds": ["ID_LEVEL", "ID_SCORE"], "addNewLine": true})", "Level\nScore"},
      {R"({"rowIds": ["ID_LEVEL", "ID_SCORE"], "semiColon": true})", "Level: Score"},
      {R"({"rowIds": ["ID_LEVEL", "ID_SCORE"], "semiColon": true, "addNewLine": true})", "Level\n: Score"},
      {R"({"prepend": "<", "append": ">"})", "<>"},
  };
  for (const auto& [fields, text] : cases) EXPECT_EQ(Make<MultiTagG2UText>(fields)->Get(), text) << fields;

  EXPECT_EQ(Make<FmtG2UText>(R"({"rowId": "ID_ADDED_GOLD", "prepend": "+", "append": "!"})")->Get(), "+Added 5 Coins!");
  // Clearing the log makes the message about the missing row the first line, which is the one
  // checked below.
  Log::Clear();
  EXPECT_EQ(Make<FmtG2UText>(R"({"rowId": "ID_NONE"})")->Get(), "EN");
  EXPECT_TRUE(Log::Lines()[0].text.starts_with("Invalid text Row Id :ID_NONE on ")) << Log::Lines()[0].text;
  EXPECT_TRUE(Log::Lines()[0].text.ends_with("label.")) << Log::Lines()[0].text;

  // What code has set before the object appeared stays until the language changes.
  GameObject* object = GameObject::Create("early");
  object->SetActive(false);
  object->Add<RichText>();
  auto* early = object->Add<MultiTagG2UText>();
  early->Set("early");
  object->SetActive(true);
  EXPECT_EQ(early->Get(), "early");
  // The component has no row ids, so writing itself anew in German leaves it empty.
  Speak("DE");
  EXPECT_EQ(early->Get(), "");
}

TEST_F(TextsTest, ObjectsOfOneLanguageComeAndGo) {
  auto* english = Make<EnglishOnly>();
  auto* others = Make<NonEnglishOnly>();
  auto* name = Make<CurrentLanguage>();
  auto* shifted = Make<QivText>();
  shifted->gameObject->Add<TextPositionControl>();
  App::Step();
  // Starting with German makes both rounds real changes. The English object is switched off in the
  // first and has to come back in the second, so it must hear of the language while inactive.
  for (const auto& [code, own] : {std::pair("DE", "Deutsch"), std::pair("EN", "English")}) {
    Speak(code);
    EXPECT_EQ(name->Get(), own);
    // Wrapping one side in std::string compares the letters; two const char* would compare
    // addresses.
    EXPECT_EQ(english->gameObject->IsActive(), code == std::string("EN"));
    EXPECT_EQ(others->gameObject->IsActive(), code != std::string("EN"));
  }
  Speak("AR");
  // The text is set again after each switch, and the margins are read after that: -28 in Arabic,
  // the defaults in English.
  shifted->Set("x");
  EXPECT_EQ(RichOf(*shifted).margins, (Margins{0, -28, 0, 0}));
  Speak("EN");
  shifted->Set("x");
  EXPECT_EQ(RichOf(*shifted).margins, Margins());
}

TEST_F(TextsTest, PicturesAndColorsSuitTheLanguageInWhichTheyAppear) {
  const char* colors = R"({"normalColor": "#ff0000", "unicodeColor": "#00ff00"})";
  const char* picture = R"({"nonEnglish": "@widgets/gem"})";
  // French tells the two rules apart: it keeps the normal colour like English but takes the
  // non-English picture like Korean. New objects are made for each language because the choice is
  // checked as they appear.
  for (const char* code : {"EN", "FR", "KO"}) {
    Speak(code);
    auto* text = Make<UnicodeFontColorController>(colors);
    auto* image = Make<ImageLocalization, Image>(picture);
    App::Step();
    EXPECT_EQ(RichOf(*text).color, code == std::string("KO") ? Color(0, 1, 0, 1) : Color(1, 0, 0, 1)) << code;
    EXPECT_EQ(static_cast<bool>(image->gameObject->Get<Image>()->sprite), code != std::string("EN")) << code;
  }
}

TEST_F(TextsTest, FontsBorrowChineseJapaneseAndKoreanLettersOnce) {
  // The font lives on the stack while the texts point to it. They are destroyed at once at the end
  // of the test, since TearDown runs after the font has gone.
  Font font({"Comfortaa:bold"});
  List<QivText*> texts;
  for (int i = 0; i < 3; i++) {
    GameObject* object = GameObject::Create("label");
    object->Add<RichText>()->font = &font;
    texts.push_back(object->Add<QivText>());
  }
  Speak("JA");
  // Three texts share the font, yet the fallback is added once. Changing from Japanese to Korean
  // must not add it again, and French takes it away.
  EXPECT_EQ(font.Fallbacks(), List<Ref<Font>>{Resources::Get<Font>("Unicode_CJK")});
  Speak("KO");
  EXPECT_EQ(font.Fallbacks().Count(), 1);
  Speak("FR");
  EXPECT_EQ(font.Fallbacks().Count(), 0);
  for (QivText* text : texts) text->gameObject->DestroyNow();
}

TEST_F(TextsTest, AGroupTakesTheSizeThatFitsAll) {
  QivUpdateManager::Instance();
  List<QivText*> labels;
  for (const char* shown : {"Go", "A good deal longer", ""}) {
    auto* label = Make<QivText>("{}", {200, 60});
    RichOf(*label).maxSize = 100;
    // Without wrapping, a longer text can fit the 200 by 60 box only by getting smaller, which
    // gives each label its own best size.
    RichOf(*label).wrap = false;
    label->Set(shown);
    label->gameObject->Add<TextGroup>();
    labels.push_back(label);
  }
  const int longest = labels[1]->GetBestFitFontSize();
  // If the sizes were equal, the checks that follow would pass without any grouping.
  ASSERT_LT(longest, labels[0]->GetBestFitFontSize());
  // Gives the group three steps to settle, then expects each label to have the common size as a
  // fixed one, with best fit switched off.
  const auto expectAll = [&](int size) {
    for (int i = 0; i < 3; i++) App::Step();
    for (QivText* label : labels) {
      EXPECT_EQ(RichOf(*label).fontSize, static_cast<float>(size));
      EXPECT_FALSE(label->GetBestFit());
    }
  };
  expectAll(longest);
  labels[2]->Set("Now this one is by far the longest of all");
  const int shorter = labels[2]->GetBestFitFontSize();
  ASSERT_LT(shorter, longest);
  expectAll(shorter);
  labels[2]->gameObject->Destroy();
  // The pointer is dropped before expectAll steps the app, because the label is destroyed by then.
  // The group should then grow back to the size of the longest text left.
  labels.pop_back();
  expectAll(longest);
}

TEST_F(TextsTest, HintsAreTypedKeptAndWiped) {
  auto* hints = Make<AnimateG2UTexts>();
  const std::string first = TextStrings::Get(Localization::ID_WHEEL_TAP_ANYWHERE);
  // Typing takes a tenth of a second per character, at most 1.5, plus 0.5: ten characters take 1.5
  // seconds, and fifteen or more take 2.
  const double typing = std::min(static_cast<double>(first.size()) / 10, 1.5) + 0.5;
  // A quarter of a second passes before typing begins. Halfway through, about half of the hint is
  // expected, give or take two characters.
  Run(0.25 + typing / 2);
  EXPECT_EQ(hints->Get(), first.substr(0, hints->Get().size()));
  EXPECT_NEAR(static_cast<double>(hints->Get().size()), static_cast<double>(first.size()) / 2, 2);
  // This finishes the typing and waits 2.4 seconds more, with the whole hint still standing. The
  // next 0.7 seconds cover the wiping, and 2.3 more are enough to type the second hint.
  Run(typing / 2 + 2.4);
  EXPECT_EQ(hints->Get(), first);
  Run(0.7);
  const std::string second = TextStrings::Get(Localization::ID_WHEEL_TAP_LONGER);
  Run(2.3);
  EXPECT_EQ(hints->Get(), second);
  hints->gameObject->SetActive(false);
  Run(5);
  EXPECT_EQ(hints->Get(), second);
}

TEST_F(TextsTest, TextsThatFollowOthers) {
  auto* setter = Make<QivText>()->gameObject->Add<QivTextSetter>();
  const Ref<QivText> label = setter->gameObject->Get<QivText>();
  setter->text = "tick";
  App::Step();
  EXPECT_EQ(label->Get(), "tick");
  // The setter's own text has not changed, so the next step must not write "tick" over this.
  label->Set("by hand");
  App::Step();
  EXPECT_EQ(label->Get(), "by hand");

  Speak("AR");
  label->Set("\ufec9 250");
  // The copy has to take the text as Get gives it. Taken from the widget, where the digits are
  // already reversed, 250 would be turned round twice.
  EXPECT_EQ(Make<DuplicateText>(R"({"Reference": "label"})")->Get(), "\ufec9 250");
}

TEST_F(TextsTest, LongNamesAreCutAfterAWord) {
  auto* name = Make<TruncateName>();
  // A short name passes whole; a long one is cut at the space, with no half word left behind.
  const std::pair<const char*, const char*> cases[] = {{"Anouk", "Anouk"}, {"Silver Birch", "Silver"}};
  for (const auto& [full, shown] : cases) {
    name->SetText(full);
    EXPECT_EQ(name->Get(), shown);
  }
}

TEST_F(TextsTest, ValuesAreHandedFromScreenToScreen) {
  const Ref<InMemoryMap> map = InMemoryMap::Instance();
  map->Set("product", "small");
  map->Set("product", "large");
  map->Set("none", nullptr);
  EXPECT_EQ(map->Get<std::string>("product"), "large");
  // A missing key gives the fallback, 7, or without one the type's zero: 7 + 0 = 7.
  EXPECT_EQ(map->Get<int>("missing", 7) + map->Get<int>("missing"), 7);
  // A stored null counts as no value: it reads as an empty string, or as the fallback if one is
  // given.
  EXPECT_EQ(map->Get<std::string>("none"), "");
  EXPECT_EQ(map->Get<std::string>("none", "fallback"), "fallback");
}

}  // namespace
