#pragma once

#include <deque>

#include "core/QivUpdateManager.h"

class TweenMe;

// Gives the map the whole screen: its bars slide away while the player scrolls fast or rests a finger on it, and come
// back when it stands still.
class HideMapUIOnScroll : public QivUpdater {
 public:
  static void Describe(Members<HideMapUIOnScroll>& members);

  List<Ref<TweenMe>> HUDs;
  Ref<TweenMe> TopHUD, BottomHUD;

  // Other pages than the map go without the bars.
  void NeedMapUI(bool need);
  void ShowHUD();
  void HideHUD();
  // For animations that play on the map, whatever the player does meanwhile.
  void HideTopBottomUI();
  void ShowTopBottomUI();

 protected:
  void QivUpdate() override;

 private:
  void OnCreated() override;
  float MeasureSpeed();  // of the camera, in units a second
  bool IsLongPress();
  void ShowAll();
  void CloseAll();

  static constexpr float FRAME_TIME = 0.1f;
  static constexpr size_t MAX_QUEUE_SIZE = 4;
  static constexpr float UPPER_THRESHOLD = 23;
  static constexpr float LOWER_THRESHOLD = 1;
  static constexpr float LONG_PRESS_TIME = 0.25f;

  bool disabledForThiefAnim = false;
  std::deque<float> speedQueue;
  bool IsHUDActive = true;
  float TimeComparer = 0;  // seconds of the press that goes on
  float prevY = 0;
  bool needMapUI = true;
};
