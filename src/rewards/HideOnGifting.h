#pragma once

#include "engine/world/Component.h"

class GiftUI;
class TweenMe;

// Hides its object while gifts fly, so that the way to their counters is free.
class HideOnGifting : public Component {
 public:
  static void Describe(Members<HideOnGifting>& members);

  float ShowDelay = 0, HideDelay = 0;

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnGifting(bool on);
  void Hide();
  void Show();

  Ref<TweenMe> panel;
  Ref<GiftUI> animator;
  bool isGifting = false;
  bool reEnable = false;  // it was visible when the first gift set off
};
