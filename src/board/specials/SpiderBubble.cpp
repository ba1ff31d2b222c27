/*
 * Starts a tween of the spider's object to a given place and sets `IsSpiderMoved` at once, not on
 * arrival.
 */
#include "board/specials/SpiderBubble.h"

#include "board/bubbles/Bubble.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"
#include "ui/panels/TweenMeNonUI.h"

COMPONENT(SpiderBubble, Component) { FIELDS(web, thisRenderer, animation, webTweener); }

void SpiderBubble::MoveSpiderBubbleTo(Vector3 targetPos, float time) {
  Tween::Move(gameObject, targetPos, time);
  IsSpiderMoved = true;
}
