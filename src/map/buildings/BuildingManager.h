#pragma once

#include "core/QivSingleton.h"

class BuildTheMapRewardScreen;
class Canvas;
class Image;
class QivText;
struct GiftReward;

struct BuildingConstants {
  static constexpr int STARS_PER_BUILDING = 12, BUILDINGS = 3;
  static constexpr float MAX_STARS = 36;
  static constexpr const char* DIVIDE_BY = "/12";

  static std::string StarLabel(int stars) { return std::to_string(stars) + DIVIDE_BY; }
};

// A building as it is kept on the device.
struct BuildingData {
  static void Describe(Members<BuildingData>& members);
  int32_t buildingNumber = 0;
  bool isBuildingConstructed = false;
};

// A building on the map.
class BuildingComponant : public Component {
 public:
  static void Describe(Members<BuildingComponant>& members);

  Ref<Image> constructionSign;  // while its stars are being won
  Ref<GameObject> buildSign;    // while it waits to be built
  Ref<QivText> stars;           // new stars fly to its parent
  Ref<Canvas> canvas;
  Ref<GameObject> buildButton;
  Ref<GameObject> otherComponantsToEnable;  // holds its parts, in the order in which they rise
  Ref<GameObject> bestPositionFotCamera;
  bool builingCompleted = false;  // it stands, or is rising
};

// The three buildings of the world that the map shows. Each takes 12 of the stars won there and pays a reward; who has
// built all three gets boosts, too.
class BuildingManager : public QivSingletonScene<BuildingManager> {
 public:
  static void Describe(Members<BuildingManager>& members);

  static inline Static<Event<>> OnRewardDistributionComplete;

  // Each level's button reports here; the world's last one completes the picture.
  void UpdateStarsCount(int level, int stars);
  // Signs and labels as the stars and the record say.
  void Setup();

  int GetLevel() const { return starsCount / BuildingConstants::STARS_PER_BUILDING; }
  int StarsOf(int building) const;  // 0 to 12
  bool IsBuildingConstructed(int building) const;
  int GetUnconstructedBuildingCount() const;  // those that are built
  bool IsAllBuildingCompleted() const { return GetUnconstructedBuildingCount() == BuildingConstants::BUILDINGS; }
  bool IsUserHasHigherWorldUnlocked() const;
  // A building is pending when it has all its stars and isn't built.
  int CountHowManyBuildingAreReadyToComplete() const { return Pending().Count(); }
  bool IsSomeBuildingPendingtoBuild() const { return !Pending().empty(); }
  static bool IsSomeBuildingPendingIn(int world);  // which needn't be on the map
  bool TutorialAvailable() const;
  bool IsBuilding() const { return construction.IsRunning(); }  // until the reward has arrived

  // Only what is pending gets built, and one order at a time.
  void BuildingCompletionProcess(int level, bool needGift);
  void MarkBuildingComplete(int building) { BuildingCompletionProcess(building, true); }
  void BuildAtOnce() { BuildAtOnceWithCallBack({}); }
  void BuildAtOnceWithCallBack(const Action<>& onComplete);
  // Without a show and without a reward.
  void MarkBuildingAsConstucted(int level);

  static void RequireBuildButton(bool isRequired);
  // Keeps the player's hands off the map.
  void ActivateFocusObject(bool isFocused);
  void ShowEffect(int building);
  static void ShowEffect(const Ref<GameObject>& place);
  static void ShowEffect(Vector3 point);

  // Nothing in the game calls these yet.
  int GetStarCount() const { return starsCount; }
  int GetExtraCount() const { return starsCount % BuildingConstants::STARS_PER_BUILDING; }
  int CheckWhichBuildingIsReadyToBuild() const;  // or -1
  bool IsAnyBuildingCompletedRecently() const { return isAnyBuildingCompletedRecently; }

 private:
  // What the player has asked for, with all that it pays.
  struct Order {
    List<int> buildings;
    bool isSingle = false;
    Shared<GiftReward> gems;  // none without a reward
    List<Shared<GiftReward>> boosts;
    Action<> onComplete;
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void SaveRecord() const;
  List<int> Pending() const;
  void SetUpWorld(int lastLevel);
  void ShowBuildings();

  void Begin(Order order, bool needGift);
  List<Shared<GiftReward>> DrawBoosts() const;
  Task<> Construct(Order order);
  Task<> Reveal(int building);
  void MoveCameraTo(const GameObject& place);
  Task<> Reward(Order order);

  void ShowNewStars();
  Task<> FlyStars(int building, int shown, int count, int fromLevel);

  List<Ref<BuildingComponant>> buildingComponants;
  float speed = 1.5f;  // of the camera

  int starsCount = 0;
  List<int> levelScoreAdded;
  int worldID = -1;  // until the last level has reported
  List<BuildingData> constructedBuildingData;
  bool isAnyBuildingCompletedRecently = false;
  bool isMapBlocked = false;
  TaskHandle starAnimRoutine, construction;
  Ref<BuildTheMapRewardScreen> chest;
};
