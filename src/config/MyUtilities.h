#pragma once

#include <string>
#include <string_view>

#include "core/helpers/IntGrid.h"
#include "engine/base/Object.h"
#include "engine/base/ProcessState.h"

class Texture;

// Number grids from texts: one row a line, cells between tabs, blanks or commas.
class MyUtilities {
 public:
  // From a built-in resource; an empty grid when there is none of that name.
  static IntGrid ParseFile(const std::string& filename, int arrayLength);
  // Never refuses a text: missing cells are 0, what is no number is -1, and lines of another length are logged.
  static IntGrid ParseFileData(std::string_view input, int arrayLength);

  static inline Static<std::string> fname;  // the resource read last

  // Nothing in the game calls this yet.
  // The small picture that stands for one that could not be decoded.
  static bool isErrorImage(const Ref<Texture>& tex);
};
