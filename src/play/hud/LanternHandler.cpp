/*
 * Fills one lantern per play from popped bubbles and shows each counted pop as a flying spark.
 * Init clears the last play, works out the fill rate and starts to build the pool of sparks;
 * SetPowerIndex then takes over the boost that the level has chosen. UpdatePower sends a spark to
 * that lantern, and its landing adds the fill and raises onFillAmountChange. Sparks move between
 * effectBubbleQueue and the air through GetEffectBubble and ReleaseEffectBubble, and each must be
 * in just one of the two.
 */
#include "play/hud/LanternHandler.h"

#include <cmath>

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "board/IBubbleBoard.h"
#include "board/MapData.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Trail.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "monetization/ads/AdvManager.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/PowerUIUpdater.h"

COMPONENT(LanternEffect, Component) { FIELDS(bubbleSprite, trailRenderer); }

COMPONENT(LanternHandler, Component) { FIELDS(powerUIUpdaters, effectBubble, lanternTutorial, lanternTutorialHand); }

namespace {

constexpr int tutorialLevel = 8;
constexpr float effectScale = 0.25f, flightTime = 0.8f;

Ref<GameplayController> Level() { return GameplayController::Instance(); }

// Later levels ask for more pops for each bubble that they hold.
float PopsPerBubble(int level) {
  // Each band ends before its number: level 199 takes 0.2, level 200 takes 0.25, and from 2000 on
  // the value below the loop holds.
  constexpr std::pair<int, float> bands[] = {{200, 0.2f}, {500, 0.25f}, {1000, 0.33f}, {2000, 0.45f}};
  for (const auto& [end, share] : bands) {
    if (level < end) return share;
  }
  return 0.65f;
}

// At the newest level they ask for fewer with each try.
float ShareOfTry(int level) {
  if (level != UnlockManager::MaxLevelUnlocked()) return 1;
  const int plays = LevelUpMonitor::Instance()->GetPlayCount(level);
  // Play counts 0 and 1 ask for the full number, 2 to 5 for half, 6 to 10 for a third and from 11
  // on for a quarter.
  return plays < 2 ? 1 : plays < 6 ? 0.5f : plays < 11 ? 0.33f : 0.25f;
}

}  // namespace

// ---- Each play ----

void LanternHandler::Init() {
  // Stops a seeding that still runs from the last play, or two of them would fill the pool side by
  // side.
  StopTasks();
  for (GameObject* effect : gameObject->Children()) {
    // Only sparks in flight are active. Those at rest are in the queue already and would get into
    // it twice.
    if (effect->IsActive()) ReleaseEffectBubble(effect);
  }
  bubbleColor = Level()->shootingTrailColors;
  isLanternActivated = QivFireConfig::Enable_LANTERN();
  // Until SetPowerIndex is called no lantern is chosen, and pops count for nothing.
  currentActivatedPowerIndex = -1;
  for (const auto& lantern : powerUIUpdaters) {
    lantern->gameObject->SetActive(isLanternActivated && UnlockManager::Instance()->IsUnlocked(lantern->boostType));
    lantern->SetDefaults();
  }
  lanternTutorialShown = false;
  lanternTutorial->SetActive(false);
  if (!isLanternActivated) return;
  // Needs the board of this play, because the rate depends on its number of bubbles.
  _fillRate = static_cast<float>(GetFillRate());
  ChooseNextPower();
  StartTask(SeedEffectsCoroutine());
}

void LanternHandler::ChooseNextPower() {
  Level()->ResetIteratedCounter();
  Level()->SetLevelWinLossFactor();
}

// Fills the pool up without a jolt.
Task<> LanternHandler::SeedEffectsCoroutine() {
  // Counting the children lets a new play go on where a stopped seeding left off, and a full pool
  // is left as it is. Nothing but sparks may hang below this object, since Init and this count
  // take every child for one.
  while (gameObject->ChildCount() < MAX_PFX) {
    const Ref<GameObject> effect = GameObject::Copy(*effectBubble);
    effect->SetActive(false);
    effect->SetParent(gameObject);
    effectBubbleQueue.push_back(effect);
    co_await NextFrame();
  }
}

int LanternHandler::GetFillRate() const {
  try {
    const auto bubbles = static_cast<float>(Level()->_bubbleBoard->getMapData()->BubbleData.Count());
    // At level 300, if it is the newest, with 80 bubbles and a play count of 3, this is 0.5 *
    // (0.25 * 80) = 10 pops. A pop then adds 0.05, so 10 of them fill half a lantern.
    const float pops = ShareOfTry(GlobalData::Level) * (PopsPerBubble(GlobalData::Level) * bubbles);
    // Halves go to the even number in the usual rounding mode: 2.5 becomes 2. Tiny boards can
    // reach 0.
    return static_cast<int>(std::nearbyint(pops));
  } catch (const std::exception&) {
    ReportFailedFillRate();
    // With a rate of 1 each pop adds half a lantern, so the play goes on with lanterns that fill
    // fast.
    return 1;
  }
}

// ---- Filling ----

void LanternHandler::SetPowerIndex() { currentActivatedPowerIndex = GetPowerUpIndex(Level()->boostTypeToAward); }

// Gives -1 for a boost without a lantern, which CurrentActivePower and Find turn into null.
int LanternHandler::GetPowerUpIndex(BoostType boostType) const {
  const auto isForBoost = [&](const auto& lantern) { return lantern->boostType == boostType; };
  const auto found = std::find_if(powerUIUpdaters.begin(), powerUIUpdaters.end(), isForBoost);
  return found == powerUIUpdaters.end() ? -1 : static_cast<int>(found - powerUIUpdaters.begin());
}

Ref<PowerUIUpdater> LanternHandler::CurrentActivePower() const {
  const bool isChosen = currentActivatedPowerIndex >= 0 && currentActivatedPowerIndex < powerUIUpdaters.Count();
  return isChosen ? powerUIUpdaters[static_cast<size_t>(currentActivatedPowerIndex)] : nullptr;
}

void LanternHandler::UpdatePower(float, Ref<Bubble> bubble) {
  const Ref<PowerUIUpdater> lantern = CurrentActivePower();
  if (!isLanternActivated || !lantern) return;
  // Comes after the null check, since it reads the place of the chosen lantern, and before the
  // next one, so a full lantern can still be explained.
  ShowTutorial();
  if (lantern->isPowerupEarned) return;
  // The spark keeps the lantern it was sent to, even if another is chosen during its flight.
  // Sparks already in the air when the lantern gets full still call Add on landing.
  UpdatePowerWithEffect(*bubble, lantern, [this, lantern] {
    // A rate of 10 gives 0.05. A rate of 0 gives infinity in float arithmetic, not an error, so
    // Add has to cope with amounts above 1.
    lantern->Add(1 / _fillRate * 100 / 200);
    onFillAmountChange->Raise();
  });
}

void LanternHandler::ShowTutorial() {
  if (GlobalData::Level != tutorialLevel || LoveTaleHandler::IsLoveTaleEventInProgress()) return;
  // Stands after the level and event checks, so that a pop during the event doesn't use up the one
  // showing of this play.
  if (std::exchange(lanternTutorialShown, true)) return;
  lanternTutorial->SetActive(true);
  lanternTutorialHand->SetPosition(CurrentActivePower()->gameObject->Position());
}

bool LanternHandler::IsFilling(BoostType boostType) const {
  const auto lantern = CurrentActivePower();
  const bool isPlaying = gameObject->IsActiveInTree() && Level()->IsGameActive();
  return isPlaying && isLanternActivated && lantern && lantern->boostType == boostType && !lantern->isPowerupEarned;
}

bool LanternHandler::CanFillForVideo(BoostType boostType) const {
  // Also makes sure that there is a chosen lantern, which the lines below use without a check.
  if (!IsFilling(boostType)) return false;
  const auto lantern = CurrentActivePower();
  const bool isHalfFull = lantern->FillAmount() >= 0.5f && lantern->_finalValue < 1;
  return isHalfFull && BoostManager::Instance()->GetBoostCount(boostType) <= 0 &&
         AdvManager::Instance()->HasRewardedVideo();
}

void LanternHandler::FillPower() {
  if (!isLanternActivated) return QivLog::Info("Functionality Disabled From Server");
  // SetPowerIndex stores either -1 or a place in the list, so past this check there is a lantern.
  if (currentActivatedPowerIndex < 0) return QivLog::Info("Index negative");
  CurrentActivePower()->FillPower();
}

// ---- Sparks ----

// A pop counts only when its spark has landed, and there are no more sparks at a time than the pool holds.
void LanternHandler::UpdatePowerWithEffect(const Bubble& bubble, const Ref<PowerUIUpdater>& destination,
                                           Action<> onComplete) {
  const auto picture = bubble.ShowingPart ? bubble.ShowingPart->GetBelow<SpriteRenderer>() : nullptr;
  // Special bubbles and those without a picture send no spark and so don't fill anything.
  if (bubble.isSpecial || !picture) return;
  const Ref<GameObject> effect = GetEffectBubble();
  // Also happens in the first frames of a play, while the pool is still being seeded.
  if (!effect) return;
  const auto parts = effect->Get<LanternEffect>();
  effect->SetPosition(bubble.gameObject->Position());
  effect->SetLocalScale(effectScale);
  parts->bubbleSprite->sprite = picture->sprite;
  // After the move, or the trail would be drawn from where the spark last landed.
  parts->trailRenderer->Clear();
  if (BubbleIds::IsColor(bubble.ID)) {
    // Colour ids count from 1 and the list from 0: id 3 takes bubbleColor[2].
    parts->trailRenderer->OwnMaterial().SetColor("_TintColor", bubbleColor[static_cast<size_t>(bubble.ID - 1)]);
  }

  // Either no bend or one of 2 to 4 units to the left, so that sparks popped together don't all
  // take the same path.
  const Vector3 bend = QivRandom::pickRandom(Vector3(), Vector3{-1, 0, 0}) * Random::Range(2.0f, 4.0f);
  // Everything is captured by value, because the flight lasts longer than this call.
  const auto land = [this, effect, destination, onComplete] {
    ReleaseEffectBubble(effect);
    onComplete();
    destination->Pulse();
  };
  FlyMe(effect, destination->gameObject->Position(), flightTime, Random::Range(0.01f, 0.2f), bend, Easing::Linear,
        land);
}

// Returns the seconds until the landing: with the values used here, between 0.81 and 1.
float LanternHandler::FlyMe(const Ref<GameObject>& effect, Vector3 destination, float flyTime, float delay,
                            Vector3 bend, Easing easing, Action<> onComplete) {
  Tween::MoveAlong(effect.Get(), destination + bend, destination, destination, flyTime)
      .Delay(delay)
      .Ease(easing)
      .OnComplete(std::move(onComplete));
  return flyTime + delay;
}

// Takes the spark that has rested longest, as released ones go to the back. The caller owns it
// until it is released, and gets null when all are flying.
Ref<GameObject> LanternHandler::GetEffectBubble() {
  if (effectBubbleQueue.empty()) return nullptr;
  const Ref<GameObject> effect = effectBubbleQueue.front();
  effectBubbleQueue.pop_front();
  effect->SetActive(true);
  return effect;
}

void LanternHandler::ReleaseEffectBubble(const Ref<GameObject>& effect) {
  // Cancelled before it is queued, so that no old flight moves a spark that is at rest or taken
  // anew.
  Tween::Cancel(effect.Get());
  effect->SetActive(false);
  effectBubbleQueue.push_back(effect);
}

// ---- Earned powers ----

Ref<PowerUIUpdater> LanternHandler::Find(BoostType boostType) const {
  const int index = GetPowerUpIndex(boostType);
  return index < 0 ? nullptr : powerUIUpdaters[static_cast<size_t>(index)];
}

bool LanternHandler::IsPowerUpEarned(BoostType boostType) const {
  const auto lantern = Find(boostType);
  return lantern && lantern->isPowerupEarned;
}

void LanternHandler::SetPowewrUpUsed(BoostType boostType) {
  const auto lantern = Find(boostType);
  // A boost without a lantern is ignored and isn't reported as used either.
  if (!lantern) return;
  lantern->OnPowerUpUsed();
  QivFirebaseAnalytics::SendLanternUsed(boostType);
}

// Goes by the order of the list and not by the chosen lantern: the first unlocked one that isn't
// earned wins. None means that each unlocked lantern is earned.
BoostType LanternHandler::GetNotEarnedPowerUp() const {
  for (const auto& lantern : powerUIUpdaters) {
    if (!lantern->isPowerupEarned && UnlockManager::Instance()->IsUnlocked(lantern->boostType))
      return lantern->boostType;
  }
  return BoostType::None;
}

void LanternHandler::ReportFailedFillRate() const {
  // Each value is passed as a lambda, so that it is read inside GetSafeValue and not while the
  // text is put together: any of them may be what made GetFillRate fail.
  const auto safe = [](auto getter) { return QivExtensions::GetSafeValue(getter); };
  const auto board = [] { return Level()->_bubbleBoard; };
  QivFirebaseCrashlytics::SendErrorReport(
      "lanternhandler.getfillrate",
      " this == null: " + safe([this] { return IsMissing(); }) +
          ", this.gameObject == null : " + safe([this] { return gameObject == nullptr; }) +
          ", 1 : " + safe([] { return GameplayController::HasInstance(); }) +
          ", 2 : " + safe([board] { return !board(); }) + ", 3 : " + safe([board] { return !board()->getMapData(); }) +
          ", 4 : " + safe([board] { return board()->getMapData()->BubbleData.Count(); }) + ", 5 : " +
          safe([] { return int(GlobalData::Level); }) + ", 6 : " + safe([] { return UnlockManager::HasInstance(); }) +
          ", 7 : " + safe([] { return UnlockManager::Instance()->MaxLevelUnlocked(); }) +
          ", 8 : " + safe([] { return LevelUpMonitor::HasInstance(); }) +
          ", 9 : " + safe([] { return LevelUpMonitor::Instance()->GetPlayCount(GlobalData::Level); }));
}
