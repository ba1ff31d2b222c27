#pragma once

#include "core/QivSingleton.h"
#include "rewards/GiftReward.h"
#include "rewards/VeteranGiftRecord.h"

class Image;
class PlaneTweener;
class QivText;
class Sprite;

namespace VeteranReward {

// What the rows show for a crown: coins, hours of lives, boosts.
struct VeteranData {
  static void Describe(Members<VeteranData>& members);
  CrownType cType = CrownType::BRONZE;
  List<int> rewardsCount;
};

struct VeteranRow {
  static void Describe(Members<VeteranRow>& members);
  Ref<GameObject> row;
  Ref<Image> icon;
  Ref<QivText> text;
  Ref<Sprite> iconSprite;
  VeteranData veteranData;  // of the crown with this row's number
};

}  // namespace VeteranReward

// Shows a crown and its gift. Its button collects first, and then closes.
class VeteranUIHandler : public Component {
 public:
  static void Describe(Members<VeteranUIHandler>& members);

  List<VeteranReward::VeteranRow> veteranRows;
  Ref<Image> crown;
  List<Ref<Sprite>> crowns;
  Ref<QivText> daysPlayed, information, exactDays, onlydays, collectText;
  Ref<PlaneTweener> planeTweener;
  CrownType crownType = CrownType::BRONZE;

  void Show();
  void UpdateUI(int crownYears);
  void UpdatePopupText(const std::string& postfix, const std::string& description, bool isDays);
  void CollectRewards();
  // Gives without asking whether the gift was taken.
  void GetReward() { RewardGiftInStyle(); }

 private:
  void OnEnabled() override;
  void SetCrown();
  void SetUI();
  void RewardGiftInStyle();
  void OnAwarded();

  int years = 0;
};

namespace VeteranReward {

// Thanks the player 100 and 200 days after the installation, and at each full year.
class VeteranHandler : public QivSingleton<VeteranHandler> {
 public:
  static constexpr const char* POPUP_NAME = "VeteranPopUp";

  bool CheckVeteranAvailability();
  bool CheckRewardTaken() const;
  void Show();

 private:
  void SetCrownDetail();

  CrownType crownType = CrownType::NONE;
  int years = 0;
  Ref<VeteranUIHandler> popup;
};

}  // namespace VeteranReward
