#pragma once

#include <array>

#include "config/LevelKinds.h"
#include "core/QivSingleton.h"
#include "economy/BoostType.h"
#include "play/gameplay/LevelPlay.h"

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

// One level being played: its shots, goal and score, the launcher, the shots in flight and what bursts or drops.
// First comes what the rest of the game may ask and do.
class GameplayController : public QivSingletonScene<GameplayController>, private LevelPlay {
 public:
  static void Describe(Members<GameplayController>& members);

  // How the level stands.
  GameMode gameMode = GameMode::Rescue;
  LevelType levelType = LevelType::Normal;
  ::GameType GameType() const { return ::GameType::Normal; }
  int requiredSquirrel = 1;
  int remainBubbleShoot = 25;  // without those in the launcher
  std::array<int, 3> starTargets{};
  using LevelPlay::allBirdRescued, LevelPlay::allLoadingDone, LevelPlay::canPause, LevelPlay::currentScore,
      LevelPlay::currentSquirrel, LevelPlay::gameEnded, LevelPlay::gamePaused, LevelPlay::gameStarted,
      LevelPlay::isGameAboutToWin, LevelPlay::levelCleared, LevelPlay::startGamePhase1Ended;
  bool IsGameActive() const { return gameStarted && !gameEnded && !isGameAboutToWin; }
  bool IsGameTouchable() const;
  bool IsGameTouchActive() const { return isGameTouchActive; }
  void SetIsGameTouchActive(bool active);  // with the boost buttons
  int RealRemaingBubble() const;
  // One that flies, lands or bursts may still win the level or bring a shot back.
  bool IsShotAtWork() const;
  int GetStar() const;
  int FutureCurrentSquirrel() const { return futureCurrentSquirrel; }  // with those that are on their way
  bool HasAnyChance() const;
  bool ISSoClose();
  bool IsPlayingMaxUnlockedLevel() const;
  static inline Static<Dictionary<int, int>> LevelPlayedTimes;  // since the app started
  bool LevelClearedInFirstAttempt() const;
  static bool IsEventLevel();  // of a wager or the love tale

  // The walls of the play area, in the world, where the middle of a bubble turns round, and how far the launcher turns.
  static constexpr float LeftWall = -2.22f, RightWall = 2.22f, TopWall = 4, BotWall = -4;
  static constexpr float LeftMargin = LeftWall + 0.2125f, RightMargin = RightWall - 0.2125f;
  static constexpr float TopMargin = TopWall - 0.2125f;
  static constexpr float MIN_ROTATION_ANGLE = 32, MAX_ROTATION_ANGLE = 142;

  // Its board, its launcher and the shots.
  Ref<::BubbleBoard> BubbleBoard();
  Ref<IBubbleBoard> _bubbleBoard;
  Ref<Bubble> _loadedBubble, _waitingBubble;
  List<Ref<Bubble>> _flyingBubbles;  // in the order in which they were shot
  Ref<ArrowController> _shootArrow;
  Ref<Canon> canon;
  bool HasLoadedBubble() const { return static_cast<bool>(_loadedBubble); }
  Vector3 LoadedBubblePos() const;     // its place in the launcher
  Vector3 GetLoadedBubblePos() const;  // where it is on its way there
  void ShootBubble(float angle, Vector3 touchPoint);
  void SwapCannonBubbles();
  using LevelPlay::flyingSpeed;
  bool needUpdateArrowPosition = true;
  void ResetArrow();
  void CancelAim();
  void AddMoreBall(int count, bool showEffect);
  void GiveShots(int count);  // while it is played, and tells the player
  // Players who need it get more shots and good ones fewer, within a share of the level's own number.
  void AddExtraShots(int figure);

  // What happens on the board, and what it earns.
  using LevelPlay::MeteorRunning, LevelPlay::scoreMultiplier;
  void AddBubbleToKillList(Ref<Bubble> bubble);
  void AddBubbleToDropList(Ref<Bubble> bubble);
  void AddBubbleToDropList(Ref<Bubble> bubble, bool isOutOfBound);
  void IncreaseSquirrel();
  void IncreaseShootTrigger();
  void ReduceShootTrigger();
  void SetComboCount(int inc, int toBurst);
  void AddScore(int col, int size);
  void GiveBubblePoint(int p);
  void GiveDropReward(int size);
  void GiveWinBubbleReward(int remainingBubble, int col = 3);
  Task<> StartScoreMultiplier();
  void AnnounceVictory();
  void AnnounceDefeated();
  // The goal is reached, and the result still to come.
  bool IsWinKept() const;
  // The player goes, and what still falls counts no more. A kept win is booked, whatever way out he takes.
  void Leave();

  // Boosts.
  using LevelPlay::CrownRushBoostersAwarded, LevelPlay::isBoosterLoaded, LevelPlay::isPeeking,
      LevelPlay::IsUsingAimBooster;
  bool CanLoadBoostBubble() const {
    return boostLoadingState == BoostLoadingState::Idle || boostLoadingState == BoostLoadingState::Loaded;
  }
  // One was asked for, and the hamster has yet to fetch it.
  bool IsBoostAwaited() const { return boostLoadingState == BoostLoadingState::Start; }
  // One that the level gives, as a lantern does, ends with it. The player's own is his until it is shot.
  void LoadBoostBubble(BoostType boostType, float animSpeed);
  void LoadOwnBoostBubble(BoostType boostType, float animSpeed);
  void ReturnOwnBoosts();
  void SetBoostLoadedState() { boostLoadingState = BoostLoadingState::Loaded; }
  void BoostBubbleLoaded();
  void ConvertToBoostBubble(int id);
  bool HasLoadedBoostBall(int id) const;
  bool HasLoadedBoostBall() const;
  bool HasLoadedBoostBall(const List<int>& idList) const;
  bool IsPreLvlBoostActive(BoostType boostType) const;
  bool IsPreLvlBoostApplied(BoostType boostType) const;
  void MarkPreLvlBoostActive(BoostType boostType, bool enabled);
  void PreLvlBoostActivated(BoostType boostType);
  bool CanAwardBonusWaitingBubble() const { return remainBubbleShoot > 0; }
  void PowerEffectEvent(const PointerEvent& e);  // in the paint tray
  void AwardPeekUp();
  void ShowCrownrushHamster();
  void ShowAdAndGiveBubbles();
  void ResetLastRewardedBoost() { lastRewardedBoost = BoostType::None; }
  int levelUpMinBalls = 0;
  void RefreshLevelUpMinBalls() { levelUpMinBalls = std::max(2, remainBubbleShoot + 1); }

  // Its end, and how it may go on.
  using LevelPlay::CoinEarnedinLastMatch, LevelPlay::SkipAnimations;
  static inline Static<Event<>> onGameContinue;
  static inline Static<Event<bool>> OngameEnd;
  bool canPlayNextLevel = true;
  bool isBossDeathAnimationStart = false;
  void GameContinued(int continuePrice, bool wasItClose, bool isVideoContinue, bool isBilling);
  void OnLevelFailClickedOnRetryAndHelpButton();
  void GameOverAfterContinue();
  static void ReportCrownAtStake(const char* label, int continuePrice);
  void RestartBabyWitchSecondAttack();

  // What is shown around the board.
  Ref<AddTenBubbles> addTenBubbles;
  Ref<AddThreeBubbles> addThreeBubbles;
  Ref<GameObject> coinUI, clanRewardIcon;
  Ref<TextEffects> textEffects;
  Ref<RichText> txtRemainingBubble;
  Ref<NewBallHelper> newBallHelper;
  bool needUpdateHUD = true;
  void ShowLifeUI(bool show);
  void ShowGratifications();
  void TensionObjectSetActive(bool isRequired);
  void BirdIsDead(Vector3 birdPosition);
  // Only shows the coins that the win screen's meter has multiplied.
  void FlyMeterCoins(int coinsCount, const Ref<GameObject>& from, const Ref<GameObject>& to,
                     const Action<>& onComplete);
  void RewardCoinsAfterDeath(const Shared<GiftReward>& reward, Vector3 newPos);

  // A built-in template by its name; kept when it is to be remembered.
  Ref<GameObject> GetObj(const std::string& name, bool memory);

  void Initialize();
  void OnGamePause(bool pause);
  void CleanUp();

 private:
  // They play the level together with it.
  friend class Bubble;
  friend class ::BubbleBoard;
  friend class InGameOverlayTutorial;
  friend class LanternHandler;
  friend class NewBallHelper;

  static constexpr float AIM_ANIMATION_DELAY = 0.64f;
  static constexpr float HIDE_TOP_HUD_DELAY = 0.18f;
  static constexpr double SHOOT_WIN_BUBBLE_DELAY = 0.1;  // while many are left
  static constexpr float CANNON_RESET_DELAY = 0.2f;
  static constexpr float PACK_BUBBLE_TIME = 0.3f;
  static constexpr float SHOOT_TOUCH_TIME_DIFF = 0.2f;
  static constexpr int REBOUND_TUTORIAL_INVALID_COLOR = 6;
  static constexpr float DOWN_TOUCH_Y = -1.8f;

  // ---- The level's state ----

  Ref<ShakeEffect> shakeEffect;
  Ref<GameObject> topLimitTransform;
  float shootGap = 0.4f;
  float loadingBubbleTime = 0.35f;
  float loadingBubbleSwapTime = 0.35f;
  int comboCount = 0;
  float lowestBubblePos = 0;
  bool ImmideateAfterShoot = false;
  bool _usingArrow = false;
  bool _displayingArrow = false;
  bool needUpdateBullet = false;
  Ref<AnimalWalk> animalWalk;
  Vector3 SWAP_BUBBLE_MANIPULATE_LOAD, SWAP_BUBBLE_MANIPULATE_WAIT;
  Vector3 LOAD_BUBBLE_MANIPULATE_LOAD, LOAD_BUBBLE_MANIPULATE_WAIT;
  List<int> boostBubbleIds{19, 20, 21, 22, 23, 24};
  BoostType selectedBoostType = BoostType::None;
  float increametalPercentage = 0;
  float WinLossFactor = 1;
  bool ShowSplashDescription = false;

  // ---- What the scene gives ----

  Ref<QivText> txtRescuedBirdCount;
  Ref<GameObject> InfiniteBalls;
  Ref<Animator> rescuedBirdIcon;
  Ref<GameObject> bubblePrefab, bubbleBoardPrefab;
  Ref<GameObject> heartUI, coinGift, bottomBalls, spritePipObject;
  Ref<GameObject> leftCurtain, rightCurtain;
  Ref<GameplayScoreBoard> scoreBoard;
  Ref<GameSceneController> gameSceneController;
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
  Ref<SpriteRenderer> gameBGTop;
  Ref<HamsterManager> hamsterSpin;
  Ref<::KeyProgressionUI> KeyProgressionUI;
  Ref<GameObject> KeyDestination, rewardParent, KeyObj;
  Ref<CoinProgressionUI> coinProgressionUI;
  Ref<InGameBottomHUD> inGameBottomHUD;

  // The paint tray of the splash boost.
  Ref<GameObject> mp_Popup, mp_paintDropPrefab, descriptionBase;
  List<Ref<GameObject>> mp_Bottles, mp_BubblePointers, mp_Descriptions;
  std::array<int, 6> mp_bubbleColorsCount{};
  float mp_targetEffectDelay = 0.1f;

  // ---- State, set-up and events ----

  float topLimit() const;
  bool WaitForSettingClose() const;
  bool HasChariot() const;  // that bees uncover
  bool IsAimHelperEnable() const;
  bool EndFast() const;
  bool TapToShoot() const;
  bool HasWaitingBubble() const { return static_cast<bool>(_waitingBubble); }
  // Everything that was freed has reached its goal.
  bool AllBabyBirdSquirrelsLanded() const;
  void SetEnableSpritePip(bool enabled);

  void UpdateHUD();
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
  void OnTouchDown();
  void AimAnimation();
  void UpdateTopHud();
  void OnAimSettingUpdate();
  float GetAngle(Vector3 finalTouch) const;
  static float GetSignedAngle(Vector2 from, Vector2 to);
  void ShootBubble(Vector3 pos) { ShootBubble(GetAngle(pos), pos); }
  // Which wall is reached there, as Bubble::Wall.
  static int WallAt(Vector3 position);
  // The same for a shot; one that left at the bottom is no longer in flight.
  int onBubbleMove(Vector3 position, Ref<Bubble> bubble);
  bool CheckSwap(Ref<Collider> touchCol);

  // ---- Bursts, drops, score ----

  void ExecuteBubbleLists();
  void GiveComboReward();
  void GiveWinBubbleRewardWithoutAnim();
  Task<> GiveWinBubbleRewardWithAnim();
  void OnReachCheckPoint();
  int GetHighScore() const;

  // ---- Boosts ----

  void ActivateDoubleScoreBoost();
  void ActivateSplashBoost();
  void ActivatePlusBallsBoost();
  void ActivateBonusWaitingBubbleBoost();
  void Set_PainterBucketID(int value);
  void LoadBoostBubbleContinue(float animSpeed);
  void ResetIteratedCounter() { counter = 0; }
  // Chooses the boost of the next lantern.
  void SetLevelWinLossFactor();
  // How much of three stars' score is reached.
  void SetIncrementalPercentage();

  // ---- Start, end and continue ----

  // From now on a game that ends has won the level.
  void KeepWin() const;
  void ReachGoal();
  void GameEnded(bool win);
  void ReportLevelStart(bool isSecondAttack);
  void ReportLevelWon(bool isSecondAttack, bool usedLevelUp);
  void CheckEventItemsToAdd();
  void AddKeyEventKeys(int number);
  void AddCoinsInbubbles(int number);
  void StartTheGamePhase2Continue();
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
  Task<> StartDefeatSequence();
  Task<> GameOverAfterContinueCor();
  Task<> PeekUp();
  Task<> IncrementPlusBalls();
  Task<> IncrementThreeBalls();
  Task<> PaintBurstEffect();
  Task<> CreateDropForBubbles(Vector3 spawnPosition, List<Ref<Bubble>> targets, int colorId);
  Task<> AddScoreCoroutine(int col, int size, float delay, float initialDelay);

  // ---- Rewards that fly ----

  void SpawnLevelWinHeart(Vector3 position);
  void ShowKey(Vector3 position);
  void ShowKeyRushIncreaseEffect(Vector3 startPosition, const Ref<GameObject>& endPoint,
                                 const Action<>& onMoveComplete);

  void OnDisabled() override;
  void OnFrame() override;
  void OnLateFrame() override;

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
  static Shared<GiftReward> TakeBoostOut(Bubble& bubble);
  static void ReturnBoost(const Ref<Bubble>& bubble);

  void ShowPaints();
  Ref<Bubble> BubbleInTrayAt(Vector2 place);
  bool TakesPaint(const Ref<Bubble>& bubble);
  void PickColor(const Ref<Bubble>& bubble);
  void HighlightColor(int color);
  List<Ref<Bubble>> TakeBubblesToPaint();
  void PaintLauncher();
  Task<> ClosePaintTray();

  Ref<::BubbleBoard> bubbleBoard;

  // Nothing in the game calls this yet.
  bool IsBossDeathAnimationStart() const { return isBossDeathAnimationStart; }

  // Nothing in the game reads these yet.
  static constexpr float SHOOT_WIN_BUBBLE_INITIAL_DELAY = 0.5f;
  Vector3 LOADING_BUBBLE_MANIPULATE_UP{2.8f, 3, 0};
  Vector3 LOADING_BUBBLE_MANIPULATE_DOWN{0, -2.5f, 0};
};
