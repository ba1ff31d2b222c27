/*
 * Shows the flower shop and keeps it in step with FlowerHarvestManager. While enabled, it listens
 * for the manager's ticks, which renew the countdown and the amounts, and for the end of the
 * event, which closes it. The flowers are worked out once per opening from the coins lost. If the
 * tutorial is due, ShowTutorial() goes through its steps first, and the watering waits until the
 * last one.
 */
#include "events/harvest/FlowerHarvestMainPopup.h"

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/timed/Countdown.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/QIVprogressBar.h"
#include "ui/texts/QivText.h"

COMPONENT(FlowerHarvestFlower, Component) { FIELDS(deadSprite); }

COMPONENT(FlowerHarvestMainPopup, Component) {
  FIELDS(flowers, centerFlower, progressBarCoin, progressBarWater, coinCountText, timerText, wateringAnimation,
         duvessaSkeletonAnimation, tutorials);
  OPERATIONS(ShowTutorial, OnClickClose, OnClickInfo);
}

void FlowerHarvestFlower::Look(bool dead) {
  // The living sprite is kept before the first change. Taken again on a withered flower, it would
  // be the dead one.
  if (!imageComp) {
    imageComp = gameObject->Get<Image>();
    aliveSprite = imageComp->sprite;
  }
  IsDead = dead;
  imageComp->sprite = dead ? deadSprite : aliveSprite;
}

void FlowerHarvestMainPopup::OnCreated() { tweener = gameObject->Get<PlaneTweener>(); }

void FlowerHarvestMainPopup::OnStarted() {
  if (SpineLoader::HasInstance()) {
    duvessaSkeletonAnimation->data = SpineLoader::Instance()->GetSkeletonData(CharacterTheme::PlrCharacter_1);
  }
  duvessaSkeletonAnimation->startSkin = "Dress-01";
  duvessaSkeletonAnimation->Initialize(true);
  if (FlowerHarvestManager::Instance()->IsTutorialDue()) StartTutorial();
}

void FlowerHarvestMainPopup::OnEnabled() {
  const auto harvest = FlowerHarvestManager::Instance();
  // The popup can be enabled again after a close, and a flag left set would block Close() and
  // OnClickInfo().
  closing = false;
  ShowAmounts();
  SetFlowers();
  // During the lesson, the last step of ShowTutorial() starts the watering instead.
  if (!harvest->IsTutorialDue()) StartTask(WaterFlowers());
  FlowerHarvestManager::OnTimeUpdate->AddOnce(this, &FlowerHarvestMainPopup::OnTimerUpdate);
  FlowerHarvestManager::OnEventEnded->AddOnce(this, &FlowerHarvestMainPopup::OnEventEnded);
  // Fills in the time now, because the next tick only comes when the second changes.
  OnTimerUpdate(harvest->LastTick);
}

void FlowerHarvestMainPopup::OnDisabled() {
  FlowerHarvestManager::OnTimeUpdate->Remove(this, &FlowerHarvestMainPopup::OnTimerUpdate);
  FlowerHarvestManager::OnEventEnded->Remove(this, &FlowerHarvestMainPopup::OnEventEnded);
}

void FlowerHarvestMainPopup::ShowAmounts() {
  const auto harvest = FlowerHarvestManager::Instance();
  progressBarCoin->SetCurValue(harvest->CoinsAvailable() / FlowerHarvestManager::MaxCoins);
  progressBarWater->SetCurValue(harvest->WaterAvailable() / FlowerHarvestManager::MaxWater);
  coinCountText->Set(std::to_string(harvest->WholeCoins()));
}

void FlowerHarvestMainPopup::OnTimerUpdate(TimeSpan left) {
  if (!FlowerHarvestManager::Instance()->IsEventLive()) return;
  Countdown::Show(timerText, left);
  ShowAmounts();
}

// A withered flower never recovers.
void FlowerHarvestMainPopup::SetFlowers() {
  const float worth = FlowerHarvestManager::MaxCoins / static_cast<float>(flowers.Count());
  const float lost = FlowerHarvestManager::MaxCoins - FlowerHarvestManager::Instance()->CoinsAvailable();
  // Only a fully lost share withers a flower. If MaxCoins were 1000 with 5 flowers, each would
  // stand for 200, and 450 lost coins would wither floor(2.25) = 2 of them.
  const int withered = static_cast<int>(std::floor(lost / worth));
  flowersAlive.clear();
  for (int i = 0; i < flowers.Count(); i++) {
    if (i < withered) {
      flowers[i]->SetDead();
    } else {
      flowersAlive.push_back(flowers[i]);
    }
  }
}

// After the lesson it waits until the player has read the rules.
Task<> FlowerHarvestMainPopup::WaterFlowers() {
  const auto harvest = FlowerHarvestManager::Instance();
  // With no living flower or an empty can there is nothing to pour.
  if (flowersAlive.empty() || harvest->WaterAvailable() == 0) co_return;
  if (harvest->IsTutorialDue()) {
    co_await Seconds(1);
    while (harvest->GetInfoPopup() && harvest->GetInfoPopup()->IsActive()) co_await NextFrame();
  }
  co_await Seconds(0.5);
  wateringAnimation->SetTrigger("water");
}

void FlowerHarvestMainPopup::ShowTutorial(int step) {
  enum { Can, Water, Withered, Recovered, Reward, Over };
  if (step < Can || step > Over) return;
  for (int i = 0; i < tutorials.Count(); i++) tutorials[i]->SetActive(i == step);
  // The water bar stays hidden in the first step and is back from the second on.
  progressBarWater->gameObject->SetActive(step != Can);
  if (step == Withered) centerFlower->SetDead();
  if (step == Recovered) centerFlower->SetAlive();
  if (step != Over) return;
  FlowerHarvestManager::Instance()->ShowInfoPopup();
  StartTask(WaterFlowers());
  // Comes last because WaterFlowers() asks whether the tutorial is due. With the flag already
  // cleared it would not wait for the info popup.
  FlowerHarvestManager::Instance()->TutorialShown();
}

void FlowerHarvestMainPopup::Close() {
  // The button and the end of the event can both ask for this, and only the first request reaches
  // the tweener.
  if (!std::exchange(closing, true)) tweener->Close();
}

void FlowerHarvestMainPopup::OnClickInfo() {
  if (!closing) FlowerHarvestManager::Instance()->ShowInfoPopup();
}
