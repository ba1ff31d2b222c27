#include "board/bubbles/BubbleHolder.h"

#include "engine/picture/SpriteRenderer.h"

COMPONENT(BubbleHolder, Component) {
  members("normalBubbleSprites", &BubbleHolder::normalBubbleSprites);
  members("spineSkinNames", &BubbleHolder::spineSkinNames);
  members("BlankBubbleSprites", &BubbleHolder::BlankBubbleSprites);
  members("BubbleHighlightSprites", &BubbleHolder::BubbleHighlightSprites);
  members("RottenBubbleSprites", &BubbleHolder::RottenBubbleSprites);
  members("EventBubbleSprites", &BubbleHolder::EventBubbleSprites);
  members("JamBubbleSprites", &BubbleHolder::JamBubbleSprites);
  members("CupcakeBubbleSprites", &BubbleHolder::CupcakeBubbleSprites);
  members("BurgerBubbleSprites", &BubbleHolder::BurgerBubbleSprites);
  members("BACKLIGHT_COLOR", &BubbleHolder::BACKLIGHT_COLOR);
}

COMPONENT(RewardBubble, Component) {
  members("bubbleSpriteRenderer", &RewardBubble::bubbleSpriteRenderer);
  members("itemSpriteRenderer", &RewardBubble::itemSpriteRenderer);
}

void RewardBubble::SetSprites(Ref<Sprite> bubbleSprite, Ref<Sprite> itemSprite) {
  bubbleSpriteRenderer->sprite = bubbleSprite;
  itemSpriteRenderer->sprite = itemSprite;
}
