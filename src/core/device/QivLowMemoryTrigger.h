#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

// Remembers when the device last warned that its memory is short.
class QivLowMemoryTrigger : public QivSingleton<QivLowMemoryTrigger> {
 public:
  static inline Static<Event<>> OnLowMemoryEvent;

  // Since the last warning; -1 when there was none in this run.
  double GetGapSeconds() const;
  // There was a warning, more than so many seconds ago.
  bool IsLowMemory(float seconds) const;
  static bool IsLowEndDevice();
  static DateTime GetNowTime() { return DateTime::UtcNow(); }

  void Init() override;
  void OnLowMemory();

 private:
  void OnDestroyed() override;

  static constexpr float REPORT_GAP = 600;
  static constexpr int LOW_END_MEGABYTES = 1536;

  DateTime timeLowMemory;
};
