#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "events/lovetale/LoveTaleModel.h"
#include "rewards/OwedGifts.h"

// The love tale, an event with a small map of its own. The player helps a boy through eight levels to his date; each
// lost level costs one of three lives, and the third ends the run until it is started again for gems or videos.
class LoveTaleHandler : public QivSingleton<LoveTaleHandler> {
 public:
  static constexpr const char* LT_DATA_KEY = "LoveTaleHandler.EventData";
  static constexpr int TOTAL_LEVEL = 8;
  static constexpr int MAX_GROUPS_OF_LEVEL = 3;
  static constexpr std::array loveTalePrices = {50, 100, 200};  // of the first, second and every later restart

  static inline Static<Event<>> onInitilized;
  static inline Static<Event<Vector2>> onCharacterDestinationFound;  // where the boy stands
  static inline Static<Event<>> onEventClear;

  StoredRecord<LoveTaleModel> loveTaleEventData{LT_DATA_KEY};  // none while the event is locked
  bool IsInitilized = false;
  bool loveTaleInProgress = false;    // its map shows, or a level that was begun there
  bool isLevelLoadRequested = false;  // its map is on the way
  bool giftigInProgress = false;      // a box is about to open, or opening
  int currentLevel = 1;               // from 1 on, chosen in the dialog before it
  Ref<GameObject> LoveTaleUI;         // counters and buttons above its map

  // Whether the player is on the event's map or in one of its levels.
  static bool IsLoveTaleEventInProgress();

  void Init() override;
  // What each arrival at the world map and at the event's map begins with.
  void InitializeLoveTales();
  void StartLoveTale();
  bool canShowIntro() const;
  // The window of time opens when the player first hears of the event.
  void ShowIntro();
  void SetMapRequest(bool requested);
  void ExitLoveTale();
  void SetEventEnd();
  void EndOnWorldMap();
  void IsRightTimeToFinishLoveTale();
  void ResetAndRestart();
  void ShortenWaits();

  // A new run may begin. One that is going on is won or lost all the same.
  bool IsEventUnlocked() const;
  bool IsAnyPopupAboutToCome() const;
  bool IsLoveTaleEventLive() const;
  bool IsEventFailed() const;
  bool IsEventCleared() const;
  bool IsRightTimeToStartTheEventAgain() const;

  void DeductOneLife();
  void AddOneLife();
  void MarkLevelComplete();
  // Whoever goes now has won the level.
  void KeepWin();
  bool IsWinKept() const { return loveTaleEventData && loveTaleEventData->IsLevelWon; }
  // The next level opens, and the life that this one has cost comes back.
  void BookWin();
  void MarkRewardAsTaken();
  // The gifts of the box that is due.
  OwedGifts::Prize TakeBox();
  void MarkMapVisited();
  void WinLevelFasterForTesting();

  int GetPrice() const;
  void IncreaseVideoCounter();
  void SetNextAdTime();
  TimeSpan GetRemainingAdTime() const;
  bool IsAdsTimeCompleted() const { return GetRemainingAdTime().TotalSeconds() <= 0; }
  TimeSpan GetRemainingTime() const;
  TimeSpan GetRemainingWaitingTime() const;
  std::string GetLevelString() const;  // "Level      2/8"
  void SendLoveTalesLevelHitEvent(int balls, int score, const std::string& resultValue, float duration) const;

  // These need a record.
  const std::array<int32_t, 8>& GetLevel() const { return loveTaleEventData->levels; }
  const std::array<int32_t, 3>& GetRewardStages() const { return loveTaleEventData->rewardStages; }
  const std::array<int32_t, 3>& GetRewardMileStones() const { return loveTaleEventData->rewardMilestone; }
  int GetClearedLevelseCount() const { return loveTaleEventData->GetClearedCount(); }
  int GetCurrerntLevel() const { return loveTaleEventData->currentLevelIndex; }
  int GetPendingLifes() const { return loveTaleEventData->GetPendingLifes(); }
  int GetVideoCounter() const { return loveTaleEventData->videoAdCounter; }
  int GetActiveGroupIndex() const { return loveTaleEventData->currentRound % MAX_GROUPS_OF_LEVEL; }
  bool IsIntroShown() const { return loveTaleEventData->IsIntroShown; }
  bool IsEventEnded() const { return loveTaleEventData->IsEventEnd; }
  bool IsEventFailedShown() const { return loveTaleEventData->IsEventFailedShown; }
  bool MapVisited() const { return loveTaleEventData->IsMapVisted; }
  bool IsRewardAvailable() const { return loveTaleEventData->IsGiftAvailable(); }
  bool IsAllRewardGiven() const { return loveTaleEventData->IsAllRewardGiven(); }

  bool IsEventHasData() const { return static_cast<bool>(loveTaleEventData); }

  // Nothing in the game calls these yet.
  bool GiftingInProgress() const { return giftigInProgress; }
  bool IsLevelLoadRequested() const { return isLevelLoadRequested; }

 private:
  void OnDestroyed() override;
  void SaveData() const { loveTaleEventData.Save(); }
  void FailRun();
  void CountRound();
  void InitializeLoveTalesContinue2(int box, const OwedGifts::Prize& gifts);
  void SendLoveTalesEnteredEvent() const;

  std::optional<int> exitCall, giftCall;
};
