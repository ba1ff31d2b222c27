#pragma once

#include "engine/base/Easing.h"
#include "engine/base/Lists.h"
#include "engine/world/Component.h"

class SpriteRenderer;

// A thing to collect that flies from its bubble to the basket, the baker, the hamster or, rotten, at the enemy. The
// whole bubble flies, so its place is free for the next one only when this calls back.
class FruitsItem : public Component {
 public:
  static void Describe(Members<FruitsItem>& members);

  Ref<GameObject> bubbleTrail;
  List<Color> shootingTrailColors;
  Ref<GameObject> pfxBurst;         // of what is rotten
  Ref<SpriteRenderer> emptyBubble;  // around a piece of a burger
  Ref<SpriteRenderer> burgerItem;
  List<float> burgerStackPos{0.05f, 0.13f, 0.21f, 0.27f, 0.35f};  // above the tray

  void Fly(bool isRotten, int colorId, Action<> onComplete);
  void AddToBurgerStack(bool isRotten, Action<> onComplete);
  float FruitsFly(Vector3 destination, float flyTime, float delay, Vector3 bend, Easing easing, const Curve* curve,
                  Action<> onComplete);

  // Nothing in the game reads this yet.
  float flyDuration = 10;

 private:
  List<Ref<GameObject>> EnemyPath() const;
  void TryFly(bool isRotten, int colorId, Action<> onComplete);
  void ShowTrail(int colorId);
  void Burst(Vector3 at);
  void StayWith(GameObject& owner, float depth, int order);
  void ReportFailedFlight(int colorId) const;
};
