#pragma once

#include "core/QivSingleton.h"
#include "core/time/Interval.h"
#include "monetization/offers/PackType.h"

// Knows which season it is, and which offer packs the player has seen and bought.
class SeasonalPackManager : public QivSingleton<SeasonalPackManager> {
 public:
  using PackType = ::PackType;

  // The whole game is decorated anew.
  static inline Static<Event<>> onThemeChange;

  static bool IsChristmas();
  static bool IsHalloween();
  static bool IsValentine();

  static TimeSpan GetChristmasSaleTimeRemaining();
  // Only the Christmas pack is sold for a time; empty for all others.
  static std::string GetSaleTimeRemaining(PackType pack);

  static bool IsPackSeen(PackType pack);
  static void SetPackSeen(PackType pack);
  static bool IsPackPurchased(PackType pack);
  static void SetPackPurchased(PackType pack);

  static std::string GetSeenPPKey(PackType pack);
  static std::string GetPPKey(PackType pack);

  // Nothing in the game calls this yet.
  static TimeSpan GetHalloweenSaleTimeRemaining();

 private:
  // In the year that is: the trusted clock may learn of a long absence only after the start.
  static DateInterval HalloweenTime();

  // The seasons belong to the year in which the game was started, so that one goes on across the new year.
  const int year = DateTime::Now().Year();
  const DateInterval ChristmasTime{year, 12, 1, year + 1, 1, 6};
  const DateInterval extraChristmasTime{year, 1, 1, year, 1, 1};
  const DateInterval ValentinesTime{year, 2, 4, year, 2, 16};
};
