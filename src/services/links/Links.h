#pragma once

#include <string>

// Opens web addresses and the pages of other apps outside the game.
class Links {
 public:
  virtual ~Links() = default;
  // Throws std::runtime_error when nothing on the device opens such an address.
  virtual void OpenUrl(const std::string& url) = 0;
};
