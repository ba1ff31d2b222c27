#pragma once

#include "engine/picture/Graphic.h"

// A scroller's bubble is drawn between its two layers.
class HorizontalScroller : public Component {
 public:
  static void Describe(Members<HorizontalScroller>& members);

  Ref<Renderer> top;
  Ref<Renderer> bottom;

  void UpdateOrder(int order);

 private:
  void OnStarted() override { UpdateOrder(5); }
};
