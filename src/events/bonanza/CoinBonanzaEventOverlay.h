#pragma once

#include "events/timed/TimedEventButton.h"

// The bonanza's button on the map. It is the one that notices the event's end.
class CoinBonanzaEventOverlay : public TimedEventButton {
 public:
  static void Describe(Members<CoinBonanzaEventOverlay>& members);

  static constexpr const char* COIN_BONANZA = "CoinBonanza";
  static inline Static<Event<>> onTimerComplete;

  static bool IsUnlocked();
  void ShowBtn() override;
  void OnButtonClick();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  int FirstLevel() const override;
  void Open() override { OnButtonClick(); }
};
