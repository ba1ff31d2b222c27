#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredRecord.h"
#include "engine/culture/DateTime.h"

// Its times are local.
struct RoyalPackSaveData {
  static void Describe(Members<RoyalPackSaveData>& members);

  int TriggerSequenceCount = 0;  // packs so far
  DateTime LastPackShownTime;    // when the last one began
  DateTime ActivePackEndTime;
  std::string CurrentActivePackID;
  bool HasFinishedLevelInSession = false;  // since the last pack began
  bool PopupShownForActivePack = false;

  bool IsPackActive() const;
  bool IsInResurfaceCooldown() const;
  TimeSpan GetRemainingActiveTime() const;
};

// Offers one of the ten city packs at a time, for two days. Three take turns; which three follows from what the player
// has spent.
class RoyalPackManager : public QivSingletonUpdater<RoyalPackManager> {
 public:
  static inline Static<Event<>> OnPackActivated, OnTimeUpdate;
  static inline Static<Event<>> OnPackExpired;  // or bought

  static constexpr const char* SAVE_DATA_KEY = "royal_pack_save_data";
  static constexpr int PACK_DURATION_HOURS = 48;

  StoredRecord<RoyalPackSaveData> saveData{SAVE_DATA_KEY};  // never none

  std::string GetCurrentActivePackID() const { return saveData->CurrentActivePackID; }
  TimeSpan GetRemainingTime() const { return saveData->GetRemainingActiveTime(); }
  static std::string GetPackIDForCount(int count);

  void OnLevelCompleted();
  // Begins a pack that is due and shows it, once.
  bool TryTrigger();
  void ActivateNextPack();
  void ShowPopup(bool force);
  // False when it can't be shown.
  bool ShowPopupTesterTool(const std::string& packId);
  void OnProductAwarded(const std::string& productId);
  void ExpireActivePack();
  void ShortenWaits();

  void Init() override;
  void Save() override { saveData.Save(); }

 private:
  void QivUpdate() override;
  bool CanTrigger() const;
  static bool IsGroupCFestivePackActive();
};
