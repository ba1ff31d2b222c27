/*
 * Draws the race on the map: rival icons that hop between levels, framed by place, the flag at the
 * end, and a darkened view along the race. ShowFriendsIcon is the way in: its first call waits for
 * the world and sets up the icons, later ones only animate. racePlayers[i] belongs to
 * rivalIcons[i], and lastLevel against currentLevel tells what is left to move. canMove keeps a
 * second animation from starting over a running one, and Clear goes back to the state before the
 * first call. The button shows the player's place and opens the standings.
 */
#include "competition/race/RaceMap.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "config/UnlockManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorldManager.h"
#include "map/world/MovingQueue.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

constexpr int aboveOverlay = 9;  // in the drawing order

// Empty while the world with that level is not loaded, so callers have to test the result or wait
// for it.
Ref<SelectLevel> ButtonOfLevel(int level) { return MapWorldManager::Instance()->GetLevelButton(level); }

}  // namespace

COMPONENT(MR_MapIcon, Component) { FIELDS(DisplayImage, iconFrame, iconBase, counterBg, countTxt); }

void MR_MapIcon::SetFrame(int avatarId, const Ref<Sprite>& frame, const Ref<Sprite>& base) {
  SetData(avatarId);
  iconFrame->sprite = frame;
  iconBase->sprite = base;
  counterBg->SetActive(false);
}

void MR_MapIcon::SetData(int avatarId) {
  DisplayImage->sprite = SpriteLoader::Instance()->GetAvtarFromId(avatarId).Sprite;
}

// Zero and negative counts hide the badge, which CleanUpPlayerIcons relies on when it passes count
// - 2.
void MR_MapIcon::UpdateCounter(int count) {
  counterBg->SetActive(count > 0);
  countTxt->Set("+" + std::to_string(count));
}

// While the icon is lifted above the overlay, a new order goes into the saved value and not to the
// canvas. A rival that lands meanwhile stays visible and takes its proper order when the overlay
// has gone.
void MR_MapIcon::SetOrder(int order) {
  (oldSortingOrder ? *oldSortingOrder : gameObject->Get<Canvas>()->order) = order;
}

// A second call in a row would save the lifted order, 10, as the old one; isOverlayShown in
// ShowBlackOverlay prevents that.
void MR_MapIcon::ShowIconOnTopOfBlackOverlay() {
  oldSortingOrder = std::exchange(gameObject->Get<Canvas>()->order, aboveOverlay + 1);
}

void MR_MapIcon::ResetIconSortingOrder() {
  // The saved order is emptied first, so that SetOrder writes to the canvas again and not back
  // into the saved value.
  if (const auto order = std::exchange(oldSortingOrder, std::nullopt)) SetOrder(*order);
}

void MR_MapIcon::JumpIconToTarget(int from, int to, const Action<>& onArrived) {
  gameObject->SetActive(true);
  StartTask(MoveToTargetLevel(from, to, onArrived));
}

// Each jump is half of the whole way.
Task<> MR_MapIcon::MoveToTargetLevel(int level, int target, Action<> onArrived) {
  constexpr float jumpTime = 0.3f;
  // From 31 to 36 the step is 5 / 2 = 2, which gives jumps to 33, 35 and 36, the last one cut
  // short by the target. The minimum of 1 lets a way of a single level end at all.
  const int step = std::max((target - level) / 2, 1);
  isJumping = true;
  while (level < target) {
    co_await Seconds(0.1);
    const int next = std::min(level + step, target);
    const Ref<SelectLevel> button = ButtonOfLevel(next);
    // The level stays as it was, so the same jump is tried again after another 0.1 seconds.
    if (!button) continue;
    gameObject->Get<MovingQueue>()->JumpTo(jumpTime, 1, button->gameObject->Position());
    co_await Seconds(jumpTime + 0.1f);
    level = next;
  }
  isJumping = false;
  onArrived();
}

COMPONENT(MR_MapIconCanvas, Component) {
  FIELDS(rivalIcons, raceEndFlag, GoldenFrame, SilverFrame, BronzeFrame, NoRankFrame, GoldenBase, SilverBase,
         BronzeBase, NoRankBase);
  OPERATIONS(OnFlagClick);
}

void MR_MapIconCanvas::OnCreated() {
  MultiplayerRaceManager::OnRaceStart->AddOnce(this, &MR_MapIconCanvas::ShowFriendsIcon);
  MultiplayerRaceManager::OnRaceDataRefresh->AddOnce(this, &MR_MapIconCanvas::CheckRaceCompletion);
}

void MR_MapIconCanvas::Clear() {
  // Stopped before the lists are emptied, since a running animation goes on indexing racePlayers
  // between its waits.
  StopTasks();
  ResetMapIcons();
  isInitialized = canMove = false;
  racePlayers.clear();
  for (const auto& icon : rivalIcons) {
    if (icon) icon->gameObject->SetActive(false);
  }
  if (raceEndFlag) raceEndFlag->SetActive(false);
}

// The event also comes after a pause, when the race goes on and the icons must stay.
void MR_MapIconCanvas::CheckRaceCompletion() {
  if (MultiplayerRaceManager::Instance()->IsRaceEnded()) Clear();
}

void MR_MapIconCanvas::ShowFriendsIcon() {
  if (!IsRunning()) return;
  if (!MultiplayerRaceManager::Instance()->IsRaceStarted() || LoveTaleHandler::IsLoveTaleEventInProgress()) {
    return Clear();
  }
  if (std::exchange(isInitialized, true)) return StartLevelChangeAnimation();
  StartTask(UpdatePlayerIcon());
}

Ref<Sprite> MR_MapIconCanvas::GetFrameForRivalIcon(int place) const {
  return place == 1 ? GoldenFrame : place == 2 ? SilverFrame : place == 3 ? BronzeFrame : NoRankFrame;
}

Ref<Sprite> MR_MapIconCanvas::GetBgForRivalIcon(int place) const {
  return place == 1 ? GoldenBase : place == 2 ? SilverBase : place == 3 ? BronzeBase : NoRankBase;
}

// The whole race lies in one world, which the player may have left for an earlier one.
Task<> MR_MapIconCanvas::UpdatePlayerIcon() {
  const auto race = MultiplayerRaceManager::Instance();
  const int endLevel = race->GetRaceEndLevel();
  // The button of the end level stands for the whole world: once it is there, the rivals' buttons
  // are used below without a test.
  do {
    co_await NextFrame();
  } while (!ButtonOfLevel(endLevel));
  for (const auto& rival : race->GetLeaderboard()) {
    if (rival->playerType == MultiplayerRace::PlayerType::Myself) continue;
    // 0 means that the map has not shown this rival yet. It appears where it is now, with no jumps
    // up from level 0.
    if (rival->lastLevel == 0) rival->lastLevel = rival->currentLevel;
    // The size before the push is the index of the next icon, which keeps icons and racePlayers in
    // step.
    ShowRivalOnMap(rivalIcons[racePlayers.size()], ButtonOfLevel(rival->lastLevel)->gameObject->Position(), false);
    racePlayers.push_back(rival);
  }
  ShowPlaces();
  raceEndFlag->SetPosition(ButtonOfLevel(endLevel)->gameObject->Position());
  raceEndFlag->SetActive(true);
  canMove = true;
  StartLevelChangeAnimation();
}

// racePlayers keeps the order of the setup while the standings change, hence the search. The
// standings include the player, so a rival found at index 2 has place 3 and gets the bronze frame,
// even if the player is ahead of him.
void MR_MapIconCanvas::ShowPlaces() {
  const auto standings = MultiplayerRaceManager::Instance()->GetLeaderboard();
  for (int i = 0; i < racePlayers.Count(); i++) {
    const int place = static_cast<int>(std::ranges::find(standings, racePlayers[i]) - standings.begin()) + 1;
    rivalIcons[i]->SetFrame(racePlayers[i]->avtaarId, GetFrameForRivalIcon(place), GetBgForRivalIcon(place));
  }
}

void MR_MapIconCanvas::StartLevelChangeAnimation() {
  if (!canMove || MapFlow::NeedUpdateMoveSquirrelIcon || !MultiplayerRaceManager::Instance()->IsRaceStarted()) return;
  StartTask(MoveRaceRivalsToDestination());
}

Task<> MR_MapIconCanvas::MoveRaceRivalsToDestination() {
  canMove = false;
  ShowPlaces();
  for (int i = 0; i < racePlayers.Count(); i++) {
    const auto rival = racePlayers[i];
    // Copied, because currentLevel may change during the waits. If a rival is sent to 35 and gets
    // to 36 meanwhile, lastLevel becomes 35, and the check at the end sees the difference and
    // starts another run.
    const int target = rival->currentLevel;
    if (rival->lastLevel == target) continue;
    rivalIcons[i]->JumpIconToTarget(rival->lastLevel, target);
    co_await Seconds(0.75);
    rival->lastLevel = target;
  }
  // Rivals set out 0.75 seconds apart, but one hop takes about half a second and a way may need
  // three. Tidying up before all have landed would move icons in mid-jump.
  co_await Until(
      [this] { return std::ranges::none_of(rivalIcons, [](const auto& icon) { return icon->IsJumping(); }); });
  CleanUpPlayerIcons();
  // Has to come before the restart below, which does nothing while canMove is false.
  canMove = true;
  const auto hasMovedMeanwhile = [](const auto& rival) { return rival->lastLevel != rival->currentLevel; };
  if (std::ranges::any_of(racePlayers, hasMovedMeanwhile)) StartLevelChangeAnimation();
}

// A level shows one icon on its button and one beside it, which counts the rest. On the player's level the first one
// already stands beside it.
void MR_MapIconCanvas::CleanUpPlayerIcons() {
  struct Crowd {
    int count = 0;
    Ref<MR_MapIcon> counter;
  };
  const Vector3 aside(0.3f, 0, 0);
  const int myLevel = UnlockManager::MaxLevelUnlocked();
  std::map<int, Crowd> crowds;
  for (int i = 0; i < racePlayers.Count(); i++) {
    const int level = racePlayers[i]->currentLevel;
    const Ref<SelectLevel> button = ButtonOfLevel(level);
    if (!button) continue;
    Crowd& crowd = crowds[level];
    const bool isFirst = ++crowd.count == 1;
    // Clears a number from the last round, when this icon may have been the one that counted.
    rivalIcons[i]->UpdateCounter(0);
    if (level == myLevel && !isFirst) {
      // Here the first icon keeps the counter: three rivals on the player's level end as +2 on it.
      crowd.counter->UpdateCounter(crowd.count - 1);
      continue;
    }
    const bool isAside = level == myLevel || !isFirst;
    ShowRivalOnMap(rivalIcons[i], button->gameObject->Position() + (isAside ? aside : Vector3()), level == myLevel - 1);
    crowd.counter = rivalIcons[i];
    // Elsewhere the newest icon beside the button takes over the counter. Three rivals give -1 and
    // 0, which hide it, then +1: one on the button, one beside it, one counted.
    crowd.counter->UpdateCounter(crowd.count - 2);
  }
}

void MR_MapIconCanvas::ShowRivalOnMap(const Ref<MR_MapIcon>& icon, Vector3 position, bool behind) {
  icon->gameObject->SetActive(true);
  icon->gameObject->SetPosition(position);
  if (behind) {
    icon->MoveIconBehindLvlBtn();
  } else {
    icon->MoveIconOnTopOfLvlBtn();
  }
}

// The overlay keeps all touches off the map.
void MR_MapIconCanvas::ShowBlackOverlay() {
  const auto race = MultiplayerRaceManager::Instance();
  // The flag is set only once a race is known to run, so a click without a race does not block the
  // overlay for later.
  if (!race->IsRaceStarted() || std::exchange(isOverlayShown, true)) return;
  ShowAdPopup::Instance()->raceBlackOverlay->Get<PlaneTweener>()->Show();
  // Ends as the level of the last runner, the player included. With the flag at 44 and the last
  // runner at 35, the camera gets 35 and a way of 9 levels.
  int lowest = race->GetRaceEndLevel();
  LiftLevel(lowest);
  for (const auto& runner : race->GetLeaderboard()) {
    lowest = std::min(lowest, runner->currentLevel);
    LiftLevel(runner->currentLevel);
  }
  for (const auto& icon : rivalIcons) icon->ShowIconOnTopOfBlackOverlay();
  LevelSelectController::Instance()->MoveCameraToRaceRivals(lowest, race->GetRaceEndLevel() - lowest,
                                                            {this, &MR_MapIconCanvas::CloseOverlay});
}

// A locked level shows its number from now on.
void MR_MapIconCanvas::LiftLevel(int level) {
  const Ref<SelectLevel> button = ButtonOfLevel(level);
  if (!button) return;
  button->MapName->gameObject->SetActive(true);
  // Runners may share a level, and the end level may be lifted already; a button that has a Canvas
  // gets no second one. liftedLevels holds only those added here, so ResetMapIcons destroys no
  // others.
  if (button->gameObject->Get<Canvas>()) return;
  const Ref<Canvas> canvas = liftedLevels.emplace_back(button->gameObject->Add<Canvas>());
  canvas->overrideSorting = true;
  canvas->order = aboveOverlay;
}

void MR_MapIconCanvas::CloseOverlay() {
  ShowAdPopup::Instance()->raceBlackOverlay->Get<PlaneTweener>()->Close({this, &MR_MapIconCanvas::ResetMapIcons});
}

// Reached from the closed overlay and from Clear; the flag lets only the first of them act. The
// overlay is switched off outright because Clear does not wait for its closing animation.
void MR_MapIconCanvas::ResetMapIcons() {
  if (!std::exchange(isOverlayShown, false) || !ShowAdPopup::HasInstance()) return;
  ShowAdPopup::Instance()->raceBlackOverlay->SetActive(false);
  for (const auto& icon : rivalIcons) icon->ResetIconSortingOrder();
  for (const auto& canvas : std::exchange(liftedLevels, {})) {
    if (canvas) canvas->Destroy();
  }
}

COMPONENT(MultiplayerRaceBtn, TimedEventButton) { FIELDS(rank); }

void MultiplayerRaceBtn::OnCreated() {
  TimedEventButton::OnCreated();
  MultiplayerRaceManager::OnRaceStart->AddOnce(this, &MultiplayerRaceBtn::OnRaceStart);
  MultiplayerRaceManager::OnRaceDataRefresh->AddOnce(this, &MultiplayerRaceBtn::OnRaceStart);
}

bool MultiplayerRaceBtn::IsLive() const { return MultiplayerRaceManager::Instance()->IsRaceStarted(); }

void MultiplayerRaceBtn::ShowBtn() {
  TimedEventButton::ShowBtn();
  // The place is read from the race's record, so it is asked for only while a race runs.
  if (rank && IsLive()) rank->Set(std::to_string(MultiplayerRaceManager::Instance()->GetMyPositionInRace()));
}

void MultiplayerRaceBtn::Open() {
  QivGoogleAnalytics::Instance()->SendEventHit("MapButton", "Event", "Race");
  QivFirebaseAnalytics::SendButtonHit("Race", "MapButton");
  ShowAdPopup::Instance()->ShowRaceLeaderboard();
}
