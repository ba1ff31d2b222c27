/*
 * Checks the rules of clans in two halves. The first asks the game's own classes about forbidden
 * words, activity, the founding form and the memory of claimed gifts. The second speaks to the
 * backend as various named players and reads its JSON answers. There the fixture keeps the id of
 * the current clan and puts it into each request, so a test has to fill it, by NewClan or FoundAs,
 * before it asks. Limits in hours and days are reached by moving the date.
 */
#include <gtest/gtest.h>

#include "PlayedClans.h"
#include "clans/ClanManager.h"
#include "clans/ProfanityFilter.h"
#include "clans/chat/ChatManager.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/text/Text.h"
#include "services/backend/LocalBackend.h"
#include "services/shared/SharedFile.h"
#include "ui/texts/QivText.h"

namespace {

TEST(ClanRulesTest, ForbiddenWordsAreFoundAndMasked) {
  Driver game({.content = "tests/engine/data"});
  const Ref<ProfanityFilter> filter = ProfanityFilter::Instance();
  EXPECT_FALSE(filter->IsProfaneText("without lists anything goes"));
  // The first list holds words that count when they stand alone, the second pieces that count
  // inside other words too. Empty entries and a repeated one in other case must do no harm.
  filter->SetWords({"rot", "mould", "гниль"}, {"Zz", "", "oul", "zZ"});
  // Case is ignored, and a letter of another script is one star. In "carrot rot!" nothing is
  // found, as the mark belongs to the word. In "foulbuzzbuzz" the piece listed first is reported
  // although "oul" stands earlier in the text, and of each piece only the first place is masked:
  // f***bu**buzz.
  const struct {
    const char *text, *found, *masked;
  } cases[] = {
      {" \t", "", " \t"},
      {"carrot rot!", "", "carrot rot!"},
      {"a  ROT\tb", "ROT", "a  ***\tb"},
      {"ГНИЛЬ 🍒 buzz", "ГНИЛЬ", "***** 🍒 bu**"},
      {"mould", "oul", "*****"},
      {"foulbuzzbuzz", "Zz", "f***bu**buzz"},
      {"ripe\u00a0rot", "", "ripe\u00a0***"},
  };
  for (const auto& [text, found, masked] : cases) {
    // The question mark shows whether the word is cleared when nothing is found, rather than left
    // as it was.
    std::string word = "?", censored;
    EXPECT_EQ(filter->IsProfaneText(text, word), *found != 0) << text;
    EXPECT_EQ(word, found);
    // The result tells whether the text was changed; the text is written to the second argument in
    // either case.
    EXPECT_EQ(filter->CensorProfaneWords(text, censored), std::string(text) != masked) << text;
    EXPECT_EQ(censored, masked);
  }
}

TEST(ClanRulesTest, ActivityIsMeasuredInSevenGiftsForEachMember) {
  Driver game({.content = "tests/engine/data"});
  using enum CLAN_ACTIVITY;
  // Ten members make a step of 70 helps: 70 is still low, 71 to 140 medium, 141 high. Without
  // members the activity is low, even with 500 helps.
  const std::tuple<int, int, CLAN_ACTIVITY> cases[] = {
      {0, 500, Low}, {10, 70, Low}, {10, 71, Medium}, {10, 140, Medium}, {10, 141, High}};
  for (const auto& [members, helps, activity] : cases) {
    EXPECT_EQ(ClanInfo({.TotalHelps = helps, .TotalMembers = members}).GetActivity(), activity) << helps;
  }
}

TEST(ClanRulesTest, EachFieldOfTheFormTellsItsFirstFault) {
  PlayedClans game;
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(150);
  const Ref<ClanManager> clans = ClanManager::Instance();
  const auto faults = [&](const std::string& name, const std::string& description) {
    QivText* labels[3];
    // New labels for each call, so no fault of an earlier case can be left in them.
    for (QivText*& label : labels) label = GameObject::Create("Label")->Add<RichText>()->gameObject->Add<QivText>();
    const bool isValid = clans->IsValidClanCreation(name, description, *labels[0], *labels[1], *labels[2]);
    return isValid ? "fine" : labels[0]->Get() + "|" + labels[1]->Get() + "|" + labels[2]->Get();
  };
  // Faults are joined as name|description|level. Eight cherries are too long for 15 characters, so
  // one cherry counts at least twice, 8 x 2 = 16. The wide space is blank, and the Arabic digit
  // makes the name a numeric one. A whole word is told as it was typed, a piece as it is listed.
  const char* cases[][3] = {
      {"Abc", "Four", "fine"},
      {"  ", "\u3000", "Name cannot be empty|Description cannot be empty|"},
      {"Ab", "One", "Must be 3-15 characters|Must exceed 3 characters|"},
      {"1234567890123456", "Four", "Must be 3-15 characters||"},
      {"🍒🍒🍒🍒🍒🍒🍒🍒", "Four", "Must be 3-15 characters||"},
      {"12٣45", "Four", "No numeric names||"},
      {"The Idiots", "No BULLSHITting", "Prohibited Word \"Idiots\"|Prohibited Word \"bullshit\"|"},
  };
  for (const auto& [name, description, told] : cases) EXPECT_EQ(faults(name, description), told) << name;
  // The names that the game itself offers must pass its own check.
  for (const auto& name : Records::FromText<List<std::string>>(Resources::Get<TextAsset>("ClanNamingOptions")->text)) {
    EXPECT_EQ(faults(name, "Four"), "fine") << name;
  }
  clans->requiredLvlIndex = 3;
  EXPECT_EQ(faults("Abc", "Four"), "fine");
  // The level was set to 150 above. The fourth step still admits it, the fifth asks for more.
  clans->requiredLvlIndex = 4;
  EXPECT_EQ(faults("Abc", "Four"), "||Your level must exceed Required Level");
}

TEST(ClanRulesTest, WhatWasClaimedIsRememberedForTwoDaysFromTheFirstClaim) {
  PlayedClans game;
  ChatManager::Instance()->OnGiftClaimed("plea", 1);
  // The second claim comes 47 hours after the first: both are remembered, so 3 - 2 = 1 gift is
  // left. Two hours later the first is 49 hours old and both are forgotten, though the second is
  // just two hours old, so a later claim doesn't prolong the memory.
  game.MoveDate(TimeSpan::FromHours(47));
  ChatManager::Instance()->OnGiftClaimed("plea", 1);
  game.Restart();
  EXPECT_EQ(ChatManager::Instance()->GetAvailableGiftCount("plea", 3), 1);
  game.MoveDate(TimeSpan::FromHours(2));
  game.Restart();
  EXPECT_EQ(ChatManager::Instance()->GetAvailableGiftCount("plea", 3), 3);
}

// --- the backend

class ClanServiceTest : public testing::Test {
 protected:
  // A closed clan with a leader, a co-leader, two members and somebody who waits.
  void NewClan() {
    // NewClan is also called in a loop, where the players are still in the clan of the round
    // before. They must leave first, or they could neither found nor join.
    for (const char* player : {"leader", "co", "ann", "bob", "guest"}) game.Ask(player, "leave");
    clan = game.FoundAs("leader", "Roses", "Closed");
    for (const char* player : {"co", "ann", "bob", "guest"}) game.JoinAs(player, clan);
    // Joining a closed clan means waiting; the promotion to Member is what lets them in. The guest
    // is left out and goes on waiting. The co-leader takes this step first and rises in the next
    // line.
    for (const char* player : {"co", "ann", "bob"}) Ask("leader", "promoteClanPlayer", Role(player, "Member"));
    Ask("leader", "promoteClanPlayer", Role("co", "CoLeader"));
  }
  // The extra members follow a comma, so there must be at least one; the default is a filler that
  // keeps the JSON valid.
  Json Ask(const std::string& player, const std::string& operation, const std::string& members = R"("x":0)") {
    return game.Ask(player, operation, R"({"ClanId":")" + clan + "\"," + members + "}");
  }
  static std::string Role(const std::string& player, const std::string& role) {
    return R"("PlayerIdToUpdate":")" + player + R"(","Role":")" + role + "\"";
  }
  // Like Role and Text, this gives bare members without outer braces, to be put into the object
  // that Ask builds.
  static std::string Kick(const std::string& player) { return R"("PlayerIdToKick":")" + player + "\""; }
  static std::string Text(const std::string& text) { return R"("Type":"Text","TextData":{"Message":")" + text + "\"}"; }
  // The player asks for himself, so the answer is the backend's view of him and not another's.
  std::string RoleOf(const std::string& player) {
    return TextOf(Ask(player, "getMyClanData")["ClanPlayer"]["ClanData"], "Role");
  }
  static bool IsGranted(const Json& answer) { return NumberOf(answer, "Status") == 0; }

  PlayedClans game;
  std::string clan;
};

TEST_F(ClanServiceTest, TheAskersRoleDecides) {
  const std::string rename = R"("Name":"Thorns")";
  // Who asks is taken from the request's sender, so a PlayerId written into the body gives ann no
  // rights. There is one co-leader at a time, which is why ann can't become one while co holds the
  // place. Nobody changes the leader's role or kicks him, himself included, and the unknown role
  // Elder is refused. The text passed to getClanChats is mere filling.
  const struct {
    std::string asker, operation, members;
    bool isGranted;
  } cases[] = {
      {"co", "update", rename, true},
      {"ann", "update", rename, false},
      {"ann", "update", rename + R"(,"PlayerId":"leader")", false},
      {"stranger", "update", rename, false},
      {"leader", "update", R"("IconId":13)", false},
      {"co", "promoteClanPlayer", Role("guest", "Member"), true},
      {"ann", "promoteClanPlayer", Role("guest", "Member"), false},
      {"guest", "promoteClanPlayer", Role("guest", "Member"), false},
      {"leader", "promoteClanPlayer", Role("co", "Member"), true},
      {"leader", "promoteClanPlayer", Role("ann", "CoLeader"), false},
      {"leader", "promoteClanPlayer", Role("ann", "Leader"), false},
      {"leader", "promoteClanPlayer", Role("leader", "Member"), false},
      {"co", "promoteClanPlayer", Role("ann", "Elder"), false},
      {"co", "promoteClanPlayer", Role("leader", "Member"), false},
      {"leader", "kickClanPlayer", Kick("co"), true},
      {"co", "kickClanPlayer", Kick("ann"), true},
      {"co", "kickClanPlayer", Kick("guest"), true},
      {"co", "kickClanPlayer", Kick("leader"), false},
      {"leader", "kickClanPlayer", Kick("leader"), false},
      {"ann", "kickClanPlayer", Kick("guest"), false},
      {"ann", "createClanChat", Text("Hello"), true},
      {"guest", "createClanChat", Text("Hello"), false},
      {"guest", "getClanChats", Text(""), false},
  };
  for (const auto& [asker, operation, members, isGranted] : cases) {
    // A new clan for each case, as a granted promotion or kick would change the roles for the next
    // one.
    NewClan();
    EXPECT_EQ(IsGranted(Ask(asker, operation, members)), isGranted) << asker << " " << operation << " " << members;
  }
}

TEST_F(ClanServiceTest, TheCoLeaderFollowsTheLeaderAndOnlyTheLastMemberCanComeBackForTwoDays) {
  NewClan();
  // Leader, co, ann and bob; the guest, who waits, isn't counted.
  EXPECT_EQ(NumberOf(Ask("stranger", "get")["Clan"], "TotalMembers"), 4);
  EXPECT_FALSE(IsGranted(game.JoinAs("ann", "company-1")));        // she has a clan
  EXPECT_FALSE(IsGranted(game.JoinAs("guest", "company-8")));      // it is full
  EXPECT_FALSE(IsGranted(game.JoinAs("guest", "company-9", 49)));  // it wants level 50
  Ask("leader", "leave");
  EXPECT_EQ(RoleOf("co"), "Leader");
  // The order matters: bob goes last, and so he alone can come back.
  const auto leaveAll = [&] {
    for (const char* player : {"co", "ann", "bob"}) Ask(player, "leave");
  };
  const auto finds = [&](const char* player) {
    // A clan counts as found if it can be both fetched and searched; the keyword is in lower case
    // and part of the name.
    return IsGranted(Ask(player, "get")) && !Ask(player, "search", R"("Keyword":"rose")")["ClanList"].Items().empty();
  };
  leaveAll();
  game.MoveDate(TimeSpan::FromHours(47));
  // Once nobody is left in the clan, the guest no longer waits for it.
  EXPECT_TRUE(Ask("guest", "getMyClanData")["ClanPlayer"].IsNull());
  for (const char* player : {"guest", "co", "ann"}) {
    EXPECT_FALSE(finds(player));
    EXPECT_FALSE(IsGranted(game.JoinAs(player, clan)));
  }
  EXPECT_TRUE(finds("bob"));
  EXPECT_TRUE(IsGranted(game.JoinAs("bob", clan)));
  EXPECT_EQ(RoleOf("bob"), "Leader");
  // With bob back as its leader, the clan is visible to the others again.
  EXPECT_TRUE(finds("ann"));
  leaveAll();
  // 49 hours are past the two days, while the 47 above were within them; now even the last member
  // finds nothing.
  game.MoveDate(TimeSpan::FromHours(49));
  EXPECT_FALSE(finds("bob"));
}

TEST_F(ClanServiceTest, ARealPlayerInheritsBeforeASimulatedOne) {
  clan = game.FoundAs("leader", "Roses");
  game.MoveDate(TimeSpan::FromHours(1));  // simulated players come
  game.JoinAs("ann", clan);
  // More than leader and ann, so at least one simulated player is in. They came before ann, yet
  // she inherits below, so the time of joining doesn't decide between them.
  EXPECT_GT(NumberOf(Ask("leader", "get")["Clan"], "TotalMembers"), 2);
  Ask("leader", "leave");
  EXPECT_EQ(RoleOf("ann"), "Leader");
}

TEST_F(ClanServiceTest, AClanThatIsOpenedLetsInWhoWaitsAndADeclineComesTooLateThen) {
  NewClan();
  EXPECT_EQ(RoleOf("guest"), "Pending");
  Ask("leader", "update", R"("Type":"Open")");
  EXPECT_EQ(RoleOf("guest"), "Member");
  // With the role Pending the kick is meant as a decline. The guest has become a member in the
  // meantime, so it is refused and he stays.
  EXPECT_FALSE(IsGranted(Ask("leader", "kickClanPlayer", Kick("guest") + R"(,"Role":"Pending")")));
  EXPECT_EQ(RoleOf("guest"), "Member");
}

TEST_F(ClanServiceTest, ADateThatATesterHasMovedAgesNothing) {
  NewClan();
  Ask("ann", "createClanChat", Text("Remember me"));
  const Json named = Json::Members{{"ClanId", clan}};
  // Asks the backend with a clock that is twenty days ahead. The chat must not be cleared by that,
  // so the normal request afterwards still finds the line.
  LocalBackend::Answer("ClansAPI/getClanChats", "ann", named, DateTime::UtcNow().AddDays(20));
  EXPECT_NE(Ask("ann", "getClanChats").ToText().find("Remember me"), std::string::npos);
}

TEST_F(ClanServiceTest, NoMessageIsMissedEvenFromAClockThatIsBehind) {
  NewClan();
  std::string since = TextOf(Ask("ann", "getClanChats"), "NextFromDateUpdated");
  for (const char* text : {"one", "two"}) {
    // Each line is written a second earlier than the one before, so its date lies before the mark
    // that ann holds. She must get that line all the same, and no other with it.
    game.MoveDate(TimeSpan::FromSeconds(-1));
    Ask("bob", "createClanChat", Text(text));
    Json news = Ask("ann", "getClanChats", R"("FromDateUpdated":")" + since + "\"");
    ASSERT_EQ(news["ChatList"].Items().size(), 1u);
    EXPECT_EQ(TextOf(news["ChatList"].Items()[0]["TextData"], "Message"), text);
    since = TextOf(news, "NextFromDateUpdated");
  }
}

TEST_F(ClanServiceTest, NobodyDrownsWhatOthersHaveWrittenAndAskedFor) {
  NewClan();
  const std::string plea = R"("Type":"GiftRequest","GiftRequestData":{"RequestItem":"Life","MaxCount":2})";
  const std::string id = TextOf(Ask("ann", "createClanChat", plea)["Chat"], "MessageId");
  for (int i = 0; i < 100; i++) {  // asks to be let in and gives up
    game.JoinAs("eve", clan);
    game.Ask("eve", "leave");
  }
  // 200 lines by bob and 100 by ann are more than the chat keeps, so something has to go. The
  // request, the guest's notice and bob's newest line must stay, and his first goes.
  for (int i = 1; i <= 200; i++) Ask("bob", "createClanChat", Text("Line " + std::to_string(i)));
  for (int i = 0; i < 100; i++) Ask("ann", "createClanChat", Text("Please"));
  const std::string chat = Ask("ann", "getClanChats").ToText();
  for (const std::string& kept : {id, std::string(R"("MemberJoinPlayerId":"guest")"), std::string("Line 200")}) {
    EXPECT_NE(chat.find(kept), std::string::npos) << kept;
  }
  EXPECT_EQ(chat.find("Line 1\""), std::string::npos);
}

TEST_F(ClanServiceTest, WhereAllAskForLivesTheyStillReadEachOther) {
  clan = game.FoundAs("ada", "Tulips");
  const std::string plea = R"("Type":"GiftRequest","GiftRequestData":{"RequestItem":"Life","MaxCount":2})";
  for (int i = 0; i < 45; i++) game.JoinAs("mate" + std::to_string(i), clan);
  std::string id;
  const auto askAll = [&] {
    // Eight hours is the wait between two requests of one player, so each round is granted to all
    // 45 mates.
    game.MoveDate(TimeSpan::FromHours(8));
    for (int i = 0; i < 45; i++) {
      id = TextOf(Ask("mate" + std::to_string(i), "createClanChat", plea)["Chat"], "MessageId");
    }
  };
  // 5 x 45 = 225 requests before the greetings and 45 after them. The last id, the oldest greeting
  // and the newest must be in the chat together.
  for (int round = 0; round < 5; round++) askAll();
  for (int i = 0; i < 5; i++) Ask("mate0", "createClanChat", Text("Hello " + std::to_string(i)));
  askAll();
  const std::string chat = Ask("ada", "getClanChats").ToText();
  for (const std::string& kept : {id, std::string("Hello 0"), std::string("Hello 4")}) {
    EXPECT_NE(chat.find(kept), std::string::npos) << kept;
  }
}

TEST_F(ClanServiceTest, NobodyDrownsASmallClanWithSeveralAccounts) {
  NewClan();
  const std::string plea = R"("Type":"GiftRequest","GiftRequestData":{"RequestItem":"Life","MaxCount":2})";
  const std::string id = TextOf(Ask("ann", "createClanChat", plea)["Chat"], "MessageId");
  Ask("ann", "createClanChat", Text("Remember me"));
  // Thirty hours make the request old, but still within its two days, so it may not be dropped for
  // its age.
  game.MoveDate(TimeSpan::FromHours(30));
  for (const char* eve : {"eve0", "eve1", "eve2", "eve3", "eve4"}) {
    game.JoinAs(eve, clan);
    Ask("leader", "promoteClanPlayer", Role(eve, "Member"));
  }
  // 300 lines from five players are 60 from each, so a limit for single writers alone wouldn't
  // protect the others' lines.
  for (int i = 0; i < 300; i++) Ask("eve" + std::to_string(i % 5), "createClanChat", Text("Spam"));
  const std::string chat = Ask("bob", "getClanChats").ToText();
  for (const std::string& kept : {id, std::string("Remember me"), std::string(R"("MemberJoinPlayerId":"guest")")}) {
    EXPECT_NE(chat.find(kept), std::string::npos) << kept;
  }
}

TEST_F(ClanServiceTest, EachMateGivesOnceToARequestThatIsGoneWithinTwoDays) {
  NewClan();
  const std::string plea = R"("Type":"GiftRequest","GiftRequestData":{"RequestItem":"Life","MaxCount":2})";
  const std::string id = TextOf(Ask("ann", "createClanChat", plea)["Chat"], "MessageId");
  EXPECT_FALSE(IsGranted(Ask("ann", "createClanChat", plea)));
  const std::string gift = R"("Type":"GiftDonation","GiftDonationData":{"Count":1,"GiftRequestChatId":")" + id + "\"}";
  // The order matters. Ann can't give to herself, and the guest isn't in yet. Bob gives once and
  // no second time, co fills the second of two places, and the leader finds the request full.
  const std::pair<const char*, bool> donors[] = {{"ann", false}, {"guest", false}, {"bob", true},
                                                 {"bob", false}, {"co", true},     {"leader", false}};
  for (const auto& [donor, isTaken] : donors)
    EXPECT_EQ(IsGranted(Ask(donor, "createClanChat", gift)), isTaken) << donor;
  // A full request stays in the chat; its age removes it, two days after it was made.
  EXPECT_NE(Ask("ann", "getClanChats").ToText().find(id), std::string::npos);
  game.MoveDate(TimeSpan::FromDays(2));
  EXPECT_EQ(Ask("ann", "getClanChats").ToText().find(id), std::string::npos);
}

}  // namespace
