/*
 * Converts the costume records between their stored form and lists that can be looked up by skin.
 * Describe ties a name to each member, Complete sizes the lists once they are loaded, and OfPlayer
 * assembles the cloud's copy from the manager's live data.
 */
#include "economy/costumes/CostumePackData.h"

#include "economy/costumes/CostumePackManager.h"

void CostumePackData::Describe(Members<CostumePackData>& members) {
  members("C_Duvessa", &CostumePackData::C_Duvessa);
  members("C_Prince", &CostumePackData::C_Prince);
  members("NextRewardTimerDuvessa", &CostumePackData::NextRewardTimerDuvessa);
  members("NextRewardTimerPrince", &CostumePackData::NextRewardTimerPrince);
  members("RewardTimer", &CostumePackData::RewardTimer);
}

// Must run after loading and before a skin is looked up, because the accessors index the lists
// directly. resize keeps the entries already there and adds false or DateTime::Min(), so an added
// skin is unowned and has no wait.
void CostumePackData::Complete() {
  for (auto* owned : {&C_Duvessa, &C_Prince}) owned->resize(CostumeConstants::CostumeCountPerCharacter);
  for (auto* times : {&NextRewardTimerDuvessa, &NextRewardTimerPrince}) {
    times->resize(CostumeConstants::CostumeCountPerCharacter, DateTime::Min());
  }
}

DateTime& CostumePackData::NextReward(Costume costume) {
  return (costume.IsHeroines() ? NextRewardTimerDuvessa : NextRewardTimerPrince)[costume.skin];
}

void PerkData::Describe(Members<PerkData>& members) {
  members("Perk_Duvessa", &PerkData::Perk_Duvessa);
  members("Perk_Prince", &PerkData::Perk_Prince);
}

void PerkData::Complete() {
  for (auto* times : {&Perk_Duvessa, &Perk_Prince}) {
    times->resize(CostumeConstants::CostumeCountPerCharacter, DateTime::Min());
  }
}

void CostumePackServerObject::Describe(Members<CostumePackServerObject>& members) {
  members("C_Duvessa", &CostumePackServerObject::C_Duvessa);
  members("C_Prince", &CostumePackServerObject::C_Prince);
  members("Perk_Duvessa", &CostumePackServerObject::Perk_Duvessa);
  members("Perk_Prince", &CostumePackServerObject::Perk_Prince);
}

CostumePackServerObject CostumePackServerObject::OfPlayer() {
  // These empty optionals make DataRetrievedFromServer return before it changes anything.
  if (!CostumePackManager::HasInstance() || CostumePackManager::Instance()->IsFree()) return {};
  const auto costumes = CostumePackManager::Instance();
  // A copy, so clearing the royalty entry leaves the player's own list as it is.
  auto heroines = costumes->C_Data.C_Duvessa;
  if (costumes->IsRoyaltyCostumeCollected) heroines[CostumePackManager::ROYALTY_SKIN] = false;  // goes with the pass
  return {heroines, costumes->C_Data.C_Prince, costumes->P_Data.Perk_Duvessa, costumes->P_Data.Perk_Prince};
}
