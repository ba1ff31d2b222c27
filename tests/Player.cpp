/*
 * Plays the whole game as a player would, choosing each next tap from what can be reached at the
 * moment. PlayUntil repeats GoOn, which first deals with dialogs, then shoots in a running level,
 * and otherwise finds its way back to the map and into the next level. For a shot every angle is
 * tried with the game's own predictor and rated by the bubbles it would clear. A few members carry
 * over from one call to the next, such as the boost already chosen or the shots left. Holds reads
 * the possessions for comparison, and Situation describes the state when a wait fails.
 */
#include "Player.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_set>

#include "board/AimPredictor.h"
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "clans/ui/ClanPickerUI.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/input/Touches.h"
#include "engine/physics/Collider.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Button.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/scrolling/TouchScroller.h"

namespace {

// What a player taps who wants to go on, the most urgent first.
constexpr const char* waysOn[] = {"Pointer/Boost",
                                  "TutorialOverlay/Normal/Duplicate",
                                  "BuildTaskPopup[Off]/Panel/Build",
                                  "Profile/Lesson/Duplicate",
                                  "Lesson/1/Go",
                                  "Lesson/2/Go",
                                  "Lesson/3/Go",
                                  "Lesson/4/Go",
                                  "Lesson/5/Go",
                                  "Lesson/6/Go",
                                  "Lesson/7/Go",
                                  "Lesson/8/Go",
                                  "Lesson/9/Go",
                                  "TutorialOverlay/Large/Duplicate",
                                  "Boxes/Middle/Tap",
                                  "Visit Clans",
                                  "Panel/Join Clan",
                                  "ClanOptionsUI/Tour",
                                  "DailyLoginRewardPopUpNew/Claim",
                                  "Board/Spin",
                                  "Board/Close",
                                  "Card/Close",
                                  "New Bubble/Panel/Close",
                                  "LevelUpTutorial/Hint/Button",
                                  "LevelUpTutorial/Offer/Panel/Free",
                                  "WinMenu/Chest Screen",
                                  "WinMenu/Panel/Next",
                                  "LoseMenu[Off]/Panel/Retry",
                                  "Perks/Close",
                                  "ContinueUI[Off]/Panel/Close",
                                  "Prize/Panel/Collect",
                                  "Panel/Collect",
                                  "Panel/Won/Collect",
                                  "Panel/Lost/Okay",
                                  "WagerContinuePopup/Panel/Okay",
                                  "Panel/Play/Button",
                                  "CrownrushInfoPopup[off]/Panel/Play",
                                  "WagerEventPopup/Panel/Pay",
                                  "Info/Panel/Okay",
                                  "PiggyVaultPopup/Panel/Break",
                                  "PiggyBankPopup[Off]/Panel/Break/Unlocked",
                                  "Play Dialog/Popup/Panel/Play",
                                  "Buttons/Play",
                                  "Panel/Okay",
                                  "Panel/Later",
                                  "Panel/Not Now",
                                  "Dare/Not Now",
                                  "Panel/Close",
                                  "Center/Close",
                                  "Tournament/Board/Play",
                                  "Watch",
                                  "Aim-Selection[Off]/Close"};

// Ways that free the map of greetings without starting a level; the first that can be tapped is
// taken.
constexpr const char* waysOut[] = {
    "Dare/Not Now", "Panel/Close",   "Board/Close", "Center/Close",    "Card/Close",
    "Panel/Later",  "Panel/Not Now", "Panel/Okay",  "Panel/Lost/Okay", "DailyLoginRewardPopUpNew/Claim"};

using Group = std::unordered_set<const Bubble*>;

// Walks the links from bubble to bubble and adds what it reaches. The group is also the memory of
// places visited, which ends the walk in a ring of links. The starting bubble isn't added, so the
// caller puts it in first. With sameColor, frozen bubbles and other colours stop the walk.
void Spread(const Bubble& from, Group& group, bool sameColor) {
  for (const auto& next : from.linkedBubbles) {
    if (!next || group.contains(next.Get()) || (sameColor && (next->ID != from.ID || next->isFreezed))) continue;
    group.insert(next.Get());
    Spread(*next, group, sameColor);
  }
}

// How many bubbles leave the board when those of the group burst.
size_t CountFall(const List<Ref<Bubble>>& board, const Group& burst) {
  // The burst ones are in the set from the start, so the walk can't pass through them. Of 30
  // bubbles with 3 bursting and 22 still hanging, 25 are in the set, and 30 - 25 + 3 = 8 leave:
  // the 3 and 5 that fall.
  Group held = burst;
  for (const auto& bubble : board) {
    // Bubbles hang from the top row, or from the centre in a circular level.
    const bool holds = bubble->positionY == 0 || bubble->ID == BubbleIds::CIRCULAR_LEVEL_CENTER;
    if (holds && held.insert(bubble.Get()).second) Spread(*bubble, held, false);
  }
  return board.size() - held.size() + burst.size();
}

// What a shot of that colour brings at that place.
float Worth(const List<Ref<Bubble>>& board, Vector2 place, int color) {
  Group burst;
  for (const auto& bubble : board) {
    // A little more than one column's width, so that direct neighbours count even if the landing
    // place isn't exact.
    const bool touches = (Vector2(bubble->gameObject->Position()) - place).Length() < BubbleBoard::columnPitch * 1.2f;
    if (!touches || bubble->ID != color || bubble->isFreezed) continue;
    burst.insert(bubble.Get());
    Spread(*bubble, burst, true);
  }
  const auto pairs = static_cast<float>(burst.size());
  // The shot itself makes the third, so two of its colour are enough to burst. A single one gives
  // 0.5, better than the 0 of a place without any; two that let four others fall give 6.
  return burst.size() < 2 ? pairs / 2 : static_cast<float>(CountFall(board, burst));
}

struct Aim {
  // Any landing beats -1, even one worth 0. If no angle lands, the aim stays straight up.
  float angle = 90, worth = -1;
};

// Tries all angles. The aim itself stays as it was.
Aim BestAim(GameplayController& level, int color) {
  GameObject& arrow = *level._shootArrow->gameObject;
  AimPredictor& predictor = *AimPredictor::Instance();
  const Quaternion before = arrow.LocalRotation();
  const Vector3 nowhere{0, -100, 0};
  Aim best;
  for (float angle = GameplayController::MIN_ROTATION_ANGLE + 1; angle < GameplayController::MAX_ROTATION_ANGLE;
       angle++) {
    arrow.SetLocalEuler({0, 0, angle});
    // The target is put where no shot can land before each prediction. If it is still there
    // afterwards, this angle has no landing place.
    predictor.aimTargetHelper->SetPosition(nowhere);
    predictor.UpdatePrediction();
    const Vector3 landing = predictor.aimTargetHelper->Position();
    if (landing == nowhere) continue;
    const float worth = Worth(*level._bubbleBoard->getBubbleList(), Vector2(landing), color);
    // Of equal angles the first one tried stays, which is the smallest.
    if (worth > best.worth) best = {angle, worth};
  }
  predictor.DisableAssist();
  arrow.SetLocalRotation(before);
  return best;
}

Vector2 OnScreen(Vector3 place) { return Vector2(Camera::Main()->WorldToScreen(place)); }

bool IsCurtainClosed() { return QivLoading::HasInstance() && !QivLoading::Instance()->IsSnowFlakeHidden(); }

}  // namespace

void Player::SkipTo(int level) {
  RunUntil([this] { return IsReady() && CanTap("Buttons/Play") && !Scenes::FindObject("Loader"); });
  // Never takes a player back, and then gives no coins either. On the way to level 50 he gets
  // 5000.
  if (level <= LevelPlayerPrefs::GetMaxUnlockedLevel()) return;
  LevelPlayerPrefs::SetMaxUnlockedLevel(level);
  ItemManager::Instance()->AddGems(100 * level, ReasonLabel::Testing);
}

bool Player::IsReady() {
  return LevelPlayerPrefs::HasInstance() && ItemManager::HasInstance() && BoostManager::HasInstance() &&
         GoldPiggyBankManager::HasInstance();
}

Player::Holdings Player::Holds(DateTime since) {
  // Measures the end from a fixed date, not from now, so that time passing between two readings
  // changes nothing until the end is reached. Rounding to five minutes hides small shifts: ends 61
  // and 62 minutes after the date both give 60. What has run out gives 0.
  const auto minutes = [since](DateTime end) -> int64_t {
    return end <= QivUnbiasedTime::UtcNow() ? 0 : std::llround((end - since).TotalMinutes() / 5) * 5;
  };
  const GoldPiggyBankManager& bank = *GoldPiggyBankManager::Instance();
  Holdings holds{
      {"coins", ItemManager::Gems},
      {"endless lives", minutes(QivUnbiasedTime::UtcNow() + ItemManager::Instance()->GetInfiniteTimeRemaining())},
      {"extra shots", ItemManager::PLUS_BUBBLES},
      {"level", LevelPlayerPrefs::GetMaxUnlockedLevel()},
      {"level-up help", LevelUpMonitor::KeptHelp()},
      {"lives", ItemManager::Lifes},
      {"most lives", ItemManager::CapOfLife()},
      {"piggy bank", bank.IsExpired() ? 0 : bank.CollectedCoin()},  // then a new one takes its place
      {"spins", ItemManager::Spins},
      {"ten shots", ItemManager::PLUS_TEN_BUBBLES},
  };
  for (const auto& [level, score] : *LevelPlayerPrefs::LevelScoreMap) holds["score " + std::to_string(level)] = score;
  for (const auto& [boost, count] : BoostManager::Instance()->boostPurchased) holds[EnumName(boost)] += count;
  // A free boost that waits for the next level counts as one more of its kind.
  if (const BoostType free = BoostManager::freePreLevelBooster; free != BoostType::None) holds[EnumName(free)]++;
  for (const auto& [boost, end] : BoostManager::Instance()->infiniteBoostPurchased) {
    // Minutes are added under the same name as the pieces: 2 pieces and an end at 600 minutes read
    // 602.
    holds[EnumName(boost)] += minutes(end);
  }
  // Without this, a boost used up and one never owned would differ, as 0 and as a missing entry.
  std::erase_if(holds, [](const auto& held) { return held.second == 0; });
  return holds;
}

std::string Player::Belongings() {
  std::string text;
  // The same date in each call, so that texts taken at different times can be compared.
  for (const auto& [name, count] : Holds(DateTime(2024, 1, 1))) text += name + ": " + std::to_string(count) + "; ";
  return text;
}

void Player::CloseGreetings() {
  const double end = Time::Real() + 60;
  // Both are needed: popupShowed tells that the greetings have had their turn, IsPopUpOpen that
  // one still lies on the map.
  while (!ShowAdPopup::Instance()->popupShowed || ShowAdPopup::IsPopUpOpen) {
    if (Time::Real() > end) throw std::runtime_error("the map doesn't become free: " + Situation());
    Run(0.25);
    // Between two greetings nothing is tapped, or the finger could hit the map itself.
    if (!ShowAdPopup::IsPopUpOpen) continue;
    const auto* way = std::ranges::find_if(waysOut, [this](const char* path) { return CanTap(path); });
    if (way != std::end(waysOut)) Tap(*way);
  }
}

bool Player::IsMapFree() const {
  if (!ShowAdPopup::HasInstance() || !MapGameSceneTransitioner::Instance()->IsMapModeOn() || IsCurtainClosed())
    return false;
  // Besides the greetings, the icon must have finished its way and the map's own tab must be open,
  // since Play alone may be reachable earlier.
  return ShowAdPopup::Instance()->popupShowed && !ShowAdPopup::IsPopUpOpen && MapFlow::FinishedMoveSquirrelIcon &&
         PaginationTabController::Instance()->IsMapOpen() && CanTap("Guides/Play");
}

std::vector<std::string> Player::DoorsOfMap() const {
  constexpr std::string_view rows[] = {"Left", "Right", "Tabs", "Errands"};
  std::vector<std::string> doors;
  for (const auto& button : Scenes::FindAll<Button>()) {
    std::string path = button->gameObject->Name();
    // Climbs from the button and puts each parent's name in front, until one of the rows is
    // reached, as in "Left/Piggy Bank". Buttons that lie in none of the rows drop out at the top.
    for (const GameObject* above = button->gameObject->Parent(); above; above = above->Parent()) {
      path = above->Name() + "/" + path;
      if (!std::ranges::count(rows, above->Name())) continue;
      if (CanTap(path)) doors.push_back(path);
      break;
    }
  }
  return doors;
}

void Player::JoinClan() {
  const auto rows = Scenes::FindAll<ClanJoinRowUI>();
  // Takes the first clan whose row can be tapped; without one nothing happens, and the caller
  // isn't told.
  const auto row = std::ranges::find_if(rows, [this](const auto& one) { return CanTap(*one->gameObject); });
  if (row == rows.end()) return;
  Tap(*(*row)->gameObject);
  Run(2);
  if (CanTap("Buttons/Join")) Tap("Buttons/Join");
  Run(2);
}

void Player::WatchQuestVideos() {
  for (const char* card : {"Video 1/Watch", "Video 2/Watch", "Video 3/Watch"}) {
    if (!CanTap(card)) continue;
    Tap(card);
    // Long enough for the video and for the return from it, before the next card is looked for.
    Run(15);
  }
}

bool Player::BackOut() {
  // In a level the back key would act on the level, so nothing is pressed there or behind the
  // curtain.
  if (IsLevelRunning() || IsCurtainClosed()) return false;
  for (int presses = 0; presses < 3 && !IsMapFree(); presses++) {
    PressBack();
    Run(1);
  }
  return IsMapFree();
}

bool Player::IsLevelRunning() {
  return MapGameSceneTransitioner::HasInstance() && MapGameSceneTransitioner::Instance()->IsGameModeOn() &&
         GameplayController::HasInstance() && !IsCurtainClosed();
}

void Player::GoOn() {
  if (IsCurtainClosed()) {  // he taps in the very moment in which it has opened
    for (int step = 0; step < 15 && IsCurtainClosed(); step++) Step();
    return;
  }
  // The order matters. ChooseBoost must come before TapFirst, whose list holds the same dialog's
  // Play and would start the level without a boost. All three come before the shot, because
  // dialogs can lie over a running level.
  if (WaitForLives() || ChooseBoost() || TapFirst()) return Run(0.5);
  if (IsLevelRunning()) return Shoot();
  if (LeaveOtherPage()) return Run(0.5);
  if (EnterLevelOnMap()) return Run(0.5);
  Run(0.25);
}

void Player::PlayUntil(const std::function<bool()>& condition, double atMostSeconds) {
  const double end = Time::Real() + atMostSeconds;
  // The time is looked at between two moves only, so one long move, such as waiting for a life,
  // may go beyond the limit.
  while (!condition()) {
    if (Time::Real() > end) throw std::runtime_error("the game doesn't go on: " + Situation());
    GoOn();
  }
}

// The first full piggy bank holds the map still until it is broken.
bool Player::PointsAtPiggyBank() const {
  const Ref<GameObject> hand = Find("Piggy Bank/Hand");
  return hand && hand->IsActiveInTree();
}

bool Player::TapFirst() {
  // Comes before the list, which has no entry for this button and would try other ways on a map
  // that is held still.
  if (PointsAtPiggyBank() && CanTap("Left/Piggy Bank")) {
    Tap("Left/Piggy Bank");
    return true;
  }
  // One tap a call, and the order decides: "Panel/Collect" stands before "Panel/Close", so a prize
  // is taken before its window is closed.
  for (const char* way : waysOn) {
    if (!CanTap(way)) continue;
    // Retry is the way out of the losers' menu, so each tap on it is one lost level.
    if (std::string_view(way).starts_with("LoseMenu")) losses++;
    Tap(way);
    lastWay = way;
    return true;
  }
  return false;
}

// Whoever has no life left waits for the next one.
bool Player::WaitForLives() {
  if (!CanTap("BuyLifeUI/Close")) return false;
  Tap("BuyLifeUI/Close");
  if (ItemManager::Lifes == 0) Run(ItemManager::LIFE_TIMER_SEC);
  return true;
}

// Once in every dialog, a different boost each time; those that are out are bought with what there is.
bool Player::ChooseBoost() {
  // The mark is set as soon as the dialog can be played, even if the boost then turns out to be
  // unreachable. So the next call passes on to TapFirst and Play; Shoot clears the mark for the
  // next dialog.
  if (!CanTap("Play Dialog/Popup/Panel/Play") || std::exchange(isBoostChosen, true)) return false;
  constexpr const char* boosts[] = {"Boosts/Arrow", "Boosts/Splash", "Boosts/Thunder", "Boosts/Shots"};
  // Goes round: dialogs 0 to 3 take Arrow, Splash, Thunder and Shots, dialog 4 takes Arrow again.
  const std::string boost = boosts[dialogs++ % std::size(boosts)];
  if (!CanTap(boost)) return false;
  Tap(boost);
  return true;
}

// The shop and the gifts are pages beside the map.
bool Player::LeaveOtherPage() {
  if (!PaginationTabController::HasInstance() || PaginationTabController::Instance()->IsMapOpen()) return false;
  if (!CanTap("Tabs/World")) return false;
  Tap("Tabs/World");
  return true;
}

void Player::ScrollTowards(const std::string& path) {
  const Ref<GameObject> target = Find(path);
  if (!target) return Run(0.1);
  const auto height = static_cast<float>(Screen::Height()), middle = static_cast<float>(Screen::Width()) / 2;
  // Screen heights grow upwards. For a target in the upper half the finger goes down, from 600 to
  // 400 on a screen 1000 high, and pulls the map down with it.
  const bool isAbove = OnScreen(target->Position()).y > height / 2;
  Drag(Vector2(middle, height * (isAbove ? 0.6f : 0.4f)), Vector2(middle, height * (isAbove ? 0.4f : 0.6f)));
}

void Player::TapOnMap(const std::string& path) {
  // After 50 tries the tap is made anyway, so that a goal out of reach shows up there.
  for (int tries = 0; tries < 50 && !CanTap(path); tries++) {
    ScrollTowards(path);
    Run(0.5);  // the head that leads back to his own level may yet come in front of it
  }
  Tap(path);
}

// By turns with the big button, or on the map itself: at the highest level, or at the portal behind a world's last one.
bool Player::EnterLevelOnMap() {
  if (!MapWorldManager::HasInstance() || !MapWorldManager::Instance()->CurrentWorld()) return false;
  // An odd count takes the big button if it can be tapped, an even one goes over the map. The
  // count rises only with a tap that enters, so scrolling over several calls keeps to the same
  // way.
  if (waysIntoLevels % 2 == 1 && CanTap("Guides/Play")) {
    Tap("Guides/Play");
    waysIntoLevels++;
    return true;
  }
  const MapWorld& world = *MapWorldManager::Instance()->CurrentWorld();
  const int level = LevelPlayerPrefs::GetMaxUnlockedLevel();
  // The map numbers its levels within the world from 1: level 45 in a world that begins at 41 is
  // "5". A level beyond maxLevel belongs to the next world, which lies behind the portal.
  const bool isHere = level <= world.maxLevel;
  const std::string goal =
      isHere ? world.gameObject->Name() + "/Content/Levels/" + std::to_string(level - world.minLevel + 1)
             : "Portal/Open";
  if (CanTap(goal)) {
    Tap(goal);
    waysIntoLevels++;
    return true;
  }
  // Without the goal there is nothing to scroll to, and false lets GoOn wait a moment.
  if (!Find(goal)) return false;
  ScrollTowards(goal);
  return true;
}

// Swaps when the waiting bubble is much better.
void Player::Shoot() {
  isBoostChosen = false;
  GameplayController& level = *GameplayController::Instance();
  // An open tray takes the next taps for painting, so no shot may be tried until it is gone.
  if (Find("Boosts/Paint Tray")->IsActiveInTree()) return Paint();
  const bool canShoot = level.IsGameTouchable() && level._loadedBubble && !level._loadedBubble->isMoving &&
                        level._flyingBubbles.empty() && !level.BubbleBoard()->needUpdateMoving;
  // The lesson on swapping waits for just this tap, so it is obeyed before anything is asked about
  // shooting.
  if (const Ref<GameObject> ring = Find("Pointer/Ring"); ring && ring->IsActiveInTree()) {
    Tap(OnScreen(Find("Touch Areas/Swap")->Position()));
    return Run(0.5);
  }
  if (!canShoot) return Run(0.1);
  Aim aim = BestAim(level, level._loadedBubble->ID);
  // The second search over all angles is made only if the first brought less than 3. With 0.5
  // loaded and 3 waiting he swaps; with 2 and 3 he doesn't, as 3 isn't more than 3. The mark comes
  // last, so it is set by a real swap only, and it keeps him from swapping back and forth without
  // a shot.
  if (level._waitingBubble && aim.worth < 3 && BestAim(level, level._waitingBubble->ID).worth > aim.worth + 1 &&
      std::exchange(hasSwapped, true) == false) {
    Tap(OnScreen(Find("Touch Areas/Swap")->Position()));
    return Run(0.5);
  }
  hasSwapped = false;
  // The lesson on rebounds takes a miss back, so the same aim could miss for ever.
  freeShots = level.RealRemaingBubble() == lastShotsLeft ? freeShots + 1 : 0;
  lastShotsLeft = level.RealRemaingBubble();
  // From the fourth repeat on, the angle jumps about within the range: 4 gives 4 * 37 % 108 = 40,
  // so 41 degrees above the least, and 5 gives 78.
  if (freeShots > 3) aim.angle = GameplayController::MIN_ROTATION_ANGLE + static_cast<float>(1 + freeShots * 37 % 108);
  // Buttons may lie on the line of the shot.
  const auto pointAt = [&](float angle) {
    const float turn = angle * std::numbers::pi_v<float> / 180;
    Vector2 at;
    // All these points lie on the same line, so each gives the same shot. The first that no button
    // covers is taken; if all are covered, the last.
    for (const float distance : {2.4f, 1.9f, 3.0f, 3.6f}) {
      at = OnScreen(level.LoadedBubblePos() + Vector3(std::cos(turn), std::sin(turn), 0) * distance);
      if (const Ref<GameObject> hit = Pointer::ObjectAt(at); !hit || !hit->GetAbove<Button>()) break;
    }
    return at;
  };
  // Where the aim turns with the finger, a tap anywhere then shoots.
  const bool turnsWithFinger = !QivSetting::Instance()->userSetting->tapToShoot;
  // The drag starts at the arrow's present angle, so that it turns from there to the wanted one.
  if (turnsWithFinger) Drag(pointAt(level._shootArrow->gameObject->LocalEuler().z), pointAt(aim.angle), 0.4);
  Tap(pointAt(aim.angle));
  Run(0.5);
}

// Splash takes a fruit first, then the bucket whose colour it gets.
void Player::Paint() {
  const auto& bubbles = *GameplayController::Instance()->BubbleBoard()->getBubbleList();
  // Looks from the end of the list, and takes bubbles with numbers up to 6 for fruit.
  const auto fruit = std::find_if(bubbles.rbegin(), bubbles.rend(), [](const auto& b) { return b->ID <= 6; });
  if (fruit != bubbles.rend()) Tap(OnScreen((*fruit)->gameObject->Position()));
  Run(0.5);
  for (GameObject* bucket : Find("Paint Tray/Board/Buckets")->Children()) {
    // If no bucket can be tapped yet, the tray stays open and the next Shoot comes here again.
    if (bucket->IsActive() && CanTap(*bucket)) return Tap(*bucket), Run(0.5);
  }
}

// A map that nothing covers must come to rest by itself; only the first full piggy bank waits for a tap.
void Player::WaitForOpenMap() {
  // Ends quietly as soon as something covers Play, since the map then has a reason to be still.
  for (const double end = Time::Real() + 30; CanTap("Guides/Play") && !PointsAtPiggyBank(); Run(0.5)) {
    if (IsMapFree() && TouchScroller::Enabled && PaginationTabController::Instance()->TapAllowed) return;
    if (Time::Real() > end) throw std::runtime_error("the map's Play, tabs or scrolling stay dead: " + Situation());
  }
}

void Player::RestartLevel(double pause) {
  for (const char* way : {"HUD/Settings", "Setting/Panel/Buttons/Restart", "Panel/Buttons/First"}) {
    // Stops at the first button out of reach and leaves open what the taps before it have opened.
    if (!CanTap(way)) return;
    Tap(way);
    Run(pause);
  }
}

void Player::ActWildly(std::mt19937& chance) {
  // Every choice draws from the given generator, so a run can be repeated from its seed. The end
  // must be above 0.
  const auto below = [&](int end) { return static_cast<int>(chance() % static_cast<uint32_t>(end)); };
  const auto anywhere = [&] {
    return Vector2(static_cast<float>(below(Screen::Width())), static_cast<float>(below(Screen::Height())));
  };
  const auto onButton = [&] {
    auto buttons = Scenes::FindAll<Button>();
    // Shuffled, so that the first reachable button is a different one each time.
    std::shuffle(buttons.begin(), buttons.end(), chance);
    for (const auto& button : buttons) {
      if (CanTap(*button->gameObject)) return Tap(*button->gameObject);
    }
  };
  // Of 14 numbers, 4 and 5 both tap anywhere, and the six from 8 to 13 press a button, which leads
  // furthest into the game.
  switch (below(14)) {
    case 0:
      PressBack();
      break;
    case 1:
      Drag(anywhere(), anywhere(), below(30) / 60.0);
      break;
    case 2:
      Run(below(4));
      WaitForOpenMap();
      break;
    case 3:
      Pause();
      Resume();
      break;
    case 4:
    case 5:
      Tap(anywhere());
      break;
    case 6:
      // Between 0.3 and about 1.3 seconds, so the next tap may come while a menu is still moving.
      RestartLevel(0.3 + below(60) / 60.0);
      break;
    case 7:
      // Only in a level during the love tale, and then one time in four. The date jumps while the
      // game is paused, as if the player came back a day and a half later.
      if (!IsLevelRunning() || !LoveTaleHandler::IsLoveTaleEventInProgress() || below(4) > 0) break;
      Pause();
      MoveDate(TimeSpan::FromHours(37));
      Resume();
      break;
    default:
      onButton();
  }
  // Up to 39 steps, or none at all, so that the next act can fall into the middle of this one.
  Step(below(40));
}

bool Player::CanGoOn() const {
  if (IsCurtainClosed()) return false;
  // A level that takes touches is enough, even without a button; elsewhere at least one button
  // must be reachable.
  if (IsLevelRunning() && GameplayController::Instance()->IsGameTouchable()) return true;
  const auto buttons = Scenes::FindAll<Button>();
  return std::any_of(buttons.begin(), buttons.end(),
                     [this](const auto& button) { return CanTap(*button->gameObject); });
}

std::string Player::Situation() const {
  std::string text = "scene " + std::to_string(Scenes::Active().index) + ", level " +
                     std::to_string(GlobalData::Level) + ", highest " +
                     std::to_string(LevelPlayerPrefs::GetMaxUnlockedLevel()) + (IsCurtainClosed() ? ", curtain" : "");
  if (IsLevelRunning()) {
    const GameplayController& level = *GameplayController::Instance();
    text += std::string(level.gameEnded ? ", ended" : "") + (level.gamePaused ? ", paused" : "") + ", " +
            std::to_string(level.RealRemaingBubble()) + " shots, " +
            std::to_string(level._bubbleBoard ? level._bubbleBoard->getBubbleList()->size() : 0) + " bubbles";
  }
  text += std::string(", last tapped ") + lastWay + ", reachable:";
  // Lists the buttons within reach, which shows what a stuck player could have tapped and waysOn
  // doesn't name.
  for (const auto& button : Scenes::FindAll<Button>()) {
    if (CanTap(*button->gameObject)) text += " " + button->gameObject->Path();
  }
  return text;
}
