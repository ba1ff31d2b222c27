#pragma once

#include <string>

// The maker's own server for players: what they own, who their friends are, how they do in tournaments.
class Backend {
 public:
  virtual ~Backend() = default;
  // Its root, with a slash at the end.
  virtual std::string Url() = 0;
};
