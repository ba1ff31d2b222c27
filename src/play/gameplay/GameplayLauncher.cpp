/*
 * Feeds, swaps and fires the bubbles of the launcher. CreateBubbleBullet fills _waitingBubble,
 * LoadBubbleBullet moves it on to _loadedBubble and asks for the next, and ShootBubble passes the
 * loaded one to _flyingBubbles. During the flight onBubbleMove, set as the motionDelegate, tells
 * which wall was met. GetRandomColorBubble takes colours from the queue of the level while it
 * lasts, then from the board, and UpdateBulletBubbles replaces colours the board no longer has.
 */
#include "analytics/LevelPlayMonitor.h"
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/picture/Trail.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Angles.h"
#include "play/launcher/Canon.h"
#include "rewards/GiftReward.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/GameAudioManager.h"

namespace {

constexpr float arrivalTime = 0.3f;  // of a new bubble at its place
constexpr float boostScale = 0.35f;
constexpr int lastTaughtLevel = 13;

// The first levels give the colours that teach something.
const Dictionary<int, std::deque<int>>& TaughtColors() {
  static const Dictionary<int, std::deque<int>> colors{
      {1, {5, 1, 2}},
      {2, {1, 5, 2}},
      {3, {6, 3, 4, 3}},
      {4, {1, 5, 6, 1, 5}},
      {6, {1, 6, 3, 1, 6, 1, 3}},
      {7, {4, 5, 2, 4, 5, 2}},
      {8, {6, 5, 1, 5, 6, 6, 1, 5, 1, 6}},
      {9, {1, 4, 3, 1, 3, 4, 3, 1}},
      {10, {4, 1, 2, 4, 1, 2, 4, 2, 1}},
  };
  return colors;
}

// The levels of the love tale have the same numbers, but they teach nothing.
int TaughtLevel() { return LoveTaleHandler::IsLoveTaleEventInProgress() ? 0 : *GlobalData::Level; }

}  // namespace

// --- colours

void GameplayController::SetBubbleOrder() {
  const auto* colors = TaughtColors().Find(TaughtLevel());
  // The queue is a copy, so popping colours leaves the table whole for the next play. Level 5 has
  // no entry and gets no queue, nor does the love tale, whose TaughtLevel is 0.
  specialLevelBallQueue = colors ? std::optional(*colors) : std::nullopt;
}

int GameplayController::GetRandomColorBubble() {
  // The first call sets the flag and leaves the queue alone. Level 4 thus gives 5, then 1, 5, 6,
  // 1, 5 from its queue, and after that whatever the board chooses.
  if (!std::exchange(InitiateFirstBubble, true)) {
    return TaughtLevel() == 4 ? 5 : _bubbleBoard->GetFirstRandomBubble();
  }
  if (TaughtLevel() > lastTaughtLevel || !specialLevelBallQueue || specialLevelBallQueue->empty()) {
    return _bubbleBoard->GetNextCannonBubble();
  }
  const int color = specialLevelBallQueue->front();
  specialLevelBallQueue->pop_front();
  return color;
}

// No shot has a colour that is no longer on the board.
void GameplayController::UpdateBulletBubbles(bool checkLoaded, bool checkWaiting) {
  needUpdateBullet = false;
  // On an empty board no colour would be found, and each checked fruit would be recoloured for
  // nothing.
  if (_bubbleBoard->getBubbleList()->empty()) return;
  // The waiting bubble is first in the list, so it also draws first from the queue if both need a
  // new colour.
  const auto checked = {checkWaiting ? _waitingBubble : nullptr, checkLoaded ? _loadedBubble : nullptr};
  // Boosts are left alone: their ids are no fruit colours, and comparing them with the board would
  // turn them into ordinary shots.
  const auto isFruit = [this](const Ref<Bubble>& bubble) { return bubble && !boostBubbleIds.Contains(bubble->ID); };
  if (TaughtLevel() == UnlockManager::REBOUND_TUTORIAL_LEVEL) {
    const int color = BubbleBoard()->NearestComboColor(REBOUND_TUTORIAL_INVALID_COLOR);
    for (const auto& bubble : checked) {
      if (isFruit(bubble) && bubble->ID != color) bubble->SetBubbleColor(color, false, false);
    }
  }
  for (const auto& bubble : checked) {
    if (isFruit(bubble)) Recolor(bubble);
  }
  UpdateAim();
}

void GameplayController::Recolor(const Ref<Bubble>& bubble) {
  const auto& onBoard = *_bubbleBoard->getBubbleList();
  const bool isThere = std::any_of(onBoard.begin(), onBoard.end(),
                                   [&](const Ref<Bubble>& other) { return other && other->ID == bubble->ID; });
  if (!isThere) bubble->SetBubbleColor(GetRandomColorBubble(), false, false);
}

// --- the two places of the launcher

Ref<Bubble> GameplayController::TakeBubble() {
  if (BubblePoolHandler::HasInstance()) return BubblePoolHandler::Instance()->GetBubbleFromPool();
  return GameObject::Copy(*bubblePrefab)->Get<Bubble>();
}

void GameplayController::CreateBubbleBullet(int id) {
  // remainBubbleShoot counts the shots not yet in the launcher. With 1 left, a bubble is made and
  // the count drops to 0; the next call stops here while that last bubble can still be loaded and
  // shot.
  if (remainBubbleShoot == 0) return;
  // A colour is drawn even when an id is given, so the queue moves on by one either way.
  const int next = GetRandomColorBubble();
  const int color = id != 0 ? id : next;
  // Without a usable colour, the waiting bubble and the count stay untouched.
  if (color == 0 || color == -1) return;

  if (_waitingBubble) BubblePoolHandler::Instance()->ReturnBubbleToPool(_waitingBubble);
  _waitingBubble = TakeBubble();
  GameObject& made = *_waitingBubble->gameObject;
  made.SetParent(nullptr);
  made.SetPosition(loadedPosition->Position() + waitingBubbleRelatingPos);
  made.SetRotation(waitingPosition->Rotation());
  made.SetLocalScale(0);
  made.tag = "flyingbubble";
  _waitingBubble->motionDelegate = [level = Ref<GameplayController>(this)](Vector3 place, Ref<Bubble> bubble) {
    return level->onBubbleMove(place, bubble);
  };
  _waitingBubble->SetBubbleColor(color, false, false);
  _waitingBubble->moveTo(waitingPosition, arrivalTime, LOAD_BUBBLE_MANIPULATE_WAIT);
  _waitingBubble->scaleTo(Bubble::WAITING_SCALE, arrivalTime);
  remainBubbleShoot--;
}

void GameplayController::LoadBubbleBullet() {
  if (!_waitingBubble) return;
  // The waiting place is emptied before CreateBubbleBullet runs, which would otherwise return this
  // very bubble to the pool.
  _loadedBubble = std::exchange(_waitingBubble, nullptr);
  _loadedBubble->gameObject->SetLocalScale(Bubble::DEFAULT_SCALE);
  if (!MapFlow::UsingLevelUp) {
    _loadedBubble->moveTo(loadedPosition, loadingBubbleTime, LOAD_BUBBLE_MANIPULATE_LOAD);
    const auto showNextAim = [this] {
      if (!TapToShoot()) OnAimSettingUpdate();
    };
    Tween::Call(loadingBubbleTime, showNextAim, gameObject);
  }
  CreateBubbleBullet(0);
  if (isTouched) return UpdateAim();  // whoever aims already goes on
  ResetArrow();
}

bool GameplayController::CheckSwap(Ref<Collider> touchCol) {
  if (MapFlow::UsingLevelUp || isBoosterLoaded || !swapBubbleArea->IsRunning()) return false;
  if (gameSceneController->isCrownRushPanelActive()) return false;
  // A bubble still on its way to the loaded place cannot be swapped, so quick taps do not start a
  // second move over the first.
  if (touchCol != swapBubbleArea || !_loadedBubble || _loadedBubble->isMoving) return false;
  SwapCannonBubbles();
  return true;
}

void GameplayController::SwapCannonBubbles() {
  // If nothing waits, or the waiting bubble is still moving, no places are exchanged and the
  // loaded bubble is only sent to its own place again.
  if (_waitingBubble && !_waitingBubble->isMoving) {
    std::swap(_waitingBubble, _loadedBubble);
    _waitingBubble->moveTo(waitingPosition, loadingBubbleSwapTime, SWAP_BUBBLE_MANIPULATE_WAIT);
  }
  _loadedBubble->moveTo(loadedPosition, loadingBubbleSwapTime, SWAP_BUBBLE_MANIPULATE_LOAD);
  // The scaling ends 0.05 seconds before the move, so the bubble has its full size on arrival.
  _loadedBubble->scaleTo(Bubble::DEFAULT_SCALE, loadingBubbleSwapTime - 0.05f);
  if (_waitingBubble) {
    _waitingBubble->scaleTo(Bubble::WAITING_SCALE, loadingBubbleSwapTime - 0.05f);
    BaseManager::PlayClip(&BaseManager::SFXInGameEffect::swap, 0.5f);
  }
  UpdateAim();
}

// --- the shot

void GameplayController::ShootBubble(float angle, Vector3 touchPoint) {
  angle = std::clamp(angle, MIN_ROTATION_ANGLE, MAX_ROTATION_ANGLE);
  SetArrowAngle(angle);
  canon->RotateCanon(angle);

  // A bubble must be loaded when this is called. Taking it out frees the place for
  // LoadBubbleBullet, and from here on _flyingBubbles holds the shot.
  const Ref<Bubble> shot = std::exchange(_loadedBubble, nullptr);
  const Vector3 start = loadedPosition->Position();
  shot->gameObject->SetPosition({start.x, start.y, 0});
  AddTrail(shot);
  shot->velocity = DirectionOf(angle) * flyingSpeed;
  shot->TouchPoint = Vector2(touchPoint);
  shot->isMoving = true;
  shot->isHelped = IsAimHelperEnable();
  boostLoadingState = BoostLoadingState::Idle;
  TakeBoostOut(*shot);
  _flyingBubbles.push_back(shot);
  GameplayAnimReporter::Instance()->Throw();
  LevelPlayMonitor::Instance()->BallShooted();

  if (TapToShoot()) canon->ResetCanon(CANNON_RESET_DELAY);
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::bubblethrow, 0.5f);
  ImmideateAfterShoot = true;
}

void GameplayController::AddTrail(const Ref<Bubble>& shot) {
  const int id = shot->ID;
  const bool isColor = BubbleIds::IsColor(id);
  if (isColor || id == BubbleIds::MAGIC || id == BubbleIds::BOMB) {
    GameObject* trail = GameObject::Copy(*shootingTrailPrefab, shot->gameObject);
    trail->SetLocalPosition({});
    Material& look = trail->Get<Renderer>()->OwnMaterial();
    if (id == BubbleIds::MAGIC) {
      look.SetTexture("_MainTex", rainbowTexture);
    } else {
      // Colour ids start at 1 and the list at 0, so id 1 takes entry 0; a bomb has the fixed entry
      // 7. The magic bubble gets a texture instead of a tint.
      look.SetColor("_TintColor", shootingTrailColors[static_cast<size_t>(isColor ? id - 1 : 7)]);
    }
  }
  if (id == BubbleIds::MAGIC || id == BubbleIds::BOMB || id == BubbleIds::FIREBALL) {
    shot->gameObject->SetLocalScale(boostScale);
  }
  if (id == BubbleIds::FIREBALL) GameAudioManager::PlayClip(&GameAudioManager::SFXPBoosts::fireball, 0.35f);
  if (id == BubbleIds::SNAKE) {
    if (const auto animator = shot->ShowingPower->Get<Animator>()) animator->SetEnabled(true);
    shot->ShowingPower->SetLocalScale(boostScale);
  }
}

int GameplayController::WallAt(Vector3 position) {
  // The sides are tested before the top, so a bubble beyond both in a corner counts as meeting the
  // side wall.
  if (position.x < LeftMargin) return Bubble::LeftWall;
  if (position.x > RightMargin) return Bubble::RightWall;
  if (position.y > TopMargin) return Bubble::TopWall;
  // The limit lies half a radius above BotWall: were that -5 and the radius 0.4, a bubble would be
  // out below -4.8.
  return position.y < BotWall + Bubble::BUBBLE_RADIUS / 2 ? Bubble::OutAtTheBottom : Bubble::NoWall;
}

int GameplayController::onBubbleMove(Vector3 position, Ref<Bubble> bubble) {
  const int wall = WallAt(position);
  if (wall != Bubble::OutAtTheBottom) return wall;
  // A fireball flies on past the bottom and stays in _flyingBubbles; another bubble is taken off
  // the list here, and the caller learns that it is out.
  if (bubble->ID == BubbleIds::FIREBALL) return Bubble::NoWall;
  _flyingBubbles.Remove(bubble);
  return wall;
}
