#pragma once

#include "engine/world/Component.h"

// The pages of the tab bar side by side on a strip that slides. Only the one that shows is active.
class PageController : public Component {
 public:
  static void Describe(Members<PageController>& members);

  List<Ref<GameObject>> pages;  // by tab
  Ref<GameObject> scroller;     // the strip
  float pageWidth = 0;          // below 0: the strip moves to the left
  float tweenTime = 0.25f;

  void InitilizePages();
  void AdjustPages();
  void ChangePage(int pageNumber);
  // Fills the first page.
  void AddShop(const Ref<GameObject>& shop);
  void SetTweenTime(float seconds) { tweenTime = seconds; }
};
