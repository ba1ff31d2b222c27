/*
 * Decides where the shots earned by a video go: to a level that is starting, to an open continue
 * offer, to the running level, or to GiftManager when none of these fits. Claim builds the prize
 * when it is called for, Give places it, and TakeOwed awards what is still owed when a level
 * begins.
 */
#include "play/launcher/ShotsForVideo.h"

#include "map/QivLoading.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/ContinueUI.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"

namespace {

Ref<ContinueUI> OpenOffer() {
  const auto offer = GameSceneController::HasInstance() ? GameSceneController::Instance()->ContinueUI : nullptr;
  return offer && offer->IsOffering() ? offer : nullptr;
}

}  // namespace

OwedGifts::Claim ShotsForVideo::Claim(int count) {
  return [count] {
    return OwedGifts::Prize{MakeShared<GiftReward>(GiftType::PLUS_THREE_BUBBLES, count, ReasonLabel::RewardedVideo)};
  };
}

// Reads only the first gift, so the prize must not be empty. True means that the shots went
// straight into this level or its offer.
bool ShotsForVideo::Give(const OwedGifts::Prize& prize) {
  const Shared<GiftReward>& shots = prize[0];
  const auto level = GameplayController::HasInstance() ? GameplayController::Instance() : nullptr;
  const bool isInLevel = level && level->gameObject->IsActiveInTree();
  const bool isBeginning = !QivLoading::Instance()->IsSnowFlakeHidden() || (isInLevel && !level->gameStarted);
  if (isBeginning) {  // and takes what waits for it
    GiftManager::Instance()->AwardGiftImmediately(shots);
    return false;
  }
  const auto offer = isInLevel ? OpenOffer() : nullptr;
  if (!offer && !(isInLevel && level->IsGameActive())) {
    GiftManager::Instance()->GiveGifts(prize);
    return false;
  }
  // The debt is struck off before the shots are handed out, so shots that were already taken are
  // not given twice.
  if (!OwedGifts::Remove(*shots)) return false;
  if (offer) {
    offer->GoOnAfterVideo(shots->quantity);
  } else {
    level->GiveShots(shots->quantity);
  }
  return true;
}

OwedGifts::Prize ShotsForVideo::Owed() {
  auto owed = OwedGifts::All();
  // Filters a copy, so gifts of other types stay owed.
  std::erase_if(owed, [](const auto& gift) { return gift->type != GiftType::PLUS_THREE_BUBBLES; });
  return owed;
}

void ShotsForVideo::TakeOwed() {
  if (AdvManager::Instance()->isAdRequestInProgress) return;  // its own screen is about to take them
  for (const auto& shots : Owed()) GiftManager::Instance()->AwardGiftImmediately(shots);
}
