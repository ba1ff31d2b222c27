#pragma once

#include "events/timed/TimedEventButton.h"

// The endless treasure's button on the map.
class EndlessTreasureBtn : public TimedEventButton {
 public:
  static void Describe(Members<EndlessTreasureBtn>& members);

 private:
  bool IsLive() const override;
  std::optional<TimeSpan> TimeLeft() const override;
  void Open() override;
};
