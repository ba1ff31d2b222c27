#pragma once

#include <deque>

#include "core/QivSingleton.h"
#include "economy/BoostType.h"
#include "engine/base/Easing.h"

class Bubble;
class PowerUIUpdater;
class SpriteRenderer;
class Trail;

// The small copy of a popped bubble that flies to a lantern.
class LanternEffect : public Component {
 public:
  static void Describe(Members<LanternEffect>& members);

  Ref<SpriteRenderer> bubbleSprite;
  Ref<Trail> trailRenderer;
};

// The lanterns of a level, one for each boost. Popped bubbles fill the one whose boost the level has chosen; a full one
// gives a free use. Each play begins with empty lanterns.
class LanternHandler : public QivSingletonScene<LanternHandler> {
 public:
  static void Describe(Members<LanternHandler>& members);

  static constexpr int MAX_PFX = 15;

  static inline Static<Event<>> onPowerEarned;
  static inline Static<Event<>> onFillAmountChange;

  List<Ref<PowerUIUpdater>> powerUIUpdaters;
  int currentActivatedPowerIndex = -1;  // of the lantern that is being filled
  Ref<GameObject> effectBubble;
  List<Color> bubbleColor;  // of the trails, by colour
  Ref<GameObject> lanternTutorial, lanternTutorialHand;
  bool isLanternActivated = false;
  bool lanternTutorialShown = false;

  // With each play of a level, when its board stands.
  void Init();
  // How many pops fill half a lantern; at 0 a single one fills it whole.
  int GetFillRate() const;
  static void ChooseNextPower();

  void SetPowerIndex();
  int GetPowerUpIndex(BoostType boostType) const;
  Ref<PowerUIUpdater> CurrentActivePower() const;
  // How much a pop counts doesn't depend on the value.
  void UpdatePower(float value, Ref<Bubble> bubble);
  // Whether a level is played in which this boost's lantern is the chosen one.
  bool IsFilling(BoostType boostType) const;
  // Whether a video is offered for the rest of this boost's lantern: to players without such a boost, from half on.
  bool CanFillForVideo(BoostType boostType) const;
  // Fills the chosen lantern at once.
  void FillPower();
  void OnPowerEarned() { onPowerEarned->Raise(); }

  bool IsPowerUpEarned(BoostType boostType) const;
  void SetPowewrUpUsed(BoostType boostType);
  BoostType GetNotEarnedPowerUp() const;

  // Nothing in the game calls this yet.
  bool IsLanternAcivate() const { return isLanternActivated; }

 private:
  Task<> SeedEffectsCoroutine();
  Ref<GameObject> GetEffectBubble();
  void ReleaseEffectBubble(const Ref<GameObject>& effect);
  void UpdatePowerWithEffect(const Bubble& bubble, const Ref<PowerUIUpdater>& destination, Action<> onComplete);
  static float FlyMe(const Ref<GameObject>& effect, Vector3 destination, float flyTime, float delay, Vector3 bend,
                     Easing easing, Action<> onComplete);
  void ShowTutorial();
  void ReportFailedFillRate() const;
  Ref<PowerUIUpdater> Find(BoostType boostType) const;

  float _fillRate = 1;
  std::deque<Ref<GameObject>> effectBubbleQueue;  // those that don't fly
};
