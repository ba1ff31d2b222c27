#pragma once

#include <string>

// Opens web addresses and the pages of other apps outside the game.
class Links {
 public:
  virtual ~Links() = default;
  // Throws std::runtime_error when nothing on the device opens such an address.
  virtual void OpenUrl(const std::string& url) = 0;

  // The first that something opens: the page in a store's app, and where that is missing the web page that comes next.
  void OpenFirst(const List<std::string>& urls);
};
