/*
 * Runs the rewards screen: a set of action buttons and one collect button. Show picks lives or
 * gems for the whole screen and gives each action button its reward; a tap sends that to
 * QivSocialRewarder, and what is earned returns through RewardUser to the collect button.
 * RewardStatusChanged ties them together: presenting or collecting a reward raises it, and the
 * action buttons check themselves again. Init has to run before Show, since it finds the buttons.
 */
#include "social/rewards/SocialRewardsUI.h"

#include "core/helpers/QivStringLib.h"
#include "engine/ui/Image.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"
#include "ui/effects/CanvasGroupExt.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(CollectReward, QivButtonInteractable) { FIELDS(icon, quantity); }

// An arrival on the map may have paid it meanwhile.
bool CollectReward::IsRewardPening(RewardType type) const {
  const Shared<GiftReward>& held = type == RewardType::LIFE ? lifeReward : coinReward;
  // Holding a gift isn't enough: its Id must still be among the owed ones. An empty slot gives
  // false.
  return held && std::ranges::any_of(OwedGifts::All(), [&](const auto& owed) { return owed->Id == held->Id; });
}

void CollectReward::Show() {
  if (IsRewardPending()) Present(showForType);
}

void CollectReward::Show(const Shared<GiftReward>& reward) {
  // Every gift that isn't a life goes into the coin slot, replacing what was there.
  const RewardType type = reward->type == GiftType::LIFE ? RewardType::LIFE : RewardType::GOLD;
  Held(type) = reward;
  Present(type);
}

void CollectReward::Present(RewardType type) {
  const auto sprites = SpriteLoader::Instance();
  icon->sprite = type == RewardType::LIFE ? sprites->questBoostIcon.life : sprites->inAppItems.goldIcon;
  // The slot must be filled by now. One caller has just stored the gift, the other has checked
  // that it is pending.
  quantity->Set(std::to_string(Held(type)->quantity));
  gameObject->SetActive(true);
  SocialRewardsUI::RewardStatusChanged->Raise();
}

void CollectReward::OnClick() {
  QivButtonInteractable::OnClick();
  // The slot is emptied before the gift is given, so a second tap finds nothing to give.
  if (const Shared<GiftReward> gift = std::exchange(Held(showForType), nullptr)) {
    if (showForType == RewardType::GOLD) {
      GiftManager::Instance()->GiveGift(gift);
    } else {
      GiftManager::Instance()->AwardGiftImmediately(gift);
    }
  }
  gameObject->Get<TweenMe>()->CloseDisable();
  // This comes after the slot is emptied, so the action buttons no longer see a pending reward and
  // can light up again.
  SocialRewardsUI::RewardStatusChanged->Raise();
}

COMPONENT(SocialRewardActionButton, QivButtonInteractable) {
  FIELDS(parentButton, tickObj, rewardImage, rewardText, action);
}

void SocialRewardActionButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  // The subscription lasts from creation to destruction, so a button also keeps up while it is
  // hidden.
  SocialRewardsUI::RewardStatusChanged->AddOnce(this, &SocialRewardActionButton::Check);
  if (action == RewardAction::WATCH_VIDEO)
    RewardedVideoAds::OnAdLoaded->AddOnce({this, &SocialRewardActionButton::Check});
}

void SocialRewardActionButton::OnDestroyed() {
  SocialRewardsUI::RewardStatusChanged->Remove(this, &SocialRewardActionButton::Check);
  RewardedVideoAds::OnAdLoaded->Remove(this, &SocialRewardActionButton::Check);
}

int SocialRewardActionButton::MyLifeRewards() const {
  // The index is the value of RewardAction: login gives 6 lives, a video 1 and INSTALL_APP none. A
  // new action needs an entry here, or at() throws.
  constexpr std::array lives = {6, 2, 2, 2, 1, 0};
  return lives.at(static_cast<size_t>(action));
}

void SocialRewardActionButton::InitLife() {
  reward = {RewardType::LIFE, MyLifeRewards()};
  rewardImage->sprite = SpriteLoader::Instance()->itemSprites.life;
  Check();
}

void SocialRewardActionButton::InitGems() {
  // The amount is only read, not drawn. With no draw before it the quantity is 0, and Check greys
  // the button out.
  reward = {RewardType::GOLD, QivSocialRewarder::Instance()->GetCoinReward(action)};
  rewardImage->sprite = SpriteLoader::Instance()->inAppItems.goldIcon;
  Check();
}

void SocialRewardActionButton::Check() {
  // Events can arrive before the screen was first shown, when there is no reward to display yet.
  if (!reward || !QivSocialRewarder::HasInstance()) return;
  const bool isDone = action == RewardAction::FB_LOGIN && FacebookManager::Instance()->HasGrantedFriendsPermissions();
  rewardImage->gameObject->SetActive(!isDone);
  tickObj->SetActive(isDone);
  rewardText->Set(isDone ? TextStrings::Get(Localization::ID_COLLECTED)
                         : TextStrings::Get(Localization::ID_GET_FREE) + " " +
                               QivStringLib::getNumberString(reward->quantity));
  // While a reward of the shown kind waits to be collected, no action is open. The collect button
  // has a single slot for each kind, and another reward would replace it.
  const bool earns = QivSocialRewarder::Instance()->IsAvailable(action) && reward->quantity > 0 &&
                     SocialRewardsUI::HasInstance() && !SocialRewardsUI::Instance()->IsRewardPending();
  parentButton->Get<CanvasGroupExt>()->DisableCanvas(!earns);
}

void SocialRewardActionButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  // value() throws if neither InitLife nor InitGems has run.
  QivSocialRewarder::Instance()->Act(action, reward.value());
  // A video button is refreshed by OnAdLoaded and RewardStatusChanged instead.
  if (action != RewardAction::WATCH_VIDEO) Check();
}

COMPONENT(SocialRewardsUI, Component) {
  FIELDS(myTweener);
  OPERATIONS(Close);
}

void SocialRewardsUI::Init() {
  // The search includes inactive objects, so buttons that start hidden are found too.
  socialButtons = gameObject->GetAllBelow<SocialRewardActionButton>(Search::InactiveToo);
  rewarderCollectBtn = gameObject->GetBelow<CollectReward>(Search::InactiveToo);
  rewarderCollectBtn->gameObject->SetActive(false);
  gameObject->SetActive(false);
}

void SocialRewardsUI::Show(RewardType type) {
  // The kind is set before the buttons are filled because their Check asks whether a reward of
  // this kind is pending.
  rewarderCollectBtn->SetRewardType(type);
  rewarderCollectBtn->gameObject->SetActive(false);
  // The cast picks the Show without arguments, which brings back a reward left uncollected
  // earlier.
  myTweener->Show({rewarderCollectBtn.Get(), static_cast<void (CollectReward::*)()>(&CollectReward::Show)});
  for (const Ref<SocialRewardActionButton>& button : socialButtons) {
    type == RewardType::LIFE ? button->InitLife() : button->InitGems();
  }
}

void SocialRewardsUI::Close() {
  myTweener->Close();
  // Only the button is hidden. Its slots keep their gifts for the next Show.
  rewarderCollectBtn->gameObject->SetActive(false);
}

// This is the text last put on the button, so it may also be a number of lives.
std::string SocialRewardsUI::collectedCoin() const { return rewarderCollectBtn->quantity->Get(); }
