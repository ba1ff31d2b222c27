/*
 * Handles what sits on a bubble when the bubble is popped or dropped. KillSpecial and DropSpecial
 * both begin with the scroller and then undo the other attachments; they differ in when ice and
 * spiders are released. The dead scroller and the dead spider are separate copies placed at the
 * bubble's position, so they don't hang on the bubble itself.
 */
#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubbleIds.h"
#include "board/SpiderBubble.h"
#include "engine/animation/Animator.h"
#include "play/GameplayController.h"

void Bubble::KillSpecial() {
  KillHorizontalScroller();
  if (spiderBubble) FreeFromSpider();
  if (special == BubbleIds::SIX_BUBBLE_WHEEL) gameplayController()->BubbleBoard()->RemoveShipWheelBubble(this);
}

void Bubble::DropSpecial() {
  KillHorizontalScroller();
  if (special == BubbleSpecialIds::FROZEN) UnFreeze();
  if (special == BubbleIds::SIX_BUBBLE_WHEEL) gameplayController()->BubbleBoard()->RemoveShipWheelBubble(this);
  if (special == BubbleIds::SPIDER && spiderBubble) FreeFromSpider();
}

// A spider takes precedence over the ice: its release replaces the ice animation. Both flags are
// cleared in either case, even when there is no Frosty object to animate.
void Bubble::UnFreeze() {
  if (spiderBubble) {
    FreeFromSpider();
  } else if (const auto animator = Frosty ? Frosty->Get<Animator>() : nullptr) {
    animator->SetEnabled(true);
    animator->SetTrigger("Die");
  }
  isSpecial = isFreezed = false;
}

void Bubble::FreeFromSpider() {
  isFreezed = false;
  LoseSpider();
  killSpider();
}

void Bubble::killSpider() {
  GameObject::Copy(*gameplayController()->GetObj("SpiderDeadPrefab", true), gameObject->Position(), {});
}

void Bubble::KillHorizontalScroller() {
  if (special != BubbleIds::HORIZONTAL_SCROLLER) return;
  GameObject::Copy(*gameplayController()->GetObj("horizontalScrollerDeadPrefab", true), gameObject->Position(), {});
}

void Bubble::IncreaseShootTrigger() {
  // The exchange sets the flag and returns its old value, so the first call passes and later ones
  // leave: a bubble counts once while the flag stays set.
  if (std::exchange(isCounterIncreased, true)) return;
  gameplayController()->IncreaseShootTrigger();
}

// A collected item leaves its bubble for the basket.
void Bubble::SendGoalItem() {
  HideShowingPart();
  DestroyBubble();
}
