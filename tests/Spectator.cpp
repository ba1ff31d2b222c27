/*
 * Refreshes the screen picture at the end of each frame and sums up what that costs on each kind
 * of screen. `Watch` starts an endless task that files its measurements under the name of the
 * screen that shows, and several starts of the game add to the same records. `Costs` turns these
 * into statistics, and `Table` prints them.
 */
#include "Spectator.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

#include "core/Constants.h"
#include "engine/picture/ScreenPicture.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"

namespace {

const char* ScreenThatShows() {
  // Asked first, because the curtain may hide a map or level that already exists.
  if (QivLoading::HasInstance() && !QivLoading::Instance()->IsSnowFlakeHidden()) return "curtain";
  if (!MapGameSceneTransitioner::HasInstance() || Constants::Levels::IsMenu()) return "title";
  return MapGameSceneTransitioner::Instance()->IsGameModeOn() ? "level" : "map";
}

double ProcessorMilliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// What other threads do between two pictures counts too: nearly all of it is the drawing of curves.
double ProcessorOfOthers() {
  // Only differences between two calls on the same thread mean anything.
  return ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID);
}

}  // namespace

void Spectator::Watch() { StartFreeTask(DrawEveryStep(this)); }

Task<> Spectator::DrawEveryStep(Spectator* spectator) {
  using Clock = std::chrono::steady_clock;
  for (double others = ProcessorOfOthers();;) {
    co_await EndOfFrame();
    const double own = ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID);
    const Clock::time_point begin = Clock::now();
    engine::ScreenPicture::Get().Refresh(engine::ScreenPicture::Patience::Hurry);
    const std::chrono::duration<double, std::milli> taken = Clock::now() - begin;
    Times& times = spectator->screens[ScreenThatShows()];
    times.pictures.push_back(taken.count());
    const double othersBefore = std::exchange(others, ProcessorOfOthers());
    // Adds this thread's work on the picture to all that others did since the last one: 4 ms here,
    // while the others' total went from 100 to 106, make 10.
    times.processor += ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID) - own + others - othersBefore;
  }
}

std::map<std::string, Spectator::Cost> Spectator::Costs() const {
  std::map<std::string, Cost> costs;
  // Sorts a copy, so the records stay as they are. A screen is entered together with its first
  // picture, so `count` is at least 1.
  for (auto [screen, times] : screens) {
    std::vector<double>& all = times.pictures;
    std::ranges::sort(all);
    const int count = static_cast<int>(all.size());
    // Of 200 sorted pictures these are numbers 100, 198 and 199, counted from 0. Up to 100
    // pictures, the 99th percentile equals the worst.
    costs[screen] = {count, all[all.size() / 2], all[all.size() * 99 / 100], all.back(), times.processor / count};
  }
  return costs;
}

std::string Spectator::Table() const {
  std::string table = "ms a picture  pictures  median    99th   worst  processor\n";
  for (const auto& [screen, cost] : Costs()) {
    char line[128];
    std::snprintf(line, sizeof line, "%-12s %9d %7.2f %7.2f %7.2f %10.2f\n", screen.c_str(), cost.pictures, cost.median,
                  cost.ninetyNinth, cost.worst, cost.processor);
    table += line;
  }
  return table;
}
