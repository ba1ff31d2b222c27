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
  int IdleCount() const { return bubblePool.Count(); }

 private:
  Ref<Bubble> Make();

  static constexpr int maxIdle = 10000;
  List<Ref<Bubble>> bubblePool;  // the last one returned is the first one out
};
