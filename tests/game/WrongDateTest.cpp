/*
 * Checks that a phone with a wrong date neither takes from a player what he has nor gives him
 * more, and that clocks and waits are right again afterwards. WrongDate supplies a world with a
 * game, in which a restart or an absence is given by three things: how far the phone is off the
 * true time, which source of the date can be reached, and how much true time passes. The table
 * held lists what a player can have, and PlayerWithEverything begins all of it and compares it
 * later. The table taken lists waits that begin under a wrong date. The other tests follow a
 * single feature through one course of events.
 */
#include "WrongDate.h"

#include <gtest/gtest.h>

#include "analytics/LocalAnalytics.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/SeasonalPackManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "rewards/quests/QivQuestManager.h"

namespace {

template <class T>
auto The() {
  return T::Instance();
}

// Everything that has a date. A new timed feature gets a row: what makes the player hold something of it, and a number
// that says what he has. It may not change while nobody plays.
struct Held {
  const char* name;
  // A plain function pointer, so the lambdas in the table capture nothing and reach the managers
  // through The or static members.
  void (*begin)();
  // Several rows multiply whether an event is live by the amount, so an event that has ended
  // counts as 0 even if its number is still stored. The season pass joins two facts: bought and at
  // tier 1 gives 1 * 10 + 1 = 11.
  int (*count)();
};

// clang-format off
const Held held[] = {
    {"season pass", [] { The<TundrelPassManager>()->OnPassPurchaseSuccess(); The<TundrelPassManager>()->UnlockNewTier(); },
     [] { return The<TundrelPassManager>()->IsPassPurchased() * 10 + The<TundrelPassManager>()->CurrentTier(); }},
    {"lives of the season pass", [] { The<ItemManager>()->FullLifeWithoutSound(); }, [] { return The<ItemManager>()->GetLife(); }},
    {"supplies", [] { The<AdventureSuppliesManager>()->IsTestActive = true; The<AdventureSuppliesManager>()->CanShow(); },
     [] { return int{The<AdventureSuppliesManager>()->IsActive()}; }},
    {"harvest", [] { The<FlowerHarvestManager>()->StartEvent(); },
     [] { return The<FlowerHarvestManager>()->IsEventLive() * static_cast<int>(std::lround(The<FlowerHarvestManager>()->CoinsAvailable() / 100)); }},
    {"workshop", [] { The<SantaWorkshopManager>()->playerProgress = nullptr; The<SantaWorkshopManager>()->StartEvent(); The<SantaWorkshopManager>()->CollectSnowBalls(60); },
     [] { return The<SantaWorkshopManager>()->TotalSnowBallsCollected(); }},
    {"island", [] { The<CupidIslandManager>()->StartNewEvent(); CupidIslandManager::CupidIslandEventCurrentTier = 2; },
     [] { return The<CupidIslandManager>()->IsEventLive() * CupidIslandManager::CupidIslandEventCurrentTier; }},
    {"treasure", [] { The<EndlessTreasureManager>()->StartNewEvent(); The<EndlessTreasureManager>()->localData->CurrentTier = 6; The<EndlessTreasureManager>()->localData->IsEventStartNotified = true; The<EndlessTreasureManager>()->localData.Save(); },
     [] { return EndlessTreasureManager::IsRunning() * The<EndlessTreasureManager>()->CurrentTier(); }},
    {"bonanza", [] { The<CoinBonanzaManager>()->ShowEventStartPopUp(); }, [] { return int{The<CoinBonanzaManager>()->IsEventLive()}; }},
    {"key rush", [] { The<LiveEventManager>()->LiveEventData = LiveEventManager::StartLiveEvent(LiveEvent::KeyRush, 24 * 60); The<LiveEventManager>()->LiveEventData->KeysCollected = 2; The<LiveEventManager>()->SaveLocal(); },
     [] { return The<LiveEventManager>()->IsEventLive() * The<LiveEventManager>()->LiveEventData->KeysCollected; }},
    {"love tale", [] { The<LoveTaleHandler>()->StartLoveTale(); The<LoveTaleHandler>()->ShowIntro(); The<LoveTaleHandler>()->MarkLevelComplete(); },
     [] { return The<LoveTaleHandler>()->IsLoveTaleEventLive() * The<LoveTaleHandler>()->GetClearedLevelseCount(); }},
    {"thief", [] { The<CatchTheThiefController>()->StartCatchTheThiefEvent(91); }, [] { return The<CatchTheThiefController>()->IsEventLive() * The<CatchTheThiefController>()->GetTargetLevel(); }},
    {"wager", [] { The<WagerEventManager>()->ShowEventStartPopUp(); The<WagerEventManager>()->EventData->Entered = true; The<WagerEventManager>()->SaveData(); },
     [] { return The<WagerEventManager>()->IsEventLive() * The<WagerEventManager>()->EventData->Entered; }},
    {"race", [] { The<MultiplayerRaceManager>()->StartNewRace(); }, [] { return The<MultiplayerRaceManager>()->localData ? The<MultiplayerRaceManager>()->GetRaceEndLevel() : 0; }},
    {"piggy vault", [] { const auto bank = GoldPiggy(); bank->CreateNewPiggyBank(0, AppConfig::GoldPiggyBankMaxCoins, false); bank->AddCoins(AppConfig::GoldPiggyBankMaxCoins); bank->ShowVaultIntro(); bank->AddCoins(AppConfig::PiggyVaultMaxCoins); },
     [] { return GoldPiggy()->IsVaultActive() * GoldPiggy()->CollectedCoin(); }},
    {"daily quest", [] { for (const auto& task : The<QivQuestManager>()->ActiveQuest()->tasks) task->counter = 1; The<QivQuestManager>()->SaveLocal(); },
     [] { return The<QivQuestManager>()->ActiveQuest()->tasks.front()->counter; }},
    {"video quest", [] { The<QivQuestManager>()->VideoQuestData = nullptr; The<QivQuestManager>()->Refresh(); The<QivQuestManager>()->IncrementVideoQuestStreak(); },
     [] { return The<QivQuestManager>()->VideoQuestData->CurrentStreak; }},
    {"royal pack", [] { The<RoyalPackManager>()->ActivateNextPack(); }, [] { return int{The<RoyalPackManager>()->saveData->IsPackActive()}; }},
    {"three in one", [] { The<WelcomePackHandler>()->Start3In1OfferEvent(); }, [] { return int{WelcomePackHandler::IsOfferRunning()}; }},
    {"endless lives", [] { The<ItemManager>()->SetInfinite(600); }, [] { return static_cast<int>(std::lround(The<ItemManager>()->GetInfiniteTimeRemaining().TotalHours())); }},
    {"endless splash", [] { The<BoostManager>()->AddBoost(BoostType::Infinite_Splash, 600, false, ReasonLabel::Testing, false, 0); },
     [] { return static_cast<int>(std::lround(The<BoostManager>()->GetTimeRemainingForInfiniteBoost(BoostType::Infinite_Splash).TotalHours())); }},
    {"free gift", [] { The<PlayGiftManager>()->Reset(); }, [] { return static_cast<int>(std::lround(The<PlayGiftManager>()->GetTimeRemaining().TotalHours())); }},
};
// clang-format on

// A Saturday in December with everything begun.
class PlayerWithEverything : public WrongDate<> {
 public:
  // Hands the setup on to the game, so that a test can interfere with the storage before a start.
  explicit PlayerWithEverything(Driver::Setup setup = {}) : WrongDate(std::move(setup)) {
    game.WaitForTitle();
    game.SetDate(DateTime(2024, 12, 12).AddHours(10));
    game.OpenMap(91);  // two days later
    // Begins all rows before the second loop counts any, so that whatever one of them does to
    // another is already in the numbers.
    for (const Held& row : held) row.begin();
    for (const Held& row : held) {
      before[row.name] = row.count();
      // A row that counts 0 here would still be equal after a loss and so prove nothing.
      EXPECT_GT(before[row.name], 0) << row.name;
    }
  }

  // daysAhead is the phone's distance from the true date and not a step from its last one: 31
  // followed by 0 puts the phone right again. minutesAway is time that really passes. The return
  // to the map and the two seconds there give the features the chance to end or renew themselves
  // before anything is counted.
  void ComeBack(double daysAhead, Source source, double minutesAway = 0) {
    Restart(TimeSpan::FromDays(daysAhead), source, TimeSpan::FromMinutes(minutesAway));
    game.ReturnToMap();
    game.Run(2);
  }
  // Asks for equality, so that a gain fails as well as a loss.
  void HasLostNothing(const char* when) {
    for (const Held& row : held) EXPECT_EQ(row.count(), before[row.name]) << row.name << ", " << when;
  }

 private:
  // Keyed by the name of the row, so names in held must differ: two equal ones would share a
  // number and the second would overwrite the first.
  std::map<std::string, int> before;
};

// Each case is counted twice, under the wrong date and after a start with the right one, since
// something could also be dropped only when the date jumps back. The -19000 days are about 52
// years and take the phone from December 2024 to late 1972.
TEST(WrongDateTest, NobodyLosesOrGainsByIt) {
  using World = WrongDate<>;
  const struct {
    const char* name;
    double daysAhead;
    World::Source source;
  } cases[] = {
      {"a month ahead, a slow site", 31, World::SlowSite},
      {"a month ahead, no network", 31, World::Phone},
      {"a month behind, a slow site", -31, World::SlowSite},
      {"a month behind, no network", -31, World::Phone},
      {"an empty battery, no network", -19000, World::NobodyElse},
      {"too far ahead for the sites' certificates", 100, World::Refused},
  };
  for (const auto& [name, daysAhead, source] : cases) {
    SCOPED_TRACE(name);
    PlayerWithEverything world;
    world.ComeBack(daysAhead, source);
    // Refused gets 15 seconds more before the count, while the other sources are counted right
    // after the two seconds of ComeBack.
    world.game.Run(source == World::Refused ? 15 : 0);
    world.HasLostNothing("wrong");
    world.ComeBack(0, World::Site);
    world.HasLostNothing("right again");
  }
}

// A date that was set by hand is often slow.
TEST(WrongDateTest, ADateThatIsPutRightByHandMayBeSlow) {
  for (const double daysBehind : {1, 31, 19000}) {
    SCOPED_TRACE(daysBehind);
    PlayerWithEverything world;
    // First a start under the wrong date, with a site that can tell the true one.
    world.ComeBack(-daysBehind, WrongDate<>::Site);
    // 1440 minutes make a day, so this is two minutes slow. Only one minute really passes, so the
    // phone now shows a moment about one minute before the one at which he left. Such a small step
    // back must not be taken for another wrong date.
    world.ComeBack(-2.0 / 1440, WrongDate<>::NobodyElse, 1);
    world.HasLostNothing("no network");
  }
}

TEST(WrongDateTest, TheDateMayMoveWhileHePlays) {
  const struct {
    const char* name;
    // How far the phone is off when the game starts, and how far after its date has moved during
    // play.
    double wasAhead, isAhead;
    WrongDate<>::Source source;
  } cases[] = {
      {"the phone puts it right after an empty battery", -19000, 0, WrongDate<>::NobodyElse},
      {"the same when a site has answered", -19000, 0, WrongDate<>::Site},
      {"its owner sets it beside the game", 0, 31, WrongDate<>::Site},
  };
  for (const auto& [name, wasAhead, isAhead, source] : cases) {
    SCOPED_TRACE(name);
    PlayerWithEverything world;
    world.ComeBack(wasAhead, source);
    // Takes the new distance from the true date and not the size of the step: 0 puts right a phone
    // that was 19000 days behind.
    world.MoveDevice(TimeSpan::FromDays(isAhead));
    world.game.Run(2);
    world.HasLostNothing("in front");
    // Starts once more with the date as it was left and without a site, so the game has to manage
    // with what it noticed while it ran.
    world.ComeBack(isAhead, WrongDate<>::NobodyElse);
    world.HasLostNothing("after a restart of the phone");
  }
}

// The pass is bought once, then the game starts five times with the phone 31 to 155 days ahead,
// although no true time passes. Each of these starts may open a season of its own, but the paid
// one has to come back when the date is right.
TEST(WrongDateTest, APaidSeasonOutlastsManyWrongMonths) {
  WrongDate<> world;
  world.game.OpenMap(91);
  The<TundrelPassManager>()->OnPassPurchaseSuccess();
  for (int month = 1; month <= 5; month++) {
    world.Restart(TimeSpan::FromDays(31 * month), WrongDate<>::NobodyElse);
    world.game.WaitForTitle();
  }
  // Makes sure that the wrong month was really taken for another season, otherwise the last check
  // would hold without anything having been restored.
  EXPECT_FALSE(The<TundrelPassManager>()->IsPassPurchased());
  world.Restart(TimeSpan(), WrongDate<>::Site);
  world.game.WaitForTitle();
  EXPECT_TRUE(The<TundrelPassManager>()->IsPassPurchased());
}

// And the month after that gets none for nothing.
TEST(WrongDateTest, APassThatIsPaidBeforeTheNewMonthIsKnownBelongsToIt) {
  // The map opens on 29 January at 10:00. Half a day later it is still January, so the pass
  // belongs to month 1. Three and a half days later it is 1 February, and it belongs to month 2.
  for (const double daysAway : {0.5, 3.5}) {
    SCOPED_TRACE(daysAway);
    WrongDate<> world;
    Player& game = world.game;
    game.WaitForTitle();
    game.SetDate(DateTime(2025, 1, 27).AddHours(10));
    game.OpenMap(91);  // two days later
    world.LeaveFor(TimeSpan(), WrongDate<>::SlowSite, TimeSpan::FromDays(daysAway));
    // Bought while the slow site has not answered yet, so the game may still believe in the old
    // month. The month is checked once the date is confirmed.
    The<TundrelPassManager>()->OnPassPurchaseSuccess();
    game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
    EXPECT_EQ(The<TundrelPassManager>()->playerProgress->CurrentSeasonMonth, daysAway > 1 ? 2 : 1);
    EXPECT_TRUE(The<TundrelPassManager>()->IsPassPurchased());
    // 31 days lead from 29 January to 1 March, or from 1 February to 4 March. Either way the paid
    // month is over, and the pass must not reach into the next one.
    world.LeaveFor(TimeSpan(), WrongDate<>::Site, TimeSpan::FromDays(31));
    game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
    EXPECT_FALSE(The<TundrelPassManager>()->IsPassPurchased());
  }
}

// Nor do paid ones that are over push it out.
TEST(WrongDateTest, ThePresentSeasonOutlastsThemAlsoUnpaid) {
  // Three paid seasons end in true time, and the fourth is unpaid with one tier. Then come four
  // wrong months, so the game has many seasons to remember, and the present one must not give way
  // to paid ones that are over.
  WrongDate<> world;
  world.game.OpenMap(91);
  for (int month = 0; month < 3; month++) {
    The<TundrelPassManager>()->OnPassPurchaseSuccess();
    world.Restart(TimeSpan(), WrongDate<>::Site, TimeSpan::FromDays(31));
    world.game.ReturnToMap();
  }
  The<TundrelPassManager>()->UnlockNewTier();
  for (const double daysAhead : {31, 62, 93, 124, 0}) {
    world.Restart(TimeSpan::FromDays(daysAhead), WrongDate<>::NobodyElse);
    world.game.WaitForTitle();
    // With the phone one to four months ahead, a new season without tiers is shown. With the right
    // date the single tier unlocked above is back.
    EXPECT_EQ(The<TundrelPassManager>()->CurrentTier(), daysAhead > 0 ? 0 : 1);
  }
}

// Here the true months pass without a network as well, so wrong months have to be told from real
// ones without a confirmed date. One round plays on a phone that has not been online before.
TEST(WrongDateTest, TheSeasonOfWhoIsLongOfflineOutlastsWrongMonths) {
  for (const bool wasOnline : {false, true}) {
    SCOPED_TRACE(wasOnline ? "online once" : "never online");
    WrongDate<> world;
    if (!wasOnline) world.StartOnNewPhone(TimeSpan(), WrongDate<>::Phone);
    world.game.OpenMap(91);
    for (int month = 0; month < 4; month++) {
      world.Restart(TimeSpan(), WrongDate<>::Phone, TimeSpan::FromDays(31));
      world.game.WaitForTitle();
      // A tier is unlocked in each of the four months, but every season begins at 0, so the last
      // one stands at 1 and not at 4. That is the value expected after the two wrong starts.
      The<TundrelPassManager>()->UnlockNewTier();
    }
    for (const double daysAhead : {31, 62, 0}) {
      world.Restart(TimeSpan::FromDays(daysAhead), daysAhead > 0 ? WrongDate<>::NobodyElse : WrongDate<>::Phone);
      world.game.WaitForTitle();
    }
    EXPECT_EQ(The<TundrelPassManager>()->CurrentTier(), 1);
  }
}

TEST(WrongDateTest, LivesComeAgainWithoutANetworkWhenTheDateIsRight) {
  WrongDate<> world;
  world.game.OpenMap(91);
  // A year ahead. If the time of the next life were kept as a plain date, it would lie a year in
  // the future once the phone is right, and no life would come until then.
  world.Restart(TimeSpan::FromDays(366), WrongDate<>::NobodyElse);
  world.game.ReturnToMap();
  The<ItemManager>()->SpendLife(5);
  world.game.Run(2);
  world.Restart(TimeSpan(), WrongDate<>::NobodyElse);
  world.game.ReturnToMap();
  world.game.Run(2);
  // Counted only after the return with the right date has settled, so that a life given on arrival
  // does not pass for the one that the timer brings.
  const int lives = The<ItemManager>()->GetLife();
  // Exactly one period of the timer has to bring exactly one life.
  world.game.Run(ItemManager::LIFE_TIMER_SEC);
  EXPECT_EQ(The<ItemManager>()->GetLife(), lives + 1);
}

// By a time zone that is set wrong, say.
TEST(WrongDateTest, TheClockGoesOnForWhoIsAlwaysHoursBehind) {
  WrongDate<> world;
  const TimeSpan behind = TimeSpan::FromHours(-11);
  // A site answers at this start, so the game can learn how far the phone is off.
  world.Restart(behind, WrongDate<>::Site);
  world.game.WaitForTitle();
  const DateTime before = QivUnbiasedTime::UtcNow();
  // The phone is behind by the same 11 hours, but now nobody tells. Its clock still lags after two
  // true hours, yet the game's clock has to move on by those two and not stand still. The
  // tolerance of 0.1 is six minutes.
  world.Restart(behind, WrongDate<>::NobodyElse, TimeSpan::FromHours(2));
  world.game.WaitForTitle();
  EXPECT_NEAR((QivUnbiasedTime::UtcNow() - before).TotalHours(), 2, 0.1);
}

// The first start is offline, the second comes 20 days later with a site. If the phone is off by
// the same amount both times, the first day can be worked out afterwards, even at 400 days. If the
// date was changed in between, it cannot, and the installation counts from the confirmed start, 20
// days later.
TEST(WrongDateTest, TheFirstDayIsKnownAlsoWhenItWasOffline) {
  const struct {
    const char* name;
    double daysAhead, laterAhead;
    bool isKnown;
  } cases[] = {
      {"a right date", 0, 0, true},
      {"a wrong one", 400, 400, true},
      {"one that was put right meanwhile", 400, 0, false},
      {"an empty battery, the same", -19000, 0, false},
  };
  for (const auto& [name, daysAhead, laterAhead, isKnown] : cases) {
    SCOPED_TRACE(name);
    WrongDate<> world;
    world.game.WaitForTitle();
    // Taken before the phone is set wrong, so it is the day to compare with.
    const DateTime today = DateTime::UtcNow();
    world.StartOnNewPhone(TimeSpan::FromDays(daysAhead), WrongDate<>::NobodyElse);
    world.game.WaitForTitle();
    world.Restart(TimeSpan::FromDays(laterAhead), WrongDate<>::Site, TimeSpan::FromDays(20));
    world.game.WaitForTitle();
    const DateTime installed = The<LocalAnalytics>()->LocalData()->InstallationDate;
    EXPECT_NEAR((installed - today).TotalDays(), isKnown ? 0 : 20, 0.1);
  }
}

// What older versions have left is the end of their last session.
TEST(WrongDateTest, AnUpdateUnderAWrongDateTakesNothing) {
  const struct {
    const char* name;
    double daysAhead;
    WrongDate<>::Source source;
  } cases[] = {
      {"a month ahead, a slow site", 31, WrongDate<>::SlowSite},
      {"an empty battery, a slow site", -19000, WrongDate<>::SlowSite},
      {"an empty battery, no network", -19000, WrongDate<>::NobodyElse},
  };
  for (const auto& [name, daysAhead, source] : cases) {
    PlayerWithEverything world({.prepare = [] {
      // Removes what the clock itself has stored and leaves the rest of the save, so the features
      // still hold their dates while the clock has no memory of its own.
      for (const char* key : {"LastUsed", "LastConfirmed", "Offset"})
        Preferences::Delete(std::string("QivUnbiasedTime.") + key);
    }});
    world.ComeBack(daysAhead, source);
    world.HasLostNothing(name);
  }
}

// What is taken while the phone shows a date that lies a month ahead, and nobody knows better.
struct Taken {
  const char* name;
  // Begins a wait or a running time, again without captures.
  void (*take)();
  TimeSpan (*left)();  // until it can be taken again
  double hours;        // at most
};

// clang-format off
const Taken taken[] = {
    {"free gift", [] { The<PlayGiftManager>()->Reset(); }, [] { return The<PlayGiftManager>()->GetTimeRemaining(); }, AppConfig::FREE_GIFT_TIMER_HOURS},
    {"piggy bank", [] { GoldPiggy()->CloseBank(); }, [] { return The<QivEventManager>()->GetTimeRemaining(GoldPiggyBankManager::PIGGY_READY_KEY); }, 24},
    {"treasure", [] { The<EndlessTreasureManager>()->StartNewEvent(); }, [] { return The<QivEventManager>()->GetTimeRemaining(EndlessTreasureManager::EVENT_READY_KEY); }, 168},
    {"calendar", [] { QivObscuredPrefs::SetDate(DailyLoginReward::PP_KEY_REWARD_READY_TIME, QivUnbiasedTime::UtcNow().AddDays(1)); }, [] { return DailyLoginReward::GetTimeLeftForNextReward(); }, 24},
    {"royal chest", [] { The<RoyaltyPassManager>()->FreeRewardsCollected(); }, [] { return The<RoyaltyPassManager>()->GetDailyRemainingTime(); }, 24},
    {"royal continue", [] { The<RoyaltyPassManager>()->SetTimerForNextContinue(); }, [] { return QivJsonConvert::DeserializeObscuredPrefs<RoyaltyPassPerks>("royaltypass.Perks").NextContinueAvailableTime - QivUnbiasedTime::Now(); }, 24},
    {"paid supplies", [] { The<AdventureSuppliesManager>()->PurchaseSuccess({}); }, [] { return The<AdventureSuppliesManager>()->CurrentData().NextRewardTime - QivUnbiasedTime::Now(); }, 24},
    {"bonanza", [] { The<CoinBonanzaManager>()->ShowEventStartPopUp(); }, [] { return QivObscuredPrefs::GetDate(CoinBonanzaManager::PP_NEXT_AVAILABILITY) - QivUnbiasedTime::UtcNow(); }, 26},
    {"race, whose first rival sets out", [] { The<MultiplayerRaceManager>()->StartNewRace(); The<MultiplayerRaceManager>()->SetBoolForNewRacePopUp(); }, [] { return TimeSpan::FromMinutes(1) - TimeSpan::FromSeconds(The<MultiplayerRaceManager>()->SecondsSinceStart()); }, 1},
    {"harvest", [] { The<FlowerHarvestManager>()->StartEvent(); }, [] { return The<FlowerHarvestManager>()->saveData->CooldownEndTime - QivUnbiasedTime::Now(); }, 16 * 24},
    {"video quest", [] { The<QivQuestManager>()->VideoQuestData = nullptr; The<QivQuestManager>()->Refresh(); }, [] { return The<QivQuestManager>()->VideoQuestData->GetTimeRemaining(); }, 24},
    {"love tale", [] { The<LoveTaleHandler>()->StartLoveTale(); The<LoveTaleHandler>()->ShowIntro(); }, [] { return The<LoveTaleHandler>()->GetRemainingTime(); }, 36},
    {"next love tale", [] { The<LoveTaleHandler>()->SetEventEnd(); }, [] { return The<LoveTaleHandler>()->GetRemainingWaitingTime(); }, 144},
    {"treasure in the way", [] { The<EndlessTreasureManager>()->StartNewEvent(); }, [] { return The<EndlessTreasureManager>()->localData->EndTime - QivUnbiasedTime::UtcNow(); }, 48},
    {"wager", [] { The<WagerEventManager>()->ShowEventStartPopUp(); }, [] { return The<WagerEventManager>()->EventData->EndTime - QivUnbiasedTime::UtcNow(); }, 48},
    {"key rush", [] { The<LiveEventManager>()->LiveEventData = LiveEventManager::StartLiveEvent(LiveEvent::KeyRush, 24 * 60); The<LiveEventManager>()->SaveLocal(); }, [] { return The<LiveEventManager>()->LiveEventData->GetNextEventStartTime() - QivUnbiasedTime::UtcNow(); }, 48},
    {"island", [] { The<CupidIslandManager>()->StartNewEvent(); }, [] { return The<CupidIslandManager>()->GetRemainingTimeSpan(); }, 48},
    {"thief", [] { The<CatchTheThiefController>()->StartCatchTheThiefEvent(91); }, [] { return The<CatchTheThiefController>()->GetRemainingTime(); }, 4},
    {"treasure that was bought", [] { QivPlayerPrefs::SetDate(EndlessTreasureManager::PP_ET_LAST_IAP_DATE, EndlessTreasureManager::Now()); }, [] { return EndlessTreasureManager::GetLastEndlessIapDate().AddDays(15) - QivUnbiasedTime::UtcNow(); }, 15 * 24},
    {"workshop", [] { The<SantaWorkshopManager>()->StartEvent(); }, [] { return The<SantaWorkshopManager>()->playerProgress->GetRemainingTime(); }, 14 * 24},
    {"daily snowballs", [] { The<SantaWorkshopManager>()->GiveDailyReward(); }, [] { return The<SantaWorkshopManager>()->playerProgress->lastRewardCollectTime.AddDays(1) - QivUnbiasedTime::Now(); }, 24},
    {"city pack", [] { The<RoyalPackManager>()->ActivateNextPack(); }, [] { return The<RoyalPackManager>()->GetRemainingTime(); }, 48},
    {"endless lives", [] { The<ItemManager>()->SetInfinite(15); }, [] { return The<ItemManager>()->GetInfiniteTimeRemaining(); }, 100},
};
// clang-format on

TEST(WrongDateTest, NoWaitIsLongerThanItself) {
  using World = WrongDate<>;
  // Everything is taken while the phone is 31 days ahead and no site can contradict. Then the
  // phone is put right without any time passing. A wait stored as a plain date would now be too
  // long by 31 * 24 = 744 hours, for the piggy bank 768 instead of 24.
  World world;
  Player& game = world.game;
  game.OpenMap(91);
  // The row "royal continue" reads its time straight from this entry, so a fresh record is stored
  // there before the rows run.
  QivJsonConvert::SerializeObscuredPrefs("royaltypass.Perks", MakeShared<RoyaltyPassPerks>());
  world.Restart(TimeSpan::FromDays(31), World::NobodyElse);
  game.ReturnToMap();
  // The rows run in the order of the table and in one world, and some touch the same feature:
  // "next love tale" ends what "love tale" has begun. Each remaining time is therefore asked for
  // right after its own row.
  for (const Taken& row : taken) {
    row.take();
    // A wait of zero would meet any upper limit at the end without showing anything.
    EXPECT_GT(row.left(), TimeSpan()) << row.name;
  }
  game.Run(1);
  world.Restart(TimeSpan(), World::Site);
  game.ReturnToMap();
  // Only upper limits are checked. A wait may have become shorter or may be over, but it must not
  // be longer than it would be with a right date.
  for (const Taken& row : taken) EXPECT_LE(row.left().TotalHours(), row.hours) << row.name;
}

// The new month begins on the map, when the date is known, and not at the next arrival.
TEST(WrongDateTest, AnAbsenceCountsAlsoWhenItIsNoticedLate) {
  for (const bool isSilent : {false, true}) {
    SCOPED_TRACE(isSilent ? "no site answers" : "a slow site");
    WrongDate<> world;
    Player& game = world.game;
    game.WaitForTitle();
    // The map opens two days later, on 29 December, so the five days away end on 3 January 2025,
    // in another month and another year.
    game.SetDate(DateTime(2024, 12, 27).AddHours(10));
    game.OpenMap(91);
    The<TundrelPassManager>()->StartEvent();
    The<FlowerHarvestManager>()->StartEvent();
    // Remembered before the absence, to show below that the days away were charged to the harvest
    // too.
    const float coins = The<FlowerHarvestManager>()->CoinsAvailable();
    world.Restart(TimeSpan(), WrongDate<>::SlowSite, TimeSpan::FromDays(5));
    // Delays the site so far that it does not answer within this test, so the game has to accept
    // the phone's date by itself.
    if (isSilent) Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(1000);
    game.ReturnToMap();
    // The player is already on the map when the clock moves on to the new year. Nothing below
    // brings him there a second time.
    game.RunUntil([] { return QivUnbiasedTime::UtcNow().Year() == 2025; }, 60);
    // The first pin after the change has to count for January: month 1 with a single pin, and
    // nothing left over from December.
    The<TundrelPassManager>()->AddGoldPin(91, true);
    EXPECT_EQ(The<TundrelPassManager>()->playerProgress->CurrentSeasonMonth, 1);
    EXPECT_EQ(The<TundrelPassManager>()->GetFirstPinsCollectedForCurrentTier(), 1);
    EXPECT_LT(The<FlowerHarvestManager>()->CoinsAvailable(), coins);
  }
}

// What began while the clock still stood where he left would be over now.
TEST(WrongDateTest, WhatBeginsAfterAnAbsenceHasItsWholeTime) {
  // Used for a key rush, which has to be asked for, unlike the events that begin on arrival.
  const auto askForKeyRush = [] {
    The<LocalAnalytics>()->LocalData()->NumUniqueDays = 11;
    The<LiveEventManager>()->CheckForEvent();  // as the dialog of each level does
  };
  const auto keyRushLeft = [] {
    const auto events = The<LiveEventManager>();
    // Without a running event the time left is zero, which fails the lower limit of 24 hours.
    return events->IsEventLive() ? events->GetLiveEventEndTime() - QivUnbiasedTime::UtcNow() : TimeSpan();
  };
  const auto beginRace = [] {
    const auto race = The<MultiplayerRaceManager>();
    // ask is called twice below, and the second call must not replace a race that the first one
    // has begun.
    if (race->IsRaceStarted()) return;
    race->StartNewRace();
    race->SetBoolForNewRacePopUp();
  };
  const auto raceStartsIn = [] {
    return The<MultiplayerRaceManager>()->GetRaceActualStartTime() - QivUnbiasedTime::UtcNow();
  };
  const struct {
    const char* greeting;
    void (*ask)();
    TimeSpan (*left)();
    // The time left has to be above leastHours less 0.1, which is six minutes, and not above
    // mostHours. For the race both are 0: its start lies at most six minutes back and not in the
    // future.
    double leastHours, mostHours;
  } cases[] = {
      {"bonanza", [] {}, [] { return The<CoinBonanzaManager>()->GetTimeRemaining(); }, 2, 2},
      {"treasure", [] {}, [] { return The<EndlessTreasureManager>()->RemainingTime(); }, 48, 48},
      {"thief", [] {}, [] { return The<CatchTheThiefController>()->GetRemainingTime(); }, 3, 3},
      {"crown rush", askForKeyRush, keyRushLeft, 24, 30},
      {"race", beginRace, raceStartsIn, 0, 0},
  };
  // The 36 hours away are longer than the 24 to 30 hours of a key rush. One that began by the
  // clock of the last session would be over as soon as the clock is put forward, and a treasure
  // would have 12 of its 48 hours left.
  for (const auto& [greeting, ask, left, leastHours, mostHours] : cases) {
    SCOPED_TRACE(greeting);
    WrongDate<> world;
    Player& game = world.game;
    // Chooses which event may greet him, so that each case looks at one event alone.
    game.LetGreet(greeting);
    game.OpenMap(135);
    LevelPlayerPrefs::SetMaxUnlockedLevel(136);
    game.SeeGreetings();
    SeasonalPackManager::SetPackSeen(PackType::WELCOME);
    world.Restart(TimeSpan(), WrongDate<>::NoInternet, TimeSpan::FromHours(36));
    game.ReturnToMap();
    // Asked once while the date is in doubt and again when it has settled. Whether the event
    // begins at the first or only at the second, its time has to be whole.
    ask();
    game.CloseGreetings();
    game.RunUntil(&QivUnbiasedTime::HasSettled, 60);
    ask();
    // Measured only after the clock has settled, since before that the time left would look whole
    // in either case.
    const double hours = left().TotalHours();
    EXPECT_GT(hours, leastHours - 0.1);
    EXPECT_LE(hours, mostHours);
  }
}

// A purchase may be delivered before a slow site has told that a night has passed, and the game may end before that.
TEST(WrongDateTest, WhatIsGivenInDoubtLastsItsTime) {
  using World = WrongDate<>;
  const struct {
    const char* name;
    std::vector<World::Source> starts;  // after that
    bool returns = false;               // before that, without a network
  } cases[] = {
      {"he stays", {}},
      {"the game ends", {World::Site}},
      {"it ends in doubt again and again", {World::SlowSite, World::SlowSite, World::Site}},
      {"a start without a network between", {World::Phone, World::Site}},
      {"a return without one", {World::Site}, true},
  };
  // Nine hours have passed, but the clock may not know it when 30 minutes of endless lives and
  // splash are given. Counted from the old time, they would be over by eight and a half hours once
  // the site answers.
  for (const auto& [name, starts, returns] : cases) {
    SCOPED_TRACE(name);
    World world;
    Player& game = world.game;
    game.OpenMap(91);
    world.Restart(TimeSpan(), World::SlowSite, TimeSpan::FromHours(9));
    game.ReturnToMap();
    The<ItemManager>()->SetInfinite(30);
    The<BoostManager>()->AddBoost(BoostType::Infinite_Splash, 30, false, ReasonLabel::Testing, false, 0);
    // Leaves and returns with the game still running, whereas each entry of starts is a new start.
    // After either, the game still has to know that the gift was given in doubt.
    if (returns) world.LeaveFor(TimeSpan(), World::Phone);
    for (const World::Source source : starts) {
      world.Restart(TimeSpan(), source);
      game.WaitForTitle();
    }
    game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
    const TimeSpan splash = The<BoostManager>()->GetTimeRemainingForInfiniteBoost(BoostType::Infinite_Splash);
    // No true time was added since the gift, so almost all of the 30 minutes must be left. The 1.5
    // minutes allow for what the starts and the wait themselves take.
    EXPECT_NEAR(The<ItemManager>()->GetInfiniteTimeRemaining().TotalMinutes(), 30, 1.5);
    EXPECT_NEAR(splash.TotalMinutes(), 30, 1.5);
  }
}

// The gift is given while the phone shows a date about 52 years back. One minute later a site
// tells the true one, and the clock leaps forward by 19000 days. The end of the gift has to leap
// with it, so about 29 of the 30 minutes are left, within the tolerance of 1.5.
TEST(WrongDateTest, WhatIsGivenAfterAnEmptyBatteryLastsItsTime) {
  using World = WrongDate<>;
  World world;
  world.game.OpenMap(91);
  world.Restart(TimeSpan::FromDays(-19000), World::NobodyElse, TimeSpan::FromHours(9));
  world.game.ReturnToMap();
  The<ItemManager>()->SetInfinite(30);
  The<BoostManager>()->AddBoost(BoostType::Infinite_Splash, 30, false, ReasonLabel::Testing, false, 0);
  world.LeaveFor(TimeSpan(), World::Site, TimeSpan::FromMinutes(1));
  world.game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
  const TimeSpan splash = The<BoostManager>()->GetTimeRemainingForInfiniteBoost(BoostType::Infinite_Splash);
  EXPECT_NEAR(The<ItemManager>()->GetInfiniteTimeRemaining().TotalMinutes(), 30, 1.5);
  EXPECT_NEAR(splash.TotalMinutes(), 30, 1.5);
}

TEST(WrongDateTest, TheHarvestTellsWhatWasLostAlsoWithoutANetwork) {
  WrongDate<> world;
  world.game.OpenMap(91);
  const auto harvest = The<FlowerHarvestManager>();
  harvest->StartEvent();
  const float before = harvest->CoinsAvailable();
  // The game is left but not ended, and comes back with only the phone to tell that 13 hours have
  // passed.
  world.LeaveFor(TimeSpan(), WrongDate<>::Phone, TimeSpan::FromHours(13));
  world.game.Run(1);
  EXPECT_LT(harvest->CoinsAvailable(), before - 100);
  // The loss that is told has to match the one that took place. The difference of up to 2 leaves
  // room for coins that go while the test reads the two values.
  EXPECT_NEAR(harvest->CoinsLost, before - harvest->CoinsAvailable(), 2);
}

// The other side of the tests above: the nine hours before the gift must not shorten it, but the
// 20 hours after it must. Two hours are given and 20 go by, so nothing may be left, whether the
// game was ended or only paused.
TEST(WrongDateTest, WhatIsGivenWithoutANetworkRunsOutWhileThePlayerIsAway) {
  using World = WrongDate<>;
  for (const bool ends : {false, true}) {
    SCOPED_TRACE(ends ? "ended" : "paused");
    World world;
    world.game.OpenMap(91);
    world.Restart(TimeSpan(), World::Phone, TimeSpan::FromHours(9));
    world.game.ReturnToMap();
    The<ItemManager>()->SetInfinite(120);
    The<BoostManager>()->AddBoost(BoostType::Infinite_Splash, 120, false, ReasonLabel::Testing, false, 0);
    if (ends) {
      world.Restart(TimeSpan(), World::Site, TimeSpan::FromHours(20));
      world.game.WaitForTitle();
    } else {
      world.LeaveFor(TimeSpan(), World::Site, TimeSpan::FromHours(20));
    }
    world.game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
    // At most zero, since a time that has run out may also be told as a negative one.
    EXPECT_LE(The<ItemManager>()->GetInfiniteTimeRemaining(), TimeSpan());
    EXPECT_LE(The<BoostManager>()->GetTimeRemainingForInfiniteBoost(BoostType::Infinite_Splash), TimeSpan());
  }
}

TEST(WrongDateTest, OffersKeepTheirDistanceOnASlowPhone) {
  WrongDate<> world;
  world.game.OpenMap(60);
  // The phone is 15 minutes slow, but a site has told the true time, so the game's clock and the
  // phone's differ.
  world.Restart(TimeSpan::FromMinutes(-15), WrongDate<>::Site);
  world.game.ReturnToMap();
  world.game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
  ShowAdPopup::SetTime("AnyPopup");
  // Asked right after SetTime, so hardly any time has passed. If one call went by the phone and
  // the other by the confirmed date, the 15 minutes between them would pass for time since the
  // last offer.
  EXPECT_FALSE(ShowAdPopup::CheckDeltaTime("AnyPopup", 60));
}

TEST(WrongDateTest, NobodyWaitsLongForANetworkThatSwallowsEveryQuestion) {
  WrongDate<> world;
  world.game.OpenMap(91);
  world.game.Pause();
  // Moved while the game is paused, and the servers are silenced before it resumes, so the return
  // meets both the jump and the silence at once.
  DeviceClock::Move(TimeSpan::FromHours(9));
  Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(1000);
  Service<WebServers>::As<LocalWebServers>()->LoseTimePool();
  world.game.Resume();
  EXPECT_FALSE(QivUnbiasedTime::HasCaughtUp());
  // No source answers within these 13 seconds, so the clock can only have caught up because the
  // game has stopped waiting.
  world.game.RunUntil(&QivUnbiasedTime::HasCaughtUp, 13);
}

// Nor does an arrival that has waited for the date pass for a later one.
TEST(WrongDateTest, TheFirstArrivalOffersNothingAlsoWhenTheDateComesLate) {
  for (const int level : {60, 74, 88, 95}) {
    WrongDate<> world;
    Player& game = world.game;
    game.OpenMap(level);
    world.Restart(TimeSpan(), WrongDate<>::NoInternet, TimeSpan::FromHours(36));
    // With the sites silent too, the date is settled late, when the player is already on the map.
    Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(1000);
    game.WaitForTitle();
    game.Tap("Buttons/Play");
    game.WaitForCurtain();
    // Much longer than the 13 seconds within which the clock gives up waiting above, so an offer
    // set off by the late date would have appeared by now.
    game.Run(32);
    // The button can only be tapped when nothing lies over it, so this one check rules out each
    // kind of popup.
    EXPECT_TRUE(game.CanTap("Guides/Play")) << level;
  }
}

}  // namespace
