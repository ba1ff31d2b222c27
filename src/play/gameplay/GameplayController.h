#pragma once

#include <array>
#include <deque>
#include <optional>

#include "config/LevelKinds.h"
#include "core/QivSingleton.h"
#include "economy/BoostType.h"

class AddTenBubbles;
class AddThreeBubbles;
class AnimalWalk;
class Animator;
class ArrowController;
class BonusBubbleEffect;
class Bubble;
class BubbleBoard;
class Canon;
class CoinProgressionUI;
class Collider;
class GameSceneController;
class GameplayScoreBoard;
class HamsterManager;
class IBubbleBoard;
class InGameBottomHUD;
class KeyProgressionUI;
class MoveMeManipulated;
class NewBallHelper;
class QivText;
class RichText;
class ShakeEffect;
class SpriteRenderer;
class TextEffects;
class Texture;
struct GiftReward;
struct LevelResult;
struct PointerEvent;
enum class ActiveScene;
enum class ReasonLabel;
enum class GameType { Normal = 0, Infinte = 1, CherryMonster = 2 };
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

// One level being played: its shots, goal and score, the launcher, the shots in flight and what bursts or drops.
class GameplayController : public QivSingletonScene<GameplayController>, public LevelPlay {
 public:
  static void Describe(Members<GameplayController>& members);

  static constexpr float AIM_ANIMATION_DELAY = 0.64f;
  static constexpr float HIDE_TOP_HUD_DELAY = 0.18f;
  static constexpr float SHOOT_WIN_BUBBLE_DELAY = 0.1f;
  static constexpr float CANNON_RESET_DELAY = 0.2f;
  static constexpr float SHOOT_WIN_BUBBLE_INITIAL_DELAY = 0.5f;
  static constexpr float PACK_BUBBLE_TIME = 0.3f;
  static constexpr float SHOOT_TOUCH_TIME_DIFF = 0.2f;
  static constexpr int REBOUND_TUTORIAL_INVALID_COLOR = 6;
  static constexpr float DOWN_TOUCH_Y = -1.8f;
  static constexpr float MIN_ROTATION_ANGLE = 32;
  static constexpr float MAX_ROTATION_ANGLE = 142;

  // The walls of the play area, in the world.
  static constexpr float LeftWall = -2.22f;
  static constexpr float RightWall = 2.22f;
  static constexpr float TopWall = 4;
  static constexpr float BotWall = -4;
  // Where the middle of a bubble turns round.
  static constexpr float LeftMargin = LeftWall + 0.2125f;
  static constexpr float RightMargin = RightWall - 0.2125f;
  static constexpr float TopMargin = TopWall - 0.2125f;

  static inline Static<Event<>> onGameContinue;
  static inline Static<Event<bool>> OngameEnd;
  static inline Static<Dictionary<int, int>> LevelPlayedTimes;  // since the app started

  // ---- The level's state ----

  Ref<ShakeEffect> shakeEffect;
  Ref<GameObject> topLimitTransform;
  float shootGap = 0.4f;
  float loadingBubbleTime = 0.35f;
  float loadingBubbleSwapTime = 0.35f;
  int comboCount = 0;
  int requiredSquirrel = 1;
  int remainBubbleShoot = 25;  // without those in the launcher
  int levelUpMinBalls = 0;
  std::array<int, 3> starTargets{};
  GameMode gameMode = GameMode::Rescue;
  LevelType levelType = LevelType::Normal;
  float lowestBubblePos = 0;
  Ref<IBubbleBoard> _bubbleBoard;
  List<Ref<Bubble>> _flyingBubbles;  // in the order in which they were shot
  bool canPlayNextLevel = true;
  bool ImmideateAfterShoot = false;
  bool _usingArrow = false;
  bool _displayingArrow = false;
  bool needUpdateArrowPosition = true;
  bool isBossDeathAnimationStart = false;
  bool needUpdateBullet = false;
  bool needUpdateHUD = true;
  Ref<Bubble> _loadedBubble;
  Ref<Bubble> _waitingBubble;
  Ref<AnimalWalk> animalWalk;
  Vector3 SWAP_BUBBLE_MANIPULATE_LOAD, SWAP_BUBBLE_MANIPULATE_WAIT;
  Vector3 LOAD_BUBBLE_MANIPULATE_LOAD, LOAD_BUBBLE_MANIPULATE_WAIT;
  Vector3 LOADING_BUBBLE_MANIPULATE_UP{2.8f, 3, 0};
  Vector3 LOADING_BUBBLE_MANIPULATE_DOWN{0, -2.5f, 0};
  List<int> boostBubbleIds{19, 20, 21, 22, 23, 24};
  BoostType selectedBoostType = BoostType::None;
  float increametalPercentage = 0;
  float WinLossFactor = 1;
  bool ShowSplashDescription = false;

  // ---- What the scene gives ----

  Ref<QivText> txtRescuedBirdCount;
  Ref<RichText> txtRemainingBubble;
  Ref<GameObject> InfiniteBalls;
  Ref<Animator> rescuedBirdIcon;
  Ref<GameObject> bubblePrefab, bubbleBoardPrefab;
  Ref<GameObject> heartUI, coinUI, coinGift, bottomBalls, spritePipObject;
  Ref<GameObject> leftCurtain, rightCurtain;
  Ref<TextEffects> textEffects;
  Ref<GameplayScoreBoard> scoreBoard;
  Ref<GameSceneController> gameSceneController;
  Ref<NewBallHelper> newBallHelper;
  Ref<Collider> upperTouchArea, lowerTouchArea, swapBubbleArea;
  Ref<BonusBubbleEffect> bonusBubbleEffect;
  Ref<GameObject> loadedPosition, waitingPosition;
  Ref<GameObject> rotatorBoard;
  Ref<GameObject> shootingTrailPrefab;
  List<Color> shootingTrailColors;
  Ref<Texture> rainbowTexture;
  Ref<GameObject> subTextRoot;
  Ref<QivText> subBubbleTextPrefab;
  Ref<MoveMeManipulated> lifeIcon;
  Ref<ArrowController> _shootArrow;
  Ref<Canon> canon;
  Ref<SpriteRenderer> gameBGTop;
  Ref<HamsterManager> hamsterSpin;
  Ref<::KeyProgressionUI> KeyProgressionUI;
  Ref<GameObject> KeyDestination, rewardParent, KeyObj;
  Ref<CoinProgressionUI> coinProgressionUI;
  Ref<AddTenBubbles> addTenBubbles;
  Ref<AddThreeBubbles> addThreeBubbles;
  Ref<GameObject> clanRewardIcon;
  Ref<InGameBottomHUD> inGameBottomHUD;

  // The paint tray of the splash boost.
  Ref<GameObject> mp_Popup, mp_paintDropPrefab, descriptionBase;
  List<Ref<GameObject>> mp_Bottles, mp_BubblePointers, mp_Descriptions;
  std::array<int, 6> mp_bubbleColorsCount{};
  float mp_targetEffectDelay = 0.1f;

  // ---- State, set-up and events ----

  float topLimit() const;
  bool IsGameTouchActive() const { return isGameTouchActive; }
  void SetIsGameTouchActive(bool active);  // with the boost buttons
  int FutureCurrentSquirrel() const { return futureCurrentSquirrel; }
  bool WaitForSettingClose() const;
  ::GameType GameType() const { return ::GameType::Normal; }
  bool HasChariot() const;  // that bees uncover
  bool IsAimHelperEnable() const;
  bool EndFast() const;
  bool TapToShoot() const;
  Vector3 LoadedBubblePos() const;
  Ref<::BubbleBoard> BubbleBoard();
  int RealRemaingBubble() const;
  bool HasWaitingBubble() const { return static_cast<bool>(_waitingBubble); }
  bool HasLoadedBubble() const { return static_cast<bool>(_loadedBubble); }
  Vector3 GetLoadedBubblePos() const;
  bool HasAnyChance() const;
  // The last shot may still win the level or bring a shot back.
  bool IsShotAtWork() const;
  bool IsGameTouchable() const;
  bool IsGameActive() const { return gameStarted && !gameEnded && !isGameAboutToWin; }
  // Everything that was freed has reached its goal.
  bool AllBabyBirdSquirrelsLanded() const;
  bool IsBossDeathAnimationStart() const { return isBossDeathAnimationStart; }
  bool CanAwardBonusWaitingBubble() const { return remainBubbleShoot > 0; }
  // A built-in template by its name; kept when it is to be remembered.
  Ref<GameObject> GetObj(const std::string& name, bool memory);
  void RefreshLevelUpMinBalls() { levelUpMinBalls = std::max(2, remainBubbleShoot + 1); }
  void SetEnableSpritePip(bool enabled);
  void TensionObjectSetActive(bool isRequired);
  void ShowLifeUI(bool show);
  void OnGamePause(bool pause);

  void Initialize();
  // Players who need it get more shots and good ones fewer, within a share of the level's own number.
  void AddExtraShots(int figure);
  void AddMoreBall(int count, bool showEffect);
  void ShowAdAndGiveBubbles();
  void UpdateHUD();
  void CleanUp();
  void ReturnAllBubblesToPool();
  void OnSceneSwitched(ActiveScene) { CleanUp(); }

  // ---- Launcher, touch and shooting ----

  int GetRandomColorBubble();
  void SetBubbleOrder();
  void CreateBubbleBullet(int id);
  void LoadBubbleBullet();
  void UpdateBulletBubbles(bool checkLoaded, bool checkWaiting);
  void UpdateTouchInput();
  void TouchBegan(Vector3 touch, int touchId);
  void TouchMoved(Vector3 touch, int touchId);
  void TouchEnded(Vector3 touch, int touchId);
  // Turns the aim there at once, however the player aims.
  void AimAt(Vector3 place);
  void UpdateAim(Vector3 touchPos);
  void UpdateAim();
  void ShowAim();
  void HideAim();
  void CancelAim();
  void ResetArrow();
  void OnTouchDown();
  void AimAnimation();
  void UpdateTopHud();
  void OnAimSettingUpdate();
  float GetAngle(Vector3 finalTouch) const;
  static float GetSignedAngle(Vector2 from, Vector2 to);
  void ShootBubble(float angle, Vector3 touchPoint);
  void ShootBubble(Vector3 pos) { ShootBubble(GetAngle(pos), pos); }
  // Which wall is reached there, as Bubble::Wall.
  static int WallAt(Vector3 position);
  // The same for a shot; one that left at the bottom is no longer in flight.
  int onBubbleMove(Vector3 position, Ref<Bubble> bubble);
  bool CheckSwap(Ref<Collider> touchCol);
  void SwapCannonBubbles();

  // ---- Bursts, drops, score ----

  void AddBubbleToKillList(Ref<Bubble> bubble);
  void AddBubbleToDropList(Ref<Bubble> bubble);
  void AddBubbleToDropList(Ref<Bubble> bubble, bool isOutOfBound);
  void ExecuteBubbleLists();
  void SetComboCount(int inc, int toBurst);
  void GiveComboReward();
  void AddScore(int col, int size);
  void GiveDropReward(int size);
  void GiveBubblePoint(int p);
  void GiveWinBubbleReward(int remainingBubble, int col = 3);
  void GiveWinBubbleRewardWithoutAnim();
  Task<> GiveWinBubbleRewardWithAnim();
  void IncreaseSquirrel();
  void ShowGratifications();
  void OnReachCheckPoint();
  void ReduceShootTrigger();
  void IncreaseShootTrigger();
  int GetStar() const;
  int GetHighScore() const;

  // ---- Boosts ----

  bool IsPreLvlBoostActive(BoostType boostType) const;
  bool IsPreLvlBoostApplied(BoostType boostType) const;
  void PreLvlBoostActivated(BoostType boostType);
  void MarkPreLvlBoostActive(BoostType boostType, bool enabled);
  void ActivateDoubleScoreBoost();
  void ActivateSplashBoost();
  void ActivatePlusBallsBoost();
  void ActivateBonusWaitingBubbleBoost();
  void PowerEffectEvent(const PointerEvent& e);
  void Set_PainterBucketID(int value);
  void LoadBoostBubble(BoostType boostType, float animSpeed);
  bool CanLoadBoostBubble() const {
    return boostLoadingState == BoostLoadingState::Idle || boostLoadingState == BoostLoadingState::Loaded;
  }
  void LoadBoostBubbleContinue(float animSpeed);
  void SetBoostLoadedState() { boostLoadingState = BoostLoadingState::Loaded; }
  void BoostBubbleLoaded();
  void ConvertToBoostBubble(int id);
  bool HasLoadedBoostBall(int id) const;
  bool HasLoadedBoostBall() const;
  bool HasLoadedBoostBall(const List<int>& idList) const;
  void AwardPeekUp();
  void ShowCrownrushHamster();
  void ResetIteratedCounter() { counter = 0; }
  // Chooses the boost of the next lantern.
  void SetLevelWinLossFactor();
  // How much of three stars' score is reached.
  void SetIncrementalPercentage();
  void ResetLastRewardedBoost() { lastRewardedBoost = BoostType::None; }
  bool ISSoClose();

  // ---- Start, end and continue ----

  void AnnounceVictory();
  // From now on a game that ends has won the level.
  void KeepWin() const;
  void AnnounceDefeated();
  void GameEnded(bool win);
  void ReportLevelStart(bool isSecondAttack);
  void ReportLevelWon(bool isSecondAttack, bool usedLevelUp);
  static void ReportCrownAtStake(const char* label, int continuePrice);
  void CheckEventItemsToAdd();
  void AddKeyEventKeys(int number);
  void AddCoinsInbubbles(int number);
  void GameContinued(int continuePrice, bool wasItClose, bool isVideoContinue, bool isBilling);
  void OnLevelFailClickedOnRetryAndHelpButton();
  void GameOverAfterContinue();
  void RestartBabyWitchSecondAttack();
  void StartTheGamePhase2Continue();
  bool IsPlayingMaxUnlockedLevel() const;
  bool LevelClearedInFirstAttempt() const;
  void ShowFirstPinEffect();
  void HideFirstPinEffect();
  void AnnounceVictoryCorContinue();
  void PromptForNativeRate();
  void HideFlyingBubbles();

  Task<> StartTheGamePhase1();
  Task<> StartTheGamePhase2();
  Task<> AnnounceVictoryCor();
  Task<> AnnounceLoveTaleVictoryCor();
  Task<> StartVictorySequence();
  Task<> StartLoveTaleVictorySequence();
  Task<> StartVictorySequenceForWager();
  Task<> StartScoreMultiplier();
  Task<> StartDefeatSequence();
  Task<> GameOverAfterContinueCor();
  Task<> PeekUp();
  Task<> IncrementPlusBalls();
  Task<> IncrementThreeBalls();
  Task<> PaintBurstEffect();
  Task<> CreateDropForBubbles(Vector3 spawnPosition, List<Ref<Bubble>> targets, int colorId);
  Task<> AddScoreCoroutine(int col, int size, float delay, float initialDelay);

  // ---- Rewards that fly ----

  // Only shows the coins that the win screen's meter has multiplied.
  void FlyMeterCoins(int coinsCount, const Ref<GameObject>& from, const Ref<GameObject>& to,
                     const Action<>& onComplete);
  void RewardCoinsAfterDeath(const Shared<GiftReward>& reward, Vector3 newPos);
  void BirdIsDead(Vector3 birdPosition);
  void SpawnLevelWinHeart(Vector3 position);
  void ShowKey(Vector3 position);
  void ShowKeyRushIncreaseEffect(Vector3 startPosition, const Ref<GameObject>& endPoint,
                                 const Action<>& onMoveComplete);

 private:
  void OnDisabled() override;
  void OnFrame() override;

  void BeginAnew();
  bool ReadLevelRecord();
  void MakeBoard();
  void ShowShotCount(int count);
  void PlayFrame();
  void MoveShots();
  void SkipOpening();
  void ShowGoal();
  void EndGoal();
  float RestOfCameraMove();
  void ShowPanels();
  void ShowBasket();
  void ShowHelp();
  void LetPlayerBegin();

  Ref<Bubble> TakeBubble();
  void AddTrail(const Ref<Bubble>& shot);
  void GiveBubbles(const List<Shared<GiftReward>>&);
  void Recolor(const Ref<Bubble>& bubble);
  float ArrowAngle() const;
  void SetArrowAngle(float angle);
  void PredictLanding();
  Vector3 AimPointOf(Vector3 touch) const;
  Vector3 DirectionTo(Vector3 touch) const;
  void FireByTap(Vector3 touch, Ref<Collider> touched);
  void FireByDrag(Vector3 touch);
  bool CanFire() const;
  bool IsAimArea(const Ref<Collider>& area) const;
  void BeginWaitingTouch(Vector3 touch, int touchId);
  void LeaveField();
  void NoticeLostTouch();
  void ShowShotChange(const std::string& change);

  void ShowResult();
  void LoseLoveTaleLevel();
  bool HasSecondAttack() const;
  Task<> EndFirstAttack();
  Task<> WaitFor(std::function<bool()> condition);
  Task<Ref<Bubble>> PackLauncher();
  Task<> PackBubble(Ref<Bubble> GameplayController::*slot, float seconds);
  Task<> ShowWinMoment(float beforeMusic, float afterwards);
  Task<> ShootRemainingBubbles(Ref<Bubble> kept);
  Task<> WaitForBonusPoints();
  Task<> RewardPiggyBankCoin();
  Ref<Bubble> TakeBonusBubble(int id);
  Task<> ShootHeart();
  void ReportSkill();
  void LeaveLauncher();
  void BookWagerLevel();
  LevelResult ResultOf(int score) const;
  int StarsFor(int score) const;
  // With what the shots that are left will add when nothing is waited for.
  int ScoreInAHurry() const;
  void EndHurry();

  Task<> FlyInShots(int count, float seconds, BoostType boost);

  void ShowPaints();
  Ref<Bubble> BubbleInTrayAt(Vector2 place);
  void PickColor(const Ref<Bubble>& bubble);
  void HighlightColor(int color);
  List<Ref<Bubble>> TakeBubblesToPaint();
  void PaintLauncher();
  Task<> ClosePaintTray();

  Ref<::BubbleBoard> bubbleBoard;
};
