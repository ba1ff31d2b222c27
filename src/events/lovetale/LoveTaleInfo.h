#pragma once

#include "events/timed/TimedEventButton.h"

class PlaneTweener;
class QivText;

// Tells what the love tale is about and how long it goes on, and leads from the world map to its own.
class LoveTaleInfo : public Component {
 public:
  static void Describe(Members<LoveTaleInfo>& members);

  Ref<PlaneTweener> tweener;
  Ref<GameObject> goButton;
  Ref<QivText> timerText;

  void HidePopup();
  void LaunchLoveTale();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnTimerUpdate(const std::string& timeLeft);
  void OnTimerEnd();
};

// Its banner on the world map.
class LoveTaleEventOverlay : public TimedEventButton {
 public:
  static void Describe(Members<LoveTaleEventOverlay>& members);

  void OnEventInfoClick();
  void LaunchLoveTale();

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  int FirstLevel() const override;
  void Open() override { OnEventInfoClick(); }
};
