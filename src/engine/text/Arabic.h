#pragma once

#include <string>

// Gives ordinary Arabic letters the shapes that they take beside each other, as texts from right to left need them. All
// other characters stay as they are.
std::string JoinArabic(const std::string& text);
