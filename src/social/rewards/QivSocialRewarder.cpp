/*
 * Decides which social actions can earn a reward, runs them and passes on what they earn. Act
 * starts an action; its outcome comes back later through a callback or the login event. Timed
 * actions then go through RewardOnce, which restarts the action's timer and books the reward as
 * owed, while videos have no timer here and bring their own claim. Both ways end in ShowReward,
 * which picks the rewards screen or GiftManager and raises OnRewarded.
 */
#include "social/rewards/QivSocialRewarder.h"

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivEventManager.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"
#include "monetization/ads/AdvManager.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "social/network/FacebookManager.h"
#include "social/rewards/SocialRewardsUI.h"
#include "social/sharing/FbAppRequestManager.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

namespace {

bool IsDue(const char* timer) { return QivEventManager::Instance()->IsReady(timer, true); }
bool IsPastEarlyLevels() { return UnlockManager::MaxLevelUnlocked() >= UnlockManager::SOCIAL_REWARD_LEVEL; }
void Regret(Localization::rowIds why) { QivToast::Instance()->Show(TextStrings::Get(why), 4); }

}  // namespace

std::string QivSocialRewarder::Reward::ToText() const { return Format("[{0}:{1}]", EnumName(type), quantity); }

// There are just two outcomes: LIFE stays a life, and GOLD becomes a gift of GEMS.
Shared<GiftReward> QivSocialRewarder::Reward::ToGift(ReasonLabel reason) const {
  return MakeShared<GiftReward>(type == RewardType::LIFE ? GiftType::LIFE : GiftType::GEMS, quantity, reason);
}

void QivSocialRewarder::Init() {
  FacebookManager::OnLogin->AddOnce(this, &QivSocialRewarder::OnFbLogin);
  QivEventManager::Instance()->RegisterEventHours(FbLoginKey, 24, FbLoginHours);
}

bool QivSocialRewarder::CanShowRewards() const {
  // The spending limit is exclusive: a player at exactly 25 dollars no longer qualifies.
  return IsPastEarlyLevels() && LocalAnalytics::Instance()->GetDollarsInAppPurchase() < 25;
}

bool QivSocialRewarder::IsRewardsAvailable() const {
  using enum RewardAction;
  // Login and Twitter don't count here, so either may be available by itself while this returns
  // false.
  return CanShowRewards() && (IsAvailable(FB_POST) || IsAvailable(FB_INVITE) || IsAvailable(WATCH_VIDEO));
}

bool QivSocialRewarder::IsAvailable(RewardAction action) const {
  const auto facebook = FacebookManager::Instance();
  switch (action) {
    case RewardAction::FB_LOGIN:
      return !facebook->HasGrantedFriendsPermissions() && IsDue(FbLoginKey);
    case RewardAction::FB_INVITE:
      // The list is built last, after the cheaper tests have passed. More than 10 means that 11
      // invitable friends are the least that will do.
      return UnlockManager::MaxLevelUnlocked() >= UnlockManager::FB_INVITE_LEVEL && facebook->IsValidLogin() &&
             IsDue(FbInviteKey) && FbAppRequestManager::Instance()->LastInvitedHoursGap(FbInviteHours) &&
             FbAppRequestManager::Instance()->ToFbArray(false).Count() > 10;
    case RewardAction::FB_POST:
      return (IsPastEarlyLevels() || AppConfig::TEST) && facebook->IsValidLogin() && IsDue(FbPostKey);
    case RewardAction::TWITTER_POST:
      return IsPastEarlyLevels() && IsDue(TwitterPostKey);
    case RewardAction::WATCH_VIDEO: {
      const bool hasPaid = AdvManager::Instance()->IsPremiumUser();
      QivLog::Warn("Rewarded Ad : AdvManager.Instance.IsPremiumUser()" + BoolText(hasPaid));
      return !hasPaid && AdvManager::Instance()->HasRewardedVideo();
    }
    // INSTALL_APP ends up here, so Act does nothing for it.
    default:
      return false;
  }
}

void QivSocialRewarder::Act(RewardAction action, Reward reward) {
  if (action == RewardAction::WATCH_VIDEO) return WatchVideo(reward);
  if (action == RewardAction::FB_LOGIN) {
    // The login goes ahead even when no reward is due; only the promise depends on the timer.
    // OnFbLogin picks the promise up.
    if (IsAvailable(action)) pendingFbLoginReward = reward;
    return FacebookManager::Instance()->Login();
  }
  if (!IsAvailable(action)) return;
  if (action == RewardAction::FB_INVITE) {
    // The dialog may outlast this object, hence the check of self. A failed invitation leaves the
    // timer alone, so the player can try again at once.
    FbAppRequestManager::Instance()->InviteAll([self = Ref(this), reward](bool success) {
      if (!self) return;
      if (!success) return Regret(Localization::ID_SOCIAL_REWARD_FB_INVITE_ERROR);
      self->RewardOnce(FbInviteKey, FbInviteHours, reward, ReasonLabel::SocialRewardFbInvite);
    });
  } else if (action == RewardAction::FB_POST) {
    FbAppRequestManager::Instance()->ShareMe([self = Ref(this), reward](bool success) {
      if (!self) return;
      if (!success) return Regret(Localization::ID_SOCIAL_REWARD_FB_POST_ERROR);
      self->RewardOnce(FbPostKey, FbPostHours, reward, ReasonLabel::SocialRewardFbShare);
    });
  } else {
    // Only Twitter gets this far. The amount waits here until TwitterPostComplted reports success.
    twitterReward = reward;
  }
}

void QivSocialRewarder::WatchVideo(Reward reward) {
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  // A second tap while an ad is being requested is dropped without a message; the toast is kept
  // for when no video can be had.
  if (AdvManager::Instance()->isAdRequestInProgress) return;
  if (!IsAvailable(RewardAction::WATCH_VIDEO)) return Regret(Localization::ID_NO_ADS2);
  // The prize holds exactly one gift, which ShowReward relies on when it takes the first.
  const auto claim = [reward] { return OwedGifts::Prize{reward.ToGift(ReasonLabel::RewardedVideo)}; };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("SocialRewarder"), claim,
                                            {this, &QivSocialRewarder::ShowReward});
}

void QivSocialRewarder::OnFbLogin() {
  // Taking the promise out clears it whatever the outcome, so a refused login can't be paid for by
  // a later one.
  const std::optional<Reward> promised = std::exchange(pendingFbLoginReward, std::nullopt);
  const auto facebook = FacebookManager::Instance();
  if (facebook->HasGrantedFriendsPermissions()) {
    // Without a promise a due timer still restarts, but RewardUser then pays nothing.
    RewardOnce(FbLoginKey, FbLoginHours, promised, ReasonLabel::SocialRewardFbLogin);
  } else if (promised || !facebook->IsValidLogin()) {
    Regret(Localization::ID_FB_CANT_CONNECT);
  }
}

void QivSocialRewarder::TwitterPostComplted(bool success) {
  if (!success) return Regret(Localization::ID_SOCIAL_REWARD_FB_POST_ERROR);
  RewardOnce(TwitterPostKey, TwitterPostHours, twitterReward, ReasonLabel::SocialRewarTwitterShare);
}

void QivSocialRewarder::RewardOnce(const char* timer, int hours, const std::optional<Reward>& reward,
                                   ReasonLabel reason) {
  // The timer is tested again because time has passed since Act looked: if two posts were started,
  // the second to finish earns nothing.
  if (!IsDue(timer)) return;
  // The timer restarts before the payout because ShowReward raises OnRewarded, and its listeners
  // ask again what is available.
  QivEventManager::Instance()->ResetRegisterEventHours(timer, static_cast<float>(hours));
  RewardUser(reward, reason);
}

void QivSocialRewarder::RewardUser(const std::optional<Reward>& reward, ReasonLabel reason) {
  if (reward) ShowReward(OwedGifts::Book([&] { return OwedGifts::Prize{reward->ToGift(reason)}; }));
}

void QivSocialRewarder::ShowReward(const OwedGifts::Prize& prize) {
  // A running rewards screen keeps the gift on its collect button; otherwise GiftManager takes the
  // whole prize. OnRewarded follows in both cases, so on the screen it comes before the player has
  // collected.
  if (SocialRewardsUI::HasInstance() && SocialRewardsUI::Instance()->IsRunning()) {
    SocialRewardsUI::Instance()->RewardUser(prize[0]);
  } else {
    GiftManager::Instance()->GiveGifts(prize);
  }
  OnRewarded->Raise();
}

void QivSocialRewarder::SetCoinReward() {
  using enum RewardAction;
  // These are base values that GetCoinReward multiplies by 20, so a drawn 3 is offered as 60.
  // Login has a fixed value, and the two kinds of post draw separately from the same list.
  coinRewards = {{FB_LOGIN, AppConfig::GoldGiftFbLogin},
                 {FB_INVITE, QivRandom::pickRandom(AppConfig::GoldGiftFbInvite)},
                 {FB_POST, QivRandom::pickRandom(AppConfig::GoldGiftFbTwitterPost)},
                 {TWITTER_POST, QivRandom::pickRandom(AppConfig::GoldGiftFbTwitterPost)},
                 {WATCH_VIDEO, QivRandom::pickRandom(AppConfig::GoldGiftRewardedVideo)}};
}
