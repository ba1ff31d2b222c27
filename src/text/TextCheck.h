#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/base/Lists.h"

// Lays out every template and scene in every language on the smallest screen, and gives back each text that is cut,
// runs over its box or shrinks until it can't be read, and each letter that no font has.
// A text that code sets is checked too when its template shows the English words of its row, such as "Day 12".
std::vector<std::string> CheckTexts();

// The same for what only a running game shows. In English each text is traced back to its row, and that row is tried in
// all languages. In any other language it names the texts that are English, though the table has them translated, and
// in Arabic those that are laid out from left to right.
class TextWatch {
 public:
  // What is wrong with the texts that have appeared since the last look.
  std::vector<std::string> Look();

 private:
  List<std::string> english, own;
  std::set<std::string> seen;
};
