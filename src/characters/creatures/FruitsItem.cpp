/*
 * Flies a collected item to the basket, the baker's tray or the hamster's burger, or to the enemy
 * if it is rotten. Fly and AddToBurgerStack work out a target and a bend, and FruitsFly moves the
 * bubble there with the item inside. On arrival GameplayAnimReporter hears of it first, then the
 * item bursts or settles with its new owner, and onComplete comes last. Settled items share the
 * zoffset of LevelCharacterManager, which puts later ones in front.
 */
#include "characters/creatures/FruitsItem.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/cast/FriendItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Trail.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(FruitsItem, Component) {
  FIELDS(bubbleTrail, shootingTrailColors, pfxBurst, emptyBubble, burgerItem, burgerStackPos);
}

namespace {

constexpr float flightTime = 0.8f;
constexpr int inBasket = 3, onTray = 5;  // behind the rim, and above the plate

GameMode Mode() { return GameplayController::Instance()->gameMode; }

// Needs a level with a friend, since selectedFriend is null in others.
Ref<GameObject> Tray() { return LevelCharacterManager::Instance()->selectedFriend->bakerTray; }

GameObject* InBasket() { return GameSceneController::Instance()->basket->Child(0); }

Vector3 Flat(Vector3 place) { return {place.x, place.y, 0}; }

// The factor leaves a zero vector at zero, so the flight is either straight or bends 2 to 4 units
// to the left.
Vector3 RandomBend() { return QivRandom::pickRandom(Vector3(), Vector3{-1, 0, 0}) * Random::Range(2.0f, 4.0f); }

// Collected things lie beside and on each other.
Vector3 Scatter(GameMode mode) {
  const auto pick = [](std::initializer_list<float> values) { return QivRandom::pickRandom(List<float>(values)); };
  // The depth of 5 equals the one at which FruitsFly starts the bubble, so these items keep their
  // depth on the way.
  if (mode == GameMode::FeedTheBaker) return {pick({-0.25f, -0.2f, 0.1f, 0.2f, 0.3f}), pick({0, 0.1f}), 5};
  if (mode == GameMode::Jams) return {pick({0, 0.16f}), pick({0.1f, 0.15f}), 5};
  return {pick({0, 0.12f}), pick({0, 0.2f}), 5};
}

}  // namespace

List<Ref<GameObject>> FruitsItem::EnemyPath() const { return LevelCharacterManager::Instance()->dragonPath; }

float FruitsItem::FruitsFly(Vector3 destination, float flyTime, float delay, Vector3 bend, Easing easing,
                            const Curve* curve, Action<> onComplete) {
  flyDuration = flyTime;
  // The parent is what moves, and it carries the item along. StayWith later takes the item out of
  // it.
  GameObject* bubble = gameObject->Parent();
  const Vector3 from = gameObject->Position();
  bubble->SetPosition({from.x, from.y, 5});
  Tween& way = Tween::MoveAlong(bubble, destination + bend, destination, destination, flyTime);
  way.Delay(delay).OnComplete(std::move(onComplete));
  if (curve) {
    way.Ease(*curve);
  } else {
    way.Ease(easing);
  }
  // The time until arrival, counted from the call, whereas flyDuration leaves out the delay.
  return flyTime + delay;
}

void FruitsItem::ShowTrail(int colorId) {
  // An id outside the list, such as -1, falls back to the first colour, so the list needs at least
  // one entry.
  const bool isKnown = colorId >= 0 && colorId < shootingTrailColors.Count();
  bubbleTrail->Get<Trail>()->OwnMaterial().SetColor("_TintColor",
                                                    shootingTrailColors[isKnown ? static_cast<size_t>(colorId) : 0]);
  bubbleTrail->SetActive(true);
}

void FruitsItem::Burst(Vector3 at) { GameObject::Copy(*pfxBurst, at, {})->SetActive(true); }

// What came later lies in front.
void FruitsItem::StayWith(GameObject& owner, float depth, int order) {
  // A reference, so lowering it changes the manager's offset. With a depth of 0.1, three items in
  // a new level are shifted by 0, -0.1 and -0.2.
  float& next = LevelCharacterManager::Instance()->zoffset;
  const Vector3 place = gameObject->Position();
  gameObject->SetPosition({place.x, place.y, place.z + next});
  next -= depth;
  gameObject->SetParent(&owner);
  for (const auto& picture : gameObject->GetAllBelow<Renderer>(Search::InactiveToo)) picture->order = order;
}

void FruitsItem::Fly(bool isRotten, int colorId, Action<> onComplete) {
  // An exception at the start of the flight is logged and reported here instead of reaching the
  // caller.
  try {
    TryFly(isRotten, colorId, std::move(onComplete));
  } catch (const std::exception& error) {
    QivLog::Error("A collected item can't fly: " + std::string(error.what()));
    ReportFailedFlight(colorId);
  }
}

void FruitsItem::TryFly(bool isRotten, int colorId, Action<> onComplete) {
  ShowTrail(colorId);
  const bool isForBaker = Mode() == GameMode::FeedTheBaker;
  const bool isCollected = QivExtensions::IsCollectible(Mode()) && !isRotten;
  Vector3 target;
  if (isRotten) {
    // The aim is the second point of the enemy's path, so the path must have at least two.
    target = EnemyPath()[1]->Position();
  } else {
    const Vector3 place = isForBaker ? Tray()->Position() : InBasket()->Position();
    // For a basket at x = 1 the target lies between 0.7 and 1.2; for a tray there, between 0.8 and
    // 1.2.
    target = {Random::Range(place.x - (isForBaker ? 0.2f : 0.3f), place.x + 0.2f), place.y, 0};
  }
  if (isCollected) target = target + Scatter(Mode());
  // Collected items have been scattered already and bend by one unit at most; others may bend by
  // up to 4.
  const Vector3 bend = isCollected ? QivRandom::pickRandom(Vector3(), Vector3{-1, 0, 0}) : RandomBend();

  // Captured by value, because it runs when the flight ends and TryFly has long returned.
  const auto arrive = [this, isRotten, isForBaker, target, onComplete] {
    GameplayAnimReporter::Instance()->BirdLanded();
    if (isRotten) {
      Burst(target);
    } else {
      StayWith(isForBaker ? *Tray() : *InBasket(), 0.1f, isForBaker ? onTray : inBasket);
    }
    onComplete();
  };
  FruitsFly(target, flightTime, 0, bend, Easing::Linear, nullptr, arrive);
}

void FruitsItem::AddToBurgerStack(bool isRotten, Action<> onComplete) {
  emptyBubble->gameObject->SetActive(false);
  burgerItem->gameObject->SetLocalScale({1.1f, 0.6f, 1});
  burgerItem->order = 1;
  ShowTrail(0);

  const auto hamster = LevelCharacterManager::Instance()->selectedFriend;
  Vector3 target;
  if (isRotten) {
    target = EnemyPath()[1]->Position();
  } else {
    // Once the heights run out, further parts share the last one. With 5 heights, counts 0 to 4
    // get their own and a count of 7 uses index 4.
    const int place = std::min(hamster->burgerItemCount, burgerStackPos.Count() - 1);
    target = Flat(Tray()->Position()) + Vector3{0, burgerStackPos[static_cast<size_t>(place)], 0};
    // Counted at the start of the flight, so a second part sent while the first is in the air gets
    // the next place. Rotten parts take no place.
    hamster->IncrementBurgerItemCount();
  }
  const auto arrive = [this, isRotten, target, onComplete] {
    GameplayAnimReporter::Instance()->BirdLanded();
    if (isRotten) {
      Burst(target);
    } else {
      // The larger step of 0.5 sets burger parts further apart in depth than the items that Fly
      // delivers.
      StayWith(*Tray(), 0.5f, onTray);
      bubbleTrail->SetActive(false);
    }
    onComplete();
  };
  FruitsFly(target, flightTime, 0, RandomBend(), Easing::Linear, nullptr, arrive);
}

// Collects the state that a flight depends on. Each value is read through GetSafeValue, since
// whatever broke the flight may also break the reading.
void FruitsItem::ReportFailedFlight(int colorId) const {
  const auto safe = [](auto getter) { return QivExtensions::GetSafeValue(getter); };
  const auto characters = [] { return LevelCharacterManager::Instance(); };
  // The report names values by position alone, so their order has to stay. The constant entries
  // keep places 4 and 7 filled.
  const std::string values[] = {
      safe([this] { return !bubbleTrail; }),
      safe([this] { return !bubbleTrail->Get<Trail>(); }),
      safe([this] { return bubbleTrail->Get<Trail>()->material; }),
      safe([] { return false; }),
      safe([this] { return shootingTrailColors.Count(); }),
      safe([colorId] { return colorId; }),
      safe([] { return false; }),
      safe([this] { return EnemyPath().empty(); }),
      safe([this] { return EnemyPath().Count(); }),
      safe([this] { return EnemyPath()[1]; }),
      safe([] { return GameplayController::HasInstance(); }),
      safe([] { return LevelCharacterManager::HasInstance(); }),
      safe([characters] { return characters()->selectedFriend; }),
      safe([] { return Tray(); }),
      safe([] { return Tray()->Position().x; }),
      safe([] { return !GameSceneController::Instance()->basket; }),
  };
  std::string text;
  for (size_t i = 0; i < std::size(values); i++) {
    // Gives text such as "1: a,2: b", counted from one.
    text += (i > 0 ? "," : "") + std::to_string(i + 1) + ": " + values[i];
  }
  QivFirebaseCrashlytics::SendErrorReport("fruitsitem.fly", text);
}
