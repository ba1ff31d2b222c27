#pragma once

#include <string_view>
#include <vector>

// The pieces between any of the separators, which look into the text given.
enum class EmptyPieces { Keep, Drop };
std::vector<std::string_view> SplitText(std::string_view text, std::string_view separators, EmptyPieces empty);

inline std::vector<std::string_view> SplitLines(std::string_view text) {
  return SplitText(text, "\r\n", EmptyPieces::Drop);
}
// Of a line of a table.
inline std::vector<std::string_view> SplitCells(std::string_view line, EmptyPieces empty) {
  return SplitText(line, "\t, ", empty);
}
