/*
 * Keeps one bank at a time, in memory and in the preferences, and leads it from its first gems to
 * its end. Filling a normal bank starts a time window, after which it is broken, turned into a
 * vault or closed for some hours. Check decides what comes next: at the start and at each return
 * to the map it loads the stored bank, replaces one that is over, or gives a full one more time.
 * SaveData stores the bank and plans its reminder, and the button on the map learns of changes
 * through events.
 */
#include "economy/piggy/GoldPiggyBankManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSerializer.h"
#include "core/storage/StoredValue.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"
#include "economy/piggy/BreakPiggy.h"
#include "economy/piggy/GoldPiggyBankModel.h"
#include "economy/piggy/PiggyAnimation.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/ProductIds.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr const char* PP_FILL_COUNT = "piggybank.vault.normalfillCount";
constexpr StoredValue<bool> IsVaultTutorialShown{"piggybank.vault.tutorialshow", false};
constexpr const char* PP_BANK_NUMBER = "GoldPiggyBankManager.BankNumber";
constexpr const char* PP_UNPAID = "GoldPiggyBankManager.IsPayoutPending";

constexpr int coinsToAdd[] = {2, 3, 6};  // for 1, 2 and 3 stars, in coins
constexpr int firstWinCoins = coinsToAdd[0] * gemsPerCoin;

}  // namespace

// ---- What it is like ----

bool GoldPiggyBankManager::IsBankOpen() { return QivEventManager::Instance()->IsReady(PIGGY_READY_KEY, true); }

// The win of the unlock level already fills the bank, and the map shows it from then on.
bool GoldPiggyBankManager::IsUnlocked() {
  if (!IsBankOpen()) return false;
  const int unlockLevel = UnlockManager::PIGGY_BANK_UNLOCK_LEVEL();
  // With an unlock level of 20, playing level 20 is enough, but the map asks for a level above 20
  // to be unlocked.
  return Constants::Levels::IsGame() ? GlobalData::Level >= unlockLevel
                                     : UnlockManager::MaxLevelUnlocked() > unlockLevel;
}

int GoldPiggyBankManager::NormalPiggyFillCount() { return Preferences::GetInt(PP_FILL_COUNT); }
void GoldPiggyBankManager::SetNormalPiggyFillCount(int count) { Preferences::SetInt(PP_FILL_COUNT, count); }

bool GoldPiggyBankManager::IsPiggyBankFull() const {
  return IsBankOpen() && piggyBankModel && piggyBankModel->IsFull();
}
bool GoldPiggyBankManager::IsFreePiggyBank() const { return piggyBankModel && piggyBankModel->IsFree; }
bool GoldPiggyBankManager::IsVaultActive() const { return piggyBankModel && piggyBankModel->IsVaultActive; }
bool GoldPiggyBankManager::IsHighlightedForFull() const {
  return piggyBankModel && piggyBankModel->IsHighlightedForFull;
}
int GoldPiggyBankManager::CollectedCoin() const { return piggyBankModel ? piggyBankModel->Coins : 0; }
int GoldPiggyBankManager::MaxCoinToCollect() const { return piggyBankModel ? piggyBankModel->MaxCoin : 0; }
bool GoldPiggyBankManager::IsClosingTimerStart() const { return piggyBankModel && piggyBankModel->HasWindow(); }
bool GoldPiggyBankManager::IsExpired() const { return IsClosingTimerStart() && piggyBankModel->IsExpired(); }
bool GoldPiggyBankManager::IsFinalOfferSaw() const { return IsClosingTimerStart() && piggyBankModel->IsExpiredShown; }

TimeSpan GoldPiggyBankManager::GetRemainingAvailability() const {
  if (!IsClosingTimerStart() || !QivUnbiasedTime::HasInstance()) return {};
  // Despite its name, AvailableDuration is the moment when the window ends, so the difference
  // turns negative once that has passed.
  return piggyBankModel->AvailableDuration - QivUnbiasedTime::UtcNow();
}

bool GoldPiggyBankManager::CanBreakPiggy() const {
  if (!IsBankOpen() || !piggyBankModel) return false;
  if (IsFreePiggyBank() && !IsPiggyBankFull()) return false;
  // Half of a capacity of 101 is 50.5, so 50 gems are too few and 51 will do.
  return static_cast<float>(CollectedCoin()) >= static_cast<float>(MaxCoinToCollect()) * 0.5f;
}

bool GoldPiggyBankManager::TutorialAvailable() const {
  return IsUnlocked() && IsFreePiggyBank() && IsPiggyBankFull() && !IsHighlightedForFull();
}

// ---- One bank after the other ----

void GoldPiggyBankManager::Init() {
  QivSingletonUpdater::Init();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &GoldPiggyBankManager::OnSceneSwitched);
  // The old debt is settled before Check, which might replace the very bank that decides how much
  // is owed.
  if (Preferences::GetBool(PP_UNPAID)) OweFlaggedPayout();
  Check();
}

void GoldPiggyBankManager::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &GoldPiggyBankManager::OnSceneSwitched);
}

void GoldPiggyBankManager::OnSceneSwitched(ActiveScene) {
  if (Constants::Levels::IsMap()) Check();
}

void GoldPiggyBankManager::Check() {
  if (!IsBankOpen()) {
    const TimeSpan remaining = QivEventManager::Instance()->GetTimeRemaining(PIGGY_READY_KEY);
    return QivLog::Dbg("Bank is not open remaining Time : " + QivExtensions::ToQivString(remaining));
  }
  const std::string saved = Preferences::GetText(PIGGY_BANK_MODEL_KEY);
  if (saved.empty()) {
    constexpr int room = AppConfig::GoldPiggyBankTutorial;
    // The first bank lacks just one win, counted for a single star, so that even the poorest win
    // fills it.
    return CreateNewPiggyBank(room - firstWinCoins, room, true);
  }
  // Read only while there is no bank in memory, because a second read would drop whatever has
  // changed since the last save.
  if (!piggyBankModel) piggyBankModel = QivSerializer::DeserializeJson<Shared<GoldPiggyBankModel>>(saved);
  // This also catches a save from which no bank could be made.
  if (IsOutdated()) return CreateNewPiggyBank(0, AppConfig::GoldPiggyBankMaxCoins, false);

  // Who goes on collecting for a full bank gets more time to buy it.
  if (!piggyBankModel->IsFull() || piggyBankModel->IsFree) return;
  // With a capacity of 100, another 100 gems must have come in after the bank was full.
  if (piggyBankModel->ExtraCoinsCount < piggyBankModel->MaxCoin) return;
  piggyBankModel->SetAvailability();
  RefreshUI->Raise();
  SaveData();
  QivLog::Dbg("Piggy bank available until " + QivExtensions::ToQivString(piggyBankModel->AvailableDuration));
}

bool GoldPiggyBankManager::IsOutdated() const {
  // One without room would count as full, and as a vault it could never be broken.
  if (!piggyBankModel || piggyBankModel->MaxCoin < 1) return true;
  if (piggyBankModel->IsCoinCollected) return true;
  const bool isOver = piggyBankModel->IsExpiredShown || piggyBankModel->IsVaultActive;
  // A full bank whose time is over stays until its final offer was seen, but a vault doesn't wait
  // for that.
  return piggyBankModel->IsFull() && piggyBankModel->IsExpired() && isOver;
}

void GoldPiggyBankManager::CreateNewPiggyBank(int startCoin, int maxCoin, bool free) {
  piggyBankModel = MakeShared<GoldPiggyBankModel>();
  piggyBankModel->Coins = startCoin;
  piggyBankModel->MaxCoin = maxCoin;
  piggyBankModel->IsFree = free;
  Preferences::SetInt(PP_BANK_NUMBER, AddAmounts(BankNumber(), 1));
  SaveData();
}

void GoldPiggyBankManager::SaveData() {
  if (!piggyBankModel) return;
  Preferences::SetText(PIGGY_BANK_MODEL_KEY, QivJsonConvert::Serialize(piggyBankModel));
  // Planned with each save, so that the reminder follows a bank that fills up, gets more time or
  // is replaced.
  fullReminder.Plan();
}

void GoldPiggyBankManager::SetFullHighlight(bool show) {
  if (!piggyBankModel) return;
  piggyBankModel->IsHighlightedForFull = show;
  SaveData();
}

void GoldPiggyBankManager::CloseBank() {
  // IsBankOpen asks for the same key, so the bank can be neither shown nor broken until these
  // hours have passed.
  QivEventManager::Instance()->ResetRegisterEventHours(PIGGY_READY_KEY, BANK_CLOSE_DURATION_HOUR);
  // Tells IsOutdated that the final offer is over, so that a full, expired bank makes way for a
  // new one after the pause.
  if (piggyBankModel) piggyBankModel->IsExpiredShown = true;
  onCloseBank->Raise();
  SaveData();
}

// The phone reminds the player of a full bank when its hour is over. A bank that is broken needs no reminder.
Reminder::Call GoldPiggyBankManager::FullBankCall() const {
  constexpr double tooSoon = 360;
  if (!piggyBankModel || !piggyBankModel->IsFull() || IsVaultActive()) return {};
  return {GetRemainingAvailability(), &LocalNotifications::SchedulePiggyBank, tooSoon};
}

// ---- Filling ----

void GoldPiggyBankManager::SetCoinsToBeAdded(int addCoins, bool isGameScene) {
  // In a level the argument is the number of stars: 3 stars are worth 6 coins, and 0 counts like
  // 1. Elsewhere it is the amount itself.
  coinAdded = isGameScene ? gemsPerCoin * coinsToAdd[std::clamp(addCoins - 1, 0, 2)] : addCoins;
}

void GoldPiggyBankManager::AddCoins(int coins) {
  if (!piggyBankModel) return;
  if (IsPiggyBankFull()) {
    // The surplus is counted apart, for Check to weigh when it decides on more time. A free bank
    // gets no window and so needs no count.
    if (!IsFreePiggyBank()) piggyBankModel->ExtraCoinsCount = AddAmounts(piggyBankModel->ExtraCoinsCount, coins);
    return;
  }
  piggyBankModel->AddCoins(coins);
  // A bank that was full before has already left above, so the window starts with the very gems
  // that fill it.
  if (IsPiggyBankFull() && !IsFreePiggyBank()) {
    piggyBankModel->SetAvailability();
    RefreshUI->Raise();
  }
  SaveData();
}

// ---- Breaking ----

int GoldPiggyBankManager::BankNumber() { return Preferences::GetInt(PP_BANK_NUMBER); }

// A vault has two fixed prizes. No bank is sold less than half full, whatever has become of it since.
int GoldPiggyBankManager::Payout(const std::string& productId) const {
  if (productId == ProductIds::PIGGY_VAULT_A) return 4000;
  if (productId == ProductIds::PIGGY_VAULT_B) return 8000;
  // If a new bank with next to nothing in it has taken over before the payment arrives, the buyer
  // still gets half of a normal capacity.
  return CanBreakPiggy() ? CollectedCoin() : AppConfig::GoldPiggyBankMaxCoins / 2;
}

void GoldPiggyBankManager::ShowPayout(const Shared<GiftReward>& gems) {
  lastRewardedCoins = gems->quantity;
  // The animation needs the map in plain sight. Elsewhere, or behind the loading screen, just the
  // amount is noted and no gift is given here.
  if (!Constants::Levels::IsMap() || !QivLoading::Instance()->IsSnowFlakeHidden()) return;
  GiftManager::Instance()->GiveGift(gems, ActivatePiggyAnimation()->coinPos->Position(), [] {
    QivLog::Dbg("Reward Given");
    OnPiggyBankPurchasedRewardGiven->Raise();
  });
}

void GoldPiggyBankManager::OnPiggyPurchaseSuccess() {
  // The new bank is in place before the event, since the button draws its pictures from it.
  // Whoever needs the gems of the old one must ask Payout before this call.
  CreateNewPiggyBank(0, AppConfig::GoldPiggyBankMaxCoins, false);
  OnPiggyBankPurchased->Raise();
}

// Older saves have only a flag for a break that was paid away from the map.
void GoldPiggyBankManager::OweFlaggedPayout() {
  // Gone before anything is paid, so that a start that is cut short can't lead to the same break
  // being paid twice.
  Preferences::Delete(PP_UNPAID);
  piggyBankModel = QivJsonConvert::DeserializeObscuredPrefs<Shared<GoldPiggyBankModel>>(PIGGY_BANK_MODEL_KEY);
  const char* vault = IsPiggyBankFull() ? ProductIds::PIGGY_VAULT_B : ProductIds::PIGGY_VAULT_A;
  const int gems = Payout(IsVaultActive() ? vault : ProductIds::PIGGY_BANK);
  OwedGifts::Add({MakeShared<GiftReward>(GiftType::GEMS, gems, ReasonLabel::GoldPiggyBank)});
  OnPiggyPurchaseSuccess();
}

// ---- The vault ----

bool GoldPiggyBankManager::IsVaultAvailable() {
  // Asking uses up the played level, whatever the answer. CanShowVaultIntro reads the flag before
  // it is cleared here, so it says yes once at most until the flag is set again.
  playedALevel = false;
  if (!IsUnlocked() || !IsPiggyBankFull() || IsVaultActive() || IsFreePiggyBank()) return false;
  // Until the tutorial was shown, any such bank will do. Afterwards the fill count must be exactly
  // 2.
  return !IsVaultTutorialShown || NormalPiggyFillCount() == 2;
}

bool GoldPiggyBankManager::CanShowVaultIntro() { return playedALevel && IsVaultAvailable(); }

void GoldPiggyBankManager::ShowVaultIntro() {
  // To be called only after CanShowVaultIntro has said yes, which makes sure that there is a bank
  // to convert.
  piggyBankModel->ConvertToVault();
  // Back to zero, so that the next vault has to wait for its count again.
  SetNormalPiggyFillCount(0);
  SaveData();
  // The flag is read before it is set, so the first vault brings the tutorial and later ones bring
  // the popup.
  if (IsVaultTutorialShown) {
    ShowVaultPopup();
  } else {
    ShowVaultTutorial();
    IsVaultTutorialShown = true;
  }
  RefreshUI->Raise();
}

void GoldPiggyBankManager::ShowVaultTutorial() {
  ShowPiggyPopup(tutorialPopup, "PiggyVaultTutorial", ShowAdPopup::Instance()->UIParent);
}

// The button on the map opens this one too, as long as the bank is a vault.
void GoldPiggyBankManager::ShowVaultPopup() {
  ShowPiggyPopup(vaultPopup, "PiggyVaultPopup", ShowAdPopup::Instance()->UIParent);
}
