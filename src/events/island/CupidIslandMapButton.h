#pragma once

#include "events/timed/TimedEventButton.h"

// The island's button on the map. It is what notices that the event's time is over.
class CupidIslandMapButton : public TimedEventButton {
 public:
  static void Describe(Members<CupidIslandMapButton>& members);

  void Init() { ShowBtn(); }
  void ShowBtn() override;
  void OnTimerEnd();
  void OnEventInfoClick();

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};
