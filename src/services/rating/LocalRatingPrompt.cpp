/*
 * Keeps whether the player has rated, a count of days of use and the count at which to ask again.
 * IsDue and RemindLater both work with DaysOfUse, which moves the count on as it is asked;
 * OpenDialog and OpenStorePage both end in Asked.
 */
#include "services/rating/LocalRatingPrompt.h"

#include "engine/app/App.h"
#include "engine/ui/Cover.h"

STAND_IN(RatingPrompt, LocalRatingPrompt);

void LocalRatingPrompt::Kept::Describe(Members<Kept>& members) {
  members("given", &Kept::given);
  members("days", &Kept::days);
  members("lastDay", &Kept::lastDay);
  members("remindOnDay", &Kept::remindOnDay);
}

LocalRatingPrompt::LocalRatingPrompt() : StandIn("RatingPrompt") { Recall(kept); }

int LocalRatingPrompt::DaysOfUse() {
  const DateTime today = DateTime::Now().Date();
  // The first call on a new date counts it; days without a call don't count.
  if (today != kept.lastDay) {
    kept.lastDay = today;
    kept.days++;
    Remember(kept);
  }
  return kept.days;
}

void LocalRatingPrompt::SetRated(bool rated) {
  Record("SetRated", rated);
  kept.given = rated;
  Remember(kept);
}

void LocalRatingPrompt::RemindLater() {
  Record("RemindLater");
  // On day 5 of use this gives 8, so three more counted days must pass.
  kept.remindOnDay = DaysOfUse() + DAYS_BETWEEN;
  Remember(kept);
}

bool LocalRatingPrompt::OpenDialog() {
  Record("OpenDialog");
  if (!hasDialog) return false;
  Asked();
  return true;
}

void LocalRatingPrompt::OpenStorePage() {
  Record("OpenStorePage");
  Asked();
}

void LocalRatingPrompt::Asked() {
  // Set before the look for a window, so that it holds without one, too.
  kept.given = true;
  Remember(kept);
  if (!App::HasWindow()) return;
  Cover::Show({.title = "Rate the game",
               .message = "How do you like it?",
               .buttons = {"1 star", "3 stars", "5 stars"},
               .mustChoose = true},
              [](int) {});
}
