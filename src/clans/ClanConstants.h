#pragma once

class ClanConstants {
 public:
  static constexpr int CLAN_CREATE_COST = 2000;
  static constexpr int CLAN_ICON_FIRST_ID = 1;
  static constexpr int CLAN_ICON_LAST_ID = 12;
  static constexpr int GIFT_MAX_HELPS = 3;
  static constexpr int GIFT_INVENTORY_MAX_HELPS = 6;
  static constexpr int MAX_PLAYERS_IN_CLAN = 50;

  // Testers can have clans that fill up quickly and lives that can be asked for again soon.
  static bool IsClanTestOn();
  static int GetClanMaximumCapacity() { return IsClanTestOn() ? 5 : MAX_PLAYERS_IN_CLAN; }
  // "12/50"
  static std::string CapacityText(int members);
};
