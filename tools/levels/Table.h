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

// Makes the rows of the game's level table out of what came out when levels were played for trial. In `played.csv` a
// line is a level, the score, then the shots that each play needed.
class Table {
 public:
  Table(const std::string& played, const std::vector<Level>& all);

  // What a play of it usually scores.
  double Score(const Level& level) const;
  // All cells but the first, the level's number. The stars are shares of the score; none asks for more than it did,
  // because a star that a player has stays his.
  std::string RowOf(const Level& level, double score, const Stars& before = {INT_MAX, INT_MAX, INT_MAX}) const;

 private:
  using Numbers = std::vector<double>;

  struct Trial {
    double score = 0;
    Numbers shots;
  };
  // What levels of one type have in common, so that those nobody has played get their shots, too.
  struct Experience {
    Numbers shotsForWay;  // how many shots a group on the way needs
    Numbers scores;
  };
  const Experience& Like(const Level& level) const;

  std::map<int, Trial> trials;
  std::map<LevelType, Experience> experience;
  Numbers luck;  // the shots of each play, as a share of what its level takes on average
};

}  // namespace levels
