#pragma once

#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanRecords.h"

// One kind of request to the clan service, and how its failures begin in the logs.
struct ClanExchange {
  const char* endpoint;
  const char* failureMarker = nullptr;  // no answer came; none writes no line
  const char* errorMarker = nullptr;    // the answer is a refusal; none writes it whole, after the failure marker
  const char* crashMarker = nullptr;
  bool isPlayersWish = false;  // else the game asks by itself, and a refusal tells the screens nothing

  // The answer if the request was granted; else none, and the logs tell why.
  template <class Response>
  Shared<Response> Read(bool isAnswered, const std::string& text) const {
    Shared<Response> answer = isAnswered ? Response::FromJson(text) : nullptr;
    if (answer && answer->IsSuccess() && IsWhole(*answer)) return answer;
    if (isAnswered && errorMarker) {
      const std::string error = answer ? answer->ErrorMessage : "";
      QivLog::WarnOrange(errorMarker + error);
      QivFirebaseCrashlytics::SendLog(crashMarker + error);
    } else if (failureMarker) {
      QivLog::WarnOrange(BoolText(isAnswered) + failureMarker + text);
    }
    if (isPlayersWish && answer && !answer->IsSuccess()) ClanChangeNotifier::OnRefused();
    return nullptr;
  }

 private:
  template <class Response>
  static bool IsWhole(const Response& answer) {
    if constexpr (requires { answer.IsWhole(); }) return answer.IsWhole();
    return true;
  }
};

// Who has asked. What was meant for another account than the present one concerns nobody any more.
struct ClanAsker {
  std::string id = Qivas::FireAuthId();
  bool IsGone() const { return id != Qivas::FireAuthId(); }
};

// A list of an answer without the entries that are none.
template <class T>
List<Shared<T>> WithoutGaps(List<Shared<T>> list) {
  std::erase(list, nullptr);
  return list;
}
