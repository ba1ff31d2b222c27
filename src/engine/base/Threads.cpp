#include "engine/base/Threads.h"

#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

namespace {

std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};

void RunLogged(const std::function<void()>& work, const char* where) {
  try {
    work();
  } catch (const std::exception& error) {
    Log::Exception(error, where);
  }
}

struct HandedOver {
  std::mutex guard;
  std::vector<std::function<void()>> work;
};

// Threads start when there is work for them and end with the game.
class Workers {
 public:
  ~Workers() { Finish(); }

  void Finish() {
    {
      const std::lock_guard lock(guard);
      ending = true;
    }
    wake.notify_all();
    for (std::thread& thread : threads) thread.join();
    threads.clear();
    ending = false;
  }

  void Add(std::function<void()> next) {
    const std::lock_guard lock(guard);
    work.push_back(std::move(next));
    if (idle < work.size() && threads.size() < most) threads.emplace_back([this] { Run(); });
    wake.notify_one();
  }

 private:
  static constexpr size_t most = 8;

  void Run() {
    std::unique_lock lock(guard);
    while (true) {
      idle++;
      wake.wait(lock, [&] { return ending || !work.empty(); });
      idle--;
      if (work.empty()) return;
      const auto next = std::move(work.front());
      work.pop_front();
      lock.unlock();
      RunLogged(next, "background work");
      lock.lock();
    }
  }

  std::mutex guard;
  std::condition_variable wake;
  std::deque<std::function<void()>> work;
  std::vector<std::thread> threads;
  size_t idle = 0;
  bool ending = false;
};

Static<HandedOver> handedOver;
Static<Workers> workers;

}  // namespace

void Threads::ThisIsMain() { mainThread = std::this_thread::get_id(); }
bool Threads::IsMain() { return std::this_thread::get_id() == mainThread.load(); }

void Threads::MustBeMain() {
#ifndef NDEBUG
  if (IsMain()) return;
  Log::Error("This may only be used on the main thread.\n" + Log::StackTrace());
  std::abort();
#endif
}

void Threads::OnMain(std::function<void()> work) {
  const std::lock_guard lock(handedOver->guard);
  handedOver->work.push_back(std::move(work));
}

void Threads::InBackground(std::function<void()> work) { workers->Add(std::move(work)); }

void Threads::Finish() { workers->Finish(); }

void Threads::RunHandedOver() {
  std::vector<std::function<void()>> now;
  {
    const std::lock_guard lock(handedOver->guard);
    now.swap(handedOver->work);
  }
  for (const auto& work : now) RunLogged(work, "handed-over work");
}
