#pragma once

#include <string>

// The loyalty crowns of players who stay.
enum class CrownType { BRONZE = 0, SILVER = 1, GOLD = 2, NONE = 3 };

// Which crowns' gifts the player has taken, as the cloud remembers it.
struct VeteranGiftRecord {
  bool isSilverRewardTaken = false;
  bool isBronzeRewardTaken = false;
  int isGoldRewardTaken = 0;  // for how many years

  static void Describe(Members<VeteranGiftRecord>& members);
  std::string ToText() const;
  bool operator==(const VeteranGiftRecord&) const = default;
};
