#pragma once

#include "engine/world/Component.h"

class Image;
class QivText;
class Sprite;
enum class LiveEvent;

// Tells about the event that runs. The player can keep out of events here.
class LiveEventPopUpUI : public Component {
 public:
  static void Describe(Members<LiveEventPopUpUI>& members);

  Ref<GameObject> Check;
  List<Ref<Sprite>> Banners;  // by LiveEvent
  Ref<Image> Banner;
  Ref<QivText> EventTitle, EventDescription;
  Ref<GameObject> RateEventUI;  // until the event is rated

  void RefreshUI();
  void Toggle();
  void Rate(int stars);

 private:
  void OnEnabled() override { RefreshUI(); }
  void SetEventImage(LiveEvent kind);
};
