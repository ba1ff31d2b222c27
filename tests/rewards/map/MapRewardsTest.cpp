#include <gtest/gtest.h>

#include "Interruptions.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "core/device/QivIdentifiers.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "rewards/roulette/RewardVideoRoulette.h"
#include "rewards/wheel/LuckyWheel.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"
#include "social/rewards/FreeSocialRewardsButton.h"
#include "ui/dialogs/QivDialogUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

void WatchPrize(Player& game) {
  game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); }, 60);
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

void WaitForButton(Player& game, const std::string& button) {
  game.RunUntil([&] { return game.CanTap(button); }, 60);
  game.Run(0.6);
}

std::function<void(Player&)> Take(const std::string& button) {
  return [=](Player& game) {
    game.Tap(button);
    WatchPrize(game);
  };
}

void PushChallenge() { QivFirePushNotification::Instance()->HandleReward("Challenge: 3 LEVELS, 60 TIMER, 2 BOMB"); }

void AcceptChallenge(Player& game) {
  PushChallenge();
  game.ComeBackFrom(5);
  game.TapWhenShown("Dare/Accept");
  game.TapWhenShown("ChallengeEventPopUp/Panel/Close");
  WaitForButton(game, "Right/Challenge");
}

void OpenJackpotWheel(Player& game) {
  game.CloseGreetings();
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Paid;
  ShowAdPopup::Instance()->ShowSpinWheel();
  WaitForButton(game, "Board/Pay");
}

void OpenRoulette(Player& game) {
  game.CloseGreetings();
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
  game.TapWhenShown("Right/Roulette");
  WaitForButton(game, "Board/Video");
}

INTERRUPT(MapRewards,
          {.name = "VeteranCrown",
           .prepare = [](Player& game) { game.LetGreet("veteran"); },
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 LocalAnalytics::Instance()->LocalData()->InstallationDate =
                     DateTime::UtcNow() - TimeSpan::FromDays(101);
                 game.ComeBackFrom(5);
                 WaitForButton(game, "VeteranPopUp/Panel/Collect");
               },
           .play = Take("VeteranPopUp/Panel/Collect"),
           .record = [] { return std::to_string(AppConfig::CheckRewardTaken(CrownType::BRONZE)); },
           .killsOnly = true},
          {.name = "Challenge",
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 AcceptChallenge(game);
                 for (int i = 0; i < 4; i++) LevelNews{LevelNews::Won, 5}.Tell();
                 game.Tap("Right/Challenge");
                 WaitForButton(game, "Won/Collect");
               },
           .play = Take("Won/Collect"),
           .gain = "Bomb +2",
           .record = [] { return std::to_string(ChallengeEventManager::Instance()->CanShowAnyPopup()); },
           .killsOnly = true},
          {.name = "ChurnGift",
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 AdminGiftChecker::Instance()->AwardFirebaseGift();
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap(*Scenes::FindFirst<QivDialogUI>()->buttonParent->GetAllBelow<Button>()[0]->gameObject);
                 WatchPrize(game);
               },
           .record = [] { return std::to_string(AdminGiftChecker::PP_FIREBASE_CHURN_GIVEN); },
           .killsOnly = true},
          {.name = "Roulette",
           .level = 17,
           .prepare = [](Player& game) { game.LetGreet("roulette"); },
           .open = OpenRoulette,
           .play = Take("Board/Video"),
           .killsOnly = true},
          {.name = "JackpotSpin",
           .level = 17,
           .open = OpenJackpotWheel,
           .play = Take("Board/Pay"),
           .record = [] { return std::to_string(PaidSpinWheelUI::BUY_INDEX_KEY); },
           .killsOnly = true});

TEST(MapRewardsTest, AChallengeThatRunsOutIsToldOnce) {
  Player game;
  game.OpenMap(12);
  game.CloseGreetings();
  AcceptChallenge(game);
  game.MoveDate(TimeSpan::FromHours(2));
  game.Pause();
  game.Resume();
  game.ComeBackFrom(5);
  game.TapWhenShown("Lost/Okay");
  EXPECT_FALSE(ChallengeEventManager::Instance()->CanShowAnyPopup());
}

TEST(MapRewardsTest, OnlyTheOperatorsGiftThatIsMineAndValidIsPaidAndOnlyOnce) {
  Player game;
  const auto setAside = [] {
    const auto gift = [](const char* id, const std::string& device, const char* message, int days, int coins) {
      const auto made = MakeShared<AdminGift>();
      made->Id = id;
      made->DeviceId = device;
      made->Message = message;
      made->ExpiryUtc = DateTime::UtcNow() + TimeSpan::FromDays(days);
      made->AwardCoins = coins;
      return made;
    };
    const std::string me = QivIdentifiers::DeviceId();
    ConfigDownloader::Instance()->config()->toAward = {gift("mute", me, "", 1, 1), gift("old", me, "Sorry", -1, 2),
                                                       gift("foreign", "other", "Sorry", 1, 4),
                                                       gift("mine", me, "Sorry", 1, 80)};
    ConfigDownloader::ConfigUpdated->Raise();
  };
  game.OpenMap(12);
  game.CloseGreetings();
  const int coins = ItemManager::Gems;
  setAside();
  ShowAdPopup::Instance()->Refresh();
  game.RunUntil([] { return Scenes::FindFirst<QivDialogUI>() != nullptr; });
  game.Run(1);
  game.Tap(*Scenes::FindFirst<QivDialogUI>()->buttonParent->GetAllBelow<Button>()[0]->gameObject);
  WatchPrize(game);
  EXPECT_EQ(*ItemManager::Gems, coins + 80);
  game.Restart();
  game.WaitForTitle();
  setAside();
  EXPECT_FALSE(AdminGiftChecker::Instance()->MyGiftAvailable);
}

TEST(MapRewardsTest, TheRoulettePaysWhatItShowsAndMakesWayForFreeCoins) {
  Player game;
  game.LetGreet("roulette");
  game.OpenMap(17);
  OpenRoulette(game);
  const int coins = ItemManager::Gems;
  Take("Board/Video")(game);
  const int part = static_cast<int>(game.Get<LuckyWheel>("Board/Wheel")->GetAngle() / 45);
  EXPECT_EQ(std::to_string(ItemManager::Gems - coins),
            game.Get<RichText>("Disc/" + std::to_string(part) + "/Count")->text);
  game.TapWhenShown("Board/Close");
  WaitForButton(game, "Right/Free Gems");
  EXPECT_FALSE(game.CanTap("Right/Roulette"));
}

TEST(MapRewardsTest, TheFirstBoughtSpinWinsTheJackpotAndLeadsBackToTheDailyWheel) {
  Player game;
  game.OpenMap(17);
  OpenJackpotWheel(game);
  game.Hold("Board/Wheel", 0.5);
  EXPECT_FALSE(game.Get<LuckyWheel>("Board/Wheel")->isRotating());
  const int coins = ItemManager::Gems;
  game.Tap("Board/Pay");
  WaitForButton(game, "SpinWheelUI/Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, coins + 3000);
}

TEST(MapRewardsTest, ThreeVideosEarnAJackpotSpin) {
  Player game;
  game.OpenMap(150);
  game.CloseGreetings();
  PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(true);
  ShowAdPopup::Instance()->ShowSpinWheel();
  const int coins = ItemManager::Gems;
  for (int video = 1; video <= 3; video++) {
    game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); }, 60);
    WaitForButton(game, "Board/Video");
    EXPECT_EQ(*ItemManager::Gems, coins);
    game.Tap("Board/Video");
    game.RunUntil([&] { return PlayGiftManager::AdWheelAdsWatched == video % 3; }, 60);
    EXPECT_FALSE(game.CanTap("Board/Video"));
  }
  WatchPrize(game);
  EXPECT_EQ(*ItemManager::Gems, coins + 1000);
}

TEST(MapRewardsTest, TheFreeButtonPaysTheCoinsThatItShows) {
  Player game;
  game.OpenMap(60);
  game.CloseGreetings();
  game.RunUntil([] { return QivSocialRewarder::Instance()->IsRewardsAvailable(); });
  OpenPopup(PopUpAssetLoader::GetPopUp("FreeCoinsButton"), ShowAdPopup::Instance()->UIParent);
  const int coins = ItemManager::Gems, shown = std::stoi(game.Get<RichText>("FreeCoinsButton/Amount")->text);
  EXPECT_GT(shown, 0);
  game.TapWhenShown("FreeCoinsButton");
  WatchPrize(game);
  EXPECT_EQ(*ItemManager::Gems, coins + shown);
}

}  // namespace
