/*
 * Changes one bank's amount, room and time window. The window is a single UTC time, with
 * DateTime::Min() for none; ConvertToVault drops it, so it takes another SetAvailability before
 * the vault has one.
 */
#include "economy/piggy/GoldPiggyBankModel.h"

#include "config/AppConfig.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"
#include "economy/piggy/GoldPiggyBankManager.h"

void GoldPiggyBankModel::Describe(Members<GoldPiggyBankModel>& members) {
  members("Coins", &GoldPiggyBankModel::Coins);
  members("MaxCoin", &GoldPiggyBankModel::MaxCoin);
  members("IsExpiredShown", &GoldPiggyBankModel::IsExpiredShown);
  members("IsFree", &GoldPiggyBankModel::IsFree);
  members.Computed("IsFull", &GoldPiggyBankModel::IsFull);
  members.Computed("IsExpired", &GoldPiggyBankModel::IsExpired);
  members("IsHighlightedForFull", &GoldPiggyBankModel::IsHighlightedForFull);
  members("IsVaultActive", &GoldPiggyBankModel::IsVaultActive);
  members("IsCoinCollected", &GoldPiggyBankModel::IsCoinCollected);
  members("AvailableDuration", &GoldPiggyBankModel::AvailableDuration);
  members("ExtraCoinsCount", &GoldPiggyBankModel::ExtraCoinsCount);
}

// Also true for a bank that has no window yet, since DateTime::Min() lies before now; HasWindow
// tells the two apart.
bool GoldPiggyBankModel::IsExpired() const { return AvailableDuration < QivUnbiasedTime::UtcNow(); }

// std::clamp needs an upper bound that isn't below the lower one, hence the floor of 0 under
// MaxCoin.
void GoldPiggyBankModel::AddCoins(int count) { Coins = std::clamp(AddAmounts(Coins, count), 0, std::max(MaxCoin, 0)); }

void GoldPiggyBankModel::SetAvailability() {
  using Manager = GoldPiggyBankManager;
  // A count of 1 becomes 2 and a count of 2 stays; vaults don't count.
  if (!IsVaultActive) Manager::SetNormalPiggyFillCount(std::min(Manager::NormalPiggyFillCount() + 1, 2));
  const int hours = IsVaultActive ? Manager::VAULT_EXPIRE_DURATION_HOUR : Manager::EXPIRE_DURATION_HOUR;
  AvailableDuration = QivUnbiasedTime::UtcNow().AddHours(hours);
}

void GoldPiggyBankModel::ConvertToVault() {
  IsVaultActive = true;
  MaxCoin = AppConfig::PiggyVaultMaxCoins;
  AvailableDuration = DateTime::Min();
}

void GoldPiggyBankModel::MigrateToNewEconomy() {
  // Multiplies in 64 bits, so that the product isn't cut short before ToAmount gets it. A second
  // call would multiply again.
  Coins = ToAmount(int64_t{Coins} * gemsPerCoin);
  MaxCoin = ToAmount(int64_t{MaxCoin} * gemsPerCoin);
}
