#include "rewards/GiftReward.h"

#include "engine/base/EnumNames.h"

void GiftReward::Describe(Members<GiftReward>& members) {
  members("Id", &GiftReward::Id);
  members("type", &GiftReward::type);
  members("quantity", &GiftReward::quantity);
  members("reason", &GiftReward::reason);
}

std::string GiftReward::ToText() const {
  return "[" + EnumName(type) + ":" + std::to_string(quantity) + ":" + EnumName(reason) + "]";
}
