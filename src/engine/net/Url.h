#pragma once

#include <string>
#include <string_view>

// The parts of a web address: scheme://authority/path?query#fragment. Each is as it stands there, without its marks;
// the path keeps its slash.
struct Url {
  // Throws std::invalid_argument for a text without scheme or host.
  explicit Url(std::string_view text);

  std::string scheme;
  std::string authority;  // the host, with the port when the address has one
  std::string path;
  std::string query;
  std::string fragment;

  // For a value inside an address: everything but letters, digits and - . _ ~ becomes %XX.
  static std::string Escape(std::string_view text);
  // Whether a host's name always means the machine that the game runs on.
  static bool IsThisMachine(std::string_view host);
};
