#pragma once

#include "analytics/QivFirebaseCrashlytics.h"
#include "clans/ClanRecords.h"

// One kind of request to the clan service, and how its failures begin in the logs.
struct ClanExchange {
  const char* endpoint;
  const char* failureMarker = nullptr;  // no answer came; none writes no line
  const char* errorMarker = nullptr;    // the answer is a refusal; none writes it whole, after the failure marker
  const char* crashMarker = nullptr;

  // The answer if the request was granted; else none, and the logs tell why.
  template <class Response>
  Shared<Response> Read(bool isAnswered, const std::string& text) const {
    const Shared<Response> answer = isAnswered ? Response::FromJson(text) : nullptr;
    if (answer && answer->IsSuccess() && IsWhole(*answer)) return answer;
    if (isAnswered && errorMarker) {
      const std::string error = answer ? answer->ErrorMessage : "";
      QivLog::WarnOrange(errorMarker + error);
      QivFirebaseCrashlytics::SendLog(crashMarker + error);
    } else if (failureMarker) {
      QivLog::WarnOrange(BoolText(isAnswered) + failureMarker + text);
    }
    return nullptr;
  }

 private:
  template <class Response>
  static bool IsWhole(const Response& answer) {
    if constexpr (requires { answer.IsWhole(); }) return answer.IsWhole();
    return true;
  }
};

// A list of an answer without the entries that are none.
template <class T>
List<Shared<T>> WithoutGaps(List<Shared<T>> list) {
  std::erase(list, nullptr);
  return list;
}
