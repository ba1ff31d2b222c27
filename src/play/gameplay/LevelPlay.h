#pragma once

#include <deque>
#include <optional>

#include "economy/BoostType.h"

class Bubble;
class Collider;
enum class PlayerGrade { Weak = 0, Normal = 1, Good = 2 };

// What begins anew with each play of a level.
struct LevelPlay {
  enum class BoostLoadingState { Idle = 0, Start = 1, Creating = 2, Loaded = 3 };

  float flyingSpeed = 0.27f;  // in each step
  int currentScore = 0;
  int currentSquirrel = 0;
  int scoreMultiplier = 1;
  bool isGameAboutToWin = false;
  bool allBirdRescued = false;
  bool MeteorRunning = false;
  bool gameStarted = false;
  bool gameEnded = false;
  bool gamePaused = false;
  bool allLoadingDone = false;
  bool levelCleared = false;
  bool hasLeft = false;    // the player, for the map or another try
  bool wasHelped = false;  // it ended with an endless supply of boosts
  List<Ref<Bubble>> KillList;
  List<Ref<Bubble>> DropList;
  bool SkipAnimations = false;
  int allottedBubbles = 0;
  int futureCurrentSquirrel = 0;  // counted before their animations end
  int continueCount = 0;
  bool isColorTrayActive = false;
  bool isGameTouchActive = true;
  bool downTouch = false;
  bool startGamePhase1Ended = false;
  int shotsOnTheirWay = 0;   // given, and still flying in
  double lastBurstTime = 0;  // game time; until then popped bubbles have yet to burst
  float origY = 0, camMoveTime = 0, camMoveStartTime = -1, startingBubbleBoardPosY = 0;
  float lastShoot = 0;
  float touchDownTime = 0;
  Vector3 touchDownPlace;
  float touchDownAngle = 0;           // of the aim
  bool isTouched = false;             // by a finger that plays
  std::optional<float> touchWaiting;  // since when a finger is down that came while touches rested
  Vector3 boardOrigPos;
  Vector3 waitingBubbleRelatingPos{0, -0.2f, 0};
  std::optional<std::deque<int>> specialLevelBallQueue;
  Vector3 targetUp;
  BoostLoadingState boostLoadingState = BoostLoadingState::Idle;
  Ref<Collider> lastTouchedArea;
  Dictionary<BoostType, bool> preLvlBoosterActivated, preLvlBoosterApplied;
  bool isBoosterLoaded = false;
  bool CrownRushBoostersAwarded = false;
  int CoinEarnedinLastMatch = 0;
  bool canPause = false;
  bool isPeeking = false;
  bool IsUsingAimBooster = false;
  bool isDragonLevel = false;
  int bubblePFXReached = 0;
  bool InitiateFirstBubble = false;
  Dictionary<std::string, Ref<GameObject>> loadedGameObjs;
  BoostType boostTypeToAward = BoostType::None, lastRewardedBoost = BoostType::None;
  int maxIterations = 5;
  int counter = 0;
  int minBubbleCount = 30, minRowCount = 4;
  bool hasReachedCheckPoint = false;
  PlayerGrade PlayerLevel = PlayerGrade::Weak;  // at the first checkpoint

  // The choices in the paint tray, and how many bubbles may still be painted.
  Ref<Bubble> mp_SelectedBubble;
  int mp_SelectedBubbleColorID = 0, mp_SelectedBucketColorID = 0;
  int mp_MaxDropCount = 50;
};
