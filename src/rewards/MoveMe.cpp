/*
 * Runs a flight as a chain of tweens, each starting the next when it completes. SetupItem fades
 * the item in, a stop at a secondary point may follow, MoveItemToDestination grows it to full size
 * and waits, Fly takes it along a curve, and Arrive runs the award and destroys the object. The
 * award is kept in toAward meanwhile. The tweens are all tied to the game object, so disabling it
 * breaks the chain and the award does not run.
 */
#include "rewards/MoveMe.h"

#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "ui/texts/QivText.h"

COMPONENT(MoveMe, Component) {
  FIELDS(destination, maxSize, minSize, delay, travelTime, counter, infinitySymbol, toSpawn, isPremium, normalFlare,
         premiumFlare, moveType, containWings, multiplierManipu, showTime, autoShow);
}

void MoveMe::OnCreated() {
  group = gameObject->Get<CanvasGroup>();
  if (containWings) wings = gameObject->Child(0);
  ShowWings(false);
  gameObject->SetLocalScale(minSize);
  if (normalFlare && premiumFlare) (isPremium ? premiumFlare : normalFlare)->SetActive(true);
}

void MoveMe::OnEnabled() {
  if (autoShow) Show(0);
}

void MoveMe::OnDisabled() { Tween::Cancel(gameObject); }

void MoveMe::ShowWings(bool show) {
  if (wings) wings->SetActive(show);
}

void MoveMe::Show(int count, Action<> award, bool unscaledTime) {
  // The empty label for a count of 1 also makes SetupItem switch infinitySymbol on, if the item
  // has one. A count of 0 is written as 0.
  Show(count == 1 ? "" : std::to_string(count), std::move(award), unscaledTime);
}

void MoveMe::Show(const std::string& countStr, Action<> award, bool unscaledTime) {
  SetupItem(countStr, std::move(award), unscaledTime, [this, unscaledTime] { MoveItemToDestination(unscaledTime); });
}

void MoveMe::Show(const std::string& countStr, Vector3 secondaryPoint, float secondDuration, Action<> onReachSecond,
                  Action<> award, bool unscaledTime) {
  const Action<> goOn = [this, onReachSecond, unscaledTime] {
    onReachSecond();
    MoveItemToDestination(unscaledTime);
  };
  SetupItem(countStr, std::move(award), unscaledTime, [this, secondaryPoint, secondDuration, unscaledTime, goOn] {
    MoveItemToSecondaryPoint(secondaryPoint, secondDuration, unscaledTime, goOn);
  });
}

void MoveMe::SetupItem(const std::string& countStr, Action<> award, bool unscaledTime, Action<> then) {
  gameObject->SetActive(true);
  toAward = std::move(award);
  if (counter) counter->Set(countStr);
  if (infinitySymbol) infinitySymbol->SetActive(countStr.empty());
  group->alpha = 0;
  ShowWings(true);
  Tween::Value(
      0, 1, showTime, [this](float alpha) { group->alpha = alpha; }, gameObject)
      .RealTime(unscaledTime)
      .OnComplete(std::move(then));
}

void MoveMe::MoveItemToSecondaryPoint(Vector3 point, float duration, bool unscaledTime, Action<> then, Easing ease) {
  constexpr float share = 0.85f;  // of its full size, to which it bounces from there
  // With the default maxSize of 150 the item reaches 127.5 here, which leaves
  // MoveItemToDestination the last 22.5 to grow with a bounce.
  Tween::Scale(gameObject, Vector3::One() * maxSize * share, duration).Ease(ease).RealTime(unscaledTime);
  Tween::Move(gameObject, point, duration).Ease(ease).RealTime(unscaledTime).OnComplete(std::move(then));
}

void MoveMe::MoveItemToDestination(bool unscaledTime) {
  Tween::Scale(gameObject, Vector3::One() * maxSize, 0.3f)
      .Ease(Easing::OutBack)
      .RealTime(unscaledTime)
      .OnComplete([this, unscaledTime] {
        ShowWings(true);
        Tween::Call(
            delay, [this, unscaledTime] { Fly(unscaledTime); }, gameObject)
            .RealTime(unscaledTime);
      });
}

void MoveMe::Fly(bool unscaledTime) {
  Tween::Scale(gameObject, Vector3::One() * minSize, travelTime).RealTime(unscaledTime);
  // Without a destination the item only shrinks where it is. Arrive is not scheduled, so the award
  // stays in toAward.
  if (!destination) return;
  // Both positions are read once, so a destination that moves during the flight is not followed.
  const Vector3 from = gameObject->Position(), to = destination->Position();
  // Up to the left it swings out beyond the target on the left, everywhere else on the right.
  const float side = to.x <= from.x && to.y > from.y ? -multiplierManipu : multiplierManipu;
  // The first point pulls the curve sideways, the other two hold its end on the target. With
  // multiplierManipu 1, a flight from (0, 0) to (-3, 5) is pulled towards (-4, 5), and one to (3,
  // 5) towards (4, 5).
  Tween::MoveAlong(gameObject, to + Vector3(side, 0, 0), to, to, travelTime)
      .Ease(moveType)
      .RealTime(unscaledTime)
      .OnComplete([this] { Arrive(); });
}

void MoveMe::Arrive() {
  // toAward is emptied before the award runs, so an award that leads back here cannot run a second
  // time.
  std::exchange(toAward, {})();
  if (toSpawn) GameObject::Copy(*toSpawn, gameObject->Position(), Quaternion())->Destroy(3);
  gameObject->Destroy();
}
