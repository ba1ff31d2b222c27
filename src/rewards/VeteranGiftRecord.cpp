#include "rewards/VeteranGiftRecord.h"

void VeteranGiftRecord::Describe(Members<VeteranGiftRecord>& members) {
  members("isSilverRewardTaken", &VeteranGiftRecord::isSilverRewardTaken);
  members("isBronzeRewardTaken", &VeteranGiftRecord::isBronzeRewardTaken);
  members("isGoldRewardTaken", &VeteranGiftRecord::isGoldRewardTaken);
}
