#pragma once

#include "core/QivSingleton.h"

class Bubble;

// All bubbles of the level scene come from here and return here. Its object stands where the board stands.
class BubblePoolHandler : public QivSingletonScene<BubblePoolHandler> {
 public:
  static void Describe(Members<BubblePoolHandler>& members);

  Ref<GameObject> BubblePrefab;

  Ref<Bubble> GetBubbleFromPool();
  // One that is idle already is refused with an error.
  void ReturnBubbleToPool(Ref<Bubble> bubble);
  // Whatever they are doing: for the end of a level.
  void ReturnAll();
  int IdleCount() const { return bubblePool.Count(); }

 private:
  Ref<Bubble> Make();

  List<Ref<Bubble>> made;
  static constexpr int maxIdle = 10000;
  List<Ref<Bubble>> bubblePool;  // the last one returned is the first one out
};
