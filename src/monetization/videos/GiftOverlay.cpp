/*
 * Opens the gift box, with a given picture or without one, and closes the layer behind it
 * afterwards.
 */
#include "monetization/videos/GiftOverlay.h"

#include "rewards/GiftBox.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(GiftOverlay, Component) { FIELDS(giftBoxParent, giftBox); }

void GiftOverlay::Show(const Ref<Sprite>& reward, const Action<>& callback) {
  giftBox->R();
  giftBoxParent->Show();
  giftBox->AutoGiftBox(2, reward, Closing(callback));
}

void GiftOverlay::Show(const Action<>& callback) {
  giftBoxParent->Show();
  giftBox->AutoGiftBox(Closing(callback));
}

Action<> GiftOverlay::Closing(const Action<>& callback) {
  return [layer = giftBoxParent, callback] {
    // The callback runs first, so it can still ask for GiftPosition before the layer starts to
    // close.
    callback();
    layer->CloseDisable();
  };
}

Vector3 GiftOverlay::GiftPosition() const { return giftBox->gameObject->Position(); }
