#pragma once

#include "social/rewards/QivSocialRewarder.h"

class Button;
class Material;
class QivText;

// A life or some coins for a video.
class FreeSocialRewardsButton : public Component {
 public:
  static void Describe(Members<FreeSocialRewardsButton>& members);

  Ref<GameObject> content;
  RewardType reward = RewardType::LIFE;
  Ref<Button> button;
  Ref<QivText> rewardText, freeText;
  Ref<Material> locked, unLocked;
  bool hideObj = false;  // instead of greying it out

  void ButtonClicked();
  void CheckRewardsAvailable();
  void SetActive(bool canPress);

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  QivSocialRewarder::Reward rewards;
};
