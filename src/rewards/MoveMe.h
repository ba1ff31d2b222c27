#pragma once

#include <optional>

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class CanvasGroup;
class QivText;

// Something won, on its way: it fades in, grows, flies to the counter that it adds to, and only then is booked. One
// that is hidden on the way never arrives. Templates are inactive, about one unit wide, and have a CanvasGroup.
class MoveMe : public Component {
 public:
  static void Describe(Members<MoveMe>& members);

  Ref<GameObject> destination;
  float maxSize = 150, minSize = 40;  // how far it grows, and its size at both ends
  float delay = 0;                    // at full size
  float travelTime = 0;
  Ref<QivText> counter;
  Ref<GameObject> infinitySymbol;  // in place of no number
  Ref<GameObject> toSpawn;         // an effect where it arrives
  bool isPremium = false;
  Ref<GameObject> normalFlare, premiumFlare;
  Easing moveType = Easing::Linear;
  bool containWings = true;  // its first child, hidden until the item shows itself
  float multiplierManipu = 1;
  float showTime = 0.5f;
  bool autoShow = false;

  // The label of a single thing is empty.
  void Show(int count, Action<> award = {}, bool unscaledTime = false);
  void Show(const std::string& countStr, Action<> award = {}, bool unscaledTime = false);
  // By way of another point.
  void Show(const std::string& countStr, Vector3 secondaryPoint, float secondDuration, Action<> onReachSecond = {},
            Action<> award = {}, bool unscaledTime = false);

  // The steps of which a flight is made.
  void SetupItem(const std::string& countStr, Action<> award, bool unscaledTime, Action<> then);
  void MoveItemToSecondaryPoint(Vector3 point, float duration, bool unscaledTime, Action<> then,
                                Easing ease = Easing::Linear);
  void MoveItemToDestination(bool unscaledTime);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  void ShowWings(bool show);
  void Fly(bool unscaledTime);
  void Arrive();

  Ref<CanvasGroup> group;
  Ref<GameObject> wings;
  Action<> toAward;
};
