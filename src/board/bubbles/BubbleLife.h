#pragma once

#include <optional>

#include "engine/world/Component.h"

class Bubble;
class FruitsItem;
class SpiderBubble;
struct GiftReward;

// What a bubble has from when it is taken out of the pool until it returns.
struct BubbleLife {
  // What it is. The identifier of level files, launcher and boosts decodes into a kind and what that carries.
  int originalId = 0;
  int ID = 0;
  int special = 0;
  Shared<GiftReward> unshotBoost;  // in the launcher
  bool isOwnBoost = false;         // and the player's until it is shot
  bool isSpecial = false;
  bool isCollectible = false;
  bool rottenBall = false;
  bool isFreezed = false;
  bool isMarkedOnFire = false;
  Ref<GameObject> ShowingPart;  // replaced with every new identifier
  Ref<GameObject> ShowingPower;
  Ref<GameObject> Frosty;
  Ref<SpiderBubble> spiderBubble;
  Ref<GameObject> hamsterCageBubble;
  Ref<FruitsItem> fruitsItem;

  // Where it hangs: kept by the board.
  int positionX = -1;
  int positionY = -1;
  Ref<Bubble> Left, Right, TopLeft, TopRight, BottomRight, BottomLeft;
  Vector3 LeftPos, RightPos, TopLeftPos, TopRightPos, BottomRightPos, BottomLeftPos;
  List<Ref<Bubble>> linkedBubbles;  // in the order in which the links were made
  bool connectedToWheel = false;
  bool connectedToCircle = false;
  int horizontalScrollerMoveSide = 1;
  int counterID = 0;
  int foundInSearch = 0;  // the last search of the board that came by here

  // Its flight.
  using MotionDetectionDelegate = std::function<int(Vector3 position, Ref<Bubble> bubble)>;

  bool isMoving = false;
  Vector2 velocity;  // in each step
  MotionDetectionDelegate motionDelegate;
  Vector2 XDirection;
  float tempx = 1, tempy = 1;
  List<Ref<Bubble>> TouchedBubbles;
  Ref<Bubble> FirstTouched;
  float TouchGap = 0;
  Vector2 TouchPoint;
  bool isABirdKiller = false;
  bool isHelped = false;  // shot along the long line, it meets bubbles from further away

  // Its end.
  bool isAboutToLeave = false;  // bursts or drops at the end of this step
  bool markedToKill = false;
  float dieDelay = 0;
  int dieDelayCount = 0;
  Ref<Bubble> rootDelay;
  float delayedDrop = 0;
  float delayDieDrop = 1;
  bool flatDrop = false;
  bool isBirdSpawned = false;
  bool isBeeSpawned = false;
  bool isKeySpawned = false;
  bool isCoinGiven = false;
  bool isCounterIncreased = false;
  bool isSnakeInactive = true;
  std::optional<int> moveTween;

  Vector3 finalPos;
  bool isTweened = false;
};
