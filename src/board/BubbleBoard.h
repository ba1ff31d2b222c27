#pragma once

#include <deque>

#include "board/IBubbleBoard.h"
#include "board/MapData.h"

class AstarAgent;
class GameplayController;
class SkeletonView;
class SpiderBubble;

// The bubbles of one level on their hexagonal grid. Cells are (x, y): row 0 is the ceiling, the rows below it are
// negative, and every second row is shifted right by half a cell. The order of all lists decides what happens, so that
// the same level, seed and shots always end in the same board.
class BubbleBoard : public IBubbleBoard {
 public:
  static void Describe(Members<BubbleBoard>& members);

  // What hangs there. Whoever changes it tells the board to look, which it does in its next step.
  List<Ref<Bubble>> _bubbleList;       // from the ceiling down as loaded, then each shot that settled
  List<Ref<Bubble>> _nextProcessList;  // pops in the next step
  bool needUpdateBoard = true;
  // After every processing pass, whether or not anything was popped.
  static inline Static<Event<>> BubbleAdded;
  int GetNumberOfRemainingRows() const;
  int MinYSplash() const;

  bool needUpdateMoving = true;      // the board glides to its height, and shots come along
  bool startedmovingbubble = false;  // what moves after a shot does, and nobody shoots

  // The bird of some levels.
  Ref<AstarAgent> babyBird;
  int BabyBirdRowIndex() const;  // of the cell that the bird is bound for, counted from the ceiling
  bool HasBird() const;          // to lead to the ceiling
  bool IsBirdUnderway() const;   // or at the ceiling: what it reaches decides the turn

  // The grid. Single precision counts: these are the numbers just above 0.385 and half of 0.425.
  static constexpr float columnPitch = 0.425f, halfColumn = 0.2125f, rowPitch = 0.38500002f, bubbleDepth = -0.5f;
  Shared<MapData> mapData;
  struct Cell {
    int x, y;
    bool operator==(const Cell&) const = default;
    operator Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
  };
  Cell CellAt(Vector3 localPosition) const;
  Vector3 GetBubbleLocalPosition(int x, int y) const;
  Vector3 GetBubbleWorldPosition(int x, int y) const;
  bool CheckLeftDisplacement(int y) const;  // true for a row that isn't shifted
  Ref<Bubble> GetBubbleAtGrid(int x, int y) const;
  Ref<Bubble> CreateBubbleAt(int x, int y, int color);

  // What boosts and events put on the board, and the colour that a lesson needs.
  void ActiveThunderBubbleEffect();
  void ActiveBoardBombLoadingEffect(bool isBigBomb);
  void AddEventItemToBoard(int eventBubbleId);
  void AddCoinBubblesToBoard(int eventBubbleId);
  int NearestComboColor(int invalidColor);

  // What the level controller knows of every board.
  bool isDoneLoading() override { return didFinishLoading; }
  Shared<MapData> getMapData() override { return mapData; }
  List<Ref<Bubble>>* getBubbleList() override { return &_bubbleList; }
  float GetLowestY() override { return lowestBubblePos; }
  void InitBubbleBoard() override;
  void AddFlyingBubble(Ref<Bubble> bubble) override;
  bool MeetAnyBubble(Vector3 pos) override;
  Vector3 GetBubbleMeetPosition(Vector3 pos, Vector3 velocity) override;
  ShotWay WayOfShot(Vector3 from, Vector2 velocity) override;
  void DropEveryThing() override;
  int GetFirstRandomBubble() override;
  int GetNextCannonBubble() override;
  int GetRandomColor() override;
  int GetBubbleFromBottom(int invalidId = -1) override;
  int GetRandomBubble(int type, int checkPointBubbleIndex, std::optional<int> regionMinY = {},
                      std::optional<int> regionMaxY = {}) override;
  void SetExtraBubbles() override;
  void ReplaceBubbles(int frmID, int toID) override;

 private:
  friend class Bubble;

  static constexpr float movingspeed = 0.03f;
  static constexpr int VISIBLE_ROWS = 8;
  static constexpr int VISIBLE_ROWS_GHOSE_LEVEL = 4;
  static constexpr int MAX_CONSECUTIVE_HELPS = 2;
  static constexpr int MATCHLESS_THRESHOLD = 5;
  static constexpr int REPEAT_TRESHOLD = 3;
  static constexpr int MAX_VERTICAL_THUNDER_UP = 8;
  static constexpr int MAX_VERTICAL_THUNDER_DOWN = 0;
  static constexpr int SNAKE_LENGTH = 10;

  static const List<int> validBallIds;

  // The turn.
  int _currentRowCount = 0;
  int _bubbleEachRow = 10;
  int bubbleHitCounter = 0;
  int bubbleCreatePerFrame = 9999;
  int currentLoadState = 0;
  float lowestBubblePos = 0;
  float lowestBubbleY = 0;
  float highestBubblePos = 0;
  float bubbleDieDelay = 0;
  bool didFinishLoading = false;
  bool hitSpecial = false;
  bool isGratificationshown = false;
  Ref<Bubble> _lastFlyingBubble;
  List<Ref<Bubble>> _addedBubbleList;
  List<Ref<Bubble>> _connectedList;
  Ref<Bubble> CireculaBoardCentreBubble;
  int _level = 0;
  std::optional<bool> isCircularLevel;
  bool hasAnnouncedVictory = false;
  float additionalWait = 0;
  bool flatDrop = false;
  std::optional<int> delayWaitTween;
  bool OnDelay = false;
  TaskHandle winLossCheck;

  // The launcher's colours.
  int HelpedTurns = 0;
  List<int> CannonBubbleOrderSaverList;
  int minBubbleCount = 2147483647;
  int missThrowCount = 0;
  List<int> bottomBubbleColors;
  Dictionary<int, List<int>> colorsInRegion;
  int uniqueColorInRegion = 0;
  List<int> prevBubbleArray;
  static const List<List<int>> riggedBubbles;
  List<int> phase2Bubbles{5, 4, 3, 2, 5, 4, 3, 2};
  int riggedIndex = 0;
  int extraBubbles = 0;
  std::deque<int> wasteBubbleCountQueue;
  std::optional<int> wasteCount;
  int prevId = -1;
  int listMaxLimit = 2;
  List<int> lastSelectedId;
  int lastSelectedBubble = -1;

  // Effects, and what moves after a shot.
  Ref<GameObject> thunderStrike;
  Ref<GameObject> effectPFX;
  Ref<GameObject> thunderEffect;
  float thunderEffectLife = 1.5f;
  int shipwheelCount = 0;
  int horizontalscrollerCount = 0;
  int spiderCount = 0;
  List<Ref<SpiderBubble>> spiderBubbles;
  List<Ref<Bubble>> shipWheelBubbles;
  List<Ref<Bubble>> HorizonatalBubbles;

  // Small queries.
  int VisibleRows() const;
  bool CAN_HELP_PLAYER() const;
  Ref<GameplayController> _gameplayController() const;
  bool CanbeKilled(Ref<Bubble> bubble) const;
  bool CheckValidBallExists(int excludeColor = -1) const;

  // The grid.
  void SetBubbleLinks(Ref<Bubble> bubble);
  Vector2 GetLeftGridPos(const Bubble& bubble) const;
  Vector2 GetRightGridPos(const Bubble& bubble) const;
  Vector2 GetTopLeftGridPos(const Bubble& bubble) const;
  Vector2 GetTopRightGridPos(const Bubble& bubble) const;
  Vector2 GetBottomLeftGridPos(const Bubble& bubble) const;
  Vector2 GetBottomRightGridPos(const Bubble& bubble) const;
  // Appends what hangs together with the bubble: of its colour with condition 0, else whatever it is. So many steps
  // deep, or without end when `times` is negative.
  void GetConnectedBubble(Ref<Bubble> bubble, List<Ref<Bubble>>& container, int times = -1, int condition = 0,
                          int counter = 0);
  Ref<Bubble> GetClosestBubble(const Bubble& bubble) const;

  // Loading.
  void UpdateLoadingMap();
  bool CircularLevelInConfig();
  static bool IsCircularLevel(const MapData& map);
  static bool HasBigBird(const MapData& map);
  static bool HasFeedTheHamsterLevel(const MapData& map);
  static int CountSquirrel(const Shared<MapData>& map);
  static int CountOnlySquirrel(const Shared<MapData>& map);
  static bool IsSquirrel(int id);
  static bool IsOnlySquirrel(int id);
  void ValidateLevel(int level);
  void AnySpecialBubbleConnectedToWheel(const List<Ref<Bubble>>& bubbles) const;
  float GetMapDisplacement() const;

  // The shot.
  void UpdateFlyingBubble();
  Ref<Bubble> GetAnyTouchedBubble(Vector3 pos, const List<Ref<Bubble>>& toIgnore = {}) const;
  void CheckIfBoost(Ref<Bubble> bubble);

  // What it pops and drops.
  void UpdateProcessList();
  void CheckForDrop(float delayDrop);
  void SetDelay(float delay);
  void SetDelayContinue();
  float GetDropDelay(const List<Ref<Bubble>>& toKillBubbles) const;
  void HitCounter(bool hit);  // characters cheer or mourn

  // The end of the turn.
  void UpdateWinLose();
  Task<> UpdateWinLossDelayCor();
  Task<> _DropEveryThing();
  // Lead-the-bird levels: no row stays that is far below the bird, and they are won when it is at the ceiling.
  void UpdateBubbleWithLowerY();
  Task<> GhostWinDealy();

  // The launcher's colours.
  int GetNextCannonBubbleInternal();
  void FindColorsInRegion();
  bool CanHelpPlayer();
  int GetMissHelperBubble(int bubblesConsidered);
  bool IsContainColorLessId() const;
  int GetBubbleFromRowSets(int checkPointBubbleIndex, const std::function<int(int)>& fallback, std::optional<int> minY,
                           std::optional<int> maxY, bool unique);
  int GetBubbleFromRegion(int regionIndex);
  int GetBubbleForPhase2();
  bool CanHelpThisTurn() const { return HelpedTurns < MAX_CONSECUTIVE_HELPS; }

  // Special bubbles.
  struct PriorityBubble {
    int Priority = -1;
    Ref<Bubble> GetBubble;
    bool IsNull() const { return !GetBubble; }
    bool operator==(const PriorityBubble& other) const { return GetBubble == other.GetBubble; }
  };
  void ActiveThunderEffect(Ref<Bubble> root);
  List<Ref<Bubble>> ActiveVerticalThunderEffect(Ref<Bubble> root);
  void ActivePlasmaEffect(int color, Ref<GameObject> source);
  void ActiveBombEffect(Ref<Bubble> bomb);
  void ActiveBigBombBurstEffect(Ref<Bubble> bomb);
  List<Ref<Bubble>> GetRadiusBubble(Vector3 position, float radius);
  void ActiveSnakeEffect(List<Ref<Bubble>>& snakeTouchedList, int times, bool goLeft);
  List<Ref<Bubble>> GetSnakeNextNeighbour(Ref<Bubble> root, const List<Ref<Bubble>>& toIgnore) const;
  Ref<Bubble> PickLeftClosestBubble(Ref<Bubble> root, const List<Ref<Bubble>>& candidates) const;
  Ref<Bubble> PickRightClosestBubble(Ref<Bubble> root, const List<Ref<Bubble>>& candidates) const;
  void UpdateChangingBubbles();
  void ActiveMeteorEffect(Ref<Bubble> root);
  void ActiveRocketEffect(Ref<Bubble> root);
  List<Ref<Bubble>> GetPriorityBubbles(int count);

  // What moves after a shot.
  struct ShipWheel {
    explicit ShipWheel(Ref<Bubble> wheel);
    Ref<Bubble> Left, Right, TopLeft, TopRight, BottomRight, BottomLeft, self;
    Vector3 LeftPos, RightPos, TopLeftPos, TopRightPos, BottomRightPos, BottomLeftPos;
    int x, y;
    void DisconnectAll();
    void ConnectAll(BubbleBoard& board);
  };
  struct WheelPlace;
  static const WheelPlace wheelPlaces[6];  // around a wheel, with the clock
  void CountMovingBubbles(Ref<Bubble> bubble);
  Task<> StartMovingBubbles();
  void MoveBubbles() { StartTask(StartMovingBubbles()); }
  void MoveSpiderBubble(Ref<SpiderBubble> spider, Ref<Bubble> to, Ref<Bubble> from);
  void MoveSpiderBubbleContinue(Ref<SkeletonView> animation);
  Ref<Bubble> GetRandomBubble(const List<Ref<Bubble>>& bubbles) const;
  bool isSpecialBubble(const Bubble& bubble) const;
  void MoveHorizontalScroller(Ref<Bubble> scroller, List<Ref<Bubble>>& taken);
  Task<> SwapBubbles(Ref<Bubble> b1, Ref<Bubble> b2);
  void SwapBubblesContinue(Ref<SkeletonView> animation);
  Task<> RotateShipWheelBubbleConnections(Ref<Bubble> wheel);
  void ShipWheelMoveMe(const ShipWheel& wheel);
  void RemoveShipWheelBubble(Ref<Bubble> wheel);

  // Where the board hangs.
  void UpdateBoardedBubbles();
  void UpdateMoving();
  void EnableBubbleBoard();
  float GetBoardPositionX() const;

  // What boosts and events put on the board.
  Ref<Bubble> GetRandomBubble(int from, int to, bool leaveSpecialBubbleRow, bool leaveThunderBubbleRow, int itration,
                              int maxItration, bool onlyOrdinary);
  void ActiveThunderBubbleEffectContinue();
  void LightingStrike(Vector3 position, Action<> callback);
  void ActiveBoardBombLoadingEffectContinue(bool isBigBomb);
  void AddEventItemToBoardContinue(int eventBubbleId);
  void AddCoinBubblesToBoardContinue(int eventBubbleId);

  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void PlayStep(GameplayController& level);
  void DecideWhatMoves(GameplayController& level);
  bool IsShifted(int y) const;
  Cell NeighbourCell(const Bubble& bubble, int x, int y) const;
  Cell NeighbourCell(Cell cell, int x, int y) const;
  bool HasNeighbour(Cell cell) const;
  void Search(Bubble& from, List<Ref<Bubble>>& found, int times, bool sameColor);

  bool HasArrived(const Bubble& shot, Vector3 place);
  bool CanSettle(Vector3 place, Vector2 velocity, bool isHelped);
  bool MeetAnyBubble(Vector3 place, bool isHelped) const;
  void BurnAt(const Ref<Bubble>& fireball, Vector3 place);
  Cell FreeCell(Vector3& place, Vector2 velocity) const;  // where a shot there settles
  void Snap(const Ref<Bubble>& shot);
  void TouchNeighbours(const Ref<Bubble>& shot);
  bool FireSpecial(const Ref<Bubble>& shot, const Ref<Bubble>& neighbour);
  void TurnBoard(const Bubble& shot);
  void Queue(const Ref<Bubble>& bubble, int delayCount);
  void Blast(const Bubble& bomb, float radius);

  float ProcessShot();
  static bool IsRescued(const Bubble& bubble);
  void BeginCluster(const Ref<Bubble>& root);
  void PopCluster();
  void MatchColor(const Ref<Bubble>& shot);
  void TakeColorOfGroup(const Ref<Bubble>& shot);
  void GiveBoostCombo();
  void Explode(const Ref<Bubble>& shot);
  float BurnDown(const Ref<Bubble>& shot);
  void ReportFireball(const Ref<Bubble>& shot);
  float LetSnakeEat(const Ref<Bubble>& shot);
  void PopQueued(float delayDrop);
  void Drop(const List<Ref<Bubble>>& falling, float delayDrop);
  void TakeOff(const List<Ref<Bubble>>& leaving);
  void Win();

  void TellBird(int x, int y);  // whether a bubble is there now
  void MoveBird();
  void BirdArrived();

  int BoardColor(int levelColor) const;  // what a colour of the level's file has become
  bool IsInLauncher(int color) const;
  void NextRun();

  bool StillMoves(const Ref<Bubble>& mover, int kind) const;
  Task<> TurnWheels();
  void MoveScrollers(List<Ref<Bubble>>& taken);
  void MoveSpiders(List<Ref<Bubble>>& taken);
  void HoldBySpider(const Ref<SpiderBubble>& spider, const Ref<Bubble>& to, const Ref<Bubble>& from);
  void LinkAnew(const Ref<Bubble>& bubble);

  template <class Launcher>
  void Launch(const Ref<Bubble>& root, Action<Ref<Bubble>> onArrival);
  void Strike(const Ref<Bubble>& target);
  void TakeForNextPop(const Ref<Bubble>& bubble);
  Ref<Bubble> PickFromLowest(int rows);
  void StrikeAnyBubble();
  void HideItem(int item, const Ref<GameObject>& effect);

  bool LoadGrid();
  void PlaceAt(Vector3 position);  // the pool follows the board, so that bubbles share its frame

  int searches = 0;

  // Nothing in the game calls these yet.
  static bool AnimatedId(int id) { return validBallIds.Contains(id); }
  static bool IsInvalidNewId(int newId) { return newId < 1 || newId > 7; }
  void CreateBubbleRow();
  Vector3 GeteLocalPosition(int x, int y) const { return GetBubbleLocalPosition(x, y); }
  static Vector3 FindNearestAvailableGrid(Vector3 position);
  bool IsRepeatedTimes(int bubbleID, int repeatThreshold) const;
  void PushToList(int newId);
  void FindUniqueColors();
  void AwardBurgerItems(Ref<Bubble> /*burger*/) {}
  static bool CheckIfHorizontalScroller(const Bubble& bubble);
  static bool IsBigBird(int id);
  static bool IsCircular(int id);
  static bool IsFeedTheHamsterBubble(int id);
  void SetRandomBoost(int from, int to);
  Ref<Bubble> GetRandomBubbleFromBottom(const List<int>& invalidIds, int maxDepth);

  // Nothing in the game reads this yet.
  bool giveFromRigged = false;
};
