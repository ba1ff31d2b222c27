#pragma once

#include "engine/world/Component.h"

class Canvas;

// Keeps a counter in sight while gifts fly, and lets their gems fly to it.
class AdjustLayerOnGifting : public Component {
 public:
  static void Describe(Members<AdjustLayerOnGifting>& members);

  std::string sortingLayerName = "UI";
  int sortingOrder = 103;
  bool disableTopUIShow = true;
  bool setAsGiftCoinDestination = true;
  Ref<GameObject> specifiedDestination;  // none is the own object

  void GiftAction(bool giving);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<GameObject> originalCoinDestination;
  Ref<Canvas> canvas;
};
