/*
 * Declares the answers TimedEventButton needs for the wager: state, time left, first level and
 * tap.
 */
#pragma once

#include "events/timed/TimedEventButton.h"

// The wager's button on the map.
class WagerEventBtn : public TimedEventButton {
 public:
  static void Describe(Members<WagerEventBtn>& members);

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  int FirstLevel() const override;
  void Open() override;
};
