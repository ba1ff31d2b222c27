/*
 * Shows the state of the world's buildings in the user interface: the task button with its count,
 * the rows and popup with their progress, and the chest that gives the boosts. All of it reads
 * from BuildingManager, which may not exist yet, so the screens wait for it or show zeros. The
 * popup's build buttons hand orders back to BuildingManager, and its Reward task in turn watches
 * the chest through HasOpened.
 */
#include "map/buildings/BuildingScreens.h"

#include "config/UnlockManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/buildings/BuildManagerHelper.h"
#include "map/buildings/BuildingManager.h"
#include "map/world/LevelSelectController.h"
#include "play/lessons/TutorialOverlay.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// None while no world is loaded.
Ref<BuildingManager> Buildings() { return BuildingManager::HasInstance() ? BuildingManager::Instance() : nullptr; }

bool IsBuilt(int building) { return Buildings() && Buildings()->IsBuildingConstructed(building); }

int StarsOf(int building) {
  // A building that stands shows as full, even if the stars won here would not be enough for it.
  if (IsBuilt(building)) return BuildingConstants::STARS_PER_BUILDING;
  return Buildings() ? Buildings()->StarsOf(building) : 0;
}

}  // namespace

// --- the button

COMPONENT(BuildTaskButton, Component) {
  FIELDS(buildText, counter, countIndicator, bottomBar, taskbutton, parent);
  OPERATIONS(OnTaskClicked);
}

// The world's stars are counted a moment after the map has come.
void BuildTaskButton::OnEnabled() {
  UpdateUI();
  CallLater(this, &BuildTaskButton::UpdateUI, 1);
  BuildingManager::OnRewardDistributionComplete->AddOnce(this, &BuildTaskButton::UpdateUI);
}

void BuildTaskButton::OnDisabled() {
  CancelCalls();
  // The event is static and outlives this button, so the listener has to be taken off.
  BuildingManager::OnRewardDistributionComplete->Remove(this, &BuildTaskButton::UpdateUI);
}

void BuildTaskButton::UpdateUI() {
  // Counts the buildings that are full but not built. At 0 the button reads as a task instead of
  // an offer to build.
  const int count = Buildings() ? Buildings()->CountHowManyBuildingAreReadyToComplete() : 0;
  countIndicator->SetActive(count > 0);
  counter->Set(std::to_string(count));
  buildText->Set(TextStrings::Get(count > 0 ? Localization::ID_BUILD : Localization::ID_TASK));
}

void BuildTaskButton::OnTaskClicked() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) bottomBar->SetActive(false);
  ShowBuildTaskUI();
}

void BuildTaskButton::ShowBuildTaskUI() {
  MakePopup(buildTask, PopUpAssetLoader::GetPopUp2(BUILDTASK_UI), parent);
  buildTask->Get<PlaneTweener>()->Show();
}

void BuildTaskButton::ShowBuildTutorial() {
  UpdateUI();
  (*TutorialOverlay::Instance)->Show(taskbutton->gameObject->Position(), taskbutton, false, false, false);
}

// --- rows

COMPONENT(BuildingInfoComponent, Component) { FIELDS(progressSlider, starsInfo, completedButton, bgImage, giftIcon); }

void BuildingInfoComponent::ShowStars(int stars) {
  starsInfo->Set(BuildingConstants::StarLabel(stars));
  // The cast keeps the fraction: 6 of 12 gives 0.5, where whole numbers would give 0.
  progressSlider->SetValue(static_cast<float>(stars) / BuildingConstants::STARS_PER_BUILDING);
}

COMPONENT(BuildPlayPopupInfo, Component) { FIELDS(buildingInfoComponents); }

// Buildings whose turn has not come have no background.
Task<> BuildPlayPopupInfo::FillOnceMapIsThere() {
  // Both are needed: the loop below calls Buildings() without a check.
  co_await Until([] { return BuildManagerHelper::HasInstance() && BuildingManager::HasInstance(); });
  for (int building = 0; building < buildingInfoComponents.Count(); building++) {
    buildingInfoComponents[building]->ShowStars(StarsOf(building));
    // With 17 stars GetLevel is 1, so rows 0 and 1 have a background and row 2 has none unless it
    // is built.
    buildingInfoComponents[building]->bgImage->SetActive(IsBuilt(building) || building <= Buildings()->GetLevel());
  }
}

// --- the popup

COMPONENT(BuildingInfoPopup, Component) {
  FIELDS(taskCount, areaSlider, buildingInfoComponents, infoPopup, buildButton, playButton, tutorialOverlay, _goldIcon,
         _piggyBankGold, _piggyVault);
  members.Operation("OnBuildClicked", static_cast<void (BuildingInfoPopup::*)()>(&BuildingInfoPopup::OnBuildClicked));
  OPERATIONS(OnPlayClicked);
}

Task<> BuildingInfoPopup::FillOnceMapIsThere() {
  // UpdateUI uses the helper without a check, so it has to be there. The buildings themselves may
  // still be missing; then the popup shows zeros.
  co_await Until([] { return BuildManagerHelper::HasInstance(); });
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) {
    gameObject->SetActive(false);
  } else {
    UpdateUI();
  }
}

Ref<Sprite> BuildingInfoPopup::RewardIcon() const {
  // Asked first, so that the bank's instance is used only once the bank is unlocked.
  if (!GoldPiggyBankManager::IsUnlocked()) return _goldIcon;
  return GoldPiggyBankManager::Instance()->IsVaultActive() ? _piggyVault : _piggyBankGold;
}

void BuildingInfoPopup::UpdateUI() {
  const int full = Buildings() ? Buildings()->GetLevel() : 0;
  // The bar moves by whole buildings: 17 stars fill one, so it stands at 12 / 36, a third, and the
  // text says 1/3. Buildings count here as soon as they have their stars, built or not.
  areaSlider->SetValue(static_cast<float>(full * BuildingConstants::STARS_PER_BUILDING) / BuildingConstants::MAX_STARS);
  taskCount->Set(std::to_string(full) + "/" + std::to_string(BuildingConstants::BUILDINGS));
  for (int building = 0; building < buildingInfoComponents.Count(); building++) {
    BuildingInfoComponent& row = *buildingInfoComponents[building];
    row.ShowStars(StarsOf(building));
    row.starsInfo->gameObject->SetActive(!IsBuilt(building));
    row.giftIcon->gameObject->SetActive(!IsBuilt(building));
    row.giftIcon->sprite = RewardIcon();
    row.completedButton->SetActive(IsBuilt(building));
  }
  // Setup last set this flag from what is pending. Exactly one of the two buttons shows.
  const bool canBuild = BuildManagerHelper::Instance()->CanShowBuildButton();
  buildButton->SetActive(canBuild);
  playButton->SetActive(!canBuild);
  tutorialOverlay->SetActive(canBuild && Buildings() && Buildings()->TutorialAvailable());
}

void BuildingInfoPopup::OnBuildClicked() {
  if (Buildings()) Buildings()->BuildAtOnce();
  // Building starts at once, while the popup still closes. The button goes only after that, and
  // the callback holds its own reference to it.
  infoPopup->Close([button = buildButton] { button->SetActive(false); });
}

void BuildingInfoPopup::OnBuildClicked(int index) {
  // Orders this one building with its reward; the overload above orders all that are pending.
  if (Buildings()) Buildings()->MarkBuildingComplete(index);
  infoPopup->Close();
}

void BuildingInfoPopup::OnPlayClicked() {
  // The dialog waits until this popup has closed, and offers the highest unlocked level.
  infoPopup->Close([] { LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked()); });
}

// The count of buildings that exactly so many stars complete.
int BuildingInfoPopup::GetConstuctedBuilding(int starCount) {
  const int full = starCount / BuildingConstants::STARS_PER_BUILDING;
  const bool isExact = starCount % BuildingConstants::STARS_PER_BUILDING == 0;
  // 24 stars give 2; 25 give 0 because one is left over, and 0 or 48 give 0 because they lie
  // outside one to three buildings.
  return isExact && full > 0 && full <= BuildingConstants::BUILDINGS ? full : 0;
}

// --- the chest

COMPONENT(BuildTheMapRewardScreen, Component) {
  FIELDS(chestScreen, chestAnimation, chestOnFullBG);
  OPERATIONS(Close);
}

Task<> BuildTheMapRewardScreen::OpenChest() {
  chestAnimation->gameObject->SetActive(true);
  // HasOpened looks at this object, so it must be hidden at the start. Otherwise a chest that is
  // shown again would count as opened right away.
  chestOnFullBG->gameObject->SetActive(false);
  co_await Seconds(1);
  PlayAnimation("Idle", true);
  co_await Seconds(1.45);
  chestAnimation->gameObject->SetActive(false);
  // From here on, about 2.45 seconds after the start, HasOpened is true and
  // BuildingManager::Reward lets the boosts fly. The open chest stays for another 1.5 seconds.
  chestOnFullBG->gameObject->SetActive(true);
  chestOnFullBG->Play("Open", false);
  co_await Seconds(1.5);
  Close();
}

void BuildTheMapRewardScreen::PlayAnimation(const std::string& animation, bool loop) {
  chestAnimation->Play(animation, loop);
}

void BuildTheMapRewardScreen::Close() { chestScreen->CloseDisable(); }

bool BuildTheMapRewardScreen::HasOpened() const {
  // The first half covers a chest that was closed before it opened: whoever waits for it would
  // otherwise wait forever.
  return !gameObject->IsActiveInTree() || chestOnFullBG->gameObject->IsActive();
}
