#pragma once

#include "engine/culture/DateTime.h"

// A gift that the game's operators have set aside for one player, named by any of the identities.
struct AdminGift {
  std::string Id;
  std::string Title;
  std::string Message;
  std::string AdvertiserId;
  std::string DeviceId;
  std::string PlayerId;
  std::string QivasId;
  std::string FireAuthId;
  int AwardCoins = 0;
  int InfiniteLifeMinutes = 0;
  int UnlockTillLevel = 0;
  DateTime ExpiryUtc;
  int AwardBombs = 0;
  int AwardColorful = 0;
  int AwardFireball = 0;
  int AwardSnake = 0;
  int AwardArrow = 0;

  static void Describe(Members<AdminGift>& members);
};
