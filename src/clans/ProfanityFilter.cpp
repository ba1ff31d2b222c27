/*
 * Checks and masks text against two word lists, whole words and strict fragments, which SetWords
 * stores in folded case. IsProfaneText names the first hit, and CensorProfaneWords stars out hits
 * in a copy. Both fold the typed text in the same way before they compare, so SetWords or Init
 * must have run first, or nothing is found.
 */
#include "clans/ProfanityFilter.h"

#include "core/storage/QivJsonConvert.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Utf16.h"

COMPONENT(ProfanityFilter, Component) {}

namespace {

// Each unit stays at its place.
std::u16string CaseFolded(const std::string& text) { return Utf16::Units(UpperCase(text)); }

}  // namespace

List<std::string> ProfanityFilter::ReadWordList(const std::string& name) {
  const Ref<TextAsset> file = Resources::Get<TextAsset>(name);
  // The asset's text has to be a JSON array of strings.
  return file ? QivJsonConvert::Deserialize<List<std::string>>(file->text) : List<std::string>();
}

void ProfanityFilter::Init() { SetWords(ReadWordList("Profane"), ReadWordList("StrictProfane")); }

void ProfanityFilter::SetWords(const List<std::string>& words, const List<std::string>& strictWords) {
  ProfaneWords.clear();
  for (const std::string& word : words) ProfaneWords.insert(CaseFolded(word));
  StrictProfaneWords.clear();
  std::unordered_set<std::u16string> seen{u""};  // an empty one would be found in every word
  for (const std::string& word : strictWords) {
    // Words that differ only in case count once, and the first spelling is the one reported later.
    if (seen.insert(CaseFolded(word)).second) StrictProfaneWords.push_back({word, CaseFolded(word)});
  }
}

List<std::string> ProfanityFilter::SplitTextIntoWords(const std::string& text) {
  constexpr const char* separators = " \n\r\t";
  List<std::string> words;
  // Runs of separators yield no empty words: " a  b" gives "a" and "b". After the last word end is
  // npos, so substr takes the rest and the next search ends the loop. Punctuation stays with its
  // word.
  for (size_t start = text.find_first_not_of(separators); start != std::string::npos;) {
    const size_t end = text.find_first_of(separators, start);
    words.push_back(text.substr(start, end - start));
    start = text.find_first_not_of(separators, end);
  }
  return words;
}

bool ProfanityFilter::IsProfaneText(const std::string& text, std::string& word) const {
  for (const std::string& typed : SplitTextIntoWords(text)) {
    const std::u16string folded = CaseFolded(typed);
    const auto isInside = [&](const Fragment& strict) { return folded.find(strict.folded) != std::u16string::npos; };
    // Strict fragments go first: with "bad" listed, "xBADy" is reported as "bad", while a hit on a
    // whole word reports the typed form.
    const auto strict = std::ranges::find_if(StrictProfaneWords, isInside);
    if (strict == StrictProfaneWords.end() && !ProfaneWords.contains(folded)) continue;
    word = strict == StrictProfaneWords.end() ? typed : strict->listed;
    return true;
  }
  word.clear();
  return false;
}

bool ProfanityFilter::IsProfaneText(const std::string& text) const {
  std::string word;
  return IsProfaneText(text, word);
}

bool ProfanityFilter::CensorProfaneWords(const std::string& message, std::string& censored) const {
  const std::u16string folded = CaseFolded(message);
  std::u16string masked = Utf16::Units(message);
  bool isMasked = false;
  // Replaces units one for one, so positions found in the folded text stay valid in the masked
  // one.
  const auto mask = [&](size_t start, size_t length) {
    masked.replace(start, length, length, u'*');
    isMasked = true;
  };
  // The step ++end passes the white space that ended the word. In "a  foo" the second space gives
  // an empty word, which is skipped, and "foo" starts at 3.
  for (size_t start = 0, end = 0; start < folded.size(); start = ++end) {
    while (end < folded.size() && !IsWhiteSpace(folded[end])) end++;
    const std::u16string word = folded.substr(start, end - start);
    if (word.empty()) continue;
    if (ProfaneWords.contains(word)) {
      mask(start, word.size());
      continue;
    }
    // Searches the unmasked word and goes on after a hit, so overlapping fragments are all found:
    // "abc" and "cde" together cover "abcde".
    for (const Fragment& strict : StrictProfaneWords) {
      if (const size_t at = word.find(strict.folded); at != std::u16string::npos)
        mask(start + at, strict.folded.size());
    }
  }
  censored = Utf16::FromUnits(masked);
  return isMasked;
}
