/*
 * Measures how hard the levels are for each recorded hand, by holding the shots that its plays
 * needed against the shots that the table gives. ShowAll loads both into one Levels, and the four
 * reports read it in turn and write to the console. A play counts as won when it needed no more
 * shots than the row has, so another table can be judged from the same plays. ShowCareers goes
 * further and draws plays at random, with lives, waits and bought shots. ShowAll refuses a file
 * without plays before a report runs.
 */
#include <cmath>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <random>
#include <sstream>

#include "config/AppConfig.h"
#include "config/LevelsConfigDownloader.h"
#include "economy/Amounts.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/base/Log.h"
#include "levels/Board.h"
#include "levels/Table.h"
#include "play/gameplay/LevelResult.h"

// Tells how often players try the levels, from plays that another program has recorded and the shots of a table.
namespace {

// Each play has a seed of its own, so 20 plays from seed 1001 on use 1001 to 1020 and share none
// with 20 plays from seed 1.
constexpr const char* help =
    "careers DRAWN.txt TABLE.csv PLAYED.csv\n"
    "Tells how often a casual and a steady hand try the levels, how they come to level 100 without paying, and\n"
    "whether the levels that were meant to be hard are. Take other plays than those that the table was made from:\n"
    "  for hand in casual steady; do try_levels $hand 20 1 300 --seed 1001; done > /tmp/new.csv\n"
    "  careers content/levels/drawn.txt build/release/content/resources/MapData/GameLevelsConfigV14.csv /tmp/new.csv\n";

// Levels in one line of ShowTries: 1 to 15, then 16 to 30.
constexpr int stretch = 15;

struct Levels {
  GlobalData::LevelTable table;
  std::map<std::string, levels::Trials> played;

  // A level without a row ends the whole run, for neither a win nor a loss could be told.
  int Shots(int level) const {
    const auto* row = table.Find(level);
    if (!row) throw std::runtime_error("The table has no level " + std::to_string(level));
    return (*row)->Balls;
  }
  // Just enough is a win: plays that needed 18, 20 and 25 shots give 2 wins when the row has 20.
  int Wins(int level, const levels::Trial& trial) const {
    return static_cast<int>(std::ranges::count_if(trial.shots, [&](int needed) { return needed <= Shots(level); }));
  }
};

std::string ReadText(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::ostringstream text;
  text << in.rdbuf();
  return text.str();
}

void ShowTries(const Levels& all) {
  std::cout << "Tries a level      ";
  int last = 0;
  for (const auto& [hand, trials] : all.played) {
    std::cout << std::setw(10) << hand << std::setw(8) << "lost";
    last = std::max(last, trials.rbegin()->first);
  }
  std::cout << "\n";
  // Numbers above the last level, such as the second attacks from 10100 on, get no line.
  for (int first = 1; first <= std::min(last, levels::lastLevel); first += stretch) {
    std::cout << std::setw(5) << first << " to " << std::setw(5) << first + stretch - 1 << "     ";
    for (const auto& [hand, trials] : all.played) {
      double plays = 0, wins = 0;
      for (auto at = trials.lower_bound(first); at != trials.end() && at->first < first + stretch; ++at) {
        plays += static_cast<double>(at->second.shots.size());
        wins += all.Wins(at->first, at->second);
      }
      if (plays == 0) {
        std::cout << std::setw(18) << "-";
      } else {
        // 60 plays with 40 wins print 1.50 tries and 33 % lost. Both parts together are 18 wide,
        // like the heading and the dash.
        std::cout << std::setw(10) << plays / wins << std::setw(6) << std::lround(100 * (1 - wins / plays)) << " %";
      }
    }
    std::cout << "\n";
  }
}

// What a stretch hides: single levels that a casual hand can hardly pass, and the last one of each world, which has no
// way round.
void ShowWalls(const Levels& all) {
  const auto casual = all.played.find("casual");
  if (casual == all.played.end()) return;
  double lastPlays = 0, lastWins = 0;
  // Filled in the loop but printed after the average. It has a number format of its own, so plays
  // show as 20 and not as 20.00.
  std::ostringstream walls;
  for (const auto& [level, trial] : casual->second) {
    if (level > levels::lastLevel) break;
    const auto plays = static_cast<double>(trial.shots.size());
    const int wins = all.Wins(level, trial);
    if (level % levels::levelsOfAWorld == 0) lastPlays += plays, lastWins += wins;
    constexpr int manyTries = 5;
    // Of 20 plays, 4 wins keep a level off the list and 3 put it there. Multiplying instead of
    // dividing also copes with a level that was never won.
    if (plays <= manyTries * wins) continue;
    walls << "  " << level << (levels::IsWagered(level) ? ", of the wager: " : ": ") << wins << " of " << plays << "\n";
  }
  std::cout << "\nA casual hand tries the last levels of the worlds " << lastPlays / lastWins
            << " times, and wins less than every fifth play of these levels:\n"
            << walls.str();
}

// Somebody who plays one level after the other, waits for lives, and buys shots with the coins that he has won.
struct Career {
  static constexpr double minutesOfPlay = 2, minutesOfLife = AppConfig::LIFE_TIMER_SEC / 60.0;
  static constexpr int mostLives = AppConfig::INITIAL_LIFE_CAP + 1;
  static constexpr int mostTries = 100;  // then he gives up

  // ShowCareers also uses these as running means, in a Career that plays nothing itself.
  double plays = 0, waits = 0, coins = 0, bought = 0;

  // A try takes a life at its start and the end of the level gives one back, so the tries before
  // the last are what uses lives up. The shots needed are drawn from the recorded plays, each as
  // likely as the others.
  void PassLevel(int shots, const levels::Trial& trial, std::mt19937& chance) {
    for (int tries = 1; tries <= mostTries; tries++) {
      if (lives < 1) {
        waits++;
        // Just long enough for one whole life: with 0.25 left, three quarters of minutesOfLife go
        // by.
        Pass((1 - lives) * minutesOfLife);
      }
      lives--;
      plays++;
      // Must follow the taking of the life. With all lives there, the cap would swallow these
      // minutes.
      Pass(minutesOfPlay);
      // Whoever comes again gets more.
      const int more = LevelUpMonitor::GetBonusAward4At2(tries);
      // The bonus is held to a share of the level's own shots, rounded down.
      const int given =
          shots + std::min(more, static_cast<int>(AppConfig::MAX_ADD_PERCENT * static_cast<float>(shots)));
      const int needed = trial.shots[chance() % trial.shots.size()];
      // Coins are asked for only when the shots given were too few, and they are gone even if the
      // bought ones don't suffice either.
      if (needed <= given || (BuyShots() && needed <= given + AppConfig::CONTINUE_BALLS)) break;
    }
    lives = std::min<double>(lives + 1, mostLives);
    coins += LevelResult::FIRST_WIN_GEMS;
  }

 private:
  void Pass(double minutes) { lives = std::min<double>(lives + minutes / minutesOfLife, mostLives); }
  bool BuyShots() {
    // In gems, the unit in which PassLevel adds what a win brings.
    constexpr int price = AppConfig::ContinueCost * gemsPerCoin;
    if (coins < price) return false;
    coins -= price;
    bought++;
    return true;
  }

  double lives = mostLives;  // with the share of the next one
};

void ShowCareers(const Levels& all) {
  constexpr int lastLevel = 100, careers = 500;
  std::cout << "\nTo level " << lastLevel << "    plays  waits for a life  shots bought  coins left\n";
  for (const auto& [hand, trials] : all.played) {
    // A fixed seed, begun anew for each hand, gives the same figures for the same files.
    std::mt19937 chance(1);
    Career sum;
    for (int i = 0; i < careers; i++) {
      Career one;
      // Goes through the levels that were played, so a file with gaps makes the way to level 100
      // look shorter than it is.
      for (auto at = trials.begin(); at != trials.upper_bound(lastLevel); ++at) {
        one.PassLevel(all.Shots(at->first), at->second, chance);
      }
      sum.plays += one.plays / careers;
      sum.waits += one.waits / careers;
      sum.bought += one.bought / careers;
      sum.coins += one.coins / careers;
    }
    std::cout << std::setw(12) << hand << std::setw(10) << sum.plays << std::setw(18) << sum.waits << std::setw(14)
              << sum.bought << std::setw(12) << std::lround(sum.coins) << "\n";
  }
}

// In how far the levels are as hard as they were meant to be.
void ShowHardness(const Levels& all, const std::map<int, levels::Level>& drawn) {
  constexpr int first = 121, last = 300;
  std::cout << "\n";
  for (const auto& [hand, trials] : all.played) {
    double n = 0, x = 0, y = 0, xx = 0, yy = 0, xy = 0;
    for (auto at = trials.lower_bound(first); at != trials.upper_bound(last); ++at) {
      const auto found = drawn.find(at->first);
      // Boards drawn by hand bring their own hardness; the rest have the one planned for their
      // number.
      const double hard = found != drawn.end() ? found->second.hardness : levels::PlannedHardness(at->first);
      const double wins =
          static_cast<double>(all.Wins(at->first, at->second)) / static_cast<double>(at->second.shots.size());
      n++, x += hard, y += wins, xx += hard * hard, yy += wins * wins, xy += hard * wins;
    }
    // A single level has no spread, and the division below would be zero by zero.
    if (n < 2) continue;
    // Pearson's correlation. Harder levels should be won less, so a good plan comes near -1:
    // hardness 1 and 2 with wins of 0.9 and 0.5 give (3.8 - 4.2) / sqrt(1 * 0.16) = -1.
    std::cout << "Planned hardness and the wins of a " << hand << " hand in " << n << " levels from " << first << " to "
              << last << " correlate at " << (n * xy - x * y) / std::sqrt((n * xx - x * x) * (n * yy - y * y)) << "\n";
  }
}

void ShowAll(const std::string& drawn, const std::string& table, const std::string& played) {
  Levels all;
  all.table = LevelsConfigDownloader::ParseLevelConfig(ReadText(table)).Data;
  all.played = levels::ReadPlayed(played);
  if (all.played.empty()) throw std::runtime_error("There are no plays");
  std::cout << std::fixed << std::setprecision(2);
  ShowTries(all);
  ShowWalls(all);
  ShowCareers(all);
  ShowHardness(all, levels::ReadDrawn(drawn));
}

}  // namespace

int main(int count, char** words) {
  if (count != 4) {
    std::cerr << help;
    return 2;
  }
  Log::EchoToConsole(false);
  try {
    ShowAll(words[1], words[2], words[3]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
