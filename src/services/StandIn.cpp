#include "services/StandIn.h"

#include <algorithm>

#include "engine/app/App.h"
#include "engine/base/Threads.h"
#include "engine/storage/Files.h"
#include "engine/world/Task.h"
#include "services/shared/SharedFile.h"

namespace {

constexpr size_t mostCalls = 10000;
constexpr double moment = 0.1;

struct Weather {
  std::atomic<bool> answersAtOnce = false;
  std::shared_ptr<ServicePace> pace;
};
Static<Weather> weather;

// An empty name matches everything. The name is held as a view, so the result must not outlive its
// text.
auto HasName(std::string_view name) {
  return [name](const auto& one) { return name.empty() || one.name == name; };
}

Task<> RunLater(double seconds, std::function<void()> work) {
  co_await RealSeconds(seconds);
  work();
}

}  // namespace

std::string ServiceCall::ToText() const {
  // The text of an array comes in brackets, which are cut off: ["GemSmall",3] leaves "GemSmall",3
  // for the parentheses.
  const std::string list = Json(arguments).ToText();
  return name + "(" + list.substr(1, list.size() - 2) + ")";
}

std::vector<ServiceCall> StandIn::Calls(std::string_view name) const {
  const std::lock_guard lock(guard);
  std::vector<ServiceCall> found;
  std::copy_if(calls.begin(), calls.end(), std::back_inserter(found), HasName(name));
  return found;
}

void StandIn::ForgetCalls() {
  const std::lock_guard lock(guard);
  calls.clear();
}

void StandIn::Add(ServiceCall call) {
  const std::lock_guard lock(guard);
  calls.push_back(std::move(call));
  if (calls.size() > mostCalls) calls.pop_front();
}

void StandIn::HoldRequests(bool hold) {
  const std::lock_guard lock(guard);
  holdsRequests = hold;
}

void StandIn::AnswerOnWorker(bool onWorker) {
  const std::lock_guard lock(guard);
  answersOnWorker = onWorker;
}

int StandIn::OpenRequests(std::string_view name) const {
  const std::lock_guard lock(guard);
  return static_cast<int>(std::count_if(open.begin(), open.end(), HasName(name)));
}

bool StandIn::Complete(std::string_view name) {
  int request = 0;
  {
    const std::lock_guard lock(guard);
    const auto oldest = std::find_if(open.begin(), open.end(), HasName(name));
    if (oldest == open.end()) return false;
    request = oldest->id;
  }
  End(request);
  return true;
}

void StandIn::AnswerAtOnce() { weather->answersAtOnce = true; }
void StandIn::SetPace(std::shared_ptr<ServicePace> pace) { weather->pace = std::move(pace); }

void StandIn::Begin(std::string request, double seconds, std::function<void()> answer) {
  // Without a window the caller's seconds give way to 0 or 0.1. A pace, where one is set,
  // overrules both.
  if (!App::Options().window) seconds = weather->answersAtOnce ? 0 : moment;
  if (const auto pace = weather->pace) {
    seconds = pace->SecondsFor(fileName, request);
    answer = [=, this, answer = std::move(answer)] {
      pace->BeforeAnswer(fileName, request);
      answer();
    };
  }
  int id = 0;
  {
    const std::lock_guard lock(guard);
    id = ++lastRequest;
    open.push_back({id, std::move(request), std::move(answer)});
    if (holdsRequests) return;
  }
  if (seconds <= 0) return End(id);
  Threads::OnMain([=, self = shared_from_this()] { StartFreeTask(RunLater(seconds, [=] { self->End(id); })); });
}

void StandIn::End(int request) {
  const std::lock_guard lock(guard);
  const auto ended = std::find_if(open.begin(), open.end(), [&](const Request& one) { return one.id == request; });
  // Complete may have ended the request while its wait was still running; the late End then finds
  // nothing and must not queue a second answer.
  if (ended == open.end()) return;
  answers.push_back(std::move(ended->answer));
  open.erase(ended);
  // One step is posted for each queued answer, so RunNextAnswer can take the front without looking
  // whether there is one.
  Threads::OnMain([self = shared_from_this(), onWorker = answersOnWorker] {
    if (!onWorker) {
      self->RunNextAnswer();
      return;
    }
    Threads::InBackground([self] { self->RunNextAnswer(); });
    if (App::Options().handDriven) Threads::AwaitErrands();
  });
}

void StandIn::RunNextAnswer() {
  // Held while the answer runs, which keeps answers in turn on workers too. The guard is free by
  // then, so the answer may record calls and begin requests.
  const std::lock_guard turn(answering);
  std::function<void()> answer;
  {
    const std::lock_guard lock(guard);
    answer = std::move(answers.front());
    answers.pop_front();
  }
  if (SharedFile::TryBriefly(answer)) return;
  // An answer that did not get through goes back in as a new request named "Again" after a second,
  // behind those queued meanwhile.
  const auto askAgain = [=, self = shared_from_this()] { self->Begin("Again", 0, answer); };
  Threads::OnMain([askAgain] { StartFreeTask(RunLater(1, askAgain)); });
}

std::string StandIn::Path() const { return Files::PersistentFolder() + "/services/" + fileName + ".json"; }

void StandIn::ReadFile(const std::function<void(const std::string&)>& read) const {
  if (!Files::Exists(Path())) return;
  try {
    // The text is also parsed in here, so a broken file ends in the log just as an unreadable one
    // does.
    read(Files::Read(Path()));
  } catch (const std::exception& error) {
    Log::Error(Path() + " cannot be read: " + error.what());
  }
}

void StandIn::WriteFile(const std::string& text) const {
  try {
    Files::Write(Path(), text);
  } catch (const std::exception& error) {
    Log::Error(Path() + " cannot be written: " + error.what());
  }
}
