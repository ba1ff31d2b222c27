#include "levels/Table.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numeric>
#include <sstream>
#include <stdexcept>

namespace levels {

namespace {

constexpr int lastGentleLevel = 20, spareShots = 3;
constexpr int fewestShots = 8;

// How many of a hundred plays are to be won, divided by a hundred.
double Wins(const Level& level) {
  if (level.number <= lastGentleLevel) return 0.97;
  // In the love tale the third loss ends the run, and before a second attack the first one had to be won.
  if (level.number > lastLevel) return 0.88;
  if (level.isWagered) return 0.85 - 0.6 * level.hardness;  // its pools must differ by more than luck does
  return 0.8 - 0.4 * level.hardness;
}

double Mean(const std::vector<double>& numbers) {
  return std::accumulate(numbers.begin(), numbers.end(), 0.0) / static_cast<double>(numbers.size());
}

// The number that so great a share of the sorted ones doesn't exceed.
double Quantile(const std::vector<double>& sorted, double share) {
  return sorted[static_cast<size_t>(share * static_cast<double>(sorted.size() - 1))];
}

// Whatever isn't a number ends the line, as in the headers.
std::vector<double> NumbersOf(std::string line) {
  std::replace(line.begin(), line.end(), ',', ' ');
  std::istringstream cells(line);
  std::vector<double> numbers;
  for (double number = 0; cells >> number;) numbers.push_back(number);
  return numbers;
}

}  // namespace

std::map<int, Stars> ReadStars(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::map<int, Stars> all;
  for (std::string line; std::getline(in, line);) {
    const std::vector<double> cells = NumbersOf(line);
    for (size_t i = 3; i < cells.size(); i++) {
      all[static_cast<int>(cells[i])] = {static_cast<int>(cells[0]), static_cast<int>(cells[1]),
                                         static_cast<int>(cells[2])};
    }
  }
  return all;
}

Table::Table(const std::string& played, const std::vector<Level>& all) {
  std::ifstream in(played);
  for (std::string line; std::getline(in, line);) {
    const std::vector<double> cells = NumbersOf(line);
    if (cells.size() > 2) trials[static_cast<int>(cells[0])] = {cells[1], {cells.begin() + 2, cells.end()}};
  }
  for (const auto& [number, trial] : trials) {
    if (number > lastLevel) continue;  // the love tale, which says nothing about other levels
    const Level& level = all.at(static_cast<size_t>(number - 1));
    if (level.isWagered) continue;  // all of those are played, and far more of them are hard than of the others
    const double mean = Mean(trial.shots);
    for (const double shots : trial.shots) {
      luck.push_back(shots / mean);
      experience[level.type].shotsForWay.push_back(shots / level.Way());
    }
    experience[level.type].scores.push_back(trial.score);
  }
  std::sort(luck.begin(), luck.end());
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
  const auto own = trials.find(level.number);
  return own != trials.end() ? own->second.score : Quantile(Like(level).scores, 0.5);
}

std::string Table::RowOf(const Level& level, double score, const Stars& before) const {
  const Experience& like = Like(level);
  double usual = 0, needed = 0;
  if (const auto own = trials.find(level.number); own != trials.end()) {
    usual = Mean(own->second.shots);
    needed = usual * Quantile(luck, Wins(level));
  } else {
    usual = level.Way() * Quantile(like.shotsForWay, 0.5);
    needed = level.Way() * Quantile(like.shotsForWay, Wins(level));
  }
  const int spare = level.number <= lastGentleLevel ? spareShots : 0;
  const int shots = std::max(fewestShots, static_cast<int>(std::ceil(needed)) + spare);
  // Those who win have needed less than all who play.
  const int average = static_cast<int>(std::min(usual, 0.85 * shots));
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
