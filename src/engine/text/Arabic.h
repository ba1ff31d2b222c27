#pragma once

#include <string>

// Gives ordinary Arabic letters the shapes that they take beside each other, as texts from right to left need them, and
// leaves out the signs for vowels. All other characters stay as they are.
std::string JoinArabic(const std::string& text);

// Plain text in any mix of scripts, ready to be laid out. It runs the way of its first letter; words that run the other
// way are turned round, and brackets face what they hold.
struct DirectedText {
  std::string text;
  bool rightToLeft = false;
};
DirectedText Directed(const std::string& written);
