/*
 * Keeps the known sales in one static list and picks the largest active one of a type. A sale that
 * has run out stays in the list until it is removed, so the lookups check IsActive each time.
 * Sales are shared pointers, so a caller gets the same object that the list holds.
 */
#include "economy/shop/DailySale.h"

#include "core/helpers/QivRandom.h"
#include "engine/culture/Culture.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"

using SaleInfo = DailySale::SaleInfo;
using Texts = Localization;

// Began two hours ago and lasted one, so it ended an hour ago; the type NONE makes it invalid as
// well.
SaleInfo::SaleInfo() : SaleInfo(0, Type::NONE, DateTime::UtcNow().AddHours(-2), 1) {}

SaleInfo::SaleInfo(float sale, Type saleType, DateTime start, int hours)
    : SaleInfo(sale, saleType, start, start.AddHours(hours)) {}

SaleInfo::SaleInfo(float sale, Type saleType, DateTime start, DateTime end)
    : sale(sale), saleType(saleType), start(start), end(end) {}

void SaleInfo::Describe(Members<SaleInfo>& members) {
  members("sale", &SaleInfo::sale);
  members("saleType", &SaleInfo::saleType);
  members("start", &SaleInfo::start);
  members("end", &SaleInfo::end);
}

bool SaleInfo::IsValid() const {
  // Both types mean nothing without a value above zero; NONE fails below whatever its value.
  if (saleType == Type::BONUS_MULTIPLIER || saleType == Type::IN_APP_BONUS) return sale > 0;
  return saleType != Type::NONE;
}

bool SaleInfo::IsActive() const {
  const DateTime now = DateTime::UtcNow();
  // Both bounds are exclusive. At exactly its end a sale is neither active nor expired, since
  // IsExpired asks for a later time.
  return IsValid() && start < now && now < end;
}

TimeSpan SaleInfo::TimeRemaining() const { return IsActive() ? end - DateTime::UtcNow() : TimeSpan(); }

std::string SaleInfo::NotificationTitle() const {
  if (saleType == Type::BONUS_MULTIPLIER) return Format("{0}x Bonus Now", sale);
  if (saleType == Type::IN_APP_BONUS) return Format("{0}% " + TextStrings::Get(Texts::ID_SALE_NOTIF_TITLE), sale);
  return Communicator::GAME_NAME;
}

namespace {

std::string Counted(int count, const std::string& unit) {
  return std::to_string(count) + " " + unit + (count == 1 ? "" : "s");
}

std::string LengthText(const SaleInfo& sale) {
  // A length of 47 hours gives "47 hours", 48 give "2 days" and 60 also "2 days", as the rest is
  // dropped.
  const int hours = static_cast<int>((sale.end - sale.start).TotalHours());
  return hours > 47 ? Counted(hours / 24, "day") : Counted(hours, "hour");
}

}  // namespace

std::string SaleInfo::NotificationMessage() const {
  if (saleType == Type::BONUS_MULTIPLIER) {
    return Format("{0}x Bonus coins. {1} remaining.", sale, LengthText(*this));
  }
  if (saleType != Type::IN_APP_BONUS) return TextStrings::Get(Texts::ID_LOVE);
  const auto text =
      QivRandom::pickRandom(Texts::ID_SALE_NOTIF_DESC, Texts::ID_SALE_NOTIF_DESC_1, Texts::ID_SALE_NOTIF_DESC_2);
  // The cast drops the fraction, so 12.5 is shown as 12.
  return TextStrings::GetFmt(text, static_cast<int>(sale));
}

std::string SaleInfo::ToString() const {
  return Format("[SaleInfo] sale:{0}, saleType:{1}, start:{2}, end:{3}", sale, EnumName(saleType), start.ToText(),
                end.ToText());
}

// --- the list

bool DailySale::AddActive(const Sale& sale) {
  if (!sale || !sale->IsActive()) return false;
  Add(sale);
  return true;
}

// Takes sales that are still to come or already over, but needs one that isn't null.
void DailySale::Add(const Sale& sale) {
  sales->push_back(sale);
  QivLog::Info("Added sale: " + sale->ToString());
}

void DailySale::ClearExpired() {
  // A sale that is still waiting stays, because only its end counts.
  std::erase_if(*sales, [](const Sale& sale) { return sale->IsExpired(); });
}

void DailySale::ClearEndless() {
  std::erase_if(*sales, [](const Sale& sale) { return sale->end == DateTime::Max(); });
}

std::string DailySale::PrintActiveSales() {
  std::string text;
  for (const Sale& sale : *sales) {
    if (sale->IsActive()) text += sale->ToString() + " , ";
  }
  return text;
}

float DailySale::GetMaxSaleValue(Type type) {
  const Sale largest = GetLargestSale(type);
  return largest ? largest->sale : 0;
}

DailySale::Sale DailySale::GetLargestSale(Type type) {
  Sale largest;
  for (const Sale& sale : *sales) {
    if (sale->saleType != type || !sale->IsActive()) continue;
    // With equal values the earlier one in the list wins.
    if (!largest || sale->sale > largest->sale) largest = sale;
  }
  return largest;
}
