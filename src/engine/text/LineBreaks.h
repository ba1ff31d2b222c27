#pragma once

#include <string>
#include <vector>

namespace engine {

// White space that a line may end with; some kinds hold their neighbours together.
bool IsBreakingSpace(char32_t code);

// Before which characters a new line may begin.
std::vector<bool> LineBreaks(const std::u32string& text);

// Thai marks sit lower, higher or further left beside others. Fonts keep such pictures in the private area; the result
// is the code of the one to show at this place.
char32_t ThaiForm(const std::u32string& text, size_t at);

}  // namespace engine
