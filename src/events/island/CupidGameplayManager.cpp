/*
 * Runs the board from its opening to the end of the event. A stored board is resumed, and without
 * one a new one is dealt. A pick takes a turn, draws a slot and, with the last turn gone, starts
 * the handing out; the gifts that land are counted, and the full count moves on to the next tier
 * and deals the remaining slots again. The slots in gameData are what counts, and the tiles only
 * show them: the two are matched anew at a deal, not by index. The turn has to be deducted before
 * the draw, which reads turnsLeft.
 */
#include "events/island/CupidGameplayManager.h"

#include "core/helpers/QivRandom.h"
#include "events/island/CupidIslandAnimations.h"
#include "events/island/CupidIslandBoardTile.h"
#include "events/island/CupidIslandGameplayPopup.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidIslandMapButton.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/island/CupidTileRewardHandler.h"
#include "rewards/GiftManager.h"

namespace {

Ref<CupidIslandGameplayPopup> BoardPopup() { return CupidIslandUIManager::Instance()->cupidIslandGameplayPopup; }

}  // namespace

COMPONENT(CupidGameplayManager, Component) { FIELDS(boardTiles, rewardContainerData, tileAnimations); }

int CupidGameplayManager::CupidIslandEventCurrentTier() { return CupidIslandManager::CupidIslandEventCurrentTier; }

// --- opening and ending

void CupidGameplayManager::OnStarted() { Load() ? OpenSavedBoard() : void(StartOwnedTask(OpenFreshBoard())); }

Task<> CupidGameplayManager::OpenFreshBoard() {
  CupidIslandManager::CupidIslandEventCurrentTier = 0;
  co_await tileAnimations->PlayEntryAnimation();
  co_await Seconds(0.5);
  SetGameDataEventStart();
  // Raised once for a fresh board, so the scripted draws see 1 on the first one.
  CupidIslandDisplayCounter = CupidIslandDisplayCounter + 1;
  SetData(false);
  BoardPopup()->ShowTutorial();
  co_await ShowShuffle();
}

// What was picked in an earlier visit has been paid on the way to the map. A set that was played to its end counts.
void CupidGameplayManager::OpenSavedBoard() {
  if (IsSetPlayed()) {
    // Marks the paid slots as handed out, so that the next deal leaves them out.
    for (Slot& slot : gameData.tileContainerData) slot.isTileRewarded = slot.isTileOpened;
    BoardPopup()->HideTutorialPromptMessage();
    if (!AdvanceTier()) return;
  }
  SetData(true);
  isClickable = turnsLeft > 0;
  // No turns here means a set that must be bought. The tier is already right, so ChangeTier only
  // deals and makes the offer.
  isClickable ? RestartIdleLoop() : void(StartOwnedTask(ChangeTier(false)));
  BoardPopup()->ShowTutorial();
}

// False when that was the last one.
bool CupidGameplayManager::AdvanceTier() {
  CupidIslandManager::CupidIslandEventCurrentTier = CupidIslandEventCurrentTier() + 1;
  Save();
  if (CupidIslandEventCurrentTier() < CupidIslandManager::MAX_TIER) return true;
  isClickable = true;
  EventOver();
  return false;
}

void CupidGameplayManager::EventOver() {
  BoardPopup()->OnLeaveButton();
  CupidIslandUIManager::Instance()->cupidIslandMapButton->OnTimerEnd();
  CupidIslandManager::Instance()->EventOver();
  CupidIslandUIManager::Instance()->cupidIslandMapButton->Init();
}

void CupidGameplayManager::Drop() {
  isClickable = false;
  // Callbacks that still arrive, such as OnGiftGiven, test for an empty board and then start
  // nothing more.
  gameData = {};
  StopTasks();
  gameObject->Destroy(0.5f);
}

// --- tiles and picks

void CupidGameplayManager::SetData(bool clickable) {
  SetTileData();
  SetTurnsLeft();
  isClickable = clickable;
}

// The tiles that were picked go, and the others show what is left.
void CupidGameplayManager::SetTileData() {
  const auto& slots = gameData.tileContainerData;
  auto next = slots.begin();
  for (const auto& tile : boardTiles) {
    // A picked tile takes no slot, and the next tile gets it instead; tiles left without a slot
    // count as gone.
    next = std::ranges::find(next, slots.end(), false, &Slot::isTileRewarded);
    const bool isGone = tile->isTilePicked || next == slots.end();
    tile->containerData = isGone ? Slot{.isTileRewarded = true, .isTileOpened = true} : *next++;
    tile->SetData();
  }
}

void CupidGameplayManager::SetTurnsLeft() {
  turnsLeft = gameData.pickCount;
  // Shows a paid set without taking it: in tier 4 it reads 4 while pickCount stays 0. IsSetPlayed
  // keeps a set bought early from showing while the finished one is handed out.
  if (turnsLeft == 0 && isPremium() && !IsSetPlayed() && CupidIslandManager::HasPaidSet()) turnsLeft = PicksOfSet();
  BoardPopup()->SetTurnLeftText(turnsLeft);
}

// Who has paid already isn't asked again.
void CupidGameplayManager::ShowIapPopup() {
  if (!isPremium()) return;
  SetTurnsLeft();
  isClickable = true;
  if (turnsLeft == 0) CupidIslandUIManager::Instance()->GenerateIapPopup();
}

void CupidGameplayManager::DeductTurnsLeftCount() {
  // The first pick turns the paid set into stored picks, so in tier 4 a pickCount of 0 becomes 4
  // and then 3.
  if (gameData.pickCount == 0 && CupidIslandManager::TakePaidSet()) gameData.pickCount = PicksOfSet();
  turnsLeft = --gameData.pickCount;
  idleLoop.Stop();
  BoardPopup()->HidePromptMessage();
  BoardPopup()->SetTurnLeftText(turnsLeft);
}

void CupidGameplayManager::SetTileToPickedup() {
  if (gameData.tileContainerData.empty()) return;
  BoardPopup()->SetCurrentInteractionTime();
  // After the last turn the board stays locked until ShowIapPopup opens it again.
  isClickable = turnsLeft > 0;
  if (isClickable) return RestartIdleLoop();
  BoardPopup()->HideTutorialPromptMessage();
  StartOwnedTask(RewardSet());
}

// --- the end of a set

Task<> CupidGameplayManager::RewardSet() {
  giftCounter = 0;
  co_await RewardGifts();
  co_await RewardGiftsJackpot();
}

Task<> CupidGameplayManager::RewardGifts() {
  for (size_t i = 0; i < gameData.tileContainerData.size(); i++) {
    const Slot& slot = gameData.tileContainerData[i];
    // Blanks and prizes of up to two gifts go out here, one slot a frame; larger ones are left to
    // the chests.
    const bool isSmall = slot.IsBlankNow() || GetGift(slot.rewardContainer).size() <= 2;
    if (slot.isTileOpened && !slot.isTileRewarded && isSmall) HandOut(i);
    co_await NextFrame();
  }
}

// One chest after the other.
Task<> CupidGameplayManager::RewardGiftsJackpot() {
  const auto waits = [](const Slot& slot) { return slot.isTileOpened && !slot.isTileRewarded; };
  if (std::ranges::none_of(gameData.tileContainerData, waits)) co_return;
  co_await Seconds(3);
  for (size_t i = 0; i < gameData.tileContainerData.size(); i++) {
    if (waits(gameData.tileContainerData[i])) {
      const int given = giftCounter;
      HandOut(i);
      // OnGiftGiven raises the counter when the gifts have arrived, which lets the next chest
      // start.
      co_await Until([this, given] { return giftCounter > given; });
    }
    co_await NextFrame();
  }
}

void CupidGameplayManager::HandOut(size_t index) {
  Slot& slot = gameData.tileContainerData[index];
  slot.isTileRewarded = true;
  // A blank counts at once; without that a set with blanks would never reach its full count.
  if (slot.IsBlankNow()) return OnGiftGiven();
  Gifts gifts = std::exchange(won[index], {});
  if (gifts.empty()) {  // picked before the board was loaded: owed once, paid since, and only shown now
    gifts = GetGift(slot.rewardContainer);
    for (const auto& gift : gifts) gift->isOwed = true;
  }
  const Vector3 from = GetRewardGiftIndex(gifts);
  const Action<> arrived(this, &CupidGameplayManager::OnGiftGiven);
  if (gifts.size() == 1) return GiftManager::Instance()->GiveCupidIslandGift(gifts[0], from, arrived);
  GiftManager::Instance()->GiveCupidIslandGifts(gifts, slot.rewardContainer.cupidIslandGiftType, from, arrived);
}

// Takes the gifts off the tile that shows them, and says where that is.
Vector3 CupidGameplayManager::GetRewardGiftIndex(const Gifts& gifts) {
  // Compared by value, since the gifts of a loaded board are new objects. With equal prizes on two
  // tiles, isTileRewardGiven sends the second one to the other tile.
  const auto isSame = [](const auto& one, const auto& other) { return one->IsSameValue(*other); };
  for (const auto& tile : boardTiles) {
    if (!tile->isTilePicked || tile->isTileRewardGiven || !std::ranges::equal(tile->gifts, gifts, isSame)) continue;
    tile->isTileRewardGiven = true;
    tile->rewardHandler->HideAllRewards();
    if (gifts.size() > 2) tile->rewardHandler->PlayIdleAnim();
    return tile->rewardHandler->singleRewardObject->Position();
  }
  return gameObject->Position();
}

void CupidGameplayManager::OnGiftGiven() {
  for (const auto& tile : boardTiles) tile->rewardHandler->StopChestAnim();
  // The exact match starts ChangeTier once: with two blanks and one bomb in tier 0, the third call
  // does it.
  if (++giftCounter == PicksOfSet() && !gameData.tileContainerData.empty()) StartOwnedTask(ChangeTier(true));
}

// --- dealing

Task<> CupidGameplayManager::ShowShuffle() {
  co_await Seconds(0.5);
  co_await tileAnimations->CardRevealAnimation();
  co_await Seconds(1);
  co_await tileAnimations->CardHideAnimation();
  co_await Seconds(0.5);
  RestartIdleLoop();
  co_await BoardAnimation([this] {
    isClickable = true;
    BoardPopup()->ShowTutorial();
  });
}

Task<> CupidGameplayManager::ChangeTier(bool advance) {
  co_await Seconds(0.2);
  SetTileData();
  co_await tileAnimations->CardRevealAnimation();
  co_await Seconds(1);
  // After the last tier AdvanceTier has ended the event, so nothing more is dealt.
  if (advance && !AdvanceTier()) co_return;
  co_await tileAnimations->TransitionToPremium();
  co_await Seconds(2);
  co_await BoardAnimation({this, &CupidGameplayManager::ShowIapPopup});
  RestartIdleLoop();
}

Task<> CupidGameplayManager::BoardAnimation(Action<> atEnd) {
  for (const auto& tile : boardTiles) {
    tile->gameObject->IsActive() ? tile->MoveObjectsToCenter() : tile->ObjectToCenterPosition();
  }
  co_await Seconds(1);
  size_t dealt = 0;
  // A copy, because the loop waits between slots and gameData can change meanwhile.
  for (const Slot& slot : List<Slot>(gameData.tileContainerData)) {
    if (slot.isTileRewarded) continue;
    const auto tile = boardTiles[dealt++];
    tile->Reset();
    // The tile learns only whether it's blank; the prize is settled by the draw, whichever tile is
    // touched.
    tile->containerData = {.isEmptyTile = slot.isEmptyTile};
    tile->SetData();
    co_await tile->MoveObjectsToItsPosition();
  }
  // After the first set three slots are handed out, so the last three tiles stay without one.
  for (; dealt < boardTiles.size(); dealt++) boardTiles[dealt]->SetObject(false);
  co_await RealSeconds(0.5);
  atEnd();
}

void CupidGameplayManager::RestartIdleLoop() {
  idleLoop.Stop();
  idleLoop = StartOwnedTask(IdleLoop());
}

Task<> CupidGameplayManager::IdleLoop() {
  const auto screens = CupidIslandUIManager::Instance();
  co_await Seconds(5);
  // An open popup or prompt ends the loop and doesn't just pause it; RestartIdleLoop has to start
  // it again.
  while (!screens->isAnyPopupOpen && !screens->isPromptMessageShow) {
    if (isPremium()) {
      QivRandom::pickRandom(boardTiles)->ShowShineAnimation();
    } else {
      co_await tileAnimations->PlayIdleAnimation();
    }
    co_await Seconds(isPremium() ? 2 : 8);
  }
}
