/*
 * Carries a bubble through its life: reset, flight, then a burst or a fall, and back to the pool.
 * UpdateMove moves a shot and turns it at the walls. KillMe leads to KillUpdate, Burst and
 * LeaveAfterBurst as timed calls, while DropMe runs the whole fall as one task. Both ends send
 * goal items off instead of pooling the bubble themselves. EndLife stops whatever tasks and timed
 * steps are still pending.
 */
#include "analytics/QivFirebaseCrashlytics.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "board/specials/SpiderBubble.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/effects/BubblePfxSpawner.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "rewards/quests/QivQuestManager.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/effects/ParticleAttractorLinear.h"

COMPONENT(Bubble, Component) {
  FIELDS(KillID, bodyRigidbody2D, bodyCollider2D, particleAttractorLiner, TheBubble, TheBlankBubble, theRewardBubble,
         TheChangingBubble, CircularLevelCenter, TheRingSquirrel, TheFruitSqurial, TheJams, TheCupcake, TheRottenFuits,
         Frooty, Pet, chariotBee, Burger, FrostyPrefab, thunderBallPrefab, BombPrefab, BigBombPrefab, RocketBombPrefab,
         MeteorBombPrefab, fireballPowerupEffect, hammerPowerupEffect, snakePowerupEffect, coinBubble, coinBubbleReward,
         plusBubble, minusBubble, keyInBubble);
}

Ref<GameplayController> Bubble::gameplayController() const { return GameplayController::Instance(); }

void Bubble::OnCreated() {
  SetUpdateConfig(0, true);
  isMoving = false;
  isKeySpawned = false;
}

void Bubble::OnDisabled() {
  QivUpdater::OnDisabled();
  StopTasks();
}

void Bubble::OnDestroyed() {
  // The closing call of FireEff belongs to no game object, so it has to be cancelled by its
  // number.
  if (tweenId) Tween::Cancel(*tweenId);
  tweenId.reset();
}

void Bubble::ResetSelf() {
  try {
    // Only the state in BubbleLife goes back to its defaults. The counter life, KillID and the
    // templates belong to Bubble itself and stay.
    static_cast<BubbleLife&>(*this) = {};
    gameObject->SetActive(true);
    bodyRigidbody2D->SetKinematic(true);
    bodyCollider2D->SetEnabled(false);
    gameObject->SetLocalScale(DEFAULT_SCALE);
    gameObject->SetLocalRotation({});  // shots are turned to fly
    // Loops over a copy, because DestroyNow takes children out of the list while the loop runs.
    for (GameObject* child : std::vector(gameObject->Children())) child->DestroyNow();
  } catch (const std::exception&) {
    ReportFailedReset();
  }
}

// Whatever the bubble was doing ends with it: its flight, its burst, and what should follow them.
void Bubble::EndLife() {
  // Counted up first, so that a late callback comparing its stored life finds that its own is
  // over.
  life++;
  StopTasks();
  Tween::Cancel(gameObject);
  LoseSpider();
}

// Spiders sit beside their bubble, not on it, so they would outstay it.
void Bubble::LoseSpider() {
  if (spiderBubble) spiderBubble->gameObject->Destroy();
  spiderBubble = nullptr;
}

void Bubble::ReportFailedReset() {
  const auto safe = [](auto getter) { return QivExtensions::GetSafeValue(getter); };
  // linkedBubbles is a plain member that cannot be null, hence the constant false.
  QivFirebaseCrashlytics::SendErrorReport(
      "bubble.resetself", " this == null: " + safe([this] { return IsMissing(); }) +
                              ",this.gameObject == null : " + safe([this] { return gameObject == nullptr; }) +
                              ",linkedBubbles : " + safe([] { return false; }) +
                              ",linkedBubbles.count : " + safe([this] { return linkedBubbles.Count(); }) +
                              ",ShowingPart==null : " + safe([this] { return !ShowingPart; }));
}

void Bubble::ResetBubbleProperties() {
  ID = special = counterID = 0;
  positionX = positionY = KillID = -1;
  isFreezed = markedToKill = false;
  // Clears this side only; DisconnectBubble also takes the bubble out of its neighbours' lists.
  linkedBubbles.clear();
}

// --- flight

// A flying bubble is stretched along its way.
void Bubble::QivUpdate() {
  if (!isMoving || !GameplayController::HasInstance()) return;
  if (!gameplayController()->_flyingBubbles.Contains(this)) return;
  const float speed = velocity.Length();
  // The threshold avoids dividing by zero when the bubble hardly moves.
  gameObject->SetUp(speed > 0.00001f ? velocity / speed : Vector2());
  // A speed of 0.2 stretches the height from 0.65 to 0.9; the width stays.
  gameObject->SetLocalScale({DEFAULT_SCALE, DEFAULT_SCALE + 1.25f * speed, DEFAULT_SCALE});
}

// Moves sideways first, so that the walls are checked before the height changes. A bounce off the
// ceiling has then already turned velocity.y when it is added.
void Bubble::UpdateMove() {
  if (!isMoving) return;
  Vector3 position = gameObject->Position();
  position.x += velocity.x;
  // A fireball that has touched a bubble skips the wall check altogether and flies straight on.
  const bool burnsThroughWalls = ID == BubbleIds::FIREBALL && !TouchedBubbles.empty();
  if (!burnsThroughWalls && !BounceOffWalls(position)) return LeaveBoard();
  position.y += velocity.y;
  gameObject->SetPosition(position);
  if (isMarkedOnFire) gameObject->SetUp({-velocity.x, -velocity.y, 0});
  // Asked again at the final place, where only leaving at the bottom still counts.
  if (motionDelegate && motionDelegate(position, this) == OutAtTheBottom) LeaveBoard();
}

bool Bubble::Bounce(int wall, Vector3& position, Vector2& velocity) {
  if (wall == LeftWall || wall == RightWall) {
    velocity.x = -velocity.x;
    // Put back on the margin, so that the next step does not start beyond the wall and turn the
    // bubble again.
    position.x = wall == LeftWall ? GameplayController::LeftMargin : GameplayController::RightMargin;
    return true;
  }
  // Elsewhere the board catches the bubble at its ceiling.
  if (wall != TopWall || GameplayController::Instance()->levelType != LevelType::Circular) return false;
  // Reached only for the top wall of a circular level.
  velocity.y = -velocity.y;
  position.y = GameplayController::TopMargin;
  return true;
}

// False when the bubble is out at the bottom.
bool Bubble::BounceOffWalls(Vector3& position) {
  // Without a delegate there is no wall and the flight goes on. A ceiling that does not bounce
  // also returns true, with position and velocity unchanged.
  const int wall = motionDelegate ? motionDelegate(position, this) : NoWall;
  if (!Bounce(wall, position, velocity)) return wall != OutAtTheBottom;
  if (wall == TopWall) {
    tempy = XDirection.y = -1;
    return true;
  }
  // Points away from the wall: 1 after the left one, -1 after the right one.
  tempx = wall == LeftWall ? 1.0f : -1.0f;
  XDirection = {tempx, tempy};
  GameAudioManager::PlayClip(&GameAudioManager::SFXShot::bounce, 0.4f);
  return true;
}

// A missed shot is over, and the board looks whether it was the last one.
void Bubble::LeaveBoard() {
  KillUpdate();
  if (const auto board = gameplayController()->BubbleBoard()) board->needUpdateBoard = true;
}

// --- pop

void Bubble::KillMe() {
  // A bird killer falls instead of bursting.
  if (!isABirdKiller) return KillUpdate();
  IncreaseShootTrigger();
  DropMe();
}

void Bubble::KillUpdate() {
  isMoving = false;
  markedToKill = true;
  // A cluster bursts outwards from where it was hit.
  const float delay = connectedToWheel ? 0.01f : std::max(dieDelay, 0.05f * static_cast<float>(dieDelayCount));
  // The longer of the two delays wins: a dieDelayCount of 4 alone gives 0.2 seconds, but a
  // dieDelay of 2.325 set by flames replaces it. Bubbles connected to a wheel take 0.01 whatever
  // the others say.
  Later(delay, &Bubble::Burst);
  if (!GameplayController::HasInstance()) return;
  double& lastBurst = gameplayController()->lastBurstTime;
  // Holds the latest burst still to come, so a bubble with a shorter delay must not pull it back.
  lastBurst = std::max(lastBurst, Time::Game() + delay);
}

void Bubble::Burst() {
  KillSpecial();
  ShowBubbleBurstEffect();
  // A goal item keeps its picture, as LeaveAfterBurst still has to send it off.
  if (!IsSpecialMode()) EmptyShowingPart();
  Later(0, &Bubble::LeaveAfterBurst);
}

void Bubble::LeaveAfterBurst() {
  // The ID is read before DestroyBubble, since a reset wipes it.
  if (QivQuestManager::HasInstance()) QivQuestManager::Instance()->BallBursed(ID);
  if (IsSpecialMode()) {
    if (ShowingPower) ShowingPower->SetActive(false);
    SendGoalItem();
  } else {
    HideShowingPart();
    DestroyBubble();
  }
  // Uses only the level controller, so it can follow the bubble's return to the pool.
  GivePoints();
}

// --- fall

void Bubble::DropMe() { StartTask(drop()); }

// Falls in stages: it hangs on for delayedDrop, falls for delayDieDrop, then a goal item is sent
// off, while other bubbles fall one more second, burst and go to the pool. EndLife stops this task
// at whichever wait it has reached.
Task<> Bubble::drop() {
  isMoving = false;
  markedToKill = true;
  gameObject->SetLocalScale(DEFAULT_SCALE);
  bodyCollider2D->SetEnabled(true);
  // It stays with the board, which may glide, until flames or frost have done their work.
  const bool hangsOn = delayedDrop > 0;
  if (hangsOn) SetFaint(true);
  co_await Seconds(delayedDrop);

  if (hangsOn) SetFaint(false);
  // Taken off its parent before physics starts, so that a gliding board no longer carries it
  // along.
  gameObject->SetParent(nullptr);
  bodyRigidbody2D->SetKinematic(false);
  // The push throws the bubble up a little and to a random side; with flatDrop it falls without
  // one.
  if (!flatDrop) {
    const float sideways = Random::Range(-50.0f, 50.0f);
    bodyRigidbody2D->AddForce({sideways, Random::Range(100.0f, 250.0f)});
  }
  DropSpecial();
  co_await Seconds(delayDieDrop);

  if (IsSpecialMode()) {
    // Physics must let go first, or the body would go on falling while the item is sent to its
    // goal.
    bodyRigidbody2D->Sleep();
    bodyCollider2D->SetEnabled(false);
    ShowBubbleBurstEffect();
    SendGoalItem();
    co_return;
  }
  UpdateSortingOrder();
  co_await Seconds(1);

  // Stops the fall, so that the burst shows where the bubble is now.
  bodyRigidbody2D->SetKinematic(true);
  ShowBubbleBurstEffect();
  EmptyShowingPart();
  if (isFreezed && Frosty) Frosty->SetActive(false);
  if (spiderBubble) FreeFromSpider();
  KillHorizontalScroller();
  co_await NextFrame();

  HideShowingPart();
  bodyCollider2D->SetEnabled(false);
  GivePoints();
  // Comes last, because ending the life also stops this task.
  DestroyBubble();
}

// --- what pops and falls have in common

void Bubble::Later(float seconds, void (Bubble::*step)()) { Tween::Call(seconds, {this, step}, gameObject); }

void Bubble::EmptyShowingPart() {
  if (!ShowingPart) return;
  // Only the children go; the part's own renderer stays on until HideShowingPart.
  for (GameObject* child : ShowingPart->Children()) child->Destroy();
}

void Bubble::HideShowingPart() {
  if (!ShowingPart) return;
  if (const auto renderer = ShowingPart->Get<Renderer>()) renderer->SetEnabled(false);
}

void Bubble::GivePoints() {
  if (GameplayController::HasInstance()) gameplayController()->GiveBubblePoint(10);
}

void Bubble::DestroyBubble(float) { BubblePoolHandler::Instance()->ReturnBubbleToPool(this); }

bool Bubble::IsRescueBirdInCollectibleMode() const {
  // Reads the level controller without a check, so goal items need a running level here.
  return special == BubbleSpecialIds::GOAL_ITEM && QivExtensions::IsCollectible(gameplayController()->gameMode);
}

bool Bubble::IsBurgerInFeedTheHamsterMode() const {
  return ID == BubbleIds::BURGER && gameplayController()->levelType == LevelType::FeedTheHamster;
}

void Bubble::DisconnectBubble(bool isKilled) {
  const bool keepsOrder = special == BubbleSpecialIds::GOAL_ITEM || special == BubbleIds::SIX_BUBBLE_WHEEL ||
                          special == BubbleIds::HORIZONTAL_SCROLLER || special == BubbleIds::SPIDER;
  if (!keepsOrder) RecursivceOrder(*gameObject, -4);
  // The list is emptied before the loop and walked as a separate copy, so changes to linkedBubbles
  // on the way cannot upset the iteration.
  for (const Ref<Bubble>& neighbour : std::exchange(linkedBubbles, {})) {
    if (!neighbour) continue;
    neighbour->linkedBubbles.Remove(this);
    // Clears whichever of the neighbour's six directions points here, so the opposite side need
    // not be worked out.
    for (auto link : {&Bubble::Left, &Bubble::Right, &Bubble::TopLeft, &Bubble::TopRight, &Bubble::BottomLeft,
                      &Bubble::BottomRight}) {
      if ((*neighbour).*link == Ref<Bubble>(this)) (*neighbour).*link = nullptr;
    }
    // Frost breaks only next to a bubble that was killed, not next to one that is merely taken
    // off.
    if (isKilled && neighbour->isFreezed) neighbour->UnFreeze();
  }
  Left = Right = TopLeft = TopRight = BottomRight = BottomLeft = nullptr;
}

// --- effects

void Bubble::ShowBubbleBurstEffect() {
  // Colours 1 to 7 become effect indexes 0 to 6.
  if (BubbleIds::IsColor(ID)) SpawnColoredParticleEffect(ID - 1);
  if (ID == BubbleIds::MAGIC) SpawnColoredParticleEffect(Random::Range(0, 7));
  if (ID == BubbleIds::BOMB) SpawnBombParticleEffect();
  if (ID == BubbleIds::METEOR_BUBBLE) SpawnMeteorParticleEffect();
  // Burning bubbles are silent here, as FireEff plays its own burst sound.
  if (!isMarkedOnFire && GameAudioManager::HasInstance()) GameAudioManager::Instance()->PlayBurst();
  FillLantern();
}

// Plain fruits do.
void Bubble::FillLantern() {
  // Colour 7 does not count, nor does a bubble that carries something.
  if (ID < 1 || ID > 6 || special != 0 || !LanternHandler::HasInstance()) return;
  const auto lanterns = LanternHandler::Instance();
  const auto level = GameplayController::Instance();
  if (!lanterns->isLanternActivated || level->gameEnded) return;
  lanterns->UpdatePower(level->increametalPercentage * 7.5f * level->WinLossFactor, this);
}

// Flames and snails have effects of their own.
void Bubble::SpawnColoredParticleEffect(int index) {
  if (!ShowingPart || !isSnakeInactive || isMarkedOnFire || !BubblePfxSpawner::HasInstance()) return;
  BubblePfxSpawner::Instance()->SpawnColoredParticleEffect(index, ShowingPart->Position());
}

void Bubble::SpawnBombParticleEffect() {
  if (!ShowingPart || !BubblePfxSpawner::HasInstance()) return;
  BubblePfxSpawner::Instance()->SpawnBombParticleEffect(ShowingPart->Position());
}

void Bubble::SpawnMeteorParticleEffect() {
  if (!ShowingPart || !BubblePfxSpawner::HasInstance()) return;
  BubblePfxSpawner::Instance()->ShowMeteorBubbleDestory(ShowingPart->Position());
}

void Bubble::SpawnHammerExplosion() {
  if (!ShowingPart || !BubblePfxSpawner::HasInstance()) return;
  BubblePfxSpawner::Instance()->SpawnHammerExplosion(ShowingPart->Position());
}

// Sparks fly from the bubble to the score.
void Bubble::SpawnBubbleScoreEffect() {
  if (!particleAttractorLiner || !GameSceneController::HasInstance()) return;
  // Placed by position and not as a child of the bubble, so the sparks can fly on after it has
  // gone back to the pool.
  const Ref<GameObject> sparks = GameObject::Copy(*particleAttractorLiner, gameObject->Position(), {});
  sparks->Get<ParticleAttractorLinear>()->StartParticleAttractor(GameSceneController::Instance()->scoreObj);
}
