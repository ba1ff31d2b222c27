#pragma once

#include "core/QivSingleton.h"

class Sprite;
class SpriteRenderer;

// The level's pictures of its bubbles, by kind; the burgers' by colour.
class BubbleHolder : public QivSingletonScene<BubbleHolder> {
 public:
  static void Describe(Members<BubbleHolder>& members);

  List<Ref<Sprite>> normalBubbleSprites;
  List<std::string> spineSkinNames;
  List<Ref<Sprite>> BlankBubbleSprites;
  List<Ref<Sprite>> BubbleHighlightSprites;  // six colours, then their rotten forms
  List<Ref<Sprite>> RottenBubbleSprites;
  List<Ref<Sprite>> EventBubbleSprites;
  List<Ref<Sprite>> JamBubbleSprites;
  List<Ref<Sprite>> CupcakeBubbleSprites;
  List<Ref<Sprite>> BurgerBubbleSprites;
  Color BACKLIGHT_COLOR{0.5f, 0.5f, 0.5f, 0.9f};
};

// A bubble with a reward in it.
class RewardBubble : public Component {
 public:
  static void Describe(Members<RewardBubble>& members);

  Ref<SpriteRenderer> bubbleSpriteRenderer;
  Ref<SpriteRenderer> itemSpriteRenderer;

  void SetSprites(Ref<Sprite> bubbleSprite, Ref<Sprite> itemSprite);
};
