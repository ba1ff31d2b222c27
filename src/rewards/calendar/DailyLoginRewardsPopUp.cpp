/*
 * Runs the login calendar from opening to closing. Show reads the stored day and the time of the
 * next gift and dresses the tiles; a tap goes to CollectReward, which books the claim in storage
 * before any animation starts. The last day plays a staged scene and the others a burst on their
 * tile, and both lead to GetReward, whose callback closes the popup. The flags readyToCollectGift,
 * isRewarding and isPopupClosing keep further taps from claiming or closing twice.
 */
#include "rewards/calendar/DailyLoginRewardsPopUp.h"

#include "analytics/QivGoogleAnalytics.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

constexpr const char* firstOpeningKey = "FirstTimeOpened";
// A calendar entry of 5 GEMS thus pays out 100.
constexpr int coinsPerCalendarUnit = 20;

int DayNumber() { return QivExtensions::GetDayCount(QivUnbiasedTime::UtcNow()); }

// Until the player's own midnight: whoever comes once a day finds a gift each time, at whatever hour he comes.
void CloseForToday() {
  // A gift taken at 23:50 makes the next one ready ten minutes later, one taken at 00:10 only
  // after nearly a whole day. The time is stored in UTC because GetTimeLeftForNextReward subtracts
  // the UTC time from it.
  const DateTime midnight = QivUnbiasedTime::Now().Date().AddDays(1);
  QivObscuredPrefs::SetDate(DailyLoginReward::PP_KEY_REWARD_READY_TIME, midnight.ToUtc());
}

}  // namespace

COMPONENT(DailyRewardInfo, Component) { FIELDS(Day, Balloon, RewardBg, highlightedBg, burstEffect); }

// Hides the label until one of the states below shows it again.
void DailyRewardInfo::Reset() { Day->gameObject->SetActive(false); }
void DailyRewardInfo::SetRewards(int day) { Day->Set(TextStrings::GetFmt(Localization::ID_DAY, day)); }
void DailyRewardInfo::ShowRewardCollectedUI() { Day->gameObject->SetActive(true); }
void DailyRewardInfo::ShowRewardLockedUI() { Day->gameObject->SetActive(true); }

void DailyRewardInfo::ShowRewardReadyUI() {
  highlightedBg->gameObject->SetActive(true);
  Balloon->SetEnabled(true);
  Day->gameObject->SetActive(true);
}

void DailyRewardInfo::ShowNewDayUnlockedUI() {
  Balloon->SetEnabled(true);
  if (const auto animator = gameObject->Get<Animator>()) animator->SetEnabled(false);
  RewardBg->gameObject->SetActive(false);
}

void DailyRewardInfo::PlayBurstAnimation(const Action<>& onComplete) {
  burstEffect->SetActive(true);
  // The closure keeps its own copy of onComplete, since it runs half a second after this method
  // has returned.
  const auto vanish = [this, onComplete] {
    burstEffect->SetActive(false);
    gameObject->SetActive(false);
    onComplete();
  };
  delayedCallId = Tween::Call(0.5f, vanish, gameObject);
}

// A tile disabled during its burst drops the waiting call, and with it the step to GetReward.
void DailyRewardInfo::OnDisabled() { Tween::Cancel(delayedCallId); }

COMPONENT(DailyLoginRewardsPopUp, Component) {
  FIELDS(planeTweener, dailyRewards, fastCloseBtn, tutorialHand, objectsToDisableOn7thDay, giftBoxAnimator,
         giftBoxParent, speedlineGameObject, bgSpeedLine, bgSpeedLine2);
  OPERATIONS(CollectReward, FastClose);
}

void DailyLoginRewardsPopUp::OnStarted() {
  // The key is looked up before it is written, or the hand would not show even on the first
  // opening.
  tutorialHand->SetActive(!Preferences::Has(firstOpeningKey));
  Preferences::SetInt(firstOpeningKey, 1);
}

// A claim that the map's end has cut off would never close it. Its gifts are owed already.
void DailyLoginRewardsPopUp::OnDisabled() {
  ShowAdPopup::SetIsPopUpOpen(false);
  gameObject->Destroy();
}

void DailyLoginRewardsPopUp::Show() {
  // A claim or a closing under way must not have its day and flags set anew.
  if (isRewarding || isPopupClosing) return;
  // Readiness is settled at opening. If the time comes while the calendar stands open, a tap still
  // just closes it.
  readyToCollectGift = DailyLoginReward::GetTimeLeftForNextReward().TotalSeconds() < 0;
  planeTweener->Show();
  ShowAdPopup::SetIsPopUpOpen(true);
  const int storedDay = Preferences::GetInt(DailyLoginReward::PP_KEY_CURRENT_DAY_OF_WEEK, 1);
  DailyLoginGifts = AppConfig::GetDailyLoginGifts((storedDay - 1) / 7 % 3);
  // Tiles and gifts are both indexed by this day minus one, so it has to stay between 1 and 7.
  currentDayOfWeek = std::clamp(storedDay, 1, 7);

  int day = 0;
  for (const auto& tile : dailyRewards) {
    tile->Reset();
    tile->SetRewards(++day);
    if (day < currentDayOfWeek) tile->ShowRewardCollectedUI();
    if (day >= currentDayOfWeek) tile->ShowRewardLockedUI();
    // Past days vanish: on day 3 the tiles 1 and 2 are hidden, and those from 3 on remain.
    tile->gameObject->SetActive(day >= currentDayOfWeek);
  }
  if (readyToCollectGift) {
    Today()->ShowRewardReadyUI();
    if (const auto animator = Today()->gameObject->Get<Animator>()) animator->SetTrigger("GiftReady");
  }
  fastCloseBtn->SetActive(QivTesterTool::IsTester() && EnhancedDebugTool::HasInstance() &&
                          EnhancedDebugTool::Instance()->ForceClosePopups);
}

void DailyLoginRewardsPopUp::CollectReward() {
  if (isRewarding) return;
  // The first tap on a ready gift uses up the flag. Without a ready gift the tap closes the
  // calendar.
  if (!std::exchange(readyToCollectGift, false)) return Close();
  isRewarding = true;
  tutorialHand->SetActive(false);
  MarkRewardTakenBeforeUI();
  if (IsLastDay()) {
    StartTask(ShowSeventhDay());
  } else {
    Today()->PlayBurstAnimation({this, &DailyLoginRewardsPopUp::GetReward});
  }
}

// The tap books everything; what follows only shows it.
void DailyLoginRewardsPopUp::MarkRewardTakenBeforeUI() {
  // The list is kept in a member because GetReward needs it after the animation.
  claimed = DailyLoginGifts[static_cast<size_t>(currentDayOfWeek - 1)].Gifts;
  for (const auto& gift : claimed) {
    if (gift->type == GiftType::GEMS) gift->quantity *= coinsPerCalendarUnit;
  }
  OwedGifts::Add(claimed);
  CloseForToday();
  Preferences::SetInt(DailyLoginReward::PP_KEY_REWARD_COLLECT_DATE, DayNumber());
  // Day 3 stores 4, and the last day stores 1. The member currentDayOfWeek keeps its value, since
  // Today and IsLastDay must still mean the claimed day during the animation.
  Preferences::SetInt(DailyLoginReward::PP_KEY_CURRENT_DAY_OF_WEEK, IsLastDay() ? 1 : currentDayOfWeek + 1);
}

Task<> DailyLoginRewardsPopUp::ShowSeventhDay() {
  for (const auto& object : objectsToDisableOn7thDay) object->SetActive(false);
  speedlineGameObject->SetActive(true);
  bgSpeedLine->SetActive(true);
  giftBoxParent->SetActive(true);
  // The waits set the order: a second of speed lines, then the box drops, and 1.1 seconds later it
  // opens just as the gifts leave it.
  co_await Seconds(1);
  speedlineGameObject->SetActive(false);
  giftBoxAnimator->SetTrigger("drop");
  bgSpeedLine->SetActive(false);
  bgSpeedLine2->SetActive(true);
  co_await Seconds(1.1);
  giftBoxParent->GetBelow<SkeletonView>()->Play("Open", false);
  GetReward();
}

void DailyLoginRewardsPopUp::GetReward() {
  GiftManager::Instance()->GiveGiftsInBurst(claimed, Today()->gameObject->Position(),
                                            [self = Ref<DailyLoginRewardsPopUp>(this)] {
                                              // The popup may be destroyed before the burst ends,
                                              // so the reference is tested before use.
                                              if (self) self->Close();
                                            });
  const int nextDay = IsLastDay() ? currentDayOfWeek : currentDayOfWeek + 1;
  QivGoogleAnalytics::Instance()->SendEventHit("DailyLoginReward", "RewardClaimed", "Day " + std::to_string(nextDay));
}

void DailyLoginRewardsPopUp::FastClose() {
  // Using up the flag also means that a later tap on the calendar can't claim the gift.
  if (!std::exchange(readyToCollectGift, false)) return;
  CloseForToday();
  Close();
}

void DailyLoginRewardsPopUp::Close() {
  // The burst's callback and a tap may both come here; the first one starts the closing and the
  // others do nothing.
  if (!std::exchange(isPopupClosing, true)) planeTweener->CloseDestroy();
}
