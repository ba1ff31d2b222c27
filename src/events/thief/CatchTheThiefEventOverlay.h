/*
 * Answers the questions of the general timed event button, whether it is live and how long, from
 * the thief's controller, and opens his info popup.
 */
#pragma once

#include "events/timed/TimedEventButton.h"

// The button of a running chase on the map.
class CatchTheThiefEventOverlay : public TimedEventButton {
 public:
  static void Describe(Members<CatchTheThiefEventOverlay>& members);

  void OnEventInfoClick();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnCatchTheThiefEventStart() { ShowBtn(); }
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override { OnEventInfoClick(); }
};
