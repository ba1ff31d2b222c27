#pragma once

#include "engine/world/Component.h"

// The four points of one curved route, for whoever draws routes.
class BezierPoint : public Component {
 public:
  static void Describe(Members<BezierPoint>& members);
  List<Ref<GameObject>> controlPoints;
};

// Flies its object along curved routes, each given by the first four children of an object.
class BezierFollow : public Component {
 public:
  static void Describe(Members<BezierFollow>& members);

  List<Ref<GameObject>> routes;
  int routeToGo = 0;
  float speedModifier = 2;  // routes a second
  Action<> OnCoinReachedToBank;

  // Calls back at the end of the last route.
  void StartMove(Action<> onReached);

 private:
  Task<> GoByTheRoute();
};
