/*
 * Lifts its canvas to a sorting layer and order of its own while GiftUI reports that gifts are
 * being given. It can also hold back the top UI and claim the place where gems fly to. Both are
 * shared settings in GiftUI, so they last only while this is enabled.
 */
#include "rewards/AdjustLayerOnGifting.h"

#include "engine/ui/Canvas.h"
#include "rewards/GiftUI.h"

COMPONENT(AdjustLayerOnGifting, Component) {
  FIELDS(sortingLayerName, sortingOrder, disableTopUIShow, setAsGiftCoinDestination, specifiedDestination);
}

void AdjustLayerOnGifting::OnCreated() { canvas = gameObject->Get<Canvas>(); }

void AdjustLayerOnGifting::OnEnabled() {
  const Ref<GiftUI> gifts = GiftUI::Instance();
  gifts->OnGiftingAction.AddOnce(this, &AdjustLayerOnGifting::GiftAction);
  if (disableTopUIShow) gifts->DisableTopUIShow = true;
  if (!setAsGiftCoinDestination) return;
  // Kept for OnDisabled to put back. Where several of these overlap, the last one enabled has to
  // be disabled first for the first destination to return.
  originalCoinDestination = gifts->gemDestination;
  gifts->gemDestination = specifiedDestination ? specifiedDestination : Ref<GameObject>(gameObject);
}

void AdjustLayerOnGifting::OnDisabled() {
  if (!GiftUI::HasInstance()) return;
  const Ref<GiftUI> gifts = GiftUI::Instance();
  gifts->OnGiftingAction.Remove(this, &AdjustLayerOnGifting::GiftAction);
  if (disableTopUIShow) gifts->DisableTopUIShow = false;
  if (setAsGiftCoinDestination) gifts->gemDestination = originalCoinDestination;
}

void AdjustLayerOnGifting::GiftAction(bool giving) {
  canvas->overrideSorting = giving;
  if (!giving) return;
  canvas->sortingLayer = sortingLayerName;
  canvas->order = sortingOrder;
}
