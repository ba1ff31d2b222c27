/*
 * Turns a text into single code points, each with the index of a style, and takes out the tags on
 * the way. TagReader walks the text, asks TagAt whether a tag begins at a place, and either adds a
 * character or changes the style for those that follow. For text from right to left, TurnTags
 * first makes the tags readable, and TurnBack afterwards restores the order of the characters that
 * are left. A tag that is unknown or has a senseless value stays in the text as ordinary
 * characters.
 */
#include "engine/text/Letters.h"

#include <unicode/utf8.h>

#include <charconv>
#include <map>

#include "engine/records/Codec.h"

namespace engine {

namespace {

struct Tag {
  std::string name;
  std::string value;  // after the equals sign, without quotes
  bool closing = false;
  size_t length = 0;  // in the text
};

// Counted from the opening bracket to the closing one, so that a stray bracket does not swallow a
// long passage.
constexpr size_t longestTag = 300;
constexpr std::string_view knownTags[] = {"color", "alpha", "size", "link", "b", "i", "u", "s", "br"};

const std::map<std::string, Color, std::less<>> namedColors = {
    {"black", Color::Black()},   {"white", Color::White()},      {"red", {1, 0, 0, 1}},
    {"green", {0, 0.5f, 0, 1}},  {"blue", {0, 0, 1, 1}},         {"yellow", {1, 0.92f, 0.016f, 1}},
    {"orange", {1, 0.5f, 0, 1}}, {"purple", {0.5f, 0, 0.5f, 1}}, {"cyan", {0, 1, 1, 1}}};

// The list of names goes first; anything else is tried as a colour record, and a failure there
// becomes an empty result, not an error for the caller.
std::optional<Color> ColorNamed(const std::string& value) {
  if (const auto named = namedColors.find(value); named != namedColors.end()) return named->second;
  try {
    return ReadColor(Json(value));
  } catch (const ReadError&) {
    return std::nullopt;
  }
}

std::optional<float> Number(std::string_view text) {
  float number = 0;
  const auto end = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the whole text: "12px" stops at the p and gives none.
  if (text.empty() || end.ec != std::errc() || end.ptr != text.data() + text.size()) return std::nullopt;
  return number;
}

std::optional<float> Size(std::string value, float fontSize) {
  const bool isShare = value.ends_with('%');
  if (isShare) value.pop_back();
  const auto number = Number(value);
  // With a font size of 40, "20" gives 0.5 and "150%" gives 1.5. A font size of 0 gives no finite
  // share, which the range below refuses.
  const float share = number ? *number / (isShare ? 100 : fontSize) : 0;
  return share > 0 && share < 100 ? std::optional(share) : std::nullopt;
}

std::optional<float> Alpha(const std::string& value) {
  int number = 0;
  if (value.size() != 3 || value[0] != '#') return std::nullopt;
  // "#80" gives 128/255, about 0.5; "#8g" stops before the end and is refused.
  if (std::from_chars(value.data() + 1, value.data() + 3, number, 16).ptr != value.data() + 3) return std::nullopt;
  return static_cast<float>(number) / 255;
}

// Changes the letters that follow; false when the value makes no sense, and the tag is then shown as it stands.
bool Open(const Tag& tag, float fontSize, Letters& letters, LetterStyle& style) {
  const auto take = [](auto& to, const auto& value) {
    if (value) to = *value;
    return value.has_value();
  };
  if (tag.name == "color") return take(style.color, ColorNamed(tag.value));
  if (tag.name == "alpha") return take(style.alpha, Alpha(tag.value));
  if (tag.name == "size") return take(style.size, Size(tag.value, fontSize));
  if (tag.name == "link") {
    // The index is taken before the address is added, so it points at the new entry.
    style.link = static_cast<int>(letters.links.size());
    letters.links.push_back(tag.value);
    return true;
  }
  static const std::map<std::string, bool LetterStyle::*, std::less<>> switches = {{"b", &LetterStyle::bold},
                                                                                   {"i", &LetterStyle::italic},
                                                                                   {"u", &LetterStyle::underlined},
                                                                                   {"s", &LetterStyle::struck}};
  const auto found = switches.find(tag.name);
  if (found == switches.end()) return false;
  style.*found->second = true;
  return true;
}

// None when no tag of ours begins here.
std::optional<Tag> TagAt(const std::u32string& text, size_t at) {
  if (text[at] != U'<') return std::nullopt;
  // Looking for either bracket makes a "<" that meets another "<" first plain text: in "a < b <i>"
  // only the second begins a tag.
  const size_t end = text.find_first_of(U"<>", at + 1);
  if (end == std::u32string::npos || text[end] != U'>' || end - at > longestTag) return std::nullopt;
  std::string inside;
  for (const char32_t code : text.substr(at + 1, end - at - 1)) {
    // Known names are plain ASCII, and with this check each code fits into a char.
    if (code >= 128) return std::nullopt;
    inside += static_cast<char>(code);
  }
  Tag tag;
  // Both brackets count: "<b>" has length 3.
  tag.length = end - at + 1;
  tag.closing = inside.starts_with('/');
  if (tag.closing) inside.erase(0, 1);
  const size_t equals = inside.find('=');
  // Without an equals sign the end is npos, and substr then takes everything as the name.
  tag.name = inside.substr(0, equals);
  std::transform(tag.name.begin(), tag.name.end(), tag.name.begin(), [](char c) { return std::tolower(c); });
  if (std::find(std::begin(knownTags), std::end(knownTags), tag.name) == std::end(knownTags)) return std::nullopt;
  if (equals != std::string::npos) tag.value = inside.substr(equals + 1);
  // A lone quote is both first and last character, so the size is checked to leave it as it is.
  if (tag.value.size() > 1 && tag.value.front() == '"' && tag.value.back() == '"') {
    tag.value = tag.value.substr(1, tag.value.size() - 2);
  }
  return tag;
}

bool HasTag(const std::u32string& text) {
  for (size_t at = 0; at < text.size(); at++) {
    if (TagAt(text, at)) return true;
  }
  return false;
}

// Which letters of a text from right to left belong to one stretch that was turned round; 0 are those that were not.
using Stretches = std::vector<uint16_t>;

// Texts from right to left come with their Latin letters and digits turned round, and the tags among them with them.
// Such a stretch is read from its other end.
Stretches TurnTags(std::u32string& text) {
  Stretches stretches(text.size());
  uint16_t count = 0;
  for (size_t start = 0; start < text.size(); start++) {
    // A stretch is a run of ASCII, line ends included.
    size_t end = start;
    while (end < text.size() && text[end] < 128) end++;
    if (end == start) continue;
    // Reverse iterators read from the last character of the stretch to its first.
    std::u32string turned(text.rend() - static_cast<ptrdiff_t>(end), text.rend() - static_cast<ptrdiff_t>(start));
    // Only a stretch that gains a tag by turning is turned: ">b<" becomes "<b>", while one that
    // already reads properly stays.
    if (HasTag(turned) && !HasTag(text.substr(start, end - start))) {
      text.replace(start, end - start, turned);
      std::fill(stretches.begin() + static_cast<ptrdiff_t>(start), stretches.begin() + static_cast<ptrdiff_t>(end),
                ++count);
    }
    // The character at the end is not ASCII or lies past the text, so the loop may step over it.
    start = end;
  }
  return stretches;
}

// The letters of a turned stretch go back to where they stood, line by line.
void TurnBack(Letters& letters, const Stretches& stretchOf) {
  // The numbers here run beside the characters the reader kept, not beside the text with its tags.
  for (size_t start = 0; start < stretchOf.size();) {
    size_t end = start + 1;
    if (stretchOf[start] && letters.codes[start] != U'\n') {
      while (end < stretchOf.size() && stretchOf[end] == stretchOf[start] && letters.codes[end] != U'\n') end++;
      // Characters and style indexes are reversed over the same range, so each character keeps its
      // style. Line ends stay in place, otherwise the lines themselves would change their order.
      std::reverse(letters.codes.begin() + static_cast<ptrdiff_t>(start),
                   letters.codes.begin() + static_cast<ptrdiff_t>(end));
      std::reverse(letters.styleOf.begin() + static_cast<ptrdiff_t>(start),
                   letters.styleOf.begin() + static_cast<ptrdiff_t>(end));
    }
    start = end;
  }
}

// Reads on with each tag; what a closing tag ends is remembered from its opening.
class TagReader {
 public:
  explicit TagReader(float fontSize) : fontSize(fontSize) {}

  void Read(const std::u32string& text, const Stretches& stretches) {
    for (size_t at = 0; at < text.size(); at++) {
      const auto tag = TagAt(text, at);
      if (tag && tag->name == "br") {
        Add(U'\n', stretches[at]);
      } else if (!tag || !(tag->closing ? Close(*tag) : Open(*tag))) {
        // Only the bracket is added; the rest of the refused tag is read on as ordinary
        // characters.
        Add(text[at], stretches[at]);
        continue;
      }
      // The loop itself adds the last step past the tag.
      at += tag->length - 1;
    }
  }

  Letters letters;
  Stretches stretchOf;

 private:
  void Add(char32_t code, uint16_t stretch) {
    letters.codes += code;
    // The list of styles begins with a default one, so there is a last style from the start.
    letters.styleOf.push_back(static_cast<uint16_t>(letters.styles.size() - 1));
    stretchOf.push_back(stretch);
  }

  bool Open(const Tag& tag) {
    // A copy, because adding to the list below may move its elements.
    const LetterStyle before = letters.styles.back();
    LetterStyle style = before;
    if (!engine::Open(tag, fontSize, letters, style)) return false;
    // Noted only after the tag was accepted, so a refused tag leaves nothing for a closing one to
    // find.
    open.emplace_back(tag.name, before);
    letters.styles.push_back(style);
    return true;
  }

  bool Close(const Tag& tag) {
    // The latest opening of the same name counts, and whatever was opened after it ends too: in
    // "<b><i>x</b>y" the y is neither bold nor italic, and a later "</i>" is shown as text.
    const auto opening = std::find_if(open.rbegin(), open.rend(), [&](const auto& o) { return o.first == tag.name; });
    if (opening == open.rend()) return false;
    letters.styles.push_back(opening->second);
    // The base of a reverse iterator lies one past its element, hence the step back.
    open.erase(std::prev(opening.base()), open.end());
    return true;
  }

  float fontSize;
  std::vector<std::pair<std::string, LetterStyle>> open;
};

}  // namespace

std::u32string ToCodePoints(const std::string& text) {
  std::u32string codes;
  codes.reserve(text.size());
  const auto size = static_cast<int32_t>(text.size());
  for (int32_t at = 0; at < size;) {
    UChar32 code;
    U8_NEXT_OR_FFFD(text.data(), at, size, code);
    // Dropping these leaves one line end of the pair "\r\n".
    if (code != U'\r') codes += static_cast<char32_t>(code);
  }
  return codes;
}

Letters ReadPlain(const std::string& text) {
  Letters letters;
  letters.codes = ToCodePoints(text);
  // The new entries are zero, the index of the default style.
  letters.styleOf.resize(letters.codes.size());
  return letters;
}

Letters ReadTagged(const std::string& text, float fontSize, bool rightToLeft) {
  if (text.find('<') == std::string::npos) return ReadPlain(text);
  std::u32string codes = ToCodePoints(text);
  // Without turning, all stretches are 0 and TurnBack changes nothing.
  const Stretches stretches = rightToLeft ? TurnTags(codes) : Stretches(codes.size());
  TagReader reader(fontSize);
  reader.Read(codes, stretches);
  TurnBack(reader.letters, reader.stretchOf);
  // A member is not moved out by itself on return, so this saves copying the whole text.
  return std::move(reader.letters);
}

}  // namespace engine
