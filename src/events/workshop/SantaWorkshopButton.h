#pragma once

#include "events/timed/TimedEventButton.h"

class ClipPlayer;

// The workshop's button on the map. It wiggles while a present waits.
class SantaWorkshopButton : public TimedEventButton {
 public:
  static void Describe(Members<SantaWorkshopButton>& members);

  Ref<ClipPlayer> hightLiteAnimation;

  void ShowBtn() override;
  void SetUI() { ShowBtn(); }

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnTimerUpdate(const std::string& timeLeft);
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};
