/*
 * Binds the fields of the offer's asset to their names and answers two questions about it: which
 * products are on sale, and what a bought one gives. Both answers are worked out from the same
 * list of packs at each call.
 */
#include "passes/offers/WelcomepackDataSO.h"

#include "engine/assets/Resources.h"
#include "engine/picture/Picture.h"
#include "engine/records/EnumNames.h"
#include "rewards/ReasonLabel.h"

void WelcomePackData::Describe(Members<WelcomePackData>& members) {
  members("giftTypes", &WelcomePackData::giftTypes);
  members("rewardSprite", &WelcomePackData::rewardSprite);
  members("giftValue", &WelcomePackData::giftValue);
}

void WelcomePackDataList::Describe(Members<WelcomePackDataList>& members) {
  members("welcomePackDatas", &WelcomePackDataList::welcomePackDatas);
  members("welcomePackIAPID", &WelcomePackDataList::welcomePackIAPID);
}

DATA_ASSET(WelcomepackDataSO) {
  members("welcomePackDataList", &WelcomepackDataSO::welcomePackDataList);
  members("comboIapID", &WelcomepackDataSO::comboIapID);
}

Ref<WelcomepackDataSO> WelcomepackDataSO::Load() { return Resources::Get<WelcomepackDataSO>("ThreeInOneOffer"); }

// The order is part of the contract: the popup uses a place in this list as the number of its
// button and price label.
List<std::string> WelcomepackDataSO::ProductIds() const {
  List<std::string> ids;
  for (const auto& pack : welcomePackDataList) ids.push_back(pack.welcomePackIAPID);
  ids.push_back(comboIapID);
  return ids;
}

List<Shared<GiftReward>> WelcomepackDataSO::GiftsOf(const std::string& productId) const {
  List<Shared<GiftReward>> gifts;
  for (const auto& pack : welcomePackDataList) {
    // The combination's id passes for each pack, so it gathers the gifts of them all. An id that
    // matches nothing leaves the list empty.
    if (productId != pack.welcomePackIAPID && productId != comboIapID) continue;
    for (const WelcomePackData& entry : pack.welcomePackDatas) {
      // Each kind gets the full value, not a share: two kinds with a value of 3 make two gifts of
      // 3.
      for (const GiftType type : entry.giftTypes) {
        gifts.push_back(MakeShared<GiftReward>(type, entry.giftValue, ReasonLabel::ThreeinOnePurchase));
      }
    }
  }
  return gifts;
}
