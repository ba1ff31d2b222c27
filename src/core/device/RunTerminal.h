#pragma once

#include <string>

#include "core/QivSingleton.h"

// For the tools of whoever develops the game; the game itself runs no scripts.
class RunTerminal : public QivSingleton<RunTerminal> {
 public:
  // Runs a script with its arguments, parted by blanks or held in double quotes, and waits for its end. Nothing in the
  // text is expanded, and what the script prints is dropped.
  static void RunShell(const std::string& pathWithArgs);
};
