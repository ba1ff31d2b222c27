/*
 * Lists a gift's members by name and turns it into text for the log or the screen.
 */
#include "rewards/GiftReward.h"

#include "engine/records/EnumNames.h"
#include "rewards/QivGiftExtensions.h"
#include "text/TextStrings.h"

void GiftReward::Describe(Members<GiftReward>& members) {
  members("Id", &GiftReward::Id);
  members("type", &GiftReward::type);
  members("quantity", &GiftReward::quantity);
  members("reason", &GiftReward::reason);
}

std::string GiftReward::ToText() const {
  return "[" + EnumName(type) + ":" + std::to_string(quantity) + ":" + EnumName(reason) + "]";
}

std::string GiftReward::GetRewardText() const {
  if (quantity < 1) return "";
  if (!QivGiftExtensions::IsInfiniteTypeGift(type)) return std::to_string(quantity);
  const int hours = quantity / 60, minutes = quantity % 60;
  // 150 minutes fill both parts, as 2 and 30. The space stays even when one part is empty, as with
  // 45 or 120.
  return (hours > 0 ? TextStrings::GetFmt(Localization::ID_HRS, hours) : "") + " " +
         (minutes > 0 ? TextStrings::GetFmt(Localization::ID_MINUTES, minutes) : "");
}

// The argument only selects this overload; its value isn't read.
std::string GiftReward::GetRewardText(bool) const {
  return QivGiftExtensions::IsInfiniteTypeGift(type) ? "" : GetRewardText();
}
