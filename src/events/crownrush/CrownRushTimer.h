#pragma once

#include "core/QivUpdateManager.h"

class UnicodeManualText;

// The event's button on the map, with the time that is left. It opens the popups of the key rush and the crown rush.
class CrownRushTimer : public QivUpdater {
 public:
  static void Describe(Members<CrownRushTimer>& members);

  static constexpr const char* CROWNRUSH_UI = "CrownrushInfoPopup[off]";
  static constexpr const char* LIVEEVENT_UI = "LiveEventsPopUpUI[Off]";

  Ref<GameObject> parent;  // of the two popups
  Ref<UnicodeManualText> CrownRushTimerText;
  Ref<GameObject> Content;
  Ref<GameObject> crownRush, liveEvent;  // the popups, once they were open

  void OnCrownRushInfoClick();
  void ShowCrownRushUI() { Show(crownRush, CROWNRUSH_UI); }
  void ShowLiveEventUI() { Show(liveEvent, LIVEEVENT_UI); }

 protected:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnEnabled() override;
  void QivUpdate() override;

 private:
  void Show(Ref<GameObject>& popup, const std::string& name);
};
