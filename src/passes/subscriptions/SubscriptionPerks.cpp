/*
 * Works out when the holder of a pass may collect again, draws the contents of the royalty chest
 * and reports the used trial for the cloud. Readiness isn't stored as a flag: each question
 * compares a saved time with QivUnbiasedTime::Now(). Whoever gives a gift must therefore call the
 * matching SetTimer method, or the gift stays ready, and must save the record afterwards.
 */
#include "passes/subscriptions/SubscriptionPerks.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/QivTesterTool.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "rewards/ReasonLabel.h"

void SubscriptionPerks::Describe(Members<SubscriptionPerks>& members) {
  members("NextRewardAvailableTime", &SubscriptionPerks::NextRewardAvailableTime);
  members("CanShowExpiry", &SubscriptionPerks::CanShowExpiry);
  members.Computed("FreeRewardsReady", &SubscriptionPerks::FreeRewardsReady);
}

bool SubscriptionPerks::FreeRewardsReady() const { return QivUnbiasedTime::Now() > NextRewardAvailableTime; }

void SubscriptionPerks::SetTimerForNextReward() {
  const DateTime now = QivUnbiasedTime::Now();
  // The wait ends at the next midnight, not after 24 hours: a gift taken at 23:50 is followed by
  // another ten minutes later. Testers wait 30 seconds.
  NextRewardAvailableTime = QivTesterTool::IsTester() ? now.AddSeconds(30) : now.Date().AddDays(1);
}

// Zero or negative once the wait is over.
TimeSpan SubscriptionPerks::GetTimerForNextRewardInSec() const {
  return NextRewardAvailableTime - QivUnbiasedTime::Now();
}

// Names the inherited fields again, next to those that only this record has.
void RoyaltyPassPerks::Describe(Members<RoyaltyPassPerks>& members) {
  members("NextRewardAvailableTime", &RoyaltyPassPerks::NextRewardAvailableTime);
  members("NextContinueAvailableTime", &RoyaltyPassPerks::NextContinueAvailableTime);
  members("ActivationDate", &RoyaltyPassPerks::ActivationDate);
  members("CanShowExpiry", &RoyaltyPassPerks::CanShowExpiry);
  members.Computed("FreeRewardsReady", &RoyaltyPassPerks::FreeRewardsReady);
}

bool RoyaltyPassPerks::ContinueAvailable() const { return QivUnbiasedTime::Now() > NextContinueAvailableTime; }

void RoyaltyPassPerks::SetTimerForNextContinue() {
  NextContinueAvailableTime = QivUnbiasedTime::Now().Date().AddDays(1);
}

// More gems make up for a boost that the player doesn't know yet.
List<Shared<GiftReward>> RoyaltyPassPerks::GetRewards() {
  using enum GiftType;
  const auto gift = [](GiftType type, int count) {
    return MakeShared<GiftReward>(type, count, ReasonLabel::RoyaltyPassRewards);
  };
  // A new record starts with the second list, and the draws then alternate between the two.
  const GiftType boost = QivRandom::pickRandom(alterReward ? List<GiftType>{COLORFUL, FIREBALL, SNAKE, SPLASH}
                                                           : List<GiftType>{BOMB, ARROW, THUNDER_BUBBLE});
  alterReward = !alterReward;
  // The groups have already changed places by now, so a boost that is still locked uses up its
  // turn too. The chest holds either 900 gems alone, or one boost with 400 gems.
  if (!UnlockManager::Instance()->IsUnlocked(QivExtensions::ToBoostType(boost))) return {gift(GEMS, 900)};
  return {gift(boost, 1), gift(GEMS, 400)};
}

namespace Subscriptions {

GiftType SubscriptionConstants::FreeBooster() {
  return QivRandom::pickRandom(GiftType::BOMB, GiftType::COLORFUL, GiftType::FIREBALL);
}

void SubscriptionServerObject::Describe(Members<SubscriptionServerObject>& members) {
  members("IsFreePassConsumed", &SubscriptionServerObject::IsFreePassConsumed);
}

Shared<SubscriptionServerObject> SubscriptionServerObject::OfPlayer() {
  // The trial is reported as used only after a record has been granted or restored in this run,
  // which is what turns syncing on. Until then the answer is false, even if the local flag is set.
  const bool canSync = SubscriptionManager::HasInstance() && SubscriptionManager::Instance()->CanSyncDataToServer;
  return MakeShared<SubscriptionServerObject>(canSync && SubscriptionPlan::IsfreeTrialUsed());
}

}  // namespace Subscriptions
