/*
 * Splits a web address from left to right and escapes values for use in one. Each step of the
 * constructor takes its part off the front of the same view, so the order of the steps is fixed.
 */
#include "engine/net/Url.h"

#include <stdexcept>

namespace {

// Cuts the text at the first of these marks and gives what came before.
std::string_view TakeUntil(std::string_view& text, const char* marks) {
  const std::string_view before = text.substr(0, text.find_first_of(marks));
  // The mark itself stays at the front of the text: the path keeps its slash that way, and query
  // and fragment drop theirs at the end of the constructor. Without a mark all is taken.
  text.remove_prefix(before.size());
  return before;
}

bool IsPlain(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
         c == '_' || c == '~';
}

}  // namespace

Url::Url(std::string_view text) {
  const size_t end = text.find("://");
  if (end == std::string_view::npos || end == 0) throw std::invalid_argument("the address has no scheme");
  scheme = text.substr(0, end);
  text.remove_prefix(end + 3);
  authority = TakeUntil(text, "/?#");
  if (authority.empty()) throw std::invalid_argument("the address has no host");
  path = TakeUntil(text, "?#");
  query = TakeUntil(text, "#");
  fragment = text;
  if (!query.empty()) query.erase(0, 1);
  if (!fragment.empty()) fragment.erase(0, 1);
}

std::string Url::Escape(std::string_view text) {
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string escaped;
  for (const char c : text) {
    if (IsPlain(c)) {
      escaped += c;
    } else {
      // A char may be negative and would give a wrong index. The byte 0xC3 becomes %C3.
      const auto byte = static_cast<unsigned char>(c);
      escaped += {'%', digits[byte / 16], digits[byte % 16]};
    }
  }
  return escaped;
}

bool Url::IsThisMachine(std::string_view host) {
  return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}
