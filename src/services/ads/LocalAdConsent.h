#pragma once

#include "services/StandIn.h"
#include "services/ads/AdConsent.h"

// Of a country where nobody has to ask, unless told otherwise. In a window the question really comes.
class LocalAdConsent : public AdConsent, public StandIn {
 public:
  LocalAdConsent();
  void Update(bool isUnderAge, Done onDone) override;
  void ShowFormIfRequired(Done onDone) override;
  bool CanRequestAds() override { return !isRequired || answer.given; }

  bool isRequired = false;
  std::optional<std::string> updateError;
  std::optional<std::string> formError;

 private:
  struct Answer {
    static void Describe(Members<Answer>& members);
    bool given = false;
    bool mayPersonalize = false;
  };
  void Answered(bool mayPersonalize, const Done& onDone);

  Answer answer;
};
