/*
 * Plays the mail login through the buttons of a running game and checks what it leaves in the
 * account, the preferences, the log and the backend's request counts. The fixture's helpers go
 * from the connect screen to the address page and then the code page, reading the code out of a
 * local mailbox. Canned backend answers, held authentication requests, device switches and
 * restarts then break into that path at chosen points. The tests build on such state step by step,
 * so the order of calls within a test matters.
 */
#include "Connected.h"
#include "PlayedClans.h"
#include "core/Constants.h"
#include "engine/input/Typing.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/InputField.h"
#include "social/account/MailLoginManager.h"
#include "social/connect/RegistrationUI.h"

namespace {

class MailLoginTest : public testing::Test {
 protected:
  static constexpr const char* address = "Ada@mail.example";

  void OpenMailLogin() {
    game.OpenConnect();
    game.Tap("Screen/Panel/Mail");
    game.Run(0.6);
  }
  // Okay lies outside the page's own path, so page picks just the field. The field is emptied
  // first because a refused text would otherwise stay in front of the new one.
  void Enter(const std::string& page, const std::string& text) {
    game.Get<InputField>(page + "/Field")->SetText("");
    game.Tap(page + "/Field");
    Typing::Text(text);
    game.Step(2);
    game.Tap("Panel/Okay");
    game.Run(1);
  }
  // Takes the last four characters of the trimmed mailbox file, so a mail must have been sent
  // before this is called.
  static std::string Code() {
    const std::string mail = Trimmed(Files::Read(Mailbox::Path()));
    return mail.substr(mail.size() - 4);
  }
  // Gives "0000" unless that happens to be the mailed code, and then "0001", so the result never
  // matches by chance.
  static std::string WrongCode() { return Code() == "0000" ? "0001" : "0000"; }
  // Okay and Close are asked for too: a page that is still waiting for an answer shows its field's
  // path but does not count as ready.
  bool IsOn(const std::string& page) {
    return game.CanTap(page + "/Field") && game.CanTap("Panel/Okay") && game.CanTap("MailConnectPopUp/Panel/Close");
  }
  void SignIn() {
    OpenMailLogin();
    Enter("Address", address);
    Enter("Code", Code());
  }

  Connected game{{.prepare = [] { Connected::SetRemotely(R"({"show_mail_login": true})"); }}};
};

TEST_F(MailLoginTest, WhatIsWrongIsRefusedAndTheRightCodeSignsInWithoutATrace) {
  OpenMailLogin();
  const int coins = ItemManager::Gems;
  Connected::HasWon({{1, 900}});
  // A domain without a dot, a domain that starts with one, and a space inside the name. The count
  // of zero sendOtp requests afterwards shows that they are refused before the backend is asked.
  for (const char* wrong : {"ada@mail", "ada@.example", "a da@mail.example"}) {
    Enter("Address", wrong);
    EXPECT_TRUE(IsOn("Address")) << wrong;
  }
  EXPECT_EQ(Connected::Requests("/CredentialAPI/sendOtp"), 0);
  Enter("Address", address + std::string(" "));  // as a phone's keyboard completes it
  Enter("Code", "123");
  EXPECT_EQ(Connected::Requests("/CredentialAPI/validateOtp"), 0);
  // Unlike "123", this has the full four digits, so it gets past the length check and is refused
  // as a code.
  Enter("Code", WrongCode());
  EXPECT_TRUE(IsOn("Code"));
  // The stored text must not show the address readably, yet reading it back gives the address,
  // without the space typed after it.
  EXPECT_EQ(Preferences::GetText(MailLoginManager::mailLoginPPKey).find("mail.example"), std::string::npos);
  EXPECT_EQ(MailLoginManager::ReadStoredLogin()->email, address);
  // Broken JSON, keys in lower case, and an error message without a Secret. Each carries the same
  // marker, which the log is searched for later.
  for (const char* refusal : {R"({"Secret": "half-a-secret)", R"({"status": 1, "secret": "half-a-secret"})",
                              R"({"Status": 0, "ErrorMessage": "half-a-secret"})"}) {
    Connected::Backend().AnswerNext("/CredentialAPI/validateOtp", {.body = refusal});
    Enter("Code", Code());
    EXPECT_TRUE(IsOn("Code"));
  }

  Enter("Code", Code());
  game.Run(1);
  EXPECT_TRUE(QivFireAuthManager::IsLastLoginEmail());
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_EQ(*ItemManager::Gems, coins + 200);
  EXPECT_TRUE(game.CanTap("Play"));
  EXPECT_FALSE(Preferences::Has(MailLoginManager::mailLoginPPKey));
  // Lower case lets "ada@" also find "Ada@" and "otp" also find "Otp".
  const std::string log = LowerCase(game.ReadLog());
  for (const std::string& secret : {std::string("ada@"), SharedFile().All("secret").at(0).second.AsText()}) {
    EXPECT_EQ(log.find(secret), std::string::npos);
  }
  EXPECT_EQ(log.find("half-a-secret"), std::string::npos);
  EXPECT_EQ(log.find("\"otp\""), std::string::npos);

  // On another device the player is asked before the account changes.
  game.SwitchDevice(1);
  SignIn();
  EXPECT_FALSE(game.CanTap("Screen/Panel/Close"));
  game.TapWhenShown("Panel/Decline");
  game.Run(1);
  EXPECT_EQ(Qivas::UserId(), "user-2");
  EXPECT_FALSE(Preferences::Has(MailLoginManager::mailLoginPPKey));
  game.Restart();
  SignIn();
  // Killed before the question is answered: the stored login has to bring it up again after the
  // start, with Play blocked until then.
  game.KillAndRestart();
  game.Run(6);
  EXPECT_FALSE(game.CanTap("Play"));
  game.TapWhenShown("Panel/Accept");
  game.Run(2);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 900);
  game.Use("Mail");
  EXPECT_FALSE(Qivas::IsAuthConnected());
}

TEST_F(MailLoginTest, AnAddressThatDidNotReachTheAccountIsTriedAgain) {
  OpenMailLogin();
  Enter("Address", address);
  // One failure is queued. At 1 + 5 = 6 of run time the login is still missing, and by 16 a
  // further try must have succeeded.
  Service<Authentication>::As<LocalAuthentication>()->nextOutcomes = {{.error = AuthError::Unreachable}};
  Enter("Code", Code());
  game.Run(5);
  EXPECT_FALSE(QivFireAuthManager::Instance()->IsEmailLoggedIn());
  game.Run(10);
  EXPECT_TRUE(QivFireAuthManager::Instance()->IsEmailLoggedIn());
}

TEST_F(MailLoginTest, AnAddressOfAnotherLoginLeadsToThatLogin) {
  game.Use("Facebook");
  game.SwitchDevice(1);
  game.WaitForAccount();
  LevelPlayerPrefs::SetMaxUnlockedLevel(25);
  PlayedClans::FoundAs("user-2", "Roses");
  SignIn();
  game.TapWhenShown("Panel/Accept");
  game.Run(2);
  EXPECT_EQ(game.Offered("MultipleLoginInfoPopup/Panel"), "Facebook ");
  // Accepting has not changed the account yet, so the clan must not have been left.
  EXPECT_FALSE(PlayedClans::Ask("user-2", "getMyClanData")["ClanPlayer"].IsNull());  // he is still there
  game.Tap("MultipleLoginInfoPopup/Panel/Facebook");
  game.TapWhenShown("Panel/Accept");
  game.Run(2);
  EXPECT_EQ(Qivas::UserId(), "user-1");
}

TEST_F(MailLoginTest, WhoGoesOverToAnotherAccountLeavesHisClanFirst) {
  SignIn();
  game.SwitchDevice(1);
  game.WaitForAccount();
  LevelPlayerPrefs::SetMaxUnlockedLevel(25);
  PlayedClans::FoundAs("user-2", "Roses");
  SignIn();
  Connected::Backend().AnswerNext("/ClansAPI/leave", {.delay = 1000});  // lost on its way
  game.TapWhenShown("Panel/Accept");
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Play"));  // no button is left that ends the login
  // 1 + 11 = 12 of run time is far below the delay of 1000, so the switch cannot have waited for
  // that answer.
  game.Run(11);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_TRUE(PlayedClans::Ask("user-2", "getMyClanData")["ClanPlayer"].IsNull());
}

TEST_F(MailLoginTest, TheQuestionToSwitchWaitsForTheEndOfALevel) {
  SignIn();
  game.SwitchDevice(1);
  OpenMailLogin();
  Enter("Address", address);
  const auto service = Service<Authentication>::As<LocalAuthentication>();
  service->HoldRequests();
  Enter("Code", Code());
  game.Restart();
  // The service is fetched and held anew after the restart, so the login stays pending until the
  // level has begun.
  Service<Authentication>::As<LocalAuthentication>()->HoldRequests();
  game.GoToMap();
  bool isAskedInLevel = false;
  // Releases the held login in the middle of the level. The |= keeps a question seen in a single
  // step from being lost in later ones.
  game.afterEachStep = [&] {
    if (!Constants::Levels::IsGame()) return;
    const auto account = Service<Authentication>::As<LocalAuthentication>();
    account->HoldRequests(false);
    account->Complete();
    isAskedInLevel |= game.CanTap("Panel/Accept");
  };
  game.ComeBackFrom(1);
  EXPECT_FALSE(isAskedInLevel);
  game.TapWhenShown("Panel/Accept");
  game.Run(5);
  EXPECT_EQ(Qivas::UserId(), "user-1");
}

TEST_F(MailLoginTest, ARequestThatNeverEndsGivesTheButtonsBack) {
  OpenMailLogin();
  Connected::Backend().AnswerNext("/CredentialAPI/sendOtp", {.delay = 1000});
  // The first pass meets the delayed answer, and the SignOut at its end sets up the second. Back
  // must not free the buttons at 1 + 5 = 6 of run time, but by 61 they are usable again.
  for (const char* reason : {"the backend hangs", "nobody is signed in"}) {
    Enter("Address", address);
    game.PressBack();
    game.Run(5);
    EXPECT_FALSE(game.CanTap("Panel/Okay")) << reason;
    game.Run(55);
    EXPECT_TRUE(IsOn("Address")) << reason;
    Service<Authentication>::Get()->SignOut();
  }
}

TEST_F(MailLoginTest, AnInterruptedLoginGoesOnAtFourStartsAtMost) {
  OpenMailLogin();
  Enter("Address", address);
  Enter("Code", WrongCode());
  std::string tries;
  for (int start = 0; start < 5; start++) {
    game.KillAndRestart();
    game.WaitForAccount();
    game.Step(5);
    tries += std::to_string(Connected::Requests("/CredentialAPI/validateOtp"));
  }
  // The count begins anew at each start: one try at each of the first four, none at the fifth,
  // when the stored login is gone.
  EXPECT_EQ(tries, "11110");
  EXPECT_FALSE(Preferences::Has(MailLoginManager::mailLoginPPKey));
  // So many wrong codes have spoilt the right one.
  const Json right = Json::Members{{"Username", address}, {"Otp", Code()}};
  EXPECT_EQ(TextOf(LocalBackend::Answer("CredentialAPI/validateOtp", "user-1", right), "Secret"), "");

  OpenMailLogin();
  Enter("Address", address);
  const Json unproven = Json::Members{{"Username", address}, {"Otp", Code()}};
  EXPECT_EQ(TextOf(LocalBackend::Answer("CredentialAPI/getEmailCred", "user-1", unproven), "Secret"), "");
  // Holds the sign-in but not the backend, so the code is proven and getEmailCred gives the secret
  // while the login is unfinished. The next start must complete it from what was stored.
  Service<Authentication>::As<LocalAuthentication>()->HoldRequests();
  Enter("Code", Code());
  EXPECT_NE(TextOf(LocalBackend::Answer("CredentialAPI/getEmailCred", "user-1", unproven), "Secret"), "");
  game.KillAndRestart();
  game.WaitForAccount();
  EXPECT_TRUE(MailLoginManager::Instance()->IsValidLogin());
}

}  // namespace
