#pragma once

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class FreeGiftUI;

// The button under the opened boxes: a video earns a second choice.
class DoubleUpGift : public Component {
 public:
  static void Describe(Members<DoubleUpGift>& members);

  Ref<FreeGiftUI> freeGiftUI;

  void OnClick();

 private:
  void GiveSecondChoice(const OwedGifts::Prize&);
};
