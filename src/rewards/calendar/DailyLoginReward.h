#pragma once

#include "engine/culture/DateTime.h"
#include "ui/buttons/QivButtonBase.h"

class DailyLoginRewardsPopUp;

// Knows on the map whether the login calendar has a gift, and opens it.
class DailyLoginReward : public Component {
 public:
  static void Describe(Members<DailyLoginReward>& members);

  static constexpr const char* PP_KEY_CURRENT_DAY_OF_WEEK = "DailyLoginRewardsPopUp.PP_KEY_CURRENT_DAY_OF_WEEK";
  static constexpr const char* PP_KEY_REWARD_COLLECT_DATE = "DailyLoginRewardsPopUp.PP_KEY_REWARD_COLLECT_DATE";
  static constexpr const char* PP_KEY_REWARD_READY_TIME = "DailyLoginRewardsPopUp.PP_KEY_REWARD_READY_TIME";
  static constexpr const char* POPUP_NAME = "DailyLoginRewardPopUpNew";

  static bool IsRewardReady();
  static TimeSpan GetTimeLeftForNextReward();
  // For the arrival on the map.
  static bool ShowIfReady();
  // The player is here today. A whole day on which he never was begins the week anew, also when others have greeted him
  // in the calendar's place since.
  static void NoteVisit();
  static void ShortenWaits();
  void Show();

 private:
  Ref<DailyLoginRewardsPopUp> dailyLoginRewardsPop;
};

class DailyLoginRewardsBtn : public QivButtonInteractable {
 public:
  static void Describe(Members<DailyLoginRewardsBtn>& members);

  Ref<DailyLoginRewardsPopUp> popup;

  void OnClick() override;
};
