/*
 * Plays the weekend wager through its popups: pay a stake, win a row of levels and collect a
 * multiple of the stake, or lose a try and after the third one wait out a pause. The fixture
 * brings a player at level 40 to the map on a Saturday, where the popup opens with its intro. A
 * tap on Play ends the intro, and then the helpers pay, play and leave levels, waiting for the
 * state they lead to. Tests also read and set the run straight in the manager's EventData and call
 * SaveData where a restart has to find it.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "backend/Qivas.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/base/Random.h"
#include "events/wager/WagerEventManager.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/InMemoryMap.h"
#include "ui/texts/QivText.h"

namespace {

using Wager = WagerEventManager;

const std::string popup = "WagerEventPopup/Panel/";
const DateTime saturday(2026, 10, 3, 10, 0, 0);

// A player at level 40 on a Saturday.
class WagerTest : public testing::Test {
 protected:
  WagerTest() {
    game.WaitForTitle();
    game.SetDate(saturday);
    Random::Seed(3);  // levels that are won by freeing birds
    ItemManager::Instance()->AddGems(1000, ReasonLabel::Testing);
    LevelPlayerPrefs::SetMaxUnlockedLevel(40);
    game.LetGreet("wager");
    game.SeeGreetings();
    OpenMap();
  }

  void OpenMap() {
    game.WaitForTitle();
    // By chance an arrival would end with one of these.
    for (const char* offer : {"SalePopup", "IapPopup"}) InMemoryMap::Instance()->Set(offer, saturday.AddDays(10));
    game.Tap("Buttons/Play");
    game.WaitForCurtain();
  }
  static WagerEventData& Run() { return *Wager::Instance()->EventData; }
  std::string TextOf(const std::string& path) { return game.Get<QivText>(popup + path)->Get(); }
  void Tap(const std::string& path) { game.TapWhenShown(path); }
  void PayStake() {
    Tap(popup + "Pay");
    Tap("WagerContinuePopup/Panel/Okay");
    game.RunUntil([] { return Run().Entered; });
  }
  void StartLevel() {
    Tap(popup + "Play/Button");
    // Waits for canPause as well as for the scene, since LeaveLevel goes to the settings right
    // afterwards.
    game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  }
  void WinThisLevel() {
    PlayedLevel::ReachGoal();
    Tap("WinMenu/Panel/Next");
    game.RunUntil([] { return Constants::Levels::IsMap(); });
  }
  void WinLevel() {
    StartLevel();
    WinThisLevel();
  }
  // Needs the popup with its Pay button and plays the run through to its prize. The number of
  // levels is read from the run, so this serves a run of five as well as one of eight. The prize
  // must read Multiplier * EntryCost, such as 2 * 300 = 600.
  void WinRun() {
    PayStake();
    const int levels = Run().MaxLevel;
    Wager::Instance()->WagerLevels = List<int>(static_cast<size_t>(levels), 172);  // won by freeing birds
    for (int level = 1; level <= levels; level++) {
      EXPECT_EQ(Run().CurrentLevel, level);
      WinLevel();
    }
    Tap(popup + "Collect");
    EXPECT_EQ(game.Get<QivText>("Prize/Panel/Amount")->Get(), std::to_string(Run().Multiplier * Run().EntryCost));
    Tap("WagerEventPopup/Prize/Panel/Collect");
  }
  // Gives up a running level, which costs a try. The exit has to be confirmed here, while a level
  // whose goal is already reached is left without that dialog.
  void LeaveLevel() {
    StartLevel();
    Tap("HUD/Settings");
    Tap("Setting/Panel/Exit");
    Tap("QivExitDialogUI[Off]/Panel/Buttons/First");
    game.RunUntil([] { return Constants::Levels::IsMap(); });
  }

  PlayedMap game;
};

TEST_F(WagerTest, FiveAndThenEightLevelsInARowPayTwiceAndFourTimesTheStake) {
  game.RunUntil([&] { return game.CanTap(popup + "Play/Button"); });
  EXPECT_FALSE(game.CanTap(popup + "Close"));  // first the player hears what it is about
  Tap(popup + "Play/Button");
  game.Run(1);
  const int gems = ItemManager::Gems;
  WinRun();
  game.RunUntil([&] { return *ItemManager::Gems == gems - 300 + 600; });
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(Run().MaxLevel, 8);
  const int stake = Run().EntryCost;
  const int before = ItemManager::Gems;
  WinRun();
  // The stake leaves and comes back fourfold: before - stake + 4 * stake = before + 3 * stake.
  game.RunUntil([&] { return *ItemManager::Gems == before + 3 * stake; });
  game.Run(2);
  EXPECT_EQ(TextOf("More"), "Yay! You have won the Wager.");
  Tap(popup + "Close");
  game.Run(1);
  EXPECT_FALSE(ShowAdPopup::IsPopUpOpen);
  EXPECT_FALSE(game.Find("Events/Right/Wager")->IsActive());
  EXPECT_FALSE(Wager::Instance()->CanStartEvent());
}

TEST_F(WagerTest, TheBackKeyDoesNothingDuringTheIntroAndClosesThePopupAfterIt) {
  game.RunUntil([&] { return game.CanTap(popup + "Play/Button"); });
  // If this closed the popup, the tap on Play below would find no button.
  game.PressBack();
  game.Run(1);
  Tap(popup + "Play/Button");
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Guides/Play"));
}

TEST_F(WagerTest, TheNextStakeFollowsAPrizeAlsoWhenLevelsComeFromAnotherDevice) {
  Tap(popup + "Play/Button");
  game.Run(1);
  // A current level past the last one is how a won run looks, here 6 of 5. It is saved so that the
  // restart finds a prize that is still to be collected.
  Run().CurrentLevel = Run().MaxLevel + 1;
  Wager::Instance()->SaveData();
  game.Restart();
  OpenMap();
  Tap("Events/Right/Wager");
  Tap(popup + "Collect");
  // The unlock arrives between the two Collect taps, while the prize is on the screen. The next
  // wager has to follow all the same, and the map is laid out anew after the popup has closed.
  LevelPlayerPrefs::SetUnlock(50);
  Qivas::OnLevelsUnlocked->Raise();
  Tap("WagerEventPopup/Prize/Panel/Collect");
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  game.Run(2);
  EXPECT_TRUE(QivLoading::Instance()->IsSnowFlakeHidden());
  game.PressBack();
  game.RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); }, 5);  // now the map is laid out anew
}

TEST_F(WagerTest, ARunThatWasWonInTimeIsPaidAfterTheWeekend) {
  Tap(popup + "Play/Button");
  game.Run(1);
  Run().CurrentLevel = Run().MaxLevel + 1;
  Wager::Instance()->SaveData();
  const int gems = ItemManager::Gems;
  game.Restart();
  // Three days on it is Tuesday, after the event's end on Sunday night. No stake was paid in this
  // test, so the prize of 2 * 300 shows as a gain of the full 600.
  game.SetDate(saturday.AddDays(3));
  OpenMap();
  Tap(popup + "Collect");
  Tap("WagerEventPopup/Prize/Panel/Collect");
  game.RunUntil([&] { return *ItemManager::Gems == gems + 600; });
  game.RunUntil([&] { return game.CanTap(popup + "Close"); });
  EXPECT_EQ(TextOf("More"), "Time ran out.");
  Tap(popup + "Close");
  game.Run(1);
  EXPECT_FALSE(ShowAdPopup::IsPopUpOpen);
}

TEST_F(WagerTest, ImpatientTapsPlaceOneStake) {
  Tap(popup + "Play/Button");
  game.Run(1);
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  const int gems = ItemManager::Gems;
  // 40 rounds of two buttons with 0.05 seconds after each make 4 seconds of tapping, enough to go
  // through payment and confirmation again if that were possible.
  for (int i = 0; i < 40; i++) {
    for (const char* button : {"WagerContinuePopup/Panel/Okay", "WagerEventPopup/Panel/Pay"}) {
      if (game.CanTap(button)) game.Tap(button);
      game.Run(0.05);
    }
  }
  EXPECT_EQ(*ItemManager::Gems, gems - Run().EntryCost);
  EXPECT_TRUE(game.CanTap(popup + "Play/Button"));
  EXPECT_FALSE(game.Find("WagerContinuePopup"));
}

TEST_F(WagerTest, LeavingKillingAndLosingEndATryAndTheThirdBringsAPause) {
  Tap(popup + "Play/Button");
  game.Run(1);
  PayStake();
  StartLevel();
  Tap("HUD/Settings");
  PlayedLevel::ReachGoal();
  Tap("Setting/Panel/Exit");  // a level that is won
  game.RunUntil([] { return Constants::Levels::IsMap(); });
  EXPECT_EQ(Run().CurrentLevel, 2);
  LeaveLevel();
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(TextOf("Text"), "You have lost an attempt!");
  EXPECT_EQ(TextOf("Attempts"), "Attempts : 1/3");
  EXPECT_EQ(Run().CurrentLevel, 1);

  PayStake();
  game.KillAndRestart();  // the stake is paid, but no level was lost
  OpenMap();
  Tap("Events/Right/Wager");
  StartLevel();
  PlayedLevel::ReachGoal();
  game.Step();
  game.KillAndRestart();  // right after the last hit
  EXPECT_EQ(Run().CurrentLevel, 2);
  OpenMap();
  // This kill comes in the middle of a level whose goal is not reached, and that counts as a lost
  // try, the second of three.
  StartLevel();
  game.KillAndRestart();
  OpenMap();
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(TextOf("Attempts"), "Attempts : 2/3");

  PayStake();
  LeaveLevel();
  game.RunUntil([&] { return game.CanTap(popup + "Skip"); });
  EXPECT_FALSE(game.CanTap(popup + "Play/Button"));
  // The pause takes two hours. One hour on, its clock shows 59 minutes and some seconds. The
  // second hour ends it, and the next wager, one of eight levels, can be paid for.
  game.MoveDate(TimeSpan(1, 0, 0));
  game.KillAndRestart();
  OpenMap();
  Tap("Events/Right/Wager");
  game.Run(2);
  EXPECT_EQ(TextOf("Play/Button/Label").substr(0, 3), "59:");
  game.MoveDate(TimeSpan(1, 0, 0));
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(Run().MaxLevel, 8);
}

// The popup comes some seconds after the map, and the player may be quicker.
TEST_F(WagerTest, PlayOnTheMapIsNoWager) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(43);  // a level without a lesson
  GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
  Tap(popup + "Play/Button");
  game.Run(1);
  PayStake();
  WinLevel();
  game.RunUntil([&] { return game.CanTap("Guides/Play"); });
  game.Tap("Guides/Play");
  Tap("Play Dialog/Popup/Panel/Play");
  game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  // The run is entered and waits at level 2, but a level started from the map's own button belongs
  // to the normal game: it unlocks level 44 and leaves the run where it was.
  EXPECT_FALSE(Wager::IsWagerLevel);
  PlayedLevel::ReachGoal();
  Tap("WinMenu/Panel/Next");
  game.RunUntil([] { return Constants::Levels::IsMap(); });
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 44);
  game.RunUntil([&] { return game.CanTap(popup + "Play/Button"); });
  EXPECT_EQ(Run().CurrentLevel, 2);
}

TEST_F(WagerTest, ItsLevelsNeitherBringLivesNorCountAsPlayed) {
  Tap(popup + "Play/Button");
  game.Run(1);
  PayStake();
  constexpr int level = 172;
  Wager::Instance()->WagerLevels = {level, level, level, level, level};
  while (ItemManager::Lifes > 2) ItemManager::Instance()->SpendLife(1);
  // With 2 lives left, a life given or taken by the win would show in the count.
  WinLevel();
  EXPECT_EQ(*ItemManager::Lifes, 2);
  EXPECT_EQ(LevelUpMonitor::Instance()->GetPlayCount(level), 0);
  EXPECT_FALSE(LevelPlayerPrefs::FirstPinMapData->Get(level).isLevelPlayedBefore);
}

TEST_F(WagerTest, ALevelWhoseGoalIsCountedAfterItsWinCountsOnce) {
  Tap(popup + "Play/Button");
  game.Run(1);
  PayStake();
  StartLevel();
  // The victory is announced first, and WinThisLevel reaches the goal afterwards, so the same win
  // could be counted twice. The run must then stand at level 2, not at 3.
  GameplayController::Instance()->AnnounceVictory();
  WinThisLevel();
  EXPECT_EQ(Run().CurrentLevel, 2);
}

TEST_F(WagerTest, NoStakeIsTakenForAnEventThatHasEnded) {
  Tap(popup + "Play/Button");
  game.Run(1);
  Tap(popup + "Pay");
  game.RunUntil([&] { return game.CanTap("WagerContinuePopup/Panel/Okay"); });
  const int gems = ItemManager::Gems;
  // Monday begins while the confirmation is open, so the end of the event has to be noticed at the
  // tap on Okay and not just when the popup opens.
  game.SetDate(DateTime(2026, 10, 5));
  Tap("WagerContinuePopup/Panel/Okay");
  game.Run(2);
  EXPECT_EQ(*ItemManager::Gems, gems);
  EXPECT_EQ(TextOf("More"), "Time ran out.");
}

TEST_F(WagerTest, HalfOfALostStakeGoesIntoThePiggyBankOnce) {
  const auto bank = GoldPiggyBankManager::Instance();
  bank->CreateNewPiggyBank(0, 4000, false);
  Tap(popup + "Play/Button");
  game.Run(1);
  PayStake();
  LeaveLevel();
  // Half of the 300 staked is 150. Closing the popup and opening it again must not add this a
  // second time.
  game.RunUntil([&] { return bank->CollectedCoin() == 150; });
  Tap(popup + "Close");
  Tap("Events/Right/Wager");
  game.Run(5);
  EXPECT_EQ(bank->CollectedCoin(), 150);
}

TEST_F(WagerTest, WhoComesBackAfterThePauseFindsTheNextWager) {
  Tap(popup + "Play/Button");
  game.Run(1);
  Run().Attempts = 3;
  Tap(popup + "Close");
  Tap("Events/Right/Wager");
  Tap(popup + "Close");
  game.Run(1);
  // Three hours outlast the two of the pause, and on Saturday at about 13:00 the event is still
  // running.
  game.MoveDate(TimeSpan(3, 0, 0));
  Tap("Events/Right/Wager");
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(TextOf("Attempts"), "Attempts : 0/3");
  EXPECT_FALSE(game.CanTap(popup + "Skip"));
}

TEST_F(WagerTest, AVideoEndsAPauseOnce) {
  Tap(popup + "Play/Button");
  game.Run(1);
  Run().Attempts = 3;
  Tap(popup + "Close");
  Tap("Events/Right/Wager");
  game.Run(15);  // until a video is loaded
  Tap(popup + "Skip");
  game.RunUntil([&] { return game.CanTap(popup + "Pay"); });
  EXPECT_EQ(Run().MaxLevel, 8);
  Run().Attempts = 3;
  Tap(popup + "Close");
  Tap("Events/Right/Wager");
  game.Run(2);
  EXPECT_FALSE(game.CanTap(popup + "Skip"));
}

}  // namespace
