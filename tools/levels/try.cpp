#include <iostream>
#include <map>
#include <random>
#include <set>

#include "PlayedLevel.h"
#include "board/AimPredictor.h"
#include "board/ArrowController.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/birds/AstarAgent.h"
#include "engine/base/Log.h"

// Plays levels as an attentive person would, to find out how many shots they need:
//   try_levels 5 1 30 >> tools/levels/played.csv      levels 1 to 30, five times each
//   try_levels 3 31 4000 17 >> ...                    every 17th
//   try_levels 5 100001 100024 >> ...                 those of the love tale
// Of two rows for one level the build takes the later one.
namespace {

constexpr int mostShots = 90;

class Player {
 public:
  Player(int level, int seed) : game(level, seed), chance(static_cast<uint32_t>(seed)) {}

  struct Result {
    int shots = 0, score = 0;
  };
  Result Play() {
    Result result;
    while (!IsDecided() && result.shots < mostShots) {
      level.remainBubbleShoot = std::max(level.remainBubbleShoot, 20);  // that they run out is not the question here
      Shoot();
      result.shots++;
      for (int steps = 0; steps < 900 && !IsDecided() && !IsReady(); steps++) game.Step();
      game.Step(12);
    }
    result.score = level.currentScore;
    return result;
  }

 private:
  using Cell = std::pair<int, int>;

  bool IsDecided() const {
    if (level.gameEnded || level.isGameAboutToWin) return true;
    return Board().HasBird() ? Board().BabyBirdRowIndex() == 0 : level.futureCurrentSquirrel >= level.requiredSquirrel;
  }

  // While the board glides nobody can tell where a shot will land.
  bool IsReady() const { return game.CanShoot() && !Board().needUpdateMoving; }

  // Nobody sees each way to shoot, and no hand is quite still.
  void Shoot() {
    Look();
    std::map<Cell, float> ways;
    for (float angle = 34; angle <= 140; angle += 1.5f) {
      if (chance() % 10 < 7) {
        if (const auto cell = Landing(angle)) ways.emplace(*cell, angle);
      }
    }
    const auto best = [&](const Ref<Bubble>& bubble) {
      std::pair<double, float> found{-1000, 90};
      if (!bubble) return found;
      for (const auto& [cell, angle] : ways) found = std::max(found, {Worth(cell, bubble->ID), angle});
      return found;
    };
    auto shot = best(level._loadedBubble);
    if (const auto other = best(level._waitingBubble); shot.first < 3 && other.first >= 3) {
      level.SwapCannonBubbles();
      game.WaitForShot();
      shot = other;
    }
    level.ShootBubble(shot.second + std::normal_distribution<float>(0, 0.5f)(chance), Vector3(0, 1, 0));
    game.Step(5);
  }

  void Look() {
    seen.clear();
    for (const auto& bubble : Board()._bubbleList) seen[{bubble->positionX, bubble->positionY}] = bubble.Get();
  }

  BubbleBoard& Board() const { return *level.BubbleBoard(); }

  std::optional<Cell> Landing(float angle) const {
    const auto predictor = AimPredictor::Instance();
    const Vector3 nowhere{0, -100, 0};
    predictor->aimTargetHelper->SetPosition(nowhere);
    level._shootArrow->gameObject->SetEuler({0, 0, angle});
    predictor->UpdatePrediction();
    const Vector3 place = predictor->aimTargetHelper->Position();
    if (place.y < -50) return {};
    const auto cell = Board().CellAt(Board().gameObject->LocalPoint(place));
    return Cell{cell.x, cell.y};
  }

  std::vector<Cell> Around(Cell cell) const {
    const auto [x, y] = cell;
    const int left = Board().CheckLeftDisplacement(y) ? -1 : 0;
    return {{x - 1, y}, {x + 1, y}, {x + left, y + 1}, {x + left + 1, y + 1}, {x + left, y - 1}, {x + left + 1, y - 1}};
  }

  template <class Fits>
  std::set<Cell> Spread(std::vector<Cell> from, Fits fits) const {
    std::set<Cell> reached(from.begin(), from.end());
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

  double Worth(Cell cell, int color) const {
    double worth = 0;
    for (const Cell& next : Around(cell)) {
      if (const auto found = seen.find(next); found != seen.end() && !BubbleIds::IsColor(found->second->ID)) worth += 2;
    }
    const auto burst =
        Spread({cell}, [&](const Bubble& bubble, Cell) { return bubble.ID == color && !bubble.isFreezed; });
    if (burst.size() < 3) return worth + static_cast<double>(burst.size()) - 1;

    std::vector<Cell> anchors;
    for (const auto& [at, bubble] : seen) {
      const bool holds =
          at.second == 0 || bubble->ID == BubbleIds::STONE || bubble->ID == BubbleIds::CIRCULAR_LEVEL_CENTER;
      if (holds && !burst.contains(at)) anchors.push_back(at);
    }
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
    std::vector<Cell> way{{bird.x, -bird.y}};
    std::set<Cell> reached(way.begin(), way.end());
    for (size_t i = 0; i < way.size(); i++) {
      highest = std::min(highest, -way[i].second);
      for (const Cell& next : Around(way[i])) {
        const bool isInside = next.first >= 0 && next.first < 10 && next.second <= 0 && -next.second <= lowest;
        if (isInside && !held.contains(next) && reached.insert(next).second) way.push_back(next);
      }
    }
    return bird.y - highest;
  }

  PlayedLevel game;
  GameplayController& level = game.Controller();
  std::mt19937 chance;
  std::map<Cell, Bubble*> seen;
};

}  // namespace

int main(int count, char** words) {
  if (count < 4) {
    std::cerr << "try_levels PLAYS FIRST LAST [STEP]\n";
    return 2;
  }
  Log::EchoToConsole(false);
  const int plays = std::stoi(words[1]), last = std::stoi(words[3]), step = count > 4 ? std::stoi(words[4]) : 1;
  for (int level = std::stoi(words[2]); level <= last; level += step) {
    std::string shots;
    int score = 0;
    for (int seed = 1; seed <= plays; seed++) {
      const auto result = Player(level, seed).Play();
      shots += "," + std::to_string(result.shots);
      score += result.score;
    }
    std::cout << level << ',' << score / plays << shots << std::endl;
  }
}
