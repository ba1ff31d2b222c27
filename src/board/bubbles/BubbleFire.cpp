/*
 * Sets bubbles alight or lets a snake eat them. SetFire and SetSnake start a task that first
 * writes dieDelay, which KillUpdate later takes as the least time before the burst, and then plays
 * its effect on the bubble. Both tasks call KillSpecial themselves and treat goal items
 * differently, since those must stay visible until they are collected.
 */
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "engine/animation/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/effects/ShakeEffect.h"

// Fireballs and snakes consume a bubble in their own time, before the board pops it.

bool Bubble::IsInvulnerable() const {
  return ID == BubbleIds::CIRCULAR_LEVEL_CENTER || ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT ||
         ID == BubbleIds::BIG_BIRD_BUBBLE_CHILD;
}

void Bubble::SetFire(int touchNum) {
  if (!IsInvulnerable()) StartTask(FireEff(touchNum));
}

void Bubble::SetSnake(int touchNum, int len) { StartTask(SnakeEff(touchNum, len)); }

void Bubble::SetParachuteBomb() { StartTask(SnakeEff(0)); }

// What an item in a collected fruit looks like stays to be seen through the flames.
void Bubble::ShowThroughFlames(bool burning) {
  // ShowingPart must be set; FireEff calls this only when it is.
  if (const auto picture = ShowingPart->GetBelow<SpriteRenderer>(Search::InactiveToo)) {
    picture->color = burning ? Color(1, 1, 1, 0.2f) : Color::White();
  }
  if (ShowingPart->ChildCount() == 0 || ShowingPart->Child(0)->ChildCount() == 0) return;
  ShowingPart->Child(0)->Child(0)->SetActive(!burning);
}

Task<> Bubble::FireEff(int count) {
  const float order = static_cast<float>(count);
  // With a count of 4 the burst is held back for 2.325 seconds, while the flame below starts to go
  // out after 0.855.
  dieDelay = order * 0.025f + 2.225f;
  gameObject->SetLocalPosition(gameObject->LocalPosition() + Vector3::Forward() * (order / 10 - 3));
  const bool staysVisible = IsSpecialMode() && ShowingPart;
  if (staysVisible) {
    ShowThroughFlames(true);
  } else {
    // This comes before the flame is copied in, so the flame is the one child left showing.
    for (GameObject* child : gameObject->Children()) child->SetActive(false);
  }
  const Ref<GameObject> flame = GameObject::Copy(*fireballPowerupEffect, gameObject);
  flame->SetLocalPosition({});
  flame->SetLocalScale(1.4f);
  isMarkedOnFire = true;
  KillSpecial();

  co_await Seconds(order * 0.025f + 0.755f);
  if (staysVisible) ShowThroughFlames(false);  // as they shrink
  if (const auto animator = flame->Get<Animator>()) animator->SetTrigger("Destroy");
  // The life is kept because the bubble may be back in use when this runs; the flame is then left
  // alone and only the sound plays.
  const auto burnOut = [self = Ref<Bubble>(this), begun = life, flame, staysVisible] {
    if (staysVisible && self->life == begun) flame->SetActive(false);
    GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::bubbleBurst, 0.25f);
  };
  // No owner object is given, so EndLife, which cancels the tweens of the game object, does not
  // silence it. OnDestroyed cancels it by this number.
  tweenId = Tween::Call(1.5f, burnOut).Id();  // heard when the bubble is gone
}

// Faint is what shots already fly through, although its turn comes later.
void Bubble::SetFaint(bool faint) {
  constexpr float seconds = 0.3f;
  for (const auto& picture : gameObject->GetAllBelow<Renderer>()) {
    const auto fade = [picture](float alpha) { picture->color.a = alpha; };
    // Fading starts from the present alpha and leaves the tint alone, so it can be turned back
    // halfway.
    Tween::Value(picture->color.a, faint ? 0.25f : 1, seconds, fade, picture->gameObject);
  }
}

Task<> Bubble::SnakeEff(int touchNum, int /*len*/) {
  if (!IsSpecialMode()) SetFaint(true);  // a goal item is still to be collected
  const float wait = static_cast<float>(touchNum) * SNAKE_MOVE_DELAY;
  const float untilDeath = wait + SNAKE_ANIM_DELAY;
  // For touchNum 2 the wait is 0.624 seconds, untilDeath 1.824 and dieDelay 2.124.
  dieDelay = untilDeath + SNAKE_DIE_DELAY;
  co_await Seconds(wait);

  const Ref<GameObject> snake = GameObject::Copy(*snakePowerupEffect, gameObject);
  ShowingPower = snake;
  snake->SetLocalPosition({0, 0, -1});
  snake->SetLocalScale({positionY % 2 == 0 ? -1.0f : 1.0f, 1, 1});
  co_await Seconds(2.5);

  if (IsSpecialMode()) {
    snake->SetActive(false);
  } else {
    for (GameObject* child : gameObject->Children()) child->SetActive(child == snake.Get());
  }
  isSnakeInactive = false;
  KillSpecial();
  co_await Seconds(untilDeath);
}

Task<> Bubble::ShakeBubble(float mag, float time) {
  const Vector3 rest = gameObject->Position();
  for (; time > 0; time -= Time::Delta()) {
    // Each offset is taken from the resting place, not from the last position, so the shaking does
    // not drift.
    gameObject->SetPosition(rest + RandomInSphere() * mag);
    co_await NextFrame();
  }
  gameObject->SetPosition(rest);
}
