#pragma once

#include "engine/world/Component.h"
#include "map/world/TimelyEventsManager.h"

class Image;
class Text;

// Fills while the player waits for a timed bonus, and shows what belongs to it when it is ready.
class BonusFillUI : public Component {
 public:
  static void Describe(Members<BonusFillUI>& members);

  TimelyEventsManager::BonusEvents bonusEvent = TimelyEventsManager::BonusEvents::None;
  Ref<Image> image;
  Ref<Text> text;                               // the time left, or "Ready" when there is nothing else to show
  List<Ref<GameObject>> animatedObjToActivate;  // there only when it is ready

  void Refresh();

 private:
  void OnEnabled() override { Refresh(); }
  void OnFrame() override;
  void ShowWaiting(double remaining);
  void ShowReady();

  DateTime fireTime;
  bool bonusReady = false;
  float totalSeconds = 0;
};
