/*
 * Decides what happens to the thing a bubble carries when the bubble pops (KillSpecial) or falls
 * (DropSpecial). Both deal with scrollers and goal items first and then choose by special, falling
 * back on ID for kinds that carry nothing. Flags in the bubble make goals, shots, keys and coins
 * count once in a life, even if a bubble is both popped and dropped. Collected items leave later,
 * through SendGoalItem.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/ChariotController.h"
#include "characters/creatures/FruitsItem.h"
#include "characters/creatures/HamsterBigBirdHandler.h"
#include "config/GlobalData.h"
#include "core/QivLog.h"
#include "engine/animation/Animator.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/progress/CoinProgressionUI.h"

namespace {

// By colour, from 1 on.
template <class Theme, int count>
Theme ThemeOf(int color, const Theme (&themes)[count]) {
  // Colour 1 takes the first theme. With six themes, 0 or 7 logs an error and yields the theme of
  // value 1, so callers still get something to spawn.
  if (color >= 1 && color <= count) return themes[color - 1];
  QivLog::Error("Asking RescueBirdTheme for invalid bubble id: " + std::to_string(color));
  return static_cast<Theme>(1);
}

}  // namespace

// --- when it pops or falls

void Bubble::KillSpecial() {
  KillHorizontalScroller();
  // Comes before the goal item, whose branch returns early.
  if (spiderBubble) FreeFromSpider();
  // A burger has its colour in special, so it must be caught before the switch takes that number
  // for an item.
  if (special == BubbleSpecialIds::GOAL_ITEM || IsBurgerInFeedTheHamsterMode()) {
    if (ReleaseGoalItem()) EmptyShowingPart();
    return;
  }
  switch (special) {
    case BubbleSpecialIds::MINUS_SHOT:
      return ReduceShootTrigger();
    case BubbleSpecialIds::PLUS_SHOT:
      return IncreaseShootTrigger();
    case BubbleSpecialIds::KEY:
      return IncrementKeyRush();
    case BubbleSpecialIds::COIN:
      return GiveBonanzaCoins();
    case BubbleIds::SIX_BUBBLE_WHEEL:
      return gameplayController()->BubbleBoard()->RemoveShipWheelBubble(this);
    default:
      if (ID == BubbleIds::THUNDER) gameplayController()->OnReachCheckPoint();
      if (ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT) killBigBird();
  }
}

// Differs from popping in more than looks: extra or lost shots do not count, a THUNDER bubble
// reaches no checkpoint, and frost is broken here.
void Bubble::DropSpecial() {
  KillHorizontalScroller();
  if (special == BubbleSpecialIds::GOAL_ITEM || IsBurgerInFeedTheHamsterMode()) {
    if (ReleaseGoalItem() && ShowingPart) ShowingPart->SetActive(false);
    return;
  }
  switch (special) {
    case BubbleSpecialIds::KEY:
      return IncrementKeyRush();
    case BubbleSpecialIds::FROZEN:
      return UnFreeze();
    case BubbleSpecialIds::COIN:
      EmptyShowingPart();
      return GiveBonanzaCoins();
    case BubbleIds::SIX_BUBBLE_WHEEL:
      return gameplayController()->BubbleBoard()->RemoveShipWheelBubble(this);
    case BubbleIds::SPIDER:
      // The spider may have gone earlier while special still names it.
      if (spiderBubble) FreeFromSpider();
      return;
    default:
      if (ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT) killBigBird();
  }
}

// --- goals

// True when a creature left its bubble. Items to collect stay with it until it has burst.
bool Bubble::ReleaseGoalItem() {
  // A second call returns false before anything is counted, so callers also leave the part alone.
  if (std::exchange(isBirdSpawned, true)) return false;
  const bool isCreature = !IsSpecialMode();
  // The creature goes first: SpawnBee has then raised its own count before ManageColorCount
  // refreshes the display.
  if (isCreature) ReleaseCreature();
  ManageColorCount(ID == BubbleIds::BURGER ? special : ID, true);  // shows how many bees are left without this one
  return isCreature;
}

void Bubble::ReleaseCreature() {
  const Vector3 place = gameObject->Position();
  switch (gameplayController()->gameMode) {
    case GameMode::Frooty:
      return LevelCharacterManager::SpawnBabyBirdAt(place, GetFrootyTheme());
    case GameMode::ResuablePet:
      return LevelCharacterManager::SpawnBabyBirdAt(place, GetRescuablePet());
    case GameMode::ChariotMode:
      return SpawnBee();
    default:
      return LevelCharacterManager::SpawnBabyBirdAt(place, GetTheme());
  }
}

void Bubble::ManageColorCount(int colorId, bool remove) {
  // Colours that the board does not track have no entry and are ignored.
  int* const count = gameplayController()->_bubbleBoard->colorCount.Find(colorId);
  if (!count) return;
  *count = std::max(*count + (remove ? -1 : 1), 0);
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->topBgShow->setFruitColorCount(colorId);
}

void Bubble::ManageHamsterCount(int colorId, bool remove) {
  // killBigBird passes its ID, so the key here is the kind of the big bird and not a colour.
  int* const count = gameplayController()->_bubbleBoard->colorCount.Find(colorId);
  if (!count) return;
  *count += remove ? -1 : 1;
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->topBgShow->SetHamsterCount();
}

void Bubble::SpawnBee() {
  // Guards the squirrel count separately from isBirdSpawned. The chariot is optional; the count
  // rises without it too.
  if (std::exchange(isBeeSpawned, true)) return;
  gameplayController()->IncreaseSquirrel();
  if (ChariotController::HasInstance()) ChariotController::Instance()->ActivatePart(gameObject->Position());
}

void Bubble::killBigBird() {
  if (ShowingPart) {
    for (GameObject* child : ShowingPart->Children()) child->SetActive(false);
  }
  if (hamsterCageBubble) {
    if (const auto hamster = hamsterCageBubble->Get<HamsterBigBirdHandler>()) hamster->BreakTheCage();
    // Taken before the cage is destroyed, as the splinters appear in its place.
    const Vector3 place = hamsterCageBubble->Position();
    const auto broken = gameplayController()->GetObj("hamsterCageBubbleDeath", true);
    GameObject* splinters = GameObject::Copy(*broken, place, {});
    // Under the bubble's parent the splinters do not depend on what becomes of the bubble.
    splinters->SetParent(gameObject->Parent());
    splinters->SetName("hamsterCageBubbleDeath");
    hamsterCageBubble->Destroy();
    gameplayController()->IncreaseSquirrel();
  }
  ManageHamsterCount(ID, true);
}

RescueBirdTheme Bubble::GetTheme() const {
  using enum RescueBirdTheme;
  return ThemeOf(ID, {FlyAway_Bird_Yellow, FlyAway_Bird_Pink, FlyAway_Bird_Green, FlyAway_Bird_Blue, FlyAway_Bird_Red,
                      FlyAway_Bird_Purple});
}

FrootyBirdTheme Bubble::GetFrootyTheme() const {
  using enum FrootyBirdTheme;
  return ThemeOf(ID, {FlyAway_Bird_Yellow, FlyAway_Bird_Pink, FlyAway_Bird_Green, FlyAway_Bird_Blue, FlyAway_Bird_Red,
                      FlyAway_Bird_Purple});
}

RescuablePetTheme Bubble::GetRescuablePet() const {
  using enum RescuablePetTheme;
  return ThemeOf(ID, {YELLOW_BUNNY, PINK_PIGLET, GREEN_MONKEY, BLUE_KITTEN, RED_PUPPY, PURPLE_KOALA});
}

// A collected item takes the bubble along to where it is collected, and stays there.
void Bubble::SendGoalItem() {
  if (!fruitsItem) return;
  const auto arrive = [this] {
    // Letting go of the part first keeps DestroyBubble from reaching it through ShowingPart, so
    // the item stays where it arrived. The bubble itself must remain in this life until then.
    ShowingPart = nullptr;
    DestroyBubble();
  };
  const bool isRotten = GlobalData::IsDragonLevel();
  if (gameplayController()->levelType == LevelType::FeedTheHamster) {
    fruitsItem->AddToBurgerStack(isRotten, arrive);
  } else {
    fruitsItem->Fly(isRotten, ID - 1, arrive);
  }
}

// --- shots, keys and coins

void Bubble::IncreaseShootTrigger() {
  // Shares its flag with ReduceShootTrigger, so one bubble changes the shots once, in one
  // direction.
  if (!std::exchange(isCounterIncreased, true)) gameplayController()->IncreaseShootTrigger();
}

void Bubble::ReduceShootTrigger() {
  if (!std::exchange(isCounterIncreased, true)) gameplayController()->ReduceShootTrigger();
}

void Bubble::IncrementKeyRush() {
  if (std::exchange(isKeySpawned, true)) return;
  KeyGained->Raise(gameObject->Position());
  LiveEventManager::Instance()->IncrementKeys();
}

void Bubble::GiveBonanzaCoins() {
  constexpr int worth = 20;
  if (std::exchange(isCoinGiven, true)) return;
  const auto panel = gameplayController()->coinProgressionUI;
  if (panel) panel->Show();
  if (!coinBubbleReward) return;
  const Ref<GameObject> coin = GameObject::Copy(*coinBubbleReward, gameObject->Position(), {});
  // The coins are credited now, while the display follows when the coin lands. Each coin carries
  // its own total: starting from 40, two bubbles bring 60 and then 80.
  const int total = CoinBonanzaManager::Instance()->coinCollectedInLastLevel += worth;
  const auto arrive = [coin, total] {
    GameSceneController::Instance()->SetCount(total);
    coin->Destroy();
  };
  const auto fly = [coin, arrive] {
    Tween::Move(coin.Get(), GameSceneController::Instance()->GetCoinDestination()->Position(), 0.45f)
        .OnComplete(arrive);
  };
  // The coin waits 0.65 seconds and flies for 0.45, so the display changes after about 1.1
  // seconds. moveTween holds the id of the wait, not of the flight.
  moveTween = Tween::Call(0.65f, fly, coin.Get()).Id();
}

// --- frost, spiders and scrollers

void Bubble::UnFreeze() {
  // A spider takes precedence over frost. The flags below are cleared in either case, even if
  // there is no frost to animate.
  if (spiderBubble) {
    FreeFromSpider();
  } else if (const auto animator = Frosty ? Frosty->Get<Animator>() : nullptr) {
    animator->SetEnabled(true);
    animator->SetTrigger("Die");
  }
  isSpecial = isFreezed = false;
}

// Lets go of the spider and leaves a dead one behind. RemoveLook calls LoseSpider alone, so a mere
// change of identifier shows no death.
void Bubble::FreeFromSpider() {
  isFreezed = false;
  LoseSpider();
  killSpider();
}

void Bubble::killSpider() {
  GameObject::Copy(*gameplayController()->GetObj("SpiderDeadPrefab", true), gameObject->Position(), {});
}

void Bubble::KillHorizontalScroller() {
  // InitializeSkunkBubble put the family into special; ID holds the colour by now.
  if (special != BubbleIds::HORIZONTAL_SCROLLER) return;
  GameObject::Copy(*gameplayController()->GetObj("horizontalScrollerDeadPrefab", true), gameObject->Position(), {});
}
