#pragma once

#include <string>

// Where the phone keeps keys from which no copy of the game's data can tell anything.
class KeyStore {
 public:
  virtual ~KeyStore() = default;
  // 32 bytes, made when they are first asked for.
  virtual std::string Key() = 0;
};
