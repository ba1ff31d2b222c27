#pragma once

#include <array>
#include <climits>
#include <map>
#include <string>
#include <vector>

#include "levels/Board.h"

namespace levels {

// The scores for the stars of a level.
using Stars = std::array<int, 3>;

// Those that players know already. A line of `stars.csv` is three scores, then the levels that have them.
std::map<int, Stars> ReadStars(const std::string& path);

// What came out when a level was played for trial.
struct Trial {
  int score = 0;
  std::vector<int> shots;  // that each play needed, the fewest first
};
using Trials = std::map<int, Trial>;  // by level

// By the hand that played. In `played.csv` a line is a level, the hand, the score, then the shots of each play.
std::map<std::string, Trials> ReadPlayed(const std::string& path);

// Makes the rows of the game's level table out of such plays.
class Table {
 public:
  Table(const std::string& played, const std::vector<Level>& all);

  // What a play of it usually scores.
  double Score(const Level& level) const;
  // All cells but the first, the level's number. The stars are shares of the score; none asks for more than it did,
  // because a star that a player has stays his.
  std::string RowOf(const Level& level, double score, const Stars& before = {INT_MAX, INT_MAX, INT_MAX}) const;

 private:
  // What levels of one type have in common, so that those nobody has played get their shots, too.
  struct Experience {
    std::vector<double> shotsForWay;  // how many shots a group on the way needs
    std::vector<double> scores;
  };
  const Experience& Like(const Level& level) const;

  int ShotsFor(const Level& level, double wins) const;
  int LeastShots(const Level& level) const;

  std::map<std::string, Trials> hands;
  std::map<LevelType, Experience> experience;
};

}  // namespace levels
