#pragma once

#include <string>

// The programs of this machine for web and mail addresses.
class Browser {
 public:
  // Throws std::runtime_error when the machine has none that opens the address.
  static void Open(const std::string& url);
};
