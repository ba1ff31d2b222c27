/*
 * Spreads work in numbered parts over a few sleeping threads and the caller. Threads look at the
 * front of a shared queue and take one part at a time through an atomic counter; a second counter
 * tells when the last part has ended. Finish takes parts itself, so work also gets done without
 * other threads.
 */
#include "engine/picture/SharedWork.h"

#include <algorithm>
#include <deque>
#include <thread>
#include <vector>

#include "engine/base/ProcessState.h"

namespace engine {
namespace {

// They start when there is work for them, sleep in between, and end with the game.
class PaintingThreads {
 public:
  ~PaintingThreads() { Limit(0); }

  int Most() const { return most; }
  void Limit(int others) {
    {
      const std::lock_guard lock(guard);
      // Set under the lock, or a thread about to sleep could miss the wake-up. Clearing the
      // threads joins them, so the flag can be reset afterwards without it.
      isEnding = true;
    }
    wake.notify_all();
    threads.clear();
    isEnding = false;
    waiting.clear();  // whoever needs it does it himself
    most = others;
  }

  void Offer(const std::shared_ptr<SharedWork>& work, int wanted, bool isUrgent) {
    wanted = std::min(wanted, most);
    if (wanted <= 0) return;
    {
      const std::lock_guard lock(guard);
      // The work is queued once and stays in front while several threads take parts of it; Serve
      // removes it when none is left.
      waiting.insert(isUrgent ? waiting.begin() : waiting.end(), work);
    }
    const size_t needed = static_cast<size_t>(isUrgent ? wanted : most);
    while (threads.size() < needed) threads.emplace_back([this] { Serve(); });
    for (int i = 0; i < wanted; i++) wake.notify_one();
  }

 private:
  // One part at a time, so that what is urgent is seen soon.
  void Serve() {
    std::unique_lock lock(guard);
    while (true) {
      wake.wait(lock, [&] { return isEnding || !waiting.empty(); });
      if (isEnding) return;
      const std::shared_ptr<SharedWork> work = waiting.front();
      lock.unlock();
      const bool hadPart = work->DoPart();
      lock.lock();
      // Something urgent may have moved to the front meanwhile, so the work is removed by what it
      // is, not by its place.
      if (!hadPart) std::erase(waiting, work);
    }
  }

  static constexpr int mostCores = 8;  // more of them only wait for the memory

  std::mutex guard;
  std::condition_variable wake;
  std::deque<std::shared_ptr<SharedWork>> waiting;
  bool isEnding = false;
  // The main thread works too, so 16 cores give 7 others. An unknown number of cores is reported
  // as 0 and gives none.
  int most = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, mostCores) - 1;
  std::vector<std::jthread> threads;
};

Static<PaintingThreads> paintingThreads;

}  // namespace

void SharedWork::Run(int parts, int threads, Part part) {
  const auto work = std::make_shared<SharedWork>(parts, std::move(part));
  paintingThreads->Offer(work, std::min(parts, threads) - 1, true);
  work->Finish();
}

std::shared_ptr<SharedWork> SharedWork::Begin(int parts, Part part) {
  auto work = std::make_shared<SharedWork>(parts, std::move(part));
  paintingThreads->Offer(work, parts, false);
  return work;
}

void SharedWork::UseThreads(int threads) { paintingThreads->Limit(std::max(threads, 1) - 1); }

bool SharedWork::DoPart() {
  // Each call gets a different number, which may run past the last part.
  const int next = taken++;
  if (next >= parts) return false;
  part(next);
  Count(1);
  return true;
}

void SharedWork::Count(int finished) {
  const auto doneNow = done += finished;
  if (doneNow < parts) return;
  // Without the lock, the notice could fall between a waiter's test and its sleep and be lost.
  const std::lock_guard lock(guard);
  ended.notify_all();
}

void SharedWork::Finish() {
  while (DoPart()) continue;
  std::unique_lock lock(guard);
  ended.wait(lock, [&] { return IsDone(); });
}

void SharedWork::WaitUntil(Moment latest) {
  if (paintingThreads->Most() == 0) {
    while (std::chrono::steady_clock::now() < latest && DoPart()) continue;
    return;
  }
  std::unique_lock lock(guard);
  ended.wait_until(lock, latest, [&] { return IsDone(); });
}

void SharedWork::GiveUp() {
  // Parts not taken are counted as done: with 4 of 10 taken, 6 are added, and Finish waits for
  // those 4. The counter may already be beyond the parts, hence the lower limit of 0.
  Count(std::max(0, parts - taken.exchange(parts)));
  Finish();
}

}  // namespace engine
