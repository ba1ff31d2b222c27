/*
 * Lists the record's fields by name for storage and writes them out as text.
 */
#include "rewards/VeteranGiftRecord.h"

void VeteranGiftRecord::Describe(Members<VeteranGiftRecord>& members) {
  members("isSilverRewardTaken", &VeteranGiftRecord::isSilverRewardTaken);
  members("isBronzeRewardTaken", &VeteranGiftRecord::isBronzeRewardTaken);
  members("isGoldRewardTaken", &VeteranGiftRecord::isGoldRewardTaken);
}

std::string VeteranGiftRecord::ToText() const {
  // Gold counts years, so two years read "Gold : 2", while the others go through BoolText.
  return "Values\nSilver  : " + BoolText(isSilverRewardTaken) + " Gold : " + std::to_string(isGoldRewardTaken) +
         " Bronze : " + BoolText(isBronzeRewardTaken);
}
