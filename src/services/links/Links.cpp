/*
 * Tries addresses in order until one opens, passing over those that throw std::runtime_error.
 */
#include "services/links/Links.h"

#include <stdexcept>

void Links::OpenFirst(const List<std::string>& urls) {
  for (size_t i = 0; i + 1 < urls.size(); i++) {
    try {
      return OpenUrl(urls[i]);
    } catch (const std::runtime_error&) {
    }
  }
  // Outside the try, so that the last address's error reaches the caller. The list must hold at
  // least one.
  OpenUrl(urls.back());
}
