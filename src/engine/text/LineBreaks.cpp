/*
 * Decides where a line may break and which form a Thai mark takes. LineBreaks first allows a break
 * after each breaking space; only a text with signs of scripts without spaces goes on to the ICU
 * line iterator. The places ICU proposes there are then checked against a list of words to keep
 * whole and against rules for Japanese endings. ThaiForm stands apart from this and looks only at
 * the neighbours of one character.
 */
#include "engine/text/LineBreaks.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <cctype>
#include <memory>

#include "engine/base/ProcessState.h"
#include "engine/base/Strings.h"

namespace engine {

namespace {

bool IsBetween(char32_t code, char32_t first, char32_t last) { return code >= first && code <= last; }

// The first range lies inside the wide one in HasNoSpaces and has to be taken out there, since
// Korean does put spaces between words.
bool IsHangul(char32_t code) { return IsBetween(code, 0x3130, 0x318f) || IsBetween(code, 0xac00, 0xd7a3); }

// Thai, Chinese and Japanese write without spaces.
bool HasNoSpaces(char32_t code) {
  return IsBetween(code, 0x0e00, 0x0e7f) || (IsBetween(code, 0x2e80, 0x9fff) && !IsHangul(code)) ||
         IsBetween(code, 0xf900, 0xfaff) || IsBetween(code, 0xff00, 0xffef) || IsBetween(code, 0x20000, 0x3ffff);
}

bool IsHiragana(char32_t code) { return IsBetween(code, 0x3041, 0x309f); }

// Letters and digits that Japanese endings and particles hang on to.
bool IsStem(char32_t code) {
  // The range is checked first because isalnum is defined only for values of an unsigned char.
  const bool isLatin = code < 0x80 && (std::isalnum(static_cast<int>(code)) || code == '%');
  const bool isKatakana = IsBetween(code, 0x30a1, 0x30fa) || code == 0x30fc;
  return isLatin || isKatakana || IsBetween(code, 0x4e00, 0x9fff);
}

// The dictionary cuts these: names, loan words, new words, and Japanese ones that are often written with other signs.
constexpr std::u32string_view wholeWords[] = {
    // Japanese
    U"ああっ", U"くさった", U"ください", U"くださった", U"こわし", U"ごほうび", U"ざんねん", U"しもう", U"どろぼう",
    U"ぬすん", U"ねらい", U"ひとふり", U"ふきかけ", U"みちび", U"むらさき", U"めくり", U"受け取", U"手に入", U"気に入",
    // Chinese
    U"杜薇莎", U"伊尔薇", U"伊爾薇", U"达瓦杜扎夫", U"達瓦杜札夫", U"丘比特", U"邱比特", U"杜福斯", U"账号", U"解锁",
    U"解鎖", U"小猪", U"寒冰", U"好评", U"加载", U"卸载", U"点击", U"點擊", U"載入", U"关卡", U"金徽章", U"干得好",
    U"做得好", U"存钱罐", U"锦标赛", U"联赛", U"通行证", U"发帖", U"貼文", U"上色", U"奥斯林", U"奧斯林", U"小鸟",
    U"仓鼠", U"倉鼠", U"砸开", U"预览", U"預覽", U"特惠", U"竞速", U"競速", U"赛季", U"賽季", U"头像",
    // Thai
    U"ดูเวสซา", U"อิลวี", U"ดูฟัส", U"ออสริน", U"ดาวาดูซาฟ", U"คลีโอพัตรา", U"แจ็กพอต", U"ไอเท็ม", U"ผลไม้", U"ของขวัญ", U"เข็มกลัด",
    U"เจ้าชาย", U"แฮมสเตอร์", U"อาหาร", U"น้ำแข็ง", U"ร้านค้า", U"รายวัน", U"ภายหลัง", U"น่ารัก", U"ผจญภัย", U"ปลดล็อก", U"ช่วยเหลือ",
    U"เชื่อมต่อ", U"คืบหน้า", U"วงล้อ", U"พรุ่งนี้", U"แท็บ", U"การสมัคร", U"ความช่วยเหลือ", U"รายสัปดาห์"};

bool CutsWord(const std::u32string& text, size_t at) {
  return std::ranges::any_of(wholeWords, [&](std::u32string_view word) {
    // Finds the last start before the place, which is the one that reaches furthest. A word of
    // three at index 4 is cut by breaks at 5 and 6, but not at 4 or 7. The place must be at least
    // 1.
    const size_t start = text.rfind(word, at - 1);
    return start != std::u32string::npos && start + word.size() > at;
  });
}

// The dictionary also cuts endings off Japanese verbs.
bool IsJapaneseEnding(const std::u32string& text, size_t at) {
  if (!IsHiragana(text[at])) return false;
  if (IsStem(text[at - 1]) || text[at - 1] == U'っ') return true;
  constexpr std::u32string_view endings[] = {U"おう", U"がいれば", U"こう", U"そう", U"たよ", U"てい"};
  return IsHiragana(text[at - 1]) && std::ranges::any_of(endings, [&](std::u32string_view ending) {
           // At the end of the text compare sees only what is left, so an ending that is cut short
           // does not match.
           return text.compare(at, ending.size(), ending) == 0;
         });
}

// Chinese words and Japanese phrases stay whole; Thai comes out the same in every language.
struct Dictionary {
  Dictionary() {
    UErrorCode error = U_ZERO_ERROR;
    iterator.reset(icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), error));
    // Without the data for this locale there is no iterator, and only the breaks after spaces
    // remain.
    if (U_FAILURE(error)) iterator.reset();
  }
  std::unique_ptr<icu::BreakIterator> iterator;
};

Static<Dictionary> dictionary;

// Knows Thai words, and which signs may not begin or end a line in Chinese and Japanese.
void AddBreaksWithoutSpaces(const std::u32string& text, std::vector<bool>& breaks) {
  icu::BreakIterator* iterator = dictionary->iterator.get();
  if (!iterator) return;
  // ICU counts in UTF-16 units, while the breaks are counted in code points.
  const auto units =
      icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), static_cast<int32_t>(text.size()));
  // The iterator goes on referring to this string, which lives only as long as the call, so each
  // call has to set its text before walking.
  iterator->setText(units);
  size_t index = 0;
  int32_t before = 0;
  // The boundary at the end of the text is left out, as there is no character after it to look at.
  for (int32_t at = iterator->next(); at != icu::BreakIterator::DONE && at < units.length(); at = iterator->next()) {
    // Code points above 0xffff take two units: after one of them and one ordinary character the
    // boundary is at unit 3, but the index is 2.
    index += static_cast<size_t>(units.countChar32(before, at - before));
    before = at;
    // Between two characters of other scripts the rule of the spaces stands.
    if (HasNoSpaces(text[index - 1]) || HasNoSpaces(text[index])) {
      breaks[index] = !CutsWord(text, index) && !IsJapaneseEnding(text, index);
    }
  }
}

bool IsOneOf(char32_t code, std::u32string_view list) { return list.find(code) != std::u32string_view::npos; }
bool IsThaiTone(char32_t code) { return IsBetween(code, 0x0e48, 0x0e4c); }
bool IsThaiBelow(char32_t code) { return IsBetween(code, 0x0e38, 0x0e3a); }
bool HasThaiTail(char32_t code) { return IsOneOf(code, U"\u0e1b\u0e1d\u0e1f\u0e2c"); }  // reaches up into the marks

// The two lists run side by side: a mark's position in the first is the position of its shifted
// form in the second, so they must change together.
constexpr std::u32string_view thaiAbove = U"\u0e31\u0e34\u0e35\u0e36\u0e37\u0e47\u0e4d";
constexpr std::u32string_view thaiAboveLeft = U"\uf710\uf701\uf702\uf703\uf704\uf712\uf711";

char32_t ThaiToneForm(char32_t tone, char32_t next, bool isAbove, bool isLeft) {
  // The five marks follow each other in the same order in each block: for 0x0e49 this is 1, so it
  // becomes 0xf70b when low, 0xf706 when low and left, 0xf714 when high and left, and stays itself
  // when only high.
  const char32_t place = tone - 0x0e48;
  const bool isHigh = isAbove || next == 0x0e33 || next == 0x0e4d;
  if (isHigh) return isLeft ? 0xf713 + place : tone;
  return (isLeft ? 0xf705 : 0xf70a) + place;
}

}  // namespace

bool IsBreakingSpace(char32_t code) {
  constexpr char32_t zeroWidth = 0x200b;
  return code == zeroWidth || (IsWhiteSpace(code) && !IsOneOf(code, U"\u00a0\u2007\u202f"));
}

std::vector<bool> LineBreaks(const std::u32string& text) {
  std::vector<bool> breaks(text.size());
  // The first entry stays false, as a line cannot break before the text begins.
  for (size_t i = 1; i < text.size(); i++) breaks[i] = IsBreakingSpace(text[i - 1]);
  if (std::any_of(text.begin(), text.end(), HasNoSpaces)) AddBreaksWithoutSpaces(text, breaks);
  return breaks;
}

char32_t ThaiForm(const std::u32string& text, size_t at) {
  const char32_t code = text[at];
  // Leaves early for other characters, as none outside this range changes its form.
  if (!IsBetween(code, 0x0e0d, 0x0e4d)) return code;
  const char32_t next = at + 1 < text.size() ? text[at + 1] : 0;
  if (code == 0x0e0d && IsThaiBelow(next)) return 0xf70f;
  if (code == 0x0e10 && IsThaiBelow(next)) return 0xf700;
  const size_t above = thaiAbove.find(code);
  if (above == std::u32string_view::npos && !IsThaiTone(code)) return code;

  size_t base = at;
  bool isAbove = false;
  // Walks back over the marks to the letter that carries them. The step comes before the look at
  // what lies above, so the mark asked about does not count itself.
  while (base > 0 && (IsOneOf(text[base], thaiAbove) || IsThaiTone(text[base]) || IsThaiBelow(text[base]))) {
    base--;
    isAbove |= IsOneOf(text[base], thaiAbove);
  }
  const bool isLeft = HasThaiTail(text[base]);
  if (IsThaiTone(code)) return ThaiToneForm(code, next, isAbove, isLeft);
  // The position is valid here: a character that is neither in the list nor a tone has been
  // returned above.
  return isLeft ? thaiAboveLeft[above] : code;
}

}  // namespace engine
