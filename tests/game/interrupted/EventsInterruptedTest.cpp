/*
 * Describes moments of the wager and the love tale at which a reward or a victory is due, as cases
 * for INTERRUPT. In each case, prepare sets up the player, open leads up to the moment and play
 * carries it through to its end. The record puts the saved progress into a short text, and gain,
 * where given, names what the player receives. Helpers bring a run into the wanted state by
 * changing the event's data directly instead of playing many levels.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/culture/Culture.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "play/gameplay/GameplayController.h"

namespace {

// ---- The wager ----

WagerEventData& WagerRun() { return *WagerEventManager::Instance()->EventData; }

// 3 October 2026 is a Saturday. The piggy bank has to exist because the half stake is paid into
// it.
void BeginWeekend(Player& game) {
  game.LetGreet("wager");
  game.SetDate(DateTime(2026, 10, 3, 10, 0, 0));
  GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
}

// The player comes back to a run that has gone like this.
void OpenWager(Player& game, const std::function<void(WagerEventData&)>& change) {
  // Playing once begins a run, so there is data to change. The popup is closed meanwhile and
  // opened again after the change is saved, so it shows the new state.
  game.TapWhenShown("WagerEventPopup/Panel/Play/Button");
  game.Run(1);
  game.TapWhenShown("WagerEventPopup/Panel/Close");
  game.CloseGreetings();
  change(WagerRun());
  WagerEventManager::Instance()->SaveData();
  game.TapWhenShown("Wager");
}

INTERRUPT(Wager,
          {.name = "Prize",
           .level = 40,
           .prepare = BeginWeekend,
           .open =
               [](Player& game) {
                 // One past the last level makes the run count as won, with the prize still to be
                 // collected.
                 OpenWager(game, [](WagerEventData& run) { run.CurrentLevel = run.MaxLevel + 1; });
                 game.TapWhenShown("WagerEventPopup/Panel/Collect");
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap("WagerEventPopup/Prize/Panel/Collect");
                 // Ends when a new stake can be paid, which shows that the old run is closed.
                 game.RunUntil([&] { return game.CanTap("WagerEventPopup/Panel/Pay"); });
               },
           .gain = "coins +600",
           .record = [] { return WagerRun().IsWon() ? "won" : "collected"; }},
          {.name = "HalfStake",
           .level = 40,
           .prepare = BeginWeekend,
           .open =
               [](Player& game) {
                 // One attempt is used up and the coins are due. They are given without a tap, so
                 // play only waits until a new stake can be paid.
                 OpenWager(game, [](WagerEventData& run) { run.Attempts = 1, run.PiggyCoinAvailable = true; });
               },
           .play = [](Player& game) { game.RunUntil([&] { return game.CanTap("WagerEventPopup/Panel/Pay"); }); },
           .gain = "piggy bank +150",
           .record = [] { return WagerRun().PiggyCoinAvailable ? "due" : "given"; }});

// ---- The love tale ----

Ref<LoveTaleHandler> Tale() { return LoveTaleHandler::Instance(); }

void EnterTale(Player& game, int clearedLevels) {
  game.RunUntil([&] { return game.CanTap("LoveTaleInfo/Panel/Go"); });
  // Changed while the info popup still waits for its button, so the tale's map opens with these
  // levels already cleared. With 3 the box is due, with 0 the tale is at its start.
  Tale()->loveTaleEventData->IsMapVisted = true;
  for (int level = 0; level < clearedLevels; level++) Tale()->MarkLevelComplete();
  game.TapWhenShown("LoveTaleInfo/Panel/Go");
  game.WaitForCurtain();
}

INTERRUPT(LoveTale,
          {.name = "Box",
           .level = 60,
           .prepare = [](Player& game) { game.LetGreet("love tale"); },
           .open = [](Player& game) { EnterTale(game, 3); },
           .play =
               [](Player& game) {
                 game.RunUntil([] { return Tale()->giftigInProgress; });
                 // The first wait sees the gift begin, this one sees it end. Alone, this one would
                 // be met before the gift had started.
                 game.RunUntil([] { return !Tale()->giftigInProgress; });
                 EXPECT_TRUE(LoveTaleHandler::IsLoveTaleEventInProgress()) << "the back key came through";
               },
           .gain = "Bomb +2",
           .record = [] { return std::to_string(Tale()->GetRewardStages()[0]); }},
          {.name = "Level",
           .level = 60,
           .prepare = [](Player& game) { game.LetGreet("love tale"); },
           .open =
               [](Player& game) {
                 EnterTale(game, 0);
                 game.TapWhenShown("Bottom/Play");
                 game.TapWhenShown("LoveTalePlayPopup/Panel/Play");
                 // IsLevelRunning is asked first, so the controller is not touched before a level
                 // is running.
                 game.RunUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 60);
               },
           .play =
               [](Player& game) {
                 // Wins without a shot. The case names no gain, so its outcome shows in the level
                 // and lives of the record.
                 GameplayController::Instance()->AnnounceVictory();
                 game.RunUntil([&] { return game.CanTap("LoveTaleLevelCleared/Panel/Next"); });
               },
           .record =
               [] { return Format("level {0}, {1} lives", Tale()->GetCurrerntLevel(), Tale()->GetPendingLifes()); },
           .killsOnly = true});

}  // namespace
