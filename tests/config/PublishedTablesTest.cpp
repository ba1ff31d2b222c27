/*
 * Checks what the game makes of the level table and the version table that it fetches from a local
 * web server. A test publishes a text, lets the game ask for it and runs on until the server has
 * seen the request; only then does it look at the result. What was published is kept in a static
 * function that runs again at each start, because a restarted game gets a server that knows
 * nothing yet. The last two tests compare versions and parse text without any request.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/AppVersionReader.h"
#include "config/LevelsConfigDownloader.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "services/web/LocalWebServers.h"

namespace {

// The tables that the makers publish, as a phone gets them.
class PublishedTablesTest : public testing::Test {
 protected:
  // The next starts find these.
  static void Publish(const std::string& path, const std::string& text) {
    // Captures copies, since it runs again long after this call has returned. It is also called at
    // once, for the game that is already running.
    published = [=] { Site()->server.Serve("/data" + path, LocalReply{.body = text}); };
    published();
  }
  static Shared<LocalWebServers> Site() { return Service<WebServers>::As<LocalWebServers>(); }
  // Counts on the server of the current run, so the number begins at 0 again after a restart.
  static int Asked(const std::string& path) {
    const auto requests = Site()->server.Requests();
    return static_cast<int>(std::count_if(requests.begin(), requests.end(),
                                          [&](const LocalRequest& request) { return request.path == "/data" + path; }));
  }
  void WaitFor(const std::string& path, int times = 1) {
    game.RunUntil([&] { return Asked(path) >= times; });
    // The server has noted the request by now, but the game still needs a moment to take in the
    // answer.
    game.Run(0.2);
  }
  // The function is static and would otherwise serve this test's tables in the next test.
  ~PublishedTablesTest() override { published = nullptr; }

  static inline std::function<void()> published;
  // Runs while a game starts, so the tables are up before the game can ask for them. At the first
  // start nothing has been published yet, hence the check.
  Driver game{{.firstScene = 2, .prepare = [] {
                 if (published) published();
               }}};
};

TEST_F(PublishedTablesTest, ANewerLevelTableIsTakenOver) {
  const std::string row = "3,1,2,3,40,0,4,1,0,0,0,0\n";
  // The cases are relative to the built-in version, so they still hold when a newer table is
  // shipped.
  const int own = LevelsConfigDownloader::Instance()->GetRawDataLocal().Version;
  const auto versionLine = [&](int ahead) { return "version," + std::to_string(own + ahead) + "\n"; };
  // A table needs a higher version and at least one usable row; a row with a single ball is not
  // usable. The heading may be missing, and a byte order mark does no harm. After the first case
  // has brought own + 1, the second expects own again: an answer is weighed against the built-in
  // table, not against the one taken last.
  const struct {
    std::string version, rows;
    int used;
  } cases[] = {{versionLine(1) + "Level\n", row, own + 1},
               {versionLine(0) + "Level\n", row, own},
               {versionLine(1) + "Level\n", "", own},
               {versionLine(1) + "Level\n", "3,x\n", own},
               {versionLine(1) + "Level\n", "3,1,2,3,1,0,0,1,0,0,0,0\n", own},
               {"<html>\n", row, own},
               {versionLine(2), row, own + 2},
               {"\ufeff" + versionLine(3), row, own + 3}};
  GlobalData::LoadLevelData();
  for (const auto& [version, rows, used] : cases) {
    Publish(LevelsConfigDownloader::CLOUD_PATH, version + rows);
    // Earlier cases have asked for the same path, so the wait must be for one request more than
    // now.
    const int asked = Asked(LevelsConfigDownloader::CLOUD_PATH);
    LevelsConfigDownloader::Instance()->DownloadNow();
    WaitFor(LevelsConfigDownloader::CLOUD_PATH, asked + 1);
    EXPECT_EQ(LevelsConfigDownloader::Instance()->levelConfigVersion, used) << version << rows;
    // 40 + 4 = 44 balls show that the published row is in use.
    EXPECT_EQ(GlobalData::GetLevelConfig(3)->Balls == 44, used > own) << version << rows;
    EXPECT_TRUE(GlobalData::GetLevelConfig(41)) << "the built-in table has what a short one lacks";
    // A sound row in a table that isn't taken for its version must not be reported as a bad one.
    if (used == own && rows == row) EXPECT_EQ(game.ReadLog().find("Invalid level config row"), std::string::npos);
    // Reads the log away, so that the next case finds only its own lines.
    game.ReadLog();
  }
  game.Restart();
  GlobalData::LoadLevelData();
  // Nothing was waited for after the restart, so the row comes from what the game had stored.
  EXPECT_EQ(GlobalData::GetLevelConfig(3)->Balls, 44);
}

// As when somebody adds a level there with scores of its own.
TEST_F(PublishedTablesTest, ALateLevelIsNeverReplacedByOneThatIsMissing) {
  GlobalData::LoadLevelData();
  // Numbers above 10'000 stand for second attacks: 14'500 asks for the second attack of 4500.
  const auto played = [](int level) { return GlobalData::GetCurrentLevelMapped(level % 10'000, level > 10'000); };
  // A late level that names another late one, such as 4350 or 5650, or no level at all, is not
  // accepted. Nor is 10'005, although the table below has a row for it, while 10'700 is.
  const struct {
    int level, named;
    bool isThere;
  } cases[] = {{4001, 4350, false},  {4002, 7, true},       {4003, 0, false},      {4004, 10'005, false},
               {4005, 10'700, true}, {14'500, 5650, false}, {14'600, 10'700, true}};
  std::string table = "version,99\nLevel\n10005,1,2,3,40,0,4,1,0,0,0,0\n";
  std::map<int, int> before;
  for (const auto& [level, named, isThere] : cases) {
    // Has to be read before the new table is loaded, as it is what a refused row must fall back
    // to.
    before[level] = played(level);
    table += std::to_string(level) + "," + std::to_string(named) + ",2,3,40,0,5,6,45,0,0,0\n";
  }
  Preferences::SetText(LevelsConfigDownloader::PP_KEY, table);
  // The table is loaded already; true makes the game read the stored text once more.
  GlobalData::LoadLevelData(true);
  for (const auto& [level, named, isThere] : cases) EXPECT_EQ(played(level), isThere ? named : before[level]) << level;
}

TEST(StoryTableTest, ANewLevelTableWaitsUntilTheLoveTaleIsLeft) {
  // Begins in a level of the love tale, so the story's table is in use. PlayedLevel brings a game
  // of its own, so the fixture isn't needed.
  PlayedLevel game(PlayedLevel::beforeLoveTale + 1);
  const auto shots = [] { return GlobalData::LevelConfigDataMap->Get(3)->Balls; };
  const int ofStory = shots();
  Preferences::SetText(LevelsConfigDownloader::PP_KEY, "version,99\nLevel\n3,1,2,3,40,0,4,1,0,0,0,0\n");
  GlobalData::LoadLevelData(true);
  // The new table is loaded, but must not push out the story's while that is being played.
  EXPECT_EQ(shots(), ofStory);
  GlobalData::ExitLoveTaleMode();
  EXPECT_EQ(shots(), 44);
}

TEST_F(PublishedTablesTest, TheLevelTableIsAskedForEverySixHours) {
  Publish(LevelsConfigDownloader::CLOUD_PATH, "version,14\n");
  GlobalData::LoadLevelData();
  // This first request sets the time from which the six hours count.
  WaitFor(LevelsConfigDownloader::CLOUD_PATH);
  // The shifts add up: after 5 hours nothing is due, after another 1.1 it is 6.1 hours and the
  // game asks. ForceInit() makes it decide again without a restart.
  const auto askedAfter = [&](TimeSpan span) {
    game.MoveDate(span);
    const int before = Asked(LevelsConfigDownloader::CLOUD_PATH);
    LevelsConfigDownloader::Instance()->ForceInit();
    game.Run(0.2);
    return Asked(LevelsConfigDownloader::CLOUD_PATH) > before;
  };
  EXPECT_FALSE(askedAfter(TimeSpan::FromHours(5)));
  EXPECT_TRUE(askedAfter(TimeSpan::FromHours(1.1)));
  EXPECT_TRUE(askedAfter(TimeSpan::FromHours(-24)));  // it was asked under a wrong date
  Preferences::SetText(LevelsConfigDownloader::PP_KEY, "");
  // No time has passed, but the table stored with the last answer has been overwritten, so the
  // wait no longer applies.
  EXPECT_TRUE(askedAfter(TimeSpan()));
}

TEST_F(PublishedTablesTest, PlayersHearOfNewVersions) {
  // Rows of other games are passed over, and capital letters don't matter in the name or the
  // platform. The third column is the minimum version, the fourth the newest.
  Publish(AppVersionReader::CLOUD_PATH, "gameid,platform\nother,Android,9.9,9.9\nBlossara,android,1.0.6,1.0.6\n");
  Platform::Profile().appVersion = "1.0.5";
  AppVersionReader::Instance();
  WaitFor(AppVersionReader::CLOUD_PATH);
  EXPECT_TRUE(AppVersionReader::Instance()->ForceUpdateRequired);
  EXPECT_TRUE(AppVersionReader::Instance()->UpdateAvailable);

  // The next start knows it at once.
  game.Restart();
  Platform::Profile().appVersion = "1.0.7";
  // Nobody waits for an answer here: the stored 1.0.6 is compared with 1.0.7, which is ahead of
  // it.
  AppVersionReader::Instance();
  EXPECT_FALSE(AppVersionReader::Instance()->UpdateAvailable);
  EXPECT_TRUE(AppVersionReader::Instance()->IsFutureVersion);

  game.Pause();
  game.Resume();
  game.Run(0.2);
  // Neither the new start nor the return from the pause asked again so soon after the last answer.
  EXPECT_EQ(Asked(AppVersionReader::CLOUD_PATH), 0);
}

TEST_F(PublishedTablesTest, AMinimumThatWasTakenBackKeepsNobodyOutWhoComesAgain) {
  const auto isKeptOut = [] { return AppVersionReader::Instance()->ForceUpdateRequired; };
  // Something on the way gives whoever asks for the same address again what it gave before.
  const auto copies = std::make_shared<std::map<std::string, LocalReply>>();
  // Answers from the copy whenever path and parameters are the same as before. The game can get at
  // a new table only by asking under a different address.
  const auto withCopies = [copies](const LocalRequest& request, const std::function<LocalReply()>& answer) {
    std::string address = request.path;
    for (const auto& [name, value] : request.parameters) address += "&" + name + "=" + value;
    if (!copies->contains(address)) copies->emplace(address, answer());
    return copies->at(address);
  };
  const auto publish = [&](const std::string& minimum) {
    // Publish() would not do here, because the copies must also be put between again at each
    // start. They are shared, so they outlast the server.
    published = [=] {
      Site()->server.Serve(std::string("/data") + AppVersionReader::CLOUD_PATH,
                           LocalReply{.body = "blossara,Android," + minimum + ",1.0.0\n"});
      Site()->server.PutBetween(withCopies);
    };
    published();
  };
  // The player comes back once by a new start and once from a pause, and both ways must lift the
  // minimum.
  for (const bool startsAnew : {true, false}) {
    game.MoveDate(TimeSpan::FromDays(1));
    publish("1.1.0");
    game.Restart();
    game.RunUntil(isKeptOut);
    publish("1.0.0");
    if (startsAnew) {
      game.Restart();
      EXPECT_TRUE(isKeptOut()) << "until the answer comes";
    } else {
      game.Pause();
      game.Resume();
    }
    game.RunUntil([&] { return !isKeptOut(); });
  }
  game.SwitchDevice(1);  // hears of it only now, from such a copy
  AppVersionReader::Instance();
  game.RunUntil(isKeptOut);
  // Without a restart or a pause, the game has to get past the copied 1.1.0 to the present 1.0.0.
  game.RunUntil([&] { return !isKeptOut(); });
}

TEST_F(PublishedTablesTest, VersionsAreComparedNumberByNumber) {
  // Parts are compared as numbers, so 1.9 is below 1.10, and a missing part is below 0, so 1.2 is
  // less than 1.2.0. A version needs two to four parts without signs or words; otherwise the
  // answer is false with one error. An empty target is false without one.
  const struct {
    const char* current;
    const char* target;
    bool less;
    int errors;
  } cases[] = {{"1.0.5", "1.0.6", true, 0}, {"1.9", "1.10", true, 0},       {"2.0", "1.9", false, 0},
               {"1.2", "1.2.0", true, 0},   {"1.0", "", false, 0},          {"1.2.3-beta", "2.0", false, 1},
               {"1", "2.0", false, 1},      {"1.0.0.0.0", "2.0", false, 1}, {"1.-1", "2.0", false, 1}};
  for (const auto& [current, target, less, errors] : cases) {
    Log::Clear();
    EXPECT_EQ(AppVersionReader::IsLessThan(current, target), less) << current;
    EXPECT_EQ(Log::Lines().size(), static_cast<size_t>(errors)) << current;
  }
}

TEST_F(PublishedTablesTest, ABrokenVersionTableSaysNothing) {
  // An empty minimum is allowed, and tabs separate as well as commas.
  EXPECT_TRUE(AppVersionReader::ParseAppVersionCsv("blossara\tAndroid\t\t2.0"));
  // A first line with a single column spoils the whole table, even with a good row below it.
  EXPECT_FALSE(AppVersionReader::ParseAppVersionCsv("single\nblossara,Android,1.0,2.0"));
  EXPECT_FALSE(AppVersionReader::ParseAppVersionCsv("blossara,Android,1.0"));
  // There is a complete row, but for another platform.
  EXPECT_FALSE(AppVersionReader::ParseAppVersionCsv("blossara,Amazon,1.0,2.0"));
}

}  // namespace
