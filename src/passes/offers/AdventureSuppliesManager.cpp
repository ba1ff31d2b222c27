/*
 * Runs a timed offer for returning players and pays the pack they buy in three daily claims. Init
 * loads the record and notes whether this is a return; CanShow then either finds a claim waiting
 * or starts an offer, which QivUpdate ends if nobody buys. A purchase counts as the first claim
 * and ClaimReward makes the later ones, both through CountClaim. Gifts are put among the owed ones
 * before they are counted and shown, and the record is saved with each change of state.
 */
#include "passes/offers/AdventureSuppliesManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "passes/offers/AdventureSuppliesPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/popups/MakePopup.h"

namespace {

Shared<GiftReward> Supply(GiftType type, int quantity) {
  return MakeShared<GiftReward>(type, quantity, ReasonLabel::AdventureSuppliesReward);
}

bool IsPowerupUnlocked(GiftType type) {
  return UnlockManager::Instance()->IsUnlocked(QivExtensions::ToBoostType(type));
}

}  // namespace

void AdventureSuppliesSaveData::Describe(Members<AdventureSuppliesSaveData>& members) {
  members("IsActive", &AdventureSuppliesSaveData::IsActive);
  members("IsPurchased", &AdventureSuppliesSaveData::IsPurchased);
  members("ActivationTime", &AdventureSuppliesSaveData::ActivationTime);
  members("EndTime", &AdventureSuppliesSaveData::EndTime);
  members("NextRewardTime", &AdventureSuppliesSaveData::NextRewardTime);
  members("NextDayIndex", &AdventureSuppliesSaveData::NextDayIndex);
}

// Negative once the end has passed.
TimeSpan AdventureSuppliesSaveData::GetTimeRemaining() const { return EndTime - QivUnbiasedTime::Now(); }

void AdventureSuppliesManager::Init() {
  saveData.Load();
  // The other methods use the record without a check, so Init must run before them.
  if (!saveData) saveData = MakeShared<AdventureSuppliesSaveData>();
  // Judged once per start: 15 whole days away count as a return, 14 do not. Without analytics
  // nobody counts as returning.
  isReturningUser = LocalAnalytics::HasInstance() &&
                    LocalAnalytics::Instance()->GetTimeSinceLastSession().TotalDays() >= InactiveDaysThreshold;
  initTime = QivUnbiasedTime::Now();
}

// --- the offer

bool AdventureSuppliesManager::CanShow() {
  // A waiting claim shows the popup without touching the offer or its cycle.
  if (AnyRewardsAvailable()) return true;
  if (!CanShowPopup()) return false;
  StartOffer();
  return true;
}

bool AdventureSuppliesManager::CanShowPopup() {
  if (IsActive()) return false;
  if (IsTestActive) return true;
  if (!QivFireConfig::ENABLE_ADVENTURE_SUPPLIES() || !isReturningUser) return false;
  // The count is odd after an offer, so the next return is skipped and makes it even: 0 offers and
  // becomes 1, 1 skips and becomes 2, 2 offers again. Clearing the flag keeps one return from
  // being counted twice.
  if (OfferCycleCount % 2 != 0) {
    OfferCycleCount = OfferCycleCount + 1;
    isReturningUser = false;
    return false;
  }
  // These can still come true later in the session, so the flag stays set and the next arrival
  // asks again.
  if ((QivUnbiasedTime::Now() - initTime).TotalMinutes() < MinSessionMinutes || !levelFinishedInSession) return false;
  if (UnlockManager::MaxLevelUnlocked() < QivFireConfig::UNLOCKLEVEL_ADVENTURE_SUPPLIES()) return false;
  isReturningUser = false;
  return true;
}

void AdventureSuppliesManager::StartOffer() {
  // The record is emptied next. CanShowPopup has ruled out a live offer, so no unclaimed day is
  // lost.
  const DateTime now = QivUnbiasedTime::Now();
  *saveData = {};
  saveData->IsActive = true;
  saveData->ActivationTime = now;
  saveData->EndTime = now.AddDays(AdventureSuppliesSaveData::OfferDurationDays);
  OfferCycleCount = OfferCycleCount + 1;
  Save();
  OnEventStarted->Raise();
  QivFirebaseAnalytics::SendAdventureSuppliesEventStarted();
}

void AdventureSuppliesManager::QivUpdate() {
  if (IsPurchased() || !saveData->IsActive) return;
  OnTimeUpdate->Raise();
  if (QivUnbiasedTime::Now() <= saveData->EndTime) return;
  // An offer that ran out while the player was away uses up this return, so no new one follows it
  // at once.
  isReturningUser = false;
  saveData->IsActive = false;
  Save();
  OnEventEnded->Raise();
  QivFirebaseAnalytics::SendAdventureSuppliesEventEnded("Non Purchase Expired");
}

void AdventureSuppliesManager::ShowPopup() {
  const auto prefab = QivAssetBundleManager::Instance()->GetNonRegularPopup("AdventureSuppliesPopup");
  OpenPopup(adventureSuppliesPopup, prefab, ShowAdPopup::Instance()->UIParent);
}

// --- the claims

void AdventureSuppliesManager::PurchaseSuccess(const Gifts& firstDay) {
  // Has to come before CountClaim: it sets the day index to 0, which CountClaim raises to 1 and
  // then saves.
  PurchasePack();
  QivFirebaseAnalytics::SendAdventureSuppliesBought();
  CountClaim(firstDay);
}

// It counts also when the offer has ended meanwhile. Whoever pays twice gets at once what was left of the first pack.
void AdventureSuppliesManager::PurchasePack() {
  // Does nothing on a first purchase. If the earlier pack had one claim made, days 1 and 2 are
  // owed now; after three claims nothing is left.
  for (int day = saveData->NextDayIndex; IsPurchased() && day < AdventureSuppliesSaveData::Claims; day++) {
    OwedGifts::Add(RewardsOfDay(day));
  }
  saveData->IsActive = saveData->IsPurchased = true;
  saveData->NextDayIndex = 0;
}

void AdventureSuppliesManager::SetNextRewardTime() {
  // Waits for the next date, not for 24 hours: a claim at 23:50 can be followed by another ten
  // minutes later.
  saveData->NextRewardTime = QivUnbiasedTime::Now().Date().AddDays(1);
}

void AdventureSuppliesManager::ShortenWaits() {
  const DateTime now = QivUnbiasedTime::Now();
  // Called apart from the condition below, so that both times are handled; joined by || the second
  // call could be skipped.
  const bool isShorter = QivEventManager::Shorten(saveData->NextRewardTime, 24, now);
  const int offerHours = AdventureSuppliesSaveData::OfferDurationDays * 24;
  if (QivEventManager::Shorten(saveData->EndTime, offerHours, now) || isShorter) Save();
}

bool AdventureSuppliesManager::AnyRewardsAvailable() const {
  // After the third claim IsActive is false, so no day beyond 2 is asked for.
  return IsActive() && IsPurchased() && saveData->NextRewardTime <= QivUnbiasedTime::Now();
}

void AdventureSuppliesManager::ClaimReward() {
  if (!AnyRewardsAvailable()) return;
  // Drawn only once, because a second draw could differ from what is owed.
  const Gifts gifts = RewardsOfDay(saveData->NextDayIndex);
  OwedGifts::Add(gifts);
  CountClaim(gifts);
}

// The popup shows its crate for a second before the gifts burst from it.
void AdventureSuppliesManager::CountClaim(const Gifts& gifts) {
  saveData->NextDayIndex++;
  SetNextRewardTime();
  Save();
  QivFirebaseAnalytics::SendAdventureSuppliesRewardCollected(saveData->NextDayIndex);
  // The gifts are copied since this may run after the method has returned. The popup can be gone
  // by then, and the burst starts from the zero vector.
  const auto give = [gifts, popup = adventureSuppliesPopup] {
    GiftManager::Instance()->GiveGiftsInBurst(gifts, popup ? popup->rewardPos->Position() : Vector3(),
                                              [] { OnRewardsClaimed->Raise(); });
  };
  if (!adventureSuppliesPopup || !adventureSuppliesPopup->IsRunning()) return give();
  adventureSuppliesPopup->ShowRewardPopup();
  Tween::Call(1, give, gameObject);
}

AdventureSuppliesManager::Gifts AdventureSuppliesManager::RewardsOfDay(int day) {
  using enum GiftType;
  if (day == 0) {
    return {Supply(GEMS, 1250),  Supply(BOMB, 1),   Supply(ARROW, 1),
            Supply(COLORFUL, 1), Supply(SPLASH, 1), Supply(PLUS_TEN_BUBBLES, 10)};
  }
  Gifts gifts{Supply(GEMS, day == 1 ? 1000 : 750), Supply(INFINITE_LIFE, day == 1 ? 30 : 15)};
  for (const auto& boost : GetRandomRewardsSet2(day == 1 ? 4 : 2)) gifts.push_back(boost);
  return gifts;
}

// Each kind once before any comes twice.
AdventureSuppliesManager::Gifts AdventureSuppliesManager::GetRandomRewardsSet2(int count) {
  List<GiftType> known{GiftType::FIREBALL, GiftType::THUNDER_BUBBLE, GiftType::SNAKE};
  std::erase_if(known, std::not_fn(IsPowerupUnlocked));
  // With none of the three unlocked, all picks become bombs.
  if (known.empty()) known = {GiftType::BOMB};
  List<GiftType> pool = known;
  Dictionary<GiftType, int> picks;
  for (int i = 0; i < count; i++) {
    // With all three unlocked, four picks give each kind once and one of them twice; two picks
    // give two different kinds. Once the pool is empty it stays so, and further picks may repeat
    // freely.
    const GiftType pick = QivRandom::pickRandom(pool.empty() ? known : pool);
    pool.Remove(pick);
    picks.Set(pick, picks.Get(pick) + 1);
  }
  Gifts gifts;
  // Repeats are merged, so a kind picked twice is one gift with quantity 2.
  for (const auto& [type, quantity] : picks) gifts.push_back(Supply(type, quantity));
  return gifts;
}
