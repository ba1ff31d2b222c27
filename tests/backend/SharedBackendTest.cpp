/*
 * Tests the local backend as one world that several devices, players and even processes share.
 * Some tests run a whole game through Driver and let it send real requests; others call
 * LocalBackend::Answer in the name of a player or read and write the SharedFile themselves. A
 * small guest book is added to the backend's paths, because it shows plainly who has called and
 * whether a refused call leaves anything behind.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <set>

#include "PlayedClans.h"
#include "backend/APIRecords.h"
#include "backend/BaseModel.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/QivasAPISetting.h"
#include "backend/QivasHasher.h"
#include "backend/cloud/QivasScoreSaver.h"
#include "clans/ClanMessages.h"
#include "competition/tourney/TourneyRecords.h"
#include "core/device/QivIdentifiers.h"
#include "engine/net/Reachability.h"
#include "map/MapFlow.h"
#include "services/backend/BackendPaths.h"
#include "services/backend/LocalBackend.h"

namespace {

// Signs a book and tells all who have; the second time it refuses, after it has written.
Json SignGuestBook(const BackendCall& call) {
  // Must be asked before Put, after which the guest would be found in any case.
  const bool wasHere = !call.file.Get("guest", call.userId).IsNull();
  call.file.Put("guest", call.userId, call.file.NextId("guest"));
  if (wasHere) throw BackendRefusal("Once is enough", 7);
  Json answer;
  // The list is packed as text into a single member, which is why GuestResponse reads a string and
  // the tests compare JSON text.
  answer["Guests"] = Json(call.file.All("guest")).ToText();
  return answer;
}
// Constructing this object is what makes the path known to the backend; its name isn't used again.
const BackendPaths guestPaths = {{"GuestAPI/sign", SignGuestBook}};

struct GuestResponse : APIResponse<GuestResponse> {
  std::string Guests;
  static void Describe(Members<GuestResponse>& members) {
    // Brings in the common members, without which Status and ServerTime would stay unread.
    members.Inherit<APIResponse>();
    members("Guests", &GuestResponse::Guests);
  }
};

// The answer, or what went wrong.
std::string Sign(Driver& game) {
  // A request needs a signed-in player, so the game must have got that far first.
  game.RunUntil(&Qivas::IsInitialized);
  std::string answer;
  // The callback writes into a local variable, so this function mustn't return before it has run;
  // the wait below sees to that. An empty text counts as no answer yet.
  Qivas::Instance()->StartTask(QivasAPI::CallGlobalLambdaProxy("GuestAPI/sign", Records::ToText(APIRequest()),
                                                               [&](bool, const std::string& text) { answer = text; }));
  game.RunUntil([&] { return !answer.empty(); });
  return answer;
}

TEST(SharedBackendTest, DevicesAreDifferentPlayersInOneWorldAndStayWhoTheyAre) {
  Driver game;
  EXPECT_EQ(GuestResponse::FromJson(Sign(game))->Guests, R"({"user-1":1})");
  // Both ids in one text: the device id fills the first 36 characters, the advertiser id the rest,
  // and the checks below cut it there.
  const auto device = [] { return QivIdentifiers::DeviceId() + QivIdentifiers::Instance()->QivAdvertiserId(); };
  const std::string first = device();

  game.MoveDate(TimeSpan::FromDays(3));
  game.SwitchDevice(1);
  const auto second = GuestResponse::FromJson(Sign(game));
  EXPECT_EQ(second->Guests, R"({"user-1":1,"user-2":2})");
  // The world begins on the first of a month and was moved by 3 days, so the new device is told
  // day 4.
  EXPECT_EQ(second->ServerTime.value().Day(), 4);
  EXPECT_NE(device().substr(0, 36), first.substr(0, 36));
  EXPECT_NE(device().substr(36), first.substr(36));

  game.SwitchDevice(0);
  const auto again = GuestResponse::FromJson(Sign(game));
  EXPECT_EQ(device(), first);
  EXPECT_FALSE(again->IsSuccess());
  EXPECT_EQ(again->Status, 7);
  // The refused call had already written 3 for user-1. Since user-1 still has 1 and the visitor
  // gets 3, both the entry and the used number were taken back.
  EXPECT_EQ(TextOf(LocalBackend::Answer("GuestAPI/sign", "visitor", {}), "Guests"),
            R"({"user-1":1,"user-2":2,"visitor":3})");  // the refused one has left no trace
}

TEST(SharedBackendTest, WhatAChangedGameTellsOfItsPlayerSpoilsNobodysAnswers) {
  PlayedClans game;
  const std::string clan = game.FoundAs("Lea", "Roses");
  game.JoinAs("Eve", clan);
  // Each profile comes with the name that others should see afterwards. Unknown members, null, a
  // number that is too large or a country of the wrong type don't cost the name, and a name that
  // is no text becomes empty. A profile that is no object, is nested too deeply or is far too long
  // is dropped, and the earlier name stays.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"Name":"长长长长🍒🍒🍒🍒","NewAvtaarId":null,"Later":{}})", "长长长长🍒🍒🍒🍒"},
      {R"({"Name":5})", ""},
      {R"({"Name":"Eva","AvtaarId":99999999999})", "Eva"},
      {R"({"Name":"Eva","Country":[]})", "Eva"},
      {R"("Eva")", "Eve"},
      {R"({"Name":"Eva","Later":)" + std::string(497, '[') + std::string(497, ']') + "}", "Eve"},
      {R"({"Name":")" + std::string(1'000'000, 'W') + "\"}", "Eve"},
  };
  for (const auto& [profile, name] : cases) {
    // Eve's plain name is told first in every round, so "Eve" at the end means that this profile
    // was dropped, whatever the round before has left.
    for (const std::string& told : {std::string(R"({"Name":"Eve"})"), profile}) {
      const Json news = Json::Parse(R"({"CustomScore":{"Stars":{"1":900}},"PlayerData":)" + told + "}");
      LocalBackend::Answer("ClansAPI/updateClanPlayer", "Eve", news);
      LocalBackend::Answer("StarTourneyAPI/saveScore", "Eve", news);
    }
    // Lea asks, not Eve: a single unreadable profile could otherwise make the whole answer useless
    // to the other players.
    const auto members = GetMyClanDataResponse::FromJson(
        game.Ask("Lea", "getMyClanData", R"({"IncludeClanPlayers":true,"IncludeChats":true})").ToText());
    const auto boards = tourneyapi::GetLeaderboardResponse::FromJson(
        LocalBackend::Answer("StarTourneyAPI/getLeaderboard", "Lea", Json::EmptyObject()).ToText());
    ASSERT_TRUE(members && boards) << profile.substr(0, 50);
    // Eve joined after the founder and so stands second; on the board she is first, as nobody else
    // has saved a score.
    EXPECT_EQ(members->ClanPlayerList.value()[1]->PlayerData->Name, name);
    EXPECT_EQ(boards->GlobalLb->Table[0]->PlayerData->Name, name);
  }
}

TEST(SharedBackendTest, NobodyHasMoreLevelsThanTheGame) {
  Driver game;
  // The first round brings levels 1 to 6000 and is accepted with Status 0; the second brings 6001
  // to 12000 and is refused with 1.
  for (const int first : {1, 6001}) {
    Json stars;
    for (int level = first; level < first + 6000; level++) stars[std::to_string(level)] = 3;
    const Json tourney = Json::Members{{"CustomScore", Json::Members{{"Stars", stars}}}};
    EXPECT_EQ(NumberOf(LocalBackend::Answer("StarTourneyAPI/saveScore", "Eve", tourney), "Status"), first == 1 ? 0 : 1);
  }
  // Saves one score for each level from first to last, both included, and tells whether the
  // backend took them.
  const auto saved = [](int first, int last) {
    Json::Array scores;
    for (int level = first; level <= last; level++) {
      scores.emplace_back(Json::Members{{"LevelId", level}, {"ScoreValue", 3000}});
    }
    return NumberOf(LocalBackend::Answer("ScoreAPI/save", "Eve", Json::Members{{"Scores", scores}}), "Status") == 0;
  };
  constexpr int most = QivasScoreSaver::MAX_SCORES_TO_UPLOAD;
  EXPECT_TRUE(saved(1, most));
  EXPECT_FALSE(saved(1, most + 1)) << "no game sends so many at once";

  constexpr int last = MapFlow::MAXLEVEL;
  Json::Members known;
  // Levels 1 to last - 1 are written straight into the file, since a single call may not carry so
  // many. Eve then has room for exactly one more: last is accepted, last + 1 isn't.
  for (int level = 1; level < last; level++) known.emplace_back(std::to_string(level), Json::EmptyObject());
  SharedFile file;
  file.Put("scores", "Eve", known);
  // Puts the scores where the backend's next calls will find them.
  file.Commit();
  EXPECT_TRUE(saved(last, last)) << "who plays for years";
  EXPECT_FALSE(saved(last + 1, last + 1));
}

TEST(SharedBackendTest, ADeviceThatComesFromAnotherWorldIsNotTakenForAPlayerOfThisOne) {
  const TestFolder device, world;
  // The game lives only inside this function, so one has ended before the next begins. The id is
  // read while the game still runs.
  const auto playerIn = [](Driver::Setup setup) {
    Driver game(std::move(setup));
    game.RunUntil(&Qivas::IsInitialized);
    return Qivas::UserId();
  };
  EXPECT_EQ(playerIn({.data = device.Path()}), "user-1");
  EXPECT_EQ(playerIn({.shared = world.Path()}), "user-1");
  // The device remembers being user-1 of its own world, but here that name belongs to the device
  // before it, so it has to become user-2.
  EXPECT_EQ(playerIn({.data = device.Path(), .shared = world.Path()}), "user-2");
}

TEST(SharedBackendTest, TheGateRefusesWhatIsNotTheGame) {
  Driver game;
  game.RunUntil(&Qivas::IsInitialized);
  QivasAPISetting& setting = *QivasAPISetting::Instance();
  for (std::string* secret : {&setting.gameId, &setting.password, &setting.cipherKey}) {
    // The right value is put back after each round, so that just one of the three is wrong at a
    // time.
    const std::string right = *secret;
    (*secret)[0] = 'A';
    EXPECT_NE(Sign(game).find("403"), std::string::npos);
    *secret = right;
  }
  LocalServer other;
  other.Serve("/GuestAPI/sign", LocalReply{.body = "elsewhere"});
  // Plain HTTP is accepted for a server on this machine.
  setting.backendUrl = other.Url("/");
  EXPECT_EQ(Sign(game), "elsewhere");
  // None of these leads to this machine: a foreign host, a host whose name merely begins like the
  // local address, and the local address as a user name before the @. They are refused with a
  // message of the game's own.
  for (const char* overheard :
       {"http://backend.example/", "HTTP://127.0.0.1.example/", "http://127.0.0.1:80@example/"}) {
    setting.backendUrl = overheard;
    EXPECT_EQ(Sign(game), "The backend's address isn't secure.");
  }
  // Neither the wrong secrets nor the other addresses have signed the real guest book.
  EXPECT_TRUE(SharedFile().All("guest").empty());
}

TEST(SharedBackendTest, ADeviceThatBeginsOfflineSignsInAndSyncsWhenTheNetworkComes) {
  // Set in prepare, so that the game is offline from its very start.
  Driver game({.prepare = [] { Reachability::Set(NetworkKind::None); }});
  game.Run(15);
  // Without a network nobody could sign in, so there is no player to make a request for.
  EXPECT_FALSE(APIRequest().IsValid());
  Reachability::Set(NetworkKind::LocalNetwork);
  game.RunUntil([] { return !Service<Backend>::As<LocalBackend>()->server.Requests().empty(); });
  game.Step(3);
  // The stored device already carries the player's id, so the sign-in came before the sync.
  EXPECT_EQ(TextOf(SharedFile().All("device").at(0).second, "FireAuthId"), "user-1");
}

struct Diary : BaseModelSingleton<Diary> {
  int pages = 0;
  static void Describe(Members<Diary>& members) { members("pages", &Diary::pages); }
};

TEST(SharedBackendTest, AModelThatIsKeptWholeOutlivesTheGame) {
  Driver game;
  // Two separate objects: the 3 can reach the second one only through the storage, as its own
  // pages begin at 0.
  Diary written, read;
  EXPECT_FALSE(read.LoadLocal());
  written.pages = 3;
  written.SaveLocal();
  game.Restart();
  EXPECT_TRUE(read.LoadLocal());
  EXPECT_EQ(read.pages, 3);
}

TEST(SharedBackendTest, TheSigningKeyIsAChainOverDayRegionAndService) {
  // The expected hash is fixed, so a change in the order of day, region and service or in the way
  // the key is handed on shows at once.
  const std::string key = QivasHasher::GetSignatureKey("secret", "20240101", "north", "scores");
  EXPECT_EQ(QivasHasher::HmacAmazon("request", key),
            "6f229b95e193eb90059adf7e4ac6776183cd0fd518a6daabc365064f0ed165c6");
}

TEST(SharedBackendTest, GamesThatRunAtTheSameTimeShareOneFolder) {
  const TestFolder folder;
  // The game's program is expected in the same folder as the running test.
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "blossara";
  std::vector<pid_t> games;
  for (const std::string name : {"/one", "/two"}) {
    const std::string data = folder.Path() + name, shared = folder.Path() + "/world";
    // The parent gets the child's process id and goes on to the next game; the child gets 0 and
    // falls through to become the game.
    if (games.emplace_back(fork()) != 0) continue;
    const int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    dup2(nowhere, STDERR_FILENO);
    // The two games have data folders of their own and one world in common. They run for 12
    // seconds, long enough for the sync that comes about ten seconds after the start. execl
    // returns only if it fails.
    execl(program.c_str(), "blossara", "--headless", "--seconds", "12", "--size", "90x160", "--data", data.c_str(),
          "--pictures", (data + "/pictures").c_str(), "--shared", shared.c_str(), nullptr);
    // Leaves at once, without the cleanup that belongs to the parent, and with a code that makes
    // the parent's check fail.
    _exit(127);
  }
  for (const pid_t game : games) {
    int status = -1;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
  }
  const Driver game({.shared = folder.Path() + "/world"});
  std::set<std::string> players;
  // Two devices that had been given the same player would melt into one entry of the set.
  for (const auto& [id, device] : SharedFile().All("device")) players.insert(TextOf(device, "FireAuthId"));
  EXPECT_EQ(players, (std::set<std::string>{"user-1", "user-2"}));
}

}  // namespace
