#pragma once

struct LevelNews;

// Where passes and offers meet the rest of the game.
namespace PassHooks {

// At an arrival on the map; true when something shows.
bool ShowSubscriptionPopUp();
bool ShowAdventureSupplies();
bool StartSeason();
bool ShowRoyalPack();
bool ShowThreeInOnePopup();
bool FinishSeason();

void OnLevelCleared(const LevelNews& news);
void OnNewestLevelWon(const LevelNews& news);

}  // namespace PassHooks
