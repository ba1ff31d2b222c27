/*
 * Plays the consent service with answers set by hand or given by the player. A kept answer is
 * recalled on construction; Update hands updateError to onDone, and ShowFormIfRequired ends
 * without a question or lets Answered keep the choice before onDone hears of it.
 */
#include "services/ads/LocalAdConsent.h"

#include "engine/app/App.h"
#include "engine/ui/Cover.h"

STAND_IN(AdConsent, LocalAdConsent);

void LocalAdConsent::Answer::Describe(Members<Answer>& members) {
  members("given", &Answer::given);
  members("mayPersonalize", &Answer::mayPersonalize);
}

LocalAdConsent::LocalAdConsent() : StandIn("AdConsent") { Recall(answer); }

void LocalAdConsent::Update(bool isUnderAge, Done onDone) {
  Record("Update", isUnderAge);
  Begin("Update", 0.5, [=, this] { onDone(updateError); });
}

void LocalAdConsent::ShowFormIfRequired(Done onDone) {
  Record("ShowFormIfRequired");
  // A set formError ends here too, and the answer stays as it was.
  if (CanRequestAds() || formError) return Begin("Form", 0, [=, this] { onDone(formError); });
  // Without a window nobody can press a button, so the answer counts as yes.
  if (!App::HasWindow()) return Begin("Form", 0, [=, this] { Answered(true, onDone); });
  Cover::Show({.title = "Your privacy",
               .message = "May ads be chosen for you by what you do?",
               .buttons = {"Yes", "No"},
               .mustChoose = true},
              [=, this](int button) { Answered(button == 0, onDone); });
}

void LocalAdConsent::Answered(bool mayPersonalize, const Done& onDone) {
  answer = {true, mayPersonalize};
  Remember(answer);
  onDone(std::nullopt);
}
