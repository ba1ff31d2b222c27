#pragma once

#include "core/QivSingleton.h"

class GiftBox;
class PlaneTweener;
class Sprite;

// A gift box over the whole screen that opens by itself to show what a video has paid.
class GiftOverlay : public QivSingletonScene<GiftOverlay> {
 public:
  static void Describe(Members<GiftOverlay>& members);

  Ref<PlaneTweener> giftBoxParent;  // active only while the box opens
  Ref<GiftBox> giftBox;

  // The overlay closes when the callback has returned.
  void Show(const Ref<Sprite>& reward, const Action<>& callback);
  void Show(const Action<>& callback);
  // Where the reward sets off to its counter, in the world.
  Vector3 GiftPosition() const;

 private:
  Action<> Closing(const Action<>& callback);
};
