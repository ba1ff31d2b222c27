/*
 * Fills a tile with the gifts of its container and shows them in one of three looks. SetRewardData
 * hides all looks, fetches the gifts and lets SetRewardsUI choose by their number, and
 * GetGiftsData does the same before it returns the list. The chest's animation is run separately,
 * by PlayIdleAnim and StopChestAnim.
 */
#include "events/island/CupidTileRewardHandler.h"

#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "events/island/CupidGameplayManager.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

void ShowOnTile(const CupidTileRewardUI& item, const GiftReward& gift) {
  item.spriteReward->sprite = GiftManager::Instance()->GetCupidGiftIcon(gift.type);
  item.spriteReward->gameObject->SetLocalScale(CupidGameplayManager::GetGiftItemScale(gift.type));
  // An item without a text shows its icon alone.
  if (item.textRewardQuantity) item.textRewardQuantity->Set(CupidTileRewardHandler::Amount(gift.type, gift.quantity));
}

}  // namespace

void CupidTileRewardUI::Describe(Members<CupidTileRewardUI>& members) {
  members("spriteReward", &CupidTileRewardUI::spriteReward);
  members("textRewardQuantity", &CupidTileRewardUI::textRewardQuantity);
}

COMPONENT(CupidTileRewardHandler, Component) {
  FIELDS(singleRewardObject, multipleRewardsObject, chestRewardObject, singleRewardItem, multipleRewardItems,
         chestAnimation);
}

std::string CupidTileRewardHandler::Amount(GiftType type, int quantity) {
  return type == GiftType::INFINITE_LIFE ? TextStrings::GetFmt(Localization::ID_MINUTES, quantity)
                                         : std::to_string(quantity);
}

void CupidTileRewardHandler::SetRewardData(const CupidIslandTileRewardContainerData& reward) {
  // SetRewardsUI only switches looks on. Without this, a tile that goes from a chest to one gift
  // would show both.
  HideAllRewards();
  gifts = CupidGameplayManager::Instance()->GetGift(reward);
  SetRewardsUI();
}

const List<Shared<GiftReward>>& CupidTileRewardHandler::GetGiftsData(const CupidIslandTileRewardContainerData& reward) {
  SetRewardData(reward);
  // This refers to the handler's own list, which the next SetRewardData replaces.
  return gifts;
}

void CupidTileRewardHandler::SetRewardsUI() {
  // One gift takes the single look and three or more take the chest. Two take the multiple look if
  // exactly two items are set up, which also keeps the index in the loop within range.
  if (gifts.size() == 1) {
    singleRewardObject->SetActive(true);
    ShowOnTile(singleRewardItem, *gifts[0]);
  } else if (gifts.size() > 2) {
    chestRewardObject->SetActive(true);
  } else if (gifts.size() == multipleRewardItems.size()) {
    multipleRewardsObject->SetActive(true);
    for (size_t i = 0; i < gifts.size(); i++) ShowOnTile(multipleRewardItems[i], *gifts[i]);
  }
}

void CupidTileRewardHandler::HideAllRewards() {
  for (const auto& variant : {singleRewardObject, multipleRewardsObject, chestRewardObject}) variant->SetActive(false);
}

void CupidTileRewardHandler::PlayIdleAnim() {
  chestAnimation->gameObject->SetActive(true);
  PlayAnim("RewardChest-Open", 1);
}

void CupidTileRewardHandler::StopChestAnim() { chestAnimation->gameObject->SetActive(false); }

void CupidTileRewardHandler::PlayAnim(const std::string& name, float timeScale) {
  if (!chestAnimation->HasState()) return QivLog::Error("The animation state of a tile's chest is missing");
  // Back to the setup pose first, so that nothing of an earlier run is left in the new one.
  chestAnimation->SetToSetup();
  chestAnimation->timeScale = timeScale;
  chestAnimation->Play(name, false);
}
