#pragma once

#include <atomic>
#include <functional>
#include <memory>

namespace engine {

// Calls `ask` now, and again whenever a minute has passed without an answer.
void KeepAsking(std::function<void()> ask, std::shared_ptr<std::atomic<bool>> isOpen);

}  // namespace engine

// For requests that may be lost and do no harm when they arrive twice; payments and logins may not be. Only the first
// answer counts, from whichever try it comes:
//   AskUntilAnswered(OnMain(&Started), [](const auto& answer) { Service<Ads>::Get()->Start(answer); });
template <class Answer, class Ask>
void AskUntilAnswered(Answer answer, Ask ask) {
  const auto isOpen = std::make_shared<std::atomic<bool>>(true);
  const auto first = [=](const auto&... args) {
    if (isOpen->exchange(false)) answer(args...);
  };
  engine::KeepAsking([=] { ask(first); }, isOpen);
}
