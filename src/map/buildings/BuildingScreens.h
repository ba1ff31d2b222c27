#pragma once

#include "engine/world/Component.h"

class Image;
class PlaneTweener;
class QivButtonInteractable;
class QivText;
class SkeletonView;
class Slider;
class Sprite;

// Leads from the map to the buildings of its world, and counts those that wait to be built.
class BuildTaskButton : public Component {
 public:
  static void Describe(Members<BuildTaskButton>& members);
  static constexpr const char* BUILDTASK_UI = "BuildTaskPopup[Off]";

  void OnTaskClicked();
  void ShowBuildTaskUI();
  void ShowBuildTutorial();
  void UpdateUI();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<QivText> buildText, counter;
  Ref<GameObject> countIndicator, bottomBar;
  Ref<QivButtonInteractable> taskbutton;
  Ref<GameObject> parent;  // of its popup
  Ref<GameObject> buildTask;
};

// The row of one building.
class BuildingInfoComponent : public Component {
 public:
  static void Describe(Members<BuildingInfoComponent>& members);

  Ref<Slider> progressSlider;
  Ref<QivText> starsInfo;
  Ref<GameObject> completedButton, bgImage;
  Ref<Image> giftIcon;

  void ShowStars(int stars);
};

// How far the world's buildings have come. It offers to build, or else to play for more stars.
class BuildingInfoPopup : public Component {
 public:
  static void Describe(Members<BuildingInfoPopup>& members);

  void OnBuildClicked();
  void OnBuildClicked(int index);
  void OnPlayClicked();
  void UpdateUI();

  // Nothing in the game calls this yet.
  static int GetConstuctedBuilding(int starCount);

 private:
  void OnEnabled() override { StartTask(FillOnceMapIsThere()); }
  Task<> FillOnceMapIsThere();
  Ref<Sprite> RewardIcon() const;

  Ref<QivText> taskCount;
  Ref<Slider> areaSlider;
  List<Ref<BuildingInfoComponent>> buildingInfoComponents;
  Ref<PlaneTweener> infoPopup;
  Ref<GameObject> buildButton, playButton, tutorialOverlay;
  Ref<Sprite> _goldIcon, _piggyBankGold, _piggyVault;
};

// The three rows alone, to stand in other popups.
class BuildPlayPopupInfo : public Component {
 public:
  static void Describe(Members<BuildPlayPopupInfo>& members);

 private:
  void OnEnabled() override { StartTask(FillOnceMapIsThere()); }
  Task<> FillOnceMapIsThere();

  List<Ref<BuildingInfoComponent>> buildingInfoComponents;
};

// A chest that opens by itself and is gone.
class BuildTheMapRewardScreen : public Component {
 public:
  static void Describe(Members<BuildTheMapRewardScreen>& members);

  void PlayAnimation(const std::string& animation, bool loop);
  void Close();
  bool HasOpened() const;  // or is gone

 private:
  void OnEnabled() override { StartTask(OpenChest()); }
  Task<> OpenChest();

  Ref<PlaneTweener> chestScreen;
  Ref<SkeletonView> chestAnimation, chestOnFullBG;
};
