/*
 * Registers the fields of the level's picture lists and of the reward bubble, whose two renderers
 * must both be set before SetSprites gives them new pictures.
 */
#include "board/bubbles/BubbleHolder.h"

#include "engine/picture/SpriteRenderer.h"

COMPONENT(BubbleHolder, Component) {
  FIELDS(normalBubbleSprites, spineSkinNames, BlankBubbleSprites, BubbleHighlightSprites, RottenBubbleSprites,
         EventBubbleSprites, JamBubbleSprites, CupcakeBubbleSprites, BurgerBubbleSprites, BACKLIGHT_COLOR);
}

COMPONENT(RewardBubble, Component) { FIELDS(bubbleSpriteRenderer, itemSpriteRenderer); }

void RewardBubble::SetSprites(Ref<Sprite> bubbleSprite, Ref<Sprite> itemSprite) {
  bubbleSpriteRenderer->sprite = bubbleSprite;
  itemSpriteRenderer->sprite = itemSprite;
}
