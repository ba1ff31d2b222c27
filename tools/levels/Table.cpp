#include "levels/Table.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace levels {

namespace {

constexpr int fewestShots = 8, mostShots = 60;

bool HasTwoAttacks(const Level& level) {
  constexpr int doubleBossStep = 90;
  return level.number % doubleBossStep == 0 || (level.number > lastLevel && level.number < beforeLoveTale);
}

// The share of all plays that is to be won, half of them with a casual hand. Players who have learned the game win less
// and less easily.
double Wins(const Level& level) {
  constexpr int lastFirstLevel = 3, lastGentleLevel = 20, lastLearner = 50;
  if (level.number <= lastFirstLevel) return 0.965;         // few begin with a loss
  if (level.number > beforeLoveTale) return 0.8;            // the third loss ends its run
  if (level.isWagered) return 0.86 - 0.5 * level.hardness;  // its pools must differ by more than luck does
  const double learned = std::clamp((level.number - lastGentleLevel) / double(lastLearner - lastGentleLevel), 0.0, 1.0);
  const double wins = 0.955 - learned * std::max(0.0, 0.75 * level.hardness - 0.105);
  return HasTwoAttacks(level) ? std::sqrt(wins) : wins;  // both have to be won
}

// The share of a casual hand's plays that is won at least. The last level of a world has no way round, nor has a double
// boss. The wager's stand on the map, too, but must differ.
double LeastCasualWins(const Level& level) {
  const double wins = level.isWagered ? 0.2 : HasTwoAttacks(level) || level.number % levelsOfAWorld == 0 ? 0.4 : 0.3;
  return HasTwoAttacks(level) ? std::sqrt(wins) : wins;
}

// The number that so great a share of the sorted ones doesn't exceed.
double Quantile(const std::vector<double>& sorted, double share) {
  return sorted[static_cast<size_t>(share * static_cast<double>(sorted.size() - 1))];
}

// Whatever isn't a number ends the line, as in the headers.
std::vector<int> NumbersOf(std::string line) {
  std::replace(line.begin(), line.end(), ',', ' ');
  std::istringstream cells(line);
  std::vector<int> numbers;
  for (int number = 0; cells >> number;) numbers.push_back(number);
  return numbers;
}

}  // namespace

std::map<int, Stars> ReadStars(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::map<int, Stars> all;
  for (std::string line; std::getline(in, line);) {
    const std::vector<int> cells = NumbersOf(line);
    for (size_t i = 3; i < cells.size(); i++) all[cells[i]] = {cells[0], cells[1], cells[2]};
  }
  return all;
}

std::map<std::string, Trials> ReadPlayed(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::map<std::string, Trials> all;
  for (std::string level, hand, rest;
       std::getline(in, level, ',') && std::getline(in, hand, ',') && std::getline(in, rest);) {
    std::vector<int> cells = NumbersOf(rest);
    if (cells.size() < 2) continue;  // the header
    std::sort(cells.begin() + 1, cells.end());
    all[hand][std::stoi(level)] = {cells[0], {cells.begin() + 1, cells.end()}};
  }
  return all;
}

Table::Table(const std::string& played, const std::vector<Level>& all) : hands(ReadPlayed(played)) {
  for (const auto& [hand, trials] : hands) {
    for (const auto& [number, trial] : trials) {
      if (number > lastLevel) continue;  // the love tale and second attacks, which say nothing about other levels
      const Level& level = all.at(static_cast<size_t>(number - 1));
      if (level.isWagered) continue;  // all of those are played, and far more of them are hard than of the others
      Experience& known = experience[level.type];
      for (const int shots : trial.shots) known.shotsForWay.push_back(double(shots) / level.Way());
      known.scores.push_back(trial.score);
    }
  }
  for (auto& [type, known] : experience) {
    std::sort(known.shotsForWay.begin(), known.shotsForWay.end());
    std::sort(known.scores.begin(), known.scores.end());
  }
}

const Table::Experience& Table::Like(const Level& level) const {
  const auto known = experience.find(level.type);
  if (known == experience.end())
    throw std::runtime_error("No level like " + std::to_string(level.number) + " was played");
  return known->second;
}

double Table::Score(const Level& level) const {
  const Trials& steady = hands.at("steady");
  const auto own = steady.find(level.number);
  return own != steady.end() ? own->second.score : Quantile(Like(level).scores, 0.5);
}

// So many that the share of wins comes nearest to this. Each hand counts the same, however often it has played.
int Table::ShotsFor(const Level& level, double wins) const {
  std::vector<const std::vector<int>*> own;
  int most = 0;
  for (const auto& [hand, trials] : hands) {
    const auto trial = trials.find(level.number);
    if (trial == trials.end()) continue;
    own.push_back(&trial->second.shots);
    most = std::max(most, own.back()->back());
  }
  constexpr double reserve = 1.25;  // a guess may be wrong
  if (own.empty()) return static_cast<int>(reserve * level.Way() * Quantile(Like(level).shotsForWay, wins));
  const auto won = [&](int shots) {
    double share = 0;
    for (const auto* needed : own) {
      const auto plays = std::upper_bound(needed->begin(), needed->end(), shots) - needed->begin();
      share += double(plays) / double(needed->size() + 1) / double(own.size());
    }
    return share;
  };
  int best = 0;
  for (int shots = 1; shots <= most; shots++) {
    if (std::abs(won(shots) - wins) < std::abs(won(best) - wins)) best = shots;
  }
  return best;
}

// The steady hand lifts the average of both, so a level could be a wall for the casual one alone.
int Table::LeastShots(const Level& level) const {
  const Trials& casual = hands.at("casual");
  const auto own = casual.find(level.number);
  if (own == casual.end()) return 0;
  const std::vector<int>& needed = own->second.shots;
  return needed[static_cast<size_t>(std::ceil(LeastCasualWins(level) * static_cast<double>(needed.size()))) - 1];
}

std::string Table::RowOf(const Level& level, double score, const Stars& before) const {
  const int shots = std::clamp(std::max(ShotsFor(level, Wins(level)), LeastShots(level)), fewestShots, mostShots);
  // Those who win have needed less than all who play.
  const int average = std::min(ShotsFor(level, 0.5), static_cast<int>(0.85 * shots));
  std::ostringstream row;
  for (size_t star = 0; star < before.size(); star++) {
    constexpr Stars percent{30, 75, 120};
    const auto wanted = static_cast<int>(std::lround(std::max(score, 1000.0) * percent[star] / 5000) * 50);
    row << std::min(wanted, before[star]) << ',';
  }
  row << average << ',' << 1 + static_cast<int>(level.hardness * 3) << ',' << shots - average << ',' << level.Goals()
      << ',' << shots << ",0," << static_cast<int>(level.mode) << ',' << static_cast<int>(level.type);
  return row.str();
}

}  // namespace levels
