#include "monetization/videos/GiftOverlay.h"

#include "rewards/GiftBox.h"

COMPONENT(GiftOverlay, Component) { FIELDS(giftBoxParent, giftBox); }

void GiftOverlay::Show(const Ref<Sprite>& reward, const Action<>& callback) {
  giftBox->R();
  giftBoxParent->SetActive(true);
  giftBox->AutoGiftBox(2, reward, Closing(callback));
}

void GiftOverlay::Show(const Action<>& callback) {
  giftBoxParent->SetActive(true);
  giftBox->AutoGiftBox(Closing(callback));
}

Action<> GiftOverlay::Closing(const Action<>& callback) {
  return [layer = giftBoxParent, callback] {
    callback();
    layer->SetActive(false);
  };
}

Vector3 GiftOverlay::GiftPosition() const { return giftBox->gameObject->Position(); }
