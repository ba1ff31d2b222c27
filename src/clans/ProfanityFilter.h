#pragma once

#include <unordered_set>

#include "core/QivSingleton.h"

// Finds and masks forbidden words, whatever their case. Some are forbidden as whole words only, the strict ones inside
// any word.
class ProfanityFilter : public QivSingleton<ProfanityFilter> {
 public:
  static void Describe(Members<ProfanityFilter>& members);

  // Empty when the resource is missing or unreadable.
  static List<std::string> ReadWordList(const std::string& name);

  void Init() override;
  // Takes the place of the lists that came with the game.
  void SetWords(const List<std::string>& words, const List<std::string>& strictWords);

  static List<std::string> SplitTextIntoWords(const std::string& text);
  // `word` is the first one found: a strict one as it is listed, another as it was typed.
  bool IsProfaneText(const std::string& text, std::string& word) const;
  bool IsProfaneText(const std::string& text) const;
  // True when anything was masked. Length and white space stay as they are.
  bool CensorProfaneWords(const std::string& message, std::string& censored) const;

 private:
  struct Fragment {
    std::string listed;
    std::u16string folded;
  };

  std::unordered_set<std::u16string> ProfaneWords;
  List<Fragment> StrictProfaneWords;
};
