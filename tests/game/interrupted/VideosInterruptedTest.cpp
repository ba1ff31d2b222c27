/*
 * Describes, as cases for INTERRUPT, prizes that hang on a rewarded video: in a level, before one
 * and on the map. The open steps stage the situation and stop when a video is ready and its button
 * can be tapped. The play steps tap it and wait for the outcome, either through the list of owed
 * gifts or through the state that the video changes. Where the outcome is a state and not an item,
 * a record function puts it into words.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "economy/BoostManager.h"
#include "economy/costumes/CostumeCells.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/wager/WagerEventManager.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/menus/PreLevelPopUp.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"

namespace {

// Waits for a video before it looks at the button, with a limit of 60 for each. A button may be
// tappable while there is still nothing to play, and the tap would then earn no prize.
void WaitForVideoAnd(Player& game, const std::string& button) {
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); }, 60);
  game.RunUntil([&] { return game.CanTap(button); }, 60);
  game.Run(1);
}

// A prize is owed first and then handed over, so the list has to fill before it empties. Without
// the first wait the still empty list would end the second at once. The first has the longer limit
// because the video runs during it.
void WaitForPrize(Player& game) {
  game.RunUntil([] { return !OwedGifts::All().empty(); }, 60);
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

// Taps the button that starts the video, and waits until its prize has arrived.
std::function<void(Player&)> Earn(const std::string& button) {
  return [button](Player& game) {
    game.Tap(button);
    WaitForPrize(game);
  };
}

void EnterLevel(Player& game) {
  game.PlayUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 120);
}

INTERRUPT(VideoInLevel,
          {.name = "CoinsAfterALoss",
           .level = 22,
           .open =
               [](Player& game) {
                 EnterLevel(game);
                 GameSceneController::Instance()->TrySpawnLoseMenu();
                 GameSceneController::Instance()->ShowLoseMenu(true);
                 WaitForVideoAnd(game, "LoseMenu[Off]/Panel/Free Gems");
               },
           .play = Earn("LoseMenu[Off]/Panel/Free Gems")},
          {.name = "ChestAfterAWin",
           .level = 22,
           .open =
               [](Player& game) {
                 EnterLevel(game);
                 PlayedLevel::ReachGoal();
                 game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 90);
                 WaitForVideoAnd(game, "WinMenu/Panel/Chest");
               },
           .play =
               [](Player& game) {
                 game.Tap("WinMenu/Panel/Chest");
                 game.RunUntil([&] { return game.CanTap("WinMenu/Chest Screen"); });
                 game.Run(1);
                 // The chest opens a screen of its own, and the prize is awaited only after this
                 // second tap.
                 game.Tap("WinMenu/Chest Screen");
                 WaitForPrize(game);
               }});

// ---- A boost for the next level ----

std::string WaitingBoost() { return BoostManager::freePreLevelBooster == BoostType::None ? "none" : "one"; }

// WaitingBoost reads every type but None as "one", so the record of Boost stays the same whichever
// boost the video brings.
INTERRUPT(VideoBeforeLevel,
          {.name = "Boost",
           .level = 30,
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 LevelSelectController::ShowPlayDialog(30);
                 WaitForVideoAnd(game, "Panel/Play");
                 // The buttons are numbered from 1 and the forms from 0, so a popup of form 0 is
                 // tapped at "Panel/Free Boost 1". The form is read after the wait, when the popup
                 // is there to be asked.
                 const auto form = static_cast<int>(LevelSelectController::Instance()->preLevelPopup->activeUIType);
                 game.Tap("Panel/Free Boost " + std::to_string(form + 1));
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap("RewardedVideoPreRoll/Panel/Watch");
                 // This boost is kept in freePreLevelBooster for the next level and not among the
                 // items, so the wait and the record look there and the case names no gain.
                 game.RunUntil([] { return WaitingBoost() == "one"; });
                 game.Run(1);
               },
           .record = WaitingBoost,
           .killsOnly = true},
          {.name = "PushedBoost",
           .level = 35,
           .prepare = [](Player&) { QivFirePushNotification::Instance()->HandleReward("BOMB"); },
           .open = [](Player& game) { WaitForVideoAnd(game, "GenericRewardPopup/Panel/Claim/Button"); },
           .play =
               [](Player& game) {
                 game.Tap("GenericRewardPopup/Panel/Claim/Button");
                 game.Run(2);
               },
           .gain = "Bomb +1",
           .record = [] { return Preferences::GetText(QivFirePushNotification::NotificationInGameReward); },
           .killsOnly = true});

// ---- The map ----

std::string GiftState() {
  return (PlayGiftManager::Instance()->IsAvailable() ? "ready, " : "taken, ") +
         std::to_string(PlayGiftManager::PP_KEY_SKIP_AD);
}

void ChooseFreeGift(Player& game) {
  game.CloseGreetings();
  game.Tap("Tabs/Gifts");
  WaitForVideoAnd(game, "Gifts/Free Gift");
  game.Tap("Gifts/Free Gift");
  game.RunUntil([&] { return game.CanTap("Boxes/Right/Tap"); });
  game.Tap("Boxes/Right/Tap");
  game.RunUntil([&] { return game.CanTap("Panel/Double Up"); });
  game.Run(0.5);
}

INTERRUPT(VideoOnMap,
          {.name = "SecondChoice",
           .level = 17,
           .open = ChooseFreeGift,
           .play =
               [](Player& game) {
                 // The right box was taken while opening. That the left one can be tapped after
                 // the video shows that the second choice has been granted.
                 game.Tap("Panel/Double Up");
                 game.RunUntil([&] { return game.CanTap("Boxes/Left/Tap"); });
               },
           .record = GiftState},
          {.name = "WaitForTheGift",
           .level = 17,
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 // Makes the player wait for the gift again. The same tap on Free Gift that leads
                 // to the boxes in ChooseFreeGift then leads to an offer to watch a video.
                 PlayGiftManager::Instance()->Reset();
                 game.Tap("Tabs/Gifts");
                 WaitForVideoAnd(game, "Gifts/Free Gift");
                 game.Tap("Gifts/Free Gift");
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap("Buttons/Watch");
                 game.RunUntil([&] { return game.CanTap("Boxes/Left/Tap"); });
               },
           .record = GiftState,
           .killsOnly = true},
          {.name = "LastVideoOfTheJackpot",
           .level = 150,
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(true);
                 // Two videos count as watched already, so the one that the play step starts is
                 // the last that the jackpot needs.
                 PlayGiftManager::AdWheelAdsWatched = 2;
                 game.Tap("Tabs/Gifts");
                 game.TapWhenShown("Gifts/Wheel");
                 WaitForVideoAnd(game, "Board/Video");
               },
           .play = Earn("Board/Video"),
           .record = [] { return std::to_string(PlayGiftManager::AdWheelAdsWatched); },
           .killsOnly = true},
          {.name = "LastVideoForACostume",
           .level = 33,
           .open =
               [](Player& game) {
                 CostumePackManager::Instance()->AddCostumeData(0, CharacterTheme::PlrCharacter_1);
                 CharacterCell::SetAdCount({1, CharacterTheme::PlrCharacter_1}, 1);
                 game.CloseGreetings();
                 game.TapWhenShown("Errands/Profile");
                 game.TapWhenShown("Cells/1");
                 WaitForVideoAnd(game, "Plain Offer/Video");
               },
           .play =
               [](Player& game) {
                 game.Tap("Plain Offer/Video");
                 // The count of 2 is made up of costume 0, which the open step gave away, and
                 // costume 1, which this video completes.
                 game.RunUntil([] { return CostumePackManager::Instance()->GetPurchaseCount() == 2; });
                 game.Run(1);
               },
           .record = [] { return std::to_string(CostumePackManager::Instance()->GetPurchaseCount()); },
           .killsOnly = true},
          {.name = "WagersPause",
           .level = 40,
           .prepare =
               [](Player& game) {
                 game.LetGreet("wager");
                 // A fixed date keeps the wager from depending on the day on which the test runs.
                 game.SetDate(DateTime(2026, 10, 3, 10, 0, 0));
                 GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
               },
           .open =
               [](Player& game) {
                 game.TapWhenShown("WagerEventPopup/Panel/Play/Button");
                 game.Run(1);
                 WagerEventManager::Instance()->EventData->Attempts = 3;
                 // The attempts were changed behind the open popup. Closing it and opening it
                 // again from the map lets it show the pause that they lead to, with the Skip
                 // button.
                 game.TapWhenShown("WagerEventPopup/Panel/Close");
                 game.CloseGreetings();
                 game.TapWhenShown("Wager");
                 WaitForVideoAnd(game, "WagerEventPopup/Panel/Skip");
               },
           .play =
               [](Player& game) {
                 game.Tap("WagerEventPopup/Panel/Skip");
                 // Pay can be tapped again once the pause is over, which turns the record from
                 // "pause" to "free".
                 game.RunUntil([&] { return game.CanTap("WagerEventPopup/Panel/Pay"); });
               },
           .record = [] { return std::string(WagerEventManager::Instance()->OnCoolDown() ? "pause" : "free"); },
           .killsOnly = true});

}  // namespace
