#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredRecord.h"
#include "events/thief/CatchTheThiefEventModel.h"

class CatchTheMinionPopupUI;
class MinionAnimation;
class SelectLevel;
enum class ActiveScene;
struct GiftReward;
struct LevelNews;

// Catch the thief: early in a world a raccoon runs off with a treasure and falls asleep at the world's end. Who gets
// there within three hours gets the treasure. What plays on the map is in CatchTheThiefSequences.cpp. Nothing in the
// game calls OpenBox, PlayThiefSleepAnimationOnTarget or PlayThiefWakeupAnimationOnTarget yet.
class CatchTheThiefController : public QivSingletonUpdater<CatchTheThiefController> {
 public:
  enum class ThiefState { None, Idle, ReadyToJump, Caught, RunAway };

  static constexpr const char* PP_DATA_KEY = "CatchTheMinionController.EventDataV2";
  static constexpr const char* PP_LVLS_PLAYED_IN_LAST_RUSH_KEY = "CatchTheMinionController.LevelsPlayedInLastRushV2";
  static constexpr const char* CatchTheFairyPopup = "CatchTheFairy";
  static constexpr int Total_Time_Minutes = 180;

  static inline Static<bool, true> eventFailPopUpClosed;
  static inline Static<Event<>> EventStarted;  // the start popup has opened

  StoredRecord<CatchTheThiefEventModel> EventData{PP_DATA_KEY};
  Ref<MinionAnimation> activeMinion;
  ThiefState thiefState = ThiefState::None;  // what this arrival must play
  bool IsAnyPopupAboutToCome = false;
  bool isThiefCaughtRewardPending = false;

  static void HearOfWin(const LevelNews& news);

  void Init() override;
  void Save() override;

  bool IsEventUnlocked() const;
  bool IsEventLive() const { return EventData && EventData->IsLive() && isCatchTheThiefEnable; }
  // The player knows of it and has yet to catch him.
  bool IsChaseOn() const { return IsEventLive() && EventData->IsIntroShown && !EventData->IsRewardGiven; }
  bool IsRewardAvailable() const;
  bool IsRewardGiven() const { return IsEventLive() && EventData->IsRewardGiven; }
  bool IsLastLevelCleared() const;
  bool CanShowEventEndPopUp() const { return EventData && !EventData->IsEventEndNotified; }
  bool IsThiefLevel(int level) const { return EventData && level == GetTargetLevel() && !EventData->IsRewardGiven; }
  int GetTargetLevel() const { return EventData ? EventData->TargetLevel : -1; }
  int GetStartingLevel() const { return EventData ? EventData->StartingLevel : -1; }
  TimeSpan GetRemainingTime() const;
  static int GetTotalTimeInSec() { return Total_Time_Minutes * 60; }
  static bool IsUserOnInitialLevelOfMap(int level);
  static bool IsUserInSameWorldWhereMaxLevelExist();

  void CatchTheThiefInit();
  void StartCatchTheThiefEvent(int level);
  void UpdateCatchTheThiefTime();
  void ShortenWaits();
  void SetNeedToShowPopup();
  void FinishEvent();
  void OnPassPurchased();
  static Shared<GiftReward> DrawReward();
  // Lets the reward fly, which is owed since he was caught.
  void GiveReward(const Ref<GameObject>& chest);

  // --- on the map

  // These say whether the thief has taken over the arrival.
  static bool Greet();
  bool SetThiefUI();

  void SetMinionOnScreen();
  void ShowEventStartSequence();
  void ShowThiefCaughtSequence();
  void SpawnMinionAtIdlePosition(const Ref<GameObject>& place);
  void FlyOutMinionOnEventFail();
  void OpenBox();
  Task<> PlayThiefSleepAnimationOnTarget() { return ThiefAtSafePosition(); }
  Task<> PlayThiefWakeupAnimationOnTarget();
  // None while the map shows neither his world nor the player's.
  Ref<GameObject> FindHidingSpot() const;

  static Ref<CatchTheMinionPopupUI> MakeEventPopUp();
  void ShowEventFailPopUp();
  void ShowThiefCaughtPopUp(const Action<>& callback);

  // Nothing in the game calls this yet.
  int GetLastLevelOfMap() const { return GetStartingLevel() + 6; }

 private:
  void OnDisabled() override;
  void QivUpdate() override;
  void OnSceneSwitched(ActiveScene scene);
  Task<> InitWhenTimeIsKnown();
  bool IsPlayerJustBehind() const;
  void NoteCatch(int level);
  void BookReward();
  void OnRewardArrived();

  Task<> PlayThiefJumpAnimation(bool isPlayerJustBehindStartingLevel);
  Task<> ThiefAtSafePosition();
  Task<> PlayThiefCaughtAnimation();
  Task<> ShowThiefMissSequence();
  void OnCaughtPopUpClosed();

  bool isCatchTheThiefEnable = false;
  bool eventRunning = false;  // a live chase was seen on the map in this run
  Shared<GiftReward> reward;  // between the catch and its flight
};
