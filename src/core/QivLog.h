#pragma once

#include <exception>
#include <string>

#include "engine/base/ProcessState.h"
#include "engine/world/Component.h"

// The game's own log: what passes the level goes to the engine's log as it stands.
class QivLog {
 public:
  enum LoggingLevel : int { DEBUG = 0, INFO = 1, WARNING = 2, ERROR = 3, EXCEPTION = 4, NONE = 10 };

  static void SetLoggingLevel(LoggingLevel level) { _loggingLevel = level; }

  static void Dbg(const std::string& message);
  static void Info(const std::string& message);
  static void InfoOrange(const std::string& message) { Info(COLOR_ORANGE + message + COLOR_END); }
  static void InfoGreen(const std::string& message) { Info(COLOR_GREEN + message + COLOR_END); }
  static void Warn(const std::string& message);
  static void WarnOrange(const std::string& message) { Warn(COLOR_ORANGE + message + COLOR_END); }
  static void WarnGreen(const std::string& message) { Warn(COLOR_GREEN + message + COLOR_END); }
  static void WarnBlue(const std::string& message) { Warn(COLOR_BLUE + message + COLOR_END); }
  static void Error(const std::string& message);
  static void Exception(const std::exception& exception);

  // Nothing in the game calls InfoYellow or InfoBlue yet.
  static void InfoYellow(const std::string& message) { Info(COLOR_YELLOW + message + COLOR_END); }
  static void InfoBlue(const std::string& message) { Info(COLOR_BLUE + message + COLOR_END); }
  static void WarnYellow(const std::string& message) { Warn(COLOR_YELLOW + message + COLOR_END); }

 private:
  static constexpr const char* COLOR_ORANGE = "<color=orange>";
  static constexpr const char* COLOR_YELLOW = "<color=yellow>";
  static constexpr const char* COLOR_GREEN = "<color=green>";
  static constexpr const char* COLOR_BLUE = "<color=blue>";
  static constexpr const char* COLOR_END = "</color>";

  static inline Static<std::atomic<LoggingLevel>, INFO> _loggingLevel;
};

// Lines for the engine's editor; the game itself writes none.
class QivLogEditor {
 public:
  static void Info(const std::string& message);
  static void Warn(const std::string& message);
  static void Error(const std::string& message);

 private:
  static constexpr const char* PREPEND = "[Editor:]";
};

// Sets the log level of a scene that holds it.
class QivLoggingLevel : public Component {
 public:
  static void Describe(Members<QivLoggingLevel>& members);

 private:
  void OnStarted() override { QivLog::SetLoggingLevel(level); }

  QivLog::LoggingLevel level = QivLog::INFO;
};
