/*
 * Takes a freed creature from its bubble through flight, landing and rest to the level's end, as a
 * state machine. InitializeForLevel must hang a face on it first, since OnStarted uses the
 * skeleton and enters Release. Timers and the flight's tween lead to Flying and Landed; from there
 * the ends of animations, heard in OnCompleted, lead on to rest, and OnFrame alternates Idle and
 * Walk. A Win or Lose during the flight is kept in nextState, which Thank reads after landing.
 * Attackers leave this path after their first flight and follow Attack instead.
 */
#include "characters/birds/BabyBirdController.h"

#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/CreatureFaces.h"
#include "characters/creatures/RescuablePet.h"
#include "config/GlobalData.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/QivUILib.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/effects/ShortMessages.h"
#include "ui/motion/_TweenPosition.h"
#include "ui/panels/TweenMeNonUI.h"

using AnimName::AttackingBirdAnimation;
using AnimName::BirdAnimation;

COMPONENT(BabyBirdController, Component) {
  FIELDS(hitText, speechBubblePrefab, flyAwayBirdScreenOutPoint, audioSource, walkArea, walkAreaExtended,
         minimumWalkDistance, attackingBirdPositionShift, flyCurve, manipulateVec);
}

void BabyBirdController::Area::Describe(Members<Area>& members) {
  members("xMin", &Area::xMin);
  members("xMax", &Area::xMax);
  members("yMin", &Area::yMin);
  members("yMax", &Area::yMax);
}

namespace {

GameMode Mode() { return GameplayController::Instance()->gameMode; }

// A point of the way to the enemy.
Vector3 OnDragonPath(size_t point) {
  // Point 0 ends an attacker's first flight, 1 is the strike and 2 the way out, so the path needs
  // at least three points.
  const Vector3 place = LevelCharacterManager::Instance()->dragonPath[point]->Position();
  return {place.x, place.y, 0};
}

Vector3 GetSecondTarget() { return OnDragonPath(1); }  // where an attacker strikes
Vector3 GetThirdTarget() { return OnDragonPath(2) + Vector3{0.5f, 0.5f, 0}; }

}  // namespace

// --- a face for the creature

void BabyBirdController::InitializeForLevel(BabyBirdItem& face, int index) {
  birdIndex = index;
  const auto free = face.flyAwayBird ? BabyBirdType::Fly_Away_Bird : BabyBirdType::Landing_Bird;
  const auto type = GlobalData::IsDragonLevel() ? BabyBirdType::Attacking_Bird : free;
  TakeFace(face, face.faceFlyDirection, type, "Idle Action");
  // Comes after TakeFace, because the shift counts from the new parent.
  if (type == BabyBirdType::Attacking_Bird) face.gameObject->SetLocalPosition(attackingBirdPositionShift);
}

void BabyBirdController::InitializeForLevel(FrootyItem& face, int index) {
  birdIndex = index;
  const auto type = face.flyAwayBird ? BabyBirdType::Fly_Away_Bird : BabyBirdType::Landing_Bird;
  TakeFace(face, face.faceFlyDirection, type, "Idle Action");
}

void BabyBirdController::InitializeForLevel(RescuablePet& face, int index) {
  birdIndex = index;
  const auto type = face.flyAwayBird ? BabyBirdType::Fly_Away_Bird : BabyBirdType::Landing_Bird;
  TakeFace(face, face.faceFlyDirection, type, "Idle_3");
  face.gameObject->SetPosition({});
}

// Hangs the face below this object with its local placement kept, and takes from it what the
// flight needs. The searches include inactive objects because the face is switched on only further
// down.
void BabyBirdController::TakeFace(Component& face, FaceDirection direction, BabyBirdType type, const char* idleAction) {
  face.gameObject->SetParent(gameObject, Keep::Local);
  skeleton = face.gameObject->GetBelow<SkeletonView>(Search::InactiveToo);
  flipStyle = direction;
  babybirdType = type;
  if (!audioSource) audioSource = gameObject->GetBelow<QivAudioSource>(Search::InactiveToo);
  face.gameObject->SetActive(true);
  // The list belongs to BirdAnimation and not to this bird, so the creature set up last decides
  // the names for all of them.
  BirdAnimation::Idle->names = {"Idle", idleAction};
}

void BabyBirdController::OnStarted() {
  skeleton->Completed.AddOnce(this, &BabyBirdController::OnCompleted);
  ChangeState(RescuedBirdState::Release);
}

void BabyBirdController::OnDisabled() {
  // A bird may be disabled before it was given a face. Stopping the tasks also drops pending
  // steps, such as the change from Release to Flying.
  if (skeleton) skeleton->Completed.Remove(this, &BabyBirdController::OnCompleted);
  StopTasks();
}

// --- what it is told

void BabyBirdController::Normal() {
  // Goes by the order of the enum: a bird in flight or still in its landing animations is left to
  // finish them.
  if (currentState > RescuedBirdState::Landed) ChangeState(PickRest());
}

void BabyBirdController::Lose() {
  // A bird that is down, Landed included, reacts at once. Before that the wish is stored, since a
  // change now would replace the flying animation in mid-air.
  if (currentState > RescuedBirdState::Flying) {
    ChangeState(RescuedBirdState::Continue);
  } else {
    nextState = RescuedBirdState::Continue;
  }
}

void BabyBirdController::Win() {
  if (currentState > RescuedBirdState::Flying) {
    ChangeState(RescuedBirdState::GameEnd);
  } else {
    nextState = RescuedBirdState::GameEnd;
  }
}

void BabyBirdController::Special(SpecialState specialState) {
  const bool isResting = currentState == RescuedBirdState::Idle || currentState == RescuedBirdState::Walk;
  if (specialState == SpecialState::BirdRescued && isResting) ChangeState(RescuedBirdState::Happy);
}

// --- states

void BabyBirdController::ChangeState(RescuedBirdState newState) {
  // The work of the new state runs before currentState is set, so the methods called below still
  // see the old one.
  prevState = currentState;
  switch (newState) {
    case RescuedBirdState::Release:
      Release();
      break;
    case RescuedBirdState::Flying:
      Fly();
      break;
    case RescuedBirdState::Landed:
      Land();
      break;
    case RescuedBirdState::Idle:
      BeginIdle();
      break;
    case RescuedBirdState::Walk:
      BeginWalk();
      break;
    case RescuedBirdState::Happy:
      // Happy twice in a row would make Happy its own return state, and the cheer would never end.
      if (prevState == RescuedBirdState::Happy) prevState = RescuedBirdState::Idle;
      if (Mode() == GameMode::Rescue) PlayAnim(BirdAnimation::Happy_Rescued, false);
      break;
    case RescuedBirdState::Continue:
      PlayAnim(BirdAnimation::Continue, true);
      break;
    case RescuedBirdState::GameEnd:
      EndGame();
      break;
    default:
      break;
  }
  currentState = newState;
}

RescuedBirdState BabyBirdController::PickRest() const {
  return QivRandom::getRandomWeightageBool(60) ? RescuedBirdState::Idle : RescuedBirdState::Walk;
}

void BabyBirdController::PlayAnim(const std::string& animation, bool loop, float timeScale) {
  // OnCompleted compares with this name, so a play call that fails leaves the earlier animation in
  // charge of the next step.
  if (AnimCtrl::Play(skeleton, animation, loop, timeScale)) lastPlayedAnimation = animation;
}

void BabyBirdController::AddAnim(const std::string& animation, bool loop, float timeScale, float delay) {
  AnimCtrl::Queue(skeleton, animation, loop, timeScale, delay);
}

// From above the board down among those around the basket.
void BabyBirdController::ChangeSortingLayer() {
  skeleton->sortingLayer = "Default";
  skeleton->order = 3;
}

void BabyBirdController::PlaySound(const Ref<AudioClip>& clip, float volume, bool loop) {
  if (audioSource) audioSource->Play(clip, volume, loop);
}

Task<> BabyBirdController::_DelayCall(float delay, Action<> action) {
  co_await Seconds(delay);
  action();
}

// --- out of the bubble and down

void BabyBirdController::Release() {
  // Birds that fly away or attack report their landing too, but are not added here.
  if (babybirdType == BabyBirdType::Landing_Bird) GameplayAnimReporter::Instance()->Add(Ref<BabyBirdController>(this));
  PlaySound(GameAudioManager::Instance()->sfxRescueBirds.release, 0.3f);
  DelayCall(0.5f, [this] { ChangeState(RescuedBirdState::Flying); });
}

void BabyBirdController::Fly() {
  const bool attacks = babybirdType == BabyBirdType::Attacking_Bird;
  const bool isBaby = Mode() == GameMode::Frooty, isPet = Mode() == GameMode::ResuablePet;
  PlayAnim(attacks  ? AttackingBirdAnimation::Flying
           : isBaby ? BirdAnimation::Fly
           : isPet  ? BirdAnimation::Glide
                    : BirdAnimation::Flying,
           true);
  PlaySound(GameAudioManager::Instance()->sfxRescueBirds.flying, 0.6f, true);

  const Vector3 target = GetTarget();
  if (attacks) {
    FlyMe(target, FlyDuration(), manipulateVec, Easing::Linear, &flyCurve, {this, &BabyBirdController::Attack});
    return;
  }
  Vector3 offset;
  if (babybirdType == BabyBirdType::Landing_Bird) {
    // Bends the way to the left, upwards or not at all, so birds bound for the same basket take
    // different curves.
    offset = QivRandom::pickRandom(Vector3{-1, 0, 0}, Vector3{0, 1, 0}, Vector3()) * Random::Range(1.0f, 3.0f);
  } else {
    // The bend lies below the target and on the bird's side of it. With the bird at x 1, the
    // target at x 4 and a factor of 2, the offset is (-2, -2).
    const float side = target.x > gameObject->Position().x ? -1 : 1;
    offset = Vector3{side, -1, 0} * Random::Range(1.0f, 5.0f);
  }
  // FlyDuration draws a new number for a landing bird on each call, so the length in use is taken
  // from FlyMe's result.
  const float time =
      FlyMe(target, FlyDuration(), offset, Easing::InBack, nullptr, [this] { ChangeState(RescuedBirdState::Landed); });
  // A flight of 2.1 seconds changes after 1.94. Fly_Down is not looped, since its end is what
  // starts Transition in OnCompleted.
  DelayCall(time - 0.16f, [this, isBaby, isPet] {
    ChangeSortingLayer();
    PlayAnim(isBaby ? BirdAnimation::Fly : isPet ? BirdAnimation::Glide : BirdAnimation::Fly_Down, false);
  });
  if (babybirdType == BabyBirdType::Fly_Away_Bird) {
    // FlyDuration is fixed at 2 here, so the report comes after 2.4 seconds. Land destroys the
    // bird a second after its flight, at about 3, and the report must come sooner because its
    // timer belongs to the bird.
    DelayCall(FlyDuration() * 1.2f, [] { GameplayAnimReporter::Instance()->BirdLanded(); });
  }
}

float BabyBirdController::FlyDuration() const {
  if (babybirdType == BabyBirdType::Fly_Away_Bird) return 2;
  const float duration = Random::Range(1.8f, babybirdType == BabyBirdType::Landing_Bird ? 2.5f : 2.2f);
  // Rounds to hundredths: 2.0371 becomes 204 / 100, or 2.04.
  return std::nearbyint(duration * 100) / 100;
}

Vector3 BabyBirdController::GetTarget() const {
  if (babybirdType == BabyBirdType::Fly_Away_Bird) {
    return QivRandom::pickRandom(flyAwayBirdScreenOutPoint)->Position();
  }
  if (babybirdType == BabyBirdType::Attacking_Bird) return OnDragonPath(0);
  // Scatters the birds so that they don't all land on one spot. With the basket's child at (1,
  // -4), x falls between 0.7 and 1.2 and y between -4.1 and -4.
  const Vector3 basket = GameSceneController::Instance()->basket->Child(0)->Position();
  return {Random::Range(basket.x - 0.3f, basket.x + 0.2f), Random::Range(basket.y - 0.1f, basket.y), 0};
}

// The way leaves towards a point beside the target.
float BabyBirdController::FlyMe(Vector3 target, float duration, Vector3 offset, Easing easing, const Curve* curve,
                                Action<> onComplete) {
  FlipForTarget(target.x);
  const Vector3 from = gameObject->Position();
  gameObject->SetPosition({from.x, from.y, 0});
  target.z = 0;
  Tween& way = Tween::MoveAlong(gameObject, target + Vector3{offset.x, offset.y, 0}, target, target, duration);
  // A missing or empty curve falls back to the easing. InBack draws back a little, by the
  // overshoot, before it sets off.
  if (curve && !curve->IsEmpty()) {
    way.Ease(*curve);
  } else {
    way.Ease(easing).Overshoot(0.3f);
  }
  way.OnComplete(std::move(onComplete));
  return duration;
}

// Creatures look to the left or to the right by themselves, and are turned round to look the other way.
void BabyBirdController::FlipForTarget(float targetX) {
  if (flipStyle == FaceDirection::NONE) return;
  // Here flipStyle names the side that needs the turn: a RIGHT creature at x 1 is turned by 180
  // degrees for a target at x 3 and set back to 0 for one at x 0.
  const bool turned =
      flipStyle == FaceDirection::RIGHT ? targetX > gameObject->LocalPosition().x : targetX < gameObject->Position().x;
  gameObject->SetLocalEuler({0, turned ? 180.0f : 0, 0});
}

void BabyBirdController::Land() {
  const auto reporter = GameplayAnimReporter::Instance();
  // Sends no report, because Fly has already timed one for this kind of bird.
  if (babybirdType == BabyBirdType::Fly_Away_Bird) return gameObject->Destroy(1);
  if (babybirdType == BabyBirdType::Attacking_Bird) {
    StartTask(OnAttackingBirdLanded());
    return reporter->BirdLanded();
  }
  const Vector3 place = gameObject->LocalPosition();
  // Depth follows height, as it does for the goals set in BeginWalk.
  gameObject->SetLocalPosition({place.x, place.y, place.y});
  PlaySound(GameAudioManager::Instance()->sfxRescueBirds.landed, 0.6f);
  reporter->BirdLanded();
  // A pet goes on to its rest from the end of Landing, since Fly_Down, which leads to Thank, is
  // not played for it.
  if (Mode() == GameMode::ResuablePet) PlayAnim(BirdAnimation::Landing, false);
}

// --- against the enemy

void BabyBirdController::Attack() {
  // An attacker's draw is 1.8 to 2.2 seconds, so the animation starts 0.63 to 0.77 seconds into
  // the dive. The path below draws its own length.
  DelayCall(FlyDuration() * 0.35f, [this] { PlayAnim(AttackingBirdAnimation::Attack, false); });
  StartTask(Rotate(0.45f, -180));

  const auto path = gameObject->Get<_TweenPosition>();
  path->SetEnabled(true);
  const auto reach = [this](int next) {
    // 2 is the index of the third point. Landing hangs on this step and not on the end of the
    // path, which goes on to destroy the bird.
    if (next == 2) ChangeState(RescuedBirdState::Landed);
  };
  path->Tween({gameObject->Position(), GetSecondTarget(), GetThirdTarget()}, false, FlyDuration(), Action<int>(reach),
              Action<>([this] { gameObject->Destroy(0.55f); }));
}

// Measures each angle from the start and clamps the share of time, so a long last frame still ends
// exactly at the full turn. For -180 over 0.45 seconds, 0.225 seconds give -90.
Task<> BabyBirdController::Rotate(float duration, float angle) {
  const Vector3 start = gameObject->LocalEuler();
  for (float t = 0; t < duration;) {
    t += Time::Delta();
    gameObject->SetLocalEuler({start.x, start.y, start.z + angle * std::clamp(t / duration, 0.0f, 1.0f)});
    co_await NextFrame();
  }
}

Task<> BabyBirdController::OnAttackingBirdLanded() {
  // This task also closes the text again, so the bird has to live through the 0.75 seconds, or the
  // text stays up.
  hitText->SetPosition(GetSecondTarget());
  hitText->SetActive(true);
  PlaySound(GameAudioManager::Instance()->sfxRescueBirds.attack, 0.6f);
  co_await Seconds(0.75f);
  hitText->Get<TweenMeNonUI>()->CloseDisable();
}

// --- around the basket

void BabyBirdController::BeginIdle() {
  PlayAnim(QivRandom::pickRandom(BirdAnimation::Idle->names), true);
  idleDuration = Random::Range(2.0f, 6.0f);
}

void BabyBirdController::BeginWalk() {
  const bool isTall = QivUILib::ScreenAspectRatio() == QivUILib::ARRange::MORE_IPHONE;
  const Area& area = isTall ? walkAreaExtended : walkArea;
  const float margin = minimumWalkDistance;
  const float x = Random::Range(area.xMin + margin, area.xMax - margin) + margin;
  const float y = Random::Range(area.yMin + margin, area.yMax - margin);
  // In local coordinates, as OnFrame compares it with the local position.
  newLocation = {x, y, y};
  FlipForTarget(x);
  PlayAnim(BirdAnimation::Walk, true);
}

void BabyBirdController::OnFrame() {
  // The final landing stops the wandering, even in the middle of a walk.
  if (isFinalBirdLanded) return;
  if (currentState == RescuedBirdState::Idle) {
    idleCounter += Time::Delta();
    if (idleCounter <= idleDuration) return;
    ChangeState(RescuedBirdState::Walk);
    idleCounter = 0;
  } else if (currentState == RescuedBirdState::Walk) {
    constexpr float speed = 0.5f;
    const Vector3 way = newLocation - gameObject->LocalPosition();
    const float step = speed * Time::Delta();
    // Testing before moving keeps the bird from overshooting, and keeps a way of length 0 from the
    // division, as 0 already counts as arrived. At 0.5 units a second, 1.5 units take about 3
    // seconds.
    const bool arrives = way.Length() <= step;
    gameObject->SetLocalPosition(arrives ? newLocation : gameObject->LocalPosition() + way * (step / way.Length()));
    if (arrives) ChangeState(RescuedBirdState::Idle);
  }
}

void BabyBirdController::EndGame() {
  const bool won = GameplayController::Instance()->levelCleared;
  // Queued and not played, so the present animation isn't cut off. The drawn delay keeps the birds
  // from starting in step.
  AddAnim(won ? BirdAnimation::Win : BirdAnimation::Gameover, true, 1, Random::Range(1.0f, 2.0f));
}

// --- when an animation has ended

void BabyBirdController::OnCompleted(const std::string& animation) {
  // The end of an animation that is no longer the last one played must not steer the bird.
  if (animation != lastPlayedAnimation) return;
  if (animation == BirdAnimation::Transition) {
    Thank();
  } else if (animation == BirdAnimation::Happy_Rescued) {
    ChangeState(prevState);
  } else if (animation == BirdAnimation::Fly_Down) {
    PlayAnim(BirdAnimation::Transition, false);
  } else if (animation == BirdAnimation::Landing) {
    ChangeState(isFinalBirdLanded ? RescuedBirdState::GameEnd : PickRest());
  }
}

// Some say so in a bubble, unless the level has asked for something else by now.
void BabyBirdController::Thank() {
  RescuedBirdState next = nextState;
  // Decided by the order of the enum. nextState starts as Release, which is below Landed, so the
  // bird thanks and rests; a stored Continue or GameEnd is above it and is entered directly,
  // without a bubble.
  if (next < currentState) {
    if (QivRandom::getRandomWeightageBool(25)) {
      GameObject* bubble = GameObject::Copy(*speechBubblePrefab, gameObject);
      PlaySound(GameAudioManager::Instance()->sfxRescueBirds.speech, 0.6f);
      bubble->Get<SpeechBubble>()->Show();
    }
    next = isFinalBirdLanded ? RescuedBirdState::GameEnd : PickRest();
  }
  ChangeState(next);
  // None is the lowest state, so a stored wish is carried out once.
  nextState = RescuedBirdState::None;
}
