#pragma once

#include "core/QivSingleton.h"
#include "economy/shop/DailySale.h"

// For a short time each pack of gems holds more. Now and then such a sale begins with the game; others are planned
// ahead, so that the phone can announce them.
class SaleManager : public QivSingleton<SaleManager> {
 public:
  static constexpr const char* PP_SALE_KEY = "SaleManagerSales";
  static constexpr const char* LastNowSaleKey = "LastSale";  // when the player last saw one

  static inline Static<Event<>> ActiveSalesUpdated;  // the stored sales are known

  // The largest sale of now in percent, or 0.
  static int GetIAPSale();
  static bool IsIAPSaleOn() { return GetIAPSale() > 0; }
  static DailySale::Sale GetIAPSaleInfo();
  // The shop has shown it.
  static void SaleViewed();

  void ActivateTestSale();
  // Plans one sale for each of these hours ahead, in place of those that were planned before.
  List<DailySale::Sale> GetFutureSales(const List<int>& hourGaps);

  // Players with a royalty pass have a sale of their own beside all others. It doesn't end by itself.
  void CreateRoyaltyPassSale();
  static void ClearRoyaltyPassSale();

  void Init() override;
  // A sale that the phone has announced may have begun meanwhile.
  void RefreshPause() override;

 private:
  void CreateNowSales();
  bool AddStoredSales();

  List<DailySale::Sale> localActiveSales;  // the planned ones that have begun
};
