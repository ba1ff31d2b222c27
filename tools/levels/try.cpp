/*
 * Plays levels with a simulated hand and prints, for each level, the mean score and the shots that
 * every finished play needed. The work goes down through three layers of processes: one for each
 * core, which starts the game once, then a copy for each level, which brings the game to its first
 * shot, then a copy for each play. A Player looks at the board, rates the cells that it could hit,
 * shoots and waits, until the level is decided. Results come back through shared memory, because a
 * copy's own memory ends with it.
 */
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>
#include <map>
#include <random>
#include <set>
#include <span>
#include <thread>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/birds/AstarAgent.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Threads.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "play/launcher/Angles.h"

namespace {

constexpr const char* help =
    "Plays levels for trial, to find out how many shots they need, and prints lines for tools/levels/played.csv.\n"
    "  try_levels HAND PLAYS FIRST LAST [--step NUMBER] [--seed NUMBER] [--cores NUMBER]\n"
    "A steady hand sees most ways and swaps the fruits; a casual one sees a third, shakes and never swaps.\n"
    "  try_levels steady 20 1 300            each level twenty times\n"
    "  try_levels casual 8 301 4000 --step 17\n"
    "  try_levels steady 20 100001 100024    the love tale\n"
    "  try_levels steady 20 10100 14000 --step 100    the second attacks of double bosses\n"
    "Other seeds than the first, 1, make other plays.\n";

// Play stops here. The number is still printed, and counts as a loss wherever the table gives
// fewer shots.
constexpr int mostShots = 90;  // whoever needs more has lost

// With 71 angles to look along, a steady hand finds about 50 and a casual one about 23. The shake
// is the standard deviation of the aim, so single shots can stray further.
struct Hand {
  double sees;   // the share of the ways to shoot
  float shakes;  // in degrees
  bool swaps;
};
const std::map<std::string, Hand> hands{{"steady", {0.7, 0.5f, true}}, {"casual", {0.33, 1.5f, false}}};

// Plays one level from its first shot to the end, once. The game must be waiting for a shot
// already. Its own dice, for sight and shaking, are apart from the game's.
class Player {
 public:
  Player(PlayedLevel& game, const Hand& hand, int seed) : game(game), hand(hand), chance(static_cast<uint32_t>(seed)) {}

  struct Result {
    int shots = 0;  // with so many from the start the level is won
    int score = 0;
  };
  Result Play() {
    DealAnew();
    // Far more than a play may use, so that the shots don't run out before mostShots ends it.
    level.remainBubbleShoot = 5 * mostShots;
    const int given = level.RealRemaingBubble();
    Result result;
    while (!IsDecided() && result.shots < mostShots) {
      // Those that the level gave or took on the way count, too. The last one can't be swapped.
      const int needed = given - level.RealRemaingBubble() + 1;
      // The maximum stays when the level gives shots back. With 440 of 450 left the next shot is
      // the 11th; a gift of 5 makes it look like the 6th, but 11 were needed to get there. A swap
      // adds one, for another fruit must still be left.
      result.shots = std::max(result.shots, needed + (Shoot() ? 1 : 0));
      AwaitShot();
    }
    result.score = level.currentScore;
    return result;
  }

 private:
  using Cell = std::pair<int, int>;

  // With a bird, reaching row 0 wins; otherwise enough squirrels do, counting those still on their
  // way.
  bool IsDecided() const {
    if (level.gameEnded || level.isGameAboutToWin) return true;
    return Board().HasBird() ? Board().BabyBirdRowIndex() == 0
                             : level.FutureCurrentSquirrel() >= level.requiredSquirrel;
  }

  // Both hands take their time until the board rests.
  bool IsReady() const { return game.CanShoot() && !Board().needUpdateMoving; }

  // Nobody shoots on while the last ones are still on their way.
  bool IsAnythingLeft() const {
    return Board().HasBird() ||
           std::ranges::any_of(Board()._bubbleList, [](const auto& bubble) { return IsGoal(*bubble); });
  }

  // A decided level ends the wait as well, or it would go on for a launcher that need not be ready
  // again.
  void AwaitShot() {
    game.RunUntil([this] { return IsDecided() || (IsReady() && IsAnythingLeft()); });
    game.Step(12);
  }

  // The launcher was filled before the plays went separate ways.
  void DealAnew() {
    level.InitiateFirstBubble = false;
    level.SetBubbleOrder();
    for (const auto& bubble : {level._loadedBubble, level._waitingBubble}) {
      bubble->SetBubbleColor(level.GetRandomColorBubble(), false, false);
    }
  }

  // Nobody sees each way to shoot, and no hand is quite still. Tells whether the fruits were swapped.
  bool Shoot() {
    Look();
    std::map<Cell, float> ways;
    // From 34 to 139 in steps of 1.5. When several angles hit one cell, emplace keeps the first.
    for (float angle = 34; angle <= 140; angle += 1.5f) {
      if (std::uniform_real_distribution()(chance) < hand.sees) {
        if (const auto cell = Landing(angle)) ways.emplace(*cell, angle);
      }
    }
    const auto best = [&](const Ref<Bubble>& bubble) {
      // Any way beats this start, as Worth is never negative. Without a fruit or a way in sight,
      // the shot goes off at 90.
      std::pair<double, float> found{-1000, 90};
      if (!bubble) return found;
      for (const auto& [cell, angle] : ways) found = std::max(found, {Worth(cell, bubble->ID), angle});
      return found;
    };
    auto shot = best(level._loadedBubble);
    const auto other = best(level._waitingBubble);
    // 3 is the least that a burst is worth. One special neighbour and a pair reach it without a
    // burst, too.
    const bool swaps = hand.swaps && shot.first < 3 && other.first >= 3;
    if (swaps) {
      level.SwapCannonBubbles();
      AwaitShot();
      if (IsDecided()) return true;
      // The way was found before the swap and still serves, since the other fruit was rated on the
      // same cells.
      shot = other;
    }
    level.ShootBubble(shot.second + std::normal_distribution<float>(0, hand.shakes)(chance), Vector3(0, 1, 0));
    game.Step(5);
    return swaps;
  }

  // The pointers are borrowed from the board and may be stale once it changes, so each shot begins
  // with a new look.
  void Look() {
    seen.clear();
    for (const auto& bubble : Board()._bubbleList) seen[{bubble->positionX, bubble->positionY}] = bubble.Get();
  }

  BubbleBoard& Board() const { return *level.BubbleBoard(); }

  // Empty when the shot comes to rest nowhere. CellAt wants the point in the board's own space.
  std::optional<Cell> Landing(float angle) const {
    const ShotWay way = Board().WayOfShot(level.LoadedBubblePos(), DirectionOf(angle) * level.flyingSpeed);
    if (!way.landing) return {};
    const auto cell = Board().CellAt(Board().gameObject->LocalPoint(*way.landing));
    return Cell{cell.x, cell.y};
  }

  // The six neighbours in a honeycomb. For (4, -2) the rows above and below give x = 3 and 4 when
  // that row is displaced to the left, else 4 and 5. Cells outside the board are not sorted out;
  // callers do that.
  std::vector<Cell> Around(Cell cell) const {
    const auto [x, y] = cell;
    const int left = Board().CheckLeftDisplacement(y) ? -1 : 0;
    return {{x - 1, y}, {x + 1, y}, {x + left, y + 1}, {x + left + 1, y + 1}, {x + left, y - 1}, {x + left + 1, y - 1}};
  }

  // Flood fill over the bubbles seen. The starting cells are taken without a test, so the still
  // empty cell of a shot can be one.
  template <class Fits>
  std::set<Cell> Spread(std::vector<Cell> from, Fits fits) const {
    std::set<Cell> reached(from.begin(), from.end());
    // By index, because the list grows while it is walked and an iterator would not survive that.
    for (size_t i = 0; i < from.size(); i++) {
      for (const Cell& next : Around(from[i])) {
        const auto found = seen.find(next);
        if (found != seen.end() && fits(*found->second, next) && reached.insert(next).second) from.push_back(next);
      }
    }
    return reached;
  }

  static bool IsGoal(const Bubble& bubble) {
    return bubble.special == BubbleSpecialIds::GOAL_ITEM || bubble.ID == BubbleIds::BURGER ||
           bubble.ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT;
  }

  // Rates a fruit of this colour in this cell. Without a burst, each special neighbour brings 2
  // and one matching fruit 1 more. A burst brings 3, 1 for each bubble that goes and 12 for each
  // goal: with two fruits burst, three more dropped and one goal freed, that is 3 + 2 + 3 + 12 =
  // 20. With a bird, each row that it can climb adds 4.
  double Worth(Cell cell, int color) const {
    double worth = 0;
    for (const Cell& next : Around(cell)) {
      if (const auto found = seen.find(next); found != seen.end() && !BubbleIds::IsColor(found->second->ID)) worth += 2;
    }
    const auto burst =
        Spread({cell}, [&](const Bubble& bubble, Cell) { return bubble.ID == color && !bubble.isFreezed; });
    // The shot itself is in the set, so three means two fruits on the board.
    if (burst.size() < 3) return worth + static_cast<double>(burst.size()) - 1;

    std::vector<Cell> anchors;
    for (const auto& [at, bubble] : seen) {
      const bool holds =
          at.second == 0 || bubble->ID == BubbleIds::STONE || bubble->ID == BubbleIds::CIRCULAR_LEVEL_CENTER;
      if (holds && !burst.contains(at)) anchors.push_back(at);
    }
    // Whatever no anchor reaches without crossing the burst falls. The burst fruits are not held
    // either, so the loop below counts both.
    const auto held = Spread(anchors, [&](const Bubble&, Cell at) { return !burst.contains(at); });
    for (const auto& [at, bubble] : seen) {
      if (!held.contains(at)) worth += IsGoal(*bubble) ? 12 : 1;
    }
    return worth + 3 + (Board().HasBird() ? 4 * Climb(held) : 0);
  }

  // How many rows the bird gets on when only these bubbles are left.
  int Climb(const std::set<Cell>& held) const {
    const auto bird = Board().babyBird->CurrentNode;
    const int lowest = Board().BabyBirdRowIndex() + 1;
    int highest = bird.y;
    // The bird's node counts rows downwards from 0, while the cells have them negative; hence the
    // changed signs here and below.
    std::vector<Cell> way{{bird.x, -bird.y}};
    std::set<Cell> reached(way.begin(), way.end());
    for (size_t i = 0; i < way.size(); i++) {
      highest = std::min(highest, -way[i].second);
      for (const Cell& next : Around(way[i])) {
        // One row below the bird is open to it, so that it can get round an obstacle.
        const bool isInside = next.first >= 0 && next.first < 10 && next.second <= 0 && -next.second <= lowest;
        if (isInside && !held.contains(next) && reached.insert(next).second) way.push_back(next);
      }
    }
    return bird.y - highest;
  }

  PlayedLevel& game;
  const Hand& hand;
  // Must stay below game, from which it is set: members are initialised in the order of their
  // declaration.
  GameplayController& level = game.Controller();
  std::mt19937 chance;
  std::map<Cell, Bubble*> seen;
};

// Starting the game takes much longer than playing a level, so levels and plays go on in copies of a process that has
// started. Threads stay behind: nobody answers there, nor may the copies write into one file.
template <class Work>
void GoOnInCopy(PlayedLevel& game, const std::string& name, Work work) {
  const pid_t copy = fork();
  if (copy != 0) {
    waitpid(copy, nullptr, 0);
    return;
  }
  // Each copy gets its own folder and preferences before it does any work.
  const TestFolder folder;
  Preferences::Open(folder.Path() + "/preferences.db");
  game.afterEachStep = [last = 0]() mutable {
    // Ends all errands begun since the last step, its own included: after 3, a new number 6 ends
    // 4, 5 and 6. Otherwise the game could wait for threads that fork did not bring along.
    for (const int now = Threads::BeginErrand(); last < now;) Threads::EndErrand(++last);
  };
  game.afterEachStep();
  try {
    work();
  } catch (const std::exception& error) {
    std::cerr << name << ": " << std::string(error.what()).substr(0, 100) << '\n';
  }
  std::filesystem::remove_all(folder.Path());
  // Leaves without destructors or exit handlers, which belong to the process that was copied. So
  // the folder is removed by hand, and output must be flushed before.
  _exit(0);
}

struct Wishes {
  std::string hand;
  int plays = 0, first = 0, last = 0;
  // The keys are also the list of allowed options, as Read looks them up with at.
  std::map<std::string, int> more{
      {"--step", 1}, {"--seed", 1}, {"--cores", static_cast<int>(std::thread::hardware_concurrency())}};
};

// The second attack of a double boss has a row of its own in the table, and is played after the first.
void Enter(PlayedLevel& game, int number, int seed) {
  constexpr int beforeSecondAttacks = 10000;
  if (number < beforeSecondAttacks || number > PlayedLevel::beforeLoveTale) return game.GoOnTo(number, seed);
  // Row 10100 is the first double boss and is entered through level 90; row 14000 is the 40th,
  // through 3600.
  game.GoOnTo((number - beforeSecondAttacks) / 100 * 90, seed);
  MapFlow::IsSecondWitchAttack = true;
  game.Controller().RestartBabyWitchSecondAttack();
  game.RunUntil([&] { return game.Controller().canPause; });
  game.WaitForShot();
}

void PlayLevel(PlayedLevel& game, int number, const Wishes& wishes) {
  constexpr int mostSeconds = 100;  // until a play that hangs is given up
  alarm(mostSeconds);
  const int firstSeed = wishes.more.at("--seed");
  Enter(game, number, firstSeed);
  const size_t size = sizeof(Player::Result) * static_cast<size_t>(wishes.plays);
  // Shared, so that what the copies write arrives here; after a fork, plain memory would be
  // separate. It starts as zeros, which later mark a play without a result.
  void* const shared = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  const std::span results(static_cast<Player::Result*>(shared), static_cast<size_t>(wishes.plays));
  for (int play = 0; play < wishes.plays; play++) {
    const int seed = firstSeed + play;
    alarm(mostSeconds);
    GoOnInCopy(game, std::to_string(number) + " with seed " + std::to_string(seed), [&] {
      // A forked process has no alarm of its own yet. At half the time a hanging play dies before
      // its parent's alarm rings, and the other plays go on.
      alarm(mostSeconds / 2);
      Random::Seed(static_cast<uint32_t>(seed));
      results[static_cast<size_t>(play)] = Player(game, hands.at(wishes.hand), seed).Play();
    });
  }
  std::string shots;
  int score = 0, plays = 0;
  // Fewest first, as the reader of these lines expects. Unfinished plays gather at the front and
  // are passed over.
  std::ranges::sort(results, {}, &Player::Result::shots);
  for (const Player::Result& result : results) {
    if (result.shots == 0) continue;  // it was given up
    shots += "," + std::to_string(result.shots);
    // Only finished plays enter the mean: shots of 12, 0 and 9 print as 9,12 with the score of two
    // plays.
    score += result.score;
    plays++;
  }
  if (plays == 0) return;
  const std::string line = std::to_string(number) + ',' + wishes.hand + ',' + std::to_string(score / plays) + shots;
  // Written as one piece because several processes share the output, and flushed because this copy
  // ends with _exit.
  std::cout << line + "\n" << std::flush;
}

Wishes Read(int count, char** words) {
  // The program's name and four words make five, and each option adds two, so the count is odd.
  if (count < 5 || count % 2 == 0) throw std::invalid_argument("four words and pairs of them");
  Wishes wishes{words[1], std::stoi(words[2]), std::stoi(words[3]), std::stoi(words[4])};
  if (!hands.contains(wishes.hand)) throw std::invalid_argument("no such hand");
  for (int i = 5; i < count; i += 2) wishes.more.at(words[i]) = std::stoi(words[i + 1]);
  // Also catches a machine that reports 0 cores, unless --cores is given.
  const int least = std::min({wishes.plays, wishes.first, wishes.more.at("--step"), wishes.more.at("--cores")});
  if (least < 1 || wishes.last < wishes.first) throw std::invalid_argument("nothing to play");
  return wishes;
}

}  // namespace

int main(int count, char** words) {
  Wishes wishes;
  try {
    wishes = Read(count, words);
  } catch (const std::logic_error&) {
    std::cerr << help;
    return 2;
  }
  Log::EchoToConsole(false);
  const int cores = wishes.more.at("--cores"), step = wishes.more.at("--step");
  for (int core = 0; core < cores; core++) {
    // The cores take turns: with 4 of them and step 1 from level 1, the first plays 1, 5, 9 and
    // the second 2, 6, 10. That spreads harder stretches among them.
    const int first = wishes.first + core * step;
    // The parent goes on to the next core; only the new process runs what follows.
    if (first > wishes.last || fork() != 0) continue;
    const bool isLoveTale = first > PlayedLevel::beforeLoveTale;
    PlayedLevel game(isLoveTale ? first : 1);
    game.Run(20);  // what the start still does is done once
    for (int level = first; level <= wishes.last; level += cores * step) {
      GoOnInCopy(game, std::to_string(level), [&] { PlayLevel(game, level, wishes); });
    }
    return 0;
  }
  while (wait(nullptr) > 0) continue;
}
