#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/records/Records.h"
#include "services/Services.h"

// One call that a stand-in got.
struct ServiceCall {
  std::string name;
  Json::Array arguments;

  std::string ToText() const;  // Buy("GemSmall",3)
  bool operator==(const ServiceCall&) const = default;
};

// How long requests take, and what becomes of them, where a test wants more than calm weather.
class ServicePace {
 public:
  virtual ~ServicePace() = default;
  // Seconds of real time until the answer; infinity when none ever comes.
  virtual double SecondsFor(const std::string& service, const std::string& request) = 0;
  // Just before the answer, which reads what its stand-in was told to do.
  virtual void BeforeAnswer(const std::string& service, const std::string& request) = 0;
};

// What the local stand-ins of outside services have in common. They write down every call, end requests when and on
// which thread they are told to, and remember over restarts what the real service would.
class StandIn : public std::enable_shared_from_this<StandIn> {
 public:
  virtual ~StandIn() = default;

  // The newest calls, at most 10,000, oldest first; only those of one name when it is given.
  std::vector<ServiceCall> Calls(std::string_view name = {}) const;
  void ForgetCalls();

  // Requests end by themselves: in a window after the time that the player needs for them, without one after a moment
  // in which the game goes on. With this they wait for Complete instead.
  void HoldRequests(bool hold = true);
  int OpenRequests(std::string_view name = {}) const;
  // The oldest open request, of this name when one is given, ends in the next step. False when there is none.
  bool Complete(std::string_view name = {});
  // Answers come on the main thread at the start of a step, or with this on another thread.
  void AnswerOnWorker(bool onWorker = true);

  // Both are for all stand-ins, until the game ends.
  static void AnswerAtOnce();  // in the next step
  static void SetPace(std::shared_ptr<ServicePace> pace);

 protected:
  // What it remembers lies in a file of this name beside the preferences.
  explicit StandIn(std::string name) : fileName(std::move(name)) {}

  template <class... Args>
  void Record(std::string call, const Args&... arguments) {
    Add({std::move(call), {ToJson(arguments)...}});
  }

  // Begins a request. `answer` runs when it ends, never before the caller has gone on, and one after the other.
  void Begin(std::string request, double seconds, std::function<void()> answer);

  // The record that this service keeps. A missing or broken file leaves it as it is.
  template <class T>
  void Recall(T& record) const {
    ReadFile([&record](const std::string& text) { record = Records::FromText<T>(text); });
  }
  template <class T>
  void Remember(const T& record) const {
    WriteFile(Records::ToText(record, {.enumNames = true, .indented = true}));
  }

 private:
  struct Request {
    int id;
    std::string name;
    std::function<void()> answer;
  };

  template <class T>
  static Json ToJson(const T& value) {
    Json json;
    if constexpr (std::is_convertible_v<T, std::string_view>) {
      json = std::string_view(value);
    } else {
      Codec<T>::Write(value, json, {.enumNames = true});
    }
    return json;
  }
  void Add(ServiceCall call);
  void End(int request);
  void RunNextAnswer();
  std::string Path() const;
  void ReadFile(const std::function<void(const std::string&)>& read) const;
  void WriteFile(const std::string& text) const;

  const std::string fileName;
  mutable std::mutex guard;
  std::deque<ServiceCall> calls;
  std::vector<Request> open;
  std::deque<std::function<void()>> answers;  // of the requests that have ended
  std::mutex answering;
  int lastRequest = 0;
  bool holdsRequests = false;
  bool answersOnWorker = false;
};
