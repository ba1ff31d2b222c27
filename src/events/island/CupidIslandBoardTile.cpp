/*
 * Runs a single tile, from restoring its saved state to revealing its reward. SetData hides a tile
 * whose gifts are gone and reveals again one that was only opened; OnTileClick spends a pick and
 * takes the reward from the board. Both end in DoAnimation, which fills the reward handler, plays
 * the tap clip and finishes in OnTileRevealed. isTilePicked is set before that clip starts and
 * keeps the tile from being picked twice or playing its idle clips.
 */
#include "events/island/CupidIslandBoardTile.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/island/CupidTileRewardHandler.h"
#include "ui/audio/BaseManager.h"

COMPONENT(CupidIslandBoardTile, Component) {
  FIELDS(cover, tileSprite, tilePremiumSprite, rewardHandler, particleEffectSparkle, particleEffectSparkleBurst,
         objectAnimation);
  OPERATIONS(OnTileClick);
}

// A tile that a saved board has no use for is moved before it was ever shown.
void CupidIslandBoardTile::OnCreated() {
  // Recorded only once. ObjectToCenterPosition calls this before it moves the tile, so a later
  // call can't take shufflePosition for the tile's home.
  if (!originalPosition) originalPosition = gameObject->LocalPosition();
}

void CupidIslandBoardTile::SetData() {
  isTilePicked = containerData.isTileRewarded || containerData.isTileOpened;
  isTileRewardGiven = containerData.isTileRewarded;
  SetObject(!isTileRewardGiven);
  if (isTileRewardGiven) return;
  SetTile();
  // Has to come before the reward is handed on, so that a blank of the free set shows nothing,
  // neither here nor in the animation below.
  if (containerData.IsBlankNow()) containerData.rewardContainer = {};
  rewardHandler->SetRewardData(containerData.rewardContainer);
  if (isTilePicked) StartOwnedTask(DoAnimation(containerData.rewardContainer, false));
}

void CupidIslandBoardTile::SetTile() {
  cover->SetLocalScale(1);
  tileSprite->gameObject->SetActive(!CupidGameplayManager::isPremium());
  tilePremiumSprite->gameObject->SetActive(CupidGameplayManager::isPremium());
  SetTileAlpha();
}

void CupidIslandBoardTile::SetTileAlpha() { tileSprite->color = tilePremiumSprite->color = Color::White(); }

void CupidIslandBoardTile::SetObject(bool shown) { gameObject->SetActive(shown); }

void CupidIslandBoardTile::HideRewardHandlerObject() { rewardHandler->gameObject->SetActive(false); }

void CupidIslandBoardTile::AfterClickShuffle(const Action<>& then) {
  containerData.rewardContainer = {};
  then();
}

// Leaves containerData and the picked flags as they are; SetData works those flags out again from
// containerData.
void CupidIslandBoardTile::Reset() {
  gifts.clear();
  rewardHandler->HideAllRewards();
  SetTile();
}

// --- a pick

void CupidIslandBoardTile::OnTileClick() {
  if (!CupidIslandUIManager::HasInstance() || CupidIslandUIManager::Instance()->isAnyPopupOpen) return;
  const auto board = CupidGameplayManager::Instance();
  if (!board->isClickable) return;
  // Tested before the tile's own state, so without turns even an opened tile leads to the purchase
  // popup.
  if (board->turnsLeft == 0) return board->ShowIapPopup();
  if (containerData.isTileOpened || isTilePicked) return;
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
  isTilePicked = true;
  // Locks the whole board until the reveal is over, so no second tile can spend a turn meanwhile.
  // A new pick reports back through SetTileToPickedup.
  board->isClickable = false;
  board->DeductTurnsLeftCount();
  StartOwnedTask(DoAnimation(board->GetRewardInTile(), true));
}

// The board doesn't wait for a pick of an earlier visit, which is only shown again.
Task<> CupidIslandBoardTile::DoAnimation(CupidIslandTileRewardContainerData reward, bool isNewPick) {
  rewardHandler->SetRewardData(reward);
  // Taken after SetRewardData, which has just been given this reward. StaticAnimation later tells
  // by this list whether the tile shows anything.
  gifts = rewardHandler->gifts;
  objectAnimation->Stop();
  co_await NextFrame();
  const char* clip = CupidGameplayManager::isPremium() ? "Tile-Tap-Premium" : "Tile-Tap-Normal";
  Play(clip);
  co_await Seconds(objectAnimation->Length(clip));
  objectAnimation->Stop();
  OnTileRevealed(isNewPick);
}

void CupidIslandBoardTile::OnTileRevealed(bool isNewPick) {
  particleEffectSparkle->SetActive(false);
  particleEffectSparkleBurst->SetActive(false);
  // A pick that is only shown again must not be reported, or the board would handle it a second
  // time.
  if (isNewPick) CupidGameplayManager::Instance()->SetTileToPickedup();
}

// --- moves and clips

void CupidIslandBoardTile::DoShuffle(Vector3 to, float seconds) { Tween::MoveLocal(gameObject, to, seconds); }

void CupidIslandBoardTile::ObjectToCenterPosition() {
  OnCreated();
  gameObject->SetLocalPosition(shufflePosition);
}

void CupidIslandBoardTile::ObjectToItsPosiiton() {
  if (originalPosition) gameObject->SetLocalPosition(*originalPosition);
}

// The move takes 0.1 s but the task ends after 0.03 s, so tiles awaited one after another overlap:
// the fourth sets off at about 0.09 s, while the first is still arriving. OnCreated must have
// recorded originalPosition by then.
Task<> CupidIslandBoardTile::MoveObjectsToItsPosition() {
  DoShuffle(*originalPosition, 0.1f);
  co_await Seconds(0.03);
}

void CupidIslandBoardTile::Play(const char* clip) {
  if (gameObject->IsActive()) objectAnimation->Play(clip);
}

void CupidIslandBoardTile::EntryAnimation() {
  // Comes first because Play ignores an inactive object. It also brings back a tile that SetData
  // had hidden.
  SetObject(true);
  Play("Tile-Entry-Normal-Tile");
}

void CupidIslandBoardTile::RevelCardsWithWait() {
  Play(CupidGameplayManager::isPremium() ? "Tile-Reveal-Premium" : "Tile-Reveal-Normal");
}

void CupidIslandBoardTile::TransitionToPremium() {
  Play(CupidGameplayManager::isPremium() ? "Tile-PremiumToPremium" : "Tile-NormalToPremium");
}

void CupidIslandBoardTile::PlayIdleAnimation() {
  // The wave reaches picked tiles as well; this keeps the idle clip from running over a revealed
  // reward.
  if (!isTilePicked) Play("Tile-Idle-Normal");
}

void CupidIslandBoardTile::ShowShineAnimation() {
  if (!isTilePicked) Play("Tile-Premium-Idle-Shine");
}

void CupidIslandBoardTile::StaticAnimation() {
  if (gifts.empty()) Play("Tile-Idle-Normal-NoAnim");
}
