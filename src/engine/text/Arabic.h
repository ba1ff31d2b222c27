#pragma once

#include <string>

// Gives ordinary Arabic letters the shapes that they take beside each other, as texts from right to left need them, and
// leaves out the signs for vowels. All other characters stay as they are.
std::string JoinArabic(const std::string& text);
