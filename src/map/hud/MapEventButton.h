#pragma once

#include "core/QivUpdateManager.h"
#include "map/hud/CancelAutoPlayButton.h"

enum class EventButtonType { Left, Right };

// A button for an event, a pass or an offer in one of the two columns of the map. Derived classes call the base first.
class MapEventButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<MapEventButton>& members);

  EventButtonType eventButtonType = EventButtonType::Left;  // the handler sees where it stands
  bool canShowBeforeUnlock = false;                         // greyed out
  int UnlockLevel = 0;

  void SetUnlockLevel(int level) { UnlockLevel = level; }
  bool CanShowBeforeUnlock() const { return canShowBeforeUnlock; }
  EventButtonType GetEventVButtonType() const { return eventButtonType; }

  // Once a second while the button is shown.
  virtual void QivUpdate() {}
  // Reads the state of its event anew.
  virtual void Refresh() {}

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  struct Seat final : IUpdate {
    explicit Seat(MapEventButton& owner) : owner(owner) {}
    void QivUpdate() override;
    Component* Owner() override { return &owner; }
    MapEventButton& owner;
  };

  Seat seat{*this};
  std::optional<int> updaterId;
};
