#pragma once

#include <deque>
#include <exception>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

// The trail that a crash report shows, and reports of errors that the game survives. Nothing in the game calls
// LastUIScreen, SceneLoaded, SetAdActivity, SetUserId, SetAutoCollection or SendReport yet.
class QivFirebaseCrashlytics {
 public:
  // An error that knows where it happened.
  class TracedError : public std::runtime_error {
   public:
    TracedError() : TracedError("", "") {}
    TracedError(const std::string& message, std::string stackTrace)
        : std::runtime_error(message), stackTrace(std::move(stackTrace)) {}
    const std::string& StackTrace() const { return stackTrace; }

   private:
    std::string stackTrace;
  };
  class VantixError : public TracedError {
   public:
    using TracedError::TracedError;
  };
  class VantixException : public TracedError {
   public:
    using TracedError::TracedError;
  };

  static constexpr int MAX_AD_ACTIVITY_SIZE = 20;
  static constexpr int MAX_VALUE_LENGTH = 99;
  static inline Static<std::deque<std::string>> adActivity;  // oldest first
  static inline Static<bool, true> IsCrashlyticsEnabled;
  static inline Static<std::exception_ptr> previousException;

  static void SendLog(const std::string& text);
  static void LastActivity(const std::string& activity);
  static void LastUIScreen(const std::string& screen);
  static void LastUIPopup(const std::string& popupName);
  static void SetAdActivity(const std::string& format, const std::string& activity, const std::string& network);
  static void SetUserId(const std::string& id);
  static void SetAutoCollection(bool value);
  static void SetCustomKey(const std::string& key, const std::string& value);
  static void SetDefaultCustomKeys();
  static void SceneLoaded();

  // Reports errors that the engine has logged.
  static void SendReport(const std::string& logText, const std::string& stackTrace, LogKind logType);
  // Reports an error that was caught: LogException(std::current_exception()). The same one twice in a row counts once.
  static void LogException(const std::exception_ptr& exception);
  // For what is found missing: who noticed it, such as "bubble.resetself", and what.
  static void SendErrorReport(const std::string& reporter, const std::string& report);

  static std::string ReplaceDot(const std::string& text);
  static std::vector<std::string> SplitParameter(const std::string& text);
};
