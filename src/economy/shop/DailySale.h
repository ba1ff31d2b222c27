#pragma once

#include "engine/culture/DateTime.h"

// The sales for a limited time that are known to this run of the game. Nothing in the game calls ClearSale or
// ClearExpired yet.
class DailySale {
 public:
  struct SaleInfo {
    enum class Type { NONE, BONUS_MULTIPLIER, IN_APP_BONUS };  // the numbers are stored

    SaleInfo();  // one that is over
    SaleInfo(float sale, Type saleType, DateTime start, int hours);
    SaleInfo(float sale, Type saleType, DateTime start, DateTime end);
    static void Describe(Members<SaleInfo>& members);

    float sale = 0;  // a factor, or percents on top of what is bought
    Type saleType = Type::NONE;
    DateTime start, end;  // on the device's UTC clock, which needs no network

    bool IsValid() const;
    bool IsActive() const;
    bool IsExpired() const { return DateTime::UtcNow() > end; }
    bool IsWaiting() const { return DateTime::UtcNow() < start; }
    TimeSpan TimeRemaining() const;  // zero while it isn't active
    // Short enough to press the player for time.
    bool IsTimeBasedSale() const { return TimeRemaining() < TimeSpan::FromDays(2); }

    std::string NotificationTitle() const;
    std::string NotificationMessage() const;
    std::string ToString() const;
  };
  using Sale = Shared<SaleInfo>;
  using Type = SaleInfo::Type;

  // Refuses a sale that isn't active now.
  static bool AddActive(const Sale& sale);
  static void Add(const Sale& sale);
  static void Remove(const Sale& sale) { sales->Remove(sale); }
  static void ClearSale() { sales->clear(); }
  static void ClearExpired();
  static void ClearEndless();  // those that a pass brought
  static std::string PrintActiveSales();

  // Both look at the active sales alone.
  static float GetMaxSaleValue(Type type);
  static Sale GetLargestSale(Type type);

 private:
  static inline Static<List<Sale>> sales;
};
