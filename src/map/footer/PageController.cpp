/*
 * Lays the pages side by side and slides their strip to the one asked for. InitilizePages must run
 * first, as it measures the width the rest relies on.
 */
#include "map/footer/PageController.h"

#include "engine/world/Tween.h"

COMPONENT(PageController, Component) { FIELDS(pages, scroller); }

void PageController::InitilizePages() {
  // With a central pivot and a left edge at -540 this gives -1080: page 2 is offset to 2160, and
  // the strip slides to -2160 to show it.
  pageWidth = 2 * pages[0]->OwnRect().x;
  AdjustPages();
}

void PageController::AdjustPages() {
  for (int i = 1; i < pages.Count(); i++) {
    const Vector2 offset{static_cast<float>(i) * -pageWidth, 0};
    pages[i]->SetOffsetMin(offset);
    pages[i]->SetOffsetMax(offset);
  }
}

void PageController::ChangePage(int pageNumber) {
  const Ref<GameObject> target = pages[pageNumber];
  target->SetActive(true);
  // The page that is left stays active until the slide ends, so it is still seen on its way out.
  const auto hideOthers = [this, target] {
    for (const Ref<GameObject>& page : pages) {
      if (page != target) page->SetActive(false);
    }
  };
  Tween::Cancel(scroller.Get());
  Tween::MoveAnchored(scroller.Get(), {pageWidth * static_cast<float>(pageNumber), 0}, tweenTime)
      .OnComplete(hideOthers);
}

void PageController::AddShop(const Ref<GameObject>& shop) {
  shop->SetParent(pages[0].Get(), Keep::Local);
  shop->SetLocalScale(1);
  shop->StretchToParent();
}
