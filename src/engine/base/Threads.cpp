/*
 * Carries work between threads: InBackground queues it for a small pool of workers, and OnMain
 * stores it until RunHandedOver runs it. Background work counts as an errand from queueing until
 * it has run and let go of what it holds, and AwaitErrands waits for the errands under way. Pool,
 * errands and handed-over work each have their own lock, and queued functions run with none of
 * these held.
 */
#include "engine/base/Threads.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <exception>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

#include "engine/base/Log.h"

namespace {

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

// An unfinished errand is in exactly one of two sets: `underWay`, which Await waits for, or
// `resting`, which it ignores.
class Errands {
 public:
  int Begin() {
    const std::lock_guard lock(guard);
    underWay.insert(++last);
    return last;
  }
  void End(int errand) {
    const std::lock_guard lock(guard);
    underWay.erase(errand);
    resting.erase(errand);
    changed.notify_all();
  }
  void LetRest(int errand, bool rests) {
    const std::lock_guard lock(guard);
    // Inserts only what it found in the other set, so a finished errand is not brought back and a
    // repeated call moves nothing.
    if ((rests ? underWay : resting).erase(errand)) (rests ? resting : underWay).insert(errand);
    changed.notify_all();
  }
  void Await() {
    std::unique_lock lock(guard);
    // Waits two seconds at most. Errands still under way then are set to rest, so the next Await
    // does not wait for them again; End still removes them.
    if (!changed.wait_for(lock, std::chrono::seconds(2), [&] { return underWay.empty(); })) resting.merge(underWay);
  }

 private:
  std::mutex guard;
  std::condition_variable changed;
  std::set<int> underWay;
  std::set<int> resting;
  int last = 0;
};

// Threads start when there is work for them and end with the game.
class Workers {
 public:
  struct Work {
    std::function<void()> run;
    int errand;
  };

  void Add(Work next) {
    const std::lock_guard lock(guard);
    work.push_back(std::move(next));
    // A thread is added when queued work outnumbers the waiting threads: one idle and two queued
    // start another, up to eight. It can't take work before this lock is released.
    if (idle < work.size() && threads.size() < most) threads.emplace_back([this] { Run(); });
    wake.notify_one();
  }

  void Finish() {
    std::unique_lock lock(guard);
    ending = true;
    wake.notify_all();
    while (!threads.empty()) {  // work that still runs may add more work, and that a thread
      // The thread leaves the list before the lock is released, because Add may change the list
      // meanwhile. Joining with the lock held would hang, as the worker needs it to end.
      std::thread last = std::move(threads.back());
      threads.pop_back();
      lock.unlock();
      last.join();
      lock.lock();
    }
    ending = false;
  }

 private:
  static constexpr size_t most = 8;

  void Run() {
    std::unique_lock lock(guard);
    while (true) {
      idle++;
      wake.wait(lock, [&] { return ending || !work.empty(); });
      idle--;
      // The wait ends with an empty queue only when the pool is ending, so queued work is still
      // done before a thread leaves.
      if (work.empty()) return;
      Work next = std::move(work.front());
      work.pop_front();
      lock.unlock();
      RunLogged(next.run, "background work");
      next.run = nullptr;  // what it holds goes before it counts as done
      Threads::EndErrand(next.errand);
      lock.lock();
    }
  }

  std::mutex guard;
  std::condition_variable wake;
  std::deque<Work> work;
  std::vector<std::thread> threads;
  size_t idle = 0;
  bool ending = false;
};

// These belong to the process and are never taken down: a thread that ends late may come here between two games.
std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};
HandedOver& handedOver = *new HandedOver;
Errands& errands = *new Errands;
Workers& workers = *new Workers;

}  // namespace

void Threads::ThisIsMain() { mainThread = std::this_thread::get_id(); }
bool Threads::IsMain() { return std::this_thread::get_id() == mainThread.load(std::memory_order_relaxed); }

// Does its check only in builds without NDEBUG, where a call from another thread is logged with
// its stack and ends the process.
void Threads::MustBeMain() {
#ifndef NDEBUG
  if (IsMain()) return;
  Log::Error("This may only be used on the main thread.\n" + Log::StackTrace());
  std::abort();
#endif
}

void Threads::OnMain(std::function<void()> work) {
  const std::lock_guard lock(handedOver.guard);
  handedOver.work.push_back(std::move(work));
}

// The errand begins on the calling thread, so an AwaitErrands right after this call already counts
// it.
void Threads::InBackground(std::function<void()> work) { workers.Add({std::move(work), BeginErrand()}); }

int Threads::BeginErrand() { return errands.Begin(); }
void Threads::EndErrand(int errand) { errands.End(errand); }
void Threads::LetErrandRest(int errand, bool resting) { errands.LetRest(errand, resting); }
void Threads::AwaitErrands() { errands.Await(); }

void Threads::RunHandedOver() {
  std::vector<std::function<void()>> now;
  {
    const std::lock_guard lock(handedOver.guard);
    // Taking the list out under the lock lets the work call OnMain itself without a deadlock. What
    // it adds waits for the next call.
    now.swap(handedOver.work);
  }
  for (const auto& work : now) RunLogged(work, "handed-over work");
}

void Threads::Finish() {
  // Workers end first, since their work may still begin errands or hand work over; only then is
  // the handed-over work dropped without being run.
  workers.Finish();
  AwaitErrands();
  // Declared before the lock and so destroyed after it is released: what the dropped functions
  // hold may call OnMain as it goes.
  std::vector<std::function<void()>> dropped;
  const std::lock_guard lock(handedOver.guard);
  dropped.swap(handedOver.work);
}
