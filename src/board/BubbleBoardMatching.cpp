/*
 * Carries out one step of play: the settled shot acts by its kind, PopQueued takes the struck
 * bubbles off the board, and CheckForDrop finds what has lost its hold. Bubbles travel from
 * _connectedList, which belongs to one shot, to _nextProcessList, which other effects fill as
 * well. A fireball or snake also yields delayDrop, the time that the drop waits for it. The
 * searches share one counter, with foundInSearch as the mark on a bubble, so raising the counter
 * ends the use of all earlier marks.
 */
#include "analytics/QivFirebaseCrashlytics.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/Animator.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "ui/audio/GameAudioManager.h"

namespace {

constexpr int clusterSize = 3;
// The pair and the magic bubble together make the three of clusterSize.
constexpr int magicGroupSize = 2;
constexpr float blastRadius = 1;

bool IsColored(const Bubble& bubble) { return bubble.ID >= 1 && bubble.ID <= 10; }

// The middle of a round board and big birds, which leave in their own way.
bool IsNeverPopped(const Bubble& bubble) {
  return bubble.ID == BubbleIds::CIRCULAR_LEVEL_CENTER || bubble.ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT ||
         bubble.ID == BubbleIds::BIG_BIRD_BUBBLE_CHILD;
}

// What the others hang on.
bool IsAnchor(const Bubble& bubble) {
  // Iron is tested first, so it holds nothing even in the top row, while stone and the centre hold
  // at any height.
  if (bubble.ID == BubbleIds::IRON) return false;
  return bubble.positionY == 0 || bubble.ID == BubbleIds::STONE || bubble.ID == BubbleIds::CIRCULAR_LEVEL_CENTER;
}

}  // namespace

bool BubbleBoard::IsRescued(const Bubble& bubble) {
  return bubble.special == BubbleSpecialIds::GOAL_ITEM || bubble.IsBurgerInFeedTheHamsterMode();
}

// The shot that settled in the step before pops what it has hit, and what then hangs on nothing drops.
void BubbleBoard::UpdateProcessList() {
  // Such a shot pops by itself. Taking it out of _lastFlyingBubble keeps ProcessShot from treating
  // it by its ID as well.
  if (_lastFlyingBubble && _lastFlyingBubble->isABirdKiller) {
    _nextProcessList.push_back(std::exchange(_lastFlyingBubble, nullptr));
  }
  const float delayDrop = _lastFlyingBubble ? ProcessShot() : 0;
  // Runs without a shot too, because effects may have queued bubbles on their own.
  PopQueued(delayDrop);
  BubbleAdded->Raise();
}

// --- the shot

// Answers how long a drop has to wait for it.
float BubbleBoard::ProcessShot() {
  // The field is emptied first, so that a later step can't process the same shot again.
  const Ref<Bubble> shot = std::exchange(_lastFlyingBubble, nullptr);
  if (LanternHandler::HasInstance() && LanternHandler::Instance()->isLanternActivated) {
    _gameplayController()->SetIncrementalPercentage();
    LanternHandler::Instance()->SetPowerIndex();
  }
  float delayDrop = 0;
  if (IsColored(*shot)) {
    MatchColor(shot);
  } else {
    switch (shot->ID) {
      case BubbleIds::MAGIC:
        TakeColorOfGroup(shot);
        break;
      case BubbleIds::BOMB:
      case BubbleIds::ROWBOMB:
      case BubbleIds::PARACHUTEBOMB:
        Explode(shot);
        break;
      case BubbleIds::FIREBALL:
        delayDrop = BurnDown(shot);
        break;
      case BubbleIds::SNAKE:
        delayDrop = LetSnakeEat(shot);
        break;
      default:
        break;
    }
  }
  // Has to follow the shot's action, since it passes over what that has queued.
  UpdateChangingBubbles();
  return delayDrop;
}

// How late a bubble pops is counted from the root of its cluster.
void BubbleBoard::BeginCluster(const Ref<Bubble>& root) {
  // The root refers to itself so that Search counts from here. A root left over from an earlier
  // search would be passed on and give the wrong distances.
  root->rootDelay = root;
  root->dieDelayCount = 0;
  // With the root already in the list, the search doesn't add it a second time.
  _connectedList = {root};
}

// The bubbles are still on the board after this; PopQueued removes them later in the same step.
void BubbleBoard::PopCluster() {
  _nextProcessList.insert(_nextProcessList.end(), _connectedList.begin(), _connectedList.end());
  _connectedList.clear();
}

// Not each time, and less often for a miss.
void BubbleBoard::HitCounter(bool hit) {
  _gameplayController()->TensionObjectSetActive(!hit);
  // A hit has to win one draw, a miss a second one as well.
  if (!QivRandom::getRandomBool() || !(hit || QivRandom::getRandomWeightageBool(50))) return;
  GameplayAnimReporter::Instance()->SpecialAnim(hit ? SpecialState::BubbleHit : SpecialState::BubbleMiss);
}

void BubbleBoard::MatchColor(const Ref<Bubble>& shot) {
  const auto level = _gameplayController();
  BeginCluster(shot);
  GetConnectedBubble(shot, _connectedList);
  if (!isGratificationshown && level->RealRemaingBubble() <= 2 && level->ISSoClose()) {
    isGratificationshown = true;
    level->ShowGratifications();
  }
  // The shot itself is in the list, so two bubbles of its colour are enough for a match.
  if (_connectedList.Count() >= clusterSize) {
    level->SetComboCount(level->comboCount + 1, _connectedList.Count());
    level->GiveComboReward();
    PopCluster();
    HitCounter(true);
    return;
  }
  _connectedList.clear();
  // Whoever still learns to shoot over the wall has the shot back.
  if (GlobalData::Level == UnlockManager::REBOUND_TUTORIAL_LEVEL && !LoveTaleHandler::IsLoveTaleEventInProgress()) {
    // The shot is queued although it matched nothing, so it leaves the board. Returning here also
    // keeps the combo and counts no miss.
    _nextProcessList.push_back(shot);
    level->AddMoreBall(1, false);
    return;
  }
  // Reading the flag clears it, so it spares the player the miss reaction for one shot. The combo
  // ends in either case.
  if (std::exchange(hitSpecial, false)) {
    bubbleHitCounter = std::max(bubbleHitCounter, 0);
  } else {
    HitCounter(false);
  }
  level->SetComboCount(0, 0);
}

// With a pair of one colour beside it, a magic bubble takes that colour and pops at once: in the next step it may be
// gone with a coin that it touches, or another shot's turn may come. Otherwise it stays, as an ordinary bubble.
void BubbleBoard::TakeColorOfGroup(const Ref<Bubble>& shot) {
  needUpdateBoard = true;
  int color = -1;
  for (const auto& neighbour : shot->linkedBubbles) {
    if (!neighbour || !IsColored(*neighbour)) continue;
    List<Ref<Bubble>> group;
    // The group starts empty, and the neighbour gets into it only through a partner that links
    // back. A pair therefore counts 2, and a bubble without a partner 0.
    GetConnectedBubble(neighbour, group);
    // Kept even when the group is too small: without a pair the magic bubble takes the colour of
    // the last coloured neighbour.
    color = neighbour->ID;
    if (neighbour->isFreezed || group.Count() < magicGroupSize) continue;
    // The ID alone is enough for the search in MatchColor, and the bubble pops in this step
    // anyway.
    shot->ID = color;
    return MatchColor(shot);
  }
  // GetRandomColor answers -1 when the board has no colour to offer, and then one is drawn from a
  // fixed range.
  if (color == -1) color = GetRandomColor();
  if (color == -1) color = Random::Range(1, 7);
  shot->SetBubbleColor(color, true, false);
}

void BubbleBoard::GiveBoostCombo() {
  const auto level = _gameplayController();
  // The combo grows as with a match, but no number of bubbles is reported.
  level->SetComboCount(level->comboCount + 1, 0);
  level->GiveComboReward();
}

void BubbleBoard::Explode(const Ref<Bubble>& shot) {
  BeginCluster(shot);
  if (shot->ID == BubbleIds::ROWBOMB) {
    // The row goes straight to _nextProcessList, so the cluster holds just the bomb here. If the
    // bomb is queued by both, PopQueued keeps one entry.
    ActiveThunderEffect(shot);
  } else {
    for (const auto& hit : GetRadiusBubble(shot->gameObject->Position(), blastRadius)) {
      hit->dieDelayCount = 1;
      if (shot->ID == BubbleIds::PARACHUTEBOMB) hit->SetParachuteBomb();
      _connectedList.push_back(hit);
    }
  }
  GiveBoostCombo();
  PopCluster();
}

float BubbleBoard::BurnDown(const Ref<Bubble>& shot) {
  float delayDrop = 0;
  try {
    BeginCluster(shot);
    for (const auto& burnt : shot->TouchedBubbles) {
      if (_bubbleList.Contains(burnt)) _connectedList.push_back(burnt);  // a quick next shot may have taken it
    }
    GiveBoostCombo();
    // Has to be read before PopCluster, which empties the list.
    delayDrop = GetDropDelay(_connectedList);
    flatDrop = true;
    PopCluster();
  } catch (const std::exception&) {
    ReportFireball(shot);
  }
  return delayDrop;
}

void BubbleBoard::ReportFireball(const Ref<Bubble>& shot) {
  const auto safe = [](auto getter) { return QivExtensions::GetSafeValue(getter); };
  QivFirebaseCrashlytics::SendErrorReport(
      "bubbleboard.updateprocess.fireballlogic",
      "_connectedList == null: " + safe([] { return false; }) +
          ", _lastFlyingBubble == null: " + safe([&] { return !shot; }) +
          ", _lastFlyingBubble.dieDelayCount: " + safe([&] { return shot->dieDelayCount; }) +
          ", _lastFlyingBubble.rootDelay: " + safe([&] { return shot->rootDelay; }) +
          ", _lastFlyingBubble.TouchedBubbles == null: " + safe([&] { return shot->IsMissing(); }) +
          ", _gameplayController == null: " + safe([this] { return !_gameplayController(); }) +
          ", _nextProcessList == null: " + safe([] { return false; }));
}

float BubbleBoard::LetSnakeEat(const Ref<Bubble>& shot) {
  shot->SpawnHammerExplosion();
  _connectedList.clear();
  // The snake joins _connectedList below, so GetDropDelay answers at least 1.5 and the drop waits
  // for it.
  shot->dieDelay = 1.5f;
  shot->rootDelay = shot;
  if (shot->gameObject->ChildCount() >= 2) {
    if (const auto animator = shot->gameObject->Child(1)->Get<Animator>()) animator->SetEnabled(true);
  }
  if (const Ref<Bubble> first = shot->FirstTouched) {
    if (first->isFreezed) first->UnFreeze();
    _connectedList.push_back(first);
    // The snake goes on in the direction of its flight: coming from the right of the first bubble,
    // or from straight below, it starts to the left.
    const bool goesLeft = shot->gameObject->Position().x >= first->gameObject->Position().x;
    ActiveSnakeEffect(_connectedList, SNAKE_LENGTH, goesLeft);
    for (int i = 0; i < _connectedList.Count(); i++) {
      const Ref<Bubble>& eaten = _connectedList[static_cast<size_t>(i)];
      // The index is the bubble's place on the path. Big birds and the centre may lie on the way
      // but aren't eaten, and PopQueued passes over them too.
      if (!IsNeverPopped(*eaten)) eaten->SetSnake(i, 0);
    }
  }
  // Added only now, because ActiveSnakeEffect takes the last entry as the head and would have
  // started from the shot.
  _connectedList.push_back(shot);
  GiveBoostCombo();
  const float delayDrop = GetDropDelay(_connectedList);
  flatDrop = true;
  PopCluster();
  return delayDrop;
}

// The slowest bubble decides; an empty list gives 0.
float BubbleBoard::GetDropDelay(const List<Ref<Bubble>>& toKillBubbles) const {
  float longest = 0;
  for (const auto& bubble : toKillBubbles) longest = std::max(longest, bubble->dieDelay);
  return longest;
}

// --- what pops and drops

// Marks the bubbles of a list and takes them off the board, all at once.
void BubbleBoard::TakeOff(const List<Ref<Bubble>>& leaving) {
  searches++;
  for (const auto& bubble : leaving) bubble->foundInSearch = searches;
  const auto isLeaving = [this](const Ref<Bubble>& bubble) { return bubble && bubble->foundInSearch == searches; };
  std::erase_if(_bubbleList, isLeaving);
  std::erase_if(_addedBubbleList, isLeaving);
  // TellBird looks the cell up on the board, so it has to come after the removal, or the cell
  // would still be reported as taken.
  for (const auto& bubble : leaving) TellBird(bubble->positionX, bubble->positionY);
}

void BubbleBoard::PopQueued(float delayDrop) {
  if (_nextProcessList.empty()) return;
  bubbleDieDelay = 0;
  // Several effects may have queued the same bubble.
  searches++;
  List<Ref<Bubble>> popping;
  // The queue is emptied before the work begins, so whatever is queued meanwhile waits for a later
  // step.
  for (const auto& bubble : std::exchange(_nextProcessList, {})) {
    if (!bubble || bubble->foundInSearch == searches || IsNeverPopped(*bubble) || bubble->KillID != 0) continue;
    bubble->foundInSearch = searches;
    popping.push_back(bubble);
  }
  TakeOff(popping);

  const auto level = _gameplayController();
  for (const auto& bubble : popping) {
    if (IsRescued(*bubble) && level->gameMode != GameMode::ChariotMode) level->IncreaseSquirrel();
    bubble->DisconnectBubble(true);
    level->AddBubbleToKillList(bubble);
    // A count is worth 0.005 seconds, and the longer of the two delays is taken: a count of 10
    // gives 0.05, which a dieDelay of 1.5 outweighs.
    bubbleDieDelay += std::max(bubble->dieDelay, static_cast<float>(bubble->dieDelayCount) * 0.005f);
  }
  // The average, kept between 0.25 and 1: bubbles with 1.5 and 0.9 give 1.2 and so 1.0. The
  // divisor is at least 1 because the filter may have left nothing.
  bubbleDieDelay = std::clamp(bubbleDieDelay / static_cast<float>(std::max(popping.Count(), 1)), 0.25f, 1.0f);
  needUpdateBoard = true;
  // Must come after the popped bubbles have been taken off and disconnected, or they would still
  // hold others.
  CheckForDrop(delayDrop);
}

void BubbleBoard::CheckForDrop(float delayDrop) {
  // One number serves all anchors, so a part of the board that was reached from one isn't walked
  // again from the next.
  searches++;
  List<Ref<Bubble>> held, falling;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || !IsAnchor(*bubble) || bubble->foundInSearch == searches) continue;
    bubble->foundInSearch = searches;
    // No depth limit and no regard to colour. The list is only there to be filled; the marks
    // decide who stays.
    Search(*bubble, held, -1, false);
  }
  // Keeps the centre from falling even if the walk hasn't marked it.
  if (CireculaBoardCentreBubble) CireculaBoardCentreBubble->foundInSearch = searches;
  for (const auto& bubble : _bubbleList) {
    if (!bubble || bubble->foundInSearch == searches) continue;
    bubble->delayDieDrop = Random::Range(1.0f, 1.2f);
    falling.push_back(bubble);
  }
  if (!falling.empty()) Drop(falling, delayDrop);
  _gameplayController()->needUpdateBullet = true;
  // Cleared after Drop has copied it to the bubbles, so it holds for this step's drop alone.
  flatDrop = false;
}

void BubbleBoard::Drop(const List<Ref<Bubble>>& falling, float delayDrop) {
  const auto level = _gameplayController();
  // Sets OnDelay before anything falls, and UpdateWinLossDelayCor waits for that to end.
  SetDelay(delayDrop);
  if (!falling.empty()) GameAudioManager::PlayClip(&GameAudioManager::SFXShot::drop, 0.4f);
  level->GiveDropReward(falling.Count());
  TakeOff(falling);
  for (const auto& bubble : falling) {
    if (IsRescued(*bubble)) {
      if (level->gameMode == GameMode::ChariotMode) {
        bubble->SpawnBee();
      } else {
        level->IncreaseSquirrel();
      }
    }
    bubble->DisconnectBubble(false);
    // Without a wait the bubble keeps the value it has.
    if (delayDrop > 0) bubble->delayedDrop = delayDrop;
    bubble->flatDrop = flatDrop;
    level->AddBubbleToDropList(bubble);
  }
}

// Until then the end of the turn waits. A shorter wait doesn't replace one that runs.
void BubbleBoard::SetDelay(float delay) {
  // Even a plain drop holds the turn for half a second, and one that waits 1.5 for the snake holds
  // it for 2.
  delay += 0.5f;
  if (delayWaitTween) {
    // What counts is the time left: a wait of 2 seconds that has run for 0.5 has 1.5 left, so a
    // new one of 0.5 is ignored and one of 2 replaces it.
    if (delay <= Tween::Duration(*delayWaitTween) - Tween::Elapsed(*delayWaitTween)) return;
    Tween::Cancel(*delayWaitTween);
  }
  OnDelay = true;
  delayWaitTween = Tween::Call(delay, {this, &BubbleBoard::SetDelayContinue}, gameObject).Id();
}

void BubbleBoard::SetDelayContinue() {
  OnDelay = false;
  // Without this the next SetDelay would compare its time with a wait that is already over.
  delayWaitTween.reset();
}
