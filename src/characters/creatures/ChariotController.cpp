/*
 * Loads a chariot for the level, sends the bees to it and counts them. InitilizeChariot picks a
 * chariot at random; ActivatePart then passes on each freed bee, and the bee calls
 * ShowRevealEffect when it arrives. Between those two calls currentRevealed runs ahead of
 * revealCount. Reset removes the chariot and sets the counters back to zero.
 */
#include "characters/creatures/ChariotController.h"

#include "characters/creatures/Chariot.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "play/gameplay/GameplayController.h"
#include "ui/lookups/PopUpAssetLoader.h"

// The names go to PopUpAssetLoader as they are, so their uneven spelling matters.
const List<std::string> ChariotController::chariotNames{
    "ChariotGarden",  "Chariot_Autumn",  "Chariot_cellar", "Chariot_Easter",    "Chariot_Halloween",
    "Chariot_Market", "Chariot_Duvessa", "Chariot_Summer", "Chariot_Valentine", "Chariot_Winter"};

COMPONENT(ChariotController, Component) {
  FIELDS(endPoint, chariotDestinationPointAfterWon, completeEffect, revealEffect);
}

void ChariotController::InitilizeChariot(int availableParts) {
  // Has to be set before LoadChariot, which hands it on to the chariot.
  partsToReveal = availableParts;
  LoadChariot(QivRandom::pickRandom(chariotNames));
}

void ChariotController::LoadChariot(const std::string& name) {
  GameObject* chariot =
      GameObject::Copy(*PopUpAssetLoader::GetChariotObject(name), chariotDestinationPointAfterWon.Get());
  ResetPlacement(*chariot);
  chariot->SetLocalScale(0.3f);
  chariot->SetActive(true);
  activeChariot = chariot->Get<Chariot>();
  activeChariot->Initilize(endPoint, partsToReveal);
}

void ChariotController::ActivatePart(Vector3 beeSpawnPosition) {
  if (activeChariot && currentRevealed <= partsToReveal) {
    activeChariot->ActivatePart(currentRevealed, beeSpawnPosition);
  }
  // Its value before this step is the index of the part. It rises even while no chariot is active.
  currentRevealed++;
}

void ChariotController::ShowRevealEffect(Vector3 position) {
  revealCount++;
  GameObject::Copy(*revealEffect, position, {})->SetActive(true);
  if (!activeChariot) return;
  activeChariot->PlayRevealAnimation();
  // Tested for equality, so the finish plays once. If 4 are required, the fourth arrival passes,
  // and its win clip follows right after the reveal clip started above.
  if (revealCount != GameplayController::Instance()->requiredSquirrel) return;
  ShowCompleteEffect();
  activeChariot->PlayWinAnimation();
}

void ChariotController::ShowCompleteEffect() {
  completeEffect->SetPosition(endPoint->Position());
  completeEffect->SetActive(true);
}

void ChariotController::Loss() {
  if (activeChariot) activeChariot->PlayLossAnimation();
}

void ChariotController::Continue() {
  if (activeChariot) activeChariot->PlayContinueAnimation();
}

void ChariotController::TakeOutChariot() {
  if (activeChariot) activeChariot->TakeOutChariot();
}

void ChariotController::SetChartiotForContinuePopup(const Ref<SkeletonView>& picture) const {
  if (!activeChariot || !picture) return;
  // The data is exchanged first, so that Initialize builds the picture from the level's chariot.
  picture->data = activeChariot->GetDataAsset();
  picture->Initialize(true);
  for (const std::string& slot : Chariot::AllSlots()) Chariot::Uncover(*picture, slot);
}

void ChariotController::Reset() {
  if (activeChariot) activeChariot->gameObject->Destroy();
  activeChariot = nullptr;
  QivExtensions::SafeSetActive(completeEffect, false);
  // This one is a template: ShowRevealEffect switches on copies of it.
  QivExtensions::SafeSetActive(revealEffect, false);
  partsToReveal = currentRevealed = revealCount = 0;
}
