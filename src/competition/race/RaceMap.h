#pragma once

#include "competition/race/MultiplayerRaceData.h"
#include "events/timed/TimedEventButton.h"

class Canvas;
class Image;
class Sprite;

// A rival on the map. Its object has a Canvas for its place in the drawing order, and a MovingQueue.
class MR_MapIcon : public Component {
 public:
  static void Describe(Members<MR_MapIcon>& members);

  Ref<Image> DisplayImage, iconFrame, iconBase;
  Ref<GameObject> counterBg;
  Ref<QivText> countTxt;  // how many more stand there

  void SetFrame(int avatarId, const Ref<Sprite>& frame, const Ref<Sprite>& base);
  void SetData(int avatarId);
  void UpdateCounter(int count);
  void MoveIconBehindLvlBtn() { SetOrder(-1); }
  void MoveIconOnTopOfLvlBtn() { SetOrder(3); }
  void JumpIconToTarget(int from, int to, const Action<>& onArrived = {});
  void ShowIconOnTopOfBlackOverlay();
  void ResetIconSortingOrder();
  bool IsJumping() const { return isJumping; }

 private:
  void OnDisabled() override { isJumping = false; }
  Task<> MoveToTargetLevel(int level, int target, Action<> onArrived);
  void SetOrder(int order);

  std::optional<int> oldSortingOrder;  // while it is above the overlay
  bool isJumping = false;
};

// The rivals and the flag at the race's end. At each visit to the map they jump from where they were seen last.
class MR_MapIconCanvas : public Component {
 public:
  static void Describe(Members<MR_MapIconCanvas>& members);

  List<Ref<MR_MapIcon>> rivalIcons;
  Ref<GameObject> raceEndFlag;
  Ref<Sprite> GoldenFrame, SilverFrame, BronzeFrame, NoRankFrame, GoldenBase, SilverBase, BronzeBase, NoRankBase;
  List<Shared<MultiplayerRace::BasePlayer>> racePlayers;  // the race's own records, in the order of the icons

  void ShowFriendsIcon();
  void StartLevelChangeAnimation();
  // Darkens the map and leads the camera from the last runner to the flag.
  void ShowBlackOverlay();
  void OnFlagClick() { ShowBlackOverlay(); }

 private:
  void OnCreated() override;
  void OnEnabled() override { ShowFriendsIcon(); }
  void OnDisabled() override { Clear(); }
  void Clear();
  void CheckRaceCompletion();
  void ResetMapIcons();
  void ShowPlaces();
  void CleanUpPlayerIcons();
  void LiftLevel(int level);
  void CloseOverlay();
  static void ShowRivalOnMap(const Ref<MR_MapIcon>& icon, Vector3 position, bool behind);
  Ref<Sprite> GetFrameForRivalIcon(int place) const;
  Ref<Sprite> GetBgForRivalIcon(int place) const;
  Task<> UpdatePlayerIcon();
  Task<> MoveRaceRivalsToDestination();

  List<Ref<Canvas>> liftedLevels;  // what holds their buttons above the overlay
  bool isInitialized = false;
  bool canMove = false;  // all icons stand
  bool isOverlayShown = false;
};

// Shows the player's place and opens the standings.
class MultiplayerRaceBtn : public TimedEventButton {
 public:
  static void Describe(Members<MultiplayerRaceBtn>& members);

  Ref<QivText> rank;

  void ShowBtn() override;

 private:
  void OnCreated() override;
  void OnRaceStart() { ShowBtn(); }
  bool IsLive() const override;
  void Open() override;
};
