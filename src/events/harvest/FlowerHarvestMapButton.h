/*
 * Supplies the shared timed button with the harvest's own state, remaining time, unlock level and
 * tap action.
 */
#pragma once

#include "events/timed/TimedEventButton.h"

// The harvest's button on the map.
class FlowerHarvestMapButton : public TimedEventButton {
 public:
  static void Describe(Members<FlowerHarvestMapButton>& members);

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  int FirstLevel() const override;
  void Open() override;
};
