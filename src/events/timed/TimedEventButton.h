#pragma once

#include "engine/culture/DateTime.h"
#include "map/hud/MapEventButton.h"

class MapEventButtonHandler;
class QivText;

// The button of an event, a pass or an offer beside the map. It stands in its column exactly while IsLive, and counts
// down. It looks for itself at each arrival and once a second, also while it is hidden; ShowBtn makes it look at once.
// Its template begins with map/EventButton and stays active.
class TimedEventButton : public MapEventButton {
 public:
  static void Describe(Members<TimedEventButton>& members);

  Ref<QivText> timerText;  // "Time/Text" unless another one is set

  virtual void ShowBtn();
  void Refresh() override;
  void QivUpdate() override { ShowBtn(); }
  void OnClick() override;

 protected:
  virtual bool IsLive() const = 0;
  // Asked only while it is live. Nothing leaves the text to the derived class.
  virtual std::optional<TimeSpan> TimeLeft() const { return std::nullopt; }
  // What a tap opens and reports.
  virtual void Open() = 0;
  // Before this level a button with canShowBeforeUnlock may show greyed out.
  virtual int FirstLevel() const { return 0; }

  void OnCreated() override;
  void OnEnabled() override;

 private:
  enum class Look { Hidden, Locked, Live };

  Look LookNow();
  void Change(Look next);
  void LookWhileHidden();
  Ref<MapEventButtonHandler> Columns() const;

  std::optional<Look> look;
};
