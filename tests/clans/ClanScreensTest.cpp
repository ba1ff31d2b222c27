/*
 * Plays the clan page from the map onwards: the tour, searching, joining, founding, editing,
 * leaving and the work of leaders, and checks what is shown, sent and charged. Other players act
 * past the game, straight on the backend, so a screen can be out of date when a button is pressed.
 * Fail spoils one answer, while Delay makes chosen answers late until it is called again; in the
 * latter case the backend has already acted, though the game doesn't know it yet. Restarts and
 * further devices show what is kept with the clan and account and what with the device.
 */
#include <gtest/gtest.h>

#include "PlayedClans.h"
#include "backend/Qivas.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanLists.h"
#include "clans/ui/ClanUIController.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/ItemManager.h"
#include "engine/input/Typing.h"
#include "engine/net/Reachability.h"
#include "engine/world/Scenes.h"
#include "map/footer/PaginationTabController.h"
#include "popups/PopupCanvas.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/accounts/LocalAuthentication.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/shared/SharedFile.h"
#include "services/web/LocalWebServers.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"

namespace {

using Texts = List<std::string>;

// Ways in which a backend fails.
const LocalReply badReplies[] = {{.status = 500},
                                 {.body = "{}", .delay = 100},
                                 {.body = "<html>"},
                                 {.body = "{}"},
                                 {.body = R"({"Status":3,"ErrorMessage":"No"})"}};

class ClanScreensTest : public testing::Test {
 protected:
  static Ref<ClanManager> Clans() { return ClanManager::Instance(); }
  // The default level is past 20, where clans unlock, but below the 50 that some clans ask for.
  void OpenOptions(int level = 25) {
    game.Arrive(level);
    game.OpenClans();
  }
  void Fail(const std::string& operation, const LocalReply& reply, const std::string& button) {
    // The reply must be set before the press, as it is meant for the next request of that
    // operation. A reply that is 100 seconds late counts as none: the game has given up when the
    // 61 seconds are over.
    game.Server().AnswerNext("/ClansAPI/" + operation, reply);
    game.Press(button);
    if (reply.delay > 0) game.Run(61);
  }
  // From now on these answers, and no others, are on their way for so long.
  static void Delay(const Texts& operations, double seconds) {
    // Replaces whatever stood between game and backend before, so Delay({}, 0) lifts an earlier
    // delay.
    PlayedClans::Server().PutBetween([=](const LocalRequest& request, const std::function<LocalReply()>& answer) {
      // The backend acts here, at once; only its reply is held back. So a late answer describes
      // the state at the time of the request, which the tests of late answers rest on.
      LocalReply reply = answer();
      if (operations.Contains(request.path.substr(request.path.rfind('/') + 1))) reply.delay = seconds;
      return reply;
    });
  }
  // Which of the buttons a tap on the member's row brings up.
  std::string Actions(const std::string& member) {
    game.PressInRow(member);
    std::string actions;
    for (const std::string action : {"Promote", "Demote", "Kick"}) {
      // The names are strung together in this order without a separator, as in "PromoteKick"; an
      // empty result means that the player may do nothing to this member.
      if (game.Row(member)->Find("Actions/" + action)->IsActiveInTree()) actions += action;
    }
    return actions;
  }
  static Texts Reported() {
    Texts steps;
    for (const ServiceCall& call : Service<EventCollector>::As<LocalEventCollector>()->Calls("LogEvent")) {
      // The first argument is the event's name and the second its data, from which the step is
      // taken. Events of other kinds are passed over.
      if (call.arguments[0].AsText() == "Clan") steps.push_back(TextOf(call.arguments[1], "Name"));
    }
    return steps;
  }

  PlayedClans game;
};

TEST_F(ClanScreensTest, BelowLevel20ThePageLeadsToTheNextLevelAndNothingIsSent) {
  OpenOptions(19);
  EXPECT_TRUE(game.Shows("Unlocks at Level 20"));
  game.Press("Tabs/Shop");
  game.Run(1);
  EXPECT_TRUE(PaginationTabController::Instance()->IsStoreOpen());
  game.OpenClans();
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(PaginationTabController::Instance()->IsMapOpen());
  game.OpenClans();
  game.Press("ClanMessageInfoPopup[OFF]/Panel/Play");
  game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); }, 5);
  // The page was opened three times below level 20, and it didn't even ask for the player's clan.
  EXPECT_EQ(game.Sent("getMyClanData"), Texts());
}

TEST_F(ClanScreensTest, OfflineOrSignedOutThePageSaysSo) {
  OpenOptions();
  game.Press("Tabs/World");
  Reachability::Set(NetworkKind::None);
  // The game's own view of the network follows the engine's with some delay, so the page is opened
  // when the game has noticed.
  game.RunUntil([] { return !QivReachability::Instance()->IsReachable(); });
  game.OpenClans();
  EXPECT_TRUE(game.IsShown("Screens/InternetWarningPopup[Off]"));
  EXPECT_FALSE(game.CanTap("Create Tab"));
  // On the page the warning can't be closed, as there is nothing behind it to use. Shown as a
  // popup over the map, the same warning has its buttons.
  for (const std::string way : {"Close", "Okay"}) EXPECT_FALSE(game.CanTap("InternetWarningPopup[Off]/Panel/" + way));
  game.Press("Tabs/World");
  PopupCanvas::Instance()->ShowNoInternetPopup();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("InternetWarningPopup[Off]/Panel/Okay"));
  game.Press("InternetWarningPopup[Off]/Panel/Close");

  Reachability::Set(std::nullopt);
  game.RunUntil([] { return QivReachability::Instance()->IsReachable(); }, 300);
  // Requests are held first, so that no new sign-in can complete while the signed-out page is
  // looked at.
  Service<Authentication>::As<LocalAuthentication>()->HoldRequests();
  Service<Authentication>::Get()->SignOut();
  game.RunUntil([] { return !Qivas::IsUserAuthorized(); });
  game.OpenClans();
  EXPECT_TRUE(game.Shows("Due to internal error please try after sometimes"));
  EXPECT_FALSE(game.IsShown("Screens/Offline"));
  EXPECT_FALSE(game.CanTap("Create Tab"));
}

TEST_F(ClanScreensTest, ThePageOpensWhenTheNetworkIsBack) {
  // The network is gone before the title appears, so this session has had no connection when the
  // page is opened.
  Reachability::Set(NetworkKind::None);
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(25);
  game.GoToMap();
  game.Run(1);
  game.OpenClans();
  EXPECT_TRUE(game.IsShown("Screens/InternetWarningPopup[Off]"));
  Reachability::Set(std::nullopt);
  game.RunUntil([&] { return game.CanTap("Create Tab"); }, 5);

  // Where only the packets were lost, the game asks ever less often.
  LocalServer& sites = Service<WebServers>::As<LocalWebServers>()->server;
  sites.PutBetween([](const auto&, const auto&) { return LocalReply{.status = 500}; });
  game.Press("Tabs/World");
  // Ten minutes let the pauses between the game's checks grow long. The page must still be usable
  // within five seconds of opening, so it can't just wait for the next check.
  game.Run(600);
  sites.PutBetween({});
  game.OpenClans();
  game.RunUntil([&] { return game.CanTap("Create Tab"); }, 5);
}

TEST_F(ClanScreensTest, TheHintOnTheMapLeadsThroughTheTourOnce) {
  game.LetGreet("clans");
  game.Arrive(20);
  game.Press("Visit Clans");
  game.Press("Join Clan");
  for (const char* words : {"You can join any recommended Clans.", "You can search for your friend's Clans.",
                            "You can also create your own Clan."}) {
    EXPECT_FALSE(game.CanTap("Create Tab"));
    game.Press("Tour");
    EXPECT_EQ(game.TextAt("Tour Guide/Words/Text"), words);
    // A step of the tour takes two taps, and the back key stands for the second one here instead
    // of leaving the tour.
    game.PressBack();
    game.Run(0.7);
  }
  EXPECT_TRUE(game.CanTap("Found"));
  // One report for the start and one for each of the three steps, none of them twice.
  EXPECT_EQ(Reported(), (Texts{"Clan_FTUT_Start", "Clan_FTUT_Join", "Clan_FTUT_Search", "Clan_FTUT_Create"}));

  game.KillAndRestart();
  OpenOptions(20);
  EXPECT_TRUE(game.CanTap("Create Tab"));
}

TEST_F(ClanScreensTest, ATourThatWasLeftBeginsAnew) {
  game.LetGreet("clans");
  game.Arrive(25);
  game.Press("Visit Clans");
  game.Press("Join Clan");
  // The tour has three steps of two taps. The earlier rounds make 0 + 1 + 2 + 3 + 4 + 5 = 15 taps
  // together, yet the tour counts as seen only in the round that has six, so taps don't add up
  // over visits.
  for (int taps = 0; taps <= 6; taps++) {
    for (int tap = 0; tap < taps; tap++) game.Press("Tour");
    EXPECT_EQ(ClanManager::IsClanTutorialShown, taps == 6) << taps;
    game.Press("Tabs/World");
    game.OpenClans();
    // After an unfinished tour the page may begin with its invitation again, which has to be
    // pressed before the next round.
    if (game.CanTap("Join Clan")) game.Press("Join Clan");
  }
  EXPECT_TRUE(game.CanTap("Search Tab"));
}

TEST_F(ClanScreensTest, ClanAndChatGoWithTheAccount) {
  const auto useFacebook = [&](bool login) {
    login ? FacebookManager::Instance()->Login() : FacebookManager::Instance()->Logout();
    game.Run(5);
  };
  OpenOptions();
  game.Found("Roses");
  game.Write("My secret");
  useFacebook(true);  // the same account, with a login
  EXPECT_TRUE(game.Shows("My secret"));

  // On a second phone its owner is in another clan, until he logs in.
  game.SwitchDevice(1);
  OpenOptions();
  game.Join("Sunny Meadow");
  game.Press("Details");
  ASSERT_EQ(Clans()->MyClanName(), "Sunny Meadow");
  useFacebook(true);
  game.Press("Panel/Decline");  // that clan would stay behind
  // Declining undoes the login as a whole: the player is logged out and keeps the clan of this
  // device's account.
  EXPECT_FALSE(FacebookManager::Instance()->IsLoggedIn());
  EXPECT_EQ(Clans()->MyClanName(), "Sunny Meadow");
  useFacebook(true);
  game.Press("Panel/Accept");
  // After accepting, clan, header, chat and details must all come from the first device's account.
  // A part that kept its old content would show Sunny Meadow here.
  game.Run(2);
  EXPECT_EQ(game.TextAt("ClanChatPopup/Header/Name"), "Roses");
  EXPECT_TRUE(game.Shows("My secret"));
  game.Press("Details");
  EXPECT_EQ(game.TextAt("ClanInfoUI/Card/Name"), "Roses");
  game.Press("ClanInfoUI/Close");

  useFacebook(false);
  game.Press("Tabs/World");
  game.OpenClans();
  EXPECT_FALSE(game.Shows("My secret"));
  // Without a login there is no clan, so the page begins with its options or, for a player who
  // hasn't seen it, with the introduction.
  EXPECT_TRUE(game.IsShown("ClanOptionsUI") || game.CanTap("Join Clan"));
}

TEST_F(ClanScreensTest, WhoGivesUpAnAccountForGoodLeavesItsClanToTheOthers) {
  OpenOptions();
  // Ties the login to the account of the first device, which the second one will meet.
  FacebookManager::Instance()->Login();
  game.Run(5);
  game.SwitchDevice(1);  // a new phone, on which he has played without a login
  OpenOptions();
  game.Found("Roses");
  // The clan needs somebody who can inherit it when its founder goes.
  game.JoinAs("Ann", "clan-1");
  FacebookManager::Instance()->Login();
  game.Run(5);
  // The answer would take 1000 seconds, but the change of account has to be done after 15, and Ann
  // must lead the clan even so. Neither may depend on this one request.
  game.Server().AnswerNext("/ClansAPI/leave", {.delay = 1000});  // lost on its way
  game.Press("Panel/Accept");
  game.Run(15);
  EXPECT_EQ(Qivas::FireAuthId(), "user-1");
  EXPECT_TRUE(game.CanTap("Create Tab"));
  EXPECT_EQ(TextOf(game.Ask("Ann", "getMyClanData")["ClanPlayer"]["ClanData"], "Role"), "Leader");
}

TEST_F(ClanScreensTest, WhoGivesUpAnAccountForGoodWaitsForNoClanThere) {
  game.FoundAs("Ann", "Roses", "Closed");
  OpenOptions();
  FacebookManager::Instance()->Login();
  game.Run(5);
  // The account is given up once from the map and once from the title, where the game has just
  // restarted. Each round takes a device of its own, as the one before now belongs to user-1.
  for (const bool isOnTitle : {false, true}) {
    game.SwitchDevice(isOnTitle ? 2 : 1);
    OpenOptions();
    game.Join("Roses");
    const auto waiting = [&] {
      return game.Ask("Ann", "getAllClanPlayers", R"({"ClanId":"clan-1"})")["ClanPlayerList"];
    };
    // Ann and the one who waits; after the change of account Ann is alone again.
    EXPECT_EQ(waiting().Items().size(), 2u);
    if (isOnTitle) game.Restart();
    game.RunUntil(&Qivas::IsConnected);
    FacebookManager::Instance()->Login();
    game.TapWhenShown("Panel/Accept");
    game.Run(5);
    EXPECT_EQ(Qivas::FireAuthId(), "user-1");
    EXPECT_EQ(waiting().Items().size(), 1u);
  }
}

TEST_F(ClanScreensTest, ARefusalShowsWhatOthersHaveChanged) {
  game.Arrive(60);
  const std::string clan = game.FoundAs("Lea", "Roses");
  for (const char* mate : {"Ann", "Bob", "Cid"}) game.JoinAs(mate, clan);
  game.FoundAs("Dan", "Thorns");
  game.OpenClans();

  game.LookUp("Thorns");
  // Dan was the last in his clan, so it vanishes while its details are still open. The refused
  // join has to close them and clear the list.
  game.Ask("Dan", "leave");
  game.Press("Buttons/Join");
  game.Run(1);
  EXPECT_FALSE(game.IsShown("ClanInfoUI"));
  EXPECT_TRUE(game.IsShown("Nothing Found"));

  game.Join("Roses");
  const std::string plea = R"({"ClanId":"clan-1","Type":"GiftRequest","GiftRequestData":{"MaxCount":3}})";
  const std::string id = TextOf(game.Ask("Lea", "createClanChat", plea)["Chat"], "MessageId");
  game.ComeBackAfter(1.1);
  ASSERT_TRUE(game.CanTap("Help"));
  const std::string gift =
      R"({"ClanId":"clan-1","Type":"GiftDonation","GiftDonationData":{"Count":1,"GiftRequestChatId":")";
  // Three gifts fill the request behind the back of the open page, which still offers Help. The
  // refusal of the fourth must take the button away.
  for (const char* mate : {"Ann", "Bob", "Cid"}) game.Ask(mate, "createClanChat", gift + id + "\"}}");
  game.Press("Help");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Help"));

  game.Ask("Lea", "kickClanPlayer", R"({"PlayerIdToKick":"user-1"})");
  // Nothing has told the page of the kick. The refused line is what leads the player back to the
  // options.
  game.Write("Hello?");
  EXPECT_FALSE(game.IsShown("ClanChatPopup"));
  EXPECT_TRUE(game.CanTap("Create Tab"));
}

TEST_F(ClanScreensTest, WhatCouldNotBeSentIsThereForAnotherTry) {
  OpenOptions();
  game.LookUp("Berry Friends");
  Fail("getMyClanData", {.status = 500}, "Buttons/Join");  // he is in, but his clan doesn't come
  // The first press has already made him a member on the backend, so this second join must end
  // well and not in a refusal.
  game.Press("Buttons/Join");
  game.Server().AnswerNext("/ClansAPI/createClanChat", {.status = 500});
  game.Write("Hello everybody");
  EXPECT_FALSE(game.Shows("Hello everybody"));
  // The refused line is back in the input field, so Enter alone sends it again.
  Typing::Press(EditKey::Enter);
  game.Run(1);
  EXPECT_TRUE(game.Shows("Hello everybody"));
}

TEST_F(ClanScreensTest, AClanIsFoundedEditedAndLeft) {
  OpenOptions(55);
  // One coin short of the price of 2000: the page warns, and the button leads to the shop instead
  // of founding a clan.
  ItemManager::Gems = 1999;
  game.Press("Create Tab");
  EXPECT_TRUE(game.IsShown("Too Dear"));
  game.Press("Found");
  EXPECT_TRUE(PaginationTabController::Instance()->IsStoreOpen());
  ItemManager::Gems = 2000;
  game.OpenClans();
  game.Press("Found");
  EXPECT_TRUE(game.Shows("Description cannot be empty"));
  game.Fill("Form/Name", "Roses");
  game.Fill("Form/Description", "We <b>share</b>.");
  game.Press("Choose");
  game.Press("Clan-Icon-12");
  game.Press("Level/More");
  // A tap without the wait that follows a press, so that the button can be checked while the
  // request is still under way; it must not send a second one.
  game.Tap("Found");
  EXPECT_FALSE(game.CanTap("Found"));
  game.Run(1);
  ASSERT_EQ(game.Sent("create").size(), 1u);
  // The tags go out as they were typed, and one press on the level's button has raised it from 20
  // to 50.
  EXPECT_EQ(Json::Parse(game.Sent("create")[0])["ClanInfo"].ToText(),
            R"({"Name":"Roses","Description":"We <b>share</b>.","IconId":12,"MinLevel":50,"Type":"Open"})");
  EXPECT_EQ(*ItemManager::Gems, 0);
  EXPECT_EQ(game.TextAt("Card/Capacity/Value"), "1/50");
  EXPECT_TRUE(game.Shows("has created Roses"));

  game.Press("Buttons/Edit");
  // Saving without a change sends nothing. The check below finds one update in all, and it holds
  // just the field that differs.
  game.Press("Save");
  game.Press("Buttons/Edit");
  game.Fill("EditClanPopUp/Panel/Form/Name", "Thorns");
  game.Tap("Save");
  // Both places show the new name before any time has run, so the edit is shown ahead of the
  // backend's answer.
  EXPECT_EQ(game.TextAt("ClanInfoUI/Card/Name"), "Thorns");
  EXPECT_EQ(game.TextAt("ClanChatPopup/Header/Name"), "Thorns");
  game.Run(1);
  EXPECT_EQ(game.Sent("update"), Texts{R"({"ClanId":"clan-1","Name":"Thorns"})"});

  game.Press("Buttons/Leave");
  EXPECT_TRUE(game.IsShown("Last Member"));
  game.Press("Yes");
  game.Run(2);
  EXPECT_TRUE(game.Shows("Berry Friends"));
  EXPECT_FALSE(game.Shows("Thorns"));
  // The edit isn't among the reported steps, while founding and leaving are.
  EXPECT_EQ(Reported(), (Texts{"Create", "Leave"}));

  game.Join("Thorns");  // he has thought better of it
  EXPECT_EQ(game.TextAt("ClanChatPopup/Header/Name"), "Thorns");
  // The last member gets his clan back together with his role, as long as it isn't gone for good.
  EXPECT_EQ(Clans()->MyRoleInClan(), CLAN_PLAYER_ROLE::Leader);
}

TEST_F(ClanScreensTest, ABackendThatFailsTakesNoCoinsAndLeavesAWayOn) {
  OpenOptions();
  game.LookUp("Berry Friends");
  for (const LocalReply& reply : badReplies) {
    Fail("join", reply, "Buttons/Join");
    // The failure is shown where no proper answer came, that is, for the status 500 and for the
    // late reply. The three readable but useless answers don't show it. The join button must work
    // again in the next round after each of them.
    EXPECT_EQ(game.IsShown("Failure"), reply.status != 200 || reply.delay > 0) << reply.body;
  }
  game.Press("ClanInfoUI/Close");
  ItemManager::Gems = 2500;
  game.Press("Create Tab");
  game.Fill("Form/Description", "We share.");
  for (const LocalReply& reply : badReplies) {
    Fail("create", reply, "Found");
    EXPECT_TRUE(game.Shows("Clan Creation Failed")) << reply.body;
    // Coins are taken when the clan is founded and not when the button is pressed, so the sum has
    // to stay at 2500 through all five failures.
    EXPECT_EQ(*ItemManager::Gems, 2500) << reply.body;
  }

  // The clan exists, but its record doesn't come.
  Fail("get", {.status = 500}, "Found");
  // 2500 - 2000 = 500: the founding succeeded, so it is paid, although the following request for
  // the clan's record failed.
  EXPECT_EQ(*ItemManager::Gems, 500);
  game.ComeBackAfter(0);
  game.Press("Details");
  game.Press("Buttons/Leave");
  // The question stays open after each failure, or the next round would find no Yes to press.
  for (const LocalReply& reply : badReplies) Fail("leave", reply, "Yes");
  game.Press("No");
  EXPECT_TRUE(Clans()->AmIPartOfClan());
}

TEST_F(ClanScreensTest, AMemberFindsHisClanThoughTheBackendWasDownWhenHeCameToTheMap) {
  OpenOptions();
  game.Join("Berry Friends");
  game.Restart();
  game.WaitForTitle();
  // Set after the title and before the arrival, so that it spoils the request that is made on
  // coming to the map.
  game.Server().AnswerNext("/ClansAPI/getMyClanData", {.status = 500});
  game.Arrive();
  ASSERT_FALSE(Clans()->AmIPartOfClan());
  game.OpenClans();
  // Opening the page must ask again by itself; otherwise a member would be offered to join or
  // found a clan.
  game.RunUntil([&] { return game.CanTap("Buttons/Write"); }, 3);
  EXPECT_TRUE(game.Shows("has created Berry Friends"));
  EXPECT_FALSE(game.IsShown("ClanOptionsUI"));
}

TEST_F(ClanScreensTest, ARefusedEditPutsEverythingBack) {
  OpenOptions(55);
  game.Found("Roses");
  game.Press("Details");
  // A copy, as the clan's own record is what the edits below change and put back.
  const ClanInfo before = *Clans()->MyClanInfo();
  for (const LocalReply& reply : badReplies) {
    game.Press("Buttons/Edit");
    game.Fill("EditClanPopUp/Panel/Form/Name", "Thorns");
    game.Fill("EditClanPopUp/Panel/Form/Description", "We sting.");
    for (const char* button : {"Type/More", "Level/More", "Choose", "Clan-Icon-12"}) game.Press(button);
    Fail("update", reply, "Save");
    // The edit is shown ahead of the answer, so a refusal has to restore all the fields and not
    // just the name, and the next round must start from the old values.
    EXPECT_TRUE(Clans()->MyClanInfo()->HasSettingsOf(before)) << reply.body;
    EXPECT_EQ(game.Count("Roses"), 2);
    EXPECT_EQ(game.TextAt("Card/Level/Value") + game.TextAt("Card/Type/Value"), "20Open");
  }
  // Shows that the changes really went out, five fields at once, and that the comparison above
  // wasn't met by an edit that sent nothing.
  EXPECT_EQ(
      game.Sent("update").back(),
      R"({"ClanId":"clan-1","Description":"We sting.","Type":"Closed","Name":"Thorns","IconId":12,"MinLevel":50})");
}

TEST_F(ClanScreensTest, AnEditShowsWhatAnotherLeaderHasChanged) {
  OpenOptions(55);
  game.Found("Roses");
  game.JoinAs("ben", "clan-1");
  game.Ask("user-1", "promoteClanPlayer", R"({"ClanId":"clan-1","PlayerIdToUpdate":"ben","Role":"CoLeader"})");
  game.Press("Details");
  // Ben renames the clan while this player still sees the old name. The edit sends the description
  // alone, so it can't put the old name back, and its answer brings the new one.
  game.Ask("ben", "update", R"({"ClanId":"clan-1","Name":"Thorns"})");
  game.Press("Buttons/Edit");
  game.Fill("EditClanPopUp/Panel/Form/Description", "We sting.");
  game.Press("Save");
  game.Run(1);
  EXPECT_EQ(game.TextAt("ClanInfoUI/Card/Name"), "Thorns");
  EXPECT_EQ(Clans()->MyClanInfo()->Description, "We sting.");
}

TEST_F(ClanScreensTest, WhoSpendsCoinsWhileHisClanIsFoundedFindsItAllTheSame) {
  OpenOptions();
  // Exactly the price, so that any other purchase on the way leaves too little.
  ItemManager::Gems = 2000;
  game.Press("Create Tab");
  game.Fill("Form/Name", "Roses");
  game.Fill("Form/Description", "We share.");
  game.Server().PutBetween([](const LocalRequest&, const std::function<LocalReply()>& answer) {
    LocalReply reply = answer();
    reply.delay = 2;
    return reply;
  });
  game.Tap("Found");
  game.Run(1);
  // 2000 - 500 = 1500 is less than the price when the answer comes. The clan exists by then, so
  // the player is led into it, and the coins stop at 0 instead of falling below.
  ItemManager::Instance()->TrySpendGems(500, ReasonLabel::LifeBuy);
  game.Run(8);
  EXPECT_EQ(game.TextAt("ClanInfoUI/Card/Name"), "Roses");
  EXPECT_EQ(*ItemManager::Gems, 0);
}

TEST_F(ClanScreensTest, LateAnswersTellNothingOfAClanThatIsLeftOrFoundedMeanwhile) {
  // The clan data is asked for before the clan is founded and arrives after it. The late answer,
  // which knows of no clan, must not wipe out the new one.
  Delay({"getMyClanData"}, 8);
  OpenOptions();
  game.Found("Roses");
  game.Run(10);
  EXPECT_EQ(Clans()->MyClanName(), "Roses");
  EXPECT_TRUE(game.CanTap("Details"));

  Delay({"getMyClanData", "updateClanPlayer"}, 8);
  Clans()->FetchMyClanData();
  // The new name makes the game tell the clan of it. So two answers about Roses are under way when
  // the player leaves, and neither may bring the clan back.
  QivSetting::Instance()->userSetting->SetAvtaarName("Rosa");
  game.Press("Details");
  game.Press("Buttons/Leave");
  game.Press("Yes");
  game.Run(20);
  EXPECT_FALSE(Clans()->HasClan());
  EXPECT_EQ(Clans()->MyClanName(), "");
  EXPECT_TRUE(game.CanTap("Create Tab"));
}

TEST_F(ClanScreensTest, WhoLooksElsewhereWhileHeLeavesFindsNoEmptyChat) {
  OpenOptions();
  game.Found("Roses");
  Delay({"leave", "getAllClanPlayers"}, 5);
  game.Press("Details");
  game.Press("Buttons/Leave");
  EXPECT_TRUE(game.IsShown("Last Member"));
  game.Press("Yes");
  // The player goes away and comes back while the leave is still unanswered. He is shown the chat
  // for that long and the options as soon as the answer is in.
  game.ComeBackAfter(0);
  EXPECT_TRUE(game.IsShown("ClanChatPopup"));
  game.Run(5);
  EXPECT_FALSE(game.IsShown("ClanChatPopup"));
  EXPECT_TRUE(game.CanTap("Create Tab"));
  EXPECT_EQ(Clans()->MyClanId(), "") << "whose help the next level would offer";
}

TEST_F(ClanScreensTest, AClanThatIsFoundedTwiceIsOneWithoutAFailure) {
  OpenOptions();
  ItemManager::Gems = 5000;
  Delay({"create", "getAllClanPlayers"}, 4);
  game.Press("Create Tab");
  game.Fill("Form/Description", "We share.");
  game.Press("Found");
  // Coming back makes the page forget that a request is under way, so the button can be pressed
  // again and a second one goes out.
  game.ComeBackAfter(0);
  game.Press("Found");
  // Looks at each second, as a message that came and went would be missed by one look at the end.
  for (int second = 0; second < 12; second++) {
    game.Run(1);
    EXPECT_FALSE(game.Shows("Clan Creation Failed"));
  }
  EXPECT_EQ(game.Sent("create").size(), 2u);
  // Two requests but one price: 5000 - 2000 = 3000. The member list likewise has one row, though
  // it was asked for more than once.
  EXPECT_EQ(*ItemManager::Gems, 3000);
  EXPECT_EQ(CountRows(*game.Find("Members/Content")), 1);
}

TEST_F(ClanScreensTest, WhoseClanIsFoundedWithoutAnAnswerIsLedIntoIt) {
  OpenOptions();
  ItemManager::Gems = 2500;
  Delay({"create"}, 1000);
  game.Press("Create Tab");
  game.Fill("Form/Description", "We share.");
  game.Press("Found");
  // The game has stopped waiting for the answer. The clan was founded nevertheless, so instead of
  // a failure it has to find the clan and open it.
  game.Run(61);
  EXPECT_FALSE(game.Shows("Clan Creation Failed"));
  EXPECT_TRUE(game.CanTap("Details"));
}

TEST_F(ClanScreensTest, OpenClansTakeWhoFitsAndClosedOnesMakeHimWait) {
  OpenOptions();
  game.Press("Search Tab");
  // An empty keyword is not worth a request.
  game.Press("Find");
  EXPECT_EQ(game.Sent("search"), Texts());
  game.Fill("Keyword", "Nobody");
  game.Press("Find");
  EXPECT_TRUE(game.IsShown("Nothing Found"));
  for (const auto& [clan, why] :
       {std::pair("Full House", "This clan is full"), {"Acorn Academy", "Your level must exceed Required Level"}}) {
    game.Join(clan);
    game.RunUntil([&] { return game.Shows(why); }, 6);
    game.PressBack();
    game.Run(1);
  }
  // Full clans and clans with a higher level are turned down by the game itself, with the reason
  // shown and without asking the backend.
  EXPECT_EQ(game.Sent("join"), Texts());

  game.Join("Night Owls");
  EXPECT_TRUE(game.IsShown("Requested"));
  EXPECT_FALSE(game.Row("Full House")) << "of an earlier search";
  game.ComeBackAfter(0.5);
  game.LookUp("Night Owls");
  // The request is remembered beyond the open page, so looking the clan up again doesn't offer a
  // second one.
  EXPECT_TRUE(game.IsShown("Requested"));
  game.Press("ClanInfoUI/Close");
  ItemManager::Gems = 2500;
  game.Press("Create Tab");
  game.Fill("Form/Description", "We share.");
  // A founding that fails must not disturb the request that still waits at the other clan.
  Fail("create", {.status = 500}, "Found");
  EXPECT_TRUE(game.Shows("Clan Creation Failed"));
  game.ComeBackAfter(2);
  game.RunUntil([&] { return game.CanTap("Buttons/Write"); }, 3);  // the page finds out by itself
  EXPECT_TRUE(game.Shows("joined the Clan!"));
  EXPECT_TRUE(Clans()->IsThisMyClan("company-3"));
}

TEST_F(ClanScreensTest, TheLeaderLetsInPromotesAndKicks) {
  OpenOptions();
  game.Found("Roses", true);
  for (const auto& [player, level] : {std::pair("Ann", 40), {"Bob", 30}, {"Cid", 90}, {"Dan", 35}}) {
    game.JoinAs(player, "clan-1", level);
  }
  // The four have joined past the running game, which takes up their requests after a restart.
  game.KillAndRestart();
  OpenOptions();
  game.ComeBackAfter(1.1);
  EXPECT_EQ(game.Count("wants to join the clan!"), 4);
  // The place is kept, not the row: after the first tap the next request may have moved up to
  // where Ann's button was.
  const Vector2 accept = game.PlaceOf(*game.Row("Ann")->Find("Accept"));
  for (int tap = 0; tap < 2; tap++) {
    game.Tap(accept);
    game.Run(0.2);
  }
  EXPECT_EQ(game.Count("wants to join the clan!"), 3);  // the second tap lets nobody else in
  // After half a second the buttons answer again, so the guard against a double tap is a short
  // one.
  game.Run(0.5);
  game.PressInRow("Bob", "Accept");
  game.PressInRow("Cid", "Decline");
  game.Write("Welcome");
  EXPECT_EQ(game.Count("wants to join the clan!"), 1);
  EXPECT_EQ(game.Count("joined the Clan!"), 2);
  // Turning Cid down is no departure, as he was never in the clan.
  EXPECT_EQ(game.Count("has left the Clan"), 0);

  game.Press("Details");
  const std::string me = QivSetting::Instance()->userSetting->GetAvtaarName();
  // The leader, Ann and Bob: 25 + 40 + 30 = 95. Cid, who was declined, and Dan, who waits, add
  // nothing.
  EXPECT_EQ(game.TextAt("Card/Capacity/Value") + " " + game.TextAt("Card/Score/Value"), "3/50 95");
  EXPECT_EQ(game.Row("3"), game.Row("Bob"));  // Dan, who waits, takes the second rank
  EXPECT_EQ(Actions(me), "");
  EXPECT_EQ(Actions("Ann"), "PromoteKick");
  game.PressInRow("Ann", "Actions/Promote");
  EXPECT_EQ(game.Row("Co-Leader"), game.Row("Ann"));
  // Ann holds the single place of a co-leader, so Bob can't be promoted until she is gone.
  EXPECT_EQ(Actions("Bob"), "Kick");
  EXPECT_EQ(Actions("Ann"), "DemoteKick");
  game.PressInRow("Ann", "Actions/Kick");
  EXPECT_EQ(CountRows(*game.Find("Members/Content")), 2);
  EXPECT_EQ(Actions("Bob"), "PromoteKick");
  EXPECT_TRUE(game.Ask("Ann", "getMyClanData")["ClanPlayer"].IsNull());
}

TEST_F(ClanScreensTest, ALeaderSeesWhoHasAskedToJoinWithoutPlayingALevelFirst) {
  OpenOptions();
  game.Found("Roses", true);
  game.JoinAs("Ann", "clan-1");
  game.ComeBackAfter(20 * 24 * 60);  // what the chat told of her has gone
  // Compared with later counts in place of a fixed number, as others may be waiting besides Ann.
  const int waiting = game.Count("wants to join the clan!");
  Delay({"getMyClanData"}, 1.5);  // so it still tells that she waits
  game.ComeBackAfter(1.1);
  game.Server().AnswerNext("/ClansAPI/promoteClanPlayer", {.body = R"({"Status":3,"ErrorMessage":"Full"})"});
  game.PressInRow("Ann", "Accept");
  game.Run(4);
  // The refused acceptance has put her request back, so that the leader can try again.
  game.PressInRow("Ann", "Accept");  // she still waits
  game.Run(2);
  game.Write("Welcome");
  EXPECT_EQ(game.Count("wants to join the clan!"), waiting - 1);
  // Another fetch must not bring back the row of somebody who has been let in.
  game.ComeBackAfter(1.1);
  EXPECT_EQ(game.Count("wants to join the clan!"), waiting - 1);
  EXPECT_EQ(TextOf(game.Ask("Ann", "getMyClanData")["ClanPlayer"]["ClanData"], "Role"), "Member");
}

TEST_F(ClanScreensTest, RequestsStandBelowAChatThatComesLater) {
  OpenOptions();
  game.Found("Roses", true);
  for (int i = 0; i < 9; i++) game.Write("Hello");
  game.JoinAs("Ann", "clan-1");
  game.Restart();
  // The requests come with the clan's data and so before the chat. The nine lines that arrive
  // later must go above them, or Ann's button would be pushed out of view.
  Delay({"getClanChats"}, 3);
  OpenOptions();
  game.Run(5);
  EXPECT_TRUE(game.CanTap(*game.Row("Ann")->Find("Accept")));
}

TEST_F(ClanScreensTest, WhoAsksWhileALeaderPlaysIsInReachWhateverWaitsAndWasWritten) {
  OpenOptions();
  game.Found("Roses", true);
  game.JoinAs("Bob", "clan-1");
  // Bob has to be a member to write; the fifty strangers just wait and fill the list.
  game.Ask("user-1", "promoteClanPlayer", R"({"ClanId":"clan-1","PlayerIdToUpdate":"Bob","Role":"Member"})");
  for (int i = 0; i < 50; i++) game.JoinAs("Stranger " + std::to_string(i), "clan-1");
  game.Write("Hello");
  const std::string line = R"({"ClanId":"clan-1","Type":"Text","TextData":{"Message":"Let them in!"}})";
  for (const std::string guest : {"Ann", "Eve"}) {
    game.JoinAs(guest, "clan-1");
    for (int i = 0; i < 9; i++) game.Ask("Bob", "createClanChat", line);
    game.Press("Tabs/World");
    game.ComeBackFrom(3);
    game.Run(1);
    if (guest == "Ann") game.MoveDate(TimeSpan::FromMinutes(2));  // else the lines come only with the leader's own
    game.OpenClans();
    game.Run(3);
    // The row is tested first, as there is nothing to search for a button when the guest isn't
    // shown at all.
    const auto isInReach = [&] { return game.Row(guest) && game.CanTap(*game.Row(guest)->Find("Accept")); };
    EXPECT_TRUE(isInReach()) << guest;
    game.Write("Welcome, " + guest);
    EXPECT_TRUE(isInReach()) << guest;
    // The leader's own line is the last row, below the requests, while the guest who asked last
    // stays in reach just above it.
    EXPECT_EQ(game.Row("Welcome, " + guest).Get(), game.Find("Messages/Content")->Children().back());
  }
}

TEST_F(ClanScreensTest, LinesStayInOrderWhenTheFirstAnswerIsLate) {
  OpenOptions();
  game.Found("Roses");
  Delay({"createClanChat"}, 4);
  game.Write("First");
  // Only the first line is slow. The second is answered earlier and must still stand below it.
  Delay({}, 0);
  game.Write("Second");
  game.Run(5);
  EXPECT_EQ(game.Row("Second").Get(), game.Find("Messages/Content")->Children().back());
}

TEST_F(ClanScreensTest, ARequestThatComesInSlidesUnderNoFinger) {
  OpenOptions();
  game.Found("Roses", true);
  // Enough lines to fill the page, so that a new row moves the others.
  for (int i = 0; i < 6; i++) game.Write("Hello");
  game.JoinAs("Ann", "clan-1");
  game.ComeBackAfter(1.1);
  game.JoinAs("Bob", "clan-1");
  // Held back so that Bob's request slides in while the page is open, after the place of Ann's
  // button has been taken.
  Delay({"getMyClanData", "getClanChats"}, 1.5);
  game.ComeBackAfter(1.1);
  const Vector2 accept = game.PlaceOf(*game.Row("Ann")->Find("Accept"));
  game.RunUntil([&] { return static_cast<bool>(game.Row("Bob")); });
  const int waiting = game.Count("wants to join the clan!");
  game.Run(0.3);
  // A finger that was aiming at the old place a moment after the rows have moved. The number of
  // requests must not change, so the tap lets in neither Ann nor Bob.
  game.Tap(accept);
  game.Run(1);
  EXPECT_EQ(game.Count("wants to join the clan!"), waiting);
}

TEST_F(ClanScreensTest, AMemberMayDoNothingAndACoLeaderMayKick) {
  game.Arrive();
  const std::string clan = game.FoundAs("Lea", "Roses");
  game.JoinAs("Bob", clan);
  game.OpenClans();
  game.Join("Roses");
  game.Press("Details");
  EXPECT_EQ(Actions("Bob"), "");
  EXPECT_FALSE(game.IsShown("Buttons/Edit"));

  game.Ask("Lea", "promoteClanPlayer", R"({"ClanId":"clan-1","PlayerIdToUpdate":"user-1","Role":"CoLeader"})");
  // The role is read anew on arrival; the running game hasn't been told of the promotion.
  game.Restart();
  OpenOptions();
  EXPECT_TRUE(game.Shows("role has been updated from Member to CoLeader"));
  game.Press("Details");
  EXPECT_EQ(Actions("Lea"), "");
  // A co-leader may kick a member but not promote him, and the leader offers him no action at all.
  EXPECT_EQ(Actions("Bob"), "Kick");
  EXPECT_TRUE(game.IsShown("Buttons/Edit"));
}

TEST_F(ClanScreensTest, RolesAndActivityAreNamedInThePlayersLanguage) {
  game.Arrive();
  // The text keys are made from the names of the enum entries, so a new role or activity needs a
  // text under such a key. In English the two must agree.
  for (const auto& role : EnumEntries<CLAN_PLAYER_ROLE>())
    EXPECT_EQ(TextStrings::Get("ID_CLAN_ROLE_" + UpperCase(role.name)), role.name);
  for (const auto& activity : EnumEntries<CLAN_ACTIVITY>())
    EXPECT_EQ(TextStrings::Get("ID_CLAN_ACTIVITY_" + UpperCase(activity.name)), activity.name);

  game.FoundAs("Lea", "Roses");
  game.OpenClans();
  game.Join("Roses");
  game.Ask("Lea", "promoteClanPlayer", R"({"ClanId":"clan-1","PlayerIdToUpdate":"user-1","Role":"CoLeader"})");
  TextStrings::Instance()->Initialize("DE");
  game.Restart();
  OpenOptions();
  // The German sentence names the new role first and the old one second, the other way round than
  // the English one, so the roles can't be filled in by mere order.
  EXPECT_TRUE(game.Shows("hat eine neue Rolle: Co-Anführer statt Mitglied"));
  game.Press("Details");
  EXPECT_EQ(game.TextAt("Card/Activity/Value"), "Niedrig");
}

TEST_F(ClanScreensTest, WhoSwitchesStaysInHisNewClan) {
  OpenOptions();
  game.Join("Berry Friends");
  game.Press("Details");
  // Opens the question directly, with a clan of which just the name and id are filled in; the rest
  // has to come from the backend.
  ClanUIController::Instance()->ShowClanSwitchPopUp(
      MakeShared<ClanInfo>(ClanInfo{.Name = "Sunny Meadow", .ClanId = "company-2"}));
  game.Run(0.5);
  game.Press("Yes");
  // Enough for leaving and joining, one after the other. An answer about the old clan must not put
  // the player back there or close the new chat.
  game.Run(3);
  EXPECT_EQ(Clans()->MyClanName(), "Sunny Meadow");
  EXPECT_EQ(game.TextAt("ClanChatPopup/Header/Name"), "Sunny Meadow");
  EXPECT_TRUE(game.Shows("has created Sunny Meadow"));
  EXPECT_TRUE(game.CanTap("Buttons/Write"));
}

TEST_F(ClanScreensTest, TestersSkipTheTutorialAndHaveSmallClansAndAShortWait) {
  game.LetGreet("clans");
  game.WaitForTitle();
  // The console starts switched off, so an ordinary search would miss it.
  const Ref<EnhancedDebugTool> console = Scenes::FindAll<EnhancedDebugTool>(Search::InactiveToo)[0];
  console->gameObject->SetActive(true);
  console->gameObject->SetActive(false);
  console->ForceClosePopups = EnhancedDebugTool::ClanTestForTesters = true;
  game.Arrive();
  game.Press("ClanButtonTutorial[OFF]/Skip");
  game.OpenClans();
  game.Join("Sunny Meadow");
  // The capacity for testers is five, while nine are already in. A clan over its limit counts as
  // full and loses nobody.
  EXPECT_EQ(game.TextAt("Card/Capacity/Value"), "9/5");
  EXPECT_TRUE(game.Shows("This clan is full"));
  game.Press("ClanInfoUI/Close");
  game.Found("Roses");
  game.Press("Ask");
  EXPECT_EQ(game.TextAt("Wait/Time").substr(0, 4), "01:5");
}

TEST_F(ClanScreensTest, SimulatedPlayersComeToANewClanOneByOne) {
  OpenOptions();
  game.Found("Roses");
  // One simulated player after three minutes and four after some seven hours, so they don't arrive
  // in one go.
  game.ComeBackAfter(3);
  EXPECT_EQ(game.Count("joined the Clan!"), 1);
  game.ComeBackAfter(7 * 60);
  EXPECT_EQ(game.Count("joined the Clan!"), 4);
  EXPECT_TRUE(game.CanTap("Help"));
  // Simulated players have names that the chat can find, like real ones.
  EXPECT_FALSE(game.Shows("Unknown"));
}

TEST_F(ClanScreensTest, TheClanHearsOfEveryFourthLevelAndOfTheWholeProfile) {
  OpenOptions(25);
  game.Join("Berry Friends");
  // The clan was joined at level 25, so 28 is three levels on and tells nothing, while 29 = 25 + 4
  // does.
  for (const int level : {28, 29}) {
    game.Restart();
    game.Arrive(level);
    game.Run(3);
    // One request for each arrival, and without the chat, which isn't needed on the map.
    EXPECT_EQ(game.Sent("getMyClanData"), Texts{R"({"IncludeChats":false,"IncludeClanPlayers":true})"});
    EXPECT_EQ(game.Sent("updateClanPlayer").size(), level == 29 ? 1u : 0u);
  }
  EXPECT_EQ(game.Sent("updateClanPlayer"), Texts{R"({"ClanId":"company-1","MaxLevel":29})"});
  const auto seen = [&] { return game.Ask("user-1", "getMyClanData")["ClanPlayer"]["PlayerData"].ToText(); };
  QivSetting::UserSetting& setting = *QivSetting::Instance()->userSetting;
  setting.SetAvtaarCountry("DEU");
  // The first picture has the number 0, which has to be sent like any other and not be taken for a
  // missing value.
  setting.AvtaarId = 0;
  setting.SetAvtaarName("Rosa");
  game.Run(0.5);
  EXPECT_EQ(seen(), R"({"AvtaarId":0,"Name":"Rosa","Country":"DEU"})");

  // What the backend has missed is told at the next arrival.
  game.Server().AnswerNext("/ClansAPI/updateClanPlayer", {.status = 500});
  setting.SetAvtaarName("Lily");
  game.Run(0.5);
  // The change that failed is sent again after the restart, though neither the name nor the level
  // has changed since.
  game.Restart();
  game.Arrive(29);
  EXPECT_EQ(seen(), R"({"AvtaarId":0,"Name":"Lily","Country":"DEU"})");
}

}  // namespace
