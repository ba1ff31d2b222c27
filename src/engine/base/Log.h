#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

enum class LogKind { Message, Warning, Error, Exception };

// The engine's log. Lines may come from any thread; tests read them back.
class Log {
 public:
  struct Line {
    LogKind kind;
    std::string text;
    std::string stack;
  };

  static void Message(std::string_view text) { Write(LogKind::Message, text); }
  static void Warning(std::string_view text) { Write(LogKind::Warning, text); }
  static void Error(std::string_view text) { Write(LogKind::Error, text); }
  // `where` says what was running when the error came out of it.
  static void Exception(const std::exception& error, std::string_view where = {});
  static void Write(LogKind kind, std::string_view text);

  // Whether lines of this kind carry the calls that led to them.
  static void SetStackTrace(LogKind kind, bool wanted);
  static std::string StackTrace();

  // Raised for lines written on the main thread; what a handler logs itself raises nothing.
  static Event<const Line&>& Written();

  // The newest lines, at most 10,000, oldest first.
  static std::vector<Line> Lines();
  static void Clear();
  static void EchoToConsole(bool wanted);
};
