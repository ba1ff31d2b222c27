/*
 * Offers a life or coins for watching a video and keeps the button in step with what can be
 * earned. Enabling it subscribes to the events that can change the answer and checks once;
 * disabling it unsubscribes. Each check sets the look and the stored reward, and a tap passes that
 * reward to QivSocialRewarder, which runs the video and the payout.
 */
#include "social/rewards/FreeSocialRewardsButton.h"

#include "economy/ItemManager.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "social/rewards/SocialRewardsUI.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(FreeSocialRewardsButton, Component) {
  FIELDS(content, reward, button, rewardText, freeText, locked, unLocked, hideObj);
  OPERATIONS(ButtonClicked);
}

void FreeSocialRewardsButton::OnEnabled() {
  SocialRewardsUI::RewardStatusChanged->AddOnce(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
  CheckRewardsAvailable();
  if (reward == RewardType::LIFE)
    ItemManager::LifeChanged->AddOnce(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
  QivSocialRewarder::OnRewarded->AddOnce(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
}

void FreeSocialRewardsButton::OnDisabled() {
  SocialRewardsUI::RewardStatusChanged->Remove(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
  ItemManager::LifeChanged->Remove(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
  QivSocialRewarder::OnRewarded->Remove(this, &FreeSocialRewardsButton::CheckRewardsAvailable);
}

void FreeSocialRewardsButton::ButtonClicked() {
  QivSocialRewarder::Instance()->Act(RewardAction::WATCH_VIDEO, rewards);
}

void FreeSocialRewardsButton::CheckRewardsAvailable() {
  const auto rewarder = QivSocialRewarder::Instance();
  const bool isAvailable = rewarder->IsRewardsAvailable();
  if (isAvailable) QivLog::Warn("IsRewardsAvailable" + EnumName(reward));
  if (!isAvailable && rewardText) rewardText->Set("");
  // A life button ends here, so its reward stays the default of one life and neither hideObj nor
  // the materials play a part.
  if (reward == RewardType::LIFE) return content->SetActive(isAvailable && !ItemManager::Instance()->IsLifeFull());
  // The draw must come before the amount is read. Keeping the amount in the field makes the number
  // shown the one that a tap asks for.
  if (isAvailable) rewarder->SetCoinReward();
  rewards = {RewardType::GOLD, rewarder->GetCoinReward(RewardAction::WATCH_VIDEO)};
  SetActive(isAvailable && rewards.quantity != 0);
  if (!isAvailable) return;
  rewardText->Set(std::to_string(rewards.quantity));
  freeText->Set(TextStrings::Get(Localization::ID_FREE));
}

void FreeSocialRewardsButton::SetActive(bool canPress) {
  if (hideObj) return content->SetActive(canPress);
  button->interactable = canPress;
  const Ref<Material> look = canPress ? unLocked : locked;
  // Inactive images get the material too, so they look right if they are switched on later.
  for (const auto& image : content->GetAllBelow<Image>(Search::InactiveToo)) image->material = look;
  if (const Ref<Image> own = gameObject->Get<Image>()) own->material = look;
}
