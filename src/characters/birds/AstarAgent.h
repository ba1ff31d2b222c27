#pragma once

#include <optional>

#include "characters/IGameplayAnim.h"
#include "characters/birds/AstarPathFinding.h"
#include "engine/world/Component.h"

class Bubble;
class BubbleBoard;
class GameplayController;
class QueenBee;
class SkeletonView;

// The bird of lead-the-bird levels. It stands below the bubbles and flies up to the highest free cell that it can
// reach, after each shot. Nothing in the game calls MoveToQueenBee yet.
class AstarAgent : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<AstarAgent>& members);

  struct Cell {
    int x = 0, y = 0;  // row 0 is the ceiling row, the rows below it count up
    bool operator==(const Cell&) const = default;
  };

  float nodeMoveDuration = 0.2f;
  Ref<SkeletonView> skeleton;
  std::optional<AstarPathFinding> astar;
  Action<> onMoveComplete;
  bool IsMoving = false;
  Cell CurrentNode;
  Cell TargetNode{-1, -1};  // where the last way ends, or the present one

  void Initialize(int rows, const List<Ref<Bubble>>& bubbleList);
  // Takes the board's own cells, whose rows count down.
  void UpdateNodeStatus(int x, int y, bool isBlocked);
  // When there is nowhere to go, nothing is called.
  void UpdatePosition(Action<> callback, float bubbleDieDelay);
  void MoveToFirstNode();
  void MoveToNode(Cell destNode, List<Cell> pathNodes, float speed, float delay);
  void MoveToQueenBee(const Ref<QueenBee>& queenBee);
  void PlayAnimation(const std::string& name, bool loop, float speed);
  void PlayWinAnimation();
  void FlipBirdOnGameEnd();
  void SelectMoveAnimation(Vector3 currentPos, Vector3 destinationPos);

  void GameStarting() override { MoveToFirstNode(); }
  void Normal() override { Rest(); }
  void Lose() override { Rest(); }
  void GameOver() override { Rest(); }
  void Continue() override { Rest(); }

 private:
  void Rest();
  void AddRow();
  List<Cell> WayTo(Cell destination);
  List<Cell> WayUp();
  List<Cell> WayDown();
  List<Cell> WayAside();
  Task<> _MoveToTarget(List<Cell> pathNodes, float speed, float delay);

  bool wasCalled = false;  // while it was on its way
};

// Hovers where the way ends, above the bird. Nothing in the game calls PlayAnimation yet.
class QueenBee : public Component {
 public:
  static void Describe(Members<QueenBee>& members);

  Ref<SkeletonView> skeleton;
  float flowDelta = 2;  // the share of the way to the bird that it covers in a second
  Ref<AstarAgent> bee;
  float deltaX = 0;

  float CurrentScaleX() const;
  void SetCurrentScaleX(float scale);
  void PlayAnimation(const std::string& name, bool loop, float speed);

 private:
  void OnStarted() override;
  void OnFixedStep() override;
};
