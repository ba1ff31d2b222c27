#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>

namespace engine {

// Work in parts that don't depend on each other, done by as many of the painter's threads as are free. A part must not
// throw, nor touch what belongs to the main thread.
class SharedWork {
 public:
  using Part = std::function<void(int)>;
  using Moment = std::chrono::steady_clock::time_point;

  // Returns when all is done. It goes before all that was only begun, and takes at most so many threads.
  static void Run(int parts, int threads, Part part);
  // Returns at once.
  static std::shared_ptr<SharedWork> Begin(int parts, Part part);
  // The main thread counts. As many as the machine has cores unless told otherwise.
  static void UseThreads(int threads);

  SharedWork(int parts, Part part) : parts(parts), part(std::move(part)) {}
  bool IsDone() const { return done == parts; }
  // Does the parts that nobody has taken, and waits for the others.
  void Finish();
  // Without taking a part, which might last too long; unless there is no other thread to do it.
  void WaitUntil(Moment latest);
  // Drops the parts that nobody has taken, and waits for the others.
  void GiveUp();
  // False when none was left.
  bool DoPart();

 private:
  void Count(int finished);

  const int parts;
  const Part part;
  std::atomic<int> taken = 0, done = 0;
  std::mutex guard;
  std::condition_variable ended;
};

}  // namespace engine
