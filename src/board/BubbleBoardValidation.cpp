/*
 * Checks a loaded level against its configuration and against the rules on which bubbles may stand
 * side by side. ValidateLevel compares the grid with the configured number of birds and level
 * type, then hands the board's bubbles to AnySpecialBubbleConnectedToWheel. That one reads the
 * links between neighbours, so the bubbles must be linked before. Findings go to the log and
 * loading isn't stopped.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "play/gameplay/GameplayController.h"

namespace {

// Goes by originalId, not by the current ID. An empty neighbour cell counts as neither, so callers
// can pass links unchecked.
bool IsStoneOrIron(const Ref<Bubble>& bubble) {
  return bubble && (bubble->originalId == BubbleIds::STONE || bubble->originalId == BubbleIds::IRON);
}

}  // namespace

// Where the level's grid and its configuration differ, the log tells; the number of birds follows the grid.
void BubbleBoard::ValidateLevel(int level) {
  const auto controller = _gameplayController();
  const std::string number = std::to_string(level);
  const int birds = CountSquirrel(mapData);
  if (birds != controller->requiredSquirrel) {
    Log::Error("Level: " + number + " has " + std::to_string(birds) + " birds but config has " +
               std::to_string(controller->requiredSquirrel) + " birds");
    // Set after the message is built, since that quotes the configured number.
    controller->requiredSquirrel = birds;
  }

  // The configured type picks the branch, so at most one mismatch of type is logged for a level,
  // and a round level is not checked for big birds.
  if (CircularLevelInConfig()) {
    if (!IsCircularLevel(*mapData)) {
      Log::Error("Level: " + number +
                 " has normal but config has leveltype as circuler, Add LevelType 0 in GameConfig ");
    }
  } else if (GlobalData::IsBigBirdLevel()) {
    if (GlobalData::IsFeedTheHamsterLevel()) {
      if (CountOnlySquirrel(mapData) >= 1) {
        Log::Error(
            "[" + number +
            "] this big bird level contaning other rescuable. it is not permitted. Please remove othe rescuables");
      }
    } else if (HasFeedTheHamsterLevel(*mapData)) {
      Log::Error("Level: " + number +
                 " has feed the hamster level but config has leveltype as normal, Add LevelType 3 in GameConfig ");
    }
  } else if (HasBigBird(*mapData)) {
    Log::Error("Level: " + number +
               " has big bird level but config has leveltype as normal, Add LevelType 2 in GameConfig ");
  }
  AnySpecialBubbleConnectedToWheel(_bubbleList);
}

void BubbleBoard::AnySpecialBubbleConnectedToWheel(const List<Ref<Bubble>>& bubbles) const {
  // Opens the bracket that the messages close: level 12 gives "[12" followed by "]Rescuable ...".
  // A new message has to begin with "]" too.
  const auto complain = [&](const std::string& message) { Log::Error("[" + std::to_string(_level) + message); };
  // Logs once for each forbidden neighbour, so one bubble can give several lines. The check is a
  // plain function pointer; a lambda passed here can't capture anything.
  const auto forbid = [&](std::initializer_list<Ref<Bubble>> neighbours, bool (*isForbidden)(const Ref<Bubble>&),
                          const char* message) {
    for (const auto& neighbour : neighbours) {
      if (isForbidden(neighbour)) complain(message);
    }
  };

  const auto fitsNoWheel = [](const Ref<Bubble>& bubble) {
    return bubble && (IsSquirrel(bubble->originalId) || IsStoneOrIron(bubble) ||
                      bubble->special == BubbleIds::HORIZONTAL_SCROLLER || bubble->special == BubbleIds::SPIDER);
  };

  for (const auto& b : bubbles) {
    if (b->special == BubbleIds::SIX_BUBBLE_WHEEL) {
      forbid({b->Left, b->Right, b->TopLeft, b->TopRight, b->BottomLeft, b->BottomRight}, fitsNoWheel,
             "]Rescuable , HORIZONTAL_MOVER , Spider, stone can't be part of SIX_BUBBLE_WHEEL. Please attach normal "
             "bubles only");
    } else if (b->ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT) {
      // The parent and the two bubbles below it are taken as one triangle with nine cells around
      // it: four are checked here, three at the right child and two at the left. The parent's
      // lower neighbours are left out because they are the children.
      forbid({b->Left, b->Right, b->TopLeft, b->TopRight}, IsStoneOrIron,
             "]BIG_BIRD_BUBBLE_PARENT left right topleft topright can not be stone and iron");
      if (const auto child = b->BottomRight) {
        forbid({child->Right, child->BottomRight, child->BottomLeft}, IsStoneOrIron,
               "]BIG_BIRD_BUBBLE_Right right, bottom right and bottom Left can not be stone and iron");
      }
      // The cell at the lower right of this child is the one at the lower left of the right child,
      // which has been checked above.
      if (const auto child = b->BottomLeft) {
        forbid({child->Left, child->BottomLeft}, IsStoneOrIron,
               "]BIG_BIRD_BUBBLE_LeftChild left, bottom Left can not be stone and iron");
      }
    }
  }
}
