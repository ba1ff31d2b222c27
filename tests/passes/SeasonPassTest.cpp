/*
 * Plays the monthly season pass from its greeting to its end and checks tiers, pins, purchases,
 * perks, cloud data and the change of month. Tests built on the fixture share one game that has
 * reached the title; BeginOn then sets date and level before going to the map, where the season
 * greets and its tiers are opened. Pins and cloud records are mostly handed straight to the
 * season's manager, while rewards and purchases are mostly tapped as a player would. Two flows
 * give a purchase and a tier's reward to INTERRUPT.
 */
#include "PlayedLevel.h"
#include "PlayedOffers.h"
#include "backend/PlayerData.h"
#include "backend/Qivas.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "config/LevelPlayerPrefs.h"
#include "config/QivFireConfigManager.h"
#include "config/UnlockManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/culture/DeviceClock.h"
#include "map/footer/PaginationTabController.h"
#include "passes/season/TP_Constants.h"
#include "passes/season/TundrelPassManager.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/wheel/SpinWheelUI.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/web/LocalWebServers.h"
#include "social/account/Connected.h"
#include "text/TextStrings.h"

namespace {

Ref<TundrelPassManager> Season() { return TundrelPassManager::Instance(); }

// The numbers start at 100 on each call, so a second call repeats them, and they count again: 3
// and then 21 make 24. The true marks a pin that counts; one added with false does not.
void EarnPins(int count) {
  for (int i = 0; i < count; i++) Season()->AddGoldPin(100 + i, true);
}

// Needs a season that has begun, as the button on the left is not there before.
void OpenTiers(Player& game) {
  WaitForArrival(game);
  TapAndWait(game, "Left/Season");
}

class SeasonPassTest : public testing::Test {
 protected:
  SeasonPassTest() { game.WaitForTitle(); }
  // Date and level must stand before the map opens, since the arrival there goes by them. It
  // starts at noon, so tests that move the date by hours count from twelve: 13 hours later is one
  // o'clock on the next day.
  void BeginOn(DateTime day) {
    game.SetDate(day.AddHours(12));
    LevelPlayerPrefs::SetMaxUnlockedLevel(64);
    game.GoToMap();
  }
  Player game;
};

// The calendar has come first, as on each day of a player who wins one level a day.
TEST_F(SeasonPassTest, ItsTabBeginsASeasonThatHasNotGreetedYet) {
  game.LetGreet("season");
  game.LetGreet("calendar");
  BeginOn(DateTime(2024, 3, 10));
  TapAndWait(game, "DailyLoginRewardPopUpNew/Claim");
  WaitForArrival(game);
  // The calendar took this arrival, so the season has not begun and only the tab leads to it.
  EXPECT_FALSE(Shows(game, "Left/Season"));
  TapAndWait(game, "Tabs/Pass");
  TapAndWait(game, "DuvessaPassStartPopup[off]/Panel/Okay");
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Close");
  EXPECT_EQ(TextOf(game, "Pins/Label"), "0/10");
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Close");
  EXPECT_TRUE(Shows(game, "Left/Season"));
  // The second tap goes straight to the tiers, as the start and the offer to buy are told once.
  TapAndWait(game, "Tabs/Pass");
  EXPECT_TRUE(Shows(game, "Pins/Label"));
}

// Else last month's would begin, and be over at once.
TEST_F(SeasonPassTest, ItsTabBeginsNoSeasonBeforeTheDateIsKnown) {
  game.LetGreet("season");
  game.LetGreet("calendar");
  BeginOn(DateTime(2024, 3, 10));
  TapAndWait(game, "DailyLoginRewardPopUpNew/Claim");
  WaitForArrival(game);
  game.Pause();
  // 30 days on from 10 March is 9 April. With the answers about the time held up below, the game
  // returns without knowing that the month has changed.
  DeviceClock::Move(TimeSpan::FromDays(30));
  Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(1000);
  Service<WebServers>::As<LocalWebServers>()->LoseTimePool();
  game.Resume();
  TapAndWait(game, "Tabs/Pass");
  // The tap opens nothing yet. Once the time has caught up the season that begins is the one of
  // month 4, not the one of March.
  EXPECT_FALSE(game.Find("DuvessaPassStartPopup[off]"));
  game.RunUntil(&QivUnbiasedTime::HasCaughtUp);
  TapAndWait(game, "Pass/Open");
  EXPECT_TRUE(Shows(game, "DuvessaPassStartPopup[off]"));
  EXPECT_EQ(Season()->playerProgress->CurrentSeasonMonth, 4);
  EXPECT_TRUE(Season()->IsSeasonOpen());
}

TEST_F(SeasonPassTest, TheSeasonGreetsOnceAndFreeTiersOpenByPinsAndDays) {
  game.LetGreet("season");
  BeginOn(DateTime(2024, 3, 1));
  // On the first of the month there is neither a button nor a tab, as the season begins on the
  // second.
  WaitForArrival(game);
  EXPECT_FALSE(Shows(game, "Left/Season"));
  EXPECT_FALSE(Shows(game, "Tabs/Pass"));
  game.MoveDate(TimeSpan::FromDays(1));
  // These pins are kept for the season though it has not greeted, and show as 3/10 when it does.
  EarnPins(3);  // before the season was told
  ArriveAgain(game);
  TapAndWait(game, "DuvessaPassStartPopup[off]/Panel/Okay");
  game.Run(0.5);
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Close");
  EXPECT_EQ(TextOf(game, "Pins/Label"), "3/10");
  TapAndWait(game, "Tier 0/Free/Collect");
  WaitForGifts(game);
  EXPECT_TRUE(ItemManager::Instance()->HasInfiniteLife());
  // The first tier's reward asks for no pins, but the next needs its 10, and only 3 are there.
  EXPECT_FALSE(Shows(game, "Tier 1/Free/Collect"));

  TapAndWait(game, "DuvessaPassMain[off]/Panel/Close");
  EarnPins(21);
  Season()->AddGoldPin(64, false);
  TapAndWait(game, "Tabs/Pass");
  // The label stops at the target, though 3 + 21 = 24 pins are held. The one for 64 was added with
  // false and does not count.
  EXPECT_EQ(TextOf(game, "Pins/Label"), "10/10");
  EXPECT_FALSE(Shows(game, "Tier 1/Paid/Collect"));
  TapAndWait(game, "Tier 1/Free/Collect");
  WaitForGifts(game);
  game.Run(2);
  EXPECT_EQ(Season()->CurrentTier(), 2);
  // Going on to tier 2 cost the 10 pins of tier 1, and 24 - 10 = 14 are carried over. They would
  // pay for tier 2 as well, but its day has not come, hence the timer.
  EXPECT_EQ(Season()->GetFirstPinsCollectedForCurrentTier(), 14);
  EXPECT_TRUE(Shows(game, "Tier 2/Timer"));

  // Its free reward is nothing, and takes itself when its day has come.
  game.MoveDate(TimeSpan::FromHours(13));
  game.Run(3);
  EXPECT_EQ(Season()->CurrentTier(), 3);
  TapAndWait(game, "Panel/Info");
  // The first press closes the info and the second the list, after which the map can be used
  // again.
  game.PressBack();
  game.Run(1);
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Pass/Open"));
  ArriveAgain(game);
  EXPECT_FALSE(Shows(game, "DuvessaPassStartPopup[off]"));
}

TEST_F(SeasonPassTest, OnlyAWinAtTheFirstTryGivesAPin) {
  for (const int plays : {1, 2}) {
    game.WaitForTitle();
    game.SetDate(DateTime(2024, 3, 5 + plays));
    // Puts the level back after the win of the first round, so that the second plays the same one
    // again.
    LevelPlayerPrefs::SetMaxUnlockedLevel(64);
    game.SeeGreetings();
    PlayedLevel::Enter(game, 64);
    game.PlayUntil([] { return GameplayController::Instance()->canPause; }, 60);
    PlayedLevel::ReachGoal();
    game.RunUntil([] { return GameplayController::Instance()->gameEnded; });
    game.Run(20);
    // Expected after both rounds. The first win gives the pin; the second comes on a level already
    // played and adds none, and the pin of the first has outlived the kill.
    EXPECT_EQ(Season()->GetFirstPinsCollectedForCurrentTier(), 1);
    game.KillAndRestart();
  }
}

TEST_F(SeasonPassTest, AHolderHasPerksAndMovesOnByThePaidRewardUntilTheMonthEnds) {
  BeginOn(DateTime(2025, 2, 2));
  // Enough for two tiers at 10 each, so that pins do not stand in the way when tier 2 is expected
  // to open early.
  EarnPins(20);
  OpenTiers(game);
  // February 2025 has 28 days and the season starts on the second, which leaves 27 tiers, numbered
  // 0 to 26. The crown sits on the last.
  EXPECT_TRUE(Shows(game, "Tier 26/Crown"));
  EXPECT_FALSE(game.Find("Tier 27"));
  TapAndWait(game, "Tier 0/Paid/Chest");
  EXPECT_EQ(TextOf(game, "Paid Contents/Gifts/3/Count"), "30m");
  TapAndWait(game, "Tier 0/Free/Collect");
  WaitForGifts(game);
  EXPECT_FALSE(Shows(game, "Paid Contents"));
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Activate");
  // The purchase is declined first, and must leave the popup in a state in which a second attempt
  // works.
  TheStore().settings.payment = LocalStore::Payment::Declined;
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Buy");
  if (!game.CanTap("DuvessaPassBuy[off]/Panel/Buy")) game.PressBack();  // the store's apology
  TheStore().settings.payment = LocalStore::Payment::Paid;
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Buy");
  WaitForGifts(game);
  EXPECT_FALSE(game.Find("DuvessaPassBuy[off]"));
  EXPECT_TRUE(PlayerData::GetMyPlayerData()->IsTundrelPassPurchased);

  TapAndWait(game, "Tier 1/Free/Collect");
  WaitForGifts(game);
  // For a holder the free reward alone does not move the season on, as it does for other players.
  // The paid one has to be taken too, and then the next tier opens without waiting for its day.
  EXPECT_EQ(Season()->CurrentTier(), 1);
  const int gems = ItemManager::Gems;
  TapAndWait(game, "Tier 1/Paid/Collect");
  WaitForGifts(game);
  EXPECT_EQ(ItemManager::Gems - gems, 1000);
  EXPECT_TRUE(Shows(game, "Tier 2/Paid/Collect"));  // a day early

  game.KillAndRestart();
  game.WaitForTitle();
  // The pass raises the five lives to eight, and this has to survive a kill. In the new month,
  // without a new purchase, they are five again.
  EXPECT_EQ(ItemManager::Instance()->GetLife(), 8);
  game.SetDate(DateTime(2025, 3, 2));
  game.GoToMap();
  EXPECT_EQ(ItemManager::Instance()->GetLife(), 5);
  EXPECT_EQ(Season()->CurrentTier(), 0);
  EXPECT_EQ(Season()->GetEventName(), "Elegance");
}

TEST_F(SeasonPassTest, APaymentThatComesAfterTheMonthsEndCountsForTheNewSeason) {
  BeginOn(DateTime(2024, 3, 31));
  OpenTiers(game);
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Activate");
  TheStore().settings.payment = LocalStore::Payment::Deferred;
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Buy");
  game.Run(10);
  EXPECT_EQ(TextOf(game, "DuvessaPassBuy[off]/Panel/Buy/Label"), "Payment pending");
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Close");
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Activate");
  EXPECT_FALSE(game.CanTap("DuvessaPassBuy[off]/Panel/Buy"));  // or he would pay twice
  EXPECT_EQ(TextOf(game, "DuvessaPassBuy[off]/Panel/Buy/Label"), "Payment pending");
  // Now it is 1 April, after the old season and before the new one. The money is taken in this
  // gap, and the day after brings the season that must honour it.
  game.MoveDate(TimeSpan::FromDays(1));
  TheStore().PayDeferred();
  WaitForGifts(game);
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Close");
  game.MoveDate(TimeSpan::FromDays(1));
  ArriveAgain(game);
  EXPECT_TRUE(TundrelPassManager::HasPerks());
}

TEST_F(SeasonPassTest, ASeasonThatGaveWayToAWrongDateComesBackWithItsMonth) {
  const DateTime today(2024, 12, 5);
  BeginOn(today);
  Season()->OnPassPurchaseSuccess();
  EarnPins(3);
  // The whole progress as text, so that a change in any written field is noticed when the season
  // comes back.
  const std::string bought = QivJsonConvert::Serialize(*Season()->playerProgress);
  // A month ahead, a month back, and December of the next year: the same month of another year
  // must be taken for another season too.
  for (const DateTime wrong : {today.AddMonths(1), today.AddMonths(12), today.AddMonths(-1)}) {
    game.SetDate(wrong);
    Season()->CheckMonth();
    EXPECT_FALSE(TundrelPassManager::HasPerks());
    // The wrong month starts with an empty progress, without the perks and without the three pins,
    // while the bought one is put aside.
    EXPECT_EQ(Season()->playerProgress->TotaFirstPinsCollected, 0);
    game.SetDate(today);
    Season()->CheckMonth();
    EXPECT_TRUE(TundrelPassManager::HasPerks());
    EXPECT_EQ(QivJsonConvert::Serialize(*Season()->playerProgress), bought);
  }
}

TEST_F(SeasonPassTest, TheListClosesWithItsMonth) {
  BeginOn(DateTime(2025, 2, 28));
  OpenTiers(game);
  // From noon this leads to 23 o'clock on the last day of February, when the list must still be
  // open. Two more hours pass midnight, and it has to close by itself.
  game.MoveDate(TimeSpan::FromHours(11));
  game.Run(1);
  EXPECT_TRUE(Shows(game, "DuvessaPassMain[off]"));
  game.MoveDate(TimeSpan::FromHours(2));
  game.Run(1);
  EXPECT_FALSE(Shows(game, "DuvessaPassMain[off]"));
}

TEST_F(SeasonPassTest, WhoStaysOnTheMapIntoTheNextMonthCannotGoOnWithTheOldSeason) {
  BeginOn(DateTime(2025, 2, 28));
  WaitForArrival(game);
  // This is noon on 3 March, so the new season could already run. It has not greeted yet, and
  // until the next arrival there must be neither a button nor a reward of the old one.
  game.MoveDate(TimeSpan::FromDays(3));
  game.Run(2);
  EXPECT_FALSE(Shows(game, "Left/Season"));
  EXPECT_FALSE(Season()->IsRewardAvailable());
  ArriveAgain(game);
  EXPECT_TRUE(Shows(game, "DuvessaPassStartPopup[off]"));
}

TEST_F(SeasonPassTest, DaysAndMinutesAreReadFromTheRightInArabic) {
  // Comes before the map is opened, so that its texts are made in Arabic from the start.
  TextStrings::Instance()->Initialize("AR");
  BeginOn(DateTime(2024, 3, 5));
  OpenTiers(game);
  for (const char* path : {"Season/Time/Text", "Tier 0/Free/Gifts/1/Count"}) {
    EXPECT_TRUE(game.Get<QivText>(path)->GetRTL()) << path;
  }
}

TEST_F(SeasonPassTest, TheWheelAdvertisesThePassWhichDoublesIt) {
  BeginOn(DateTime(2024, 3, 5));
  WaitForArrival(game);
  PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(false);
  ShowAdPopup::Instance()->ShowSpinWheel();
  game.Run(1);
  TapAndWait(game, "Board/Season Pass");
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Buy");
  WaitForGifts(game);
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Close");
  ItemManager::Instance()->AddSpin(1, false);
  ShowAdPopup::Instance()->ShowSpinWheel();
  game.Run(1);
  EXPECT_FALSE(Shows(game, "Board/Season Pass"));
  game.Hold("Board/Spin", 0.5);
  // Stops as soon as the wheel's gifts are owed and before they are handed over. Later the list
  // would be empty, and the loop below would check nothing.
  game.RunUntil([] { return !OwedGifts::All().empty(); });
  // What the wheel gives is left to chance, but doubled it has to be even.
  for (const auto& gift : OwedGifts::All()) EXPECT_EQ(gift->quantity % 2, 0) << gift->ToText();
}

TEST_F(SeasonPassTest, ThePinTargetFollowsThePinsOfFiveDays) {
  struct Case {
    std::vector<int> days;
    int before, after;
  };
  BeginOn(DateTime(2024, 3, 20));
  // Four days are too few to change anything. The means of the next rows are 12.8, 20.5 and 31,
  // which lead to targets of 20, 30 and 35. In the last row a mean of 1 leaves the 30 alone, as
  // weak days do not lower the target.
  for (const Case& one : {Case{{30, 40, 50, 60}, 10, 10},
                          {{12, 8, 15, 9, 20}, 10, 20},
                          {{20, 21, 20, 21, 20, 21}, 10, 30},
                          {{31, 31, 31, 31, 31}, 20, 35},
                          {{1, 1, 1, 1, 1}, 30, 30}}) {
    TP_PlayerProgress& season = *Season()->playerProgress;
    season.DayFirstPinMap.Clear();
    // The count grows with each entry, so the days get the keys 0, 1, 2 and so on.
    for (const int pins : one.days) season.DayFirstPinMap.Set(season.DayFirstPinMap.Count(), pins);
    season.CurrentTierGoldPinTarget = one.before;
    Season()->UnlockNewTier();
    EXPECT_EQ(season.CurrentTierGoldPinTarget, one.after);
    // Once five days have been judged they are cleared and the reckoning starts again; with fewer
    // they are kept.
    EXPECT_EQ(season.DayFirstPinMap.IsEmpty(), one.days.size() >= 5);
  }
}

TEST_F(SeasonPassTest, TheCloudBringsItsTierAndTheEndIsToldOnceToEachKindOfPlayer) {
  BeginOn(DateTime(2024, 4, 30));
  // The third value is the month. March does not fit a season of April, so neither its tier nor
  // its purchase is taken over.
  Season()->DataRetrievedFromServer({true, 20, 3, 7});
  EXPECT_EQ(Season()->CurrentTier(), 0);
  Season()->DataRetrievedFromServer({false, 29, 4, 7});
  // April's season has 29 tiers, 0 to 28. The 29 from the cloud stands behind the last one, so 28
  // is the highest that can be shown, while the upload keeps the 29.
  EXPECT_EQ(Season()->GetAvailableTier(), 28);
  QivasUserData upload;
  upload.Initialize();
  EXPECT_EQ(upload.TundrelPassData->CurrentTier, 29);

  Season()->CollectFreeReward(28);
  ArriveAgain(game);
  EXPECT_TRUE(TextOf(game, "DuvessaPassEndPopup[off]/Panel/Text").ends_with("to collect more rewards"));
  TapAndWait(game, "DuvessaPassEndPopup[off]/Panel/Okay");
  EXPECT_FALSE(Season()->CanShowEventEndPopUp());
  // The free rewards are done and the end has been told, but the button stays, as the pass can
  // still be bought for the paid ones.
  EXPECT_TRUE(Shows(game, "Left/Season"));

  Season()->DataRetrievedFromServer({true, 29, 4, 7});
  // Now that the pass is bought the last paid reward is still open, so the end is not told before
  // it has been taken. Then it is told a second time, to a holder, and button and tab go.
  EXPECT_FALSE(Season()->CanShowEventEndPopUp());
  Season()->CollectPaidReward(28);
  ArriveAgain(game);
  TapAndWait(game, "DuvessaPassEndPopup[off]/Panel/Okay");
  game.Run(60);
  EXPECT_FALSE(Shows(game, "Left/Season"));
  EXPECT_FALSE(Shows(game, "Tabs/Pass"));
  const auto expectCall = [](const char* when) {
    const auto& planned = Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
    const auto call = std::ranges::find(planned, "Become a Star!", &LocalNotificationCenter::Posted::title);
    // ASSERT leaves the lambda here, so the end of the list is not read as if it were a
    // notification.
    ASSERT_NE(call, planned.end()) << when;
    EXPECT_EQ(call->fireTime.Date(), DateTime(2024, 5, 2)) << when;
  };
  expectCall("finished");
  // The call must still be planned for 2 May when the game is started on the day between the two
  // seasons.
  game.Restart();
  game.SetDate({2024, 5, 1, 12, 0, 0});
  game.Run(60);
  expectCall("between the seasons");
}

TEST_F(SeasonPassTest, AnotherPhonesTiersCostTheirPinsAndAnotherYearsNothing) {
  BeginOn(DateTime(2024, 4, 20));
  Season()->CollectFreeReward(0);
  Season()->UnlockNewTier();
  EarnPins(25);
  const auto load = [&](int tier, int year) {
    const auto record = MakeShared<QivasUserData>();
    record->TundrelPassData = MakeShared<TundrelPassData>(true, tier, 4, 7);
    // The record of the pass here holds only the month. The year is told by the last activity,
    // which is how April 2023 is kept apart from April 2024.
    record->LastActivity = DateTime(year, 4, 20);
    Qivas::Instance()->UserDataManager->TakeRecord(record);
    return std::to_string(Season()->CurrentTier()) + " " +
           std::to_string(Season()->GetFirstPinsCollectedForCurrentTier());
  };
  // A record of another year changes nothing. Going from tier 1 to 3 costs 2 x 10 of the 25 pins
  // and leaves 5; loading the same record again costs nothing more. From 3 to 6 would cost 30, and
  // the pins stop at 0.
  EXPECT_EQ(load(3, 2023), "1 25");
  EXPECT_EQ(load(3, 2024), "3 5");
  EXPECT_EQ(load(3, 2024), "3 5");
  EXPECT_EQ(load(6, 2024), "6 0");
}

TEST_F(SeasonPassTest, WhoHasPaidKeepsHisSeasonWhereverTheMakersLetItBegin) {
  BeginOn(DateTime(2024, 4, 5));
  Season()->OnPassPurchaseSuccess();
  ItemManager::Instance()->FullLifeWithoutSound();
  Season()->CollectFreeReward(0);
  Season()->UnlockNewTier();
  // Must be served before the fetch below. It lifts the unlock level to 100, above the player's
  // 64.
  Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH,
                                                           LocalReply{.body = R"({"tundrel_pass_unlock_level": 100})"});
  QivFireConfigManager::Instance()->FetchDataAsync();
  game.Run(3);
  EXPECT_EQ(UnlockManager::TUNDREL_PASS_UNLOCK_LEVEL(), 100);
  EXPECT_EQ(ItemManager::Instance()->GetLife(), 8);
  // The paid season stays open, and its extra lives are kept too. In May the purchase no longer
  // counts, and the new level keeps the season from him.
  EXPECT_TRUE(Season()->IsSeasonOpen());
  game.SetDate(DateTime(2024, 5, 5));
  Season()->CheckMonth();
  EXPECT_FALSE(TundrelPassManager::IsEventLive());
}

// His tablet has rested meanwhile, and loads by itself only every three hours.
TEST(SeasonPassOnTwoPhones, WhatWasTakenOrPaidOnOneIsNotGivenOrSoldOnTheOther) {
  Connected game;
  game.SetDate(DateTime(2024, 3, 10, 10, 0, 0, DateKind::Utc));
  game.WaitForAccount();
  LevelPlayerPrefs::SetMaxUnlockedLevel(64);
  Connected::HasWon({{63, 900}});
  game.Use("Google");
  game.GoToMap();
  // Saved under the same user as if from the other phone. The rewards taken count from 1 here, so
  // [1] is the one that the list shows as tier 0.
  const Json taken = Json::Parse(R"({"Scores": [], "UserData": {"TundrelPassData":
      {"CurrentSeasonMonth": 3, "FreeRewardsTaken": [1], "CurrentSeasonYear": 2024}}})");
  LocalBackend::Answer("ScoreAPI/save", Qivas::UserId(), taken);
  // The next load fails after a delay, so what the other phone did becomes known only later. Until
  // then the reward may not be offered, and afterwards it is known to be taken.
  Connected::Backend().AnswerNext("/ScoreAPI/get", {.status = 503, .delay = 2});
  OpenTiers(game);
  EXPECT_FALSE(Shows(game, "Tier 0/Free/Collect"));
  game.Run(5);
  EXPECT_FALSE(Shows(game, "Tier 0/Free/Collect"));
  const Json paid = Json::Parse(R"({"Scores": [], "UserData": {"TundrelPassData":
      {"IsPassPurchased": true, "CurrentSeasonMonth": 3, "PaidRewardsTaken": [1], "CurrentSeasonYear": 2024}}})");
  LocalBackend::Answer("ScoreAPI/save", Qivas::UserId(), paid);
  Connected::Backend().AnswerNext("/ScoreAPI/get", {.status = 503, .delay = 3});
  game.Tap("DuvessaPassMain[off]/Panel/Activate");
  game.Run(2);
  EXPECT_TRUE(Shows(game, "DuvessaPassBuy[off]"));
  // The popup opens at once, but Buy stays locked while the account is being asked. When the
  // purchase is known the popup closes by itself and the way to it disappears.
  EXPECT_FALSE(game.CanTap("DuvessaPassBuy[off]/Panel/Buy"));
  game.Run(5);
  EXPECT_FALSE(Shows(game, "DuvessaPassBuy[off]"));
  EXPECT_FALSE(Shows(game, "DuvessaPassMain[off]/Panel/Activate"));
  EXPECT_TRUE(TundrelPassManager::HasPerks());
}

TEST_F(SeasonPassTest, WhatWasPaidElsewhereMeanwhileIsNotSold) {
  BeginOn(DateTime(2024, 3, 5));
  OpenTiers(game);
  TapAndWait(game, "DuvessaPassMain[off]/Panel/Activate");
  game.RunUntil([&] { return game.CanTap("DuvessaPassBuy[off]/Panel/Buy"); });
  // Arrives after the popup has already released its button, so the tap has to look at the pass
  // once more before it calls the store.
  Season()->DataRetrievedFromServer({true, 1, 3, 7});
  TapAndWait(game, "DuvessaPassBuy[off]/Panel/Buy");
  EXPECT_TRUE(TheStore().Calls("Purchase").empty());
}

TEST_F(SeasonPassTest, TheTabTellsBeginnersWhenItOpens) {
  // OpenMap and not BeginOn, which would lift the player to level 64 and unlock the pass.
  game.OpenMap(12);
  WaitForArrival(game);
  TapAndWait(game, "Tabs/Pass");
  EXPECT_EQ(TextOf(game, "DuvessaPassMessagePopup[Off]/Panel/Text"), "Unlocks at Level 61");
  TapAndWait(game, "DuvessaPassMessagePopup[Off]/Panel/Close");
  game.Run(0.5);
  // Closing the message must lead back to the map and not leave an empty tab open.
  EXPECT_TRUE(PaginationTabController::Instance()->IsMapOpen());
}

TEST_F(SeasonPassTest, LaterPlayersGetCleaversInPlaceOfSplashes) {
  // The change lies between 89 and 90: the second paid gift of entry 13 is a splash below it and
  // the other kind from there on.
  for (const auto& [level, type] : {std::pair{89, GiftType::SPLASH}, {90, GiftType::THUNDER_BUBBLE}}) {
    TundrelPassManager::GetPassActiveLevel = level;
    EXPECT_EQ(TP_Constants::PaidRewards(13)[1]->type, type);
    game.Restart();
  }
}

// Buying brings gifts together with the perk: three more lives and room for them, which makes the
// eight of the holder's test. The second flow checks that a tier's reward and the step to the next
// tier belong together.
INTERRUPT(SeasonPass,
          {.name = "Purchase",
           .level = 64,
           .open =
               [](Player& game) {
                 OpenTiers(game);
                 TapAndWait(game, "DuvessaPassMain[off]/Panel/Activate");
               },
           .play =
               [](Player& game) {
                 game.Tap("DuvessaPassBuy[off]/Panel/Buy");
                 WaitForGifts(game);
               },
           .gain = "Arrow +2, Splash +1, endless lives +30, lives +3, most lives +3",
           .record = [] { return Season()->IsPassPurchased() ? "bought" : ""; }},
          {.name = "Tier",
           .level = 64,
           .open =
               [](Player& game) {
                 // Tier 0 is passed by calls, in the order the season needs: take the reward, then
                 // open the next tier. The 10 pins are then just the target of tier 1, so its
                 // reward is ready to collect.
                 Season()->CollectFreeReward(0);
                 Season()->UnlockNewTier();
                 EarnPins(10);
                 OpenTiers(game);
               },
           .play =
               [](Player& game) {
                 game.Tap("Tier 1/Free/Collect");
                 WaitForGifts(game);
               },
           .gain = "Bomb +1",
           .record = [] { return std::to_string(Season()->CurrentTier()); }});

}  // namespace
