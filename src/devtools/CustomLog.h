#pragma once

#include "engine/culture/Culture.h"

// Coloured lines for developers. They reach the engine's log at every log level.
class CustomLog {
 public:
  static void Log(const engine::Printable& message) { Write("cyan", message); }
  static void LogGreen(const engine::Printable& message) { Write("green", message); }

 private:
  static void Write(const char* color, const engine::Printable& message) {
    ::Log::Message(Culture::Free().Fill("<color={0}>{1}</color>", {color, message}));
  }
};
