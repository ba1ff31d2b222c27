/*
 * Declares the map buttons that fit TimedEventButton to one offer each: they override whether the
 * offer is live, how long it has left and what it opens.
 */
#pragma once

#include "events/timed/TimedEventButton.h"

// It counts down until the supplies are bought, and stays until all are claimed.
class AdventureSuppliesMapButton : public TimedEventButton {
 public:
  static void Describe(Members<AdventureSuppliesMapButton>& members);

  // Hides the timer's parent once the supplies are bought.
  void ShowBtn() override;

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};

class RoyalPackMapButton : public TimedEventButton {
 public:
  static void Describe(Members<RoyalPackMapButton>& members);

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};

// Of the three-in-one offer.
class WelcomePackMapButton : public TimedEventButton {
 public:
  static void Describe(Members<WelcomePackMapButton>& members);

  // Calls ShowBtn on each update once network time is in or the device is offline.
  void QivUpdate() override;

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
  void OnCreated() override;
  void OnDestroyed() override;
};
