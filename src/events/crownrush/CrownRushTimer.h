#pragma once

#include "events/timed/TimedEventButton.h"

// The key rush's button on the map. It opens the popups of the key rush and the crown rush. Who takes no part sees it
// without the time, because only there he can change his mind.
class CrownRushTimer : public TimedEventButton {
 public:
  static void Describe(Members<CrownRushTimer>& members);

  static constexpr const char* CROWNRUSH_UI = "CrownrushInfoPopup[off]";
  static constexpr const char* LIVEEVENT_UI = "LiveEventsPopUpUI[Off]";

  Ref<GameObject> parent;                // of the two popups
  Ref<GameObject> crownRush, liveEvent;  // the popups, once they were open

  void ShowBtn() override;
  void OnCrownRushInfoClick();
  void ShowCrownRushUI() { Show(crownRush, CROWNRUSH_UI); }
  void ShowLiveEventUI() { Show(liveEvent, LIVEEVENT_UI); }

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override { OnCrownRushInfoClick(); }
  void Show(Ref<GameObject>& popup, const std::string& name);
};
