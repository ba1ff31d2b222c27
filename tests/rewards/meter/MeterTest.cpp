/*
 * Wins level 22 and checks the reward meter on its win screen, which multiplies what the level
 * earned once a rewarded video has been watched. WinLevel brings the game to that screen,
 * ShowMeter puts up a chosen meter, and the tests tap its claim button under different conditions
 * of video and network. The bank and the bonanza counters are shared singletons, so the bank is
 * emptied before each test and claims are judged by what they change.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/net/QivReachability.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/net/Reachability.h"
#include "engine/world/Scenes.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/BannerAds.h"
#include "rewards/meter/WinScreenMeters.h"
#include "rewards/meter/WinScreenRewardSystem.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

namespace {

const std::string meterClaim = "Board/Claim", next = "WinMenu/Panel/Next";

int InBank() { return GoldPiggyBankManager::Instance()->CollectedCoin(); }
void EmptyBank() { GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false); }

void WinLevel(Driver& game) {
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap(next); }, 90);
  game.Run(1);
}

// Whatever chance has decided.
Ref<WinScreenMeterCommon> ShowMeter(Driver& game, int number) {
  // GetMeter names the meter that follows the last one saved, so number - 1 brings up number:
  // saving 0 gives meter 1, and saving 4 gives meter 5.
  WinScreenRewardSystem::SaveShownMeter(number - 1);
  Scenes::FindFirst<WinScreenRewardSystem>()->ShowRewardMultiplierMeter();
  game.Run(0.5);
  return Scenes::FindFirst<WinScreenMeterCommon>();
}

class MeterTest : public testing::Test {
 protected:
  void SetUp() override { EmptyBank(); }
  // An empty text means that the row is hidden, since a label out of view may still hold an
  // amount.
  std::string Shown(const std::string& entry) {
    const auto count = game.Get<QivText>("Earned/" + entry + "/Count");
    return count->gameObject->IsActiveInTree() ? count->Get() : "";
  }

  // Level 22 is also the highest one unlocked, so winning it is no replay and earns rewards. As a
  // member, game is built before SetUp runs, so EmptyBank works on a running game.
  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }}};
};

TEST_F(MeterTest, EachMeterMeetsAllMultipliersAndPaysTheOneItStopsAt) {
  WinLevel(game);
  const int earned = InBank();
  ASSERT_GT(earned, 0);
  EXPECT_EQ(Shown("Piggy"), std::to_string(earned));
  EXPECT_EQ(Shown("Coins"), "50");
  int offers = 0;
  // Each true adds 1. At an even chance 200 draws give about 100 offers with a standard deviation
  // near 7, so a margin of 30 hardly ever fails by bad luck.
  for (int win = 0; win < 200; win++) offers += WinScreenRewardSystem::CanEnableRewardMultiplierMeter();
  EXPECT_NEAR(offers, 100, 30);

  for (int number = 1; number <= 5; number++) {
    SCOPED_TRACE(number);
    // Set again in each round, because the claim of the round before has multiplied WonCoins.
    CoinBonanzaManager::Instance()->coinCollectedInLastLevel = 5;
    CoinBonanzaManager::WonCoins = 5;
    const auto meter = ShowMeter(game, number);
    EXPECT_EQ(Scenes::FindFirst<WinScreenRewardSystem>()->GetMeter(), number % 5 + 1);
    std::set<std::string> captions;
    for (int step = 0; step < 80; step++, game.Step()) captions.insert(meter->claimText->Get());
    EXPECT_EQ(captions, (std::set<std::string>{"Claim x1.5", "Claim x2", "Claim x3"}));
    game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
    const int before = InBank();
    game.Tap(meterClaim);
    // Read after the tap, when the meter has stopped, and before it is destroyed, which is what
    // !meter waits for.
    const float times = meter->GetMultiplier();
    EXPECT_FALSE(game.CanTap(next));
    game.RunUntil([&] { return !meter; });
    // The bank already holds the win, so a claim adds just the difference, with fractions cut off:
    // 25 coins at 1.5 make 37, and 12 are added. The base stays at earned in every round, so
    // multipliers do not build up.
    const int multiplied = static_cast<int>(static_cast<float>(earned) * times);
    EXPECT_EQ(InBank() - before, multiplied - earned);
    EXPECT_EQ(Shown("Piggy"), std::to_string(multiplied));
    EXPECT_EQ(static_cast<int>(CoinBonanzaManager::WonCoins), static_cast<int>(5 * times));
    EXPECT_TRUE(game.CanTap(next));
  }
}

TEST_F(MeterTest, AVideoThatIsClosedEarlyMultipliesNothing) {
  WinLevel(game);
  const int earned = InBank();
  const auto meter = ShowMeter(game, 3);
  Service<Ads>::As<LocalAds>()->isWatchedToTheEnd = false;
  game.Tap(meterClaim);
  game.RunUntil([&] { return !meter; });
  EXPECT_EQ(InBank(), earned);
  EXPECT_EQ(Shown("Piggy"), std::to_string(earned));
  EXPECT_TRUE(game.CanTap(next));
}

TEST_F(MeterTest, WithoutANetworkEachMeterSwingsOnAndCanBeClaimedLater) {
  WinLevel(game);
  for (int number = 1; number <= 4; number++) {
    SCOPED_TRACE(number);
    const int before = InBank();
    const auto meter = ShowMeter(game, number);
    // The video has to be there before the network goes, or the claim could fail for want of a
    // video instead.
    game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
    Reachability::Set(NetworkKind::None);
    game.RunUntil([] { return QivReachability::Instance()->IsOffline(); }, 90);
    game.Tap(meterClaim);
    game.Run(2);
    EXPECT_FALSE(game.CanTap(meterClaim));  // behind the warning
    game.PressBack();
    game.RunUntil([&] { return game.CanTap(meterClaim) && game.CanTap(next); }, 2);
    EXPECT_EQ(InBank(), before);

    Reachability::Set(NetworkKind::LocalNetwork);
    game.RunUntil([] { return !QivReachability::Instance()->IsOffline(); }, 90);
    game.Tap(meterClaim);
    game.RunUntil([&] { return !meter; });
    EXPECT_GT(InBank(), before);
  }
}

TEST_F(MeterTest, WithoutAVideoClaimSaysSo) {
  WinLevel(game);
  ShowMeter(game, 1);
  Service<Ads>::As<LocalAds>()->loadError = AdError{3, "No fill", {}};
  // Uses up a video that was loaded before loadError was set, so that the next load runs into the
  // error and the claim finds none.
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("Elsewhere"));
  game.Run(3);
  game.Tap(meterClaim);
  game.RunUntil([] { return QivToast::Instance()->textUI->Get() == "Ad is loading"; }, 10);
  EXPECT_TRUE(game.CanTap(meterClaim) && game.CanTap(next));
}

TEST_F(MeterTest, WhatALateVideoAddsToTheBonanzaIsPaidAfterTheRest) {
  WinLevel(game);
  CoinBonanzaManager::Instance()->coinCollectedInLastLevel = CoinBonanzaManager::WonCoins = 100;
  const auto meter = ShowMeter(game, 1);
  const auto ads = Service<Ads>::As<LocalAds>();
  // Keeps the video requests open until Complete ends them by name, here long after the player has
  // left the screen.
  ads->HoldRequests();
  game.Tap(meterClaim);
  const float times = meter->GetMultiplier();
  game.Run(11);
  game.Tap(next);
  game.RunUntil([] { return Constants::Levels::IsMap(); });
  game.RunUntil([] { return CoinBonanzaManager::WonCoins == 0; });
  game.Run(10);
  // Counted once the plain 100 has been paid on the map, so the difference is the late extra
  // alone: at x1.5 that is 150 - 100 = 50.
  const int gems = ItemManager::Gems;
  ads->Complete("Open");
  game.Step(2);
  ads->Complete("Show");
  game.Run(10);
  EXPECT_EQ(ItemManager::Gems - gems, static_cast<int>(100 * times) - 100);
}

// A video pays a second after its end, when the next one may be ready.
TEST_F(MeterTest, NeitherTheChestNorTheBackKeyTakesItsRewardAway) {
  WinLevel(game);
  const int earned = InBank();
  const auto meter = ShowMeter(game, 1);
  game.Tap(meterClaim);
  game.Run(0.5);
  game.Tap("WinMenu/Panel/Chest");
  game.PressBack();
  game.Run(0.2);
  EXPECT_FALSE(game.CanTap(next));
  game.RunUntil([&] { return !meter; }, 5);
  EXPECT_GT(InBank(), earned);
}

TEST_F(MeterTest, TheScreenShowsWhatTheEventsGotAndTakesTheBannerAway) {
  EXPECT_TRUE(BannerAds::IsAdReady());
  CoinBonanzaManager::Instance()->coinCollectedInLastLevel = 60;
  SantaWorkshopManager::Instance()->SnowBallCollectedInLastMatch = 4;
  WinLevel(game);
  EXPECT_EQ(Shown("Bonanza"), "60");
  EXPECT_EQ(Shown("Snowballs"), "4");
  EXPECT_EQ(Shown("Water"), "");
  EXPECT_FALSE(BannerAds::IsAdReady());
}

TEST_F(MeterTest, AReplayEarnsNothing) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(23);
  WinLevel(game);
  EXPECT_FALSE(WinScreenRewardSystem::AreRewardsAvailable());
  EXPECT_FALSE(game.Find("Panel/Earned")->IsActive());
}

// Gives the interruption tests a claim to break into: open stops at a shown meter, and play runs
// from the tap until the meter is gone.
INTERRUPT(Meter, {.name = "Video",
                  .level = 22,
                  .prepare = [](Player&) { EmptyBank(); },
                  .open =
                      [](Player& game) {
                        game.PlayUntil(
                            [] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 120);
                        WinLevel(game);
                        ShowMeter(game, 1);
                      },
                  .play =
                      [](Player& game) {
                        game.Tap(meterClaim);
                        game.RunUntil([] { return !Scenes::FindFirst<WinScreenMeterCommon>(); });
                      },
                  .killsOnly = true});

}  // namespace
