/*
 * Runs the rotation of timed packs on one saved record. TryTrigger checks the conditions, lets
 * ActivateNextPack choose an ID and set the times, and shows the popup; QivUpdate then raises
 * OnTimeUpdate while the pack lasts and expires it afterwards. Buying the pack ends it by the same
 * ExpireActivePack. Init has to run first, because the other methods read saveData without a
 * check.
 */
#include "passes/offers/RoyalPackManager.h"

#include "analytics/LocalAnalytics.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/shop/SeasonalPackManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/ProductIds.h"
#include "passes/offers/RoyalPackPopup.h"
#include "ui/popups/MakePopup.h"

void RoyalPackSaveData::Describe(Members<RoyalPackSaveData>& members) {
  members("TriggerSequenceCount", &RoyalPackSaveData::TriggerSequenceCount);
  members("LastPackShownTime", &RoyalPackSaveData::LastPackShownTime);
  members("ActivePackEndTime", &RoyalPackSaveData::ActivePackEndTime);
  members("CurrentActivePackID", &RoyalPackSaveData::CurrentActivePackID);
  members("HasFinishedLevelInSession", &RoyalPackSaveData::HasFinishedLevelInSession);
  members("PopupShownForActivePack", &RoyalPackSaveData::PopupShownForActivePack);
}

bool RoyalPackSaveData::IsPackActive() const {
  // The end time itself no longer counts as active. An empty ID means no pack, whatever the end
  // time says, which is how a purchase ends a pack early.
  return !CurrentActivePackID.empty() && QivUnbiasedTime::Now() < ActivePackEndTime;
}

bool RoyalPackSaveData::IsInResurfaceCooldown() const {
  return std::abs((QivUnbiasedTime::Now() - LastPackShownTime).TotalDays()) < 1;  // a wrong date may lie ahead
}

TimeSpan RoyalPackSaveData::GetRemainingActiveTime() const {
  return IsPackActive() ? ActivePackEndTime - QivUnbiasedTime::Now() : TimeSpan();
}

void RoyalPackManager::Init() {
  saveData.Load();
  // A first start has no record, so a fresh one with default values takes its place.
  if (!saveData) saveData = MakeShared<RoyalPackSaveData>();
}

void RoyalPackManager::OnLevelCompleted() {
  saveData->HasFinishedLevelInSession = true;
  Save();
}

bool RoyalPackManager::IsGroupCFestivePackActive() {
  return SeasonalPackManager::IsChristmas() || SeasonalPackManager::IsHalloween() || SeasonalPackManager::IsValentine();
}

bool RoyalPackManager::CanTrigger() const {
  constexpr float leastSessionSeconds = 300;
  if (!QivFireConfig::ENABLE_ROYAL_PACK()) return false;
  if (UnlockManager::MaxLevelUnlocked() < QivFireConfig::ROYAL_PACK_UNLOCK_LEVEL()) return false;
  // The cooldown runs from the activation of the last pack, not from its popup, and covers the
  // first of its two days.
  if (IsGroupCFestivePackActive() || saveData->IsInResurfaceCooldown()) return false;
  const bool hasPlayedLong = LocalAnalytics::Instance()->GetSessionPlayTimeInRealtimeSeconds() >= leastSessionSeconds;
  // The debug tool waives the five minutes of play, but not the finished level.
  return (hasPlayedLong || EnhancedDebugTool::HasInstance()) && saveData->HasFinishedLevelInSession;
}

bool RoyalPackManager::TryTrigger() {
  if (!CanTrigger()) return false;
  if (!saveData->IsPackActive()) ActivateNextPack();
  // A fresh pack has this flag cleared, so it goes on to the popup. An active pack that couldn't
  // be shown earlier also gets another try here, once CanTrigger passes again.
  if (saveData->PopupShownForActivePack) return false;
  ShowPopup(false);
  return true;
}

void RoyalPackManager::ActivateNextPack() {
  // The count goes up before it is used, so the first pack is number 1.
  saveData->CurrentActivePackID = GetPackIDForCount(++saveData->TriggerSequenceCount);
  saveData->LastPackShownTime = QivUnbiasedTime::Now();
  saveData->ActivePackEndTime = saveData->LastPackShownTime.AddHours(PACK_DURATION_HOURS);
  // The next pack needs another finished level, and this one has yet to be shown.
  saveData->HasFinishedLevelInSession = saveData->PopupShownForActivePack = false;
  Save();
  // Raised after the save, so listeners find the new pack in place.
  OnPackActivated->Raise();
}

// Those of the first turn come without fireballs up to level 40.
std::string RoyalPackManager::GetPackIDForCount(int count) {
  using Packs = ProductIds;
  const auto analytics = LocalAnalytics::Instance();
  const bool pays = analytics->IsPaidUser(), paysMuch = pays && analytics->LocalData()->TierValue > 10;
  const bool isAdvanced = UnlockManager::MaxLevelUnlocked() > 40;
  // Counts 1, 4 and 7 give 0 and take the default branch; 2 gives 1, and 3 gives 2. The player's
  // spending and level are read anew at each activation, so the set can change between turns.
  switch ((count - 1) % 3) {
    case 1:
      return paysMuch ? Packs::ROYAL_PACK_G : pays ? Packs::ROYAL_PACK_D : Packs::ROYAL_PACK_C;
    case 2:
      return paysMuch ? Packs::ROYAL_PACK_G2 : pays ? Packs::ROYAL_PACK_D2 : Packs::ROYAL_PACK_C2;
    default:
      if (paysMuch) return isAdvanced ? Packs::ROYAL_PACK_E : Packs::ROYAL_PACK_F;
      return isAdvanced ? Packs::ROYAL_PACK_A : Packs::ROYAL_PACK_B;
  }
}

void RoyalPackManager::ShowPopup(bool force) {
  if (GetCurrentActivePackID().empty()) return;
  // Without force, a pack is shown once while it is active.
  if (!force && saveData->PopupShownForActivePack && saveData->IsPackActive()) return;
  if (!ShowPopupTesterTool(GetCurrentActivePackID())) return;
  // Marked only after the popup has really opened; a missing prefab or ad popup leaves the pack
  // unshown.
  saveData->PopupShownForActivePack = true;
  Save();
}

bool RoyalPackManager::ShowPopupTesterTool(const std::string& packId) {
  const auto prefab = QivAssetBundleManager::Instance()->GetNonRegularPopup("RoyalPackPopup");
  if (!prefab || !ShowAdPopup::HasInstance()) return false;
  OpenPopup<RoyalPackPopup>(prefab, ShowAdPopup::Instance()->UIParent)->Setup(packId);
  return true;
}

void RoyalPackManager::OnProductAwarded(const std::string& productId) {
  if (productId == GetCurrentActivePackID()) ExpireActivePack();
}

void RoyalPackManager::ExpireActivePack() {
  // QivUpdate calls this on each update without an active pack, so the empty ID keeps it from
  // saving and raising OnPackExpired over and over.
  if (GetCurrentActivePackID().empty()) return;
  saveData->CurrentActivePackID.clear();
  saveData->PopupShownForActivePack = false;
  Save();
  OnPackExpired->Raise();
}

void RoyalPackManager::ShortenWaits() {
  // Saves only if Shorten reports a change.
  if (QivEventManager::Shorten(saveData->ActivePackEndTime, PACK_DURATION_HOURS, QivUnbiasedTime::Now())) Save();
}

void RoyalPackManager::QivUpdate() { saveData->IsPackActive() ? OnTimeUpdate->Raise() : ExpireActivePack(); }
