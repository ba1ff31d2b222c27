#pragma once

#include "engine/culture/DateTime.h"
#include "services/StandIn.h"
#include "services/rating/RatingPrompt.h"

// A player who was sent to the store counts as one who has rated, until the game says otherwise. In a window the dialog
// really opens.
class LocalRatingPrompt : public RatingPrompt, public StandIn {
 public:
  static constexpr int DAYS_BETWEEN = 3;  // of use, also before the first prompt

  LocalRatingPrompt();
  int DaysOfUse() override;
  bool IsDue() override { return !kept.given && DaysOfUse() >= kept.remindOnDay; }
  bool IsRated() override { return kept.given; }
  void SetRated(bool rated) override;
  void RemindLater() override;
  bool OpenDialog() override;
  void OpenStorePage() override;

  bool hasDialog = true;

 private:
  struct Kept {
    static void Describe(Members<Kept>& members);
    bool given = false;
    int days = 0;
    DateTime lastDay;
    int remindOnDay = DAYS_BETWEEN;
  };
  void Asked();

  Kept kept;
};
