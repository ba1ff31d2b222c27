#pragma once

// A decimal digit of any script.
bool IsDigit(char32_t character);
