#pragma once

#include <string>

#include "engine/records/Members.h"

// From where the backend saw the player's request come.
struct ViewerData {
  std::string Country;  // two letters
  std::string CountryName;
  bool IsDesktop = false;
  static void Describe(Members<ViewerData>& members);
};
