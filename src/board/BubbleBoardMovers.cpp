/*
 * Runs the board's own moves as one coroutine, StartMovingBubbles, which blocks touches before the
 * first move and allows them again after the last. It works on lists filled beforehand, for wheels
 * and scrollers by CountMovingBubbles. Wheels turn first and are awaited one by one; scrollers and
 * spiders then start together and share the list taken, so that no two of them claim the same
 * bubble. The moves are tweens that finish their work on links and cells in callbacks, which is
 * why the coroutine waits before it looks for bubbles to drop.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/HorizontalScroller.h"
#include "board/specials/SpiderBubble.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Shooter.h"
#include "ui/panels/TweenMeNonUI.h"

// Wheels, scrollers and spiders move after a shot: each wheel turns its six neighbours one place on, scrollers change
// places with a neighbour in their row, spiders hop to another bubble.

namespace {

constexpr float turnTime = 0.1f, swapTime = 0.2f, hopTime = 0.1f;

// These are compared with special, while specialKinds is compared with ID, so
// CIRCULAR_LEVEL_CENTER stands in both lists.
constexpr int specialOverlays[] = {1, 2, 3, 4, 5, 14, 15, BubbleIds::CIRCULAR_LEVEL_CENTER};
constexpr int specialKinds[] = {BubbleIds::IRON,
                                BubbleIds::THUNDER,
                                BubbleIds::STONE,
                                BubbleIds::MUSHROOM,
                                BubbleIds::MAGIC,
                                BubbleIds::BOMB,
                                BubbleIds::ROWBOMB,
                                BubbleIds::PARACHUTEBOMB,
                                BubbleIds::FIREBALL,
                                BubbleIds::SNAKE,
                                BubbleIds::BIGBOMB,
                                BubbleIds::SIX_BUBBLE_WHEEL,
                                BubbleIds::CIRCULAR_LEVEL_CENTER,
                                BubbleIds::BIG_BIRD_BUBBLE_PARENT,
                                BubbleIds::BIG_BIRD_BUBBLE_CHILD};

// The kind in an identifier, which may carry something.
int KindOf(int id) { return id < 101 ? id : id / 100; }

void Loop(const Ref<SkeletonView>& figure, const std::string& animation) {
  figure->timeScale = 1;
  figure->Play(animation, true);
}

}  // namespace

// One place in the ring round a wheel. The member pointers tie together the link on the wheel
// bubble, the two fields of ShipWheel for that place and the method that finds its cell, so that
// one loop can serve all six places.
struct BubbleBoard::WheelPlace {
  Ref<Bubble> BubbleLife::*link;
  Ref<Bubble> ShipWheel::*neighbour;
  Vector3 ShipWheel::*position;
  Vector2 (BubbleBoard::*cell)(const Bubble&) const;
};
// The order is the direction of the turn: ShipWheelMoveMe sends the bubble of each entry to the
// place of the next one. Changing the order would send bubbles across the ring.
constexpr BubbleBoard::WheelPlace BubbleBoard::wheelPlaces[] = {
    {&BubbleLife::Right, &ShipWheel::Right, &ShipWheel::RightPos, &BubbleBoard::GetRightGridPos},
    {&BubbleLife::BottomRight, &ShipWheel::BottomRight, &ShipWheel::BottomRightPos,
     &BubbleBoard::GetBottomRightGridPos},
    {&BubbleLife::BottomLeft, &ShipWheel::BottomLeft, &ShipWheel::BottomLeftPos, &BubbleBoard::GetBottomLeftGridPos},
    {&BubbleLife::Left, &ShipWheel::Left, &ShipWheel::LeftPos, &BubbleBoard::GetLeftGridPos},
    {&BubbleLife::TopLeft, &ShipWheel::TopLeft, &ShipWheel::TopLeftPos, &BubbleBoard::GetTopLeftGridPos},
    {&BubbleLife::TopRight, &ShipWheel::TopRight, &ShipWheel::TopRightPos, &BubbleBoard::GetTopRightGridPos},
};

// Registers a bubble for the moves and flags its neighbours. It follows the links the bubble has
// at this moment, so these must be made before the call. The flags make isSpecialBubble true,
// which keeps scrollers and spiders away from the neighbours.
void BubbleBoard::CountMovingBubbles(Ref<Bubble> bubble) {
  const auto mark = [&](bool Bubble::*connected) {
    for (const auto& neighbour :
         {bubble->Left, bubble->Right, bubble->TopLeft, bubble->TopRight, bubble->BottomLeft, bubble->BottomRight}) {
      if (neighbour) (*neighbour).*connected = true;
    }
  };
  if (bubble->special == BubbleIds::SIX_BUBBLE_WHEEL) {
    shipWheelBubbles.push_back(bubble);
    shipwheelCount++;
    mark(&Bubble::connectedToWheel);
  } else if (bubble->ID == BubbleIds::CIRCULAR_LEVEL_CENTER) {
    mark(&Bubble::connectedToCircle);
  } else if (bubble->special == BubbleIds::HORIZONTAL_SCROLLER) {
    HorizonatalBubbles.push_back(bubble);
    horizontalscrollerCount++;
  }
}

// Decides whom scrollers and spiders leave alone: a bubble counts as special by a flag, by a
// spider on it, by its overlay or by its kind.
bool BubbleBoard::isSpecialBubble(const Bubble& bubble) const {
  return bubble.connectedToWheel || bubble.connectedToCircle || bubble.spiderBubble || bubble.isSpecial ||
         IsAmong(specialOverlays, bubble.special) || IsAmong(specialKinds, bubble.ID);
}

bool BubbleBoard::CheckIfHorizontalScroller(const Bubble& bubble) {
  return bubble.special == BubbleIds::HORIZONTAL_SCROLLER;
}

bool BubbleBoard::IsBigBird(int id) {
  // KindOf leaves ids up to 100 as they are and drops the last two digits of larger ones, so 1203
  // is compared as 12.
  return KindOf(id) == BubbleIds::BIG_BIRD_BUBBLE_PARENT || KindOf(id) == BubbleIds::BIG_BIRD_BUBBLE_CHILD;
}

bool BubbleBoard::IsCircular(int id) { return KindOf(id) == BubbleIds::CIRCULAR_LEVEL_CENTER; }

bool BubbleBoard::IsFeedTheHamsterBubble(int id) { return KindOf(id) == BubbleIds::BURGER; }

// --- the moves after a shot

// Nobody shoots meanwhile. When no spider could move, they rest for the rest of the level.
Task<> BubbleBoard::StartMovingBubbles() {
  const auto level = _gameplayController();
  if (level->gameEnded) co_return;
  if (CircularLevelInConfig()) {
    const auto wheel = gameObject->Parent() ? gameObject->Parent()->Get<Shooter>() : nullptr;
    // Without a parent or a Shooter the wait ends at once; otherwise the moves hold back until
    // rotationTriggered is cleared.
    co_await Until([wheel] { return !wheel || !wheel->rotationTriggered; });
  }
  startedmovingbubble = true;
  level->SetIsGameTouchActive(false);

  co_await TurnWheels();  // the others leave their neighbours alone
  // Scrollers go first and enter the bubbles they swap with, and the spiders then pass over those.
  List<Ref<Bubble>> taken;
  MoveScrollers(taken);
  MoveSpiders(taken);
  // The scrollers' swapTime of 0.2 also covers a spider's hop of 0.1. The scroller count includes
  // those that found no way, so the wait may pass without a swap.
  if (horizontalscrollerCount > 0 || spiderCount > 0) co_await Seconds(swapTime);
  co_await NextFrame();  // moves arrive at the end of a step

  // With a shot still in flight the check for drops is left out, but touches come back all the
  // same.
  if (level->_flyingBubbles.empty()) {
    const size_t before = _bubbleList.size();
    CheckForDrop(0.02f);
    if (_bubbleList.size() < before) needUpdateBoard = true;  // perhaps the level is won by it
    co_await Seconds(0.02);
  }
  level->SetIsGameTouchActive(true);
  EnableBubbleBoard();
}

// Bubbles come back from the pool as something else.
bool BubbleBoard::StillMoves(const Ref<Bubble>& mover, int kind) const {
  // The lists may still hold bubbles that have left the board or changed, so a mover must have its
  // kind, not be about to go and still hang on the board.
  return mover && mover->special == kind && !CanbeKilled(mover) && _bubbleList.Contains(mover);
}

// One after the other: at once, two that share a neighbour would put two bubbles into one cell.
Task<> BubbleBoard::TurnWheels() {
  shipwheelCount = 0;
  // The loop runs over a copy, because RemoveShipWheelBubble may shorten the list while a turn is
  // awaited.
  for (const auto& wheel : List<Ref<Bubble>>(shipWheelBubbles)) {
    if (!StillMoves(wheel, BubbleIds::SIX_BUBBLE_WHEEL)) continue;
    shipwheelCount++;
    co_await RotateShipWheelBubbleConnections(wheel);
  }
}

void BubbleBoard::MoveScrollers(List<Ref<Bubble>>& taken) {
  horizontalscrollerCount = 0;
  for (const auto& scroller : HorizonatalBubbles) {
    if (!StillMoves(scroller, BubbleIds::HORIZONTAL_SCROLLER)) continue;
    // A scroller counts here even if it then finds no neighbour to change places with.
    horizontalscrollerCount++;
    MoveHorizontalScroller(scroller, taken);
  }
}

void BubbleBoard::MoveSpiders(List<Ref<Bubble>>& taken) {
  // The count starts again from zero and ends as the number of spiders that found a bubble.
  // StartMovingBubbles reads it for its wait, and the next call tests it here.
  if (std::exchange(spiderCount, 0) == 0) return;
  for (const auto& spider : spiderBubbles) {
    if (!spider) continue;
    const Ref<Bubble> from = spider->holdingBubble;
    // A spider that holds no bubble ends here, and a copy of SpiderDeadPrefab appears at its
    // position.
    if (!from) {
      GameObject::Copy(*_gameplayController()->GetObj("SpiderDeadPrefab", true), spider->gameObject->Position(), {});
      spider->gameObject->Destroy();
      continue;
    }
    if (CanbeKilled(from)) continue;
    // There are as many draws as links, so a bubble with three links gives its spider up to three
    // tries. A draw may repeat an earlier one, and when all of them fail the spider stays where it
    // is.
    for (int tries = from->linkedBubbles.Count(); tries > 0; tries--) {
      const Ref<Bubble> to = GetRandomBubble(from->linkedBubbles);
      if (!to || taken.Contains(to) || CanbeKilled(to)) continue;
      taken.push_back(to);
      spiderCount++;
      from->spiderBubble = nullptr;
      from->isFreezed = false;
      MoveSpiderBubble(spider, to, from);
      break;
    }
  }
}

// --- spiders

Ref<Bubble> BubbleBoard::GetRandomBubble(const List<Ref<Bubble>>& bubbles) const {
  List<Ref<Bubble>> ordinary;
  for (const auto& bubble : bubbles) {
    if (!bubble || isSpecialBubble(*bubble)) continue;
    // A spider would take what they carry.
    if (bubble->special != BubbleSpecialIds::KEY && bubble->special != BubbleSpecialIds::COIN)
      ordinary.push_back(bubble);
  }
  return ordinary.empty() ? nullptr : QivRandom::pickRandom(ordinary);
}

void BubbleBoard::MoveSpiderBubble(Ref<SpiderBubble> spider, Ref<Bubble> to, Ref<Bubble> from) {
  if (!to || !from) return spider->gameObject->Destroy();
  if (spider->animation) {
    spider->animation->Play("Fly", false);
    // The figure is held still during the hop; Loop sets the speed back to 1 once the spider has
    // landed.
    spider->animation->timeScale = 0;
  }
  if (spider->webTweener) spider->webTweener->Close();
  const auto land = [self = Ref<BubbleBoard>(this), spider, to, from, toLife = to->life, fromLife = from->life] {
    // A reference alone does not show that a pooled bubble has become another one during the hop,
    // so the life numbers from the start are compared as well. If either differs, the spider is
    // destroyed instead of wrapping the wrong bubble.
    if (!self || !to || !from || to->life != toLife || from->life != fromLife) return spider->gameObject->Destroy();
    self->HoldBySpider(spider, to, from);
  };
  Tween::Move(spider->gameObject, to->gameObject->Position(), hopTime).OnComplete(land);
}

// The bubble it held is free, and the next one is wrapped.
void BubbleBoard::HoldBySpider(const Ref<SpiderBubble>& spider, const Ref<Bubble>& to, const Ref<Bubble>& from) {
  from->isSpecial = from->isFreezed = false;
  from->spiderBubble = nullptr;
  // The old bubble gets its ID back before holdingBubbleID is overwritten with that of the new
  // one; the other way round it would take the new bubble's ID.
  from->ID = spider->holdingBubbleID;
  to->isSpecial = to->isFreezed = true;
  to->special = BubbleIds::SPIDER;
  to->spiderBubble = spider;
  spider->holdingBubble = to;
  spider->holdingBubbleID = to->ID;
  if (spider->webTweener) spider->webTweener->Show();
  if (!spider->animation) return;
  Loop(spider->animation, "Wrap Fruit");
  const auto rest = [self = Ref<BubbleBoard>(this), figure = spider->animation] {
    if (self) self->MoveSpiderBubbleContinue(figure);
  };
  // The wrapping loops for half a second before an idle animation takes over.
  Tween::Call(0.5f, rest, spider->gameObject);
}

void BubbleBoard::MoveSpiderBubbleContinue(Ref<SkeletonView> animation) {
  if (animation) Loop(animation, QivRandom::pickRandom("Idle", "Idle2"));
}

// --- scrollers

// It goes on the way it went, until no bubble there makes way; then it turns back.
void BubbleBoard::MoveHorizontalScroller(Ref<Bubble> scroller, List<Ref<Bubble>>& taken) {
  const bool movesRight = scroller->horizontalScrollerMoveSide == 1;
  const auto makesWay = [&](const Ref<Bubble>& neighbour) {
    if (!neighbour || taken.Contains(neighbour) || CanbeKilled(neighbour) || isSpecialBubble(*neighbour)) return false;
    if (neighbour->ID > 6 || !neighbour->ShowingPart || (movesRight && neighbour->markedToKill)) return false;
    const auto picture = neighbour->ShowingPart->GetBelow<Renderer>();
    return picture && picture->IsEnabled();
  };
  const Ref<Bubble> ahead = movesRight ? scroller->Right : scroller->Left;
  const Ref<Bubble> behind = movesRight ? scroller->Left : scroller->Right;
  const Ref<Bubble> next = makesWay(ahead) ? ahead : makesWay(behind) ? behind : nullptr;
  // With no neighbour on either side next and behind are both null and compare equal, so the
  // second test keeps such a scroller from turning.
  if (next == behind && next) scroller->horizontalScrollerMoveSide *= -1;
  if (const auto figure = scroller->gameObject->GetBelow<SkeletonView>()) {
    // The figure is mirrored after the side may have changed, so it already faces the way it is
    // about to go.
    figure->scaleX = scroller->horizontalScrollerMoveSide == 1 ? -1 : 1;
  }
  if (!next) return;
  taken.push_back(next);
  // The swap is started without waiting for it, so all scrollers move at the same time.
  StartTask(SwapBubbles(scroller, next));
}

Task<> BubbleBoard::SwapBubbles(Ref<Bubble> b1, Ref<Bubble> b2) {
  if (!b1) co_return;
  if (!b2) {
    LinkAnew(b1);
  } else {
    // The two exchange cells at once, while their objects need swapTime to get there. Their other
    // links are renewed only when each tween completes.
    b1->linkedBubbles.Remove(b2);
    b2->linkedBubbles.Remove(b1);
    std::swap(b1->positionX, b2->positionX);
    std::swap(b1->positionY, b2->positionY);

    const auto figure = b1->gameObject->GetBelow<SkeletonView>();
    if (figure) {
      // The figure rests in its setup pose while it slides; Loop starts it again on arrival.
      figure->timeScale = 0;
      figure->ClearTrack();
      figure->SetToSetup();
    }
    // Both places are read before either tween starts, so that neither move can shift the goal of
    // the other.
    const Vector3 from = b1->gameObject->LocalPosition(), to = b2->gameObject->LocalPosition();
    Tween::MoveLocal(b1->gameObject, to, swapTime).OnComplete([self = Ref<BubbleBoard>(this), b1, figure] {
      if (figure) Loop(figure, "Wrap");
      if (const auto look = b1->gameObject->GetBelow<HorizontalScroller>()) look->UpdateOrder(5);
      if (!self) return;
      Tween::Call(
          1, [self, figure] { self->SwapBubblesContinue(figure); }, self->gameObject);
      self->LinkAnew(b1);
    });
    Tween::MoveLocal(b2->gameObject, from, swapTime).OnComplete([self = Ref<BubbleBoard>(this), b2] {
      if (self) self->LinkAnew(b2);
    });
  }
  // The task ends after one frame, long before the tweens do, so awaiting it does not mean that
  // the swap is over.
  co_await NextFrame();
}

void BubbleBoard::SwapBubblesContinue(Ref<SkeletonView> animation) {
  if (animation) Loop(animation, "Idle");
}

void BubbleBoard::LinkAnew(const Ref<Bubble>& bubble) {
  // The old links go first, so that the bubble keeps none to the neighbours of its former cell.
  bubble->DisconnectBubble(false);
  SetBubbleLinks(bubble);
}

// --- wheels

BubbleBoard::ShipWheel::ShipWheel(Ref<Bubble> wheel) : self(wheel), x(wheel->positionX), y(wheel->positionY) {
  const BubbleBoard& board = *wheel->gameplayController()->BubbleBoard();
  // Neighbours and places are noted before anything moves. The later steps work from this copy, as
  // the wheel's own links change when its neighbours are disconnected; an empty place stays null.
  for (const WheelPlace& place : wheelPlaces) {
    const Vector2 cell = (board.*place.cell)(*wheel);
    this->*place.neighbour = (*wheel).*place.link;
    this->*place.position = board.GetBubbleLocalPosition(static_cast<int>(cell.x), static_cast<int>(cell.y));
  }
}

Task<> BubbleBoard::RotateShipWheelBubbleConnections(Ref<Bubble> wheel) {
  ShipWheel ring(wheel);
  // A turn of 60 degrees is one place of six. The neighbours' tweens take the same turnTime, and
  // relinking has to wait until they have arrived.
  const int turn = Tween::Turn(wheel->gameObject, Vector3::Forward(), -60, turnTime).Id();
  ShipWheelMoveMe(ring);
  co_await Until([turn] { return !Tween::IsRunning(turn); });
  for (const WheelPlace& place : wheelPlaces) {
    // A bubble may have left the board during the turn; it is dropped from the ring so that
    // ConnectAll does not link it again.
    if (!_bubbleList.Contains(ring.*place.neighbour)) ring.*place.neighbour = nullptr;
  }
  // The whole ring is taken apart before the first bubble is linked again, so that links from
  // before the turn do not mix with the new ones.
  ring.DisconnectAll();
  ring.ConnectAll(*this);
  for (const WheelPlace& place : wheelPlaces) {
    const Vector2 cell = (this->*place.cell)(*wheel);
    TellBird(static_cast<int>(cell.x), static_cast<int>(cell.y));
  }
}

// One place on, with the clock. Who is about to leave stays behind.
void BubbleBoard::ShipWheelMoveMe(const ShipWheel& wheel) {
  for (size_t i = 0; i < std::size(wheelPlaces); i++) {
    const Ref<Bubble> bubble = wheel.*wheelPlaces[i].neighbour;
    // The last place leads back to the first: from index 5, TopRight, the next is (5 + 1) % 6 = 0,
    // Right.
    const WheelPlace& next = wheelPlaces[(i + 1) % std::size(wheelPlaces)];
    if (CanbeKilled(bubble)) continue;
    // The goal is worked out now but written only when the move completes, so until then the
    // bubble keeps its old cell.
    const Vector2 cell = (this->*next.cell)(*wheel.self);
    Tween::MoveLocal(bubble->gameObject, wheel.*next.position, turnTime).OnComplete([bubble, cell] {
      bubble->positionX = static_cast<int>(cell.x);
      bubble->positionY = static_cast<int>(cell.y);
    });
  }
}

void BubbleBoard::ShipWheel::DisconnectAll() {
  for (const WheelPlace& place : wheelPlaces) {
    const Ref<Bubble>& neighbour = this->*place.neighbour;
    if (!neighbour) continue;
    neighbour->DisconnectBubble(false);
    neighbour->connectedToWheel = false;
  }
}

void BubbleBoard::ShipWheel::ConnectAll(BubbleBoard& board) {
  for (const WheelPlace& place : wheelPlaces) {
    const Ref<Bubble>& neighbour = this->*place.neighbour;
    if (!neighbour) continue;
    board.SetBubbleLinks(neighbour);
    neighbour->connectedToWheel = true;
  }
  // The wheel itself may have gone meanwhile; its neighbours are linked by now and need nothing
  // more.
  if (!board._bubbleList.Contains(self)) return;
  board.LinkAnew(self);
  self->positionX = x;
  self->positionY = y;
}

void BubbleBoard::RemoveShipWheelBubble(Ref<Bubble> wheel) {
  // The count drops only if the wheel was in the list, so a call for one that is not there changes
  // nothing.
  if (shipWheelBubbles.Remove(wheel)) shipwheelCount--;
}
