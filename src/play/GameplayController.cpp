/*
 * Runs the bubbles that are waiting to burst or drop, gathers bubbles back into the pool, and
 * looks up the board and loaded objects. Other methods only put bubbles into KillList and
 * DropList; OnFrame then passes both lists to ExecuteBubbleLists. ReturnAllBubblesToPool empties
 * the same lists together with the shooter's bubbles and the board's own. BubbleBoard and GetObj
 * remember what they found, but check it before they hand it out again.
 */
#include "play/GameplayController.h"

#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubblePoolHandler.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"

COMPONENT(GameplayController, Component) {
  members("topLimitTransform", &GameplayController::topLimitTransform);
  members("txtRemainingBubble", &GameplayController::txtRemainingBubble);
  members("InfiniteBalls", &GameplayController::InfiniteBalls);
  members("rescuedBirdIcon", &GameplayController::rescuedBirdIcon);
  members("bubblePrefab", &GameplayController::bubblePrefab);
  members("bubbleBoardPrefab", &GameplayController::bubbleBoardPrefab);
  members("heartUI", &GameplayController::heartUI);
  members("coinUI", &GameplayController::coinUI);
  members("coinGift", &GameplayController::coinGift);
  members("bottomBalls", &GameplayController::bottomBalls);
  members("spritePipObject", &GameplayController::spritePipObject);
  members("leftCurtain", &GameplayController::leftCurtain);
  members("rightCurtain", &GameplayController::rightCurtain);
  members("upperTouchArea", &GameplayController::upperTouchArea);
  members("lowerTouchArea", &GameplayController::lowerTouchArea);
  members("swapBubbleArea", &GameplayController::swapBubbleArea);
  members("loadedPosition", &GameplayController::loadedPosition);
  members("waitingPosition", &GameplayController::waitingPosition);
  members("rotatorBoard", &GameplayController::rotatorBoard);
  members("shootingTrailPrefab", &GameplayController::shootingTrailPrefab);
  members("shootingTrailColors", &GameplayController::shootingTrailColors);
  members("rainbowTexture", &GameplayController::rainbowTexture);
  members("subTextRoot", &GameplayController::subTextRoot);
  members("gameBGTop", &GameplayController::gameBGTop);
  members("KeyDestination", &GameplayController::KeyDestination);
  members("rewardParent", &GameplayController::rewardParent);
  members("KeyObj", &GameplayController::KeyObj);
  members("clanRewardIcon", &GameplayController::clanRewardIcon);
  members("mp_Popup", &GameplayController::mp_Popup);
  members("mp_paintDropPrefab", &GameplayController::mp_paintDropPrefab);
  members("descriptionBase", &GameplayController::descriptionBase);
  members("mp_Bottles", &GameplayController::mp_Bottles);
  members("mp_BubblePointers", &GameplayController::mp_BubblePointers);
  members("mp_Descriptions", &GameplayController::mp_Descriptions);
}

// Worked out anew at each call, so it follows the transform if that moves. A transform at y 4
// gives a limit of 3.75.
float GameplayController::topLimit() const { return topLimitTransform->Position().y - 0.25f; }

Ref<BubbleBoard> GameplayController::BubbleBoard() {
  // A restart makes the new board before the old one is gone.
  if (_bubbleBoard && (!bubbleBoard || bubbleBoard->gameObject != _bubbleBoard->gameObject)) {
    // The component is fetched only when there is none yet or when it belongs to another object
    // than _bubbleBoard. While _bubbleBoard is empty, the last known board is returned, which may
    // be null.
    bubbleBoard = _bubbleBoard->gameObject->Get<::BubbleBoard>();
  }
  return bubbleBoard;
}

Ref<GameObject> GameplayController::GetObj(const std::string& name, bool memory) {
  // An entry counts only if its reference is still set; an empty one leads to a new load. The
  // lookup happens even when memory is false, since that flag decides only whether a new result is
  // stored.
  if (const Ref<GameObject>* known = loadedGameObjs.Find(name); known && *known) return *known;
  const auto loaded = Resources::Get<GameObject>(name);
  if (memory) loadedGameObjs.Set(name, loaded);
  return loaded;
}

// Also those that were to burst or drop in this step; what bursts or falls already returns by itself.
void GameplayController::ReturnAllBubblesToPool() {
  // Each source is emptied as it is read, so OnFrame can't later burst or drop a bubble that has
  // gone back to the pool.
  List<Ref<Bubble>> all{std::exchange(_waitingBubble, nullptr), std::exchange(_loadedBubble, nullptr)};
  const auto add = [&](const List<Ref<Bubble>>& some) { all.insert(all.end(), some.begin(), some.end()); };
  add(std::exchange(_flyingBubbles, {}));
  add(std::exchange(KillList, {}));
  add(std::exchange(DropList, {}));
  if (_bubbleBoard && _bubbleBoard->getBubbleList()) add(std::exchange(*_bubbleBoard->getBubbleList(), {}));

  const auto pool = BubblePoolHandler::Instance();
  for (const auto& bubble : all) {
    // The list can hold null for an empty shooter slot, and the same bubble twice if it was on the
    // board and also marked to burst. Inactive bubbles are passed over.
    if (bubble && bubble->gameObject->IsActive()) pool->ReturnBubbleToPool(bubble);
  }
}

void GameplayController::OnFrame() {
  if (!KillList.empty() || !DropList.empty()) ExecuteBubbleLists();
}
