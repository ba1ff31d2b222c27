/*
 * Scans the text once from separator to separator and collects views into it, so the text must
 * outlive the pieces.
 */
#include "core/helpers/SplitText.h"

std::vector<std::string_view> SplitText(std::string_view text, std::string_view separators, EmptyPieces empty) {
  std::vector<std::string_view> pieces;
  // With <= a trailing separator still yields an empty last piece: under Keep, "a," gives "a" and
  // "".
  for (size_t begin = 0; begin <= text.size();) {
    const size_t end = std::min(text.find_first_of(separators, begin), text.size());
    if (end > begin || empty == EmptyPieces::Keep) pieces.push_back(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return pieces;
}
