#pragma once

#include "services/RatingPrompt.h"
#include "services/StandIn.h"

// A player who was asked once is not asked again. In a window the dialog really opens.
class LocalRatingPrompt : public RatingPrompt, public StandIn {
 public:
  LocalRatingPrompt();
  bool IsDue() override { return !answer.given; }
  bool OpenDialog() override;
  void OpenStorePage() override;

  bool hasDialog = true;

 private:
  struct Answer {
    static void Describe(Members<Answer>& members);
    bool given = false;
  };
  void Asked();

  Answer answer;
};
