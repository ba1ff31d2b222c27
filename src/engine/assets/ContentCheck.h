#pragma once

#include <string>
#include <vector>

#include "engine/records/Json.h"

namespace engine {

// Makes everything that the content folder holds, scenes included, and gives back what is wrong with it.
std::vector<std::string> CheckContent();

// A first template for a component's class: all its fields with what they are unless a file says otherwise. Lists of
// records show how one of them looks. Throws when there is no such class.
Json FirstTemplate(const std::string& className);

}  // namespace engine
