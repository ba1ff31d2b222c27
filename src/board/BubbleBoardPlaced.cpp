/*
 * Picks a random bubble near the bottom of the board and turns it into a boost or hides an item in
 * it. The boosts and event items wait a second through Tween::Call before their Continue method
 * runs, while SetRandomBoost acts at once. The choice goes through GetRandomBubble, mostly by way
 * of PickFromLowest, and the change through SetBubbleColor. If no bubble fits, the board stays as
 * it is.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"

// At the start of a level boosts and events change bubbles that hang there already.

namespace {

constexpr float waitBeforePlacing = 1;
constexpr float strikeTime = 0.45f;
constexpr int rowsForBoosts = 8, rowsForItems = 12;  // the lowest ones

// These are compared with ID and takenOverlays with special, so SIX_BUBBLE_WHEEL is listed in
// both.
constexpr int takenKinds[] = {BubbleIds::SIX_BUBBLE_WHEEL,
                              BubbleIds::CIRCULAR_LEVEL_CENTER,
                              BubbleIds::BIG_BIRD_BUBBLE_PARENT,
                              BubbleIds::BIG_BIRD_BUBBLE_CHILD,
                              BubbleIds::THUNDER,
                              BubbleIds::BOMB,
                              BubbleIds::BIGBOMB,
                              BubbleIds::ROCKET_BUBBLE,
                              BubbleIds::METEOR_BUBBLE};
constexpr int takenOverlays[] = {BubbleSpecialIds::GOAL_ITEM, BubbleSpecialIds::PLUS_SHOT,
                                 BubbleSpecialIds::KEY,       BubbleSpecialIds::COIN,
                                 BubbleIds::SIX_BUBBLE_WHEEL, BubbleIds::HORIZONTAL_SCROLLER};

// A bubble is free if no wheel, circle or spider has a hold on it and it does not already carry a
// boost or an item from the two lists. A mushroom counts as free here; GetRandomBubble deals with
// it.
bool IsFree(const BubbleLife& bubble) {
  return !bubble.connectedToCircle && !bubble.connectedToWheel && !bubble.spiderBubble &&
         !IsAmong(takenKinds, bubble.ID) && !IsAmong(takenOverlays, bubble.special);
}

// The next boost waits for it.
void ReportBoost(BoostType boost) {
  if (GameplayController::HasInstance()) GameplayController::Instance()->PreLvlBoostActivated(boost);
}

}  // namespace

// Rows with a mushroom are left alone as long as others have a bubble to change.
Ref<Bubble> BubbleBoard::GetRandomBubble(int from, int to, bool leaveSpecialBubbleRow, bool leaveThunderBubbleRow,
                                         int itration, int maxItration, bool onlyOrdinary) {
  // This ends the recursion. A call with 0 and 2 that finds nothing tries once more with 1 and 2,
  // now with bubbles from mushroom rows allowed, and the third call, with 2 and 2, returns null.
  if (itration >= maxItration) return nullptr;
  List<Ref<Bubble>> found;
  List<int> mushroomRows;
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const Ref<Bubble>& bubble = _bubbleList[i];
    if (!bubble || !IsFree(*bubble) || (onlyOrdinary && !BubbleIds::IsColor(bubble->ID))) continue;
    const int row = bubble->positionY;
    if (row < from || row > to) continue;
    if (bubble->ID == BubbleIds::MUSHROOM && leaveSpecialBubbleRow && !mushroomRows.Contains(row)) {
      mushroomRows.push_back(row);
    } else {
      found.push_back(bubble);
    }
  }
  if (leaveThunderBubbleRow) {
    // The mushroom rows are complete only after the whole list has been seen, so their bubbles are
    // taken out here and not in the loop.
    std::erase_if(found, [&](const Ref<Bubble>& bubble) { return mushroomRows.Contains(bubble->positionY); });
  }
  return found.empty() ? GetRandomBubble(from, to, true, false, itration + 1, 2, false) : QivRandom::pickRandom(found);
}

Ref<Bubble> BubbleBoard::PickFromLowest(int rows) {
  const int lowest = static_cast<int>(lowestBubbleY);
  // Both ends belong to the range: with the lowest row at 4 and 12 rows it runs from 4 to 15.
  return GetRandomBubble(lowest, lowest + rows - 1, true, true, 0, 2, false);
}

// --- boosts

void BubbleBoard::ActiveThunderBubbleEffect() {
  Tween::Call(waitBeforePlacing, {this, &BubbleBoard::ActiveThunderBubbleEffectContinue}, gameObject);
}

void BubbleBoard::ActiveThunderBubbleEffectContinue() {
  // The report comes before the choice, so the next boost need not wait even if no bubble is
  // found.
  ReportBoost(BoostType::ThunderBubble);
  StrikeAnyBubble();
}

// A bomb or the player's shot may take it before the lightning is there; then another one is struck.
void BubbleBoard::StrikeAnyBubble() {
  const Ref<Bubble> bubble = PickFromLowest(rowsForBoosts);
  if (!bubble) return;
  LightingStrike(bubble->gameObject->Position(), [this, bubble] {
    // The bubble was chosen strikeTime earlier. By now it may have left the board, be about to go
    // or have become a bomb through another boost, so everything is checked again.
    if (!_bubbleList.Contains(bubble) || CanbeKilled(bubble) || !IsFree(*bubble)) return StrikeAnyBubble();
    bubble->SetBubbleColor(BubbleIds::THUNDER, false, false);
  });
}

void BubbleBoard::LightingStrike(Vector3 position, Action<> callback) {
  if (thunderStrike) GameObject::Copy(*thunderStrike, position, {});
  // The callback does not depend on the effect: without thunderStrike it still runs after
  // strikeTime.
  if (callback) Tween::Call(strikeTime, callback, gameObject);
}

void BubbleBoard::ActiveBoardBombLoadingEffect(bool isBigBomb) {
  const auto place = [self = Ref<BubbleBoard>(this), isBigBomb] {
    self->ActiveBoardBombLoadingEffectContinue(isBigBomb);
  };
  Tween::Call(waitBeforePlacing, place, gameObject);
}

void BubbleBoard::ActiveBoardBombLoadingEffectContinue(bool isBigBomb) {
  ReportBoost(isBigBomb ? BoostType::BigBomb_Board : BoostType::Bomb_Board);
  const Ref<Bubble> bubble = PickFromLowest(rowsForBoosts);
  if (!bubble) return;
  if (GameAudioManager::HasInstance()) {
    const auto sounds = GameAudioManager::Instance();
    sounds->PlayOneShot(sounds->sfxBoosts.boostActivate, 1);
  }
  // No callback is needed, as the bubble changes at once and nothing can take it in between.
  LightingStrike(bubble->gameObject->Position(), nullptr);
  bubble->SetBubbleColor(isBigBomb ? BubbleIds::BIGBOMB : BubbleIds::BOMB, false, false);
}

void BubbleBoard::SetRandomBoost(int from, int to) {
  const Ref<Bubble> bubble = GetRandomBubble(from, to, true, true, 0, 2, false);
  if (!bubble) return;
  bubble->SetBubbleColor(QivRandom::pickRandom(BubbleIds::BOMB, BubbleIds::THUNDER, BubbleIds::MUSHROOM), false, false);
}

// --- what events hide in bubbles

void BubbleBoard::AddEventItemToBoard(int eventBubbleId) {
  const auto place = [self = Ref<BubbleBoard>(this), eventBubbleId] {
    self->AddEventItemToBoardContinue(eventBubbleId);
  };
  Tween::Call(waitBeforePlacing, place, gameObject);
}

void BubbleBoard::AddEventItemToBoardContinue(int eventBubbleId) { HideItem(eventBubbleId, thunderEffect); }

void BubbleBoard::AddCoinBubblesToBoard(int eventBubbleId) {
  const auto place = [self = Ref<BubbleBoard>(this), eventBubbleId] {
    self->AddCoinBubblesToBoardContinue(eventBubbleId);
  };
  Tween::Call(waitBeforePlacing, place, gameObject);
}

void BubbleBoard::AddCoinBubblesToBoardContinue(int eventBubbleId) { HideItem(eventBubbleId, effectPFX); }

void BubbleBoard::HideItem(int item, const Ref<GameObject>& effect) {
  const Ref<Bubble> bubble = PickFromLowest(rowsForItems);
  if (!bubble) return;
  if (effect) GameObject::Copy(*effect, bubble->gameObject->Position(), {});
  // An item needs a color to go with it, so a bubble without one gets a random color.
  const int color = BubbleIds::IsColor(bubble->ID) ? bubble->ID : GetRandomColor();
  // The color goes into the hundreds: item 20 in color 3 becomes 320. An item therefore has to
  // stay below 100, or it would change the color.
  bubble->SetBubbleColor(item + color * 100, false, false);
}

Ref<Bubble> BubbleBoard::GetRandomBubbleFromBottom(const List<int>& invalidIds, int maxDepth) {
  List<Ref<Bubble>> found;
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const Ref<Bubble>& bubble = _bubbleList[i];
    // The walk stops at the first bubble above the limit instead of skipping it, which relies on
    // the list holding its lowest rows at the end.
    if (bubble->positionY > maxDepth - mapData->MapSizeY + VISIBLE_ROWS) break;
    if (!invalidIds.Contains(bubble->ID) && bubble->special != BubbleSpecialIds::GOAL_ITEM) found.push_back(bubble);
  }
  QivExtensions::Shuffle(found);
  return found.empty() ? nullptr : QivRandom::pickRandom(found);
}
