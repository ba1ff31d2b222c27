/*
 * Checks how a text is read, broken into lines, sized, turned and drawn, for the most part through
 * caret places and measures and not through pictures. The fixture runs the engine around each
 * test, since texts live on game objects. Make puts a text into a box of a given size, Seen turns
 * what was laid out back into strings, and Recorder takes the place of a painter where the drawn
 * quads matter. Tests change fields and then ask again, so a text must notice that its old layout
 * no longer holds. Tag reading, line breaking and letter joining are also called directly, without
 * a text object.
 */
#include "engine/text/Text.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/text/Arabic.h"
#include "engine/text/Letters.h"
#include "engine/text/LineBreaks.h"

namespace {

// Keeps what a text draws.
class Recorder : public Painter {
 public:
  struct Piece {
    const Texture* texture;
    Rect place, area;
    Color color;
  };
  // Nothing that comes as triangles is kept, so pieces holds quads alone, in the order they were
  // drawn.
  void Triangles(const Texture*, const Material*, std::span<const Vertex>, std::span<const int>) override {}
  void Quad(const Texture* texture, const Material*, const Rect& place, const Rect& area, Color color) override {
    pieces.push_back({texture, place, area, color});
  }
  float PixelsPerUnit() const override { return scale; }
  // Shifts first and scales after, so the origin is in units and not in pixels.
  Vector2 OnPicture(Vector2 place) const override { return (place + origin) * scale; }

  float scale = 1;
  Vector2 origin;
  std::vector<Piece> pieces;
};

class TextTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({}); }
  void TearDown() override { App::Quit(); }

  static RichText* Make(const std::string& text, Vector2 size) {
    GameObject* object = GameObject::Create("text");
    object->SetSize(size);
    auto* made = object->Add<RichText>();
    made->text = text;
    return made;
  }
  // The characters of each line from left to right, as they are seen.
  static std::vector<std::string> Seen(AnyText& text) {
    // Tags are taken out first, so i counts shown characters, which is what CaretPlace is asked
    // for.
    const std::u32string codes = engine::ReadTagged(text.text, text.fontSize, text.rightToLeft).codes;
    // The y axis points upwards, so the greatest height comes first to give the lines from top to
    // bottom. The inner map sorts by x, which makes the result independent of the order in which
    // the text is stored.
    std::map<float, std::map<float, std::string>, std::greater<>> lines;
    for (int i = 0; i < static_cast<int>(codes.size()); i++) {
      const Rect place = text.CaretPlace(i);
      // Rounding the height keeps carets together that differ by a hair. The cast to char holds
      // for ASCII only, so texts given to Seen must stay within it.
      if (codes[i] != U'\n') lines[std::round(place.y)][place.x] += static_cast<char>(codes[i]);
    }
    std::vector<std::string> seen;
    for (const auto& [height, line] : lines) {
      std::string& all = seen.emplace_back();
      for (const auto& [x, letter] : line) all += letter;
    }
    return seen;
  }
};

using Lines = std::vector<std::string>;

TEST_F(TextTest, WrapsAtWhiteSpaceAndStandsWhereItIsTold) {
  RichText* text = Make("Tap to shoot\nthe fruits", {190, 200});
  // The space at which a line breaks stays at the end of that line, hence "Tap to " with its
  // space.
  EXPECT_EQ(Seen(*text), (Lines{"Tap to ", "shoot", "the fruits"}));
  text->wrap = false;
  EXPECT_EQ(Seen(*text), (Lines{"Tap to shoot", "the fruits"}));

  text->text = "Go";
  const float width = text->PreferredWidth();
  text->align = TextAlign::TopLeft;
  // Places count from the middle of the box: 190 by 200 has its left edge at -95 and its top at
  // 100.
  EXPECT_FLOAT_EQ(text->CaretPlace(0).x, -95);
  EXPECT_FLOAT_EQ(text->CaretPlace(0).Top(), 100);
  text->align = TextAlign::BottomRight;
  // Index 2 lies behind the last letter of "Go", and its caret marks the right end of the line.
  EXPECT_NEAR(text->CaretPlace(2).x, 95, 0.01);
  EXPECT_NEAR(text->CaretPlace(0).y, -100, 0.01);
  text->align = TextAlign::Center;
  EXPECT_NEAR(text->CaretPlace(0).x, -width / 2, 0.01);

  text->margins = {20, 0, 0, 30};
  // The margins take 20 from the left and 30 from the bottom, so the middle of what remains moves
  // by half of each, 10 to the right and 15 up.
  EXPECT_NEAR(text->CaretPlace(0).x, -width / 2 + 10, 0.01);
  EXPECT_NEAR(text->CaretPlace(0).Center().y, 15, 0.01);
}

TEST_F(TextTest, FindsTheLargestSizeThatFits) {
  RichText* text = Make("Explodes to clear a bunch of fruits!", {300, 100});
  // Asking for the shown size does not lay the text out, so LayOutNow has to come before it is
  // read.
  EXPECT_EQ(text->ShownFontSize(), 0) << "it was never laid out";
  text->autoSize = true;
  text->LayOutNow();
  const float found = text->ShownFontSize();
  EXPECT_GT(found, text->minSize);
  EXPECT_LT(found, text->maxSize);

  text->autoSize = false;
  text->fontSize = found;
  // The size found is now set by hand. It has to fit the height of 100 while one more does not, so
  // the search may miss the best size by less than one.
  EXPECT_LE(text->PreferredHeight(), 100);
  text->fontSize = found + 1;
  EXPECT_GT(text->PreferredHeight(), 100);

  // A long word makes the text smaller rather than being torn.
  text->text = "Glückwunsch";
  text->autoSize = true;
  EXPECT_EQ(text->LineCount(), 1);
  // Nothing fits into 2 by 2, so the search ends at minSize and goes no lower.
  text->gameObject->SetSize({2, 2});
  text->LayOutNow();
  EXPECT_EQ(text->ShownFontSize(), text->minSize);
}

TEST_F(TextTest, RunsFromRightToLeftAsItStands) {
  RichText* text = Make("ab cd 21", {1000, 200});
  text->rightToLeft = true;
  EXPECT_EQ(Seen(*text), (Lines{"12 dc ba"}));
  text->gameObject->SetSize({110, 200});
  // At a width of 110 the text breaks in reading order into "ab cd " and "21". Turning each line
  // then puts the space that ended the first one on its left.
  EXPECT_EQ(Seen(*text), (Lines{" dc ba", "12"})) << "lines are broken first, then turned";
}

// Texts from right to left come with their Latin stretches turned round, tags included.
TEST_F(TextTest, ReadsTagsThatWereTurnedRound) {
  // Only the tags vanish; the letters keep the order they are stored in. A closing tag may come
  // first, as in the second case, where the 5 at index 4 is coloured, or the opening one, as in
  // the fourth, where index 1 is. In the last case the full stop behind the line break is moved
  // ahead of it.
  const struct {
    const char* text;
    const char32_t* codes;
    size_t colored;  // the one character with a colour of its own
  } cases[] = {
      {"<color=#ff0000>5</color>/9", U"5/9", 0},
      {"\u0627 9/>roloc/<5>0000ff#=roloc< \u0627", U"\u0627 9/5 \u0627", 4},
      {"\u0627 <color=#ff0000>5</color>/9 \u0627", U"\u0627 5/9 \u0627", 2},
      {"\u0627>0000ff#=roloc<\u0628>roloc/<\u0627", U"\u0627\u0628\u0627", 1},
      {"\u0627>rb<.\u0627>0000ff#=roloc<\u0628", U"\u0627.\n\u0627\u0628", 4},
  };
  for (const auto& one : cases) {
    const engine::Letters letters = engine::ReadTagged(one.text, 36, true);
    EXPECT_EQ(letters.codes, one.codes) << one.text;
    for (size_t i = 0; i < letters.codes.size(); i++) {
      // Each character is checked, so a colour that spreads to a neighbour fails as well as one
      // that is lost.
      EXPECT_EQ(letters.styles[letters.styleOf[i]].color.has_value(), i == one.colored) << one.text << " at " << i;
    }
  }
}

TEST_F(TextTest, ShowsTagsThatMeanNothing) {
  // Unknown names, closing tags without an opening one and values that make no sense stay in the
  // text as written. Known names count in capitals too. Each of the two broken bytes gives a
  // replacement character of its own, and the space after them survives.
  const std::pair<const char*, const char32_t*> cases[] = {
      {"a < b > c", U"a < b > c"},
      {"<nobody>", U"<nobody>"},
      {"</b>", U"</b>"},
      {"<size=-4>x</size>", U"<size=-4>x</size>"},
      {"<size=nan>x", U"<size=nan>x"},
      {"<color=mauve>x", U"<color=mauve>x"},
      {"<b", U"<b"},
      {"<B>x</B><br>y", U"x\ny"},
      {"bad \xff\xc3 bytes", U"bad \ufffd\ufffd bytes"},
  };
  for (const auto& [text, codes] : cases) EXPECT_EQ(engine::ReadTagged(text, 36, false).codes, codes) << text;

  RichText* typed = Make("<b>x</b>", {500, 100});
  const float tagged = typed->PreferredWidth();
  typed->markup = false;
  // Without markup all eight characters are shown and not just the x.
  EXPECT_GT(typed->PreferredWidth(), 3 * tagged);
}

TEST_F(TextTest, BreaksLinesWhereTheScriptAllows) {
  // There is one mark for each code, and a bar means that a line may break before it. In "ab cd"
  // the bar is at index 3, the c, so the space stays on the line above.
  const std::pair<const char32_t*, const char*> cases[] = {
      {U"ab cd", "   | "},
      {U"5\u202f000 x", "      |"},       // these spaces hold together
      {U"축하 합니다", "   |  "},         // Korean words stay whole
      {U"报酬です。「は」", "     |  "},  // phrases too, with their full stops and brackets
      {U"報酬をもらおう！", "        "},
      {U"接続してください", "    |   "},
      {U"500をVIPに", "    |   "},
      {U"杜薇莎的解锁", "   || "},
      {U"ผลไม้กับเพื่อน", "     |  |     "},
  };
  for (const auto& [text, expected] : cases) {
    std::string found;
    for (const bool may : engine::LineBreaks(text)) found += may ? '|' : ' ';
    EXPECT_EQ(found, expected);
  }
}

TEST_F(TextTest, LeavesOutWhatFindsNoRoom) {
  RichText* text = Make("one two three four five", {130, 90});
  EXPECT_GT(text->LineCount(), 2);
  text->overflow = TextOverflow::Cut;
  EXPECT_EQ(text->LineCount(), 2);
  text->overflow = TextOverflow::Dots;
  text->wrap = false;
  text->align = TextAlign::Left;
  Recorder recorder;
  text->Draw(recorder);
  // The right edge is 65 from the middle. The last quad may pass it by 2 at most, and must end
  // beyond 40 to show that the room is used and not given up early.
  EXPECT_LE(recorder.pieces.back().place.Right(), 67);
  EXPECT_GT(recorder.pieces.back().place.Right(), 40);
}

TEST_F(TextTest, HasTheLettersOfEveryLanguage) {
  const char* samples[] = {"Français Œuvre «À bientôt»",
                           "Größe ẞ „süß“",
                           "¡Señor! ¿Qué?",
                           "Ação Você",
                           "Pусский Ёжик",
                           "Tiếng Việt Ằ Ữ ỹ đ",
                           "čeština ě š ř ů",
                           "Türk ığİŞ",
                           "Æble Øen Åå",
                           "ไทย น้ำผึ้ง ฿",
                           "中國傳統的 獎勵",
                           "简体中文 奖励",
                           "한국어 축하합니다 쀍",
                           "日本語 おめでとう！「レベル」",
                           "ﻋﺮﺑﻰ ﻻ ﻷ ﻵ ﺅ ﺉ ﺔ ﻟ ﻫ ، ؟",
                           "€ £ ¥ ₩ ₺ ₹ ₫ … – ™ ©",
                           "👍 👋 🙏 🎉 🔥 💪 😂 😊 😭 🤣 🌹 🎁 ⭐ 🍀"};
  // The glyph for the replacement character stands for whatever is missing, so another code that
  // leads to the same glyph has no letter of its own.
  const uint32_t box = Font::Common().Find(U'\ufffd').glyph;
  for (const char* sample : samples) {
    for (const char32_t code : engine::ToCodePoints(sample)) {
      const engine::FontGlyph found = Font::Common().Find(code);
      EXPECT_TRUE(found.face && found.glyph != box) << sample << ": " << std::hex << static_cast<uint32_t>(code);
    }
  }
  // Whatever the engine has logged by now also fails the test, with its text as the message.
  for (const Log::Line& line : Log::Lines()) ADD_FAILURE() << line.text;
}

TEST_F(TextTest, FallbacksServeAllTextsWithTheFont) {
  Font latin({"Comfortaa:bold"});
  Font wide({"DejaVu Sans Mono", "DejaVu Sans:bold"});
  RichText* text = Make("\u2603\u2603\u2603", {500, 100});  // snowmen
  RichText* other = Make("\u2603\u2603", {500, 100});
  text->font = other->font = &latin;
  const float before = text->PreferredWidth();
  latin.AddFallback(&wide);
  const float lent = text->PreferredWidth();
  EXPECT_NE(lent, before);
  // Both texts have been measured or made before the fallback came. Three snowmen times two and
  // two times three are both six widths, so they agree only if both texts use the lent letter.
  EXPECT_NEAR(other->PreferredWidth() * 3, lent * 2, 0.01);
  latin.ClearFallbacks();
  EXPECT_EQ(text->PreferredWidth(), before);
}

TEST_F(TextTest, DrawsLettersPixelByPixelAboveTheirOutline) {
  RichText* text = Make("A", {100, 100});
  text->color = {1, 0, 0, 0.5f};
  text->OwnMaterial().outline = 0.1f;
  text->OwnMaterial().outlineColor = Color::Black();
  Recorder recorder;
  // With this scale and origin a height of 0 falls on 11.4 * 1.7 = 19.38 pixels, so the text has
  // to move its line to reach a whole one.
  recorder.scale = 1.7f;
  recorder.origin = {20.3f, 11.4f};
  text->Draw(recorder);
  ASSERT_EQ(recorder.pieces.size(), 2u);
  // The outline keeps its own black but takes over the alpha of the text, 0.5. It is drawn first
  // so that the letter covers it.
  EXPECT_EQ(recorder.pieces[0].color, (Color{0, 0, 0, 0.5f}));
  EXPECT_EQ(recorder.pieces[1].color, text->color);
  EXPECT_GT(recorder.pieces[0].place.width, recorder.pieces[1].place.width + 0.1f * 36);

  const Recorder::Piece& letter = recorder.pieces[1];
  // The area is a share of the texture, so times the texture's height it gives rows of the
  // texture. They must match the rows of pixels covered, or the letter would be blurred by
  // stretching.
  EXPECT_NEAR(letter.area.height * static_cast<float>(letter.texture->Height()), letter.place.height * 1.7f, 0.2f);
  const float bottom = recorder.OnPicture({0, letter.place.y}).y;
  EXPECT_NEAR(bottom, std::round(bottom), 0.02f) << "the line stands between two rows of pixels";
}

TEST_F(TextTest, KnowsWhichLinkIsTouched) {
  RichText* text = Make("see <link=\"https://example.com/a\">here</link>", {500, 60});
  text->gameObject->SetPosition({3, 4, 0});
  text->gameObject->SetLocalScale(0.01f);
  const auto at = [&](int character) {
    // A little to the right of the caret and halfway up lies the letter itself. Caret places are
    // local to the text while LinkAt takes a point in the world, so the position and the scale
    // have to be undone correctly.
    const Vector2 place = text->CaretPlace(character).Center() + Vector2(3, 0);
    return text->LinkAt(text->gameObject->WorldPoint(place));
  };
  // In "see here" index 0 is outside the link and 5 is inside, as the tag itself takes up no
  // index.
  EXPECT_EQ(at(0), "");
  EXPECT_EQ(at(5), "https://example.com/a");
}

TEST_F(TextTest, StandsInTheWorldInTheSizeOfItsSprites) {
  auto* text = GameObject::Create("score")->Add<WorldText>();
  text->text = "+10\n+20";
  text->fontSize = 50;
  // Heights are in world units here: a line of size 50 takes 0.6, two take 1.2.
  EXPECT_NEAR(text->PreferredHeight(), 2 * 0.6f, 0.001f);
  EXPECT_NEAR(text->Bounds().Center().x, 0, 0.02f);
  EXPECT_GT(text->Bounds().height, 0.9f);
  EXPECT_EQ(text->LineCount(), 2);
}

TEST_F(TextTest, ComesFromTemplatesAndIsCopied) {
  RichText* text = Make("", {100, 100});
  const Json fields = Json::Parse(
      R"({"text": "Hi", "align": "TopRight", "margins": [1, 2, 3, 4], "autoSize": true, "overflow": "Dots"})");
  TypeOf<RichText>().Read(text, fields, ReadScope::None());
  const auto copy = GameObject::Copy(*text->gameObject)->Get<RichText>();
  EXPECT_EQ(static_cast<const TextSettings&>(*copy), static_cast<const TextSettings&>(*text));
  // The comparison above would also hold if nothing had been read at all, so two fields are
  // checked against the JSON.
  EXPECT_EQ(copy->align, TextAlign::TopRight);
  EXPECT_EQ(copy->margins, (Margins{1, 2, 3, 4}));
}

TEST_F(TextTest, JoinsArabicLetters) {
  // The second letter does not join onwards, so the third takes its initial form although it
  // stands inside the word.
  EXPECT_EQ(JoinArabic("عربى 5"), "\ufecb\ufeae\ufe91\ufef0 5");
  // These two letters merge into a single code.
  EXPECT_EQ(JoinArabic("لا"), "\ufefb");
  // Vowel marks are dropped, so both spellings give the same.
  EXPECT_EQ(JoinArabic("شُكرًا"), JoinArabic("شكرا"));
  EXPECT_EQ(JoinArabic("شراء"), "\ufeb7\ufeae\ufe8d\ufe80");
}

TEST(DirectedTextTest, EachScriptKeepsItsDirectionAmongOthers) {
  struct Case {
    std::string written, laidOut;
    bool rightToLeft;
  };
  const std::string arab = "\ufecb\ufeae\ufe8f", turned = "\ufe8f\ufeae\ufecb";
  // In these cases the first letter sets the direction of the whole. In a text from left to right
  // the Arabic stretch is stored turned. In one from right to left the others are, so 12 becomes
  // 21 and reads properly once the whole line is turned. Brackets are swapped there for the same
  // reason.
  for (const Case& one : {Case{"Привет (you)", "Привет (you)", false},
                          {"Hi عرب and bye", "Hi " + turned + " and bye", false},
                          {"عرب Да 12", arab + " 21 аД", true},
                          {"(عرب)\n\nعرب!", ")" + arab + "(\n\n" + arab + "!", true},
                          {"", "", false}}) {
    EXPECT_EQ(Directed(one.written).text, one.laidOut);
    EXPECT_EQ(Directed(one.written).rightToLeft, one.rightToLeft) << one.written;
  }
}

}  // namespace
