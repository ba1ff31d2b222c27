#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"

// The gifts that came from the clan, and the help that they offer in a level.

void ClanManager::GiftData::Describe(Members<GiftData>& members) {
  members("GiftType", &GiftData::GiftType);
  members("GiftCount", &GiftData::GiftCount);
}

void ClanManager::LoadGiftData() {
  const std::string stored = Preferences::GetText(ReceivedGiftsKey);
  receivedGifts = QivJsonConvert::Deserialize<List<GiftData>>(stored);
  Log::Message(stored.empty() ? "No received gifts data found, initializing with default values."
                              : "Received gifts data loaded, total gifts: " + std::to_string(receivedGifts.Count()));
}

void ClanManager::SaveGiftData() const {
  Preferences::SetText(ReceivedGiftsKey, QivJsonConvert::Serialize(receivedGifts));
  Preferences::Save();
  Log::Message("Clan TotalHelpsLeft and received gifts data saved.");
}

void ClanManager::AddGiftToChatInventory(GiftType type, int count) {
  for (int i = 0; i < count && receivedGifts.Count() < ClanConstants::GIFT_INVENTORY_MAX_HELPS; i++) {
    receivedGifts.push_back({type, 1});
  }
  SaveGiftData();
}

// Decided once a level: when the shots, with the two in the launcher, run short at the first try of a new level.
bool ClanManager::CanShowClanReward() {
  if (haveUsedHelp) return isClanRewardEnabled;
  const Ref<GameplayController> level = GameplayController::Instance();
  const bool isShort = level->remainBubbleShoot + 2 < DoubleDigitBubbles;
  if (!isShort || !level->LevelClearedInFirstAttempt() || MyClanId().empty()) return isClanRewardEnabled;
  haveUsedHelp = true;
  if (!receivedGifts.empty()) isClanRewardEnabled = true;
  return isClanRewardEnabled;
}

void ClanManager::GiftClaimedFromChat(GiftType type, int count) {
  GiftManager::Instance()->GiveGift(MakeShared<GiftReward>(type, count, ReasonLabel::ClanGift), {},
                                    [] { OnClaimGift->Raise(); });
}
