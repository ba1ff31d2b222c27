/*
 * Turns an identifier into what a bubble is and how it looks. SetBubbleColor is the way in: it
 * clears the old look, splits the number into ID and special, then lets the kind and after it the
 * carried item choose the part to show. The order matters, because a kind may rewrite ID and
 * special, and ShowSpecial reads the rewritten pair. The steps share ShowingPart and replace it
 * through ShowPart, so a renderer taken from it is good only until the next replacement.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleHolder.h"
#include "board/bubbles/BubbleIds.h"
#include "board/specials/HorizontalScroller.h"
#include "board/specials/SpiderBubble.h"
#include "characters/birds/CageBirdStyleController.h"
#include "characters/creatures/FruitsItem.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Random.h"
#include "engine/picture/SpriteRenderer.h"
#include "play/gameplay/GameplayController.h"
#include "ui/lookups/SpriteLoader.h"

namespace {

// Places in normalBubbleSprites, counted from 0. Colours use the same list at ID - 1, so
// reordering it affects both.
constexpr int ironSprite = 10, magicSprite = 11, launcherBombSprite = 12, plasmaSprite = 14, stoneSprite = 15,
              otherBombSprite = 16, wheelSprite = 19;

Ref<SpriteRenderer> Picture(const Ref<GameObject>& part) { return part->GetBelow<SpriteRenderer>(); }

void SetOrder(const Ref<SpiderBubble>& spider, int order) {
  if (spider && spider->thisRenderer) spider->thisRenderer->order = order;
}

}  // namespace

// An identifier of -1 leaves the bubble as it is, old look included. Anything else starts from a
// cleared look: 3 gives ID 3, special 0 and sprite 2, while 305 gives ID 3 and special 5.
void Bubble::SetBubbleColor(int id, bool animateTouch, bool isCannon) {
  if (id == -1) return QivLog::Info("Ignoring Id -1");
  RemoveLook();
  originalId = id;
  special = 0;
  delayDieDrop = 1;
  try {
    Decode(id);
    // Larger identifiers get no basic part here; theirs comes from SetUpKind or ShowSpecial.
    if (id <= 100) {
      ShowPart(TheBubble)->SetLocalPosition({});
      SetSpriteForBubble(isCannon);
    }
    // Must run before ShowSpecial: for most families it moves the colour into ID and the family
    // into special, which is how ShowSpecial expects them.
    SetUpKind();
    // A burger keeps its colour in special, and ShowSpecial would take that for a carried item and
    // replace the part.
    if (ID != BubbleIds::BURGER) ShowSpecial();
    if (animateTouch) AnimateTouch();
    SetPartVisible();
  } catch (const std::exception& error) {
    // ID has been decoded by now, so a failure with 305 is logged as 3; originalId still holds the
    // full number.
    Log::Error(std::string(error.what()) + " Id = " + std::to_string(ID));
  }
}

void Bubble::RemoveLook() {
  // The part has to go at once, since InitializeChangingBubble and InitializeBurgerBubble make a
  // new one only when ShowingPart is empty.
  if (ShowingPart) ShowingPart->DestroyNow();
  if (ShowingPower) ShowingPower->Destroy();
  if (spiderBubble) {
    // The spider hangs beside the bubble and not below it, so removing the part does not take it
    // along. The freeze it caused ends with it.
    LoseSpider();
    isFreezed = false;
  }
}

// Up to 100 the identifier is the kind, up to 1000 a colour with what it carries. Above, families of special bubbles
// are followed by their colour.
void Bubble::Decode(int id) {
  // special keeps the 0 that SetBubbleColor gave it.
  if (id <= 100) {
    ID = id;
    return;
  }
  ID = id / 100;
  special = id % 100;
  if (id <= 1000) return;
  // In a family the remainder is the colour. It waits in special until SetUpKind puts it in its
  // final place.
  const bool isFamily = ID == BubbleIds::CHANGING || ID == BubbleIds::HORIZONTAL_SCROLLER || ID == BubbleIds::SPIDER ||
                        ID == BubbleIds::BURGER;
  if (isFamily) return;
  // The remaining large numbers swap the roles and raise the remainder by 100: if 12 is no family,
  // 1203 gives special 12 and ID 103.
  special = id / 100;
  ID = id % 100 + 100;
}

// Every new part takes the place of the one before, with the name and the place of its template.
Ref<GameObject> Bubble::ShowPart(const Ref<GameObject>& from) {
  if (ShowingPart) ShowingPart->DestroyNow();
  ShowingPart = GameObject::Copy(*from, gameObject);
  // AnimateTouch picks the animation by this name, so a copy must carry the name of its template
  // unless a caller renames it on purpose.
  ShowingPart->SetName(from->Name());
  return ShowingPart;
}

// Expects the basic part to be in place and mostly finishes it in one of three ways: a different
// sprite on it, a different part instead of it, or an emptied part with an effect next to it.
// After a replacement the renderer belongs to the removed part, so those branches return straight
// away.
void Bubble::SetSpriteForBubble(bool isCannon) {
  const auto renderer = Picture(ShowingPart);
  renderer->color = Color::White();
  const auto& sprites = BubbleHolder::Instance()->normalBubbleSprites;
  const auto show = [&](int sprite) {
    renderer->sprite = sprites[static_cast<size_t>(sprite)];
    isSpecial = true;
  };
  const auto replace = [&](const Ref<GameObject>& by, bool isFlagged) {
    ShowPart(by)->SetLocalPosition({});
    isFreezed = false;
    isSpecial = isSpecial || isFlagged;
  };
  // The basic part stays but loses its picture. The effect is a separate child in ShowingPower,
  // which RemoveLook destroys on its own.
  const auto addPower = [&](const Ref<GameObject>& power, Vector3 at, float scale) {
    renderer->sprite = nullptr;
    ShowingPower = GameObject::Copy(*power, gameObject);
    ShowingPower->SetLocalPosition(at);
    ShowingPower->SetLocalScale(scale);
    isSpecial = true;
  };

  switch (ID) {
    case BubbleIds::IRON:
      return show(ironSprite);
    case BubbleIds::STONE:
      return show(stoneSprite);
    case BubbleIds::MUSHROOM:
      return show(plasmaSprite);
    case BubbleIds::MAGIC:
      return show(magicSprite);
    case BubbleIds::ROWBOMB:
    case BubbleIds::PARACHUTEBOMB:
      return show(otherBombSprite);
    case BubbleIds::THUNDER:
      return replace(thunderBallPrefab, true);
    case BubbleIds::BOMB:
      // In the launcher the bomb is a sprite on the basic part, elsewhere a part of its own.
      if (isCannon) return show(launcherBombSprite);
      return replace(BombPrefab, true);
    case BubbleIds::BIGBOMB:
      return replace(BigBombPrefab, true);
    case BubbleIds::ROCKET_BUBBLE:
      return replace(RocketBombPrefab, false);
    case BubbleIds::METEOR_BUBBLE:
      return replace(MeteorBombPrefab, false);
    case BubbleIds::FIREBALL:
      isMarkedOnFire = true;
      return addPower(fireballPowerupEffect, {}, 1.4f);
    case BubbleIds::SNAKE:
      return addPower(hammerPowerupEffect, {-0.007f, 0.04f, 0}, 0.5f);
    // The picture comes later, from InitializeSixWheel, which replaces this part.
    case BubbleIds::SIX_BUBBLE_WHEEL:
      isSpecial = true;
      return;
    case BubbleIds::CIRCULAR_LEVEL_CENTER:
      // With the name of the blank bubble, AnimateTouch plays the state "Touched" on it instead of
      // setting the trigger.
      ShowPart(CircularLevelCenter)->SetName(TheBlankBubble->Name());
      ShowingPart->SetLocalPosition(TheBlankBubble->LocalPosition());
      if (const auto own = ShowingPart->Get<SpriteRenderer>()) own->SetEnabled(false);
      isSpecial = true;
      return;
    case BubbleIds::BIG_BIRD_BUBBLE_PARENT:
      renderer->sprite = nullptr;
      renderer->order = 5;
      isSpecial = true;
      return InitializeHamsterCageBubble();
    case BubbleIds::BIG_BIRD_BUBBLE_CHILD:
      renderer->sprite = nullptr;
      isSpecial = true;
      return;
    default:
      // Colours count from 1 and sprites from 0, so ID must be at least 1 here.
      renderer->sprite = sprites[static_cast<size_t>(ID - 1)];
  }
}

void Bubble::SetUpKind() {
  const auto setUp = [&](void (Bubble::*kind)()) {
    isSpecial = true;
    (this->*kind)();
  };
  switch (ID) {
    case BubbleIds::SIX_BUBBLE_WHEEL:
      return setUp(&Bubble::InitializeSixWheel);
    case BubbleIds::CHANGING:
      return setUp(&Bubble::InitializeChangingBubble);
    case BubbleIds::HORIZONTAL_SCROLLER:
      return setUp(&Bubble::InitializeSkunkBubble);
    case BubbleIds::SPIDER:
      return setUp(&Bubble::InitializeBatBubble);
    case BubbleIds::BURGER:
      return setUp(&Bubble::InitializeBurgerBubble);
    case BubbleIds::FRUIT_BURGER:
      return setUp(&Bubble::InitilizeFrooties);
    default:
      return;
  }
}

// From here on ID says iron and only special still tells that this is a wheel, which is why
// KillSpecial and DropSpecial look for it there.
void Bubble::InitializeSixWheel() {
  ID = BubbleIds::IRON;
  special = BubbleIds::SIX_BUBBLE_WHEEL;
  ShowPart(TheBubble)->SetLocalPosition({});
  ShowingPart->SetName("Spider");
  Picture(ShowingPart)->order = 5;
  Picture(ShowingPart)->sprite = BubbleHolder::Instance()->normalBubbleSprites[wheelSprite];
}

// Swaps the two values: the colour, say 4, moves from special to ID and selects sprite 3, and the
// family takes its place in special. The scroller below does the same.
void Bubble::InitializeChangingBubble() {
  if (!ShowingPart) ShowPart(TheChangingBubble)->SetLocalPosition({});
  ID = special;
  special = BubbleIds::CHANGING;
  Picture(ShowingPart)->sprite = BubbleHolder::Instance()->BlankBubbleSprites[static_cast<size_t>(ID - 1)];
  // The turn of 25 degrees is added to the rotation that the overlay has from its template.
  GameObject& overlay = *ShowingPart->Child(0);
  overlay.SetLocalRotation(overlay.LocalRotation() * Quaternion::AngleAxis(25, Vector3::Forward()));
}

void Bubble::InitializeSkunkBubble() {
  ID = special;
  special = BubbleIds::HORIZONTAL_SCROLLER;
  ShowPart(gameplayController()->GetObj("horizontalScrollerPrefab", true))->SetName("Horizontal Scroller");
  ShowingPart->SetLocalPosition(TheBlankBubble->LocalPosition());
  Picture(ShowingPart)->sprite = BubbleHolder::Instance()->BlankBubbleSprites[static_cast<size_t>(ID - 1)];
  ShowingPart->GetBelow<HorizontalScroller>()->UpdateOrder(5);
}

// Both values are worked out anew from originalId: 5003 gives special 50 and ID 3.
void Bubble::InitializeBatBubble() {
  special = originalId / 100;
  ID = originalId % 5000;
  ShowPart(TheBlankBubble)->SetLocalPosition({});
  ShowingPart->SetLocalScale(1);
  Picture(ShowingPart)->sprite = BubbleHolder::Instance()->normalBubbleSprites[static_cast<size_t>(ID - 1)];

  const auto level = gameplayController();
  // The spider becomes a sibling of the bubble. Sharing the parent, it can take over the local
  // position unchanged.
  GameObject* spider = GameObject::Copy(*level->GetObj("SpiderPrefab", true), gameObject->Parent());
  spider->SetLocalPosition(gameObject->LocalPosition());
  spiderBubble = spider->Get<SpiderBubble>();
  level->BubbleBoard()->spiderBubbles.push_back(spiderBubble);
  // Bubble and spider refer to each other from here on, and the board lists the spider as well.
  spiderBubble->holdingBubble = this;
  spiderBubble->holdingBubbleID = ID;
  spiderBubble->spiderTransform = spider;
  spiderBubble->spiderParent = gameObject->Parent();
  isFreezed = true;
  SetOrder(spiderBubble, 5);
  Picture(ShowingPart)->order = 5;
}

// Unlike the other families, ID stays BURGER and the colour stays in special. ReleaseGoalItem
// relies on this when it counts colours.
void Bubble::InitializeBurgerBubble() {
  if (!ShowingPart) {
    ShowPart(Burger)->SetLocalPosition({});
    ShowingPart->SetName("Burger");
  }
  ShowingPart->Child(0)->Child(0)->Get<SpriteRenderer>()->sprite =
      BubbleHolder::Instance()->BurgerBubbleSprites[static_cast<size_t>(special - 1)];
  fruitsItem = ShowingPart->Get<FruitsItem>();
}

// Hangs below the bubble itself and not below ShowingPart, so killBigBird has to destroy it
// separately.
void Bubble::InitializeHamsterCageBubble() {
  hamsterCageBubble = GameObject::Copy(*gameplayController()->GetObj("hamsterCageBubble", true), gameObject);
  hamsterCageBubble->SetName("hamsterCageBubble");
  hamsterCageBubble->SetLocalPosition({-0.016f, -0.935f, 0});
  hamsterCageBubble->SetLocalScale({3, 3, 0});
}

// --- what a coloured bubble carries

void Bubble::ShowSpecial() {
  const auto holder = BubbleHolder::Instance();
  // Computed for any ID, but used as an index only in the branches that show a colour.
  const auto color = static_cast<size_t>(ID - 1);
  const auto showItem = [&](const List<Ref<Sprite>>& bubbles, const Ref<Sprite>& item) {
    ShowPart(TheBlankBubble);
    Picture(ShowingPart)->sprite = bubbles[color];
    ShowingPart->Child(0)->Get<SpriteRenderer>()->sprite = item;
    isSpecial = true;
  };
  const auto showReward = [&](const Ref<Sprite>& item) {
    ShowPart(theRewardBubble)->Get<RewardBubble>()->SetSprites(holder->BlankBubbleSprites[color], item);
    isSpecial = true;
  };

  switch (special) {
    // Identifiers up to 100 that SetUpKind left alone arrive with special 0, so the picture from
    // SetSpriteForBubble survives.
    case 0:
    case 14:
    case 15:
      return;
    case BubbleSpecialIds::GOAL_ITEM:
      return ShowGoalItem();
    case BubbleSpecialIds::PLUS_SHOT:
      return showItem(holder->BlankBubbleSprites, plusBubble);
    case BubbleSpecialIds::MINUS_SHOT:
      return showItem(holder->BlankBubbleSprites, minusBubble);
    case BubbleSpecialIds::FROZEN:
      return ShowFrozen();
    case BubbleSpecialIds::HEART:
      showItem(holder->BlankBubbleSprites, SpriteLoader::Instance()->others.bubbleHeart);
      if (const auto animator = ShowingPart->Child(0)->Get<Animator>()) animator->SetEnabled(false);
      return;
    case BubbleSpecialIds::KEY:
      isFreezed = false;
      return showItem(holder->EventBubbleSprites, keyInBubble);
    case BubbleSpecialIds::COIN:
      // The colour is given up: ID and special both name the coin now.
      ID = BubbleSpecialIds::COIN;
      isFreezed = false;
      ShowPart(coinBubble)->SetLocalPosition(theRewardBubble->LocalPosition());
      return;
    case BubbleSpecialIds::BONUS_COIN:
      return showReward(SpriteLoader::Instance()->others.bonusLevelCoin);
    case BubbleSpecialIds::BONUS_TIMER:
      return showReward(SpriteLoader::Instance()->others.bonusLevelTimer);
    case BubbleSpecialIds::REWARD:
      ShowPart(theRewardBubble);
      isSpecial = true;
      return;
    // InitializeSixWheel and its like have already built these parts. Without these cases the
    // default would replace them with a plain bubble.
    case BubbleIds::SIX_BUBBLE_WHEEL:
    case BubbleIds::CHANGING:
    case BubbleIds::HORIZONTAL_SCROLLER:
    case BubbleIds::SPIDER:
      isSpecial = true;
      return;
    default:
      // An item without a case of its own shows as a plain coloured bubble. Below 1 there is no
      // sprite to pick.
      if (ID < 1) return;
      ShowPart(TheBubble);
      Picture(ShowingPart)->sprite = holder->normalBubbleSprites[color];
  }
}

void Bubble::ShowFrozen() {
  ShowPart(TheBubble);
  Picture(ShowingPart)->sprite = BubbleHolder::Instance()->normalBubbleSprites[static_cast<size_t>(ID - 1)];
  // The frost is a child of the part, slightly larger and shifted in depth. UnFreeze later plays
  // its animation.
  Frosty = GameObject::Copy(*FrostyPrefab, ShowingPart.Get());
  Frosty->SetLocalScale(1.02f);
  Frosty->SetLocalPosition({-0.002f, 0.004f, -0.45f});
  isFreezed = isSpecial = true;
}

void Bubble::ShowGoalItem() {
  const GameMode mode = gameplayController()->gameMode;
  const auto holder = BubbleHolder::Instance();
  const auto color = static_cast<size_t>(ID - 1);
  isSpecial = true;
  if (QivExtensions::IsCollectible(mode)) {
    // Decided only in the modes with items to collect; the other branches leave rottenBall as it
    // was.
    rottenBall = GlobalData::IsDragonLevel();
    const Ref<GameObject>& fresh = mode == GameMode::Fruits ? TheFruitSqurial
                                   : mode == GameMode::Jams ? TheJams
                                                            : TheCupcake;
    const auto& sprites = rottenBall                 ? holder->RottenBubbleSprites
                          : mode == GameMode::Fruits ? holder->BlankBubbleSprites
                          : mode == GameMode::Jams   ? holder->JamBubbleSprites
                                                     : holder->CupcakeBubbleSprites;
    ShowPart(rottenBall ? TheRottenFuits : fresh);
    Picture(ShowingPart)->sprite = sprites[color];
    // Fruits share this branch for their pictures, yet do not count as collectible.
    isCollectible = mode != GameMode::Fruits;
  } else if (mode == GameMode::Frooty || mode == GameMode::ResuablePet || mode == GameMode::ChariotMode) {
    const bool isBee = mode == GameMode::ChariotMode;
    ShowPart(isBee ? chariotBee : mode == GameMode::Frooty ? Frooty : Pet);
    isCollectible = true;
    if (const auto figure = ShowingPart->GetBelow<SkeletonView>()) {
      // A random speed keeps neighbouring creatures from moving in step.
      figure->timeScale = isBee ? Random::Range(0.4f, 0.5f) : Random::Range(0.8f, 1.0f);
    }
  } else {
    ShowPart(TheRingSquirrel);
  }
  // Whatever the mode, a goal item goes by one name, and AnimateTouch recognises it by that.
  ShowingPart->SetName(TheRingSquirrel->Name());
  if (const auto style = ShowingPart->GetBelow<CageBirdStyleController>()) style->InitializedCageBird(ID - 1);
  // Empty when the part has no such component; SendGoalItem then does nothing.
  fruitsItem = ShowingPart->Get<FruitsItem>();
}

// --- touch and highlight

void Bubble::AnimateTouch() {
  const auto animator = ShowingPart ? ShowingPart->Get<Animator>() : nullptr;
  if (!animator) return;
  animator->SetEnabled(true);
  const std::string& name = ShowingPart->Name();
  // These three are started by state name, other parts by trigger. The scroller, the wheel and the
  // burger were renamed and so take the trigger.
  if (name == TheChangingBubble->Name() || name == TheRingSquirrel->Name() || name == TheBlankBubble->Name()) {
    animator->Play("Touched");
  } else {
    animator->SetTrigger("Touch");
  }
}

void Bubble::SetPartVisible() {
  // Overrides the scale of the template. Children such as the frost keep their own local scale.
  if (ShowingPart) ShowingPart->SetLocalScale(1);
}

// A bubble without a place on the board prints as (-1,-1), followed by its ID.
std::string Bubble::ToIdString() const {
  return "(" + std::to_string(positionX) + "," + std::to_string(positionY) + "): " + std::to_string(ID);
}
