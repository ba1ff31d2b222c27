#include "engine/base/Log.h"

#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <deque>
#include <memory>
#include <mutex>

#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"

namespace {

constexpr size_t mostLines = 10000;

struct Kept {
  std::mutex guard;
  std::deque<Log::Line> lines;
  bool traced[4] = {false, false, true, true};
  bool isRaising = false;
  Event<const Log::Line&> written;
};

Static<Kept> kept;
std::atomic<bool> echo{true};  // the console belongs to the process, not to one start of the game

}  // namespace

void Log::Write(LogKind kind, std::string_view text) {
  Line line{kind, std::string(text), kept->traced[static_cast<int>(kind)] ? StackTrace() : ""};
  if (echo) {
    static constexpr const char* marks[] = {"", "warning: ", "error: ", "exception: "};
    std::fprintf(stderr, "%s%s\n", marks[static_cast<int>(kind)], line.text.c_str());
  }
  {
    const std::lock_guard lock(kept->guard);
    kept->lines.push_back(line);
    if (kept->lines.size() > mostLines) kept->lines.pop_front();
  }
  if (!Threads::IsMain() || kept->isRaising) return;
  kept->isRaising = true;
  try {
    kept->written.Raise(line);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "a log handler failed: %s\n", error.what());
  }
  kept->isRaising = false;
}

void Log::Exception(const std::exception& error, std::string_view where) {
  Write(LogKind::Exception, std::string(where) + (where.empty() ? "" : ": ") + error.what());
}

void Log::SetStackTrace(LogKind kind, bool wanted) { kept->traced[static_cast<int>(kind)] = wanted; }

std::string Log::StackTrace() {
  void* calls[24];
  const int count = backtrace(calls, 24);
  const std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(calls, count), std::free);
  std::string trace;
  for (int i = 2; names && i < count; i++) trace += std::string(names.get()[i]) + "\n";
  return trace;
}

Event<const Log::Line&>& Log::Written() { return kept->written; }

std::vector<Log::Line> Log::Lines() {
  const std::lock_guard lock(kept->guard);
  return {kept->lines.begin(), kept->lines.end()};
}

void Log::Clear() {
  const std::lock_guard lock(kept->guard);
  kept->lines.clear();
}

void Log::EchoToConsole(bool wanted) { echo = wanted; }
