#pragma once

#include "engine/assets/DataAsset.h"
#include "rewards/GiftReward.h"

class Sprite;

// One picture of a pack: so many of each of its kinds.
struct WelcomePackData {
  static void Describe(Members<WelcomePackData>& members);

  List<GiftType> giftTypes;
  Ref<Sprite> rewardSprite;
  int giftValue = 0;  // minutes for the timed kinds
};

struct WelcomePackDataList {
  static void Describe(Members<WelcomePackDataList>& members);

  List<WelcomePackData> welcomePackDatas;
  std::string welcomePackIAPID;
};

// The three packs of the three-in-one offer.
class WelcomepackDataSO : public DataAsset {
 public:
  static void Describe(Members<WelcomepackDataSO>& members);
  static Ref<WelcomepackDataSO> Load();

  List<WelcomePackDataList> welcomePackDataList;
  std::string comboIapID;

  // Those of the packs, then that of all together.
  List<std::string> ProductIds() const;
  List<Shared<GiftReward>> GiftsOf(const std::string& productId) const;
};
