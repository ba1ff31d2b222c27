/*
 * Both ways of asking for a rating end in Asked, which writes the answer down before anything is
 * shown; the constructor recalls it, so IsDue stays false after a restart. Which stars are picked
 * changes nothing.
 */
#include "services/LocalRatingPrompt.h"

#include "engine/app/App.h"
#include "engine/ui/Cover.h"

STAND_IN(RatingPrompt, LocalRatingPrompt);

void LocalRatingPrompt::Answer::Describe(Members<Answer>& members) { members("given", &Answer::given); }

LocalRatingPrompt::LocalRatingPrompt() : StandIn("RatingPrompt") { Recall(answer); }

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
  answer.given = true;
  Remember(answer);
  if (!App::HasWindow()) return;
  Cover::Show({"Rate the game", "How do you like it?", {"1 star", "3 stars", "5 stars"}}, [](int) {});
}
