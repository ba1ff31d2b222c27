#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/assets/AssetStore.h"
#include "levels/Board.h"
#include "levels/Stencils.h"
#include "levels/Table.h"

// Makes all boards of the game and the table of its levels.
namespace {

using Files = std::vector<std::pair<std::string, std::string>>;

constexpr int levelsInABundle = 1000;
constexpr int lastRow = 9900;
constexpr int doubleBossStep = 90;
constexpr int secondAttacks = 40;  // so many have a board of their own
constexpr int lastStoryLevel = 24;

constexpr const char* header =
    "version,19\nLevel,Star1,Star2,Star3,AverageShots,Category,Margin,Birds,Shots,Range,Mode,Type\n";

void Add(Files& files, int number, const levels::Level& level) {
  level.Check();
  files.emplace_back("config_level_data_" + std::to_string(number) + ".txt", level.board.ToText());
}

std::string Row(int number, const std::string& cells) { return std::to_string(number) + "," + cells + "\n"; }
std::string RowLike(int level) { return std::to_string(level) + ",0,0,0,0,0,0,0,0,0,0"; }

// Levels beyond the last board are played on an earlier one, with the same kind of boss.
int BoardFor(int level) {
  constexpr int span = 1980;  // a multiple of all steps between bosses
  return level - (level - levels::lastLevel + span - 1) / span * span;
}

// The double bosses are counted from 1.
int RowOfSecondAttack(int boss) { return 10000 + 100 * boss; }
// As hard as other levels with a boss.
levels::Level SecondAttack(int boss, const levels::Stencils& stencils) {
  constexpr int apart = 22;  // from the levels around it, whose stencils are others
  levels::Level level =
      levels::Make(levels::levelsOfAWorld * RowOfSecondAttack(boss), stencils.For(boss * doubleBossStep + apart));
  level.number = RowOfSecondAttack(boss);
  return level;
}

// The boss whose second attack is played for this one: the same whenever the first attack is the same.
int SecondAttackFor(int boss) {
  const int level = boss * doubleBossStep;
  const int first = (level > levels::lastLevel ? BoardFor(level) : level) / doubleBossStep;
  return (first - 1) % secondAttacks + 1;
}

// A game that begins meanwhile reads the old file or the new one.
void Write(const std::string& path, const std::string& text) {
  const std::string unfinished = path + ".new";
  std::ofstream out(unfinished);
  out << text;
  out.close();
  if (!out) throw std::runtime_error(path + " can't be written");
  std::filesystem::rename(unfinished, path);
}

void MakeAll(const std::string& drawn, const levels::Stencils& stencils, const std::string& played,
             const std::string& published, const std::string& content) {
  const std::map<int, levels::Level> byHand = levels::ReadDrawn(drawn);
  std::vector<levels::Level> all;
  for (int number = 1; number <= levels::lastLevel; number++) {
    const auto found = byHand.find(number);
    all.push_back(found != byHand.end() ? found->second : levels::Make(number, stencils.For(number)));
  }
  const levels::Table rows(played, all);
  const auto stars = levels::ReadStars(published);
  const auto row = [&](int number, const levels::Level& level, double score) {
    const auto before = stars.find(number);
    return Row(number, before == stars.end() ? rows.RowOf(level, score) : rows.RowOf(level, score, before->second));
  };
  // A double boss is one play with one score, so both of its rows ask for the stars of two boards.
  const auto scoreOfBoth = [&](int boss) {
    return rows.Score(all[static_cast<size_t>(boss * doubleBossStep - 1)]) + rows.Score(SecondAttack(boss, stencils));
  };
  std::string table = header;
  std::vector<Files> bundles(levels::lastLevel / levelsInABundle);
  for (size_t i = 0; i < all.size(); i++) {
    const int number = static_cast<int>(i) + 1;
    Add(bundles[i / levelsInABundle], number, all[i]);
    const bool isDoubleBoss = number % doubleBossStep == 0;
    const double score = isDoubleBoss ? scoreOfBoth(SecondAttackFor(number / doubleBossStep)) : rows.Score(all[i]);
    table += row(number, all[i], score);
  }
  for (int number = levels::lastLevel + 1; number <= lastRow; number++) table += Row(number, RowLike(BoardFor(number)));
  for (int boss = 1; boss <= secondAttacks; boss++) {
    const levels::Level level = SecondAttack(boss, stencils);
    Add(bundles.back(), RowOfSecondAttack(boss), level);
    table += row(RowOfSecondAttack(boss), level, scoreOfBoth(boss));
  }
  for (int boss = secondAttacks + 1; 100 * boss <= lastRow; boss++) {
    table += Row(RowOfSecondAttack(boss), RowLike(RowOfSecondAttack(SecondAttackFor(boss))));
  }

  Files story;
  std::string storyTable = header;
  for (int number = 1; number <= lastStoryLevel; number++) {
    const levels::Level level = levels::MakeStory(number, stencils.For(number));
    Add(story, number, level);
    storyTable += Row(number, rows.RowOf(level, rows.Score(level)));
  }

  std::filesystem::create_directories(content + "/bundles");
  std::filesystem::create_directories(content + "/resources/MapData");
  for (size_t i = 0; i < bundles.size(); i++) {
    const std::string name = std::to_string(i * levelsInABundle + 1) + "_" + std::to_string((i + 1) * levelsInABundle);
    engine::WritePack(content + "/bundles/levelbundle" + name + ".pack", bundles[i]);
  }
  engine::WritePack(content + "/bundles/levelbundle_lovetale.pack", story);
  Write(content + "/resources/MapData/LoveTaleLevelsConfig.csv", storyTable);
  Write(content + "/resources/MapData/GameLevelsConfigV14.csv", table);
}

}  // namespace

int main(int count, char** words) {
  if (count != 6) {
    std::cerr << "make_levels DRAWN.txt STENCILS.txt PLAYED.csv STARS.csv CONTENT_FOLDER\n";
    return 2;
  }
  try {
    MakeAll(words[1], levels::Stencils(words[2]), words[3], words[4], words[5]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
