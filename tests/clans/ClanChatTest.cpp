/*
 * Drives the clan chat through taps and typed text and checks the rows, buttons, counters and sent
 * requests that result. The fixture holds one PlayedClans; a test first arrives and opens the
 * clans page, with or without a clan that Lea has founded, and then acts as the player or lets a
 * named mate speak to the backend directly through Ask. Before looking for what a mate did, the
 * tests come back after a while, write a line or restart, which gives the page occasion to fetch.
 * Two parts do without the fixture: a claim of lives that is interrupted, and a level in which
 * held gifts are offered.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedClans.h"
#include "PlayedLevel.h"
#include "backend/Qivas.h"
#include "clans/ClanManager.h"
#include "clans/chat/ChatManager.h"
#include "clans/ui/ClanLists.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/input/Typing.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "rewards/OwedGifts.h"

namespace {

const std::string plea = "Asking for Extra Life!";

class ClanChatTest : public testing::Test {
 protected:
  void OpenPage() {
    game.Arrive();
    game.OpenClans();
  }
  void JoinLeasClan() {
    game.Arrive();
    game.FoundAs("Lea", "Roses");
    game.OpenClans();
    game.Join("Roses");
  }
  // The text is pasted into raw JSON, so it must hold no quote or backslash. The clan id is fixed,
  // so Lea's clan has to exist as clan-1, which JoinLeasClan sees to.
  void LeaWrites(const std::string& text) {
    game.Ask("Lea", "createClanChat", R"({"ClanId":"clan-1","Type":"Text","TextData":{"Message":")" + text + "\"}}");
  }
  // As the backend hands it on.
  static Json Written(const std::string& text) {
    const Json message = Json::Members{{"Message", text}};
    // The text doubles as the message id, so two messages with equal texts would count as one and
    // the same; the texts within a reply must differ.
    return Json::Members{{"MessageId", text}, {"Type", "Text"}, {"PlayerId", "y"}, {"TextData", message}};
  }
  static LocalReply Reply(const Json::Array& chats) {
    return {.body = Json(Json::Members{{"ChatList", chats}}).ToText()};
  }
  // The lives that a tap on the claim button brings.
  int Claim() {
    // The result is a difference, so it doesn't depend on how many lives there were. The four
    // seconds leave time for the claimed lives to be counted.
    const int before = *ItemManager::Lifes;
    game.PressInRow("Claim", "Claim");
    game.Run(4);
    return *ItemManager::Lifes - before;
  }

  PlayedClans game;
};

TEST_F(ClanChatTest, TwoPlayersShareAClanAndEachLifeIsClaimedOnce) {
  OpenPage();
  game.Found("Roses");
  game.Tap("Ask");
  game.Run(1);
  // The wait is eight hours, so after a second it reads 07:59:5 and one more digit that isn't
  // fixed; hence the cut to seven characters.
  EXPECT_EQ(game.TextAt("Wait/Time").substr(0, 7), "07:59:5");
  EXPECT_FALSE(game.CanTap("Claim"));

  game.SwitchDevice(1);
  OpenPage();
  game.Join("Roses");
  game.Write("Here you are");
  const int gems = *ItemManager::Gems;
  // The first press on Help gets an empty object instead of a stored message. The button has to
  // survive that for the second tap, and just one gift may count: five gems and 1/3.
  game.Server().AnswerNext("/ClansAPI/createClanChat", {.body = "{}"});
  game.PressInRow(plea, "Help");
  game.Tap("Help");
  EXPECT_FALSE(game.CanTap("Help"));
  const auto header = game.Get<CanvasGroup>("ClanChatPopup/Header");
  game.RunUntil([&] { return header->alpha == 0; });  // the counters are in its place
  game.Run(5);
  EXPECT_EQ(header->alpha, 1);
  EXPECT_EQ(*ItemManager::Gems, gems + 5);
  EXPECT_TRUE(game.Shows("1/3"));
  EXPECT_FALSE(game.CanTap("Help"));

  game.SwitchDevice(0);
  OpenPage();
  EXPECT_TRUE(game.Shows("Here you are"));
  EXPECT_FALSE(game.CanTap("Ask"));
  // Makes room, so that the claimed life can show in the count.
  ItemManager::Instance()->SpendLife(4);
  const int lives = *ItemManager::Lifes;
  game.Tap("Claim");
  // The game dies right after the tap, before any time has run. The life must be credited once all
  // the same: lives + 1, with nothing left to claim.
  game.KillAndRestart();
  OpenPage();
  game.Run(5);
  EXPECT_EQ(*ItemManager::Lifes, lives + 1);
  EXPECT_TRUE(game.Shows("1/3"));
  EXPECT_FALSE(game.CanTap("Claim"));
}

// Right after a pause, those that are back already aren't counted yet.
TEST_F(ClanChatTest, LivesThatFindNoRoomWaitInTheRow) {
  OpenPage();
  game.Join("Berry Friends");
  ItemManager::Instance()->SpendLife(3);
  game.Press("Ask");
  game.ComeBackAfter(11);
  game.Pause();
  // These twenty minutes pass while the game is paused, so lives have come back by themselves when
  // the claim is tapped and the row holds more than there is room for.
  game.MoveDate(TimeSpan::FromMinutes(20));
  game.Resume();
  Claim();
  ItemManager::Instance()->SpendLife(3);
  // By the timetable of the next test, three lives have been given after eleven minutes. One of
  // them is still in the row once three more lives are spent, so the first claim has kept what
  // found no room.
  EXPECT_EQ(Claim(), 1);
}

TEST_F(ClanChatTest, ALonePlayerGetsLivesFromHisMatesAndGivesSome) {
  OpenPage();
  game.Join("Berry Friends");
  ItemManager::Instance()->SpendLife(5);
  game.PressInRow("Help", "Help");
  game.Run(4);
  game.Press("Ask");
  game.ComeBackAfter(4);
  EXPECT_EQ(Claim(), 2);
  EXPECT_FALSE(game.CanTap("Claim"));
  // Two lives have come after 4 minutes and the third after 11, which fills the request, so the
  // claim button goes for good.
  game.ComeBackAfter(7);
  EXPECT_EQ(Claim(), 1);
  EXPECT_FALSE(game.Shows("Claim"));

  // 4 + 7 + 468 = 479 minutes since the request, one short of the eight hours. The extra minute
  // below completes them and frees the button.
  game.ComeBackAfter(7 * 60 + 48);
  EXPECT_EQ(game.Count("Help"), 1);  // the first request is full, and another mate has asked
  EXPECT_FALSE(game.CanTap("Ask"));
  game.MoveDate(TimeSpan::FromMinutes(1));
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Ask"));
  const int gems = *ItemManager::Gems;
  game.PressInRow("Help", "Help");
  game.Run(4);
  EXPECT_FALSE(game.Shows("Help"));
  EXPECT_EQ(*ItemManager::Gems, gems + 5);
}

TEST_F(ClanChatTest, WhatIsWrittenShowsAsPlainFilteredTextInItsOwnDirection) {
  JoinLeasClan();
  LeaWrites("<size=900>idiot</size> idiot");
  LeaWrites("مرحبا");
  game.Write("Привет 你好 moron");
  // The request itself holds the stars, so the player's own line is masked before it leaves the
  // device. Lea's line reaches the backend unmasked and is masked for display.
  EXPECT_NE(game.Sent("createClanChat").back().find(R"("Type":"Text","TextData":{"Message":"Привет 你好 *****"})"),
            std::string::npos);
  EXPECT_TRUE(game.Shows("Warning - Prohibited Word detected"));
  const auto text = [&](const std::string& shown) { return game.Row(shown)->Find("Bubble/Text")->Get<RichText>(); };
  // With markup off, the size tag stands there as plain letters and can't blow up the row.
  EXPECT_FALSE(text("<size=900>idiot</size> *****")->markup);
  EXPECT_FALSE(text("Привет 你好 *****")->rightToLeft);
  // The row is looked up by the joined letter forms, which are other code points than the plain
  // letters that Lea sent.
  EXPECT_TRUE(text("ﻣﺮﺣﺒﺎ")->rightToLeft);

  game.Press("Buttons/Write");
  Typing::Text("Never mind");
  game.Step(2);
  EXPECT_TRUE(game.Shows("Never mind|"));
  game.PressBack();
  game.Run(1);
  game.Press("Buttons/Write");
  Typing::Text("By the button");
  game.Step();
  game.Press("Keyboard/Send");
  game.Find("Message Box")->SetActive(true);
  game.Fill("Message Box/Field", "By the box");
  game.Press("Message Box/Send");
  game.Press("Message Box/Cancel");
  EXPECT_TRUE(game.Row("By the button") && game.Row("By the box"));
  // The masked line, the one by the button and the one by the box. What was typed before the back
  // key is dropped, and Lea's lines go past the game.
  EXPECT_EQ(game.Sent("createClanChat").size(), 3u);
}

TEST_F(ClanChatTest, WhatCouldNotBeSentComesBackLineByLine) {
  JoinLeasClan();
  const std::string lines[] = {"First", "Second", "Third"};
  for (const std::string& line : lines) {
    // Each line is refused after six seconds, so all three are under way together and fail one
    // after another.
    game.Server().AnswerNext("/ClansAPI/createClanChat", {.status = 503, .delay = 6});
    game.Write(line);
  }
  game.Run(6);
  for (const std::string& line : lines) {
    // The cursor mark at the end shows that the line is back in the input field. Sending it again
    // makes room for the next one.
    EXPECT_TRUE(game.Shows(line + "|"));
    Typing::Press(EditKey::Enter);
    game.Run(1);
    EXPECT_TRUE(game.Row(line));
  }
}

TEST_F(ClanChatTest, OfALongChatTheNewest150ShowOnceWithTheLastAtTheBottom) {
  JoinLeasClan();
  Json::Array chats;  // the newest first
  for (int i = 200; i > 0; i--) chats.push_back(Written("Line " + std::to_string(i)));
  game.Restart();
  // Serve keeps giving this reply, as the chat is fetched twice below; the second fetch must not
  // double the rows.
  game.Server().Serve("/ClansAPI/getClanChats", Reply(chats));
  OpenPage();
  // Half a minute away brings no new fetch; after another 0.6 minutes there is one.
  game.ComeBackAfter(0.5);
  EXPECT_EQ(game.Sent("getClanChats").size(), 1u);
  game.ComeBackAfter(0.6);
  EXPECT_EQ(game.Sent("getClanChats").size(), 2u);
  const Ref<GameObject> rows = game.Find("Messages/Content");
  EXPECT_EQ(CountRows(*rows), 150);
  // Of 200 lines the newest 150 stay, so the top row is 200 - 150 + 1 = 51.
  EXPECT_EQ(game.Row("Line 51").Get(), rows->Child(0));
  EXPECT_EQ(game.Row("Line 200").Get(), rows->Child(149));
  EXPECT_NEAR(game.Get<ScrollView>("Messages")->VerticalPosition(), 0, 0.001);
}

TEST_F(ClanChatTest, BrokenMessagesAreSkippedAndTheAuthorsWhoAreGoneHaveANameIfAnyIsKnown) {
  JoinLeasClan();
  game.Server().AnswerNext("/ClansAPI/getClanChats", {.body = R"({"ChatList":[
      {"MessageId":"f","Type":0,"PlayerId":"x","TextData":{"Message":"Who am I?"}},
      {"MessageId":"e","Type":"MemberLeft","MemberLeftData":{"MemberLeftPlayerRole":"Member","MemberLeftPlayerId":"y",
                                                             "MemberLeftPlayerData":{"Name":"Yara"}}},
      {"MessageId":"d","Type":"Text","PlayerId":"y","TextData":{"Message":"Goodbye"}},
      {"MessageId":"c","Type":"Animoji"}, {"MessageId":"b","Type":"GiftRequest"}, null]})"});
  game.ComeBackAfter(1.1);
  // The type 0 is read as text like the name Text, and an author of whom nothing is known is
  // called Unknown.
  EXPECT_EQ(game.Row("Unknown"), game.Row("Who am I?"));
  // Once in the notice that she left and once above her older line, whose author's name is taken
  // from that notice.
  EXPECT_EQ(game.Count("Yara"), 2);
  EXPECT_EQ(CountRows(*game.Find("Messages/Content")), 5);
}

TEST_F(ClanChatTest, WhatNobodyCanTypeFillsNoScreenAndTheLongestThatOneCanIsWhole) {
  JoinLeasClan();
  std::string longest;
  for (int i = 0; i < 80; i++) longest += "🍒";
  std::string tall;
  for (int i = 0; i < 160; i++) tall += "\u2E3B";  // each as wide as three others
  const std::string endless(10'000, 'x'), name(400, 'W');
  Json::Array chats;
  for (const std::string& text : {longest, tall, endless, std::string("\n\n\n\nHello")}) chats.push_back(Written(text));
  chats.push_back(Json::Parse(R"({"MessageId":"a","Type":"MemberLeft","MemberLeftData":{"MemberLeftPlayerId":"y"}})"));
  chats.back()["MemberLeftData"]["MemberLeftPlayerData"]["Name"] = name;
  game.Server().AnswerNext("/ClansAPI/getClanChats", Reply(chats));
  game.ComeBackAfter(1.1);
  EXPECT_TRUE(game.Row(longest));
  // 160 wide dashes would fill many lines; the row's height is bounded whatever its text.
  EXPECT_LT(game.Row(tall)->Height(), 620);
  EXPECT_TRUE(game.Row(endless.substr(0, 500)));
  ASSERT_TRUE(game.Row("Hello"));
  const Ref<RichText> author = game.Row("Hello")->Find("Bubble/Name")->Get<RichText>();
  EXPECT_EQ(author->text, name);
  // The label keeps the whole name, yet the place after its 400th letter still lies within the
  // label's width.
  EXPECT_LE(author->CaretPlace(400).x, author->gameObject->Width());
}

TEST_F(ClanChatTest, WhoWasThrownOutSeesNothingOfTheOldChatInHisNextClan) {
  JoinLeasClan();
  game.Write("Hello Roses");
  game.Ask("Lea", "kickClanPlayer", R"({"PlayerIdToKick":"user-1"})");
  game.Press("Tabs/World");
  ClanManager::Instance()->FetchMyClanData();  // as the next arrival on the map does
  game.Run(1);
  game.OpenClans();
  game.Join("Sunny Meadow");
  EXPECT_TRUE(game.Shows("has created Sunny Meadow"));
  EXPECT_FALSE(game.Shows("Hello Roses"));
}

// Set by GetTwoLivesFromMates and read by the record function below, which captures nothing.
std::string pleaId;

// The mates must join before they give, and the request must exist before them, as each gift names
// its id. Two of the three places are filled, so two lives wait for the claim.
void GetTwoLivesFromMates(Player& game) {
  game.RunUntil(&Qivas::IsInitialized);
  game.SeeGreetings();
  ItemManager::Instance()->SpendLife(3);
  PlayedClans::FoundAs("user-1", "Roses");
  const std::string inClan = R"({"ClanId":"clan-1",)";
  pleaId = PlayedClans::Ask("user-1", "createClanChat",
                            inClan + R"("Type":"GiftRequest","GiftRequestData":{"MaxCount":3}})")["Chat"]["MessageId"]
               .AsText();
  for (const char* mate : {"Ann", "Bob"}) {
    PlayedClans::JoinAs(mate, "clan-1");
    PlayedClans::Ask(
        mate, "createClanChat",
        inClan + R"("Type":"GiftDonation","GiftDonationData":{"Count":1,"GiftRequestChatId":")" + pleaId + "\"}}");
  }
}

void OpenChat(Player& game) {
  game.CloseGreetings();
  game.RunUntil([&] { return game.CanTap("Tabs/Clan") && !ClanManager::Instance()->MyClanId().empty(); });
  game.Run(1);
  game.Tap("Tabs/Clan");
  game.Run(1);
}

// The play ends once nothing is owed any more, that is, when the claimed lives have been handed
// over.
void ClaimLives(Player& game) {
  game.Tap("Claim");
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

// The gain and the record are two sides of one claim: two lives more, and for this request the
// given two less what was claimed.
INTERRUPT(ClanLives,
          {.name = "Claim",
           .level = 20,
           .prepare = GetTwoLivesFromMates,
           .open = OpenChat,
           .play = ClaimLives,
           .gain = "lives +2",
           .record = [] { return std::to_string(ChatManager::Instance()->GetAvailableGiftCount(pleaId, 2)); }});

TEST(ClanHelpTest, HeldGiftsAreOfferedOnceWhenTheShotsOfANewLevelRunShort) {
  PlayedLevel game(21);
  LevelPlayerPrefs::SetMaxUnlockedLevel(21);
  const Ref<ClanManager> clans = ClanManager::Instance();
  clans->AddGiftToChatInventory(GiftType::BOMB, 10);
  const auto isOffered = [&](int shots) {
    game.Controller().remainBubbleShoot = shots;
    game.Step();
    return game.CanTap("Clan/Help");
  };
  EXPECT_FALSE(isOffered(7));  // without a clan
  clans->SendRequestToJoinOpenClan("company-1", {});
  game.RunUntil([&] { return !clans->MyClanId().empty(); });
  EXPECT_FALSE(isOffered(8));
  // The border lies between eight shots and seven. After the tap below, even six shots bring no
  // second offer.
  EXPECT_TRUE(isOffered(7));
  EXPECT_EQ(game.Get<RichText>("Clan/Help/Count")->text, "6");
  game.Tap("Clan/Help");
  EXPECT_FALSE(isOffered(6));
  game.KillAndRestart();
  EXPECT_EQ(ClanManager::Instance()->receivedGifts.Count(), 6);
}

}  // namespace
