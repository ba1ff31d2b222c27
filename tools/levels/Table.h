#pragma once

#include <map>
#include <string>
#include <vector>

#include "levels/Board.h"

namespace levels {

// Makes the rows of the game's level table out of what came out when levels were played for trial. In `played.csv` a
// line is a level, the score, then the shots that each play needed.
class Table {
 public:
  Table(const std::string& played, const std::vector<Level>& all);

  // What a play of it usually scores.
  double Score(const Level& level) const;
  // All cells but the first, the level's number. The stars are shares of the score.
  std::string RowOf(const Level& level, double score) const;
  std::string RowOf(const Level& level) const { return RowOf(level, Score(level)); }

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
