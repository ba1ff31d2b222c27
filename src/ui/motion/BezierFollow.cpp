/*
 * Moves an object along its routes in one task, a step each frame, then sets routeToGo back to 0
 * and calls back once.
 */
#include "ui/motion/BezierFollow.h"

#include "engine/base/Easing.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(BezierPoint, Component) { FIELDS(controlPoints); }

COMPONENT(BezierFollow, Component) { FIELDS(routes, routeToGo, speedModifier); }

void BezierFollow::StartMove(Action<> onReached) {
  OnCoinReachedToBank = std::move(onReached);
  StartTask(GoByTheRoute());
}

Task<> BezierFollow::GoByTheRoute() {
  do {
    Vector2 at[4];
    // The points are read once per route, so moving them during the flight has no effect until the
    // next pass.
    for (int i = 0; i < 4; i++) at[i] = Vector2(routes[routeToGo]->Child(i)->Position());
    for (float tParam = 0; tParam < 1;) {
      tParam += Time::Delta() * speedModifier;
      gameObject->SetPosition(Bezier(at[0], at[1], at[2], at[3], tParam));
      co_await EndOfFrame();
    }
    routeToGo++;
  } while (routeToGo < routes.Count());
  routeToGo = 0;
  OnCoinReachedToBank();
}
