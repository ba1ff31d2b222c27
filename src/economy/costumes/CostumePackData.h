#pragma once

#include "economy/costumes/CostumeConstants.h"
#include "engine/culture/DateTime.h"

// The records of the costumes. Each list has an entry a skin, and times are UTC of the trusted clock.

struct CostumePackData {
  static void Describe(Members<CostumePackData>& members);

  List<bool> C_Duvessa, C_Prince;                                // owned
  List<DateTime> NextRewardTimerDuvessa, NextRewardTimerPrince;  // from then on the perk pays again
  DateTime RewardTimer = DateTime::Min();                        // the end of the timed perk that runs

  // Gives lists that are too short or too long their 15 entries.
  void Complete();
  bool Owns(Costume costume) const { return (costume.IsHeroines() ? C_Duvessa : C_Prince)[costume.skin]; }
  void SetRewardedCostume(Costume costume) { (costume.IsHeroines() ? C_Duvessa : C_Prince)[costume.skin] = true; }
  DateTime& NextReward(Costume costume);
};

struct PerkData {
  static void Describe(Members<PerkData>& members);

  List<DateTime> Perk_Duvessa, Perk_Prince;  // when the perk was paid last

  void Complete();
  DateTime& Claimed(Costume costume) { return (costume.IsHeroines() ? Perk_Duvessa : Perk_Prince)[costume.skin]; }
  void SetClaimCostumeStatus(Costume costume, DateTime now) { Claimed(costume) = now; }
};

// What the cloud keeps of them.
struct CostumePackServerObject {
  static void Describe(Members<CostumePackServerObject>& members);
  // Empty for a player who owns no costume.
  static CostumePackServerObject OfPlayer();

  std::optional<List<bool>> C_Duvessa, C_Prince;
  std::optional<List<DateTime>> Perk_Duvessa, Perk_Prince;
};
