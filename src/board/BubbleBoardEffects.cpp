/*
 * Works out which bubbles a strike reaches: a row, a column, a colour, a circle or a winding path.
 * The row, colour and circle strikes go through Queue, which writes the delay into dieDelayCount
 * and puts the bubble on _nextProcessList; the column and the snake's path are handed to the
 * caller in a list. No strike removes anything from _bubbleList, so the list can be walked while
 * bubbles are being struck. The last two methods change colours in place instead.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/HorizontalScroller.h"
#include "board/specials/SpiderBubble.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "ui/audio/GameAudioManager.h"

// What special bubbles strike. They only queue bubbles, with how late each pops; the next step pops them.

// The whole row, outwards.
void BubbleBoard::ActiveThunderEffect(Ref<Bubble> root) {
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::thunderBubble, 0.4f);
  if (thunderEffect) {
    // Along the row, also when a round board has turned.
    GameObject* bolt = GameObject::Copy(*thunderEffect, gameObject);
    const float height = gameObject->LocalPoint(root->gameObject->Position()).y;
    // The board's own sideways offset is taken back, so a board moved to x = 0.5 gets its bolt at
    // -0.5.
    bolt->SetLocalPosition({-gameObject->LocalPosition().x, height, 0});
    bolt->Destroy(thunderEffectLife);
  }
  for (const auto& bubble : _bubbleList) {
    if (bubble && bubble->positionY == root->positionY) {
      // The delay is the distance in columns: with the root in column 5, a bubble in column 2 gets
      // 3 and one in column 6 gets 1.
      Queue(bubble, std::abs(bubble->positionX - root->positionX));
    }
  }
  needUpdateBoard = true;
}

// From the root upwards; the caller queues what is struck.
List<Ref<Bubble>> BubbleBoard::ActiveVerticalThunderEffect(Ref<Bubble> root) {
  Log::Warning("ActiveVerticalThunderEffect");
  List<Ref<Bubble>> struck;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || bubble->positionX != root->positionX) continue;
    const int above = bubble->positionY - root->positionY;
    // The difference is signed, with rows below the root negative, so both limits are compared
    // with it directly and not with a distance.
    if (above < MAX_VERTICAL_THUNDER_DOWN || above > MAX_VERTICAL_THUNDER_UP) continue;
    bubble->dieDelayCount = above;
    struck.push_back(bubble);
  }
  needUpdateBoard = true;
  return struck;
}

// All of one colour in the lowest ten rows, frozen or not.
void BubbleBoard::ActivePlasmaEffect(int color, Ref<GameObject> /*source*/) {
  if (!BubbleIds::IsColor(color)) color = GetRandomColor();
  // Rows count downwards from 0 at the ceiling. With the lowest row at -14 this is -4, and as that
  // row itself is left out, rows -14 to -5 are struck.
  const int highest = static_cast<int>(lowestBubbleY) + 10;
  int count = 1;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || bubble->ID != color || bubble->positionY >= highest) continue;
    bubble->isFreezed = false;
    // The count rises in list order, so the bubbles get the delays 1, 2, 3 and so on and don't all
    // pop together.
    Queue(bubble, count++);
  }
  needUpdateBoard = true;
}

void BubbleBoard::ActiveBombEffect(Ref<Bubble> bomb) { Blast(*bomb, 1); }

void BubbleBoard::ActiveBigBombBurstEffect(Ref<Bubble> bomb) {
  if (GameAudioManager::HasInstance()) {
    const auto sounds = GameAudioManager::Instance();
    sounds->PlayOneShot(sounds->sfxBoosts.bomb, 1);
  }
  Blast(*bomb, 2);
}

// All that is hit gets the same delay, however far from the bomb it is. The bomb is at distance 0
// and is hit too if it is on the board's list.
void BubbleBoard::Blast(const Bubble& bomb, float radius) {
  for (const auto& hit : GetRadiusBubble(bomb.gameObject->Position(), radius)) Queue(hit, 1);
}

// A bubble struck twice stays in the queue once, but the later strike's delay replaces the earlier
// one.
void BubbleBoard::Queue(const Ref<Bubble>& bubble, int delayCount) {
  bubble->dieDelayCount = delayCount;
  if (!_nextProcessList.Contains(bubble)) _nextProcessList.push_back(bubble);
}

// The nearest first.
List<Ref<Bubble>> BubbleBoard::GetRadiusBubble(Vector3 position, float radius) {
  List<Ref<Bubble>> found;
  for (const auto& bubble : _bubbleList) {
    if (!bubble) continue;
    // The depth is left out, so bubbles drawn nearer or farther don't count as more distant.
    const float distance = Vector2(bubble->gameObject->Position() - position).Length();
    // The limit itself is outside: at radius 1 a bubble exactly 1 away isn't hit.
    if (distance >= radius) continue;
    bubble->TouchGap = distance;
    found.push_back(bubble);
  }
  // Equal distances keep the order of the board list. TouchGap is written anew by each call that
  // finds the bubble, so it holds good for the latest one only.
  std::stable_sort(found.begin(), found.end(),
                   [](const Ref<Bubble>& a, const Ref<Bubble>& b) { return a->TouchGap < b->TouchGap; });
  return found;
}

// --- the snake's way: left and right by turns, and upwards where it can

void BubbleBoard::ActiveSnakeEffect(List<Ref<Bubble>>& snakeTouchedList, int times, bool goLeft) {
  // The last entry is the head, and each round adds one bubble behind it. The caller has to put in
  // the first one. Starting with one bubble and times = 3, the rounds at 3 and 2 add a bubble each
  // and the round at 1 stops, so times is the full length, first bubble included.
  for (;; times--) {
    if (snakeTouchedList.empty() || times == 0) {
      QivLog::Error("snakeTouchedList is null or empty : " + std::to_string(times));
    }
    if (snakeTouchedList.empty()) return;
    const Ref<Bubble> root = snakeTouchedList.back();
    const List<Ref<Bubble>> candidates = GetSnakeNextNeighbour(root, snakeTouchedList);
    if (candidates.empty() || times < 2) return;

    const auto pick = [&](bool left) {
      return left ? PickLeftClosestBubble(root, candidates) : PickRightClosestBubble(root, candidates);
    };
    // The side changes only when the wanted one had a bubble. After a step to the other side
    // goLeft stays as it is, so the missed side is tried again next.
    Ref<Bubble> next = pick(goLeft);
    if (next) {
      goLeft = !goLeft;
    } else {
      next = pick(!goLeft);
    }
    snakeTouchedList.push_back(next ? next : QivRandom::pickRandom(candidates));
  }
}

// The first row with a candidate decides, in the order above, same, below; a lower row isn't
// looked at while a higher one offers something. What is already on the path is left out, so the
// snake can't turn back on itself, and an empty answer ends its way.
List<Ref<Bubble>> BubbleBoard::GetSnakeNextNeighbour(Ref<Bubble> root, const List<Ref<Bubble>>& toIgnore) const {
  for (const int rise : {1, 0, -1}) {
    List<Ref<Bubble>> found;
    for (const auto& bubble : root->linkedBubbles) {
      if (!bubble || toIgnore.Contains(bubble) || bubble->positionY != root->positionY + rise) continue;
      const int id = bubble->ID;
      const bool blocksTheWayUp = id == BubbleIds::CIRCULAR_LEVEL_CENTER || id == BubbleIds::BIG_BIRD_BUBBLE_PARENT ||
                                  id == BubbleIds::BIG_BIRD_BUBBLE_CHILD;
      // Big birds and the centre bar only the way up. Sideways or down the path may lead through
      // them, and LetSnakeEat then leaves them uneaten.
      if (id != BubbleIds::SNAKE && !(rise == 1 && blocksTheWayUp)) found.push_back(bubble);
    }
    if (!found.empty()) return found;
  }
  return {};
}

// Compares column numbers, and the root's own column counts as well: with the root in column 4 and
// candidates in 3 and 4, the one in 4 is taken. Null means that all candidates have higher
// columns.
Ref<Bubble> BubbleBoard::PickLeftClosestBubble(Ref<Bubble> root, const List<Ref<Bubble>>& candidates) const {
  Ref<Bubble> closest;
  for (const auto& bubble : candidates) {
    if (bubble->positionX > root->positionX) continue;
    if (!closest || bubble->positionX >= closest->positionX) closest = bubble;
  }
  return closest;
}

Ref<Bubble> BubbleBoard::PickRightClosestBubble(Ref<Bubble> root, const List<Ref<Bubble>>& candidates) const {
  Ref<Bubble> closest;
  for (const auto& bubble : candidates) {
    if (bubble->positionX < root->positionX) continue;
    if (!closest || bubble->positionX <= closest->positionX) closest = bubble;
  }
  return closest;
}

// --- bubbles that change their colour

void BubbleBoard::UpdateChangingBubbles() {
  constexpr int changingFamily = 3000;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || bubble->special != BubbleIds::CHANGING || bubble->markedToKill) continue;
    // The colour is added to the family's number, so colour 4 gives 3004. Bubbles that are already
    // queued keep the colour they have.
    if (!_nextProcessList.Contains(bubble)) bubble->SetBubbleColor(GetRandomColor() + changingFamily, true, false);
  }
}

// Bubbles are chosen by their ID, but the new number is derived from originalId.
void BubbleBoard::ReplaceBubbles(int frmID, int toID) {
  for (const auto& bubble : _bubbleList) {
    if (!bubble) continue;
    if (bubble->ID == frmID) {
      const int replaced = MapData::GetReplacedBubbleId(bubble->originalId, toID);
      if (replaced == bubble->originalId) return;
      bubble->SetBubbleColor(replaced, false, false);
    }
    if (bubble->spiderBubble && bubble->spiderBubble->thisRenderer) bubble->spiderBubble->thisRenderer->order = 4;
    if (bubble->special != BubbleIds::HORIZONTAL_SCROLLER) continue;
    if (const auto scroller = bubble->gameObject->GetBelow<HorizontalScroller>()) scroller->UpdateOrder(5);
  }
}
