/*
 * Filters messages by one shared level before they reach the engine's log. Each QivLog method
 * compares the level with the next higher one, so a level lets its own severity and the graver
 * ones through. At WARNING (2), Info fails 2 < 2 and Warn passes 2 < 3. The QivLogEditor methods
 * ignore the level and ask only whether the editor is running.
 */
#include "core/QivLog.h"

#include "engine/app/Platform.h"

COMPONENT(QivLoggingLevel, Component) { FIELDS(level); }

void QivLog::Dbg(const std::string& message) {
  if (*_loggingLevel < INFO) Log::Message(message);
}

void QivLog::Info(const std::string& message) {
  if (*_loggingLevel < WARNING) Log::Message(message);
}

void QivLog::Warn(const std::string& message) {
  if (*_loggingLevel < ERROR) Log::Warning(message);
}

void QivLog::Error(const std::string& message) {
  if (*_loggingLevel < EXCEPTION) Log::Error(message);
}

void QivLog::Exception(const std::exception& exception) {
  if (*_loggingLevel < NONE) Log::Exception(exception);
}

void QivLogEditor::Info(const std::string& message) {
  if (Platform::IsEditor()) Log::Message(PREPEND + message);
}

void QivLogEditor::Warn(const std::string& message) {
  if (Platform::IsEditor()) Log::Warning(PREPEND + message);
}

void QivLogEditor::Error(const std::string& message) {
  if (Platform::IsEditor()) Log::Error(PREPEND + message);
}
