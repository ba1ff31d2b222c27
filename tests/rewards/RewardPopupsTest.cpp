/*
 * Plays the gifts that a push message promises, from the message to what the player holds in the
 * end. ArriveWith waits until the map has finished its arrival, hands over the reward text and
 * lets the player come back to the game; Claim then taps the button of the popup. In between, the
 * reward lies in the preferences, which is why it can be offered again. Counts to compare with
 * have to be read after ArriveWith and before Claim.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/GlobalData.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/popups/ConfirmationPopup.h"

namespace {

class RewardPopupsTest : public testing::Test {
 protected:
  void ArriveWith(const std::string& reward) {
    // A map that is already open is kept, so a test may call this twice or open another level
    // beforehand.
    if (!MapGameSceneTransitioner::HasInstance() || !MapGameSceneTransitioner::Instance()->IsMapModeOn()) {
      game.OpenMap(45);
    }
    // The reward must meet the return below. Handed over earlier, it could be taken up by the
    // arrival that is still under way.
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    QivFirePushNotification::Instance()->HandleReward(reward);
    game.ComeBackFrom(5);
    game.RunUntil([&] { return game.CanTap("GenericRewardPopup/Panel/Claim/Button"); });
    game.Run(0.5);
  }
  void Claim() { game.Tap("GenericRewardPopup/Panel/Claim/Button"); }
  static bool IsStored() { return Preferences::Has(QivFirePushNotification::NotificationInGameReward); }
  static int Held(BoostType boost) { return BoostManager::Instance()->GetBoostCount(boost); }

  PlayedMap game;
};

TEST_F(RewardPopupsTest, WhatAMessagePromisedIsGivenOnTheMap) {
  ArriveWith("Inventory: 3 BOMB, 50 GEMS");
  const int gems = ItemManager::Gems, bombs = Held(BoostType::Bomb), magic = Held(BoostType::Magic);
  EXPECT_TRUE(IsStored());
  Claim();
  EXPECT_FALSE(IsStored());
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  EXPECT_EQ(*ItemManager::Gems, gems + 50);
  EXPECT_EQ(Held(BoostType::Bomb), bombs + 3);

  // The counts from above are still the base, so 3 bombs and then 2 make bombs + 5. COLORFUL in a
  // message is counted as Magic.
  ArriveWith("Chest: 2 BOMB, 1 COLORFUL");
  Claim();
  game.RunUntil([&] { return static_cast<bool>(game.Find("GenericChestReward")); });
  EXPECT_TRUE(game.Find("GenericChestReward")->GetAbove<Canvas>());  // else it isn't seen
  game.RunUntil([&] { return !game.Find("GenericChestReward"); });
  EXPECT_EQ(Held(BoostType::Bomb), bombs + 5);
  EXPECT_EQ(Held(BoostType::Magic), magic + 1);
}

TEST_F(RewardPopupsTest, APromisedBoostLeadsIntoTheNextLevel) {
  // Without "Inventory:" or "Chest:" the boost isn't just handed out: the claim begins level 45,
  // the one that ArriveWith opened.
  ArriveWith("BOMB");
  Claim();
  game.WaitForCurtain();
  EXPECT_TRUE(MapGameSceneTransitioner::Instance()->IsGameModeOn());
  EXPECT_EQ(*GlobalData::Level, 45);
  EXPECT_FALSE(*ShowAdPopup::IsPopUpOpen);
  EXPECT_FALSE(ShowAdPopup::Instance()->popupShowed);
}

TEST_F(RewardPopupsTest, APromisedBoostThatFitsNoLauncherIsAnOrdinaryGift) {
  game.OpenMap(100);  // a boost that is still locked would become coins
  ArriveWith("THUNDER_BUBBLE");
  const int held = Held(BoostType::ThunderBubble);
  Claim();
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  EXPECT_EQ(Held(BoostType::ThunderBubble), held + 1);
}

TEST_F(RewardPopupsTest, AGiftIsGivenOnceThoughTheNextComesWhileItIsShown) {
  ArriveWith("Inventory: 3 BOMB");
  const int bombs = Held(BoostType::Bomb);
  // This one comes while the first is on the screen. The claim must pay the first and leave the
  // second for the next return; the last wait fails if it was lost.
  QivFirePushNotification::Instance()->HandleReward("Inventory: 2 COLORFUL");
  Claim();
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  game.ComeBackFrom(5);
  game.RunUntil([&] { return game.CanTap("GenericRewardPopup/Panel/Claim/Button"); });
  EXPECT_EQ(Held(BoostType::Bomb), bombs + 3);
}

TEST_F(RewardPopupsTest, WhatIsNotClaimedIsOfferedAgain) {
  ArriveWith("GEMS");
  const auto isOffered = [&] { return game.CanTap("GenericRewardPopup/Panel/Claim/Button"); };
  for (const bool byBackKey : {true, false}) {
    byBackKey ? game.PressBack() : game.Tap("GenericRewardPopup/Panel/Close");
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    // Gives a popup that wrongly came back the time to show, or the check would pass too early.
    game.Run(1);
    EXPECT_FALSE(isOffered());
    game.ComeBackFrom(5);
    game.RunUntil(isOffered);
    game.Run(0.5);
  }
  Claim();
  EXPECT_FALSE(IsStored());
}

TEST_F(RewardPopupsTest, AConfirmationIsAcceptedOrDeclined) {
  game.WaitForTitle();
  std::string heard;
  const auto ask = [&](const char* answer, const Action<>& cancel) {
    const auto accept = [&] { heard += "accepted "; };
    ConfirmationPopup::Instance()->Init(Localization::ID_INFO, Localization::ID_EMAIL_LINK_INFO, accept, cancel);
    ConfirmationPopup::Instance()->Show();
    game.Run(1);
    game.Tap(std::string("ConfirmationPopup/Question/Panel/") + answer);
    game.Run(1);
  };
  ask("Accept", {});
  ask("Decline", [&] { heard += "declined "; });
  // The popup is shared, so a cancel action kept from the second question would add another
  // "declined " here.
  ask("Decline", {});  // nothing left from before
  EXPECT_EQ(heard, "accepted declined ");
}

}  // namespace
