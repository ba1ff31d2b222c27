/*
 * Sends a row of bubbles from one place to another and reports each arrival and then the end.
 * ShowEffect starts Fly as a task, which launches a bubble every min_delay seconds and then waits
 * until a shared counter has reached the number sent.
 */
#include "play/effects/BonusBubbleEffect.h"

#include "board/bubbles/BubbleHolder.h"
#include "engine/base/Random.h"
#include "engine/picture/SpriteRenderer.h"
#include "ui/motion/_TweenPosition.h"
#include "ui/toggles/ObjectStates.h"

COMPONENT(BonusBubbleEffect, Component) { FIELDS(min_delay, startPosition, endPosition, bubblePrefab, particleEffect); }

void BonusBubbleEffect::ShowEffect(bool randomColor, int count, float duration, Action<> callbackForEachCount,
                                   Action<> finalCallback) {
  StartTask(Fly(randomColor, count, duration, std::move(callbackForEachCount), std::move(finalCallback)));
}

void BonusBubbleEffect::Stop() {
  // The task stops first, or it could launch another bubble after the sweep.
  StopTasks();
  for (const auto& bubble : gameObject->GetAllBelow<SelfDestroy>(Search::InactiveToo)) bubble->gameObject->DestroyNow();
}

Task<> BonusBubbleEffect::Fly(bool randomColor, int count, float duration, Action<> onArrival, Action<> onEnd) {
  // With min_delay 0.2, a duration of 1 and 5 bubbles, each flies 0.4 seconds; the last leaves at
  // about 0.8 and lands at about 1.2.
  const float flight = min_delay + duration / static_cast<float>(count);
  const Vector3 from = startPosition->Position(), to = endPosition->Position();
  // Shared, because each bubble's tween holds its own copy of arrive.
  const auto arrived = std::make_shared<int>(0);
  const auto arrive = [this, to, arrived, onArrival] {
    ++*arrived;
    onArrival();
    GameObject::Copy(*particleEffect, to, {}, gameObject);
    onFinish.Raise();
  };
  for (int i = 0; i < count; i++) {
    const Ref<GameObject> bubble = GameObject::Copy(*bubblePrefab, from, {}, gameObject);
    // Slightly longer than the flight, so that the bubble doesn't vanish before its tween reports
    // the arrival.
    bubble->Get<SelfDestroy>()->life = flight + 0.1f;
    const int color = randomColor ? Random::Range(0, 6) : i % 5;
    bubble->GetBelow<SpriteRenderer>(Search::InactiveToo)->sprite =
        BubbleHolder::Instance()->normalBubbleSprites[static_cast<size_t>(color)];
    bubble->SetActive(true);
    bubble->Get<_TweenPosition>()->Tween({from, to}, false, flight, Action<>(arrive));
    co_await Seconds(min_delay);
  }
  co_await Until([arrived, count] { return *arrived >= count; });
  onEnd();
}
