#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/birds/FlyingBird.h"
#include "engine/picture/Trail.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Shooter.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/GameAudioManager.h"

namespace {

constexpr float touchHeight = 0.21000001f, helpedTouchHeight = 0.46f;

void PlayLandingSound(int id) {
  if (id == BubbleIds::SNAKE) BaseManager::PlayClip(&BaseManager::SFXPBoosts::snake, 0.5f);
  if (id == BubbleIds::MAGIC) GameAudioManager::PlayClip(&GameAudioManager::SFXPBoosts::magic, 0.4f);
  if (id == BubbleIds::BOMB) GameAudioManager::PlayClip(&GameAudioManager::SFXPBoosts::bomb, 0.85f);
}

}  // namespace

// --- contact

Ref<Bubble> BubbleBoard::GetAnyTouchedBubble(Vector3 pos, const List<Ref<Bubble>>& toIgnore) const {
  for (const auto& bubble : _bubbleList) {
    if (!bubble || toIgnore.Contains(bubble)) continue;
    if (Vector2(bubble->gameObject->Position() - pos).Length() < Bubble::BUBBLE_COLLIDE_RADIUS) return bubble;
  }
  return nullptr;
}

bool BubbleBoard::MeetAnyBubble(Vector3 pos) { return MeetAnyBubble(pos, _gameplayController()->IsAimHelperEnable()); }

// A bubble with neighbours on all six sides is never met.
bool BubbleBoard::MeetAnyBubble(Vector3 pos, bool isHelped) const {
  const float height = isHelped ? helpedTouchHeight : touchHeight;
  // The aim asks this all along its way, so the way to the world is worked out once: all bubbles share the board's.
  const Affine toWorld = gameObject->ToWorld();
  return std::any_of(_bubbleList.begin(), _bubbleList.end(), [&](const Ref<Bubble>& bubble) {
    if (!bubble || bubble->linkedBubbles.Count() > 5) return false;
    const Vector3 place = toWorld.Point(bubble->gameObject->LocalPosition());
    return std::abs(place.y - pos.y) < height && std::abs(place.x - pos.x) < Bubble::BUBBLE_COLLIDE_RADIUS;
  });
}

// In each step one shot may settle; the next ones have their turn then.
void BubbleBoard::UpdateFlyingBubble() {
  for (const Ref<Bubble> shot : _gameplayController()->_flyingBubbles) {
    if (!shot) continue;
    const Vector3 place = shot->gameObject->Position();
    if (const Ref<FlyingBird> bird = *FlyingBird::Instance; bird && bird->IsHitByBubble(place)) {
      bird->ShowBirdBrust();
      if (!_gameplayController()->boostBubbleIds.Contains(shot->ID)) {  // boosts fly on
        shot->delayDieDrop = 0;
        shot->isABirdKiller = true;
        return AddFlyingBubble(shot);
      }
    }
    const bool isOut = place.y < GameplayController::BotWall;
    if (!isOut && place.y < lowestBubblePos - columnPitch) continue;
    if (isOut || HasArrived(*shot, place)) return AddFlyingBubble(shot);
    if (shot->ID == BubbleIds::FIREBALL) BurnAt(shot, place);
  }
}

// Fireballs fly on through the top; parachute bombs land where the player pointed.
bool BubbleBoard::HasArrived(const Bubble& shot, Vector3 place) {
  const bool isOut = place.y >= GameplayController::TopWall;
  if (shot.ID == BubbleIds::FIREBALL) return isOut;
  if (shot.ID == BubbleIds::PARACHUTEBOMB) {
    return isOut || (Vector2(place) - shot.TouchPoint).Length() < Bubble::BUBBLE_COLLIDE_RADIUS;
  }
  return CanSettle(place, shot.velocity, shot.isHelped);
}

// On a round board a shot may come near a bubble without a cell beside it; then it flies on.
bool BubbleBoard::CanSettle(Vector3 place, Vector2 velocity, bool isHelped) {
  const bool isAtCeiling = place.y > gameObject->Position().y - 0.1f && !CircularLevelInConfig();
  return isAtCeiling || (MeetAnyBubble(place, isHelped) && HasNeighbour(FreeCell(place, velocity)));
}

// Flies as the shot itself would, step by step. The board may have turned since the last one was in flight.
ShotWay BubbleBoard::WayOfShot(Vector3 from, Vector2 velocity) {
  constexpr int mostSteps = 200;
  const bool isHelped = _gameplayController()->IsAimHelperEnable();
  float lowest = gameObject->Position().y;
  for (const auto& bubble : _bubbleList) {
    if (bubble) lowest = std::min(lowest, bubble->gameObject->Position().y);
  }
  Vector3 place = from;
  ShotWay way{{{Vector2(place), velocity.Normalized()}}, {}};
  for (int i = 0; i < mostSteps && place.y >= GameplayController::BotWall; i++) {
    if (place.y >= lowest - columnPitch && CanSettle(place, velocity, isHelped)) {
      const Cell cell = FreeCell(place, velocity);
      way.landing = GetBubbleWorldPosition(cell.x, cell.y);
      break;
    }
    place.x += velocity.x;
    const int wall = GameplayController::WallAt(place);
    const bool bounces = Bubble::Bounce(wall, place, velocity);
    if (bounces) {
      ShotWay::Leg& leg = way.legs.back();
      const Vector2 passed = Vector2(place) - leg.from;
      leg.length = wall == Bubble::TopWall ? passed.y / leg.direction.y : passed.x / leg.direction.x;
    }
    place.y += velocity.y;
    if (bounces) way.legs.push_back({Vector2(place), velocity.Normalized()});
  }
  ShotWay::Leg& last = way.legs.back();
  last.length = std::max(0.0f, Dot(Vector2(place) - last.from, last.direction));
  return way;
}

// A fireball burns what it touches and flies on.
void BubbleBoard::BurnAt(const Ref<Bubble>& fireball, Vector3 place) {
  const Ref<Bubble> touched = GetAnyTouchedBubble(place, fireball->TouchedBubbles);
  if (!touched) return;
  touched->SetFire(fireball->TouchedBubbles.Count());
  fireball->TouchedBubbles.push_back(touched);
  CheckIfBoost(touched);
}

void BubbleBoard::CheckIfBoost(Ref<Bubble> bubble) {
  if (bubble->ID == BubbleIds::ROCKET_BUBBLE) ActiveRocketEffect(bubble);
  if (bubble->ID == BubbleIds::METEOR_BUBBLE) ActiveMeteorEffect(bubble);
}

// --- settling

void BubbleBoard::AddFlyingBubble(Ref<Bubble> bubble) {
  _lastFlyingBubble = bubble;
  _gameplayController()->_flyingBubbles.Remove(bubble);
  PlayLandingSound(bubble->ID);
  bubble->isMoving = false;
  bubble->gameObject->tag = "bubble";
  bubble->gameObject->SetParent(gameObject);

  const bool isFireball = bubble->ID == BubbleIds::FIREBALL;
  if (isFireball) {
    bubble->gameObject->SetActive(false);
  } else if (bubble->ID != BubbleIds::PARACHUTEBOMB && !bubble->isABirdKiller) {
    Snap(bubble);
    TouchNeighbours(bubble);
  }
  if (bubble->ID == BubbleIds::SNAKE) {
    bubble->FirstTouched = GetClosestBubble(*bubble);
  } else if (!isFireball && CircularLevelInConfig()) {
    TurnBoard(*bubble);
  }
  needUpdateBoard = true;
}

// Where a shot overlaps a bubble it goes back the way it came, by a tenth of a step at a time, and slides along the
// side walls.
BubbleBoard::Cell BubbleBoard::FreeCell(Vector3& place, Vector2 velocity) const {
  constexpr float left = GameplayController::LeftMargin, right = GameplayController::RightMargin;
  constexpr int mostSteps = 1000;
  const Affine toBoard = gameObject->ToWorld().Inverse();
  Vector2 back = velocity / 10;
  Cell cell = CellAt(toBoard.Point(place));
  for (int i = 0; i < mostSteps && GetBubbleAtGrid(cell.x, cell.y); i++) {
    place = place - back;
    if (place.x <= left || place.x >= right) {
      place.x = place.x <= left ? left : right;
      back.x = -back.x;
    }
    cell = CellAt(toBoard.Point(place));
  }
  // Who doesn't rise finds no way out, but below the last row there is always room.
  while (GetBubbleAtGrid(cell.x, cell.y)) cell.y--;
  return cell;
}

Vector3 BubbleBoard::GetBubbleMeetPosition(Vector3 pos, Vector3 velocity) {
  const Cell cell = FreeCell(pos, Vector2(velocity));
  return GetBubbleWorldPosition(cell.x, cell.y);
}

void BubbleBoard::Snap(const Ref<Bubble>& shot) {
  GameObject& object = *shot->gameObject;
  Vector3 place = object.Position();
  const Cell cell = FreeCell(place, shot->velocity);
  object.SetLocalPosition(GetBubbleLocalPosition(cell.x, cell.y));
  object.SetLocalRotation({});
  object.SetLocalScale(Bubble::DEFAULT_SCALE);
  shot->positionX = cell.x;
  shot->positionY = cell.y;
  if (const auto trail = object.GetBelow<Trail>()) trail->gameObject->Destroy(0.25f);
  SetBubbleLinks(shot);
  shot->AnimateTouch();
  GameAudioManager::PlayClip(&GameAudioManager::SFXShot::snap, 0.4f);
  if (!_bubbleList.Contains(shot)) _bubbleList.push_back(shot);
  if (!_addedBubbleList.Contains(shot)) _addedBubbleList.push_back(shot);
  TellBird(cell.x, cell.y);
}

void BubbleBoard::TouchNeighbours(const Ref<Bubble>& shot) {
  List<Ref<Bubble>> around, neighbours;
  GetConnectedBubble(shot, around, 2, 1);
  for (const auto& bubble : around) {
    if (bubble) bubble->AnimateTouch();
  }
  GetConnectedBubble(shot, neighbours, 1, 1);
  for (const auto& neighbour : neighbours) {
    if (neighbour && FireSpecial(shot, neighbour)) hitSpecial = true;
  }
}

// What a special bubble does when a shot settles beside it; false for ordinary ones.
bool BubbleBoard::FireSpecial(const Ref<Bubble>& shot, const Ref<Bubble>& neighbour) {
  const auto pop = [this](std::initializer_list<Ref<Bubble>> bubbles) {
    _nextProcessList.insert(_nextProcessList.end(), bubbles);
    return true;
  };
  switch (neighbour->ID) {
    case BubbleIds::THUNDER:
      ActiveThunderEffect(neighbour);
      return true;
    case BubbleIds::THUNDER_VERTICAL:
      for (const auto& struck : ActiveVerticalThunderEffect(neighbour)) pop({struck});
      return true;
    case BubbleIds::MUSHROOM:
      ActivePlasmaEffect(shot->ID, neighbour->gameObject);
      return pop({neighbour});
    case BubbleIds::BOMB:
      ActiveBombEffect(neighbour);
      return pop({neighbour});
    case BubbleIds::BIGBOMB:
      ActiveBigBombBurstEffect(neighbour);
      return pop({neighbour});
    default:
      break;
  }
  if (neighbour->special == BubbleSpecialIds::COIN) return pop({shot, neighbour});
  const bool isBee =
      _gameplayController()->gameMode == GameMode::ChariotMode && neighbour->special == BubbleSpecialIds::GOAL_ITEM;
  if (neighbour->ID == BubbleIds::BURGER || isBee) return pop({neighbour, shot});
  if (neighbour->ID != BubbleIds::METEOR_BUBBLE && neighbour->ID != BubbleIds::ROCKET_BUBBLE) return false;
  pop({shot});
  CheckIfBoost(neighbour);
  return true;
}

// A round board turns with the push of the shot: its last bounces and the side that it hit decide where to.
void BubbleBoard::TurnBoard(const Bubble& shot) {
  const auto wheel = gameObject->Parent() ? gameObject->Parent()->Get<Shooter>() : nullptr;
  if (!wheel) return;
  const Vector3 hit = shot.gameObject->Position();
  const Vector2 bounced = shot.XDirection;
  bool turnsLeft;
  if (bounced.x == 0) {
    if (std::abs(bounced.y) > 0.00001f) return;
    turnsLeft = hit.x < 0;
  } else if (bounced.y > 0) {
    turnsLeft = (hit.y < 0.24f) == (bounced.x < 0);
  } else if (bounced.y < 0) {
    turnsLeft = bounced.x < 0 ? hit.x > 0 : hit.x >= 0;
  } else {
    return;
  }
  if (turnsLeft) {
    wheel->OnLeftShoot();
  } else {
    wheel->OnRightShoot();
  }
}
