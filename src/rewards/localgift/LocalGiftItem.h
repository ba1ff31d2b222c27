#pragma once

#include "engine/world/Component.h"

class ClipPlayer;
class Image;

// A small sign that the free gift is ready. The gift's card has taken its place, so it hides whenever it is shown.
class LocalGiftItem : public Component {
 public:
  static void Describe(Members<LocalGiftItem>& members);

  Ref<Image> image, fallbackIcon;  // while it is ready, and else
  Ref<ClipPlayer> animation;
  bool isGiftReady = false;

 private:
  void OnEnabled() override;
};
