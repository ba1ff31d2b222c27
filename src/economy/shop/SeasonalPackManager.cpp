/*
 * Answers from the clock whether a season is on and how long its sale still lasts, and keeps the
 * seen and purchased marks of the offer packs in the preferences. Both kinds of mark go through a
 * table that turns a pack into its key, and the Christmas purchase gets the winter's year added.
 * The Christmas and Valentine intervals are fixed when the instance is made, while Halloween is
 * worked out anew at each call.
 */
#include "economy/shop/SeasonalPackManager.h"

#include "config/AppConfig.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/storage/Preferences.h"
#include "events/treasure/EndlessTreasureManager.h"

namespace {

// These strings name marks that are already stored on players' devices; with a changed key, a pack
// would count as unseen or not purchased again.
constexpr struct {
  PackType pack;
  const char *seen, *purchased;
} keys[] = {
    {PackType::WELCOME, "WelcomeSeen", "WelcomePurchased"},
    {PackType::PREMIUM, "PremiumSeen", "PremiumPurchased"},
    {PackType::INDEPENDENCE, "IndependenceSeen", "IndependencePurchased"},
    {PackType::CHRISTMAS, "ChristmasSeen", "ChristmasPurchased"},
};

const auto* Find(PackType pack, const char* asker) {
  const auto* found = std::ranges::find(keys, pack, [](const auto& row) { return row.pack; });
  if (found != std::end(keys)) return found;
  QivLog::Error(std::string("SeasonalPackManager.") + asker + " : Unknown pack: " + EnumName(pack));
  // The cast gives both returns the same pointer type, which the deduced return type requires.
  return static_cast<decltype(found)>(nullptr);
}

// Sold once each winter. A mark from the time when it was sold only once counts for the winter in which it is found.
std::string KeyOfSeason(const std::string& purchased) {
  const DateTime now = QivUnbiasedTime::Now();
  // December and the January after it share one key: both December 2024 and January 2025 give the
  // year 2024.
  const std::string key = purchased + std::to_string(now.Month() == 12 ? now.Year() : now.Year() - 1);
  // The old mark is moved and not copied, or it would count again in the next winter. Asking for
  // the key can therefore write to the preferences.
  if (Preferences::GetBool(purchased, false)) {
    Preferences::Delete(purchased);
    Preferences::SetBool(key, true);
  }
  return key;
}

}  // namespace

bool SeasonalPackManager::IsChristmas() {
  const auto seasons = Instance();
  // With a start in December 2024, the first interval reaches into January 2025. With a start in
  // January 2025, it lies in the winter to come, and the extra one stands in for New Year's Day.
  return AppConfig::TEST_XMAS || seasons->ChristmasTime.IsLive() || seasons->extraChristmasTime.IsLive();
}

DateInterval SeasonalPackManager::HalloweenTime() {
  const int now = QivUnbiasedTime::Now().Year();
  return {now, 10, 16, now, 11, 11};
}

bool SeasonalPackManager::IsHalloween() { return AppConfig::TEST_HALLOWEEN || HalloweenTime().IsLive(); }

bool SeasonalPackManager::IsValentine() { return AppConfig::TEST_VALENTINE || Instance()->ValentinesTime.IsLive(); }

TimeSpan SeasonalPackManager::GetChristmasSaleTimeRemaining() {
  // A game that is started later than on New Year's Day has no season any more, so that day's end is what it promises.
  // One that runs on has it for some days more.
  const DateTime now = QivUnbiasedTime::Now();
  // On 20 December 2024 this is 1 January 2025, so the time runs to the start of 2 January. On 3
  // January 2025 that moment has passed, and the end of the instance's own season counts instead.
  const DateTime newYear(now.Month() == 1 ? now.Year() : now.Year() + 1, 1, 1);
  const DateTime end = newYear.AddDays(1);
  return (now < end ? end : Instance()->ChristmasTime.end) - now;
}

TimeSpan SeasonalPackManager::GetHalloweenSaleTimeRemaining() { return HalloweenTime().end - QivUnbiasedTime::Now(); }

std::string SeasonalPackManager::GetSaleTimeRemaining(PackType pack) {
  if (pack != PackType::CHRISTMAS || !IsChristmas()) return {};
  return QivExtensions::ToQivString(GetChristmasSaleTimeRemaining());
}

std::string SeasonalPackManager::GetSeenPPKey(PackType pack) {
  const auto* row = Find(pack, "GetSeenPPKey");
  return row ? row->seen : "PackSeen";
}

std::string SeasonalPackManager::GetPPKey(PackType pack) {
  const auto* row = Find(pack, "GetPPKey");
  if (!row) return "PackPurchased";
  return pack == PackType::CHRISTMAS ? KeyOfSeason(row->purchased) : row->purchased;
}

bool SeasonalPackManager::IsPackSeen(PackType pack) { return Preferences::GetBool(GetSeenPPKey(pack), false); }
void SeasonalPackManager::SetPackSeen(PackType pack) {
  Preferences::SetBool(GetSeenPPKey(pack), true);
  // Seeing the welcome pack also sets the start timer of the endless treasure event, provided that
  // its manager exists.
  if (pack == PackType::WELCOME && EndlessTreasureManager::HasInstance()) {
    EndlessTreasureManager::Instance()->SetEventStartTimer();
  }
}

bool SeasonalPackManager::IsPackPurchased(PackType pack) { return Preferences::GetBool(GetPPKey(pack), false); }
void SeasonalPackManager::SetPackPurchased(PackType pack) { Preferences::SetBool(GetPPKey(pack), true); }
