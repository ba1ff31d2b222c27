/*
 * Leads players through sign-ins, sign-outs, conflicts and interruptions, and checks which account
 * they end in and what they are paid. Accounts get their numbers in the order in which they are
 * made, so "user-1" after a detour means the way back to the first one and "user-2" a new one. To
 * place an event at a certain moment, tests hold the answers of a service with HoldRequests and
 * give them out with Complete, or set the next answers beforehand. The prepare function runs again
 * at each start, so a flag that it captures can change what the next start meets.
 */
#include "Connected.h"
#include "backend/QivasLogin.h"
#include "core/storage/QivCrypter.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Database.h"
#include "engine/text/Text.h"
#include "map/arrival/ShowAdPopup.h"
#include "popups/PopupCanvas.h"
#include "services/accounts/LocalCloudIdentity.h"
#include "services/config/LocalServiceSuite.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "social/ContactUsButton.h"
#include "social/connect/FBConnectUI.h"
#include "social/connect/LoginButtons.h"
#include "social/gameservices/ScoreManager.h"
#include "social/gameservices/SignIns.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/QivFbAPI.h"
#include "social/network/SPFacebook.h"
#include "ui/dialogs/QivDialogUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

TEST(LoginTest, TheFirstLoginKeepsTheUserAndPaysOnceAndALogoutEndsOnANewAccount) {
  for (const std::string network : {"Facebook", "Google"}) {
    SCOPED_TRACE(network);
    Connected game;
    game.WaitForAccount();
    const int coins = ItemManager::Gems, lives = ItemManager::CapOfLife();
    // Nobody is there to sign in, so the login comes to nothing and the screen stays open. It has
    // to be closed before the next Use, which opens it again.
    game.Use(network, People::nobody);
    EXPECT_FALSE(Qivas::IsAuthConnected());
    game.PressBack();
    game.Run(1);

    game.Use(network);
    EXPECT_FALSE(FBConnectUI::HasInstance());
    // The anonymous account becomes the player's own, so the number stays the same.
    EXPECT_EQ(Qivas::UserId(), "user-1");
    EXPECT_TRUE(QivasLogin::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(*ItemManager::Gems, coins + 200);
    EXPECT_EQ(*ItemManager::Lifes, lives + 1);

    game.KillAndRestart();
    game.OpenConnect();
    EXPECT_EQ(game.Offered(), network + " ");
    EXPECT_FALSE(game.Find("Screen/Panel/Coins")->IsActive());  // he has had them
    EXPECT_EQ(game.Get<QivText>("Screen/Panel/" + network + "/Label")->Get(), "Sign out from " + network);
    // The only button left is now the way out. It leads to a fresh anonymous account, user-2, and
    // not back to user-1.
    game.Tap("Screen/Panel/" + network);
    game.Run(5);
    EXPECT_EQ(Qivas::UserId(), "user-2");
    game.Restart();
    game.WaitForAccount();
    EXPECT_FALSE(Qivas::IsAuthConnected());

    // Ben is new and takes over user-2. The balance is still 200 above the start, so a second
    // network and another person bring no second reward.
    game.Use(network == "Google" ? "Facebook" : "Google", Connected::Ben);
    EXPECT_EQ(Qivas::UserId(), "user-2");
    EXPECT_EQ(*ItemManager::Gems, coins + 200);
    EXPECT_EQ(ItemManager::CapOfLife(), lives + 1);
  }
}

// Asked to connect once more, he would tap the only button that the screen has for him: the way out.
TEST(LoginTest, TheTitleSaysWhetherThePlayerIsSignedIn) {
  bool isServiceLate = false;
  Connected game({.prepare = [&] {
    // Without the service suite there is no login manager during this start, as checked below. The
    // label has to say "Connected" from what the device remembers.
    if (isServiceLate) Service<ServiceSuite>::As<LocalServiceSuite>()->status = ServiceSuite::Status::Missing;
  }});
  const auto label = [&] { return game.Get<QivText>("Menu/Buttons/Connect/Label")->Get(); };
  game.WaitForAccount();
  EXPECT_EQ(label(), "Connect");
  game.Use("Google");
  EXPECT_EQ(label(), "Connected");
  for (const bool isLate : {true, false}) {
    isServiceLate = isLate;
    game.Restart();
    game.WaitForTitle();
    EXPECT_EQ(QivFireAuthManager::HasInstance(), !isLate);
    EXPECT_EQ(label(), "Connected");
  }
  game.Use("Google");
  EXPECT_EQ(label(), "Connect");

  game.SwitchDevice(1);
  game.Use("Facebook");  // the account is reached with Google only
  game.Restart();
  game.WaitForAccount();
  EXPECT_EQ(label(), "Connect");
}

TEST(LoginTest, ALoginThatIsKilledHalfWayIsFinishedAndPaidAtTheNextStart) {
  // The number is the count of steps between the tap and the kill. The services answer at once
  // here, so the steps alone decide how far the login has come when it is cut off.
  for (const auto& [network, steps] : {std::pair{"Facebook", 1}, {"Facebook", 30}, {"Google", 2}, {"Google", 3}}) {
    SCOPED_TRACE(network + std::to_string(steps));
    Connected game({.prepare = &StandIn::AnswerAtOnce});
    game.OpenConnect();
    const int coins = ItemManager::Gems;
    game.Tap(std::string("Screen/Panel/") + network);
    game.Step(steps);
    game.KillAndRestart();
    game.WaitForAccount();
    game.Run(4);
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(QivFireAuthManager::LastSuccessLogin(), UpperCase(network));
    EXPECT_EQ(Qivas::UserId(), "user-1");
    // Exactly 200, whether the kill came before or after the account was linked.
    EXPECT_EQ(*ItemManager::Gems, coins + 200);
  }
}

TEST(LoginTest, ALogoutHoldsAgainstALateAnswerAndAgainstAKill) {
  for (const std::string network : {"Facebook", "Google"}) {
    SCOPED_TRACE(network);
    Connected game;
    game.OpenConnect();
    const auto service = Service<Authentication>::As<LocalAuthentication>();
    // The link stays without an answer while the player closes the screen and opens it again.
    service->HoldRequests();
    game.Tap("Screen/Panel/" + network);
    game.Run(1);
    game.PressBack();
    game.Run(1);
    // Counts as a sign-out, although the login before it hasn't finished. The answer to the link
    // comes after that and must not bring the player back to user-1.
    game.Use(network);
    service->HoldRequests(false);
    ASSERT_TRUE(service->Complete("Link"));
    game.Run(5);
    EXPECT_EQ(Qivas::UserId(), "user-2");

    game.Restart();
    game.Use(network);
    game.OpenConnect();
    game.Tap("Screen/Panel/" + network);
    // The kill comes two steps after the tap. The wish to leave must be stored by then, or the
    // next start would sign the player in again.
    game.Step(2);
    game.KillAndRestart();
    game.OpenConnect();
    EXPECT_FALSE(Qivas::IsAuthConnected());
    EXPECT_EQ(QivFireAuthManager::LastSuccessLogin(), "ANONYMOUS");
  }
}

// The phone has signed him in by itself at the start, but tells so only later.
TEST(LoginTest, ALogoutHoldsAgainstALateSignInOfThePhone) {
  for (const bool isOtherNext : {false, true}) {
    SCOPED_TRACE(isOtherNext ? "somebody else is next" : "nobody is next");
    bool isSlow = false;
    Connected game({.prepare = [&] {
      if (isSlow) Service<GameServices>::As<LocalGameServices>()->HoldRequests();
    }});
    game.Use("Google");
    isSlow = true;
    // From this start on the phone's own sign-in is held, so the Use below is a sign-out that
    // happens before the phone has told of its player.
    game.Restart();
    game.Use("Google");
    if (isOtherNext) game.Use("Google", Connected::Ben);
    const auto phone = Service<GameServices>::As<LocalGameServices>();
    phone->HoldRequests(false);
    while (phone->Complete()) game.Run(0.1);
    game.Run(8);
    // The number is the same in both cases: nobody else stays anonymous in user-2, and Ben makes
    // user-2 his own.
    EXPECT_EQ(Qivas::UserId(), "user-2");
    if (isOtherNext) EXPECT_EQ(phone->LocalPlayer()->name, "Ben Thistle");
  }
}

TEST(LoginTest, TwoTapsOnASlowNetworkAskOnce) {
  Connected game;
  game.WaitForAccount();
  const auto phone = Service<GameServices>::As<LocalGameServices>();
  phone->HoldRequests();
  phone->ForgetCalls();
  for (int tap = 0; tap < 2; tap++) SocialLoginManager::Instance()->SignInToPlayGames();
  // Complete returns false when no request is left. The count is checked after each answer, so the
  // answer to the second tap can't open another window unnoticed.
  while (phone->Complete("Authenticate")) {
    game.Run(0.5);
    EXPECT_EQ(phone->Calls("Authenticate").size(), 3u);  // two silent questions and, at the first answer, one window
  }
}

TEST(LoginTest, WhoSignsOutIsNotAskedAgainForAnEarlierTap) {
  Connected game;
  game.WaitForAccount();
  const auto phone = Service<GameServices>::As<LocalGameServices>();
  phone->HoldRequests();
  for (int tap = 0; tap < 2; tap++) {
    SocialLoginManager::Instance()->SignInToPlayGames();
    phone->Complete("Authenticate");
    game.Run(5);
  }
  ASSERT_TRUE(phone->LocalPlayer());
  SocialLoginManager::Instance()->SignOutFromPlayGames();
  // Empties the list after the sign-out, so any call found below must have been caused by the
  // answer that comes next.
  phone->ForgetCalls();
  phone->Complete("Authenticate");
  game.Run(1);
  EXPECT_TRUE(phone->Calls("Authenticate").empty());
}

TEST(LoginTest, AConflictChangesNothingAndShowsTheWayToTheAccount) {
  Connected game;
  game.Use("Google");
  game.SwitchDevice(1);
  // Ada's account was made with Google, and Facebook alone doesn't open it. The device keeps its
  // anonymous user-2, and the popup names the network that does lead to user-1.
  game.Use("Facebook");
  EXPECT_EQ(Qivas::UserId(), "user-2");
  EXPECT_FALSE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
  EXPECT_EQ(game.Offered("MultipleLoginInfoPopup/Panel"), "Google ");
  game.PressBack();
  game.OpenConnect();
  EXPECT_EQ(game.Offered(), "Google ");

  game.Restart();
  game.WaitForAccount();
  game.Run(5);
  // Play can be tapped only if the popup doesn't come up again at the new start.
  EXPECT_TRUE(game.CanTap("Play"));  // he has heard of it
  game.Use("Google");
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_TRUE(game.CanTap("Play"));
}

TEST(LoginTest, ASessionThatLeadsToNoAccountLeavesTheOtherWaysInOpen) {
  Connected game;
  game.Use("Facebook");
  game.SwitchDevice(1);
  // The roles are the other way round here: the account was made with Facebook, and the session
  // with Google leads nowhere. Both stay on offer, Google because its session can be ended and
  // Facebook because it is the way to the account.
  game.Use("Google");
  EXPECT_EQ(game.Offered("MultipleLoginInfoPopup/Panel"), "Facebook ");
  game.PressBack();
  game.OpenConnect();
  EXPECT_EQ(game.Offered(), "Facebook Google ");
  game.Tap("Screen/Panel/Facebook");
  game.Run(5);
  EXPECT_EQ(Qivas::UserId(), "user-1");

  FacebookManager::Instance()->Logout();  // as the settings do, which leave Google's session
  game.Run(5);
  game.OpenConnect();
  EXPECT_EQ(game.Offered(), "Facebook Google ");
}

TEST(LoginTest, WhoTakesAnotherWayInWhileTheFirstOneIsSlowStaysInThatAccount) {
  // Where Ben has a Facebook account already, the late answer would switch to it. Where he is new,
  // it would tie his Facebook to the account at hand. Neither may happen once the player has
  // chosen Google.
  for (const bool isNewToFacebook : {false, true}) {
    SCOPED_TRACE(isNewToFacebook);
    Connected game;
    game.Use("Google");
    game.SwitchDevice(1);
    if (!isNewToFacebook) {
      game.Use("Facebook", Connected::Ben);
      game.SwitchDevice(2);
    }
    game.OpenConnect();
    const auto service = Service<Authentication>::As<LocalAuthentication>();
    service->HoldRequests();
    // Only the Facebook side turns into Ben. Google still belongs to Ada, so the two taps lead to
    // different people and the account at the end tells which of them won.
    Service<SocialNetwork>::As<LocalSocialNetwork>()->person = Connected::Ben;
    for (const std::string network : {"Facebook", "Google"}) {
      game.Tap("Screen/Panel/" + network);
      game.Run(2);
    }
    service->HoldRequests(false);
    while (service->Complete()) game.Run(1);
    EXPECT_EQ(Qivas::UserId(), "user-1");
    // A new start has to come to the same account, so the choice must be stored right as well.
    game.Restart();
    game.WaitForAccount();
    game.Run(5);
    EXPECT_EQ(Qivas::UserId(), "user-1");
  }
}

TEST(LoginTest, AConflictIsToldHoweverLateItIsKnown) {
  // Five moments at which the news of the conflict can be late. Each must end with the popup that
  // offers Google, and its button must lead to user-1.
  enum Way { ScreenIsClosed, GameIsKilled, AddressIsLate, AddressIsRefused, WayIsRefused };
  for (const Way way : {ScreenIsClosed, GameIsKilled, AddressIsLate, AddressIsRefused, WayIsRefused}) {
    SCOPED_TRACE(way);
    Connected game;
    game.Use("Google");
    game.SwitchDevice(1);
    game.OpenConnect();
    const auto account = Service<Authentication>::As<LocalAuthentication>();
    const auto network = Service<SocialNetwork>::As<LocalSocialNetwork>();
    // The address comes from the social network, so that service is held when the address is to be
    // late. In the other cases the login waits for the account service.
    way == AddressIsLate ? network->HoldRequests() : account->HoldRequests();
    if (way == AddressIsRefused) network->nextReplies = {{.error = "There is no network."}};
    game.Tap("Screen/Panel/Facebook");
    game.Run(1);
    // Here the link has been turned down already, and the game goes on with a sign-in. That one is
    // refused as unreachable, so the conflict has to be found out by a further try.
    if (way == WayIsRefused) {
      account->Complete("Link");
      game.RunUntil([&] { return account->OpenRequests("SignIn") > 0; });
      account->nextOutcomes = {{.error = AuthError::Unreachable}};
    }
    // The login itself is answered, but what the network knows of the player stays open for 5 s.
    // The game has to wait for it and can't tell of the conflict before.
    if (way == AddressIsLate) {
      network->Complete("LogIn");
      game.Run(5);
      network->HoldRequests(false);
      while (network->Complete()) game.Step(2);
    } else if (way == GameIsKilled) {
      game.KillAndRestart();
    } else {
      game.Tap("Screen/Panel/Close");
      // The screen is gone before the answers come, so the popup can't depend on it.
      game.Run(1);
      account->HoldRequests(false);
      while (account->Complete()) game.Step(2);
    }
    game.TapWhenShown("MultipleLoginInfoPopup/Panel/Google");
    game.Run(5);
    EXPECT_EQ(Qivas::UserId(), "user-1");
  }
}

TEST(LoginTest, WhereThisDeviceHasNoWayToTheAccountThePlayerCanSignOut) {
  for (const bool isAmazon : {true, false}) {
    Connected game;
    game.Use("Google");
    game.SwitchDevice(1);
    // Set after the switch, as the account must first be made on a device that does have Google.
    // On the Amazon and iOS devices Google isn't offered, so the popup has no way to user-1 and
    // shows a sign-out instead.
    Platform::Profile().kind = isAmazon ? PlatformKind::Android : PlatformKind::Ios;
    Platform::Profile().amazonStore = isAmazon;
    game.Use("Facebook");
    EXPECT_TRUE(game.CanTap("MultipleLoginInfoPopup/Panel/SignOut"));
    game.PressBack();
    game.OpenConnect();
    EXPECT_EQ(game.Get<QivText>("Screen/Panel/Facebook/Label")->Get(), "Sign out from Facebook");
    game.Tap("Screen/Panel/Facebook");
    game.Run(1);
    EXPECT_FALSE(FacebookManager::Instance()->IsLoggedIn());
    // The label is back to the invitation, so the player isn't stuck with a session that leads
    // nowhere.
    EXPECT_EQ(game.Get<QivText>("Screen/Panel/Facebook/Label")->Get(), "Sign in with Facebook");
  }
}

TEST(LoginTest, ALoginThatDidNotReachTheAccountIsTriedAgainAndPaidThen) {
  for (const std::string network : {"Facebook", "Google"}) {
    Connected game;
    game.OpenConnect();
    const int coins = ItemManager::Gems;
    // Holds for one request. The login fails at first and pays nothing, and within the 10 s that
    // follow the game tries again without a tap.
    Service<Authentication>::As<LocalAuthentication>()->nextOutcomes = {{.error = AuthError::Unreachable}};
    game.Tap("Screen/Panel/" + network);
    game.Run(5);
    EXPECT_FALSE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(*ItemManager::Gems, coins);
    game.Run(10);
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(Qivas::UserId(), "user-1");
    EXPECT_EQ(*ItemManager::Gems, coins + 200);
  }
}

TEST(LoginTest, ALoginWithoutAnAnswerIsTriedAgainAfterAMinute) {
  for (const std::string network : {"Facebook", "Google"}) {
    SCOPED_TRACE(network);
    Connected game;
    game.OpenConnect();
    const int coins = ItemManager::Gems;
    const auto service = Service<Authentication>::As<LocalAuthentication>();
    service->HoldRequests();
    game.Tap("Screen/Panel/" + network);
    // Just short of the minute there is still the one request, so the game hasn't asked twice.
    game.Run(59);
    EXPECT_EQ(service->OpenRequests("Link"), 1);
    // Frees the requests to come, while the one that is open stays so. The second try can succeed,
    // and the first one is still there to be answered later.
    service->HoldRequests(false);
    game.Run(15);
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_TRUE(service->Complete("Link"));  // the first answer comes after all
    game.Run(15);
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(Qivas::UserId(), "user-1");
    // Two answers have arrived for one login, yet the player gets 200 and not 400.
    EXPECT_EQ(*ItemManager::Gems, coins + 200);
  }
}

TEST(LoginTest, AnAccountThatIsRefusedIsAskedForAgain) {
  const auto refuseOnce = [] {
    Service<Authentication>::As<LocalAuthentication>()->nextOutcomes = {{.error = AuthError::Unreachable}};
  };
  Connected game({.prepare = refuseOnce});
  game.WaitForTitle();
  game.Run(12);
  EXPECT_EQ(Qivas::UserId(), "user-1");

  game.Use("Google");
  // Set after the login, so that the refusal meets the request for a new anonymous account which
  // follows the sign-out. Until the next try there is no account at all, and the id is empty.
  refuseOnce();
  game.Use("Google");
  EXPECT_EQ(Qivas::UserId(), "");
  game.Run(10);
  EXPECT_EQ(Qivas::UserId(), "user-2");
}

TEST(LoginTest, AServiceThatIsBlockedIsAskedRarelyAndFoundWithinAMinute) {
  Connected game({.prepare = [] {
    const Authentication::Outcome refusal{.error = AuthError::Unreachable};
    Service<Authentication>::As<LocalAuthentication>()->nextOutcomes.assign(100, refusal);
  }});
  game.WaitForTitle();
  game.Run(300);
  auto& refusals = Service<Authentication>::As<LocalAuthentication>()->nextOutcomes;
  // Each try uses up one of the 100 refusals. More than 90 left after 300 s means fewer than ten
  // tries in five minutes.
  EXPECT_GT(refusals.size(), 90u);
  refusals.clear();
  // With the refusals gone, the next try succeeds. As it may come at any point of the pause, the
  // test allows a full minute and a second.
  game.Run(61);
  EXPECT_EQ(Qivas::UserId(), "user-1");
}

TEST(LoginTest, WhoStartedWithoutANetworkIsOfferedTheWayOut) {
  bool isOffline = false;
  Connected game({.prepare = [&] {
    if (isOffline) Reachability::Set(NetworkKind::None);
  }});
  game.Use("Google");
  isOffline = true;
  game.Restart();
  game.WaitForTitle();
  game.Run(3);
  // Takes away the forced state, so the network is back while the game runs on from its offline
  // start.
  Reachability::Set(std::nullopt);
  game.OpenConnect();
  // Google alone is the way out of a session that this start hasn't been able to confirm. A second
  // network on offer would lead the player into another account.
  EXPECT_EQ(game.Offered(), "Google ");
  game.Tap("Screen/Panel/Google");
  game.Run(5);
  EXPECT_EQ(Qivas::UserId(), "user-2");
  game.Use("Google");
  EXPECT_EQ(Qivas::UserId(), "user-1");
}

// The clan service refuses to answer somebody who is in none.
TEST(LoginTest, WhoIsInNoClanSwitchesAccountsWithoutAQuestion) {
  Connected game;
  game.Use("Facebook");
  game.SwitchDevice(1);
  game.WaitForAccount();
  Connected::HasWon({{60, 900}});
  Connected::Backend().AnswerNext("/ClansAPI/getMyClanData", {.body = R"({"Status": 1, "ErrorMessage": "No clan"})"});
  game.Use("Facebook");
  // One request shows that the question was really asked. The refusal isn't taken for a clan that
  // might be lost, so no dialog stands between the player and user-1.
  EXPECT_EQ(Connected::Requests("/ClansAPI/getMyClanData"), 1);
  EXPECT_EQ(Qivas::UserId(), "user-1");
}

TEST(LoginTest, NobodyIsTakenForWhoWasLoggedInBefore) {
  Connected game;
  game.Use("Google", Connected::Ben);
  game.SwitchDevice(1);
  game.Use("Facebook", Connected::Ada);
  // Signs Ada out again. What the game knows of her must be gone before Ben comes.
  game.Use("Facebook");
  const auto network = Service<SocialNetwork>::As<LocalSocialNetwork>();
  game.OpenConnect();
  network->person = Connected::Ben;
  network->HoldRequests();
  game.Tap("Screen/Panel/Facebook");
  game.Run(1);
  // Ben's login is answered, but not the questions about who he is. For this time the name must be
  // empty, and no popup may offer a way that belongs to Ada.
  ASSERT_TRUE(network->Complete("LogIn"));
  game.Run(3);
  EXPECT_EQ(FacebookManager::Instance()->GetMyName(), "");
  EXPECT_EQ(game.Offered("MultipleLoginInfoPopup/Panel"), "");
  network->HoldRequests(false);
  while (network->Complete()) game.Run(1);
  game.Run(2);
  EXPECT_EQ(FacebookManager::Instance()->GetMyName(), "Ben Thistle");
  // Now that Ben is known, his account, which was made with Google, is offered.
  EXPECT_EQ(game.Offered("MultipleLoginInfoPopup/Panel"), "Google ");
}

TEST(LoginTest, ALoginThatComesBeforeTheFirstAccountIsFinishedWithIt) {
  for (const std::string network : {"Facebook", "Google"}) {
    bool isSlow = true;
    Connected game({.prepare = [&] { Service<Authentication>::As<LocalAuthentication>()->HoldRequests(isSlow); }});
    // Waits for the title only, because the answer that would give the player an account is being
    // held.
    game.WaitForTitle();
    game.TapWhenShown("Menu/Buttons/Connect");
    game.TapWhenShown("Screen/Panel/" + network);
    game.Run(15);
    const auto service = Service<Authentication>::As<LocalAuthentication>();
    // Sets the captured flag as well, so a later start would not hold the requests either.
    service->HoldRequests(isSlow = false);
    while (service->Complete()) game.Step(2);
    game.Run(15);
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn()) << network;
    EXPECT_EQ(Qivas::UserId(), "user-1");
  }
}

TEST(LoginTest, AStartAtWhichTheServersFileIsLockedFindsTheAccountLater) {
  for (const std::string network : {"Facebook", "Google"}) {
    Connected game;
    game.Use(network);
    engine::Database otherProcess(SharedFile::Folder() + "/world.db", 0);
    // Takes the write lock of the database through a second connection, as another process would.
    // The game can then start but not get at its account until the ROLLBACK.
    otherProcess.Run("BEGIN IMMEDIATE");
    game.Restart();
    game.WaitForTitle();
    EXPECT_EQ(game.Get<QivText>("Menu/Buttons/Connect/Label")->Get(), "Connected");
    game.TapWhenShown("Menu/Buttons/Connect");
    game.Run(0.6);
    // The id is empty while the label says "Connected": the device knows of a login, but not yet
    // which account it leads to.
    EXPECT_EQ(Qivas::UserId(), "");
    EXPECT_EQ(game.Offered(), network + " ");  // no other way in, to another account
    game.PressBack();
    otherProcess.Run("ROLLBACK");
    game.WaitForAccount();
    game.Run(3);
    EXPECT_EQ(Qivas::UserId(), "user-1");
    EXPECT_TRUE(QivFireAuthManager::Instance()->IsAuthLoggedIn());
    EXPECT_EQ(QivFireAuthManager::LastSuccessLogin(), UpperCase(network));
  }
}

// Google is missing with the Amazon store, Delete appears on iOS, and the remote settings can swap
// Facebook for mail. The names come in the order in which Offered lists them.
TEST(LoginTest, TheConnectScreenOffersWhatDeviceAndMakersAllow) {
  const struct {
    PlatformKind kind;
    bool isAmazon;
    const char *remote, *offered;
  } cases[] = {
      {PlatformKind::Android, false, "{}", "Facebook Google "},
      {PlatformKind::Android, false, R"({"show_mail_login": true, "show_fb_login": false})", "Google Mail "},
      {PlatformKind::Android, true, "{}", "Facebook "},
      {PlatformKind::Ios, false, "{}", "Facebook Delete "},
  };
  for (const auto& one : cases) {
    Connected game({.prepare = [&] {
      Platform::Profile().kind = one.kind;
      Platform::Profile().amazonStore = one.isAmazon;
      Connected::SetRemotely(one.remote);
    }});
    game.WaitForAccount();
    game.TapWhenShown("Menu/Settings");
    game.TapWhenShown("Panel/Buttons/Connect");
    game.Run(0.6);
    EXPECT_EQ(game.Offered(), one.offered);

    Reachability::Set(NetworkKind::None);
    game.Run(1);
    // Takes a button that this row has: the second row starts with "Google" since Facebook is
    // switched off there.
    game.Tap(std::string("Screen/Panel/") + (one.offered[0] == 'F' ? "Facebook" : "Google"));
    game.Run(1);
    // Without a network the tap leads to a warning and not to a login that never ends.
    EXPECT_TRUE(PopupCanvas::Instance()->InternetWarningPopup);
    EXPECT_FALSE(Qivas::IsAuthConnected());
  }
}

TEST(LoginTest, TheCloudIdentityAnswersEachRefusalInItsOwnWay) {
  using Failure = CloudIdentity::Failure;
  // The text of the refusal decides, and in one case the network too: "Cannot merge these
  // identities" lets Facebook start afresh with a cleared identity, while Google isn't logged in
  // by the time of the check. A client failure doesn't get there in time either.
  const struct {
    const char* network;
    CloudIdentity::Answer refusal;
    bool endsLoggedIn;
    size_t freshStarts;
  } cases[] = {
      {"Google", {Failure::Service, "Invalid login token. Too old"}, false, 0},
      {"Google", {Failure::Service, "Cannot merge these identities"}, false, 0},
      {"Facebook", {Failure::Service, "Cannot merge these identities"}, true, 1},
      {"Google", {Failure::Service, "Access to it is forbidden"}, true, 1},
      {"Facebook", {Failure::Service, "Busy"}, true, 0},
      {"Facebook", {Failure::Client, "No route"}, false, 0},
  };
  for (const auto& [network, refusal, endsLoggedIn, freshStarts] : cases) {
    SCOPED_TRACE(network + refusal.message);
    Connected game;
    const auto cloud = Service<CloudIdentity>::As<LocalCloudIdentity>();
    // One refusal only, so whatever the game tries next is answered normally.
    cloud->nextAnswers = {refusal};
    game.Use(network);
    // Use has run for 5 s, so this is 7.5 s after the tap and just before the second try ends at 8
    // s. The next 1.5 s take it past that.
    game.Run(2.5);
    EXPECT_FALSE(QivasLogin::Instance()->IsLoggedIn());
    game.Run(1.5);  // 3 s to the first try, 2 s of waiting, 3 s to the next
    EXPECT_EQ(QivasLogin::Instance()->IsAuthLoggedIn(), endsLoggedIn);
    EXPECT_EQ(cloud->Calls("Clear").size(), freshStarts);
    EXPECT_EQ(Preferences::GetText(QivasLogin::PP_KEY_CACHED_CREDENTIALS).find("Key"), std::string::npos);
    // The client signs with the second kind of credentials once the login has succeeded and stays
    // with the first kind otherwise.
    EXPECT_EQ(QivasCloud::Instance()->LambdaClient()->signsWith.index(), endsLoggedIn ? 1u : 0u);
  }
}

TEST(LoginTest, TheNetworkTellsOfThePlayerAndTheirFriendsAndTheSettingsDisconnect) {
  Connected game({.prepare = &StandIn::AnswerAtOnce});
  game.Use("Facebook", Connected::Ben);
  const auto bridge = SPFacebook::Instance();
  EXPECT_EQ(FacebookManager::Instance()->GetMyFirstName(), "Ben");
  EXPECT_EQ(bridge->userInfo()->AgeRange, "21-");
  // The token must not show up in the log.
  EXPECT_EQ(game.ReadLog().find(FacebookManager::Instance()->TokenString()), std::string::npos);
  // Asked for twice in a row, the friends must still be listed once each.
  bridge->LoadFriendsInfo(50);
  bridge->LoadFriendsInfo(50);
  Ref<Texture> photo;
  bridge->LoadFbUserPhoto(*bridge->userInfo(), [&](Ref<Texture> loaded) { photo = loaded; });
  game.Run(1);
  EXPECT_EQ(bridge->friendsIds(), (List<std::string>{"1001", "1003"}));
  EXPECT_TRUE(photo);

  const auto network = Service<SocialNetwork>::As<LocalSocialNetwork>();
  network->ForgetCalls();
  // The first question fails and the second is answered. The third gets the same answer without a
  // request, which is why there are three results but two calls.
  network->nextReplies = {{.error = "busy"}};
  std::string answers;
  for (int i = 0; i < 3; i++) {
    QivFbAPI::API(
        "/me", HttpMethod::GET, [&](const QivFbResult& result) { answers += BoolText(result.IsSuccess); }, 1);
    game.Step(2);
  }
  EXPECT_EQ(answers, "FalseTrueTrue");
  EXPECT_EQ(network->Calls("Graph").size(), 2u);

  game.OpenMap(3);
  game.Run(3);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  game.TapWhenShown("Panel/Buttons/Facebook");
  game.Run(1);
  // The second button of the dialog is the one that confirms the disconnection.
  game.Tap(*game.Get<QivDialogUI>("QivDialogUI")->buttonParent->Children()[1]);
  game.Run(1);
  EXPECT_EQ(game.Get<QivText>("Panel/Buttons/Facebook/Label")->Get(), "Connect");
  EXPECT_FALSE(Qivas::IsAuthConnected());
}

TEST(LoginTest, TheGameServicesKeepTheHighestLevelForANewInstall) {
  Connected game({.prepare = &StandIn::AnswerAtOnce});
  game.Use("Google");
  ScoreManager::Instance()->SubmitScore(30);
  // Lower than the 30 sent before, so it must not be reported. A single ReportScore call is
  // expected below.
  ScoreManager::Instance()->SubmitScore(20);
  game.Tap("PlayGames/Button");
  game.TapWhenShown("PlayGames/Menu/Leaderboard");
  EXPECT_FALSE(game.CanTap("PlayGames/Menu/Achievements"));
  // Asks for the service anew at each use, because the switch of the device and the restart below
  // bring a new one.
  const auto services = [] { return Service<GameServices>::As<LocalGameServices>(); };
  EXPECT_EQ(services()->Calls("ShowLeaderboard").size(), 1u);
  ASSERT_EQ(services()->Calls("ReportScore").size(), 1u);

  game.SwitchDevice(1);
  game.WaitForAccount();
  EXPECT_TRUE(services()->Calls().empty());  // new players are left alone
  EXPECT_FALSE(game.CanTap("PlayGames/Button"));
  game.Use("Google");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  game.Restart();
  game.WaitForAccount();
  // Level 30 appears only with the restart, and this start has asked for no scores. The value was
  // therefore fetched after the login and kept until now.
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 30);
  EXPECT_TRUE(SocialLoginManager::Instance()->IsSilentPlayGamesLogin());
  EXPECT_TRUE(services()->Calls("LoadScores").empty());

  // The sign-in of the other kind of phone, which this build doesn't register.
  QivGameCenterSignIn center;
  std::string scores;
  for (const char* board : {"levels", "empty"}) {
    center.GetMyScore(board, [&](const auto& score) { scores += score ? std::to_string(score->value) : " none"; });
  }
  game.Step(2);
  // The second board holds no score of the player, which is told as an empty value and not as 0.
  EXPECT_EQ(scores, "30 none");
}

TEST(LoginTest, AfterTheDeletionOfTheAccountTheNextStartIsAFirstStart) {
  // Once through the whole dialog with a signed-in player, once by a direct call for an anonymous
  // one. Both have to end in the same state.
  for (const bool asks : {true, false}) {
    Connected game({.prepare = [] { Platform::Profile().kind = PlatformKind::Ios; }});
    game.WaitForAccount();
    const int firstCoins = ItemManager::Gems;
    Connected::HasWon({{1, 900}});
    if (asks) game.Use("Facebook");
    game.OpenConnect();
    // Enough time for some notifications to be planned while others still wait. The deletion has
    // to cancel the first and keep the rest from being planned later.
    game.Run(15);  // part of the notifications still waits
    const auto planned = [] { return Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications(); };
    EXPECT_FALSE(planned().empty());
    if (asks) {
      game.Tap("Screen/Panel/Delete");
      game.TapWhenShown("Account/Toggle");
      game.Tap("Panel/Agree");
      game.Run(0.6);
      // Only the first of the two boxes is ticked, so agreeing must not lead on to the
      // confirmation.
      EXPECT_FALSE(game.CanTap("Confirm/Panel/Buttons/Delete"));
      game.Tap("Purchases/Toggle");
      game.Tap("Panel/Agree");
      game.TapWhenShown("Confirm/Panel/Buttons/Delete");
      EXPECT_NE(Files::Read(Mailbox::Path()).find("Subject: Blossara Account Deletion \n"), std::string::npos);
    } else {
      FBConnectUI::Instance()->OnAppleDeleteAccount();
    }
    game.Run(20);
    // After the deletion the game offers nothing but to quit, so nothing new can be stored for the
    // deleted player.
    EXPECT_FALSE(game.CanTap("Play"));
    EXPECT_TRUE(planned().empty());
    game.Tap("Deleted/Panel/Quit");
    EXPECT_TRUE(App::WantsToQuit());

    game.Restart();
    game.WaitForAccount();
    game.Run(5);
    EXPECT_NE(Qivas::UserId(), "user-1");
    EXPECT_FALSE(Qivas::IsAuthConnected());
    EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
    EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 0);
    // Back to the coins of a new player. Those that were paid for the login are gone as well.
    EXPECT_EQ(*ItemManager::Gems, firstCoins);
  }
}

TEST(LoginTest, AMailToSupportTellsOfTheDeviceInACipher) {
  Connected game({.prepare = [] { Platform::Profile().systemLanguage = "English"; }});
  game.WaitForAccount();
  game.TapWhenShown("Menu/Settings");
  game.TapWhenShown("Panel/Buttons/Contact");
  // The line of the header ends with 42 dashes, and the cipher takes up the whole line after it.
  const std::string mail = Files::Read(Mailbox::Path()), header = "[] Android : English" + std::string(42, '-') + "\n";
  EXPECT_TRUE(mail.starts_with("To: support@blossara.example\nSubject: Blossara Feedback \n"));
  const size_t begin = mail.find(header) + header.size();
  // Cuts out the text between the end of the header and the next line break, since anything more
  // would spoil the decryption.
  const Json told = Json::Parse(QivCrypter::Decrypt(mail.substr(begin, mail.find('\n', begin) - begin), ""));
  EXPECT_EQ(TextOf(*told.Find("device"), "FireAuthId"), "user-1");
  EXPECT_EQ(NumberOf(*told.Find("gameStore"), "Gems"), *ItemManager::Gems);
  // The id is inside the cipher but must not be readable in the mail. The mail for testers below
  // does show it.
  EXPECT_EQ(mail.find("user-1"), std::string::npos);
  ContactUsButton::SendMailForTester();
  EXPECT_NE(Files::Read(Mailbox::Path()).find("user-1"), std::string::npos);
}

TEST(LoginTest, PlayersWhoHaveComeFarAreInvitedOnTheMapEveryFourDays) {
  Connected game;
  game.LetGreet("connect");
  game.WaitForAccount();
  game.OpenMap(400);
  std::string invitations;
  // Four days are 96 hours. The first visit invites, the second comes after 95 hours and doesn't,
  // and the third comes 97 hours after the first and does again.
  for (const double hours : {0, 95, 2}) {
    game.MoveDate(TimeSpan::FromHours(hours));
    Scenes::FindFirst<ShowAdPopup>()->ShowPopup();
    invitations += BoolText(FBConnectUI::HasInstance());
    if (FBConnectUI::HasInstance()) FBConnectUI::Instance()->Close();
    game.Run(1);
  }
  EXPECT_EQ(invitations, "TrueFalseTrue");
}

TEST(LoginTest, WhoIsSignedInWithGoogleIsNotInvited) {
  Connected game;
  game.LetGreet("connect");
  game.Use("Google");
  game.OpenMap(400);
  Scenes::FindFirst<ShowAdPopup>()->ShowPopup();
  // The map and the level are those of the test above, where the invitation does appear, so the
  // login is what keeps it away.
  EXPECT_FALSE(FBConnectUI::HasInstance());
}

TEST(LoginTest, RequestsThatNoButtonMakesEndAsTheServiceAnswers) {
  Connected game;
  game.WaitForAccount();
  const auto account = QivFireAuthManager::Instance();
  const Authentication::Credential better{Authentication::APPLE, People::MakeToken(Authentication::APPLE, 2)};
  // The credential belongs to another account, and the service sends a renewed one along. The game
  // has to sign in with that one, as the stale token can't be used again.
  Service<Authentication>::As<LocalAuthentication>()->nextOutcomes = {
      {.error = AuthError::CredentialOfAnotherAccount, .updatedCredential = better}};
  account->SignInWithApple("stale", "");
  game.Run(1);
  EXPECT_TRUE(account->IsAppleLoggedIn() && account->IsLastLoginApple());
  account->AppleLogout();
  game.Run(1);
  EXPECT_EQ(Qivas::UserId(), "user-3");

  int removals = 0;
  // The ids expected right after each removal. The first leaves the player without an account, and
  // the sign-in with an empty token then leads to a new one instead of a login. The callback has
  // to run both times.
  for (const char* left : {"", "user-4"}) {
    account->PersistanceAuthRemove([&] { removals++; });
    game.Run(1);
    EXPECT_EQ(Qivas::UserId(), left);
    account->SignInWithGoogle("");  // without an account it only asks for one
    game.Run(1);
  }
  EXPECT_EQ(removals, 2);
  EXPECT_TRUE(SharedFile().Get("account", "user-3").IsNull());
}

TEST(LoginTest, TheButtonForFriendsAsksUntilThePlayerSharesThem) {
  Connected game;
  const auto network = Service<SocialNetwork>::As<LocalSocialNetwork>();
  // The player refuses to share friends at the first login and is willing later, once the list is
  // cleared.
  network->declined = {"user_friends"};
  game.Use("Facebook");
  EXPECT_FALSE(FacebookManager::Instance()->HasGrantedFriendsPermissions());
  network->declined.clear();
  const auto button = game.Find("Menu/Story")->Add<FbLoginButton>();
  for (int tap = 0; tap < 2; tap++) {
    button->OnClick();
    game.Run(1);
  }
  EXPECT_TRUE(FacebookManager::Instance()->HasGrantedFriendsPermissions());
  // One for the login and one for the first tap. By the second tap the permission is there, so
  // nothing is asked.
  EXPECT_EQ(network->Calls("LogIn").size(), 2u);
}

TEST(LoginTest, ASignInOnTheOtherKindOfPhoneIsReportedWithoutAReward) {
  Connected game({.prepare = [] {
    StandIn::AnswerAtOnce();
    Platform::Profile().kind = PlatformKind::Ios;
  }});
  game.WaitForAccount();
  const int coins = ItemManager::Gems;
  const auto logins = SocialLoginManager::Instance();
  logins->SignInToGameCenter();
  game.Run(1);
  // No sign-in for this kind of phone is registered yet, so the request ends without a name. Once
  // one is put in by hand below, the same call succeeds.
  EXPECT_EQ(logins->GetNativeUserName(), "");
  const auto center = std::make_shared<QivGameCenterSignIn>();
  logins->signInServices = {{SocialLoginManager::GameCenter, center}};
  logins->SignInToGameCenter();
  game.Run(1);
  EXPECT_EQ(logins->GetNativeUserName(), "Ada Rosewood");
  EXPECT_TRUE(Preferences::Has("QivLoginReporter.LoginGameCenter"));
  EXPECT_EQ(*ItemManager::Gems, coins);

  std::string told;
  center->ReportAchievementProgress("rescuer", 40, {});
  // The progress was reported just before, so reading it back shows that the service has kept it.
  center->LoadAllAchievements([&](const auto& all) { told += Format("{0} {1}", all[0].id, all[0].percentCompleted); });
  center->LoadAllFriends([&](const auto& ids) { told += Format(", {0} friends", ids.Count()); });
  game.Step(2);
  EXPECT_EQ(told, "rescuer 40, 2 friends");
}

TEST(LoginTest, ThePlainInvitationShowsAndCloses) {
  Connected game;
  game.WaitForTitle();
  const auto parent = PopupCanvas::Instance()->fbConnectParent;
  // Builds the popup directly, without waiting for an occasion to show it. Play must be within
  // reach again once it is closed.
  MakePopup(PopUpAssetLoader::GetPopUp("FBConnectUIText"), parent)->Get<FBConnectUIText>()->Show();
  game.TapWhenShown("FBConnectUIText/Panel/Close");
  EXPECT_EQ(game.Get<QivText>("FBConnectUIText/Panel/Text")->Get(), "Sign In to save your progress");
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Play"));
}

}  // namespace
