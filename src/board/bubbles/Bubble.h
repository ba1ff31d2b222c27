#pragma once

#include <optional>

#include "core/QivUpdateManager.h"

class Body;
class Bubble;
class Collider;
class Curve;
class FruitsItem;
class GameplayController;
class SpiderBubble;
class Sprite;
class SpriteRenderer;
enum class FrootyBirdTheme;
enum class RescuablePetTheme;
enum class RescueBirdTheme;

// What a bubble has from when it is taken out of the pool until it returns.
struct BubbleLife {
  // What it is. The identifier of level files, launcher and boosts decodes into a kind and what that carries.
  int originalId = 0;
  int ID = 0;
  int special = 0;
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

// One bubble of a level, in the launcher, in flight or on the board. Bubbles are pooled: each time one is taken out it
// begins a new life without anything of the old one.
class Bubble : public QivUpdater, public BubbleLife {
 public:
  static void Describe(Members<Bubble>& members);

  enum Wall { NoWall, LeftWall, RightWall, TopWall, OutAtTheBottom };
  // Whether the wall turns a flight round. The way beyond it is lost.
  static bool Bounce(int wall, Vector3& position, Vector2& velocity);

  static constexpr float DEFAULT_SCALE = 0.65f;
  static constexpr float WAITING_SCALE = 0.53f;
  static constexpr float BUBBLE_RADIUS = 0.425f;
  static constexpr float BUBBLE_COLLIDE_RADIUS = 0.25f;
  static constexpr float SNAKE_MOVE_DELAY = 0.312f;
  static constexpr float SNAKE_ANIM_DELAY = 1.2f;
  static constexpr float SNAKE_DIE_DELAY = 0.3f;
  static constexpr float SNAKE_SCALE_FACTOR = 0.9f;

  // Raised once for each key that a bubble held, with the place where it was.
  static inline Static<Event<Vector3>> KeyGained;

  int KillID = -1;  // only bubbles with 0 are popped; the template gives it
  std::optional<int> tweenId;
  // Rises with every life, so that what an old one left behind can tell that it is over.
  int life = 0;

  Ref<Body> bodyRigidbody2D;
  Ref<Collider> bodyCollider2D;
  Ref<GameObject> particleAttractorLiner;

  // Templates of what bubbles look like.
  Ref<GameObject> TheBubble, TheBlankBubble, theRewardBubble, TheChangingBubble, CircularLevelCenter;
  Ref<GameObject> TheRingSquirrel, TheFruitSqurial, TheJams, TheCupcake, TheRottenFuits, Frooty, Pet, chariotBee;
  Ref<GameObject> Burger, FrostyPrefab;
  Ref<GameObject> thunderBallPrefab, BombPrefab, BigBombPrefab, RocketBombPrefab, MeteorBombPrefab;
  Ref<GameObject> fireballPowerupEffect, hammerPowerupEffect, snakePowerupEffect;
  Ref<GameObject> coinBubble, coinBubbleReward;
  Ref<Sprite> plusBubble, minusBubble, keyInBubble;

  Ref<GameplayController> gameplayController() const;

  // Identity and look.
  void SetBubbleColor(int id, bool animateTouch, bool isCannon);
  void SetSpriteForBubble(bool isCannon);
  void InitializeChangingBubble();
  void InitializeSkunkBubble();
  void InitializeSixWheel();
  void InitializeBatBubble();
  void InitializeBurgerBubble();
  void InitilizeFrooties() { InitializeBurgerBubble(); }
  void InitializeHamsterCageBubble();
  void AnimateTouch();
  void SetPartVisible();
  // Lights the bubbles of one colour and dims the others; 0 gives all of them their look back.
  void Set_Highlight(int id);
  void BringFiguresToFront();
  std::string ToIdString() const;

  // Life, flight and end.
  void ResetSelf();
  void EndLife();
  void UpdateMove();
  void KillMe();
  void KillUpdate();
  void DropMe();
  Task<> drop();
  void DisconnectBubble(bool isKilled);
  void DestroyBubble(float t = 0);
  bool IsRescueBirdInCollectibleMode() const;
  bool IsBurgerInFeedTheHamsterMode() const;
  bool IsSpecialMode() const { return IsRescueBirdInCollectibleMode() || IsBurgerInFeedTheHamsterMode(); }
  void ResetBubbleProperties();

  void ShowBubbleBurstEffect();
  void SpawnColoredParticleEffect(int index);
  void SpawnBombParticleEffect();
  void SpawnMeteorParticleEffect();
  void SpawnHammerExplosion();
  void SpawnBubbleScoreEffect();

  // What special bubbles do at their end.
  void KillSpecial();
  void DropSpecial();
  void UnFreeze();
  bool IsInvulnerable() const;
  void SetFire(int touchNum);
  Task<> FireEff(int count);
  Task<> SnakeEff(int touchNum, int len = 0);
  void SetParachuteBomb();
  void SetSnake(int touchNum, int len);
  void SpawnBee();
  void IncreaseShootTrigger();
  void ReduceShootTrigger();
  void IncrementKeyRush();
  void GiveBonanzaCoins();
  void killSpider();
  void KillHorizontalScroller();
  void killBigBird();
  void ManageColorCount(int colorId, bool remove);
  void ManageHamsterCount(int colorId, bool remove);
  RescueBirdTheme GetTheme() const;
  FrootyBirdTheme GetFrootyTheme() const;
  RescuablePetTheme GetRescuablePet() const;
  Task<> ShakeBubble(float mag, float time);
  void FeedBurgerItemsToHamster() {}

  // Timed moves and drawing order. A move ends every other task of the bubble, a scaling none.
  void moveTo(Vector3 destination, float duration, Vector3 manipulate);
  void moveTo(Ref<GameObject> destination, float duration, Vector3 manipulate);
  Task<> tweenTo(Vector3 destination, float duration, Vector3 manipulate);
  Task<> tweenTo(Ref<GameObject> destination, float duration, Vector3 manipulate);
  void scaleTo(float newScale, float duration);
  Task<> _scaleTo(float newScale, float duration);
  void HideBubble();
  // Started on the level controller, which outlives the bubble.
  Task<> shootUp(Vector2 direction, Vector2 force, Action<> callback, bool isLoveTale);
  void UpdateRenderingOrder(int order);
  // Every layer of renderers is drawn one step above the layer of its parents.
  static void RecursivceOrder(GameObject& root, int order);
  void SetSortingOrder(int order) { RecursivceOrder(*gameObject, order); }
  void UpdateSortingOrder();
  void TweenToFinalPos(Vector3 relativePos, const Curve& curve);

 protected:
  void QivUpdate() override;

 private:
  void OnCreated() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  void RemoveLook();
  void Decode(int id);
  Ref<GameObject> ShowPart(const Ref<GameObject>& from);
  void SetUpKind();
  void ShowSpecial();
  void ShowFrozen();
  void ShowGoalItem();
  void ShowNormalLook(const Ref<SpriteRenderer>& renderer);

  bool BounceOffWalls(Vector3& position);
  void LeaveBoard();
  void Later(float seconds, void (Bubble::*step)());
  void Burst();
  void LeaveAfterBurst();
  void EmptyShowingPart();
  void HideShowingPart();
  void FadeAway();
  void GivePoints();
  void SendGoalItem();
  bool ReleaseGoalItem();
  void ReleaseCreature();
  void ShowThroughFlames(bool burning);
  void FreeFromSpider();
  void LoseSpider();
  void ReportFailedReset();
  Task<> Fly(std::function<Vector3()> destination, float duration, Vector3 manipulate);
};
