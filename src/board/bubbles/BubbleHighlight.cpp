/*
 * Lights the bubbles that match a colour and dims the rest by tinting their renderers and swapping
 * the sprite of the first one. Set_Highlight chooses the case, and ShowNormalLook gives back the
 * everyday sprite, both for id 0 and for dimmed bubbles that may have been lit before. Spiders and
 * scrollers are moved in front or behind along with their bubble.
 */
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleHolder.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/HorizontalScroller.h"
#include "board/specials/SpiderBubble.h"
#include "engine/animation/SkeletonView.h"
#include "engine/picture/SpriteRenderer.h"

namespace {

bool ShowsBlankBubble(const Bubble& bubble) {
  // The range test needs the identifiers 1 to 3 to stay next to each other.
  return (bubble.special >= BubbleSpecialIds::GOAL_ITEM && bubble.special <= BubbleSpecialIds::MINUS_SHOT) ||
         bubble.special == BubbleIds::CHANGING;
}

// Takes the base class because Bubble inherits it privately and does not publish spiderBubble;
// Bubble's own methods can still pass themselves.
void SetSpiderOrder(const BubbleLife& bubble, int order) {
  if (bubble.spiderBubble && bubble.spiderBubble->thisRenderer) bubble.spiderBubble->thisRenderer->order = order;
}

void SetScrollerOrder(const Bubble& bubble, int order) {
  if (bubble.special != BubbleIds::HORIZONTAL_SCROLLER) return;
  if (const auto scroller = bubble.gameObject->GetBelow<HorizontalScroller>()) scroller->UpdateOrder(order);
}

}  // namespace

void Bubble::Set_Highlight(int id) {
  const auto renderers = gameObject->GetAllBelow<SpriteRenderer>();
  if (!ShowingPart) return;
  const auto holder = BubbleHolder::Instance();

  if (renderers.empty()) {  // a figure with the skin of its colour
    const auto figure = gameObject->GetBelow<SkeletonView>();
    if (!figure) return;
    // Zero is tested first, as it would give an index far outside the list.
    const bool isLit = id == 0 || figure->Skin() == holder->spineSkinNames[static_cast<size_t>(id - 1)];
    figure->color = isLit ? Color::White() : holder->BACKLIGHT_COLOR;
    return;
  }

  const auto tintAll = [&](Color color) {
    for (const auto& picture : gameObject->GetAllBelow<Renderer>()) picture->color = color;  // figures, too
  };
  const auto& highlights = holder->BubbleHighlightSprites;
  // Id 3 gives index 2, and 8 for its rotten form. For id 0 the value wraps round and is not used.
  const auto lit = static_cast<size_t>(id - 1);
  if (id == 0) {
    tintAll(Color::White());
    ShowNormalLook(renderers[0]);
  } else if (ID == id) {
    tintAll(Color::White());
    if (ShowsBlankBubble(*this) && rottenBall) {
      renderers[0]->sprite = highlights[lit + 6];
    } else if (!isCollectible) {
      renderers[0]->sprite = highlights[lit];
    }
    BringFiguresToFront();
  } else if (spiderBubble && spiderBubble->holdingBubbleID == id) {
    tintAll(Color::White());
    renderers[0]->sprite = highlights[lit];
    Log::Message("highlight spider");
    SetSpiderOrder(*this, 5);
  } else {
    tintAll(holder->BACKLIGHT_COLOR);
    ShowNormalLook(renderers[0]);
    SetSpiderOrder(*this, -5);
    SetScrollerOrder(*this, -5);
  }
}

// What carries or holds it.
void Bubble::BringFiguresToFront() {
  SetScrollerOrder(*this, 5);
  SetSpiderOrder(*this, 5);
}

void Bubble::ShowNormalLook(const Ref<SpriteRenderer>& renderer) {
  // Keeps the index within 0 to 5; colour 7 keeps the sprite it has.
  if (ID < 1 || ID > 6) return;
  const auto holder = BubbleHolder::Instance();
  const auto color = static_cast<size_t>(ID - 1);
  // A key (7) gets the normal sprite and a plus shot (2) the blank one, while a collectible with a
  // blank bubble keeps its own picture.
  if (special == BubbleSpecialIds::GOAL_ITEM && rottenBall) {
    renderer->sprite = holder->RottenBubbleSprites[color];
  } else if (!ShowsBlankBubble(*this)) {
    renderer->sprite = holder->normalBubbleSprites[color];
  } else if (!isCollectible) {
    renderer->sprite = holder->BlankBubbleSprites[color];
  }
}
