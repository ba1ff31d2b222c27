#pragma once

#include <string>

// What random names are made of.
struct PlayerNamingOptions {
  List<std::string> Adjectives;
  List<std::string> Nouns;
  static void Describe(Members<PlayerNamingOptions>& members);
};

class RandomNameUtil {
 public:
  // "LuckyFox", "SlyOwl17": a number fills short names up to 8 characters.
  static std::string GetRandomName();
};
