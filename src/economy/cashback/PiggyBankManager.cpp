/*
 * Keeps a timed bank that gathers a share of the gems spent and is sold to the player. Initialize
 * loads the stored bank and, once the level is reached, either keeps an ended one for a last offer
 * or makes sure that a live one is running. After that, GemsSpend feeds AddCoins, and QivUpdate
 * watches for the end. A purchase goes from Offer, which writes the start of the event into the
 * subject, to Deliver, which empties the bank only if that subject still fits.
 */
#include "economy/cashback/PiggyBankManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/UnlockManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/ItemManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr std::string_view seller = "cash-back ";  // an offer's subject, with the start of the event behind it

std::string SubjectOf(const PiggyBankModel& bank) {
  return std::string(seller) + std::to_string(bank.StartDate.Ticks());
}

bool IsLevelReached() { return UnlockManager::MaxLevelUnlocked() >= UnlockManager::PIGGY_BANK_UNLOCK_LEVEL(); }

}  // namespace

void PiggyBankModel::Describe(Members<PiggyBankModel>& members) {
  members("StartDate", &PiggyBankModel::StartDate);
  members("EndDate", &PiggyBankModel::EndDate);
  members("Coins", &PiggyBankModel::Coins);
  members("piggyUnlockPopUpShown", &PiggyBankModel::piggyUnlockPopUpShown);
  members("piggyFullPopUpShown", &PiggyBankModel::piggyFullPopUpShown);
  members("piggyEventEndPopUpShown", &PiggyBankModel::piggyEventEndPopUpShown);
}

bool PiggyBankModel::IsLive() const {
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Both ends are exclusive. A model that was never initialized has both dates at the minimum, so
  // it counts as ended and not as live.
  return StartDate < now && EndDate > now;
}

bool PiggyBankModel::IsEnded() const { return EndDate < QivUnbiasedTime::UtcNow(); }

void PiggyBankModel::Initialize() {
  *this = {};
  // The reset above also clears the coins and the popup flags, so nothing of the old bank is
  // carried over.
  StartDate = QivUnbiasedTime::UtcNow();
  EndDate = StartDate.AddHours(PiggyBankManager::EVENT_TIMER_HOUR);
}

int PiggyBankManager::GetMinimumRequiredCoins() { return BillingManager::GetMinimumPiggyCoinToBreak(); }
int PiggyBankManager::GetMaximumPiggyCoins() { return BillingManager::GetMaximumPiggyCoinToBreak(); }

void PiggyBankManager::Initialize() {
  // Registered even below the unlock level; AddCoins ignores what is spent while no bank is live.
  ItemManager::GemsSpend->AddOnce(this, &PiggyBankManager::AddCoins);
  piggyBankModel.Load();
  if (!piggyBankModel) piggyBankModel = MakeShared<PiggyBankModel>();
  if (!IsLevelReached()) return;
  CanPurchaseOldPiggyDeal = IsOldDealDue();
  // A new event would wipe the coins of the old bank, so it has to wait while the old deal is due.
  if (CanPurchaseOldPiggyDeal) return;
  if (!piggyBankModel->IsLive()) {
    piggyBankModel->Initialize();
    eventEnded = false;
    SaveData();
    OnPiggyEventStart->Raise();
  }
  fullReminder.Cancel();
}

bool PiggyBankManager::IsOldDealDue() const {
  // SetPiggyEndPopUpShown stores the flag, so the same bank doesn't become due again after a
  // restart.
  return IsPiggyPurchaseValid() && piggyBankModel->IsEnded() && !piggyBankModel->piggyEventEndPopUpShown;
}

void PiggyBankManager::QivUpdate() {
  // Once eventEnded is set, later updates return here, and the end is handled a single time.
  if (eventEnded || !piggyBankModel || !IsLevelReached() || !piggyBankModel->IsEnded()) return;
  eventEnded = true;
  if (IsOldDealDue()) CanPurchaseOldPiggyDeal = true;
}

// The smallest purchase brings a whole coin into an empty bank.
void PiggyBankManager::AddCoins(int coinsSpent) {
  if (!IsPiggyLive()) return;
  // The rate follows from the bank before this purchase and holds for the whole amount: 50 gems
  // add 10 at 0.2, or 5 at 0.1 once the bank is above the minimum.
  const float before = Coins(), rate = IsPiggyHalfFull() ? 0.1f : 0.2f;
  const float sum = before + rate * static_cast<float>(coinsSpent);
  // Spending 3 gems into an empty bank is worth 0.6 and is lifted to 1. The upper bound means that
  // a full bank takes nothing more.
  piggyBankModel->Coins = std::clamp(sum, 1.0f, static_cast<float>(GetMaximumPiggyCoins()));
  SaveData();
  NetCoinsAdded += static_cast<int>(Coins() - before);
}

TimeSpan PiggyBankManager::GetTimeRemaining() const {
  if (!piggyBankModel || !QivUnbiasedTime::HasInstance()) return {};
  return piggyBankModel->EndDate - QivUnbiasedTime::UtcNow();
}

void PiggyBankManager::SaveData() const {
  if (piggyBankModel) piggyBankModel.Save();
}

void PiggyBankManager::SetPiggyUnlockStatus() {
  piggyBankModel->piggyUnlockPopUpShown = true;
  SaveData();
}

void PiggyBankManager::SetPiggyFullPopUpShown() {
  piggyBankModel->piggyFullPopUpShown = true;
  SaveData();
}

void PiggyBankManager::SetPiggyEndPopUpShown() {
  CanPurchaseOldPiggyDeal = false;
  piggyBankModel->piggyEventEndPopUpShown = true;
  SaveData();
  QivEventManager::Instance()->ResetRegisterEventHours(PIGGY_READY_KEY, EVENT_GAP_TIMER_HOUR);
}

void PiggyBankManager::EmptyPiggyBank() {
  piggyBankModel->Coins = 0;
  SaveData();
}

void PiggyBankManager::EnableForTesting() { QivEventManager::Instance()->NowEvent(PIGGY_READY_KEY); }

// --- the reminder

// An hour before a full bank is gone.
Reminder::Call PiggyBankManager::FullBankCall() const {
  if (!IsPiggyLive() || !IsPiggyFull()) return {};
  // With ten hours left, the call is due in nine.
  return {GetTimeRemaining() - TimeSpan::FromHours(1), &LocalNotifications::SchedulePiggyBank};
}

// --- breaking

PurchaseOffer PiggyBankManager::Offer() const {
  return {.gifts = {MakeShared<GiftReward>(GiftType::GEMS, GetCollectedCoins(), ReasonLabel::Purchased)},
          .subject = SubjectOf(*piggyBankModel)};
}

// Only the prefix is compared, so an offer from an earlier event is recognised too.
bool PiggyBankManager::HasSold(const PurchaseOffer& offer) { return offer.subject.starts_with(seller); }

// A payment that comes late leaves the next event's bank whole.
void PiggyBankManager::Deliver(const PurchaseOffer& offer) {
  // The gems are handed over whatever the subject says; only the emptying below depends on it.
  GiftManager::Instance()->GiveGifts(offer.gifts);
  // A delivery can come before Initialize has loaded the bank, and the subject can't be compared
  // without it.
  if (!piggyBankModel) piggyBankModel.Load();
  if (piggyBankModel && offer.subject == SubjectOf(*piggyBankModel)) OnPiggyPurchaseSuccess();
}

void PiggyBankManager::OnPiggyPurchaseSuccess() {
  // Cleared before EmptyPiggyBank, whose save then stores this change together with the empty
  // bank.
  piggyBankModel->piggyFullPopUpShown = false;
  NetCoinsAdded = 0;
  EmptyPiggyBank();
  OnPiggyBankPurchased->Raise();
}
