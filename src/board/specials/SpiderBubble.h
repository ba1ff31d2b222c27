#pragma once

#include "engine/world/Component.h"

class Bubble;
class Renderer;
class SkeletonView;
class TweenMeNonUI;

// The spider that sits on a bubble and holds it.
class SpiderBubble : public Component {
 public:
  static void Describe(Members<SpiderBubble>& members);

  Ref<GameObject> web;
  int holdingBubbleID = 0;
  bool IsSpiderMoved = false;
  Ref<GameObject> spiderTransform;
  Ref<Bubble> holdingBubble;
  Ref<Renderer> thisRenderer;
  Ref<GameObject> spiderParent;
  Ref<SkeletonView> animation;
  Ref<TweenMeNonUI> webTweener;

  // Nothing in the game calls this yet.
  void MoveSpiderBubbleTo(Vector3 targetPos, float time);
};
