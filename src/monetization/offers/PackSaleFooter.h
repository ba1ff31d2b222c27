#pragma once

#include "core/QivUpdateManager.h"
#include "engine/world/WidgetEvent.h"

class QivText;
class TweenMe;

// Counts down how long an offer pack is a special deal. All pack dialogs share one countdown, which goes on while none
// is open; when it is over, the next dialog begins another.
class PackSaleFooter : public QivUpdater {
 public:
  static void Describe(Members<PackSaleFooter>& members);
  PackSaleFooter();

  static constexpr int MIN_MINS = 3, MAX_MINS = 10;

  Ref<QivText> saleText;
  Ref<TweenMe> tweenMe;
  WidgetEvent<> onDurationComplete;

  // Goes on with the countdown, or begins a new one.
  void StartCounter();
  void StartCounter(float seconds);
  static float Duration();

 protected:
  void OnStarted() override { StartCounter(); }
  void OnDisabled() override;
  void QivUpdate() override;

 private:
  static float Elapsed();

  static inline Static<float> startTime, duration;  // seconds since the game began
  bool isRunning = false;
};
