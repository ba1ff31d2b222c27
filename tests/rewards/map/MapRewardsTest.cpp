/*
 * Plays the gifts that a player meets on the map: crown, challenge, gifts of the operators,
 * roulette, jackpot wheel and the free buttons. Small helpers bring an offer up to the point where
 * it can be collected; Take and AnswerDialog collect it and wait in WatchPrize until nothing is
 * owed any more. The flows for INTERRUPT and the single tests share these helpers, so a change to
 * one of them reaches both. Store, ads and push messages are local services whose answers the
 * tests choose, and this has to happen before the tap that needs them.
 */
#include <gtest/gtest.h>

#include "../../social/account/Connected.h"
#include "Interruptions.h"
#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "rewards/roulette/RewardVideoRoulette.h"
#include "rewards/wheel/LuckyWheel.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"
#include "services/notifications/LocalPushMessages.h"
#include "services/store/LocalStore.h"
#include "social/rewards/FreeSocialRewardsButton.h"
#include "text/TextStrings.h"
#include "ui/dialogs/QivDialogUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

void WatchPrize(Player& game) {
  // Comes first because the list of owed gifts can also be empty before the prize is given. With
  // the second wait alone, the test could go on while a video still runs or a wheel still turns.
  game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); }, 60);
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

void WaitForButton(Player& game, const std::string& button) {
  game.RunUntil([&] { return game.CanTap(button); }, 60);
  game.Run(0.6);
}

std::function<void(Player&)> Take(const std::string& button) {
  // The name is copied into the function, because a flow is called long after Take has returned.
  return [=](Player& game) {
    game.Tap(button);
    WatchPrize(game);
  };
}

void PushChallenge() {
  // Three levels win two bombs. The time is over once a test has moved the date by two hours.
  Service<PushMessages>::As<LocalPushMessages>()->Send({{"reward", "Challenge 3 LEVELS, 60 TIMER, 2 BOMB"}});
}

bool ShowsDialog() { return Scenes::FindFirst<QivDialogUI>() != nullptr; }

void AnswerDialog(Player& game) {
  // The first button below the parent is the one that accepts, so their order matters here. A
  // dialog must be open, or there is nothing to follow the pointer to; callers wait for it.
  game.Tap(*Scenes::FindFirst<QivDialogUI>()->buttonParent->GetAllBelow<Button>()[0]->gameObject);
  WatchPrize(game);
}

// The backend tells of it some seconds after the start.
void SetGiftAside(Player& game) {
  // The gift names this device and no player, and it expires far in the future, so it is valid for
  // whoever plays here.
  const std::string gift = R"({"Id": "nap", "Title": "Sorry", "Message": "Our servers had a nap.", "PlayerId": null,
      "AwardCoins": 500, "AwardBombs": 2, "UnlockTillLevel": 5, "ExpiryUtc": "2099-01-01T00:00:00Z", "DeviceId": ")" +
                           QivIdentifiers::DeviceId() + "\"}";
  Connected::Backend().Serve("/UserDeviceSyncAPI/",
                             LocalReply{.body = R"({"Status": 0, "GameConfig": {"toAward": [)" + gift + "]}}"});
  // The answer arrives while the game runs. A test that went on at once could open the map before
  // there is a gift to show.
  game.RunUntil([] { return AdminGiftChecker::Instance()->MyGiftAvailable; });
}

void WaitForDialog(Player& game) {
  game.RunUntil(ShowsDialog);
  // The dialog can be found before it has finished opening.
  game.Run(1);
}

void OfferCrown(Player& game) {
  game.CloseGreetings();
  // The date is changed after the greetings, so the crown is offered on the return that follows
  // and not during the arrival. At 101 days it is the bronze one.
  LocalAnalytics::Instance()->LocalData()->InstallationDate = DateTime::UtcNow() - TimeSpan::FromDays(101);
  game.ComeBackFrom(5);
  WaitForButton(game, "VeteranPopUp/Panel/Collect");
}

void AcceptChallenge(Player& game) {
  PushChallenge();
  game.ComeBackFrom(5);
  game.TapWhenShown("Dare/Accept");
  // Accepting opens the challenge's own popup. It has to be closed before the button at the side
  // of the map can be reached.
  game.TapWhenShown("ChallengeEventPopUp/Panel/Close");
  WaitForButton(game, "Right/Challenge");
}

void OpenJackpotWheel(Player& game) {
  game.CloseGreetings();
  // Set on each call, so a test that wants another kind of payment has to choose it after this
  // helper.
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Paid;
  ShowAdPopup::Instance()->ShowSpinWheel();
  WaitForButton(game, "Board/Pay");
}

void OpenRoulette(Player& game) {
  game.CloseGreetings();
  game.TapWhenShown("Right/Roulette");
  WaitForButton(game, "Board/Video");
  game.Run(1);
}

// Each flow says how to reach a gift and how to take it. Where the prize is fixed, its gain is
// written out; the churn gift and the roulette pay one of several amounts and so have none. The
// record is a text made from what the game has noted about the gift, such as the crown that was
// taken or the id of a used gift.
INTERRUPT(MapRewards,
          {.name = "VeteranCrown",
           .prepare = [](Player& game) { game.LetGreet("veteran"); },
           .open = OfferCrown,
           .play = Take("VeteranPopUp/Panel/Collect"),
           .record = [] { return std::to_string(AppConfig::CheckRewardTaken(CrownType::BRONZE)); }},
          {.name = "Challenge",
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 AcceptChallenge(game);
                 // One win more than the three that are asked for: the surplus must neither spoil
                 // the challenge nor raise its two bombs.
                 for (int i = 0; i < 4; i++) LevelNews{LevelNews::NewestWon, 5}.Tell();
                 game.Tap("Right/Challenge");
                 WaitForButton(game, "Won/Collect");
               },
           .play = Take("Won/Collect"),
           .gain = "Bomb +2",
           .record = [] { return std::to_string(ChallengeEventManager::Instance()->CanShowAnyPopup()); }},
          {.name = "OperatorsGift",
           .prepare = SetGiftAside,
           .open = WaitForDialog,
           .play = AnswerDialog,
           .gain = "Bomb +2, coins +500",
           .record = [] { return Preferences::GetText(AdminGiftChecker::PP_GIFT_ID_USED); }},
          {.name = "ChurnGift",
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 // Called directly, so this flow doesn't depend on a prediction from the remote
                 // settings.
                 AdminGiftChecker::Instance()->AwardFirebaseGift();
                 game.Run(1);
               },
           .play = AnswerDialog,
           .record = [] { return std::to_string(AdminGiftChecker::PP_FIREBASE_CHURN_GIVEN); },
           .killsOnly = true},
          {.name = "Roulette",
           .level = 17,
           .prepare = [](Player& game) { game.LetGreet("roulette"); },
           .open = OpenRoulette,
           .play = Take("Board/Video")},
          {.name = "JackpotSpin", .level = 17, .open = OpenJackpotWheel, .play = Take("Board/Pay"), .record = [] {
             return std::to_string(PaidSpinWheelUI::BUY_INDEX_KEY);
           }});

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
  // The notice of the loss was the last thing to tell; once it is closed, the challenge must not
  // come up again.
  EXPECT_FALSE(ChallengeEventManager::Instance()->CanShowAnyPopup());
}

TEST(MapRewardsTest, AWonChallengeIsPaidBeforeTheNextBegins) {
  Player game;
  game.OpenMap(12);
  game.CloseGreetings();
  AcceptChallenge(game);
  // The challenge is won but not yet collected when its time runs out and the next one arrives.
  // The player must still see the win first, and not a loss or the new offer.
  for (int i = 0; i < 3; i++) LevelNews{LevelNews::NewestWon, 5}.Tell();
  game.MoveDate(TimeSpan::FromHours(2));
  Service<PushMessages>::As<LocalPushMessages>()->Send({{"reward", "Challenge 5 LEVELS, 60 TIMER, 1 ARROW"}});
  game.ComeBackFrom(6);
  game.TapWhenShown("Won/Collect");
  game.Run(8);
  // The new challenge wasn't dropped either: it waits for a later return, after the prize has been
  // paid.
  game.ComeBackFrom(6);
  game.RunUntil([&] { return game.CanTap("Dare/Accept"); });
}

TEST(MapRewardsTest, OnlyNewLevelsCountForAChallenge) {
  Player game;
  game.OpenMap(12);
  game.CloseGreetings();
  AcceptChallenge(game);
  // A win of a level that isn't the newest, so the count has to stay at 0.
  LevelNews{LevelNews::Won, 1}.Tell();
  EXPECT_EQ(ChallengeEventManager::Instance()->ChallengePopUpData->levelWinCount, 0);
}

TEST(MapRewardsTest, AChallengeWantsAnAnswerAndIsGoneOnceTurnedDown) {
  Player game;
  game.OpenMap(12);
  game.CloseGreetings();
  PushChallenge();
  game.ComeBackFrom(5);
  WaitForButton(game, "Dare/Accept");
  // The back key is no answer: the popup must still be there for the tap on its other button.
  game.PressBack();
  game.Run(1);
  game.Tap("Dare/Not Now");
  game.Run(1);
  game.ComeBackFrom(5);
  // Leaves time for the offer to come back, so that a free map really means that it is gone.
  game.Run(3);
  EXPECT_TRUE(game.IsMapFree());
}

TEST(MapRewardsTest, ACrownIsNotPaidAgainOnAnotherDevice) {
  for (const bool isTakenOffline : {false, true}) {
    SCOPED_TRACE(isTakenOffline);
    Connected game;
    game.LetGreet("veteran");
    game.WaitForAccount();
    // Gives the account some progress before it is used, so that both devices share a player with
    // a history.
    Connected::HasWon({{1, 900}});
    game.Use("Google");
    game.OpenMap(12);
    OfferCrown(game);
    // The crown is already on the screen, so it is taken while nobody can be told of it.
    if (isTakenOffline) Reachability::Set(NetworkKind::None);
    game.Run(10);
    Take("VeteranPopUp/Panel/Collect")(game);
    game.Tap("VeteranPopUp/Panel/Collect");  // says "Back" now
    game.RunUntil([&] { return game.IsMapFree(); });
    if (isTakenOffline) {
      // Back in reach of the network, this device has to pass on what it noted while it was alone.
      // Without this start the second device could not know of the crown.
      game.Restart();
      Reachability::Set(std::nullopt);
      game.WaitForAccount();
      game.Run(3);
    }

    game.SwitchDevice(1);
    game.Use("Google");
    // The other device must have the same crown to offer. If it had none, the check below would
    // prove nothing about paying twice.
    ASSERT_EQ(AppConfig::GetCrownType(), CrownType::BRONZE);
    EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::BRONZE));
  }
}

TEST(MapRewardsTest, AnOperatorsMessageRunsTheWayOfItsOwnLettersAndWaitsAnHourWhenItIsClosed) {
  Player game;
  game.WaitForTitle();
  // The game's language now runs from right to left, but the message of the gift is in English and
  // has to keep its own direction.
  TextStrings::Instance()->Initialize("AR");
  SetGiftAside(game);
  game.OpenMap(12);
  WaitForDialog(game);
  EXPECT_FALSE(game.Get<RichText>("QivDialogUI/Panel/Text")->rightToLeft);
  game.PressBack();
  game.Run(1);
  game.ComeBackFrom(5);
  game.Run(3);
  // Closing puts the gift off instead of giving it away: it doesn't come back on the next return,
  // but does after 61 minutes.
  EXPECT_FALSE(ShowsDialog());
  game.MoveDate(TimeSpan::FromMinutes(61));
  game.Pause();
  game.Resume();
  game.ComeBackFrom(5);
  WaitForDialog(game);
  AnswerDialog(game);
  // The gift unlocks levels up to 5. A player who has reached 12 must not fall back to that.
  EXPECT_EQ(UnlockManager::MaxLevelUnlocked(), 12);
}

TEST(MapRewardsTest, ALongLetterOfTheOperatorsLeavesItsButtonsInReach) {
  Player game;
  game.OpenMap(12);
  game.CloseGreetings();
  AdminGift gift;
  gift.AwardCoins = 500;
  // Thirty sentences are far more than the panel can show at once, and they must not push the
  // buttons off the screen.
  for (int i = 0; i < 30; i++) gift.Message += "Last night our servers had a nap. ";
  AdminGiftChecker::Instance()->AwardAdminGift(gift);
  game.Run(1);
  EXPECT_TRUE(game.CanTap("QivDialogUI/Panel/Close"));
  AnswerDialog(game);
}

TEST(MapRewardsTest, APlayerWhoSeemsAboutToLeaveGetsOneGiftEver) {
  // The prediction has to be there before the game starts, as it is looked at on the way to the
  // map.
  Player game({.prepare = [] { Connected::SetRemotely(R"({"predicted_churn": true})"); }});
  game.OpenMap(12);
  WaitForDialog(game);
  const int coins = ItemManager::Gems;
  AnswerDialog(game);
  // The amount is one from the list, whichever was chosen. A count of 1 also fails if the gift was
  // paid twice and the sum isn't itself in the list.
  EXPECT_EQ(std::ranges::count(AppConfig::GoldWillChurn, ItemManager::Gems - coins), 1);
  // The prediction still holds after eight days and a new start, but the gift that was given is
  // remembered.
  game.MoveDate(TimeSpan::FromDays(8));
  game.Restart();
  game.WaitForTitle();
  EXPECT_FALSE(AdminGiftChecker::Instance()->MyGiftAvailable);
}

TEST(MapRewardsTest, OnlyTheOperatorsGiftThatIsMineAndValidIsPaidAndOnlyOnce) {
  Player game;
  const auto setAside = [] {
    // Each gift but the last breaks one rule: no message, expired yesterday, or meant for another
    // device. Their coins are all different, so the sum tells which were paid; the expired one
    // would make 82 out of 80.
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
    // The list alone changes nothing: those who use the settings look again when this is raised,
    // so it has to come after the new list.
    ConfigDownloader::ConfigUpdated->Raise();
  };
  game.OpenMap(12);
  game.CloseGreetings();
  const int coins = ItemManager::Gems;
  setAside();
  ShowAdPopup::Instance()->Refresh();
  WaitForDialog(game);
  AnswerDialog(game);
  EXPECT_EQ(*ItemManager::Gems, coins + 80);
  game.Restart();
  game.WaitForTitle();
  // The same four are set aside again after a new start. The used id was stored, so even the valid
  // one is no longer available.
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
  // The prize is read from the disc where the wheel stopped, 45 degrees to a part: an angle of 200
  // is part 4.
  const int part = static_cast<int>(game.Get<LuckyWheel>("Board/Wheel")->GetAngle() / 45);
  EXPECT_EQ(std::to_string(ItemManager::Gems - coins),
            game.Get<RichText>("Disc/" + std::to_string(part) + "/Count")->text);
  game.TapWhenShown("Board/Close");
  WaitForButton(game, "Right/Free Gems");
  // Both offers share the side of the map, and the roulette has had its turn.
  EXPECT_FALSE(game.CanTap("Right/Roulette"));
}

TEST(MapRewardsTest, ARouletteWhoseVideoIsCutShortPaysNothingAndCanBeLeft) {
  Player game;
  game.LetGreet("roulette");
  game.OpenMap(17);
  OpenRoulette(game);
  const std::string owned = Player::Belongings();
  // Has to be set before the tap, as it decides how the video will end.
  Service<Ads>::As<LocalAds>()->isWatchedToTheEnd = false;
  game.Tap("Board/Video");
  game.Run(15);
  // The wait is long enough for a wheel that wrongly turned to have paid by now.
  EXPECT_EQ(Player::Belongings(), owned);
  game.Tap("Board/Close");
  // Nothing was won, so the roulette isn't used up and is still offered.
  WaitForButton(game, "Right/Roulette");
}

TEST(MapRewardsTest, ARouletteThatIsOpenedAgainBeforeItsVideoPaysWhatItShows) {
  Player game;
  game.LetGreet("roulette");
  game.OpenMap(17);
  // Fixes the draw for the first opening at the lowest end. The second gets 0.99, so the two
  // openings choose different prizes and a mix-up would show.
  Random::Next({0});
  OpenRoulette(game);
  const int coins = ItemManager::Gems;
  const auto ads = Service<Ads>::As<LocalAds>();
  // Keeps the video waiting, so that the request made by the first opening is still open when the
  // roulette is closed and opened again.
  ads->HoldRequests();
  game.Tap("Board/Video");
  game.Tap("Board/Close");
  game.Run(1);
  Random::Next({0.99});
  game.Tap("Right/Roulette");
  game.Run(1);
  // Now the old request goes through. Each round completes what is waiting and lets the game
  // react, until nothing is left.
  ads->HoldRequests(false);
  while (ads->Complete()) game.Run(0.1);
  game.RunUntil([&] { return *ItemManager::Gems > coins; }, 60);
  const int part = static_cast<int>(game.Get<LuckyWheel>("Board/Wheel")->GetAngle() / 45);
  EXPECT_EQ(std::to_string(ItemManager::Gems - coins),
            game.Get<RichText>("Disc/" + std::to_string(part) + "/Count")->text);
}

TEST(MapRewardsTest, TheGiftTabIsMarkedWhileAGiftOrASpinWaits) {
  Player game;
  game.OpenMap(17);
  // The mark follows a little later than the gift, so the game runs on before each look.
  const auto isMarked = [&] { return game.Run(1.5), game.Find("Tabs/Gifts/Icon/Waiting")->IsActive(); };
  EXPECT_TRUE(isMarked());
  PlayGiftManager::Instance()->Reset();
  EXPECT_FALSE(isMarked());
  PlayGiftManager::Instance()->AddFreeSpin();
  EXPECT_TRUE(isMarked());
}

TEST(MapRewardsTest, ASpinThatIsPaidForAtTheNextStartGivesItsPrizeOnce) {
  Player game;
  game.OpenMap(17);
  OpenJackpotWheel(game);
  const int coins = ItemManager::Gems;
  // Comes after OpenJackpotWheel, which sets the payment to Paid. The purchase now stays open and
  // is settled at the next start.
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Deferred;
  game.Tap("Board/Pay");
  game.Run(2);
  // The first start brings the 3000 coins. The second must add nothing, so both expect the same
  // sum.
  for (int start = 0; start < 2; start++) {
    game.KillAndRestart();
    game.GoToMap();
    game.Run(6);
    EXPECT_EQ(*ItemManager::Gems, coins + 3000);
  }
  EXPECT_FALSE(PlayGiftManager::Instance()->IsPremiumSpinwheelAvailable());
}

TEST(MapRewardsTest, TheFirstBoughtSpinWinsTheJackpotAndLeadsBackToTheDailyWheel) {
  Player game;
  game.OpenMap(17);
  OpenJackpotWheel(game);
  // The daily wheel turns when it is held, but this one has to be paid for first.
  game.Hold("Board/Wheel", 0.5);
  EXPECT_FALSE(game.Get<LuckyWheel>("Board/Wheel")->isRotating());
  const int coins = ItemManager::Gems;
  game.Tap("Board/Pay");
  // The daily wheel has its own button to buy a spin; that it can be tapped shows that the jackpot
  // wheel has made way.
  WaitForButton(game, "SpinWheelUI/Board/Buy");
  EXPECT_EQ(*ItemManager::Gems, coins + 3000);
}

TEST(MapRewardsTest, ThreeVideosEarnAJackpotSpin) {
  Player game;
  game.OpenMap(150);
  game.CloseGreetings();
  PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(true);
  game.TapWhenShown("Tabs/Gifts");
  game.TapWhenShown("Gifts/Wheel");
  const int coins = ItemManager::Gems;
  for (int video = 1; video <= 3; video++) {
    WaitForButton(game, "Board/Video");
    game.Run(1);
    // The videos before the third pay nothing by themselves.
    EXPECT_EQ(*ItemManager::Gems, coins);
    game.Tap("Board/Video");
    // The count runs 1, 2, 0: the third video uses it up and starts the wheel.
    game.RunUntil([&] { return PlayGiftManager::AdWheelAdsWatched == video % 3; }, 60);
    game.Run(1.1);
    // The button rests for a while after each video, which is why the next round waits for it.
    EXPECT_FALSE(game.CanTap("Board/Video"));
  }
  WatchPrize(game);
  // A spin earned by videos wins less here than the first bought one, which gives 3000.
  EXPECT_EQ(*ItemManager::Gems, coins + 1000);
  EXPECT_FALSE(game.Find("Gifts/Wheel/Picture/Jackpot")->IsActive());
}

TEST(MapRewardsTest, TheFreeButtonPaysTheCoinsThatItShows) {
  Player game;
  game.OpenMap(60);
  game.CloseGreetings();
  // The button is opened by hand below, so the rewards have to be there already, or it would have
  // nothing to show.
  game.RunUntil([] { return QivSocialRewarder::Instance()->IsRewardsAvailable(); });
  OpenPopup(PopUpAssetLoader::GetPopUp("FreeCoinsButton"), ShowAdPopup::Instance()->UIParent);
  // The amount is read before the tap, because the button may show something else once it has
  // paid.
  const int coins = ItemManager::Gems, shown = std::stoi(game.Get<RichText>("FreeCoinsButton/Amount")->text);
  EXPECT_GT(shown, 0);
  game.TapWhenShown("FreeCoinsButton");
  WatchPrize(game);
  EXPECT_EQ(*ItemManager::Gems, coins + shown);
}

TEST(MapRewardsTest, TheFreeLifeIsOfferedWhileOneIsMissing) {
  Player game;
  game.OpenMap(60);
  game.CloseGreetings();
  game.RunUntil([] { return QivSocialRewarder::Instance()->IsRewardsAvailable(); });
  OpenPopup(PopUpAssetLoader::GetPopUp("FreeLifeButton"), ShowAdPopup::Instance()->UIParent);
  // With all lives in place there is nothing to give, and the button can't be used though its
  // popup is open.
  EXPECT_FALSE(game.CanTap("FreeLifeButton/Button"));
  ItemManager::Instance()->SpendLife(1);
  game.TapWhenShown("FreeLifeButton/Button");
  WatchPrize(game);
  EXPECT_TRUE(ItemManager::Instance()->IsLifeFull());
  // The one life filled the gap, so the offer has to withdraw by itself.
  EXPECT_FALSE(game.CanTap("FreeLifeButton/Button"));
  EXPECT_FALSE(game.Find("Right/Gift Sharing")->IsActive());
}

TEST(MapRewardsTest, RecordsTellWhatTheyHoldAndAnUnknownSectionIsTheFirst) {
  Driver game;
  // The gold entry is a number and is written as 2, while the other two are written as True or
  // False.
  EXPECT_EQ((VeteranGiftRecord{.isBronzeRewardTaken = true, .isGoldRewardTaken = 2}.ToText()),
            "Values\nSilver  : False Gold : 2 Bronze : True");
  EXPECT_EQ((QivSocialRewarder::Reward{RewardType::GOLD, 60}.ToText()), "[GOLD:60]");
  EXPECT_EQ(RewardVideoRoulette::GetSelection(Roulette::GEM_FIVE_LEFT), 7);
  // The parts go from 0 to 7, so 8 is the first value outside and falls back to part 0.
  EXPECT_EQ(RewardVideoRoulette::GetSelection(static_cast<Roulette>(8)), 0);
}

}  // namespace
