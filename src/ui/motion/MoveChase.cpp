/*
 * Closes the gap to a moving target by a growing share each frame, and calls back once the time is
 * up.
 */
#include "ui/motion/MoveChase.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(MoveChase, Component) {}

void MoveChase::Chase(Ref<GameObject> destination, float totalTime, Action<> onComplete) {
  StartTask(GoAfter(destination, totalTime, std::move(onComplete)));
}

Task<> MoveChase::GoAfter(Ref<GameObject> destination, float totalTime, Action<> onComplete) {
  const double arrival = Time::Real() + totalTime;
  double last = Time::Real();
  float share = 0;
  while (share <= 1) {
    co_await NextFrame();
    const double now = Time::Real(), left = arrival - now;
    // The share is of the gap still open: a frame of 0.1 s with 0.4 s left covers a quarter of it.
    // The 2 also ends the loop.
    share = left > 0 ? static_cast<float>((now - last) / left) : 2;  // too late is at the destination, too
    const Vector3 at = Lerp(gameObject->Position(), destination->Position(), share);
    gameObject->SetPosition({at.x, at.y, 0});
    last = now;
  }
  onComplete();
}
