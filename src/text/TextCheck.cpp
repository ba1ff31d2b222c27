/*
 * Finds texts that don't fit their place, and letters without a glyph, in the languages of the
 * table. CheckTexts copies the templates and scenes that hold texts into Specimens, then switches
 * through the languages: it looks up the letters of each row, translates the copies, arranges
 * their layouts and measures the labels. TextWatch does the like for live scenes without changing
 * what they show. Both use RowBehind to trace an English text back to its row and values, so that
 * FilledRow can build it in another language for FaultOfFit to measure. RowBehind relies on lists
 * whose index is the row's id.
 */
#include "text/TextCheck.h"

#include <filesystem>
#include <optional>
#include <set>

#include "engine/app/App.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Template.h"
#include "engine/culture/Culture.h"
#include "engine/text/Arabic.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/Text.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/world/Scenes.h"
#include "engine/world/World.h"
#include "text/FmtG2UText.h"
#include "text/G2UText.h"
#include "text/LanguageBound.h"
#include "text/TextStrings.h"

namespace {

constexpr Vector2 smallestScreen{720, 1280};
constexpr float smallestReadableSize = 16;
// Lines have air above and below their letters, which may lie outside the box. A share of the font size.
constexpr float airAroundLines = 0.3f;

// A row with the values that fill its gaps, or with the numbers that stand around it.
struct FilledRow {
  int id = 0;
  std::array<std::string, 3> values;
  std::string before, after;

  size_t Added() const { return values[0].size() + values[1].size() + values[2].size() + before.size() + after.size(); }
  std::string In(const std::string& language) const {
    const std::string row = Localization::Instance()->GetRow(id)->GetStringData(language);
    // Values go in by the number of their gap, so a translation may place {1} before {0}.
    return before + Format(row, values[0], values[1], values[2]) + after;
  }
};

List<std::string> Cells(Localization::rowIds id) {
  List<std::string> cells;
  for (int i = 0; i < LocalizationRow::Length(); i++) cells.push_back((*Localization::Instance()->GetRow(id))[i]);
  return cells;
}

List<std::string> RowsIn(const std::string& language) {
  List<std::string> rows;
  for (const Shared<LocalizationRow>& row : Localization::Instance()->Rows)
    rows.push_back(row->GetStringData(language));
  return rows;
}

// What must stand in the gaps of the pattern to give the text; nothing when the words around them differ.
std::optional<std::array<std::string, 3>> GapsIn(std::string_view text, std::string_view pattern) {
  std::array<std::string, 3> values;
  // For "Day 12 of 30" and the pattern "Day {0} of {1}": "Day " is cut off both, the next words "
  // of " are found at 2, so gap 0 is "12"; then " of " goes, and the empty pattern leaves all of
  // "30" to gap 1. A gap ends at the first place where the next words occur.
  for (size_t gap; (gap = pattern.find('{')) != std::string_view::npos;) {
    if (!text.starts_with(pattern.substr(0, gap))) return {};
    // A gap is three characters long, with one digit between the braces; at() throws for a digit
    // above 2.
    std::string& value = values.at(static_cast<size_t>(pattern[gap + 1] - '0'));
    text.remove_prefix(gap);
    pattern.remove_prefix(gap + 3);
    // When two gaps touch, the words between them are empty and found at 0, so the first gets
    // nothing and the second takes the text.
    const size_t end = pattern.empty() ? text.size() : text.find(pattern.substr(0, pattern.find('{')));
    if (end == std::string_view::npos) return {};
    value = text.substr(0, end);
    text.remove_prefix(end);
  }
  return text == pattern ? std::optional(values) : std::nullopt;
}

// Single letters, such as those of "2h 5m", are no words.
bool HasWords(const std::string& text) {
  return std::ranges::adjacent_find(
             text, [](unsigned char a, unsigned char b) { return std::isalpha(a) && std::isalpha(b); }) != text.end();
}

// Takes the row as a pattern first, then as a piece of the text: the row "Play" in "Play (3)"
// leaves " (3)" after it.
std::optional<FilledRow> AsFilledRow(const std::string& text, int id, const std::string& row) {
  if (const auto values = GapsIn(text, row)) return FilledRow{.id = id, .values = *values};
  const size_t at = text.find(row);
  if (at == std::string::npos) return {};
  const FilledRow found{.id = id, .before = text.substr(0, at), .after = text.substr(at + row.size())};
  // The added x stands for the row's edge: in "Splay" the row "play" has "S" before it, and "Sx"
  // counts as a word, so the match is refused. An empty row is found at 0 with the whole text
  // after it and is refused here too, since RowBehind passes only texts with words.
  return HasWords(found.before + "x") || HasWords("x" + found.after) ? std::nullopt : std::optional(found);
}

// Of all rows that could have made the English text, the one to which least was added.
std::optional<FilledRow> RowBehind(const std::string& text, const List<std::string>& english) {
  if (!HasWords(text)) return {};
  std::optional<FilledRow> best;
  for (int id = Localization::HEADER_VANTIX_CODE + 1; id < english.Count(); id++) {
    const auto found = AsFilledRow(text, id, english[static_cast<size_t>(id)]);
    // For "Day 12" the row "Day {0}" adds 2, "Day" adds 3 and "{0}" adds 6, so the first wins. On
    // a tie the lowest id stays.
    if (found && (!best || found->Added() < best->Added())) best = found;
  }
  return best;
}

bool BreaksInsideWord(const engine::TextLayout& layout, const std::u32string& codes) {
  if (layout.lines < 2) return false;
  const std::vector<bool> mayBreak = engine::LineBreaks(codes);
  for (size_t i = 1; i + 1 < layout.letters.size(); i++) {
    const bool beginsLine = layout.letters[i].place.y != layout.letters[i - 1].place.y;
    if (beginsLine && !mayBreak[static_cast<size_t>(layout.letters[i].index)]) return true;
  }
  return false;
}

// What is much too small is about to grow.
float ScaleOnCanvas(const GameObject& object) {
  const Ref<Canvas> canvas = Canvas::RootOf(object);
  float scale = 1;
  for (const GameObject* at = &object; at && !(canvas && at == canvas->gameObject); at = at->Parent()) {
    // A popup at 0.1 with a text at 0.8 in it gives 0.8, as factors below 0.5 are left out.
    if (at->LocalScale().y >= 0.5f) scale *= at->LocalScale().y;
  }
  return scale;
}

// Empty when the words sit well in the text's box.
std::string FaultOfFit(const AnyText& text, const std::string& words, float scale) {
  const GameObject& object = *text.graphic.gameObject;
  const float points = object.Get<WorldText>() ? 100 : 1;
  const Rect room{0, 0, object.Width() * points - text.margins.left - text.margins.right,
                  object.Height() * points - text.margins.top - text.margins.bottom};
  TextSettings whole = text;
  whole.text = words;
  // Nothing may be cut while measuring, or the layout could hide the overflow that is looked for.
  whole.overflow = TextOverflow::Show;
  const engine::Typesetter setter(whole, text.font ? *text.font : Font::Common());
  const engine::TextLayout layout = setter.LayOut(room, true);

  const bool isShown = text.overflow == TextOverflow::Show;
  // At size 40 a shown text or a single line may stand 12 over the height; several lines in a box
  // that cuts get only 1.
  const float air = isShown || layout.lines == 1 ? airAroundLines * layout.fontSize : 1;
  std::string fault;
  if (layout.size.x > room.width + 1 || layout.size.y > room.height + air) {
    fault = isShown ? "runs over its box" : "is cut";
  } else if (BreaksInsideWord(layout, setter.Text().codes)) {
    fault = "breaks inside a word";
  } else if (text.autoSize && layout.fontSize < text.maxSize && layout.fontSize * scale < smallestReadableSize) {
    // Size 18 at scale 0.8 gives 14.4, which is under 16. A text already at its maxSize passes,
    // however small.
    fault = "shrinks too far";
  } else {
    return {};
  }
  return Format("{0} ({1} by {2}, size {3})", fault, static_cast<int>(room.width), static_cast<int>(room.height),
                static_cast<int>(layout.fontSize));
}

// Whether a row or a column around a text needs more room than it has, or has grown wider than what holds it.
bool CrowdsItsGroup(const GameObject& text) {
  // Reads the sizes as they stand, so the layouts must have been arranged for the current words.
  // Goes up to, but not including, the topmost object.
  for (const GameObject* at = &text; at->Parent(); at = at->Parent()) {
    const Ref<RowLayout> row = at->Get<RowLayout>();
    const Ref<ColumnLayout> column = at->Get<ColumnLayout>();
    const Ref<ContentSizeFitter> fitter = at->Get<ContentSizeFitter>();
    if (row && !row->controlWidth && row->PreferredWidth() > at->Width() + 1) return true;
    if (column && column->PreferredHeight() > at->Height() + 1) return true;
    if (fitter && fitter->fitWidth && at->Parent()->IsRect() && at->Width() > at->Parent()->Width() + 1) return true;
  }
  return false;
}

// Such a box follows its words.
bool IsSizedByLayout(const GameObject& text) {
  const Ref<LineLayout> line = text.Parent() ? text.Parent()->Get<LineLayout>() : nullptr;
  return text.Get<ContentSizeFitter>() || (line && (line->controlWidth || line->controlHeight));
}

// Copies of all templates and scenes. They stay switched off, so that nothing of the game begins to run.
class Specimens {
 public:
  // english has its own initializer and is filled before this body runs, so Add can use it. The
  // screen is switched off before anything is put below it.
  Specimens() : screen(GameObject::Create("Texts")) {
    screen->SetActive(false);
    screen->MakeRect();
    screen->SetSize(smallestScreen);
    AddTemplates();
    AddScenes();
  }
  ~Specimens() { screen->DestroyNow(); }
  Specimens(const Specimens&) = delete;

  // English comes first.
  void Check(const std::string& language, std::vector<std::string>& faults) {
    // All words come before all layouts, and widths before heights, because a column's height
    // depends on how its texts wrap within their widths.
    for (const Label& label : labels) label.Translate(language);
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
      for (const Ref<engine::LayoutPart>& part : layouts) part->Arrange(axis);
    }
    std::set<std::string> told;  // templates lie inside each other
    for (Label& label : labels) {
      const GameObject& object = *label.source->gameObject;
      const bool isCrowded = CrowdsItsGroup(object);
      // Noted before the skip below, so that a text under NonEnglishOnly has its English state
      // too.
      if (language == "EN") label.isAlwaysCrowded = isCrowded;
      if (!label.IsSeenIn(language)) continue;
      // A group too full even in English is no fault of the translation, so the text is judged by
      // its own box instead.
      const std::string fault = isCrowded && !label.isAlwaysCrowded
                                    ? "crowds its group"
                                    : FaultOfFit(*label.widget, label.widget->text, ScaleOnCanvas(object));
      const std::string line = " in " + language + " " + fault + ": " + label.source->Get();
      // The line in told leaves out the place, so a fault in a nested template is told once, under
      // the first place that shows it.
      if (!fault.empty() && told.insert(line).second) faults.push_back(label.place + line);
    }
  }

 private:
  struct Label {
    std::string place;
    Ref<QivText> source;
    AnyText* widget;
    std::optional<FilledRow> sample;  // for a text that code sets
    bool isAlwaysCrowded = false;     // a template may hold more than is ever shown at once

    void Translate(const std::string& language) const {
      if (sample) {
        // Only the sample takes the language from the parameter; Refresh is given none, so
        // CheckTexts sets the current language first.
        source->Set(sample->In(language));
      } else if (auto* composed = dynamic_cast<ComposedText*>(source.Get())) {
        composed->Refresh();
      } else {
        source->Refresh();
      }
    }
    bool IsSeenIn(const std::string& language) const {
      const GameObject& object = *source->gameObject;
      return language == "EN" ? !object.GetAbove<NonEnglishOnly>() : !object.GetAbove<EnglishOnly>();
    }
  };

  void AddTemplates() {
    engine::AssetStore& store = engine::AssetStore::Get();
    for (const char* folder : {"bundles", "resources"}) {
      for (const AssetFile& file : store.FilesIn(folder, typeid(GameObject))) {
        const Object* found = store.FindNamed(file.place, engine::AssetStore::Type<GameObject>());
        if (found) Add(file.place, dynamic_cast<const GameObject&>(*found));
      }
    }
  }

  void AddScenes() {
    for (const auto& file : std::filesystem::directory_iterator(App::Options().contentFolder + "/scenes")) {
      const std::string name = file.path().stem();
      for (GameObject* root : engine::LoadSceneObjects(name)) {
        Add("scenes/" + name + "/" + root->Name(), *root);
        engine::World::DestroyObject(*root);
      }
    }
  }

  void Add(const std::string& name, const GameObject& original) {
    if (!original.GetBelow<QivText>(Search::InactiveToo)) return;
    GameObject* copy = GameObject::Copy(original, screen.Get());
    for (const Ref<Canvas>& canvas : copy->GetAllBelow<Canvas>(Search::InactiveToo)) {
      if (canvas->inWorld || !canvas->IsRoot()) continue;
      canvas->gameObject->MakeRect();
      canvas->gameObject->SetSize(smallestScreen);
    }
    for (const auto& part : copy->GetAllBelow<engine::LayoutPart>(Search::InactiveToo)) {
      if (part->IsEnabled()) layouts.push_back(part);
    }
    for (const Ref<QivText>& source : copy->GetAllBelow<QivText>(Search::InactiveToo)) {
      const GameObject& object = *source->gameObject;
      const Ref<AnyText> widget = object.Get<AnyText>();
      if (!widget || !object.IsRect()) continue;
      const Ref<G2UText> bound = object.Get<G2UText>();
      // A text that neither knows its row nor shows the English words of one isn't checked, since
      // nothing tells what it would say in other languages.
      const bool knowsItsRow = (bound && bound->autoSetText) || object.Get<ComposedText>();
      const auto sample = knowsItsRow ? std::nullopt : RowBehind(widget->text, english);
      const std::string path = object.Path().substr(copy->Path().size());
      if (knowsItsRow || sample)
        labels.push_back({name + ": " + (path.empty() ? "." : path.substr(1)), source, widget.Get(), sample});
    }
  }

  Ref<GameObject> screen;
  const List<std::string> english = RowsIn("EN");
  List<Ref<engine::LayoutPart>> layouts;  // from the top of each tree down
  List<Label> labels;
};

void CheckLetters(const std::string& language, std::vector<std::string>& faults) {
  const Font& font = Font::Common();
  // A letter that can't be found counts as drawn with the glyph of U+FFFD, so the same face and
  // glyph mean that no font has it.
  const engine::FontGlyph unknown = font.Find(U'\ufffd');
  const Ref<Localization> table = Localization::Instance();
  for (size_t id = 0; id < table->Rows.size(); id++) {
    const std::string text = table->Rows[id]->GetStringData(language);
    const bool lacksOne = std::ranges::any_of(engine::ToCodePoints(text), [&](char32_t code) {
      const engine::FontGlyph found = font.Find(code);
      return found.face == unknown.face && found.glyph == unknown.glyph;
    });
    if (lacksOne) faults.push_back(table->rowNames[id] + " in " + language + " has a letter that no font has: " + text);
  }
}

}  // namespace

std::vector<std::string> CheckTexts() {
  const Ref<TextStrings> strings = TextStrings::Instance();
  // A copy, since Initialize overwrites the string behind LanguageCode().
  const std::string chosen = strings->LanguageCode();
  std::vector<std::string> faults;
  Specimens specimens;
  for (const std::string& language : Cells(Localization::HEADER_CODE)) {
    strings->Initialize(language);
    CheckLetters(language, faults);
    specimens.Check(language, faults);
  }
  // Each Initialize also stores its code in the preferences, so the chosen language has to be set
  // again at the end.
  strings->Initialize(chosen);
  return faults;
}

std::vector<std::string> TextWatch::Look() {
  std::vector<std::string> faults;
  const std::string current = TextStrings::Instance()->LanguageCode();
  if (english.empty()) english = RowsIn("EN");
  if (own.empty()) own = RowsIn(current);
  if (TextStrings::IsRTL()) {
    for (const Ref<AnyText>& widget : Scenes::FindAll<AnyText>()) {
      const std::string path = widget->graphic.gameObject->Path();
      // The "<" keeps these keys apart from those below, so that a text seen here is still looked
      // at in the second loop.
      if (widget->rightToLeft || !seen.insert("<" + path + widget->text).second) continue;
      if (Directed(widget->text).rightToLeft)
        faults.push_back(path + " runs backwards in " + current + ": " + widget->text);
    }
  }
  for (const Ref<QivText>& source : Scenes::FindAll<QivText>()) {
    const GameObject& object = *source->gameObject;
    const Ref<AnyText> widget = object.Get<AnyText>();
    if (!widget || !object.IsRect() || IsSizedByLayout(object) || object.GetAbove<EnglishOnly>()) continue;
    if (!HasWords(widget->text) || !seen.insert(object.Path() + widget->text).second) continue;
    const auto row = RowBehind(widget->text, english);
    if (!row) continue;
    if (current != "EN") {
      // Words that are the same in both languages, such as "OK", are found in own as well and are
      // no fault.
      if (!RowBehind(widget->text, own))
        faults.push_back(object.Path() + " is English in " + current + ": " + widget->text);
      continue;
    }
    const float scale = std::max(1.f, ScaleOnCanvas(object));  // popups are met while they grow
    for (const std::string& language : Cells(Localization::HEADER_CODE)) {
      // FaultOfFit lays out a copy of the settings, so the game goes on showing its own words.
      const std::string fault = FaultOfFit(*widget, row->In(language), scale);
      if (!fault.empty()) faults.push_back(object.Path() + " in " + language + " " + fault + ": " + row->In(language));
    }
  }
  return faults;
}
