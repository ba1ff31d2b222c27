#include "services/Asking.h"

#include "engine/world/Task.h"

namespace {

constexpr double patience = 60;  // seconds of real time; slow networks answer in half of it

Task<> AskAgain(std::function<void()> ask, std::shared_ptr<std::atomic<bool>> isOpen) {
  while (true) {
    co_await RealSeconds(patience);
    if (!*isOpen) co_return;
    ask();
  }
}

}  // namespace

void engine::KeepAsking(std::function<void()> ask, std::shared_ptr<std::atomic<bool>> isOpen) {
  ask();
  if (*isOpen) StartFreeTask(AskAgain(std::move(ask), std::move(isOpen)));
}
