#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"
#include "text/Localization.h"

class PlaneTweener;
class QivText;

// Which of the popups it is, for the reports that compare them.
enum class RateType { ONE, TWO, THREE, FOUR, FIVE, SIX, SEVEN };

// Asks the player to rate the game in the store and offers coins for it. Who leaves the game right after the tap and
// stays away for a while has rated it.
class RateDialogUI : public Component {
 public:
  static void Describe(Members<RateDialogUI>& members);

  static constexpr double RATE_ME_DELAY = 10;  // seconds that a rating takes
  static constexpr double LEAVE_TIME = 7;      // within which the store opens

  Ref<PlaneTweener> tweenObj;
  Ref<QivText> descriptionTxt, rewardedCoinsText;
  ::RateType RateType = RateType::ONE;

  void RateNow();
  void LaterClicked();
  void Hide();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPaused(bool paused) override;
  void ComeBack();
  void SendRateEvent(const std::string& label, int value) const;

  int offeredCoins = 0;
  DateTime exitTime = DateTime::Min();
  Localization::rowIds DescriptionId{};
};

// Opens one of seven such popups.
class RateDialog : public QivSingletonSafe<RateDialog> {
 public:
  static void Describe(Members<RateDialog>& members);

  Ref<RateDialogUI> content;

  void Prompt();

 private:
  void OnStarted() override;
};
