/*
 * Checks the turning of a wheel by itself, and then the daily wheel on the map with its spins and
 * prices. The first tests put a LuckyWheel on a plain disc and look at where it stops and how fast
 * it turns. The others go through OpenWheel, which lets the spin timer run out before the player
 * returns, and then compare spins, gems and the shown price. Gems and spins are shared by the
 * whole game, so the tests set them to known amounts before they count.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/text/Text.h"
#include "engine/world/Time.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/wheel/LuckyWheel.h"
#include "rewards/wheel/SpinWheelSection.h"

namespace {

TEST(LuckyWheelTest, StopsWhereItWasToldHoweverItIsTurned) {
  Driver game{{.content = "tests/engine/data"}};
  const auto wheel = GameObject::Create("Wheel")->Add<LuckyWheel>();
  wheel->wheelImage = GameObject::Create("Disc");
  // At 60 steps a second, a pace of 6 makes each step 6/60 = 0.1 seconds of game time. The wheel
  // must still not overshoot its part.
  for (const float pace : {1, 6}) {  // the second is a phone that shows ten pictures a second
    Time::SetScale(pace);
    for (const float power : {0.1f, 0.8f, 1.7f, 2.5f, 9.0f}) {
      // Goes one beyond either end: -1 has to stop at part 0 and 8 at part 7.
      for (int part = -1; part <= 8; part++) {
        // Parts are never negative, so -1 means that the wheel still turns. The callback writes
        // into this variable, and the wait below ends before it goes out of scope.
        int result = -1;
        wheel->Initialize(part, {}, {}, [&](int stopped) { result = stopped; });
        wheel->SetHeightDelta(power);
        game.RunUntil([&] { return result >= 0; }, 12);
        EXPECT_EQ(result, std::clamp(part, 0, 7)) << power << " at pace " << pace;
      }
    }
  }
  // The scale is set by a static call and doesn't belong to this game, so it is put back for
  // whatever runs next.
  Time::SetScale(1);
}

TEST(LuckyWheelTest, TurnsFasterTheLongerItWasHeld) {
  Driver game{{.content = "tests/engine/data"}};
  const auto wheel = GameObject::Create("Wheel")->Add<LuckyWheel>();
  wheel->wheelImage = GameObject::Create("Disc");
  // Gives the speed in degrees per second, taken from a single step one second after the release.
  // The angle falls while the wheel turns and jumps at zero: from 5 to 355 is -350, which becomes
  // 10 degrees a step, or 600 a second.
  const auto turned = [&](double seconds) {
    wheel->Initialize(3, {}, {}, {});
    wheel->TapDown();
    game.Run(seconds);
    wheel->TapUp();
    game.Run(1);
    const float before = wheel->GetAngle();
    game.Step();
    const float moved = before - wheel->GetAngle();
    // The wheel has to come to rest before the next press, and before the check at the end that it
    // stands still.
    game.Run(10);
    return (moved < 0 ? moved + 360 : moved) * 60;
  };
  EXPECT_NEAR(turned(0.2), 150, 5);
  EXPECT_NEAR(turned(2), 600, 15);
  // The speed isn't simply in proportion to the time: two seconds give 300 for each second held,
  // but five give 900 and not 1500.
  EXPECT_NEAR(turned(5), 900, 15);
  wheel->TapUp();  // without a press
  EXPECT_FALSE(wheel->isRotating());
}

class DailyWheelTest : public testing::Test {
 protected:
  void OpenWheel(int level) {
    game.OpenMap(level);
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    // Makes sure that it is the timer that brings the wheel, not the mere arrival on the map.
    EXPECT_FALSE(game.Find("SpinWheelUI"));
    QivEventManager::Instance()->NowEvent(PlayGiftManager::SPIN_TIMER);
    game.ComeBackFrom(5);
    game.RunUntil([&] { return game.CanTap("SpinWheelUI/Board/Spin"); });
    PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(false);  // or the jackpot wheel follows
    game.Run(0.5);
  }
  // What is neither gems nor lives is looked up as a boost. The jackpot is none of these, so
  // callers leave it out.
  static int Held(GiftType gift) {
    if (gift == GiftType::GEMS) return ItemManager::Gems;
    if (gift == GiftType::LIFE) return ItemManager::Lifes;
    return BoostManager::Instance()->GetBoostCount(QivExtensions::ToBoostType(gift));
  }
  std::string Price() { return game.Get<RichText>("Board/Buy/Price")->text; }

  PlayedMap game;
};

TEST_F(DailyWheelTest, GivesWhatStandsBelowThePointerAndThenCostsGems) {
  OpenWheel(45);
  // Where the wheel will stop isn't known yet, so the count of each prize on the disc is noted. A
  // prize that stands there twice is just noted twice with the same number.
  Dictionary<GiftType, int> before;
  for (int part = 0; part < 8; part++) {
    const auto section = game.Get<SpinWheelSection>("Disc/" + std::to_string(part));
    if (section->_giftType != GiftType::JACKPOT) before.Set(section->_giftType, Held(section->_giftType));
  }
  game.Hold("Board/Spin", 1);
  // The spin is taken on release, while the wheel still turns, and until it stops the board can't
  // be closed.
  EXPECT_EQ(*ItemManager::Spins, 0);
  EXPECT_FALSE(game.CanTap("Board/Close"));
  game.RunUntil([&] { return game.CanTap("Board/Buy"); });

  // Eight parts share the circle, 45 degrees each, so an angle of 100 means part 2.
  const int part = static_cast<int>(game.Get<LuckyWheel>("Board/Wheel")->GetAngle() / 45);
  const auto won = game.Get<SpinWheelSection>("Disc/" + std::to_string(part));
  if (won->_giftType != GiftType::JACKPOT) {
    const int gained = Held(won->_giftType) - before[won->_giftType];
    EXPECT_EQ("X" + std::to_string(gained), game.Get<RichText>("Disc/" + std::to_string(part) + "/Count")->text);
  }

  EXPECT_EQ(Price(), "400");
  // Adds the difference, which may be negative: with 1000 gems it is -600. The player then has
  // exactly the price, and the purchase must leave nothing.
  ItemManager::Instance()->AddGems(400 - ItemManager::Gems, ReasonLabel::Testing);
  game.Run(2);
  game.Tap("Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, 0);
  game.RunUntil([&] { return game.CanTap("Board/Buy"); });
  EXPECT_EQ(Price(), "600");
  ItemManager::Instance()->AddGems(-ItemManager::Gems, ReasonLabel::Testing);
  game.Run(2);
  // Without gems the same button closes the wheel and leads to the store.
  game.Tap("Board/Buy");
  game.Run(2);
  EXPECT_TRUE(PaginationTabController::Instance()->IsStoreOpen());
  EXPECT_FALSE(game.Find("SpinWheelUI"));
}

TEST_F(DailyWheelTest, SaysTheNewPriceBeforeItTakesIt) {
  OpenWheel(20);
  game.Hold("Board/Spin", 1);
  game.RunUntil([&] { return game.CanTap("Board/Buy"); });
  ItemManager::Instance()->AddGems(1000 - ItemManager::Gems, ReasonLabel::Testing);
  game.Run(2);
  ConfigDownloader::Instance()->config()->setting->Adjust = 1.5f;
  AppConfig::AdjustConfigFactor();
  // The factor has made 400 into 600 behind the open board. This tap just shows the new price and
  // takes nothing; the next one takes 600 of the 1000.
  game.Tap("Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, 1000);
  EXPECT_EQ(Price(), "600");
  game.Run(1);
  game.Tap("Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, 400);

  game.RunUntil([&] { return game.CanTap("Board/Close") && game.CanTap("Board/Buy"); });
  EXPECT_EQ(Price(), "900");
  game.Tap("Board/Close");
  // The price before the factor has risen to 600 by now: it was 900 at 1.5 and is 300 at 0.5.
  ConfigDownloader::Instance()->config()->setting->Adjust = 0.5f;
  AppConfig::AdjustConfigFactor();
  game.TapWhenShown("Tabs/Gifts");
  EXPECT_EQ(game.Get<RichText>("Gifts/Wheel/Price/Number")->text, "300");
}

TEST_F(DailyWheelTest, TurnsByItsRopeAndComesOnceADay) {
  OpenWheel(20);
  game.Drag("Board/Rope", "Board/Hint", 0.4);
  game.Run(0.2);
  EXPECT_TRUE(game.Get<LuckyWheel>("Board/Wheel")->isRotating());
  game.RunUntil([&] { return game.CanTap("Board/Close") && game.CanTap("Board/Buy"); });
  game.Run(1.5);
  ItemManager::Instance()->AddGems(400, ReasonLabel::Testing);
  // The board still offers to sell a spin when the free one comes, so the tap must not charge for
  // it.
  PlayGiftManager::Instance()->AddFreeSpin();
  game.Tap("Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, 400) << "a free spin has just come";
  // With no spin left and the day not over, the return to the map has nothing to open the wheel
  // for.
  ItemManager::Instance()->SpendSpin(1);
  game.Tap("Board/Close");
  game.Run(1);
  game.ComeBackFrom(5);
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  EXPECT_FALSE(game.Find("SpinWheelUI"));

  game.TapWhenShown("Tabs/Gifts");
  // The tab stays open over the change of day, so the spin has to come without a return to the
  // map.
  game.MoveDate(TimeSpan::FromDays(1));
  game.Run(2);
  EXPECT_EQ(*ItemManager::Spins, 1);
}

TEST_F(DailyWheelTest, WhoWaitsThereForTheFreeSpinCanTurnItOnce) {
  game.OpenMap(20);
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  QivEventManager::Instance()->NowEvent(PlayGiftManager::SPIN_TIMER);
  game.TapWhenShown("Tabs/Gifts");  // whose button looks for it, too
  game.TapWhenShown("Gifts/Wheel");
  game.RunUntil([&] { return game.CanTap("Board/Spin"); });
  // The different waits shift the press against the regular looks for a new spin. A spin that was
  // given twice would leave a count other than 0 after the turn. The new day at the end of a round
  // brings the spin for the next.
  for (const double moment : {0.1, 0.3, 0.6, 0.8}) {
    game.Run(moment);
    EXPECT_EQ(*ItemManager::Spins, 1);
    PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(false);  // or the jackpot wheel follows
    game.Hold("Board/Spin", 1);
    EXPECT_EQ(*ItemManager::Spins, 0) << moment;
    game.RunUntil([&] { return game.CanTap("Board/Buy") && game.CanTap("Board/Close"); });
    game.MoveDate(TimeSpan::FromDays(1));
    game.Run(2);
  }
}

TEST_F(DailyWheelTest, APlayerWhoDoesNotPayIsOfferedAVideoEveryOtherTime) {
  game.OpenMap(150);
  const auto manager = PlayGiftManager::Instance();
  for (const bool isForVideos : {true, false, true}) {
    // No spin is used in between, so the second and third call find one already there and the
    // count stays at 1.
    manager->AddFreeSpin();
    EXPECT_EQ(manager->CanShowAdBasedPremiumSpin(), isForVideos);
  }
  EXPECT_EQ(*ItemManager::Spins, 1);  // never more
}

}  // namespace
