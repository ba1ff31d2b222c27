/*
 * Gives each field of an operators' gift the text name under which it is described. The names
 * stand apart from the members, so a field can be renamed in the code while its string stays, and
 * a new field needs its own entry here.
 */
#include "rewards/AdminGift.h"

void AdminGift::Describe(Members<AdminGift>& members) {
  members("Id", &AdminGift::Id);
  members("Title", &AdminGift::Title);
  members("Message", &AdminGift::Message);
  members("AdvertiserId", &AdminGift::AdvertiserId);
  members("DeviceId", &AdminGift::DeviceId);
  members("PlayerId", &AdminGift::PlayerId);
  members("QivasId", &AdminGift::QivasId);
  members("FireAuthId", &AdminGift::FireAuthId);
  members("AwardCoins", &AdminGift::AwardCoins);
  members("InfiniteLifeMinutes", &AdminGift::InfiniteLifeMinutes);
  members("UnlockTillLevel", &AdminGift::UnlockTillLevel);
  members("ExpiryUtc", &AdminGift::ExpiryUtc);
  members("AwardBombs", &AdminGift::AwardBombs);
  members("AwardColorful", &AdminGift::AwardColorful);
  members("AwardFireball", &AdminGift::AwardFireball);
  members("AwardSnake", &AdminGift::AwardSnake);
  members("AwardArrow", &AdminGift::AwardArrow);
}
