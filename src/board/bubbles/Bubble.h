#pragma once

#include "board/bubbles/BubbleLife.h"
#include "core/QivUpdateManager.h"

class Body;
class Collider;
class Curve;
class GameplayController;
class Sprite;
class SpriteRenderer;
enum class FrootyBirdTheme;
enum class RescuablePetTheme;
enum class RescueBirdTheme;

// One bubble of a level, in the launcher, in flight or on the board. Bubbles are pooled: each time one is taken out it
// begins a new life without anything of the old one. All that others may touch comes first; the rest is the board's.
class Bubble : public QivUpdater, private BubbleLife {
 public:
  static void Describe(Members<Bubble>& members);

  // What it is, and how it becomes something else.
  using BubbleLife::ID, BubbleLife::isFreezed, BubbleLife::isMarkedOnFire, BubbleLife::isSpecial,
      BubbleLife::originalId, BubbleLife::special;
  void SetBubbleColor(int id, bool animateTouch, bool isCannon);
  // Rises with every life, so that what an old one left behind can tell that it is over.
  int life = 0;

  // Where it hangs.
  using BubbleLife::linkedBubbles, BubbleLife::positionX, BubbleLife::positionY;
  void DisconnectBubble(bool isKilled);

  // What it looks like.
  using BubbleLife::ShowingPart, BubbleLife::ShowingPower;
  // Lights the bubbles of one colour and dims the others; 0 gives all of them their look back.
  void Set_Highlight(int id);
  void BringFiguresToFront();
  void UpdateRenderingOrder(int order);
  void HideBubble();

  // In the launcher. A move ends every other task of the bubble, a scaling none.
  using BubbleLife::isOwnBoost, BubbleLife::unshotBoost;
  static constexpr float DEFAULT_SCALE = 0.65f;
  static constexpr float WAITING_SCALE = 0.53f;
  void moveTo(Vector3 destination, float duration, Vector3 manipulate);
  void moveTo(Ref<GameObject> destination, float duration, Vector3 manipulate);
  void scaleTo(float newScale, float duration);

  // In flight.
  enum Wall { NoWall, LeftWall, RightWall, TopWall, OutAtTheBottom };
  static constexpr float BUBBLE_RADIUS = 0.425f;
  using BubbleLife::isHelped, BubbleLife::isMoving, BubbleLife::motionDelegate, BubbleLife::TouchPoint,
      BubbleLife::velocity;
  // Whether the wall turns a flight round. The way beyond it is lost.
  static bool Bounce(int wall, Vector3& position, Vector2& velocity);
  void UpdateMove();
  // Started on the level controller, which outlives the bubble.
  Task<> shootUp(Vector2 direction, Vector2 force, Action<> callback, bool isLoveTale);

  // At its end: it is eaten or burnt, bursts or falls as the level controller tells it, and goes back to the pool.
  using BubbleLife::isAboutToLeave;
  void SetSnake(int touchNum, int len);
  void SetFire(int touchNum);
  void KillMe();
  void DropMe();
  void KillSpecial();  // sets free what it carries; the second time nothing
  void DropSpecial();
  void DestroyBubble(float t = 0);
  // Raised once for each key that a bubble held, with the place where it was.
  static inline Static<Event<Vector3>> KeyGained;

 private:
  friend class BubbleBoard;
  friend class BubblePoolHandler;

  static constexpr float BUBBLE_COLLIDE_RADIUS = 0.25f;
  static constexpr float SNAKE_MOVE_DELAY = 0.312f;
  static constexpr float SNAKE_ANIM_DELAY = 1.2f;
  static constexpr float SNAKE_DIE_DELAY = 0.3f;

  int KillID = -1;  // only bubbles with 0 are popped; the template gives it
  std::optional<int> tweenId;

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
  std::string ToIdString() const;

  // Life, flight and end.
  void ResetSelf();
  void EndLife();
  void KillUpdate();
  Task<> drop();
  bool IsRescueBirdInCollectibleMode() const;
  bool IsBurgerInFeedTheHamsterMode() const;
  bool IsSpecialMode() const { return IsRescueBirdInCollectibleMode() || IsBurgerInFeedTheHamsterMode(); }

  void ShowBubbleBurstEffect();
  void FillLantern();
  void SpawnColoredParticleEffect(int index);
  void SpawnBombParticleEffect();
  void SpawnMeteorParticleEffect();
  void SpawnHammerExplosion();
  void SpawnBubbleScoreEffect();

  // What special bubbles do at their end.
  void UnFreeze();
  bool IsInvulnerable() const;
  Task<> FireEff(int count);
  Task<> SnakeEff(int touchNum, int len = 0);
  void SetParachuteBomb();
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

  // Timed moves and drawing order.
  Task<> tweenTo(Vector3 destination, float duration, Vector3 manipulate);
  Task<> tweenTo(Ref<GameObject> destination, float duration, Vector3 manipulate);
  Task<> _scaleTo(float newScale, float duration);
  // Every layer of renderers is drawn one step above the layer of its parents.
  static void RecursivceOrder(GameObject& root, int order);
  void SetSortingOrder(int order) { RecursivceOrder(*gameObject, order); }
  void UpdateSortingOrder();

  void OnCreated() override;
  void QivUpdate() override;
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
  void SetFaint(bool faint);
  void GivePoints();
  void SendGoalItem();
  bool ReleaseGoalItem();
  void ReleaseCreature();
  void ShowThroughFlames(bool burning);
  void FreeFromSpider();
  void LoseSpider();
  void ReportFailedReset();
  Task<> Fly(std::function<Vector3()> destination, float duration, Vector3 manipulate);

  // Nothing in the game calls these yet.
  void ResetBubbleProperties();
  Task<> ShakeBubble(float mag, float time);
  void FeedBurgerItemsToHamster() {}
  void TweenToFinalPos(Vector3 relativePos, const Curve& curve);

  // Nothing in the game reads this yet.
  static constexpr float SNAKE_SCALE_FACTOR = 0.9f;
};
