/*
 * Shows the number of gifts the player holds and lets a level's badge spend one of them. Both
 * parts work on the receivedGifts list of ClanManager: the button draws its count again when
 * OnClaimGift fires, and the badge hands over the first entry when it is clicked.
 */
#include "clans/chat/ClanGift.h"

#include "clans/ClanManager.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "economy/BoostType.h"
#include "engine/ui/Image.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftReward.h"
#include "ui/texts/QivText.h"

COMPONENT(ClanGift, QivButtonInteractable) { FIELDS(giftCnt, plusBubbles); }

void ClanGift::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  plusBubbles->SetActive(ClanManager::Instance()->IsUnlocked());
  ClanManager::OnClaimGift->AddOnce(this, &ClanGift::SetTicketText);
  // The event tells only of later claims, so gifts that came while the button was disabled are
  // counted here.
  SetTicketText();
}

void ClanGift::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  ClanManager::OnClaimGift->Remove(this, &ClanGift::SetTicketText);
}

void ClanGift::SetTicketText() { giftCnt->Set(std::to_string(ClanManager::Instance()->receivedGifts.Count())); }

COMPONENT(ClanRewardGameSceneManager, Component) {
  FIELDS(myClanImage, defaultBoosterType);
  OPERATIONS(onClickClanReward);
}

// The level's objects outlive a change of clan.
void ClanRewardGameSceneManager::OnEnabled() {
  if (!ClanManager::HasInstance() || ClanManager::Instance()->MyClanId().empty()) return;
  myClanImage->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(ClanManager::Instance()->MyClanIconId());
}

void ClanRewardGameSceneManager::onClickClanReward() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // The list has to hold something, because its first entry is read below.
  if (!GameplayController::HasInstance() || !clans->IsUnlocked() || clans->receivedGifts.empty()) return;
  clans->GiftConsumed(clans->receivedGifts[0].GiftType, clans->receivedGifts[0].GiftCount, 0);
  clans->isClanRewardEnabled = false;
  clans->haveUsedHelp = true;
  GameplayController::Instance()->clanRewardIcon->SetActive(false);
}

// A boost without a gift of its own gives UNKNOWN, so a caller has to expect it. Magic is the one
// pair whose names differ.
GiftType ClanRewardGameSceneManager::GetGiftType(BoostType boost) {
  switch (boost) {
    case BoostType::Bomb:
      return GiftType::BOMB;
    case BoostType::Magic:
      return GiftType::COLORFUL;
    case BoostType::Fireball:
      return GiftType::FIREBALL;
    case BoostType::Snake:
      return GiftType::SNAKE;
    default:
      return GiftType::UNKNOWN;
  }
}
