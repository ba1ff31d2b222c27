/*
 * Keeps a table of screen components still to be met, and crosses off those that are found in the
 * scenes. Look matches the class name of a found component with the table's keys and moves the
 * entry out, so a feature is reported once however long its screen stays. What remains in the
 * table is the other half of the result: the journey in main.cpp prints it at the end and fails if
 * anything is left.
 */
#pragma once

#include <map>
#include <string>

#include "engine/world/Scenes.h"

// All that some weeks of play must show a player, each known by the component of its screen.
class Features {
 public:
  // The names of those that show for the first time.
  List<std::string> Look() {
    List<std::string> met;
    for (const Ref<Component>& shown : Scenes::FindAll<Component>()) {
      const Component& component = *shown;
      // Asking through the reference gives the object's own class, such as ShopUI, and not
      // Component, provided that Component is polymorphic. No key would match otherwise.
      const engine::TypeInfo* type = engine::TypeInfo::Find(typeid(component));
      // A type that isn't registered gives an empty node, and so does a name already taken out.
      // The extracted node owns its strings, so the description can still be read after the entry
      // has left the map.
      if (const auto feature = type ? unmet.extract(type->name) : Unmet::node_type()) met.push_back(feature.mapped());
    }
    return met;
  }

  using Unmet = std::map<std::string, std::string>;
  // The keys must equal the registered type names letter by letter. A key that matches no type
  // stays here to the end and counts as never met.
  Unmet unmet = {
      {"LocalGiftUI", "the free gift"},
      {"SpinWheelUI", "the daily wheel"},
      {"PaidSpinWheelUI", "the jackpot wheel"},
      {"RewardVideoRoulette", "the roulette"},
      {"QivQuestUI", "the quests"},
      {"VeteranUIHandler", "a veteran's crown"},
      {"DailyLoginRewardsPopUp", "the calendar"},
      {"GoldPiggyBankUI", "the piggy bank"},
      {"VideoQuestUI", "the video quest"},
      {"BuildTheMapRewardScreen", "the chest for a world's buildings"},
      {"WinScreenHalfCircleMeter", "the win screen's half-circle meter"},
      {"WinScreenStraightCurveMeter", "the win screen's curved meter"},
      {"WinScreenStraightMeter", "the win screen's upright meter"},
      {"WinScreenStraightMeter2", "the win screen's lying meter"},
      {"CrossPromoUI", "the other games"},
      {"ShopUI", "the shop"},
      {"CostumeSelectionUI", "the costumes"},
      {"CrownRushView", "the crown rush"},
      {"KeyProgressionUI", "the key rush"},
      {"WagerEventPopup", "the wager"},
      {"LoveTaleInfo", "the love tale"},
      {"SantaWorkshopUI", "the workshop"},
      {"CoinBonanzaPopUp", "the coin bonanza"},
      {"FlowerHarvestMainPopup", "the flower harvest"},
      {"RoyaltyPassUI", "the royalty pass"},
      {"TP_TiersPopUp", "the season pass"},
      {"RoyalPackPopup", "the royal packs"},
      {"WelcomePackPopup", "the three-in-one offer"},
      {"AdventureSuppliesPopup", "the adventure supplies"},
      {"ClanPickerUI", "the clans"},
      {"ChatUI", "a clan's chat"},
      {"CatchTheMinionPopupUI", "the thief"},
      {"ET_UI", "the endless treasure"},
      {"CupidIslandStartPopup", "the island"},
      {"MR_BeginPopUp", "the race"},
      {"MR_Leaderboard", "the race's standings"},
      {"MR_EndPopUp", "the race's end"},
      {"TourneyWelcomPopupView", "the tournament"},
      {"TourneyItemView", "the tournament's table"},
      {"TourneyRewardPopupView", "the tournament's prize"},
  };
};
