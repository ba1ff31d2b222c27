/*
 * Tests the clock that takes its date from five time sites, and the reachability that is judged by
 * the same questions. Local servers count the questions for each site and can answer late, wrongly
 * or with a fixed date, while the driver moves the device's date, pauses and lets time pass. The
 * tests cover when a question is sent, which site gets it, which answers count, and what date is
 * shown in doubt. Server dates are relative to the device, so a server an hour behind stands for a
 * device an hour ahead.
 */
#include "core/time/QivUnbiasedTime.h"

#include <gtest/gtest.h>

#include <numeric>

#include "Driver.h"
#include "WrongDate.h"
#include "core/net/QivReachability.h"
#include "engine/net/Reachability.h"
#include "engine/world/Time.h"
#include "services/web/LocalWebServers.h"

namespace {

// The tolerance in seconds for checks that cannot be exact, such as those against a Date header.
constexpr double second = 1;
const TimeSpan hour = TimeSpan::FromHours(1);

double Ahead(DateTime trusted) { return (DateTime::UtcNow() - trusted).TotalSeconds(); }

class TrustedClockTest : public testing::Test {
 protected:
  void SetUp() override {
    // The manager has to exist, as it drives the clock and the reachability from frame to frame.
    QivUpdateManager::Instance();
    net = QivReachability::Instance().Get();
    QivReachability::InternetAvailable->Add([this] { timesOnline++; });
    QivReachability::InternetNotAvailable->Add([this] { timesOffline++; });
    // The handlers count by index, so there must be one entry for each site before a question
    // arrives.
    for (int i = 0; i < 5; i++) asked.push_back(0);
  }

  // Every site answers like this from now on.
  void ServersAnswer(const LocalReply& reply) {
    for (int site = 0; site < 5; site++) {
      // The handler keeps its own copy of the reply and counts before answering, so failed and
      // delayed questions are counted too. Sites are numbered from 1 in the path and from 0 in the
      // list.
      servers->server.Serve("/time" + std::to_string(site + 1), [=, this](const LocalRequest&) {
        asked[static_cast<size_t>(site)]++;
        return reply;
      });
    }
  }
  int Asked() const { return std::accumulate(asked.begin(), asked.end(), 0); }

  Driver game{{.content = "tests/engine/data"}};
  Shared<LocalWebServers> servers = Service<WebServers>::As<LocalWebServers>();
  QivReachability* net = nullptr;
  std::vector<int> asked;
  int timesOnline = 0, timesOffline = 0;
};

TEST_F(TrustedClockTest, MovingTheDeviceGainsNothing) {
  EXPECT_LT(Ahead(QivUnbiasedTime::UtcNow()), 0.01);  // it works before anyone has made the clock
  QivUnbiasedTime::Instance();
  game.Run(0.2);
  EXPECT_TRUE(QivUnbiasedTime::IsNetworkTimeUpdated());

  game.Pause();
  game.MoveDate(hour);
  // The device went an hour forward and the servers an hour back from it, so the true time has not
  // moved.
  servers->SetAhead(-hour);
  game.Resume();
  // A resume withdraws the confirmation, because the date may have been changed in the background.
  EXPECT_FALSE(QivUnbiasedTime::IsNetworkTimeUpdated());
  EXPECT_NEAR(Ahead(QivUnbiasedTime::UtcNow()), 3600, second);  // nor until a site has answered
  game.Step(2);
  EXPECT_NEAR(Ahead(QivUnbiasedTime::UtcNow()), 3600, second);
  EXPECT_NEAR((QivUnbiasedTime::UtcNow() - QivUnbiasedTime::Now()).TotalSeconds(), 0, second);
  // One hour is 1 / 24 = 0.0417 days, which is rounded to two decimals.
  EXPECT_EQ(QivUnbiasedTime::DaysMyClockIsAhead(), 0.04);

  game.SetZone(hour);
  EXPECT_NEAR((QivUnbiasedTime::Now() - QivUnbiasedTime::UtcNow()).TotalHours(), 1, 0.001);

  // No pause this time: the change is noticed by the regular question, due about 200 seconds after
  // the last answer.
  servers->SetAhead(-hour - hour);
  game.Run(201);
  EXPECT_NEAR(Ahead(QivUnbiasedTime::UtcNow()), 7200, second);
}

TEST_F(TrustedClockTest, FailuresWalkThroughTheSites) {
  servers->SetAhead(-hour);
  QivUnbiasedTime::Instance();
  game.Run(0.6);
  EXPECT_TRUE(net->IsReachable());
  EXPECT_EQ(timesOnline, 1);

  ServersAnswer({.status = 500});
  game.Run(200.5);
  // The regular question after 200 seconds goes to the first site again, as that one answered
  // before.
  EXPECT_EQ(asked, (std::vector{1, 0, 0, 0, 0}));
  EXPECT_NEAR(Ahead(QivUnbiasedTime::UtcNow()), 3600, second);  // nobody sets the date while he plays
  // One failure leaves a state in between: no longer reachable, but not yet offline.
  EXPECT_FALSE(net->IsReachable());
  EXPECT_FALSE(net->IsOffline());

  // The wait grows with each failure and stays at 200 seconds from then on; each attempt turns to
  // the next site.
  for (const int wait : {10, 20, 50, 100, 200, 200}) {
    const double start = Time::Real();
    game.RunUntil([&, next = Asked() + 1] { return Asked() == next; }, 300);
    EXPECT_NEAR(Time::Real() - start, wait, 0.6);
  }
  // The first site had 2 questions before the end of the walk: the six attempts went to sites 2,
  // 3, 4, 5, 1 and 2.
  EXPECT_EQ(asked, (std::vector{2, 2, 1, 1, 1}));
  EXPECT_TRUE(net->IsOffline());
  EXPECT_EQ(timesOffline, 1);
  // The waits add up to 10 + 20 + 50 + 100 + 200 + 200 = 580 seconds.
  EXPECT_GT(net->GetOfflineSeconds(), 500);
  // Silent sites are no airplane mode, however long it lasts; the device has to report the loss
  // itself.
  EXPECT_FALSE(net->IsAirplaneMode(30));

  // A network that has just come back may lose the first question.
  Reachability::Set(NetworkKind::None);
  game.Run(1);
  Reachability::Set(NetworkKind::CarrierData);
  // The sites still answer 500 here, so the question sent on the return of the network fails.
  game.Run(1);
  ServersAnswer({.headers = {{"Date", "Sun, 06 Nov 2022 08:49:37 GMT"}}});
  // Ten seconds are enough only because the wait starts from its shortest again instead of going
  // on at 200.
  game.Run(10);
  EXPECT_TRUE(net->IsReachable());
}

TEST_F(TrustedClockTest, TheDevicesOwnWordCounts) {
  ServersAnswer({.status = 500});
  QivUnbiasedTime::Instance();
  Reachability::Set(NetworkKind::None);
  game.Run(12);
  // The argument is how many seconds the loss must have lasted: 12 have passed, more than 1 and
  // fewer than 30.
  EXPECT_TRUE(net->IsAirplaneMode(1));
  EXPECT_FALSE(net->IsAirplaneMode(30));
  EXPECT_EQ(timesOffline, 2);  // the device said it, then the servers

  Reachability::Set(NetworkKind::CarrierData);
  // Sites 1 and 2 were asked in the first 12 seconds, so the third is next. It answers once, which
  // shows that a single question was enough.
  servers->server.AnswerNext("/time3", {.headers = {{"Date", "Sun, 06 Nov 2022 08:49:37 GMT"}}});
  game.Run(1);
  EXPECT_TRUE(net->IsReachable());  // without waiting for the next attempt
  EXPECT_EQ(timesOnline, 1);

  // In a tunnel one question fails, and the next one is still on its way at the end.
  QivUnbiasedTime::Instance()->PingTimeServerNow(true);
  game.Run(1);
  ServersAnswer({.delay = 1000});
  // Long enough for a retry to go out, which then hangs on the delay of 1000 seconds.
  game.Run(10);
  Reachability::Set(NetworkKind::None);
  game.Run(1);
  Reachability::Set(NetworkKind::CarrierData);
  ServersAnswer({.headers = {{"Date", "Sun, 06 Nov 2022 08:49:37 GMT"}}});
  // The hanging question must not block the new one that the returning network calls for.
  game.Run(1);
  EXPECT_TRUE(net->IsReachable());
}

TEST_F(TrustedClockTest, OnlyOneQuestionAtATimeUnlessForced) {
  // No answer arrives during the test, so the first question stays open throughout.
  ServersAnswer({.delay = 1000});
  const auto clock = QivUnbiasedTime::Instance();
  game.Run(0.5);
  // Without force the call gives way to the open question, and the count stays at 1.
  clock->PingTimeServerNow(false);
  game.Run(0.5);
  EXPECT_EQ(Asked(), 1);
  game.Pause();
  // A resume does force a new one, since the answer to the old question would be out of date.
  game.Resume();
  game.Run(0.5);
  EXPECT_EQ(Asked(), 2);
}

TEST_F(TrustedClockTest, WhoTapsAgainAndAgainGetsHisAnswerOnASlowNetwork) {
  ServersAnswer({.delay = 4});
  QivUnbiasedTime::Instance();
  for (int tap = 0; tap < 3; tap++) {
    // Three taps 1.5 seconds apart take 4.5 seconds, and an answer needs 4. If each tap dropped
    // the open question, the last would have had just 1.5 seconds.
    QivUnbiasedTime::Instance()->PingForPlayer();
    game.Run(1.5);
  }
  EXPECT_TRUE(QivUnbiasedTime::IsNetworkTimeUpdated());
}

TEST_F(TrustedClockTest, AnAnswerFromBeforeThePauseIsTooOld) {
  servers->server.AnswerNext("/time1", {.headers = {{"Date", "Mon, 01 Jan 2024 12:00:00 GMT"}}, .delay = 0.5});
  QivUnbiasedTime::Instance();
  // Sends the question, but leaves too little time for the answer, which takes half a second and
  // so is still on its way at the pause.
  game.Step(2);
  game.Pause();
  game.MoveDate(hour);
  game.Resume();
  // The late answer of 2024 arrives or is dropped in this second; the question of the new session
  // has to win.
  game.Run(1);
  EXPECT_LT(Ahead(QivUnbiasedTime::UtcNow()), second);
}

TEST_F(TrustedClockTest, ReadsDates) {
  // The months are tried one by one, along with the last day of January and a leap day. A well
  // formed date of 1994 is refused as not valid, while a day 00 fails in parsing.
  const struct {
    const char* header;
    const char* result;  // a date, or a part of the log
  } cases[] = {
      {"Sun, 06 Nov 2022 08:49:37 GMT", "2022-11-06T08:49:37"},
      {"Fri, 31 Jan 2025 23:59:30 GMT", "2025-01-31T23:59:30"},
      {"Sat, 29 Feb 2020 00:00:30 GMT", "2020-02-29T00:00:30"},
      {"Sun, 06 Mar 2022 08:49:37 GMT", "2022-03-06T08:49:37"},
      {"Wed, 06 Apr 2022 08:49:37 GMT", "2022-04-06T08:49:37"},
      {"Fri, 06 May 2022 08:49:37 GMT", "2022-05-06T08:49:37"},
      {"Mon, 06 Jun 2022 08:49:37 GMT", "2022-06-06T08:49:37"},
      {"Wed, 06 Jul 2022 08:49:37 GMT", "2022-07-06T08:49:37"},
      {"Sat, 06 Aug 2022 08:49:37 GMT", "2022-08-06T08:49:37"},
      {"Tue, 06 Sep 2022 08:49:37 GMT", "2022-09-06T08:49:37"},
      {"Thu, 06 Oct 2022 08:49:37 GMT", "2022-10-06T08:49:37"},
      {"Tue, 06 Dec 2022 08:49:37 GMT", "2022-12-06T08:49:37"},
      {"Tue, 15 Nov 1994 08:12:31 GMT", "Date is not valid in header"},
      {"Sun, 00 Nov 2022 08:49:37 GMT", "Error while parsing date: "},
      {"Sun, 06 Nov 2022", "Couldn't parse Date response header value: "},
      {"", "Can't find Date response header value"},
  };
  QivUnbiasedTime::Instance();
  for (const auto& [header, result] : cases) {
    ServersAnswer({.headers = {{"Date", header}}});
    game.ReadLog();
    game.Pause();
    game.Resume();  // a new session asks at once
    game.Step(2);
    const std::string log = game.ReadLog();
    // 16 characters reach to the minute, as the clock has run on by some frames since the answer.
    // The seconds in the headers keep away from a full minute for the same reason.
    const bool isRead = QivUnbiasedTime::UtcIsoString().substr(0, 16) == std::string(result).substr(0, 16);
    EXPECT_TRUE(isRead || log.find(result) != std::string::npos) << header << "\n" << log;
  }
}

// In doubt the clock shows the earliest date that can be right, and never one before a date that was sure.
TEST(TrustedClockInDoubtTest, GoesOnFromWhereItWas) {
  using World = WrongDate<Driver>;
  using enum World::Source;
  // An example: put forward by 31 days with a slow site and no time away, the clock must stand
  // still at 0 days instead of showing 31. With an empty battery the device is 19000 days behind,
  // and the clock must not go back.
  const struct {
    const char* name;
    World::Source source;
    double wasAhead, isAhead, away;  // days
    double passed;                   // for the clock
  } cases[] = {
      {"an honest absence, a slow site", SlowSite, 0, 0, 2, 0},
      {"an honest absence, no network", Phone, 0, 0, 2, 2},
      {"the same after the phone was restarted", NobodyElse, 0, 0, 2, 2},
      {"put forward, a slow site", SlowSite, 0, 31, 0, 0},
      {"put forward, no network", Phone, 0, 31, 2, 2},
      {"an empty battery, a slow site", SlowSite, 0, -19000, 0, 0},
      {"an empty battery, no network", NobodyElse, 0, -19000, 2, 0},
      {"always ahead, no network", NobodyElse, 31, 31, 2, 2},
      {"put right while away, no network", NobodyElse, 31, 0, 2, 2},
      {"put right after a battery was empty, no network", NobodyElse, -31, 0, 2, 2},
  };
  for (const bool restarts : {true, false}) {
    for (const auto& [name, source, wasAhead, isAhead, away, passed] : cases) {
      SCOPED_TRACE(std::string(name) + (restarts ? ", started anew" : ", back from the background"));
      World world({.content = "tests/engine/data"});
      const auto play = [&] {
        QivUpdateManager::Instance();
        QivUnbiasedTime::Instance();
        world.game.Run(0.5);
      };
      play();
      // Gives the clock a sure date first, confirmed by a site, while the device is already wrong
      // by wasAhead. Later dates are measured from there.
      world.LeaveFor(TimeSpan::FromDays(wasAhead), Site);
      world.game.Run(1);
      const DateTime left = QivUnbiasedTime::UtcNow();
      const auto daysSince = [&] { return (QivUnbiasedTime::UtcNow() - left).TotalDays(); };
      const TimeSpan ahead = TimeSpan::FromDays(isAhead), honest = TimeSpan::FromDays(away);
      restarts ? world.Restart(ahead, source, honest) : world.LeaveFor(ahead, source, honest);
      // Checked before the clock is made again and once more after it, as the static call must
      // give the same date in both states.
      EXPECT_NEAR(daysSince(), passed, 0.001);
      play();
      EXPECT_NEAR(daysSince(), passed, 0.001);
      if (source != SlowSite) continue;
      int confirmations = 0;
      QivUnbiasedTime::DateConfirmed->Add([&] { confirmations++; });
      // Time for the slow site to answer. Then the real time away replaces the careful guess, and
      // that is announced once.
      world.game.Run(10);
      EXPECT_NEAR(daysSince(), away, 0.001);
      EXPECT_EQ(confirmations, 1);
    }
  }
}

}  // namespace
