/*
 * Passes the news of a level on to events, passes and offers. Tell walks one table from top to
 * bottom and calls each row whose moment equals that of the news, handing over the whole record. A
 * feature joins in with a row, and whoever sends the news need not know it.
 */
#include "events/timed/LevelNews.h"

#include "competition/race/MultiplayerRaceManager.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "engine/base/Log.h"
#include "events/bonanza/BonanzaHooks.h"
#include "events/crownrush/CrownRushHooks.h"
#include "events/harvest/HarvestHooks.h"
#include "events/keyrush/KeyRushHooks.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/workshop/WorkshopHooks.h"
#include "passes/PassHooks.h"
#include "rewards/challenge/ChallengeEventManager.h"

namespace {

// A plain function pointer, so a row can name a static function but no object.
struct LevelListener {
  LevelNews::Moment moment;
  void (*hear)(const LevelNews& news);
};

// No row relies on another one.
// clang-format off
const LevelListener levelListeners[] = {
    {LevelNews::SetUp, KeyRushHooks::DropKeys},
    {LevelNews::SetUp, BonanzaHooks::DropCoins},
    {LevelNews::SetUp, WorkshopHooks::ForgetLastSnowballs},
    {LevelNews::SetUp, HarvestHooks::ForgetLastWater},
    {LevelNews::Cleared, PassHooks::OnLevelCleared},
    {LevelNews::Kept, CatchTheThiefController::HearOfWin},
    {LevelNews::NewestWon, CrownRushHooks::CheckCrownRush},
    {LevelNews::NewestWon, PassHooks::OnNewestLevelWon},
    {LevelNews::NewestWon, MultiplayerRaceManager::HearOfWin},
    {LevelNews::NewestWon, BonanzaHooks::KeepCoins},
    {LevelNews::NewestWon, WorkshopHooks::CollectSnowballs},
    {LevelNews::NewestWon, HarvestHooks::WaterFlowers},
    {LevelNews::NewestWon, ChallengeEventManager::UpdateNotificationChallengeData},
    {LevelNews::Won, KeyRushHooks::KeepKeys},
    {LevelNews::Won, QivasTournamentManager::PostToTourney},
    {LevelNews::Lost, CrownRushHooks::CheckCrownRush},
};
// clang-format on

}  // namespace

// An event that fails costs the player neither the level nor the other events.
void LevelNews::Tell() const {
  for (const LevelListener& listener : levelListeners) {
    // A record has one moment, so CheckCrownRush, which stands under NewestWon and Lost, is called
    // once by a single Tell.
    if (listener.moment != moment) continue;
    // The try sits inside the loop, so after a throw the next row still gets its turn. This holds
    // for errors derived from std::exception, which listeners must keep to.
    try {
      listener.hear(*this);
    } catch (const std::exception& error) {
      Log::Exception(error, "an event that hears of a level");
    }
  }
}
